/*
 * Turns the XML list into a queue, leaving out entries of later content phases and moving the game
 * program to the end. Because of this order, the last entry tells whether the program is included.
 * Files are taken from the front, while numFiles keeps the initial total.
 */
#include "native/update/UpdateFileList.h"

#include "platform/io/Files.h"
#include "platform/io/Settings.h"

#include <algorithm>

bool isGameModule(const std::string& fileName)
{
    std::string module = Settings::get("gameModule").toText();
    // An empty text is found in every name, so without the first test an empty setting would make
    // each file the program.
    return !module.empty() && fileName.find(module) != fileName.npos;
}

bool UpdateFile::exist() const { return !isMandatory && Files::size(Files::overridePath(fileName)) == latestSize; }

UpdateFileList::UpdateFileList(const Xml& list, int currentPhase)
{
    for (const Xml& entry : list.children()) {
        // At phase 2, an entry with lowphase 3 is left out.
        if (entry.integer("lowphase") > currentPhase) continue;
        std::string name = entry.attribute("name");
        // exist() compares sizes only and would take an old signature for the new one, so
        // signatures count as mandatory.
        bool isSignature = name.ends_with(".sig"); // all have the same size
        _queue.push_back({.fileName = name,
                          .latestSize = uint32_t(Value(entry.attribute("size")).toInt64()),
                          .isMandatory = entry.attribute("ismandatory") == "yes" || isSignature});
    }
    numFiles = numQueue();

    // The program comes last, since it may need all other files.
    std::stable_partition(_queue.begin(), _queue.end(),
                          [](const UpdateFile& file) { return !isGameModule(file.fileName); });
}

bool UpdateFileList::isSound() const
{
    return std::all_of(_queue.begin(), _queue.end(),
                       [](const UpdateFile& file) { return !file.fileName.empty() && Files::isInside(file.fileName); });
}

std::optional<UpdateFile> UpdateFileList::nextUpdateFile()
{
    if (_queue.empty()) return {};
    UpdateFile file = _queue.front();
    _queue.pop_front();
    return file;
}

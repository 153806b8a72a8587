#pragma once

#include "platform/io/Xml.h"

#include <deque>

/// Whether a file is the program that the launcher starts, or its signature.
bool isGameModule(const std::string& fileName);

/// One entry of an update file list.
struct UpdateFile {
    std::string fileName; ///< inside the override folder
    uint32_t latestSize = 0;
    bool isMandatory = false; ///< downloaded even if a copy of the right size exists

    bool isDelete() const { return latestSize == 0; }
    bool isZIP() const { return fileName.find(".zip") != fileName.npos; }
    bool exist() const;
};

/// The files that update the installed version to the newest one, without those of later content phases.
class UpdateFileList
{
public:
    UpdateFileList(const Xml& list, int currentPhase);

    /// False if a name is empty or leaves the override folder.
    bool isSound() const;
    /// Whether the program is in the list. Then neither the old program nor the packaged one works with only the other
    /// files.
    bool bringsProgram() const { return !_queue.empty() && isGameModule(_queue.back().fileName); }
    std::optional<UpdateFile> nextUpdateFile();
    bool hasFinish() const { return _queue.empty(); }
    int numQueue() const { return int(_queue.size()); }
    int numFiles = 0;

private:
    std::deque<UpdateFile> _queue;
};

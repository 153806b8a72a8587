#pragma once

#include "platform/io/Xml.h"

#include <deque>

/// Whether it is the program that the launcher starts, or its signature.
bool isGameModule(const std::string& fileName);

/// One entry of an update file list.
struct UpdateFile {
    std::string fileName; ///< inside the override folder
    uint32_t latestSize = 0;
    bool isMandatory = false; ///< fetched even when a copy of the right size is there

    bool isDelete() const { return latestSize == 0; }
    bool isZIP() const { return fileName.find(".zip") != fileName.npos; }
    bool exist() const;
};

/// The files that lead the installed version to the newest one, as far as they concern the installed phase.
class UpdateFileList
{
public:
    UpdateFileList(const Xml& list, int currentPhase);

    /// False when a name leaves the override folder.
    bool isSound() const;
    /// Whether the program is among them: with the others alone neither the old nor the packaged one works.
    bool bringsProgram() const { return !_queue.empty() && isGameModule(_queue.back().fileName); }
    std::optional<UpdateFile> nextUpdateFile();
    bool hasFinish() const { return _queue.empty(); }
    int numQueue() const { return int(_queue.size()); }
    int numFiles = 0;

private:
    std::deque<UpdateFile> _queue;
};

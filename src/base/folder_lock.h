// A lock file that keeps a second process out of a data folder. The OS releases it when the holder exits or crashes.
#pragma once

#include "base/files.h"

class FolderLock
{
public:
    // Creates the folder. Throws when it can't be written, or is locked: "HOLDER is already using the data folder …".
    FolderLock(const Files::Path& folder, std::string_view holder);
    ~FolderLock();
    FolderLock(const FolderLock&) = delete;
    FolderLock& operator=(const FolderLock&) = delete;

private:
    int m_File = -1;
};

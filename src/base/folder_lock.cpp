#include "base/folder_lock.h"

#include "base/format.h"

#include <cstring>
#include <fcntl.h>
#include <stdexcept>
#include <sys/file.h>
#include <unistd.h>

FolderLock::FolderLock(const Files::Path& folder, std::string_view holder)
{
    std::error_code notCreated;
    std::filesystem::create_directories(folder, notCreated);
    m_File = open((folder / "lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    if (m_File < 0)
        throw std::runtime_error(Format("The data folder {0} can't be written: {1}", folder.string(),
                                        notCreated ? notCreated.message() : std::strerror(errno)));
    if (flock(m_File, LOCK_EX | LOCK_NB) != 0) {
        close(m_File);
        throw std::runtime_error(Format("{0} is already using the data folder {1}. End it, or choose another folder "
                                        "with --data.",
                                        holder, folder.string()));
    }
}

FolderLock::~FolderLock() { close(m_File); }

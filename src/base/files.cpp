#include "base/files.h"

#include "base/format.h"
#include "base/log.h"

#include <atomic>
#include <cerrno>
#include <cstdio>
#include <fcntl.h>
#include <memory>
#include <system_error>
#include <unistd.h>

namespace {

using Files::Path;

[[noreturn]] void ThrowLastError() { throw std::system_error(errno, std::generic_category()); }

// fsync first: otherwise a power cut could leave an empty file under the target's name.
void Rename(int descriptor, const Path& written, const Path& target)
{
    if (fsync(descriptor) != 0)
        ThrowLastError();
    std::filesystem::rename(written, target);
}

// A temporary file beside the target, deleted unless it is renamed over it.
class TemporaryFile
{
public:
    TemporaryFile(const Path& target, mode_t mode)
    {
        // Names include the process id, so only leftovers of a crashed process can collide.
        static std::atomic<int> s_Count = 0;
        do {
            m_Path = target;
            m_Path += Format(".{0}-{1}.tmp", getpid(), ++s_Count);
            m_Descriptor = open(m_Path.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, mode);
        } while (m_Descriptor < 0 && errno == EEXIST);
        if (m_Descriptor < 0)
            ThrowLastError();
    }

    ~TemporaryFile()
    {
        close(m_Descriptor);
        if (!m_Path.empty())
            unlink(m_Path.c_str());
    }

    TemporaryFile(const TemporaryFile&) = delete;
    TemporaryFile& operator=(const TemporaryFile&) = delete;

    void Write(std::string_view bytes)
    {
        while (!bytes.empty()) {
            const ssize_t written = write(m_Descriptor, bytes.data(), bytes.size());
            if (written >= 0)
                bytes.remove_prefix(written);
            else if (errno != EINTR)
                ThrowLastError();
        }
    }

    void Replace(const Path& target)
    {
        Rename(m_Descriptor, m_Path, target);
        m_Path.clear();
    }

private:
    Path m_Path;
    int m_Descriptor = -1;
};

template <class Step> bool Try(const Path& file, Step step)
{
    try {
        step();
        return true;
    } catch (const std::system_error& error) {
        Log::Error(Format("Can't write {0}: {1}", file.string(), error.code().message()));
        return false;
    }
}

bool WriteWhole(const Path& file, std::string_view bytes, mode_t mode)
{
    return Try(file, [&] {
        if (file.has_parent_path())
            std::filesystem::create_directories(file.parent_path());
        TemporaryFile temporary(file, mode);
        temporary.Write(bytes);
        temporary.Replace(file);
    });
}

} // namespace

namespace Files {

std::optional<std::string> Read(const Path& file)
{
    const std::unique_ptr<std::FILE, int (*)(std::FILE*)> stream(std::fopen(file.c_str(), "rb"), std::fclose);
    if (!stream)
        return std::nullopt;
    std::string bytes;
    char chunk[64 * 1024];
    while (const std::size_t count = std::fread(chunk, 1, sizeof chunk, stream.get()))
        bytes.append(chunk, count);
    if (std::ferror(stream.get()))
        return std::nullopt;
    return bytes;
}

bool Write(const Path& file, std::string_view bytes) { return WriteWhole(file, bytes, 0666); }

bool WritePrivate(const Path& file, std::string_view bytes) { return WriteWhole(file, bytes, 0600); }

bool Finish(const Path& written, const Path& file)
{
    return Try(file, [&] {
        const int descriptor = open(written.c_str(), O_RDONLY | O_CLOEXEC);
        if (descriptor < 0)
            ThrowLastError();
        const std::unique_ptr<const int, void (*)(const int*)> closing(&descriptor,
                                                                       [](const int* open) { close(*open); });
        Rename(descriptor, written, file);
    });
}

} // namespace Files

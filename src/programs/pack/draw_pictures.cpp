#include "base/digest.h"
#include "base/format.h"
#include "programs/pack/packing.h"

#include <atomic>
#include <spawn.h>
#include <sys/wait.h>
#include <thread>
#include <vector>

namespace {

struct Drawing
{
    std::string Path;
    Files::Path Png;
};

// On failure, rsvg-convert prints the reason.
void Draw(const Files::Path& svg, const Files::Path& png)
{
    const Files::Path unfinished = Files::Path(png).replace_extension(".tmp");
    const char* const command[] = {"rsvg-convert", "--output", unfinished.c_str(), svg.c_str(), nullptr};
    pid_t child = 0;
    int status = -1;
    if (posix_spawnp(&child, command[0], nullptr, nullptr, const_cast<char**>(command), environ) == 0)
        waitpid(child, &status, 0);
    if (status == 0)
        std::filesystem::rename(unfinished, png);
}

} // namespace

void DrawPictures(Packing& packing, const Files::Path& drawn)
{
    // Cached by a hash of the source.
    std::vector<Drawing> drawings;
    for (const auto& [path, svg] : packing.Take("pictures/", ".svg"))
        drawings.push_back({path, drawn / (Digest::Hex(Digest::Sha256(Format("{0}\n{1}", path, svg))) + ".png")});

    std::filesystem::create_directories(drawn);
    {
        std::atomic<std::size_t> next = 0;
        std::vector<std::jthread> workers;
        for (unsigned i = 0; i < std::thread::hardware_concurrency(); ++i)
            workers.emplace_back([&] {
                for (std::size_t at; (at = next++) < drawings.size();)
                    if (!std::filesystem::exists(drawings[at].Png))
                        Draw(packing.Source / drawings[at].Path, drawings[at].Png);
            });
    }

    std::set<Files::Path> used;
    for (const Drawing& drawing : drawings) {
        if (auto png = Files::Read(drawing.Png))
            packing.Files[Files::Path(drawing.Path).replace_extension(".png")] = std::move(*png);
        else
            packing.Faults.insert(drawing.Path + ": rsvg-convert can't draw this");
        used.insert(drawing.Png);
    }
    RemoveAllBut(used, drawn);
}

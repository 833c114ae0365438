#include "base/digest.h"
#include "base/format.h"
#include "programs/pack/packing.h"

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
    if (RunProgram({"rsvg-convert", "--output", unfinished.string(), svg.string()}))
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
    ForEachAtOnce<Drawing>(drawings, [&](const Drawing& drawing) {
        if (!std::filesystem::exists(drawing.Png))
            Draw(packing.Source / drawing.Path, drawing.Png);
    });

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

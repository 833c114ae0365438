// pack CONTENT OUTPUT
//
// Packs the folder CONTENT into packages in the folder OUTPUT. Reports every error with its file and line.
#include "base/log.h"
#include "engine/core/assets/package.h"
#include "programs/pack/packing.h"

#include <cstdio>
#include <cstdlib>
#include <stdexcept>

namespace {

// Lets the steps load assets from the files that are being packed.
class PackedFiles final : public Package
{
public:
    explicit PackedFiles(const Packing& packing) : m_Packing(packing) {}

    std::optional<std::string> Read(std::string_view path) const override
    {
        const auto file = m_Packing.Files.find(std::string(path));
        return file == m_Packing.Files.end() ? std::nullopt : std::optional(file->second);
    }
    std::vector<std::string> List() const override { return {}; }

private:
    const Packing& m_Packing;
};

Packing ReadFolder(const Files::Path& folder)
{
    Packing packing{folder, {}, {}, {}};
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
        const std::string name = entry.path().filename();
        if (!entry.is_regular_file() || name.starts_with('.') || name.ends_with(".md"))
            continue; // Authors' notes and editors' temporary files.
        auto bytes = Files::Read(entry.path());
        if (!bytes)
            throw std::runtime_error(entry.path().string() + " can't be read");
        packing.Files[entry.path().lexically_relative(folder).generic_string()] = std::move(*bytes);
    }
    return packing;
}

// Whether the content is free of errors.
bool Pack(const Files::Path& content, const Files::Path& output)
{
    Packing packing = ReadFolder(content);
    DrawPictures(packing, output / "drawn");
    setenv("SDL_AUDIODRIVER", "dummy", 1); // Sounds are decoded, not played.
    MakeSounds(packing);
    PlayScores(packing, output / "played");

    Log::ToStandardError(std::nullopt); // Each problem is reported once, in the error list.
    const auto package = std::make_shared<PackedFiles>(packing);
    Content::Mount(package);
    MakeUnitBodies(packing);
    RenderPictures(packing, output / "rendered");
    CheckIcons(packing);
    MakeDataSheet(packing);
    CheckAssets(packing);
    Content::Unmount(package);
    Log::ToStandardError(Log::Level::Info);

    if (packing.Faults.empty())
        WritePackages(packing, output);
    for (const std::string& fault : packing.Faults)
        std::fprintf(stderr, "%s\n", (content / fault).c_str());
    return packing.Faults.empty();
}

} // namespace

int main(int count, char** arguments)
{
    if (count != 3) {
        std::fprintf(stderr, "usage: pack CONTENT OUTPUT\n");
        return 2;
    }
    try {
        return Pack(arguments[1], arguments[2]) ? 0 : 1;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}

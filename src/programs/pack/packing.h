// The packer turns the authored content into the packages that the game loads. Its steps, below in their order, work on
// the same files and collect errors, so that one run reports all of them.
#pragma once

#include "base/files.h"
#include "engine/core/assets/asset.h"

#include <atomic>
#include <functional>
#include <map>
#include <set>
#include <string>
#include <string_view>
#include <thread>
#include <vector>

constexpr const char* DataSheetFile = "data/module/alldatasheet/alldatasheet.bytes";

struct Packing
{
    ::Files::Path Source;                     // The folder of the content.
    std::map<std::string, std::string> Files; // Bytes by path.
    std::set<std::string> Faults;             // "templates/gallery.yaml:12: there is no field 'Colour' here"
    std::vector<Asset<AssetBase>> Loaded;     // Cached, so that later steps needn't decode them again.

    // Runs a step for a file and records its errors.
    void Try(const std::string& path, const std::function<void()>& step);

    // Removes and returns the files in a folder with this extension.
    std::map<std::string, std::string> Take(std::string_view folder, std::string_view ending);
};

// Deletes the stale files of earlier runs from a folder.
void RemoveAllBut(const std::set<Files::Path>& kept, const Files::Path& folder);

// Runs a program to its end and returns whether it succeeded. Its output goes to a file, if one is named.
bool RunProgram(const std::vector<std::string>& command, const Files::Path& output = {});

// Calls the function for all items, on all processors at once.
template <class T> void ForEachAtOnce(std::vector<T>& items, const std::function<void(T& item)>& use)
{
    std::atomic<std::size_t> next = 0;
    std::vector<std::jthread> workers;
    for (unsigned i = 0; i < std::thread::hardware_concurrency(); ++i)
        workers.emplace_back([&] {
            for (std::size_t at; (at = next++) < items.size();)
                use(items[at]);
        });
}

// pictures/*.svg become PNG files, at the SVG's size. The results are cached for the next run.
void DrawPictures(Packing& packing, const Files::Path& drawn);

// sounds/*.yaml become WAV files; see synthesizer.h. Recorded sounds stay as they are.
void MakeSounds(Packing& packing);

// sounds/*.abc, scores in ABC notation, are played to Ogg Vorbis. The results are cached as well.
void PlayScores(Packing& packing, const Files::Path& played);

// Each unit's model becomes the template battle/ai/SERIAL and a row of the table UnitBody.
void MakeUnitBodies(Packing& packing);

// Models become the cards' portraits, the units' faces and what renders.yaml lists. They too are cached for the next
// run.
void RenderPictures(Packing& packing, const Files::Path& rendered);

// Checks that every icon named in a table exists.
void CheckIcons(Packing& packing);

// tables/*.csv become the data sheet; see make_data_sheet.cpp.
void MakeDataSheet(Packing& packing);

// Loads every asset as the game would.
void CheckAssets(Packing& packing);

// Splits the files as packages.yaml says, and writes the packages with their manifest.
void WritePackages(Packing& packing, const Files::Path& folder);

// The packer turns the authored content into the packages that the program loads. Its steps, below in their order, work
// on the same files and note what is wrong with them, so that one run tells all of it.
#pragma once

#include "base/files.h"

#include <functional>
#include <map>
#include <set>
#include <string>
#include <string_view>

struct Packing
{
    ::Files::Path Source;                     // The folder of the content.
    std::map<std::string, std::string> Files; // Bytes by path.
    std::set<std::string> Faults;             // "templates/gallery.yaml:12: there is no field 'Colour' here"

    // Does something with a file, and notes what is wrong with it.
    void Try(const std::string& path, const std::function<void()>& step);

    // Takes the files of a kind out: those in a folder with this ending.
    std::map<std::string, std::string> Take(std::string_view folder, std::string_view ending);
};

// pictures/*.svg become PNG files, as large as the SVG says. What was drawn once is kept in a folder for the next run.
void DrawPictures(Packing& packing, const Files::Path& drawn);

// sounds/*.yaml become waves; see synthesizer.h.
void MakeSounds(Packing& packing);

// tables/*.csv become the data sheet; see make_data_sheet.cpp.
void MakeDataSheet(Packing& packing);

// Loads every asset as the program would.
void CheckAssets(Packing& packing);

// Splits the files as packages.yaml says, and writes the packages with their list.
void WritePackages(Packing& packing, const Files::Path& folder);

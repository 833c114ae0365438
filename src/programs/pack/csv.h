// A CSV parser: cells in double quotes may hold commas, line breaks and doubled quotes. Accepts any line ending.
#pragma once

#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

struct CsvRow
{
    int Line = 0; // The row's first line.
    std::vector<std::string> Cells;
};

struct CsvError : std::runtime_error
{
    CsvError(int line, const char* what) : std::runtime_error(what), Line(line) {}
    int Line;
};

// Skips empty rows. Throws CsvError.
std::vector<CsvRow> ReadCsv(std::string_view text);

// Reads comma-separated values: cells in double quotes may hold commas, line breaks and doubled quotes.
#pragma once

#include <string>
#include <string_view>
#include <vector>

struct CsvRow
{
    int Line = 0; // Where it begins.
    std::vector<std::string> Cells;
};

// Without the empty lines.
std::vector<CsvRow> ReadCsv(std::string_view text);

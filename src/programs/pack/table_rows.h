// The raw CSV tables, for the steps that come before the data sheet is made.
#pragma once

#include "programs/pack/packing.h"

#include <vector>

struct TableRow
{
    // Empty where the row or its file has no such cell.
    std::string operator[](const std::string& column) const;

    std::string Place;                        // "tables/Unit.csv:12"
    std::map<std::string, std::string> Cells; // By the column's name, without its type.
};

// The records of a category, from all its files; of all categories when none is named. Malformed files are skipped:
// MakeDataSheet() reports them.
std::vector<TableRow> ReadTableRows(const Packing& packing, std::string_view category = {});

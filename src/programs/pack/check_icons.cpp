#include "programs/pack/table_rows.h"

void CheckIcons(Packing& packing)
{
    const auto check = [&](const TableRow& row, const std::string& name) {
        // Some articles of the shop list other articles instead of an icon, or several icons as JSON.
        const bool isName = name.find_first_not_of("0123456789 ") != std::string::npos && !name.starts_with('{');
        if (isName && !packing.Files.contains("pictures/common/" + name + ".png"))
            packing.Faults.insert(row.Place + ": there is no picture 'common/" + name + "'");
    };
    for (const TableRow& row : ReadTableRows(packing))
        for (const auto& [column, text] : row.Cells)
            if (column.starts_with("Icon"))
                check(row, text);
    for (const TableRow& row : ReadTableRows(packing, "OutfitItem"))
        check(row, row["Prefab"]);
    for (const TableRow& row : ReadTableRows(packing, "ChestConfig"))
        if (!row["Type"].empty())
            check(row, "Chest" + row["Type"]);
}

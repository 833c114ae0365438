#include "programs/pack/table_rows.h"

#include "base/numbers.h"
#include "programs/pack/csv.h"

std::string TableRow::operator[](const std::string& column) const
{
    const auto cell = Cells.find(column);
    return cell == Cells.end() ? "" : cell->second;
}

std::vector<TableRow> ReadTableRows(const Packing& packing, std::string_view category)
{
    std::vector<TableRow> records;
    for (const auto& [path, csv] : packing.Files) {
        if (!path.starts_with("tables/") || !path.ends_with(".csv") ||
            (!category.empty() && std::next(Files::Path(path).begin())->stem() != category))
            continue;
        std::vector<CsvRow> rows;
        try {
            rows = ReadCsv(csv);
        } catch (const CsvError&) {
            continue;
        }
        for (const CsvRow& row : rows) {
            if (!Numbers::ParseInt64(row.Cells[0]))
                continue;
            TableRow& record = records.emplace_back();
            record.Place = path + ":" + std::to_string(row.Line);
            const std::vector<std::string>& heads = rows[0].Cells;
            for (std::size_t i = 0; i < std::min(heads.size(), row.Cells.size()); ++i)
                record.Cells[heads[i].substr(0, heads[i].find(':'))] = row.Cells[i];
        }
    }
    return records;
}

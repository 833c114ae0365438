#include "programs/pack/csv.h"

#include <algorithm>

std::vector<CsvRow> ReadCsv(std::string_view text)
{
    if (text.starts_with("\uFEFF")) // The byte order mark.
        text.remove_prefix(3);

    std::vector<CsvRow> rows;
    CsvRow row{1, {""}};
    bool quoted = false;
    int line = 1, quoteLine = 1;
    const auto finish = [&] {
        if (!std::ranges::all_of(row.Cells, &std::string::empty))
            rows.push_back(std::move(row));
        row = {line, {""}};
    };
    for (std::size_t i = 0; i < text.size(); ++i) {
        const char character = text[i];
        line += character == '\n';
        if (character == '\r')
            continue;
        if (character == '"' && quoted && text.substr(i + 1).starts_with('"'))
            row.Cells.back() += text[++i];
        else if (character == '"' && quoted)
            quoted = false;
        else if (character == '"' && row.Cells.back().empty()) {
            quoted = true;
            quoteLine = line;
        } else if (character == ',' && !quoted)
            row.Cells.emplace_back();
        else if (character == '\n' && !quoted)
            finish();
        else
            row.Cells.back() += character;
    }
    if (quoted)
        throw CsvError(quoteLine, "the quotation mark of this cell is never closed");
    finish();
    return rows;
}

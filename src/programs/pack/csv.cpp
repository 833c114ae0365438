#include "programs/pack/csv.h"

std::vector<CsvRow> ReadCsv(std::string_view text)
{
    std::vector<CsvRow> rows;
    CsvRow row{1, {""}};
    bool quoted = false;
    int line = 1;
    const auto finish = [&] {
        if (row.Cells.size() > 1 || !row.Cells[0].empty())
            rows.push_back(std::move(row));
        row = {line, {""}};
    };
    for (std::size_t i = 0; i < text.size(); ++i) {
        const char character = text[i];
        line += character == '\n';
        if (character == '"' && quoted && text.substr(i + 1).starts_with('"'))
            row.Cells.back() += text[++i];
        else if (character == '"')
            quoted = !quoted;
        else if (quoted)
            row.Cells.back() += character;
        else if (character == ',')
            row.Cells.emplace_back();
        else if (character == '\n')
            finish();
        else if (character != '\r')
            row.Cells.back() += character;
    }
    finish();
    return rows;
}

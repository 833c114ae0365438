// A table is a CSV file for one category of records, such as tables/GameTip.csv. Its first line names the columns,
// Serial before all others. A column that is left out and an empty cell have the declared default. A column that the
// category's class doesn't declare needs its type: "Weight:Int". Ids stand with blanks between them: "Card:1001
// Card:1002", or "1001 1002" where the declaration tells their category.
#include "base/numbers.h"
#include "base/strings.h"
#include "coreobjects/datasheet.h"
#include "coreobjects/recordclass.h"
#include "coreobjects/records/tablecheck.h"
#include "programs/pack/csv.h"
#include "programs/pack/packing.h"

#include <algorithm>
#include <unordered_set>

namespace {

constexpr std::pair<std::string_view, CoreValue::Type> ColumnTypes[] = {
    {"Int", CoreValue::Type::Int},       {"Long", CoreValue::Type::Long},       {"Real", CoreValue::Type::Real},
    {"String", CoreValue::Type::String}, {"Boolean", CoreValue::Type::Boolean}, {"CoreIDs", CoreValue::Type::CoreIDs},
};

CoreIDs ParseIDs(std::string_view text, const std::string& category)
{
    std::vector<CoreID> ids;
    for (const std::string_view part : Strings::Split(text, ' ')) {
        if (part.empty())
            continue;
        const auto serial = Numbers::ParseInt64(part);
        ids.push_back(serial ? CoreID{category, *serial} : CoreID::FromCombined(part));
        if (ids.back().Category.empty())
            throw std::runtime_error("'" + std::string(part) + "' is no id");
    }
    return ids;
}

CoreValue ParseCell(const std::string& text, const CoreSchemaElement& column)
{
    if (column.Type == CoreValue::Type::CoreIDs)
        return ParseIDs(text, column.RefCategory);
    const CoreValue value(text);
    ByteWriter converted; // Fails here and not when the sheet is written.
    value.writeWithType(converted, column.Type);
    return value;
}

// The name of a column, which joins the schema when its type stands there too.
std::string DeclareColumn(CoreSchema& schema, const std::string& head)
{
    const std::size_t colon = head.find(':');
    const std::string name = head.substr(0, colon);
    if (colon == std::string::npos) {
        if (!schema.getElement(name))
            throw std::runtime_error(schema.Category + " has no field '" + name +
                                     "'; a new one needs its type, as in " + name + ":Int");
        return name;
    }
    const auto type =
        std::ranges::find(ColumnTypes, head.substr(colon + 1), [](const auto& type) { return type.first; });
    if (type == std::end(ColumnTypes))
        throw std::runtime_error("'" + head.substr(colon + 1) + "' is no type of a column");
    CoreSchemaElement element;
    element.Name = name;
    element.Type = type->second;
    if (!schema.SetElement(std::move(element)))
        throw std::runtime_error(schema.Category + " has the field '" + name + "' already");
    return name;
}

class TableReader
{
public:
    TableReader(DataSheet::Section& section, std::string file, std::set<std::string>& faults)
        : m_Section(section), m_File(std::move(file)), m_Faults(faults)
    {
    }

    void Read(std::string_view text)
    {
        const std::vector<CsvRow> rows = ReadCsv(text);
        if (rows.empty() || rows[0].Cells[0] != "Serial")
            return Fault(1, "the first column must be Serial");
        for (std::size_t i = 1; i < rows[0].Cells.size(); ++i)
            Try(rows[0], [&] { m_Columns.push_back(DeclareColumn(m_Section.Schema, rows[0].Cells[i])); });
        if (m_Columns.size() + 1 == rows[0].Cells.size())
            std::for_each(rows.begin() + 1, rows.end(), [&](const CsvRow& row) { ReadRow(row); });
    }

private:
    void ReadRow(const CsvRow& row)
    {
        if (row.Cells.size() > m_Columns.size() + 1)
            return Fault(row.Line, "there are more cells than columns");
        const auto serial = Numbers::ParseInt64(row.Cells[0]);
        if (!serial || *serial < 0)
            return Fault(row.Line, "'" + row.Cells[0] + "' is no serial");
        if (!m_Serials.insert(*serial).second)
            Fault(row.Line, "the serial " + row.Cells[0] + " stands here twice");

        DataSheet::Row& made = m_Section.Rows.emplace_back(DataSheet::Row{*serial, {}});
        for (std::size_t i = 1; i < row.Cells.size(); ++i)
            if (!row.Cells[i].empty())
                Try(row, [&] {
                    const CoreSchemaElement& column = *m_Section.Schema.getElement(m_Columns[i - 1]);
                    made.Values.Set(m_Section.Schema.Slot(column.Name), ParseCell(row.Cells[i], column));
                });
    }

    template <class Step> void Try(const CsvRow& row, Step step)
    {
        try {
            step();
        } catch (const std::runtime_error& error) {
            Fault(row.Line, error.what());
        }
    }

    void Fault(int line, const std::string& what)
    {
        m_Faults.insert(m_File + ":" + std::to_string(line) + ": " + what);
    }

    DataSheet::Section& m_Section;
    std::string m_File;
    std::set<std::string>& m_Faults;
    std::vector<std::string> m_Columns; // Without Serial.
    std::unordered_set<std::int64_t> m_Serials;
};

} // namespace

void MakeDataSheet(Packing& packing)
{
    std::map<std::string, std::string> tables; // CSV by category. Without a table there is still the schema.
    for (const std::string_view category : RecordClass::Categories())
        tables.emplace(category, "Serial");
    for (auto& [path, csv] : packing.Take("tables/", ".csv"))
        tables[Files::Path(path).stem()] = std::move(csv);

    DataSheet sheet;
    for (const auto& [category, csv] : tables) {
        DataSheet::Section& section = sheet.Sections.emplace_back(RecordClass::Of(category).Declared);
        section.Schema.Category = category;
        TableReader(section, "tables/" + category + ".csv", packing.Faults).Read(csv);
    }
    if (!packing.Faults.empty())
        return;
    std::string image = sheet.Write();
    CoreObjectManager store;
    store.loadBinary(image);
    for (const std::string& fault : CheckTables(store)) // "Skill:12 ..."
        packing.Faults.insert("tables/" + fault.substr(0, fault.find(':')) + ".csv: " + fault);
    packing.Files["data/module/alldatasheet/alldatasheet.bytes"] = std::move(image);
}

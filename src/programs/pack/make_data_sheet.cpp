// A table is a CSV file for one category of records, such as tables/GameTip.csv. Its first line names the columns,
// Serial before all others. A column that is left out and an empty cell have the declared default. A column that the
// category's class doesn't declare needs its type: "Weight:Int". Ids are space-separated: "Card:1001 Card:1002", or
// "1001 1002" where the declaration gives their category.
//
// A row whose serial is "Default" overrides the declared defaults. A table with more columns than rows can be
// transposed: then the first line begins with Field in place of Serial, and each field has a line.
//
// A table that many features add to is a folder of such files, each with its own columns: tables/String/shop.csv.
#include "base/digest.h"
#include "base/log.h"
#include "base/numbers.h"
#include "base/strings.h"
#include "coreobjects/data_sheet.h"
#include "coreobjects/record_class.h"
#include "coreobjects/records/game_config.h"
#include "coreobjects/records/table_check.h"
#include "datacenters/chests/chest_table_check.h"
#include "net/protocol/shared_version.h"
#include "programs/pack/csv.h"
#include "programs/pack/packing.h"
#include "simulation/battle_tables.h"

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
    return CoreValue(text).To(column.Type); // Fails early, rather than when the sheet is written.
}

// Returns a column's name, and adds the column to the schema if the header gives its type.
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
        for (const DataSheet::Row& row : section.Rows) // Checks against the table's other files.
            m_Serials.insert(row.Serial);
    }

    void Read(std::string_view text)
    {
        if (Strings::ValidUtf8(text) != text)
            return Fault(1, "the file isn't saved as UTF-8");
        try {
            m_Rows = ReadCsv(text);
        } catch (const CsvError& error) {
            return Fault(error.Line, error.what());
        }
        m_IsTransposed = !m_Rows.empty() && m_Rows[0].Cells[0] == "Field";
        if (m_Rows.empty() || (m_Rows[0].Cells[0] != "Serial" && !m_IsTransposed))
            return Fault(1, "the first column must be Serial");
        for (const CsvRow& row : m_Rows)
            if (row.Cells.size() > m_Rows[0].Cells.size())
                Fault(row.Line, "there are more cells than columns");

        std::size_t records = m_Rows.size(), columns = m_Rows[0].Cells.size();
        if (m_IsTransposed)
            std::swap(records, columns);
        for (std::size_t i = 1; i < columns; ++i)
            Try(At(0, i).Line, [&] { AddColumn(At(0, i).Text); });
        for (std::size_t i = 1; i < records && m_Columns.size() + 1 == columns; ++i)
            ReadRecord(i);
    }

private:
    struct Cell
    {
        std::string Text;
        int Line;
    };

    Cell At(std::size_t record, std::size_t column) const
    {
        const CsvRow& row = m_Rows[m_IsTransposed ? column : record];
        const std::size_t place = m_IsTransposed ? record : column;
        return {place < row.Cells.size() ? row.Cells[place] : "", row.Line};
    }

    void AddColumn(const std::string& head)
    {
        std::string name = DeclareColumn(m_Section.Schema, head);
        if (std::ranges::count(m_Columns, name) > 0)
            throw std::runtime_error("the column '" + name + "' stands here twice");
        m_Columns.push_back(std::move(name));
    }

    void ReadRecord(std::size_t record)
    {
        const Cell head = At(record, 0);
        if (head.Text == "Default")
            return ReadCells(record, [&](CoreSchemaElement column, CoreValue value) {
                column.DefaultValue = std::move(value);
                m_Section.Schema.SetElement(std::move(column));
            });

        const auto serial = Numbers::ParseInt64(head.Text);
        if (!serial || *serial < 0)
            return Fault(head.Line, "'" + head.Text + "' is no serial");
        if (!m_Serials.insert(*serial).second)
            Fault(head.Line, "the serial " + head.Text + " stands here twice");
        DataSheet::Row& made = m_Section.Rows.emplace_back(DataSheet::Row{*serial, {}});
        ReadCells(record, [&](const CoreSchemaElement& column, CoreValue value) {
            made.Values.Set(m_Section.Schema, column.Name, std::move(value));
        });
    }

    template <class Take> void ReadCells(std::size_t record, Take take)
    {
        for (std::size_t i = 0; i < m_Columns.size(); ++i) {
            const Cell cell = At(record, i + 1);
            if (cell.Text.empty())
                continue;
            const CoreSchemaElement& column = *m_Section.Schema.getElement(m_Columns[i]);
            Try(cell.Line, [&] { take(column, ParseCell(cell.Text, column)); });
        }
    }

    template <class Step> void Try(int line, Step step)
    {
        try {
            step();
        } catch (const std::exception& error) {
            Fault(line, error.what());
        }
    }

    void Fault(int line, const std::string& what)
    {
        m_Faults.insert(m_File + ":" + std::to_string(line) + ": " + what);
    }

    DataSheet::Section& m_Section;
    std::string m_File;
    std::set<std::string>& m_Faults;
    std::vector<CsvRow> m_Rows;
    bool m_IsTransposed = false;        // Transposed: its rows are columns.
    std::vector<std::string> m_Columns; // Without Serial.
    std::unordered_set<std::int64_t> m_Serials;
};

// Changes whenever a game and a server that hold different tables could disagree, which texts don't matter for.
int VersionOf(const DataSheet& sheet)
{
    std::string rules(SharedVersion);
    for (const DataSheet::Section& section : sheet.Sections)
        if (section.Schema.Category != "String")
            rules += DataSheet{{section}}.Write();
    return std::stoi(Digest::Hex(Digest::Sha256(rules)).substr(0, 7), nullptr, 16);
}

void SetVersion(DataSheet& sheet)
{
    using CoreObjects::GameConfig;
    CoreSchema& rules = std::ranges::find(sheet.Sections, GameConfig::Category, [](const DataSheet::Section& section) {
                            return section.Schema.Category;
                        })->Schema;
    CoreSchemaElement version = *rules.getElement("ABVersion");
    version.DefaultValue = VersionOf(sheet);
    rules.SetElement(std::move(version));
}

} // namespace

void MakeDataSheet(Packing& packing)
{
    std::map<std::string, std::map<std::string, std::string>> tables; // The files of each category, by path.
    for (const std::string_view category : RecordClass::Categories())
        tables[std::string(category)]; // Without a table there is still the schema.
    for (auto& [path, csv] : packing.Take("tables/", ".csv"))
        tables[std::next(Files::Path(path).begin())->stem()][path] = std::move(csv);

    const std::size_t faultsBefore = packing.Faults.size();
    DataSheet sheet;
    for (const auto& [category, files] : tables) {
        DataSheet::Section& section = sheet.Sections.emplace_back();
        section.Schema = RecordClass::Of(category).Declared;
        section.Schema.Category = category;
        for (const auto& [path, csv] : files)
            TableReader(section, path, packing.Faults).Read(csv);
    }
    if (packing.Faults.size() > faultsBefore)
        return;
    SetVersion(sheet);
    std::string image = sheet.Write();
    CoreObjectManager store;
    if (!store.loadBinary(image))
        throw std::runtime_error("the data sheet can't be read back");
    std::vector<std::string> faults = CheckTables(store);
    if (faults.empty()) {
        const RecordScope scope(store);
        faults = BattleTables(CoreObjects::GameConfig::InForce(0)).Faults();
        const Log::Listening listening([&](Log::Level level, std::string_view fault) {
            if (level == Log::Level::Error)
                faults.push_back("ChestConfig:" + std::string(fault));
        });
        KSChestTools::Check();
    }
    for (const std::string& fault : faults) // "Skill:12 ..."
        packing.Faults.insert("tables/" + fault.substr(0, fault.find(':')) + ".csv: " + fault);
    packing.Files[DataSheetFile] = std::move(image);
}

// A store filled with a few rows: Load({{"Skill", {{1, {{"CD", 2.5}}}}}}) has one Skill with one field set.
#pragma once

#include "coreobjects/data_sheet.h"
#include "coreobjects/links.h"
#include "coreobjects/record_class.h"

#include <gtest/gtest.h>
#include <map>
#include <string>
#include <vector>

class Tables : public testing::Test
{
protected:
    using Fields = std::map<std::string, CoreValue>;

    Tables() = default;
    // The given store is only referred to and must outlive the fixture.
    explicit Tables(CoreObjectManager& store) : m_Store(store) {}

    // These defaults override the declared ones.
    void Load(const std::map<std::string, std::map<std::int64_t, Fields>>& tables, const Fields& defaults = {})
    {
        DataSheet sheet;
        for (const auto& [category, rows] : tables) {
            DataSheet::Section& section =
                sheet.Sections.emplace_back(DataSheet::Section{RecordClass::Of(category).Declared, {}});
            for (const auto& [name, value] : defaults) {
                // Every name in the defaults must be a field of every category in the call, as the
                // result is used unchecked.
                CoreSchemaElement field = *section.Schema.getElement(name);
                field.DefaultValue = value;
                section.Schema.SetElement(std::move(field));
            }
            for (const auto& [serial, fields] : rows) {
                DataSheet::Row& row = section.Rows.emplace_back(DataSheet::Row{serial, {}});
                for (const auto& [name, value] : fields)
                    row.Values.Set(section.Schema, name, value);
            }
        }
        // The rows go through the binary form, so tests also cover writing and reading it. A
        // failure here ends only Load, not the test that called it.
        ASSERT_TRUE(m_Store.loadBinary(sheet.Write()));
    }

    template <class Record> Record& Get(std::int64_t serial)
    {
        // The record has to exist: either a loaded row or, in a loaded category, a negative
        // serial, which the store makes on request.
        return *m_Store.getCoreObject<Record>(Record::Category, serial);
    }

    // The serials of the record and of all records that it links to.
    template <class Record> std::vector<std::int64_t> Chain(std::int64_t first)
    {
        std::vector<std::int64_t> serials;
        // The first record is part of the result, and the order is that in which FollowLinks
        // reaches the records.
        for (const Record* const record : FollowLinks(Get<Record>(first), m_Store))
            serials.push_back(record->SerialNumber());
        return serials;
    }

private:
    CoreObjectManager m_OwnStore;

protected:
    // Used unless a constructor names another store.
    CoreObjectManager& m_Store = m_OwnStore;
};

#include "programs/bench/compare.h"

#include "base/format.h"
#include "coreobjects/data_sheet.h"
#include "coreobjects/multi_core_object_sync.h"
#include "coreobjects/record_class.h"
#include "coreobjects/records/cards.h"

#include <nlohmann/json.hpp>
#include <unordered_map>
#include <variant>

namespace {

using nlohmann::json;

// A typed read, and the same from a map of names.

CoreObjects::Unit& OneUnit()
{
    static CoreObjectManager store;
    if (!store.loaded()) {
        DataSheet sheet;
        sheet.Sections.push_back({RecordClass::Of("Unit").Declared, {{1, {}}}});
        store.loadBinary(sheet.Write());
    }
    return *store.getCoreObject<CoreObjects::Unit>("Unit", 1);
}

void ReadTyped(benchmark::State& state)
{
    const CoreObjects::Unit* unit = &OneUnit();
    for (auto _ : state) {
        benchmark::DoNotOptimize(unit);
        benchmark::DoNotOptimize(unit->MinHP() + unit->Speed() + unit->HitSpeed() + unit->MaxRange());
    }
}

void ReadFromMap(benchmark::State& state)
{
    using Value = std::variant<std::monostate, int, std::int64_t, double, bool, std::string>;
    std::unordered_map<std::string, Value> unit;
    for (const CoreSchemaElement& field : OneUnit().Schema().Elements()) {
        if (field.Type == CoreValue::Type::Int)
            unit[field.Name] = 0;
        else
            unit[field.Name] = 0.0;
    }
    const std::string minHP = "MinHP", speed = "Speed", hitSpeed = "HitSpeed", maxRange = "MaxRange";
    for (auto _ : state) {
        benchmark::DoNotOptimize(unit);
        benchmark::DoNotOptimize(std::get<int>(unit.find(minHP)->second) + std::get<double>(unit.find(speed)->second) +
                                 std::get<double>(unit.find(hitSpeed)->second) +
                                 std::get<double>(unit.find(maxRange)->second));
    }
}

const Compare reading("Reading four fields of a record", {"by accessors", ReadTyped}, {"from a map", ReadFromMap});

// A large table, as a data sheet and as JSON.

struct LargeTable
{
    std::string Sheet;
    std::string Json;

    LargeTable()
    {
        DataSheet sheet;
        DataSheet::Section& section = sheet.Sections.emplace_back();
        section.Schema.Category = "Large";
        for (int i = 0; i < 30; ++i) {
            using enum CoreValue::Type;
            constexpr CoreValue::Type types[] = {Int, Int, Real, String, Boolean};
            CoreSchemaElement field;
            field.Name = Format("Property{0}", i);
            field.Type = types[i % 5];
            section.Schema.SetElement(std::move(field));
        }
        json rows = json::array();
        for (int serial = 0; serial < 20'000; ++serial) {
            DataSheet::Row& row = section.Rows.emplace_back(DataSheet::Row{serial, {}});
            json& object = rows.emplace_back(json{{"Serial", serial}});
            for (const CoreSchemaElement& field : section.Schema.Elements()) {
                const auto set = [&](auto value) {
                    row.Values.Set(section.Schema, field.Name, value);
                    object[field.Name] = value;
                };
                if (field.Type == CoreValue::Type::Int)
                    set(serial * 7);
                else if (field.Type == CoreValue::Type::Real)
                    set(serial * 0.25);
                else if (field.Type == CoreValue::Type::String)
                    set(Format("Text of {0}", serial));
                else
                    set(serial % 2 == 0);
            }
        }
        Sheet = sheet.Write();
        Json = rows.dump();
    }

    static const LargeTable& Get()
    {
        static const LargeTable table;
        return table;
    }
};

// The data is kept until exit, so that teardown isn't measured.
template <class Loaded> void Load(benchmark::State& state, void (*load)(Loaded&))
{
    LargeTable::Get();
    for (auto _ : state) {
        Loaded loaded;
        load(loaded);
        benchmark::DoNotOptimize(loaded);
        state.PauseTiming();
        loaded = {};
        state.ResumeTiming();
    }
}

void LoadSheet(benchmark::State& state)
{
    Load<std::unique_ptr<CoreObjectManager>>(state, [](auto& store) {
        store = std::make_unique<CoreObjectManager>();
        store->loadBinary(LargeTable::Get().Sheet);
    });
}

void ParseJson(benchmark::State& state)
{
    Load<json>(state, [](json& rows) { rows = json::parse(LargeTable::Get().Json); });
}

const Compare loading("Loading 20,000 rows with 30 fields", {"data sheet", LoadSheet}, {"JSON", ParseJson});

// The player's cards change: half as whole records, half as one-field deltas.

struct Update
{
    CoreObjectManager Store;
    std::string Block;
    std::string Json;

    Update()
    {
        DataSheet sheet;
        sheet.Sections.push_back({RecordClass::Of("CardEntity").Declared, {}});
        Store.loadBinary(sheet.Write());

        MultiCoreObjectSync changes;
        json cards;
        for (int serial = -1; Block.size() < 64 * 1024; --serial) {
            auto& card = *Store.getCoreObject<CoreObjects::CardEntity>("CardEntity", serial);
            json& object = cards[Format("CardEntity:{0}", serial)];
            card.Count(5);
            object["Count"] = 5;
            if (serial % 2 == 0) {
                changes.SyncList.push_back({card.ID(), {{"Count", 5}}});
            } else {
                changes.Add(card);
                for (const char* const name : {"Template", "Lv", "Serial"})
                    object[name] = 0;
                object["IsSPActivated"] = false;
            }
            ByteWriter writer;
            changes.Pack(writer, Store);
            Block = writer.Take();
        }
        Json = cards.dump();
    }
};

void MergeBlock(benchmark::State& state)
{
    Update update;
    for (auto _ : state) {
        ByteReader reader(update.Block);
        MultiCoreObjectSync::Unpack(reader, update.Store).ApplySync(update.Store);
    }
}

void MergeJson(benchmark::State& state)
{
    const Update update;
    json store = json::parse(update.Json);
    for (auto _ : state)
        store.merge_patch(json::parse(update.Json));
}

const Compare merging("Merging an update of 64 KB", {"update block", MergeBlock}, {"JSON", MergeJson});

} // namespace

#include "engine/services/stored_settings.h"

#include "engine/core/world.h"
#include "engine/services/backed_up_file.h"

#include <nlohmann/json.hpp>

namespace {

using nlohmann::json;

struct SettingsState
{
    Files::Path Folder;
    BackedUpFile File;
    json Values = json::object();
    bool Changed = false;
    bool SaveRequested = false;
};

SettingsState& GetSettingsState()
{
    static SettingsState state;
    return state;
}

const json* Find(std::string_view key)
{
    const json& values = GetSettingsState().Values;
    const auto found = values.find(key);
    return found == values.end() ? nullptr : &*found;
}

void Set(std::string_view key, json value)
{
    json& stored = GetSettingsState().Values[std::string(key)];
    if (stored == value && stored.type() == value.type())
        return;
    stored = std::move(value);
    GetSettingsState().Changed = true;
}

class SettingsSaver final : public System
{
public:
    static constexpr Phase RunsIn = Phase::Destruction;

    ~SettingsSaver() override { StoredSettings::SaveNow(); }
    void Frame() override
    {
        if (GetSettingsState().SaveRequested)
            StoredSettings::SaveNow();
    }
};
REGISTER_SYSTEM(SettingsSaver);

} // namespace

namespace StoredSettings {

const Files::Path& Folder() { return GetSettingsState().Folder; }

void Open(const Files::Path& folder)
{
    SettingsState& state = GetSettingsState();
    state = {};
    state.Folder = folder;
    if (folder.empty())
        return;
    state.File = BackedUpFile(folder / "settings.json");
    state.File.Load([&state](const std::string& bytes) {
        json values = json::parse(bytes, nullptr, false);
        const bool usable = values.is_object();
        if (usable)
            state.Values = std::move(values);
        return usable;
    });
}

bool Has(std::string_view key) { return Find(key) != nullptr; }

std::int64_t Int(std::string_view key, std::int64_t fallback)
{
    const json* value = Find(key);
    return value && value->is_number_integer() ? value->get<std::int64_t>() : fallback;
}

float Float(std::string_view key, float fallback)
{
    const json* value = Find(key);
    return value && value->is_number() ? value->get<float>() : fallback;
}

bool Bool(std::string_view key, bool fallback)
{
    const json* value = Find(key);
    return value && value->is_boolean() ? value->get<bool>() : fallback;
}

std::string Text(std::string_view key, std::string_view fallback)
{
    const json* value = Find(key);
    return value && value->is_string() ? value->get<std::string>() : std::string(fallback);
}

void SetInt(std::string_view key, std::int64_t value) { Set(key, value); }
void SetFloat(std::string_view key, float value) { Set(key, value); }
void SetBool(std::string_view key, bool value) { Set(key, value); }
void SetText(std::string_view key, std::string_view value) { Set(key, value); }

void Delete(std::string_view key)
{
    if (GetSettingsState().Values.erase(std::string(key)) > 0)
        GetSettingsState().Changed = true;
}

void DeleteAll(std::string_view prefix)
{
    SettingsState& state = GetSettingsState();
    for (auto entry = state.Values.begin(); entry != state.Values.end();)
        if (entry.key().starts_with(prefix)) {
            entry = state.Values.erase(entry);
            state.Changed = true;
        } else {
            ++entry;
        }
}

void Save() { GetSettingsState().SaveRequested = true; }

void SaveNow()
{
    SettingsState& state = GetSettingsState();
    state.SaveRequested = false;
    if (state.Changed)
        state.Changed = !state.File.Write(state.Values.dump(1, ' ', false, json::error_handler_t::replace));
}

} // namespace StoredSettings

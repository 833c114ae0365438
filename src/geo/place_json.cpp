/*
 * Translates places to and from JSON in two separate halves. ReadCell and WriteCell handle
 * identity, position and types, with the locations grouped under the number of their kind.
 * ReadSlots and WriteSlots handle the game data, and both follow the Slots table, so a slot added
 * there is read and written alike. Either text may carry a status, which the readers hand back to
 * the caller.
 */
#include "geo/place_json.h"

#include "base/numbers.h"
#include "base/strings.h"

#include <nlohmann/json.hpp>

#include <cmath>

namespace PlaceJson {

namespace {

using Json = nlohmann::ordered_json;

std::optional<std::string> ReadStatus(const Json& object)
{
    return object.contains("status") ? std::optional(object["status"].get<std::string>()) : std::nullopt;
}

// Understands two sets of keys: the long ones, and the short N, L and O that WriteCell uses. Other
// keys are ignored.
void ReadLocation(CPlace& place, const Json& location)
{
    for (const auto& [key, value] : location.items()) {
        if (key == "name") { // "kind/id"
            const auto parts = Strings::Split(value.get_ref<const std::string&>(), '/');
            // A name without a slash leaves the id empty, and ReadCell then drops the place.
            place.ID = parts.size() > 1 ? parts[1] : "";
        } else if (key == "centerPoint" || key == "coordinates") {
            place.Point = {value.at("latitude").get<double>(), value.at("longitude").get<double>()};
        } else if (key == "types") {
            value.get_to(place.Types);
        } else if (key == "N") {
            value.get_to(place.ID);
        } else if (key == "L") {
            value.get_to(place.Point.Lat);
        } else if (key == "O") {
            value.get_to(place.Point.Lng);
        }
    }
}

// The JSON type alone tells which field is meant, the reverse of WriteCustom. Null and other types
// leave the defaults, and ids that come out as Empty are skipped.
CCustomData ReadCustom(const Json& json)
{
    CCustomData custom;
    if (json.is_array()) {
        for (const Json& text : json)
            if (const CoreID id = CoreID::FromCombined(text.get<std::string>()); id != CoreID::Empty)
                custom.CIDs.push_back(id);
    } else if (json.is_object()) {
        for (const auto& [key, count] : json.items())
            if (const CoreID id = CoreID::FromCombined(key); id != CoreID::Empty)
                custom.CIDs2Int[id] = count.get<int>();
    } else if (json.is_boolean()) {
        json.get_to(custom.BoolValue);
    } else if (json.is_number_integer()) {
        json.get_to(custom.IntValue);
    }
    return custom;
}

// The format holds only one of the four; null when all are empty.
Json WriteCustom(const CCustomData& custom)
{
    // Starts as null; the first push_back makes it an array, the first key an object.
    Json json;
    if (!custom.CIDs.empty()) {
        for (const CoreID& id : custom.CIDs)
            json.push_back(id.CombinedID());
    } else if (!custom.CIDs2Int.empty()) {
        for (const auto& [id, count] : custom.CIDs2Int)
            json[id.CombinedID()] = count;
    } else if (custom.IntValue != 0) {
        // Zero and false aren't written, because a reader arrives at them by default.
        json = custom.IntValue;
    } else if (custom.BoolValue) {
        json = true;
    }
    return json;
}

// The text holds bare serial numbers, and the slot supplies their category: 17 under "P" becomes
// the Mission with serial 17. Missing entries fall back to no ids, a date of 0 and empty player
// data.
CGameData ReadGameData(const Json& json, std::string_view category)
{
    CGameData data;
    for (const Json& serial : json.value("I", Json::array()))
        if (serial.is_number_integer())
            data.CoreIDs.push_back({std::string(category), serial.get<std::int64_t>()});
    data.DueDate = json.value("D", std::int64_t{0});
    data.Custom = ReadCustom(json.value("U", Json()));
    return data;
}

} // namespace

std::string WriteStatus(std::string_view status) { return Json{{"status", status}}.dump(); }

Cell ReadCell(std::uint64_t cellID, std::string_view json)
{
    const Json object = Json::parse(json);
    Cell cell{ReadStatus(object), {}};
    // A status stands in place of the data, so there are no kinds to look for.
    if (cell.Status)
        return cell;
    for (const auto& [key, locations] : object.items()) {
        // Keys that aren't numbers become -1 and are skipped with the unknown kinds. The range has
        // to be checked before the cast below, and the check relies on Alien being the highest
        // kind.
        const int kind = Numbers::ParseInt32(key).value_or(-1);
        if (kind < 0 || kind > static_cast<int>(EPlayableLocationsType::Alien))
            continue;
        for (const Json& location : locations) {
            CPlace place{cellID, static_cast<EPlayableLocationsType>(kind)};
            ReadLocation(place, location);
            if (!place.ID.empty())
                cell.Places.push_back(std::move(place));
        }
    }
    return cell;
}

std::string WriteCell(const std::vector<CPlace>& places)
{
    const auto rounded = [](double degrees) { return std::round(degrees * 1e6) / 1e6; }; // To a decimetre.
    // An explicit object, so that a cell without places is written as {} and not as null.
    Json cell = Json::object();
    for (const CPlace& place : places) {
        Json location{{"N", place.ID}, {"L", rounded(place.Point.Lat)}, {"O", rounded(place.Point.Lng)}};
        if (!place.Types.empty())
            location["types"] = place.Types;
        // The first place of a kind creates the array under its key.
        cell[std::to_string(static_cast<int>(place.PlayableLocationsType))].push_back(std::move(location));
    }
    // By default dump throws on invalid UTF-8; here the bad bytes are replaced, so one odd name
    // can't cost the whole cell.
    return cell.dump(-1, ' ', false, Json::error_handler_t::replace); // Types come from the tile as they are.
}

std::optional<std::string> ReadSlots(CPlace& place, std::string_view json)
{
    const Json object = Json::parse(json);
    for (const SlotKey& slot : Slots)
        if (const auto data = object.find(slot.Key); data != object.end())
            place.*slot.Slot = ReadGameData(*data, slot.Category);
    return ReadStatus(object);
}

std::string WriteSlots(const CPlace& place)
{
    Json object = Json::object();
    for (const SlotKey& slot : Slots)
        if (const auto& data = place.*slot.Slot) {
            // The reference holds only until another key is added to the object, since
            // ordered_json keeps its entries in a vector. Finish a slot before starting the next.
            Json& written = object[std::string(slot.Key)] = Json{{"D", data->DueDate}};
            // An alien's own slot goes out without ids. For a branch the serials are enough, as
            // ReadGameData adds the category again.
            if (slot.Slot == &CPlace::Alien && place.PlayableLocationsType == EPlayableLocationsType::Branch)
                for (const CoreID& boss : data->CoreIDs)
                    written["I"].push_back(boss.ID);
            if (Json custom = WriteCustom(data->Custom); !custom.is_null())
                written["U"] = std::move(custom);
        }
    return object.dump();
}

} // namespace PlaceJson

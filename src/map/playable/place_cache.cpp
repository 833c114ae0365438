#include "map/playable/place_cache.h"

#include "base/log.h"
#include "geo/place_json.h"

#include <algorithm>

namespace {

// A malformed text affects only its own cell or place.
template <class Read> void ReadOrLog(Read read)
{
    try {
        read();
    } catch (const std::exception&) { // Its message may contain a position, so it isn't logged.
        Log::Error("[KSPlayableLocationsManager] A map text from the server is malformed.");
    }
}

} // namespace

void KSPlayableLocationsManager::CacheCellIDs(const std::vector<std::uint64_t>& cellIDs)
{
    for (const std::uint64_t id : cellIDs)
        m_Cells.try_emplace(id);
}

std::vector<std::uint64_t> KSPlayableLocationsManager::GetNullValueCellIDs() const
{
    std::vector<std::uint64_t> pending;
    for (const auto& [id, cell] : m_Cells)
        if (!cell)
            pending.push_back(id);
    return pending;
}

void KSPlayableLocationsManager::SetCells(const std::map<std::uint64_t, std::string>& cells)
{
    for (const auto& cell : cells)
        ReadOrLog([&] { SetCell(cell.first, cell.second); });
}

void KSPlayableLocationsManager::SetCell(std::uint64_t cellID, std::string_view json)
{
    PlaceJson::Cell cell = PlaceJson::ReadCell(cellID, json);
    if (cell.Status == PlaceJson::Waiting)
        Log::Warning("[KSPlayableLocationsManager::_SetCells] Cell info not ready yet.");
    if (cell.Status == PlaceJson::NonexistenKey)
        Log::Error("[KSPlayableLocationsManager::_SetCells] Cell info not found.");
    if (cell.Status)
        return;

    // A cell that is loaded again keeps the places that it still lists, with their slots.
    for (const PlacePtr& old : PlacesOf(cellID))
        if (std::ranges::find(cell.Places, old->ID, &CPlace::ID) == cell.Places.end())
            Remove(old);
    if (!m_Cells[cellID])
        m_Cells[cellID].emplace();
    for (CPlace& listed : cell.Places) {
        const PlacePtr known = Find(listed.ID);
        if (!known) {
            Add(std::make_shared<CPlace>(std::move(listed)));
        } else if (listed.PlayableLocationsType < known->PlayableLocationsType) {
            Remove(known);
            known->CellID = cellID;
            known->PlayableLocationsType = listed.PlayableLocationsType;
            Add(known);
        }
    }
}

void KSPlayableLocationsManager::SetPlaces(const std::map<std::string, std::string>& places,
                                           const SpawnDrawing::SeedTimes& seeds, std::int64_t now)
{
    // Looked up first: one answer may drop the cell of those after it.
    std::vector<std::pair<PlacePtr, std::string_view>> known;
    for (const auto& [id, json] : places) {
        if (const PlacePtr place = Find(id))
            known.emplace_back(place, json);
        else // The id isn't logged: it reveals a position.
            Log::Error("[KSPlayableLocationsManager::_SetPlaces] Place info not found.");
    }
    for (const auto& answer : known)
        ReadOrLog([&] { SetPlace(*answer.first, answer.second, seeds, now); });
}

void KSPlayableLocationsManager::SetPlace(CPlace& place, std::string_view json, const SpawnDrawing::SeedTimes& seeds,
                                          std::int64_t now)
{
    const std::optional<std::string> status = PlaceJson::ReadSlots(place, json);
    if (!status) {
        SpawnDrawing::ResetGameData(place, seeds, now);
    } else if (status == PlaceJson::NonexistenKey) {
        Log::Error("[KSPlayableLocationsManager::_SetPlaces] Places info not found.");
        MakePending(place.CellID);
    }
}

void KSPlayableLocationsManager::ResetMission(const std::string& placeID, const CoreID& missionID)
{
    const PlacePtr place = Find(placeID);
    const auto* const mission = CoreObjects::Mission::Resolve(missionID.ID);
    if (!place || !mission)
        return;
    if (mission->Type() == CoreObjects::EMissionType::Bounty && place->Bounty)
        place->Bounty->Custom.CIDs.clear();
    if (mission->Type() == CoreObjects::EMissionType::Permanent && place->Permanent)
        place->Permanent->Custom.CIDs2Int.erase(missionID);
}

void KSPlayableLocationsManager::DropCells(const std::function<bool(std::uint64_t)>& isUnwanted)
{
    for (auto cell = m_Cells.begin(); cell != m_Cells.end();) {
        const std::uint64_t id = (cell++)->first;
        if (isUnwanted(id)) {
            MakePending(id);
            m_Cells.erase(id);
        }
    }
}

std::map<std::uint64_t, std::vector<std::string>>
KSPlayableLocationsManager::FindCellID(const std::vector<std::string>& placeIDs) const
{
    std::map<std::uint64_t, std::vector<std::string>> byCell;
    for (const std::string& id : placeIDs)
        if (const PlacePtr place = Find(id))
            byCell[place->CellID].push_back(id);
    return byCell;
}

PlacePtr KSPlayableLocationsManager::Find(const std::string& placeID) const
{
    const auto found = m_Places.find(placeID);
    return found == m_Places.end() ? nullptr : found->second;
}

void KSPlayableLocationsManager::Add(const PlacePtr& place)
{
    m_Places[place->ID] = place;
    m_Cells[place->CellID]->Locations[place->PlayableLocationsType].push_back(place);
    OnPlaceAdded(place);
}

void KSPlayableLocationsManager::Remove(PlacePtr place)
{
    m_Places.erase(place->ID);
    std::erase(m_Cells[place->CellID]->Locations[place->PlayableLocationsType], place);
    OnPlaceRemoved(place);
}

std::vector<PlacePtr> KSPlayableLocationsManager::PlacesOf(std::uint64_t cellID) const
{
    std::vector<PlacePtr> all;
    if (const auto cell = m_Cells.find(cellID); cell != m_Cells.end() && cell->second)
        for (const auto& [kind, places] : cell->second->Locations)
            all.insert(all.end(), places.begin(), places.end());
    return all;
}

void KSPlayableLocationsManager::MakePending(std::uint64_t cellID)
{
    for (const PlacePtr& place : PlacesOf(cellID))
        Remove(place);
    m_Cells[cellID].reset();
}

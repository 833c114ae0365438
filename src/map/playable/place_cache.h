// The client's cache of the cells and places that the server has sent. KSPlayableManager owns it.
#pragma once

#include "geo/spawn_drawing.h"

#include <functional>
#include <memory>
#include <unordered_map>

// Map objects and windows share the record, which stays valid after the tables have dropped it.
using PlacePtr = std::shared_ptr<CPlace>;

struct CCell
{
    std::map<EPlayableLocationsType, std::vector<PlacePtr>> Locations;
};

class KSPlayableLocationsManager
{
public:
    // Unknown cells become pending: known, but without their places.
    void CacheCellIDs(const std::vector<std::uint64_t>& cellIDs);
    std::vector<std::uint64_t> GetNullValueCellIDs() const; // The pending ones.

    // These parse the server's JSON texts. A place that is listed as several kinds ends up under the lowest.
    void SetCells(const std::map<std::uint64_t, std::string>& cells);
    void SetPlaces(const std::map<std::string, std::string>& places, const SpawnDrawing::SeedTimes& seeds,
                   std::int64_t now);

    // The player may fight the mission at that place again.
    void ResetMission(const std::string& placeID, const CoreID& missionID);

    void DropCells(const std::function<bool(std::uint64_t cellID)>& isUnwanted);

    // Groups the known ids by their cell.
    std::map<std::uint64_t, std::vector<std::string>> FindCellID(const std::vector<std::string>& placeIDs) const;
    PlacePtr Find(const std::string& placeID) const;

    const std::unordered_map<std::string, PlacePtr>& PlaceID2Info() const { return m_Places; }

    // A place that changes its kind is removed and added again.
    std::function<void(const PlacePtr&)> OnPlaceAdded = [](const PlacePtr&) {}, OnPlaceRemoved = OnPlaceAdded;

private:
    void SetCell(std::uint64_t cellID, std::string_view json);
    void SetPlace(CPlace& place, std::string_view json, const SpawnDrawing::SeedTimes& seeds, std::int64_t now);
    void Add(const PlacePtr& place);
    void Remove(PlacePtr place);
    std::vector<PlacePtr> PlacesOf(std::uint64_t cellID) const;
    void MakePending(std::uint64_t cellID);

    std::map<std::uint64_t, std::optional<CCell>> m_Cells;
    std::unordered_map<std::string, PlacePtr> m_Places;
};

// The fixture for requests that name a place: finds places as the client does.
#pragma once

#include "datacenters/mission_lookups.h"
#include "geo/place_json.h"
#include "geo/spawn_drawing.h"
#include "tests/server/served_test.h"

struct ServedMapTest : ServedTest
{
    static constexpr LatLng Start{43.7350, 7.4210};

    // Asks as the client does, until no cell is waiting.
    static std::vector<CPlace> PlacesAround(TestClient& client, LatLng position)
    {
        std::vector<CPlace> places;
        std::vector<std::uint64_t> pending = client.Ask(WLClient::NetEnterMaps{position.Lat, position.Lng}).cellIDs;
        while (!pending.empty()) {
            const WLClient::NetGetCellsAck answer = client.Ask(WLClient::NetGetCells{std::exchange(pending, {})});
            for (const auto& [id, json] : answer.cellID2Info) {
                const PlaceJson::Cell cell = PlaceJson::ReadCell(id, json);
                if (cell.Status == PlaceJson::Waiting)
                    pending.push_back(id);
                places.insert(places.end(), cell.Places.begin(), cell.Places.end());
            }
        }
        std::ranges::sort(places, {}, [&](const CPlace& place) { return Geo::Distance(place.Point, position); });
        return places;
    }

    CPlace Nearest(EPlayableLocationsType kind)
    {
        const std::vector<CPlace> places = PlacesAround(Client, Start);
        return *std::ranges::find(places, kind, &CPlace::PlayableLocationsType);
    }

    CPlace Drawn(TestClient& client, CPlace place)
    {
        PlaceJson::ReadSlots(
            place, client.Ask(WLClient::NetGetPlaces{{{place.CellID, {place.ID}}}}).placeID2Info.at(place.ID));
        SpawnDrawing::ResetGameData(place, client.Ask(WLClient::NetGetRandomSeed{}).randomSeedType2TimeT,
                                    Server->UtcSeconds());
        return place;
    }

    static SpawnDrawing::AlienWindow WindowOf(const CPlace& alien)
    {
        const auto& card = *MissionLookups::DisplayAlien(alien.Alien->CoreIDs.at(0));
        return SpawnDrawing::AlienWindow::Of(alien.Alien->DueDate, card.Appear(), card.Life());
    }
    bool IsPresent(const CPlace& alien)
    {
        const auto window = WindowOf(alien);
        return window.Appear <= Server->UtcSeconds() && Server->UtcSeconds() <= window.Disappear;
    }
};

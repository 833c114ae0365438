/*
 * Runs five loops that fetch the map around the player and fill it with objects. CoEnterMap()
 * reports a rough position and sets m_LastLatLng, without which CoCells() neither drops nor
 * requests cells. Arriving updates go through DrainMapUpdates() into m_Locations, whose callbacks
 * fill m_CreationQueue or destroy objects. CoDidCreate() turns the queue into m_Objects.
 * CoUpdateZones() tells these where the avatar is, whereupon they may queue their ids for
 * CoPlace().
 */
#include "map/playable/playable_manager.h"

#include "datacenters/game_config.h"
#include "geo/tile_id.h"
#include "kit/saved_keys.h"
#include "kit/user_data.h"
#include "lobby/lobby.h"
#include "map/location/gps_interface.h"
#include "map/map_access.h"
#include "map/map_assets.h"
#include "map/map_world.h"
#include "map/playable/playable.h"
#include "map/tiles/tile_streaming.h"
#include "map/town/town_page.h"
#include "net/client/connection.h"
#include "net/client/map.h"

REGISTER_COMPONENT(KSPlayableManager, "PlayableManager");

namespace {

constexpr double ReenterDistance = 700; // Metres from the last enter-map request.
// Measured from m_LastLatLng, not from the player. The player can be 700 m away from it before a
// new request is due, so cells up to 1300 - 700 = 600 m around the player stay.
constexpr double CellKeepDistance = 1300;
constexpr std::size_t PlacesPerRequest = 200;

// A seed time is a due date: once it has passed, the server has a new one.
bool AreSeedsDue()
{
    const auto& seeds = WLClient::RandomSeedType2TimeT();
    return std::ranges::any_of(seeds, [](const auto& seed) { return seed.second <= Time::UtcSeconds(); });
}

// What lies around a player doesn't depend on the exact position, so the server never learns it from this.
LatLng RoundedTo100Metres(LatLng position)
{
    // A step is 0.001 degrees, about 111 m of latitude: 48.13743 becomes 48137.43, then 48137,
    // then 48.137. Steps of longitude get shorter towards the poles.
    constexpr double Steps = 1000; // In a degree.
    return {std::round(position.Lat * Steps) / Steps, std::round(position.Lng * Steps) / Steps};
}

} // namespace

void KSPlayableManager::Init()
{
    m_Locations.OnPlaceAdded = [this](const PlacePtr& place) {
        m_CreationQueue.push_back(place);
        // Makes CoDidCreate() sort before it takes the next place, so a near newcomer needn't wait
        // until the 3 seconds are over.
        m_NextSortTime = 0;
    };
    m_Locations.OnPlaceRemoved = [this](const PlacePtr& place) {
        // A place is either still queued or already has its object, so both are looked up.
        std::erase(m_CreationQueue, place);
        if (const auto made = m_Objects.extract(place->ID); made && made.mapped())
            Destroy(&made.mapped()->Object());
    };
    WLClient::GetMapUpdates().Arrived.Add(*this, [this] { DrainMapUpdates(); });
}

void KSPlayableManager::OnFirstFrame()
{
    KSMapsExt::DynamicMapsService().OnOriginMoved.Add(*this, [this] {
        // With m_LastLatLng cleared as well, CoCells() rests until CoEnterMap() has a new answer.
        m_Locations.DropCells([](std::uint64_t) { return true; });
        m_LastLatLng.reset();
    });
    KSMapsExt::DynamicMapsService().OnTileReplaced.Add(*this, [this](Geo::TileID tile) {
        std::vector<std::uint64_t> cells;
        // The predicate also collects the ids. CacheCellIDs() makes only unknown cells pending, so
        // they have to be dropped before they are cached again.
        m_Locations.DropCells([&](std::uint64_t id) {
            const auto cell = Geo::CellTile(id);
            const bool isOutdated = cell && cell->Parent() == tile;
            if (isOutdated)
                cells.push_back(id);
            return isOutdated;
        });
        m_Locations.CacheCellIDs(cells); // They are asked for again.
    });
}

void KSPlayableManager::DrainMapUpdates()
{
    // exchange() empties the inbox, so each update is applied once. The order runs from cell ids
    // over cells and places to missions, so that each step can find what the earlier ones have
    // entered.
    WLClient::MapUpdates& news = WLClient::GetMapUpdates();
    m_Locations.CacheCellIDs(std::exchange(news.CellIDs, {}));
    m_Locations.SetCells(std::exchange(news.Cells, {}));
    m_Locations.SetPlaces(std::exchange(news.Places, {}), WLClient::RandomSeedType2TimeT(), Time::UtcSeconds());
    for (const auto& [place, mission] : std::exchange(news.ResetMissions, {}))
        m_Locations.ResetMission(place, mission);
}

void KSPlayableManager::OnEnable()
{
    for (const auto loop : {&KSPlayableManager::CoEnterMap, &KSPlayableManager::CoCells, &KSPlayableManager::CoPlace,
                            &KSPlayableManager::CoDidCreate, &KSPlayableManager::CoUpdateZones})
        StartTask((this->*loop)());
}

void KSPlayableManager::Push2PlaceIDs(const std::string& placeID)
{
    if (!placeID.empty() && std::ranges::find(m_PlaceIDs, placeID) == m_PlaceIDs.end())
        m_PlaceIDs.push_back(placeID);
}

// The server

bool KSPlayableManager::MayAskServer() const
{
    const KSGameWorld* const world = KSGameWorld::Instance.Get();
    return world && world->IsStarted() && KSMapsExt::GpsInterface().FirstMove() && !world->Avatar().IsOverSpeed() &&
           !WLModuleManager::Instance->isLoading() && WLClient::CurrentServer() != WLClient::ConnectionStatus::BATTLE;
}

Routine KSPlayableManager::CoEnterMap()
{
    while (true) {
        co_await Until([this] { return MayAskServer(); });
        const LatLng position = KSMapsExt::GetLatLng();
        if (!m_LastLatLng || Geo::Distance(position, *m_LastLatLng) > ReenterDistance) {
            const LatLng here = RoundedTo100Metres(position);
            const auto entered = co_await RequestAnswer(WLClient::EnterMaps, here.Lat, here.Lng);
            // After an error m_LastLatLng stays as it was, so the next round asks again, 5 + 2
            // seconds later.
            if (entered.isError())
                co_await Seconds(5);
            else
                m_LastLatLng = here;
        }
        co_await Seconds(2);
    }
}

Routine KSPlayableManager::CoCells()
{
    while (true) {
        co_await Until([this] { return MayAskServer() && !LockPlayable && m_LastLatLng; });
        // OnOriginMoved can clear m_LastLatLng, but there is no await between the check above and
        // this use.
        m_Locations.DropCells([this](std::uint64_t id) {
            const auto cell = Geo::CellTile(id);
            return cell && cell->DistanceTo(*m_LastLatLng) > CellKeepDistance;
        });
        // A cell stays pending until its text is set, so a failed request is repeated in the next
        // round.
        if (const std::vector<std::uint64_t> pending = m_Locations.GetNullValueCellIDs(); !pending.empty())
            co_await RequestAnswer(WLClient::GetCells, pending);
        co_await Seconds(1);
    }
}

Routine KSPlayableManager::CoPlace()
{
    while (true) {
        co_await Until([this] { return MayAskServer() && !m_PlaceIDs.empty(); });
        UILobby::Instance->SetLoadingIcon(true);
        // The seeds come first, because DrainMapUpdates() hands SetPlaces() those that the client
        // has at that moment.
        if (AreSeedsDue())
            co_await RequestAnswer(WLClient::GetRandomSeed);

        // The ids stay queued until they are answered, even if the lobby is unloaded meanwhile.
        const auto count = static_cast<std::ptrdiff_t>(std::min(m_PlaceIDs.size(), PlacesPerRequest));
        const auto asked = m_Locations.FindCellID({m_PlaceIDs.begin(), m_PlaceIDs.begin() + count});
        const auto answer = co_await RequestAnswer(WLClient::GetPlaces, asked);
        // Push2PlaceIDs() only appends, so the first ids are still the ones that were asked for,
        // even if the queue has grown during the request. Without errors, 450 ids go out as 200,
        // 200 and 50.
        if (!answer.isError())
            m_PlaceIDs.erase(m_PlaceIDs.begin(), m_PlaceIDs.begin() + count);
        if (UILobby::Instance)
            UILobby::Instance->SetLoadingIcon(false);
        const double pause = answer.isError() ? 5 : 1;
        co_await Seconds(pause);
    }
}

// The map objects

Routine KSPlayableManager::CoDidCreate()
{
    while (true) {
        co_await Until([this] {
            const bool isEnforced = KSGameData.GetData<int>(KSGlobalDefine::SAVEKEY_ENFORCE_MAP_OBJECTS) != 0;
            return !m_CreationQueue.empty() && (isEnforced ? UITownPage::IsCurrentPage() : KSMapsExt::IsMapInFront());
        });
        if (Time::Real() >= m_NextSortTime)
            SortCreationQueue();
        // There is no await between here and the end of Create(), so a place can't be removed
        // while it is in neither the queue nor m_Objects.
        const PlacePtr place = std::move(m_CreationQueue.back());
        m_CreationQueue.pop_back();
        Create(place);
        if (place->PlayableLocationsType == EPlayableLocationsType::Alien)
            co_await Seconds(KSGameConfigDataCenter::GConfig().CreateAlienInterval_Map());
        else
            co_await NextFrame();
    }
}

// By rings: within the view, within three times that, and beyond; branches count as near. In each ring by kind, then by
// distance.
void KSPlayableManager::SortCreationQueue()
{
    m_NextSortTime = Time::Real() + 3;
    const KSMoveAvatar& avatar = KSGameWorld::Instance->Avatar();
    std::vector<std::tuple<int, EPlayableLocationsType, float, PlacePtr>> ranked;
    for (PlacePtr& place : m_CreationQueue) {
        const EPlayableLocationsType kind = place->PlayableLocationsType;
        const float views = avatar.DistanceTo(KSMapsExt::ToScene(place->Point)) / avatar.AgentViewRadius();
        // With a view radius of 50, a supply point at 40 has 0.8 views and is in ring 0, one at
        // 150 has 3 and is in ring 1, and one at 160 has 3.2 and is in ring 2.
        const int ring = views < 1 || kind == EPlayableLocationsType::Branch ? 0 : views <= 3 ? 1 : 2;
        ranked.emplace_back(ring, kind, views, std::move(place));
    }
    // Descending, since CoDidCreate() takes from the back: the lowest ring, kind and distance end
    // up last.
    std::ranges::sort(ranked, std::greater());
    for (std::size_t i = 0; i < ranked.size(); ++i)
        m_CreationQueue[i] = std::move(std::get<PlacePtr>(ranked[i]));
}

void KSPlayableManager::Create(const PlacePtr& place)
{
    // Indexed by the kind's value, so the order has to match EPlayableLocationsType.
    constexpr std::string_view Templates[] = {"BranchPoint", "SupplyPoint", "AlienPoint"};
    const EPlayableLocationsType kind = place->PlayableLocationsType;
    if (SceneObject* const object = MapAssets::Spawn(Templates[static_cast<int>(kind)], KSMapsExt::RootOf(kind))) {
        KSPlayable& playable = *object->Get<KSPlayable>();
        playable.Assign(place, KSMapsExt::ToScene(place->Point));
        m_Objects[place->ID] = playable;
    }
}

// A distance test for each object is cheaper than hundreds of trigger colliders.
Routine KSPlayableManager::CoUpdateZones()
{
    while (true) {
        co_await Seconds(0.25);
        // Refresh() may queue ids from here, but mustn't add or remove places: that would change
        // m_Objects during the loop.
        for (const auto& [id, playable] : m_Objects)
            playable->UpdateZones();
    }
}

// A month of somebody who plays twice a day and never pays: with the server's requests and real battles, but without a
// screen. It prints a line for each day, so that whoever changes a price, a reward or an opponent sees what that does.
#include "base/dates.h"
#include "coreobjects/records/player/player_entities.h"
#include "datacenters/arenas.h"
#include "datacenters/campaign.h"
#include "datacenters/cards/held_card.h"
#include "datacenters/chests/chest_rules.h"
#include "datacenters/game_config.h"
#include "datacenters/items.h"
#include "datacenters/level_scaling.h"
#include "net/protocol/messages/cards.h"
#include "net/protocol/messages/chests.h"
#include "net/protocol/messages/rewards.h"
#include "net/protocol/messages/shop.h"
#include "net/protocol/messages/tutorial.h"
#include "server/map/player_places.h"
#include "server/matches/server_match.h"
#include "server/pvp/house_accounts.h"
#include "simulation/lockstep/battle_scenario.h"
#include "simulation/units/opponent/opponent_ai.h"
#include "tests/server/map/served_map_test.h"

using namespace WLClient;
using CoreObjects::CardEntity;
using CoreObjects::EBattleResult;
using KSGlobalEnum::RACE_TYPE;

namespace {

constexpr int Mine = 0, Theirs = 1;

// Whom a player taps: once the last target has fallen, the enemy with the least health.
class Aim
{
public:
    // The new target, if it has changed.
    std::optional<int> Next(const BattleSimulation& battle)
    {
        const KSWardlineAI* weakest = nullptr;
        for (const KSWardlineAI* const enemy : battle.Units.OfType(Theirs, KSGlobalEnum::UNIT_TYPE::ARMY)) {
            if (!enemy->IsCanBeTarget())
                continue;
            if (enemy->SID == m_Target)
                return std::nullopt;
            if (!weakest || enemy->HP.Current < weakest->HP.Current)
                weakest = enemy;
        }
        if (!weakest)
            return std::nullopt;
        return m_Target = weakest->SID;
    }

private:
    int m_Target = -1;
};

// What a day has brought, and where the player stands in the evening.
struct DayReport
{
    int Stages = 0, Level = 0, Deck = 0, Others = 0, Cards = 0, Arena = 0; // Deck, Others: sums of card levels.
    int Abilities = 0, Crafted = 0;                                        // Crafted: the day's cards.
    std::int64_t Season = 0;
    int Trophies = 0, Rank = 0, BestCard = 0, Won = 0, Fought = 0, FullSlots = 0, Gold = 0;
    int Materials = 0; // How many are left of the most frequent one.

    // In words; empty when nothing is new.
    std::string NewSince(const DayReport& before) const
    {
        std::string news;
        const auto add = [&news](auto now, auto then, std::string_view what) {
            if (now > then)
                news += Format("{0}{1}", news.empty() ? "" : ", ", Format(what, now, now - then));
        };
        add(Stages, before.Stages, "stage {0}");
        add(Level, before.Level, "level {0}");
        add(Deck, before.Deck, "deck +{1}");
        add(Cards, before.Cards, "cards +{1}");
        add(Others, before.Others, "others +{1}");
        add(Abilities, before.Abilities, "abilities +{1}");
        add(Crafted, 0, "crafted {0}");
        add(Arena, before.Arena, "arena {0}");
        add(Season, before.Season, "a new season");
        return news;
    }
};

// How far a player is on some of the days.
struct Milestone
{
    int Day;
    std::pair<int, int> Stages, Level, BestCard, Trophies, GoldEachDay;
};

class Month : public ServedMapTest
{
protected:
    void PlayMonth(const std::vector<Milestone>& expected);

    bool m_SavesForDeck = true; // Or spends everything on whatever can rise.

private:
    void Begin(std::string_view date)
    {
        m_Midnight = Dates::ParseUtc(date).value();
        WaitUntil(7);
        Client.LogIn(); // Somebody new.
        for (const auto* const chest : SheetRows<CoreObjects::ChestConfig>())
            if (chest->IsTutorial())
                Client.Ask(NetTutorialChest{chest->SerialNumber()});
    }

    DayReport PlayDay()
    {
        m_Day = {};
        for (const int hour : {8, 18}) {
            WaitUntil(hour);
            PlaySitting();
        }
        m_Midnight += Dates::SecondsPerDay;
        return m_Day;
    }

    void WaitUntil(int hour)
    {
        Client.Disconnect();
        Server.Time.Advance(m_Midnight + hour * Hour - static_cast<double>(Server->UtcSeconds()));
    }

    void PlaySitting()
    {
        Client.LogIn(Client.Code);
        m_Held = Me().Gold();
        Client.Ask(NetSeasonRenew{});
        Collect();
        Walk();
        PlayCampaign();
        for (const bool aims : {true, false, true, false})
            PlayMatch(aims);
        Collect();
        ImproveCards();
        m_Day.Stages = KSGameTools::NumberOfPasses(Me());
        m_Day.Level = Me().Level();
        m_Day.Arena = KSArenaConfigDataCenter::GetArena(Me().Trophy());
        m_Day.Trophies = Me().Trophy();
        Server->Transactions.Run([this] {
            m_Day.Rank = 1 + static_cast<int>(std::ranges::count_if(HouseAccounts::All(*Server), [this](auto* rival) {
                             return rival->Account.Trophy() > m_Day.Trophies;
                         }));
        });
        m_Day.Season = Me().CurrentSeason().First().ID;
        m_Day.Cards = static_cast<int>(Cards().size());
        m_Day.Deck = m_Day.Abilities = m_Day.Materials = 0;
        for (const auto* const stack : ResolveAll<CoreObjects::ItemEntity>(Me().ItemBackpack()))
            if (!CoreObjects::Item::Resolve(stack->Template())->IsChip())
                m_Day.Materials = std::max(m_Day.Materials, stack->Count());
        for (const CardEntity* const card : Deck())
            m_Day.Deck += card->Lv();
        m_Day.Others = -m_Day.Deck;
        for (const CardEntity* const card : Cards()) {
            m_Day.Others += card->Lv();
            m_Day.Abilities += card->IsSPActivated();
            m_Day.BestCard = std::max(m_Day.BestCard, card->Lv());
        }
    }

    CoreObjects::Account& Me() { return Player().Account; }
    std::vector<CardEntity*> Cards() { return ResolveAll<CardEntity>(Me().CardBackpack()); }
    std::vector<CardEntity*> Deck()
    {
        return ResolveAll<CardEntity>(ResolveID<CoreObjects::CardDeck>(Me().DeckInUse())->CardList());
    }
    template <class Request> bool Try(const Request& request) { return CodeOf(request) == ErrorCode::SUCCEED; }

    // All that waits to be claimed.
    void Collect()
    {
        for (const bool isNewbie : {true, false})
            Client.Ask(NetGetLoginReward{isNewbie});
        Client.Ask(NetSeasonReward{ESeasonRewardType::Fixed, 0});
        Client.Ask(NetSeasonReward{ESeasonRewardType::Choose, 0});
        Client.Ask(NetOpenStreakWinChest{});
        while (Try(NetUnlockChest{0, EChestUnlockMode::DailyFreeOpen})) {
        }
        Client.Ask(NetUnlockChest{0, EChestUnlockMode::DailyCrownOpen});
        std::vector<std::int64_t> slots;
        for (const CoreID& chest : Me().ChestList())
            if (chest.ID != 0)
                slots.push_back(chest.ID);
        for (const std::int64_t chest : slots)
            Client.Ask(NetUnlockChest{chest, EChestUnlockMode::NormalOpen});
        for (const std::int64_t chest : slots)
            Client.Ask(NetUnlockChest{chest, EChestUnlockMode::StartCountdown});
        for (const auto* const task : ResolveAll<CoreObjects::AchievementEntity>(Me().Achievements()))
            while (task->HasReward() && Try(NetAchievementReceiveReward{task->SerialNumber()})) {
            }
        for (const CoreID& mission : Me().MissionAssignBackpack())
            Client.Ask(NetMissionReceive{mission});
        Client.Ask(NetMissionRefresh{});
    }

    // Some supplies, some aliens and a bounty.
    void Walk()
    {
        int supplies = 2, aliens = 4, bounties = 1;
        for (const CPlace& listed : PlacesAround(Client, Start)) {
            const CPlace place = FindPlace(Player(), listed.ID);
            const auto mission = [&](const CoreID& id) {
                return NetMissionAccept{place.Point.Lat, place.Point.Lng, place.CellID, place.ID, id};
            };
            if (place.Reward && supplies > 0)
                supplies -= Try(NetSupplyReceive{place.Point.Lat, place.Point.Lng, place.CellID, place.ID});
            else if (place.PlayableLocationsType == EPlayableLocationsType::Alien && aliens > 0 && IsPresent(place))
                aliens -= Finish(mission(place.Alien->CoreIDs.at(0)), true);
            else if (place.Bounty && bounties > 0)
                bounties -= Fight(mission(place.Bounty->CoreIDs.at(0)));
        }
    }

    // Until a stage is lost twice, or the campaign closes for today.
    void PlayCampaign()
    {
        for (int losses = 0; losses < 2;) {
            const std::vector<CoreObjects::Mission*> stages = KSGameTools::CampaignStages();
            const std::size_t next = std::min<std::size_t>(KSGameTools::NumberOfPasses(Me()), stages.size() - 1);
            const NetMissionAccept attempt{0, 0, 0, "", stages[next]->ID()};
            if (!Try(attempt))
                return;
            losses += !Fight(attempt);
        }
    }

    // Both return whether it was won.
    bool Fight(const NetMissionAccept& mission)
    {
        const auto& row = *ResolveID<CoreObjects::Mission>(mission.CID);
        std::vector<CoreObjects::ScriptedCard> cards = ResolveID<CoreObjects::Battle>(row.Battle().First())->Cards();
        for (CoreObjects::ScriptedCard& card : cards)
            card.Level = KSLevelLinearDataCenter::GetLinearLevel(Me().Level(), row.Type(), card.Level);
        BattleSetup setup{};
        setup.Seed = ++m_Seed;
        setup.Players.push_back({RACE_TYPE::HUMAN, {}});
        for (const CardEntity* const card :
             ResolveAll<CardEntity>(ResolveID<CoreObjects::CardDeck>(Me().DeckInUse())->CardList()))
            setup.Players[Mine].Deck.push_back({card->Template(), card->Lv(), card->IsSPActivated()});
        setup.Players.push_back({RACE_TYPE::HUMAN, WLNPCAI::BuildBattleDataCards(RACE_TYPE::HUMAN, cards), true});

        BattleRunner runner(m_Tables, setup, {});
        runner.Turns.AddAction(KSLSAction::CreateAuto({}, true));
        for (Aim aim; runner.Battle().GameFrame() < Scenarios::MaxFrames && runner.RunFrame();)
            if (const auto target = aim.Next(runner.Battle()))
                runner.Turns.AddAction(KSLSAction::CreateFocusTarget({}, *target));
        return Finish(mission, runner.Battle().Winner() == Mine);
    }
    bool Finish(const NetMissionAccept& mission, bool hasWon)
    {
        using enum CoreObjects::EMissionCustomKey;
        return Try(mission) &&
               Try(NetMissionResolve{mission.placeID,
                                     mission.CID,
                                     hasWon ? EBattleResult::Success : EBattleResult::Defeat,
                                     {{Star, 3}, {Ammo, 4}}}) &&
               hasWon;
    }

    // Pays with stones for the cheapest chest, if all slots are full.
    void MakeRoomForAChest()
    {
        const auto chests = ResolveAll<CoreObjects::ChestEntity>(Me().ChestList());
        if (std::ssize(chests) < KSGameConfigDataCenter::GConfig().MaxChestCount())
            return;
        const auto* const cheapest = *std::ranges::min_element(
            chests, {}, [this](const auto* chest) { return ChestRules::NeedStone(chest, Server->UtcSeconds()); });
        m_Day.FullSlots += !Try(NetUnlockChest{cheapest->SerialNumber(), EChestUnlockMode::PayToOpen});
    }

    // On auto, with or without choosing targets.
    void PlayMatch(bool aims)
    {
        const int wins = Me().CareerWins();
        MakeRoomForAChest();
        Client.Ask(NetMatchRequest{Client.Version(), MatchType::NormalGame});
        Server.Time.Advance(10); // Nobody else is there.
        const WLNetGameServerInfo match = Client.Receive<NetMatchedAck>().info;
        Client.Connect({match.Host, static_cast<std::uint16_t>(match.Port)});
        const WLBattlePlayerID seat = Client.Ask(NetMatchCheckIn{Client.ID, match.MatchID, match.Token}).PlayerID;
        Client.Ask(NetMatchStart{});
        int words = 0;
        const auto send = [&](KSLSAction word) {
            Client.Send(NetSendAction{{{word.Transform(words++)}}});
            Client.Ask(NetPing{}); // Or the machine's load would decide in which turn the word arrives.
        };
        send(KSLSAction::CreateAuto(seat, true));
        Aim aim;
        while (const ServerMatch* const running = Server->Matches.Find(match.MatchID)) {
            if (const auto target = aims ? aim.Next(running->Battle()) : std::nullopt)
                send(KSLSAction::CreateFocusTarget(seat, *target));
            Server.Time.Advance(1);
            Server.Step();
        }
        ++m_Day.Fought;
        m_Day.Won += Me().CareerWins() - wins;
        Client.LogIn(Client.Code);
    }

    // Levels up the deck first. For who saves, another card rises only when the deck has no use for the gold, or when
    // it is cheap.
    void ImproveCards()
    {
        m_Day.Gold += Me().Gold() - m_Held;
        ActivateAbilities(Deck(), 1);
        CraftFromSpareMaterials();
        while (RaiseLowest(Deck(), 1)) {
        }
        const bool isSaving = m_SavesForDeck && std::ranges::any_of(Deck(), [this](const CardEntity* card) {
                                  return HeldCard(Me(), card->Template()).CanEvolute();
                              });
        ActivateAbilities(Cards(), 0.25);
        while (RaiseLowest(Cards(), isSaving ? 0.25 : 1)) {
        }
    }

    // Spends no more than that share of the gold on a card.
    void ActivateAbilities(const std::vector<CardEntity*>& cards, double share)
    {
        for (const CardEntity* const card : cards)
            if (!card->IsSPActivated() && HeldCard(Me(), card->Template()).AbilityCost() <= Me().Gold() * share)
                Client.Ask(NetActivateSpecialAbility{card->SerialNumber()});
    }

    // Likewise. True if a card has risen.
    bool RaiseLowest(std::vector<CardEntity*> cards, double share)
    {
        std::ranges::stable_sort(cards, {}, [](const CardEntity* card) { return card->Lv(); });
        return std::ranges::any_of(cards, [&](const CardEntity* card) {
            const auto* const step = HeldCard(Me(), card->Template()).Evolution();
            return step && step->Gold() <= Me().Gold() * share && Try(NetCardEvolution{card->SerialNumber()});
        });
    }

    // Whatever no ability waits for becomes something better, and in the end a card.
    void CraftFromSpareMaterials()
    {
        std::map<std::int64_t, int> reserved;
        for (const CardEntity* const card : Cards())
            if (!card->IsSPActivated())
                for (const auto& material : HeldCard(Me(), card->Template()).AbilityMaterials())
                    reserved[material.Item.ID] += material.Number;
        for (const auto* const item : SheetRows<CoreObjects::Item>()) // Each stands before what it is made into.
            while (const auto* const stack = KSItemDataCenter::GetHoldItem(Me(), item->SerialNumber())) {
                const bool isSpare = stack->Count() - item->SynthesisCount() >= reserved[item->SerialNumber()];
                if (!isSpare || !Try(NetSynthesis{{{stack->ID(), {}}, {{0, 1, 1}}}}))
                    break;
                m_Day.Crafted += item->IsChip();
            }
    }

    BattleTables m_Tables{KSGameConfigDataCenter::GConfig()};
    std::int64_t m_Midnight = 0;
    int m_Seed = 0;
    int m_Held = 0;
    DayReport m_Day;
};

void Month::PlayMonth(const std::vector<Milestone>& expected)
{
    Begin("2026-12-08");
    std::cout << "day stage level best card arena trophies rank  won  slots full  gold  left  new\n";
    DayReport last;
    int gold = 0, days = 0;
    for (int day = 1; day <= 30; ++day) {
        const DayReport today = PlayDay();
        const std::string news = today.NewSince(last);
        std::cout << Format("{0,3} {1,5} {2,5} {3,9} {4,5} {5,8} {6,4}  {7}/{8} {9,10} {10,6} {11,5}  {12}\n", day,
                            today.Stages, today.Level, today.BestCard, today.Arena, today.Trophies, today.Rank,
                            today.Won, today.Fought, today.FullSlots, today.Gold, today.Materials, news);
        EXPECT_NE(news, "") << "day " << day;
        EXPECT_GT(today.Rank, 1) << "day " << day;
        if (day >= 14) {
            EXPECT_LE(today.Materials, 70) << "of one material are left on day " << day;
        }
        last = today;
        gold += today.Gold;
        ++days;
        const auto row = std::ranges::find(expected, day, &Milestone::Day);
        if (row == expected.end())
            continue;
        const auto expectWithin = [day](int value, std::pair<int, int> range, std::string_view what) {
            EXPECT_TRUE(range.first <= value && value <= range.second) << what << " on day " << day << ": " << value;
        };
        expectWithin(today.Stages, row->Stages, "stages");
        expectWithin(today.Level, row->Level, "level");
        expectWithin(today.BestCard, row->BestCard, "best card");
        expectWithin(today.Trophies, row->Trophies, "trophies");
        expectWithin(std::exchange(gold, 0) / std::exchange(days, 0), row->GoldEachDay, "gold a day");
    }
}

} // namespace

TEST_F(Month, BringsSomethingNewEachDay)
{
    PlayMonth({{1, {5, 5}, {5, 7}, {4, 5}, {100, 300}, {3000, 6000}},
               {7, {14, 21}, {9, 12}, {6, 8}, {700, 1500}, {4000, 7500}},
               {14, {20, 27}, {13, 16}, {8, 9}, {1500, 3300}, {5000, 9000}},
               {30, {29, 30}, {20, 27}, {9, 10}, {1800, 3500}, {6000, 11000}}});
}

TEST_F(Month, LeadsOnWhoeverLevelsUpWhateverCanRise)
{
    m_SavesForDeck = false;
    PlayMonth({{14, {17, 27}, {12, 16}, {7, 9}, {1000, 3300}, {4000, 9000}},
               {30, {24, 30}, {20, 27}, {9, 10}, {1500, 3500}, {6000, 11000}}});
}

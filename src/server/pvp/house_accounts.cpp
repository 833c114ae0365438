#include "server/pvp/house_accounts.h"

#include "coreobjects/global_enum.h"
#include "datacenters/account_queries.h"
#include "datacenters/arenas.h"
#include "datacenters/cards/card_stats.h"
#include "server/economy/goods.h"
#include "server/game_server.h"
#include "server/guilds/guild_members.h"
#include "server/make_code.h"
#include "server/people/names.h"

namespace {

struct HouseAccount
{
    static constexpr std::string_view Kind = "house account";
    std::int64_t Account = 0;
    std::int32_t Home = 0; // The trophies that its deck is made for.
    std::int32_t Hour = 0; // Up to which its matches are counted, since the epoch.
};

// From the weakest to the strongest. None is the name of a card, or of the guide.
constexpr const char* HouseNames[] = {"Pip",    "Tess",   "Rook",  "Tansy",  "Milo",    "Wren",   "Bolt",   "Kira",
                                      "Dash",   "Ivy",    "Flint", "Nyx",    "Otto",    "Sable",  "Jett",   "Lark",
                                      "Hawk",   "Mira",   "Briar", "Talon",  "Vesper",  "Onyx",   "Astrid", "Caspian",
                                      "Zephyr", "Selene", "Rigel", "Altair", "Antares", "Polaris"};

// The steps are small at the bottom, where every player begins, and large at the top, which takes more than a season.
int TrophiesOnRung(int rung)
{
    constexpr int Top = 20;
    const int above = std::max(rung - Top, 0);
    return rung * (3 * rung + 10) + 5 * above * above * above;
}

// Good and bad days lead an account away from its rung and back again.
int TrophiesAt(const HouseAccount& account, int hour)
{
    constexpr int RunLength = 36; // In hours.
    const auto reached = [&account](int run) -> std::int64_t {
        ServerRandom random(static_cast<std::uint64_t>(run * std::int64_t{1'000'003} + account.Account));
        const int reach = account.Home / 8;
        return random.Between(-reach, reach);
    };
    const int run = hour / RunLength, passed = hour % RunLength;
    const std::int64_t away = (reached(run) * (RunLength - passed) + reached(run + 1) * passed) / RunLength;
    return static_cast<int>(account.Home + away);
}

void CountMatches(ServerPlayer& player, HouseAccount state, int hour)
{
    constexpr int TrophiesPerWin = 30;
    CoreObjects::Account& account = player.Account;
    if (state.Home == 0)
        state.Home = account.Trophy();
    state.Hour = hour;
    player.Server.State.Put(state.Account, state);
    account.Trophy(TrophiesAt(state, hour));
    account.HighestTrophy(std::max(account.HighestTrophy(), account.Trophy()));
    account.CurrentSeasonHighestTrophy(std::max(account.CurrentSeasonHighestTrophy(), account.Trophy()));
    account.CareerWins(std::max(account.CareerWins(), account.HighestTrophy() / TrophiesPerWin)); // At least.
    GuildMembers::CountTrophies(player);
}

bool PlaysRole(const CoreObjects::Card& card, std::initializer_list<std::string_view> classes)
{
    return card.Type() == static_cast<int>(KSGlobalEnum::CARD_TYPE::ARMY) &&
           std::ranges::count(classes, std::string_view(card.Icon())) > 0;
}

// A weapon, a tank, an attacker and a support, all unlocked in the arena or below.
std::vector<const CoreObjects::Card*> DrawBalancedDeck(GameServer& server, int arena)
{
    using CoreObjects::Card;
    using Role = bool (*)(const Card&);
    static constexpr Role roles[] = {
        [](const Card& card) { return card.Type() == static_cast<int>(KSGlobalEnum::CARD_TYPE::BUILDING); },
        [](const Card& card) { return PlaysRole(card, {"Class_Tank"}); },
        [](const Card& card) {
            return PlaysRole(card, {"Class_DD", "Class_Rapid"});
        },
        [](const Card& card) {
            return PlaysRole(card, {"Class_Healer", "Class_Support", "Class_CC"});
        }};

    std::vector<const Card*> deck;
    for (const Role fits : roles) {
        std::vector<const Card*> pool;
        for (const KSArenaConfigDataCenter::SArenaCard& unlocked : KSArenaConfigDataCenter::GetAllCardsFull()) {
            const Card* const card = Card::Resolve(unlocked.Card.ID);
            if (card && unlocked.Arena->Arena() <= arena && card->IsReleased(server.UtcSeconds()) && fits(*card))
                pool.push_back(card);
        }
        deck.push_back(server.Random.Pick(pool));
    }
    return deck;
}

ServerPlayer& CreateHouseAccount(GameServer& server, int rung)
{
    constexpr int TrophiesPerLevel = 300;
    const int trophies = TrophiesOnRung(rung), level = 1 + trophies / TrophiesPerLevel;

    ServerPlayer& player = server.Accounts.Create(MakeCode()); // The login code is discarded.
    CoreObjects::Account& account = player.Account;
    GivePlayerName(player, HouseNames[rung]);
    account.Level(level);
    account.Trophy(trophies);
    account.HighestTrophy(trophies);
    account.PreviousSeasonTrophy(trophies);
    if (const auto* const season = KSAccountDataCenter::GetCurrentSeason(server.UtcSeconds()))
        account.CurrentSeason({season->ID()});

    std::vector<CoreID> cards;
    for (const CoreObjects::Card* const card : DrawBalancedDeck(server, KSArenaConfigDataCenter::GetArena(trophies))) {
        Grant(player, {.Things = {{card->ID(), 1}}});
        auto* const owned =
            server.Records.FindByTemplate<CoreObjects::CardEntity>(account.CardBackpack(), card->SerialNumber());
        owned->Lv(std::min(level, CardLevels::GetDefaultCardMaxLV(card)));
        cards.push_back(owned->ID());
    }
    server.Records.getCoreObject<CoreObjects::CardDeck>(account.DeckList()[0])->CardList(cards);
    server.State.Put(player.ID(), HouseAccount{player.ID(), trophies});
    return player;
}

} // namespace

void HouseAccounts::CatchUp(GameServer& server)
{
    constexpr int SecondsPerHour = 3600;
    const auto existing = static_cast<int>(server.State.Count<HouseAccount>());
    for (int rung = existing; rung < std::ssize(HouseNames); ++rung)
        CreateHouseAccount(server, rung);
    const int hour = server.UtcSeconds() / SecondsPerHour;
    for (const HouseAccount& account : server.State.All<HouseAccount>())
        if (ServerPlayer* const player = server.Accounts.FindStored(account.Account); player && account.Hour != hour)
            CountMatches(*player, account, hour);
}

std::vector<ServerPlayer*> HouseAccounts::All(GameServer& server)
{
    CatchUp(server);
    std::vector<ServerPlayer*> accounts;
    for (const HouseAccount& account : server.State.All<HouseAccount>())
        if (ServerPlayer* const player = server.Accounts.FindStored(account.Account))
            accounts.push_back(player);
    return accounts;
}

ServerPlayer& HouseAccounts::CreateAnother(GameServer& server)
{
    constexpr int WeakRungs = 10;
    return CreateHouseAccount(server, server.Random.Between(0, WeakRungs - 1));
}

bool HouseAccounts::Contains(const ServerPlayer& player)
{
    return player.Server.State.Find<HouseAccount>(player.ID()).has_value();
}

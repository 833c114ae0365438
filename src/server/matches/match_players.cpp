#include "server/matches/match_players.h"

#include "datacenters/arenas.h"
#include "datacenters/cards/card_stats.h"
#include "datacenters/cards/held_card.h"
#include "datacenters/game_config.h"
#include "server/game_server.h"
#include "server/pvp/house_accounts.h"

namespace {

constexpr std::size_t MatchDeckSize = 4;

int LevelInMatch(const HeldCard& card, MatchRules::CardLevels levels)
{
    switch (levels) {
    case MatchRules::CardLevels::Fixed:
        return CardLevels::GetCompetitionRulesCardLV(&card.cardData());
    case MatchRules::CardLevels::Highest:
        return CardLevels::GetCompetitionRulesMaxCardLV(&card.cardData());
    default:
        return card.level();
    }
}

WLNetPlayerData DataOf(const ServerPlayer& player, MatchRules::CardLevels levels)
{
    ServerRecords& records = player.Server.Records;
    const CoreObjects::Account& account = player.Account;
    WLNetPlayerData data{};
    data.AccID = HouseAccounts::Contains(player) ? 0 : static_cast<std::int32_t>(player.ID()); // 0: played by the AI.
    data.Name = account.PlayerName();
    data.Level = account.Level();
    data.Trophy = account.Trophy();
    if (const auto* const guild = records.getCoreObject<CoreObjects::Guild>(account.BelongGuild()[0])) {
        data.GuildName = guild->Name();
        data.GuildIcon = guild->Icon();
        data.GuildIconBackground = guild->IconBackground();
    }
    if (const CoreObjects::CardDeck* const deck = DeckInUse(player)) {
        data.Race = deck->Race();
        for (const auto* const owned : records.AllIn<CoreObjects::CardEntity>(deck->CardList())) {
            if (const HeldCard card(account, owned->Template()); card)
                data.Deck.push_back(
                    {static_cast<std::int32_t>(card.ID()), LevelInMatch(card, levels), owned->IsSPActivated()});
        }
    }
    return data;
}

// A random card of the same type and rarity, unlocked in the arena or below, and not in the deck yet.
std::int32_t DrawSimilarCard(GameServer& server, std::int32_t model, int arena, const std::vector<WLNetCardData>& deck)
{
    const CoreObjects::Card& like = *CoreObjects::Card::Resolve(model);
    std::vector<std::int32_t> pool;
    for (const KSArenaConfigDataCenter::SArenaCard& unlocked : KSArenaConfigDataCenter::GetAllCardsFull()) {
        const auto* const card = CoreObjects::Card::Resolve(unlocked.Card.ID);
        if (card && unlocked.Arena->Arena() <= arena && card->Type() == like.Type() &&
            card->Rarity() == like.Rarity() && card->IsReleased(server.UtcSeconds()) &&
            std::ranges::count(deck, unlocked.Card.ID, &WLNetCardData::ID) == 0)
            pool.push_back(static_cast<std::int32_t>(unlocked.Card.ID));
    }
    return pool.empty() ? model : server.Random.Pick(pool);
}

WLNetPlayerData MakeAIPlayer(GameServer& server, const WLNetPlayerData& model, int seat, WLClient::MatchType type)
{
    // A column for each seat, so that no name appears twice in a match.
    static const std::vector<std::array<const char*, 4>> callSigns = {{"Comet", "Quasar", "Nebula", "Pulsar"},
                                                                      {"Meteor", "Eclipse", "Zenith", "Aurora"},
                                                                      {"Photon", "Corona", "Umbra", "Halo"},
                                                                      {"Orbit", "Solstice", "Nadir", "Equinox"}};

    WLNetPlayerData data{};
    data.Name = server.Random.Pick(callSigns)[static_cast<std::size_t>(seat)];
    data.Level = model.Level;
    data.Trophy = model.Trophy;
    data.Race = model.Race;
    const int arena = KSArenaConfigDataCenter::GetArena(model.Trophy);
    for (const WLNetCardData& card : model.Deck)
        data.Deck.push_back({DrawSimilarCard(server, card.ID, arena, data.Deck), card.Level, card.SP});

    // A beginner's cards have the lowest level already, so the opponent is made weaker by one alien.
    const bool isBeginner = type == WLClient::MatchType::ProtectedNormalGame &&
                            model.Trophy < KSGameConfigDataCenter::GConfig().ProtectMatchMinTrophy();
    if (isBeginner && data.Deck.size() == MatchDeckSize)
        data.Deck.pop_back();
    return data;
}

} // namespace

const CoreObjects::CardDeck* DeckInUse(const ServerPlayer& player)
{
    return player.Server.Records.getCoreObject<CoreObjects::CardDeck>(player.Account.DeckInUse());
}

bool HasCompleteDeck(const ServerPlayer& player)
{
    const CoreObjects::CardDeck* const deck = DeckInUse(player);
    return deck && player.Server.Records.AllIn<CoreObjects::CardEntity>(deck->CardList()).size() == MatchDeckSize;
}

std::vector<WLNetPlayerData> MakeMatchPlayers(const std::vector<ServerPlayer*>& seats, WLClient::MatchType type)
{
    const MatchRules::CardLevels levels = MatchRules::Of(type).Levels;
    const WLNetPlayerData first = DataOf(*seats.front(), levels);
    std::vector<WLNetPlayerData> players;
    for (const ServerPlayer* const player : seats) {
        const auto seat = static_cast<int>(players.size());
        players.push_back(player ? DataOf(*player, levels) : MakeAIPlayer(seats.front()->Server, first, seat, type));
    }
    return players;
}

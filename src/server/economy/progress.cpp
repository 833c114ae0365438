/*
 * Adds reported progress to the entities of achievements and missions, by matching the progress's
 * name with the Condition or Task in the tables. The entities are made at login and restarted on a
 * new day, both through hooks. CountProgress then changes them in one transaction, after the daily
 * reset has had its turn, and UpdateAchievement turns a reached target into a reward to claim.
 * RenewDailyTasks also stores the drawn targets on the account as JSON text, which DeckMeets reads
 * back when a win is counted.
 */
#include "server/economy/progress.h"

#include "coreobjects/records/cards.h"
#include "coreobjects/records/missions.h"
#include "coreobjects/records/player/player_entities.h"
#include "datacenters/json_text.h"
#include "datacenters/player_progress.h"
#include "server/economy/daily_reset.h"
#include "server/game_server.h"
#include "server/hooks.h"
#include "server/people/invitations.h"

#include <limits>

using CoreObjects::Achievement;
using CoreObjects::AchievementEntity;
using CoreObjects::Card;
using CoreObjects::CardEntity;

namespace {

// In the order of Progress.
constexpr std::string_view ProgressNames[] = {"Win",       "Campaign",    "Capture",        "Supply",
                                              "OpenChest", "CardLevelUp", "SpecialAbility", "GuildDonate",
                                              "Recommend", "CardLevel",   "Trophy",         "CollectAlien"};
// Checks only the number of names, not their order: two swapped names would compile, and count for
// each other's tasks. A value added after CollectAlien must take its place here.
static_assert(std::size(ProgressNames) == static_cast<std::size_t>(Progress::CollectAlien) + 1);

// Rows are matched with it twice: by Keyword when a target is drawn, and by Condition when a win
// is counted.
constexpr std::string_view RandomDaily = "RandomDaily";

int Advanced(int value, Progress progress, int amount)
{
    // Relies on the enum's order: everything from CardLevel on is a mark. A value of 7 stays 7
    // when 5 is reported, and becomes 9 for 9.
    if (progress >= Progress::CardLevel)
        return std::max(value, amount);
    // The clamp keeps the sum within an int: a negative amount adds nothing, and at 2 below the
    // maximum an amount of 5 adds 2. The value itself mustn't be negative.
    return value + std::clamp(amount, 0, std::numeric_limits<int>::max() - value);
}

// An entity whose template has no row in the tables is left out, so the result can be shorter than
// the list.
std::vector<const Card*> CardsOf(ServerPlayer& player, const CoreIDs& entities)
{
    std::vector<const Card*> cards;
    for (const CardEntity* const owned : player.Server.Records.AllIn<CardEntity>(entities))
        if (const Card* const card = Card::Resolve(owned->Template()))
            cards.push_back(card);
    return cards;
}

// A RandomDaily task asks for wins with a card of a rarity (CR) or type (CT) in the deck.
bool DeckMeets(ServerPlayer& player, const Achievement& task)
{
    const CoreObjects::Account& account = player.Account;
    // The text maps a task's serial number to its target: with {"12": [0, "CR", 2]}, task 12 needs
    // a card of rarity 2. Any kind other than CR compares the card's type.
    const JsonText target = JsonText(account.AchievementRandom())[std::to_string(task.SerialNumber())];
    const auto* const deck = player.Server.Records.getCoreObject<CoreObjects::CardDeck>(account.DeckInUse());
    return deck && std::ranges::any_of(CardsOf(player, deck->CardList()), [&](const Card* card) {
               return (target[1].Text() == "CR" ? card->Rarity() : card->Type()) == target[2].Int(-1);
           });
}

// Picks a rarity that the player owns, so that the task can be done. Only those up to epic have a title.
std::string DrawRandomTarget(ServerPlayer& player, const Achievement& task)
{
    // Holds each rarity once, so that many cards of one rarity don't give it more entries in the
    // draw. Without a card of rarity 1 to 3 the target is rarity 1.
    std::vector<int> rarities;
    for (const Card* const card : CardsOf(player, player.Account.CardBackpack()))
        if (card->Rarity() >= 1 && card->Rarity() <= 3 && std::ranges::count(rarities, card->Rarity()) == 0)
            rarities.push_back(card->Rarity());
    const int rarity = rarities.empty() ? 1 : player.Server.Random.Pick(rarities);
    // Only one member of a JSON object: RenewDailyTasks joins them and adds the braces.
    return Format(R"("{0}": [0, "CR", {1}])", task.SerialNumber(), rarity);
}

// Can run any number of times, as rows that already have an entity are skipped. So an account also
// gets the achievements that were added to the tables after its last login.
void AddMissingAchievements(ServerPlayer& player)
{
    ServerRecords& records = player.Server.Records;
    CoreObjects::Account& account = player.Account;
    for (const Achievement* const row : records.getStaticCoreObjects<Achievement>()) {
        if (records.FindByTemplate<AchievementEntity>(account.Achievements(), row->SerialNumber()))
            continue;
        AchievementEntity& entity = records.Make<AchievementEntity>();
        entity.Template(row->SerialNumber());
        entity.Level(1);
        if (row->Type() == CoreObjects::EAchievementType::Daily)
            entity.Refresh(NextMidnight(player.Server));
        account.Achievements(WithID(account.Achievements(), entity.ID()));
    }
}
ON_LOGIN(AddMissingAchievements);

void RenewDailyTasks(ServerPlayer& player)
{
    AddMissingAchievements(player); // The first day may come before the first login.
    std::string targets;
    for (auto* const entity : player.Server.Records.AllIn<AchievementEntity>(player.Account.Achievements())) {
        const Achievement* const row = Achievement::Resolve(entity->Template());
        if (!row || row->Type() != CoreObjects::EAchievementType::Daily)
            continue;
        entity->Level(1);
        entity->Value(0);
        entity->Done(false); // A reward waits until it is claimed.
        entity->Refresh(NextMidnight(player.Server));
        if (row->Keyword() == RandomDaily)
            targets += (targets.empty() ? "" : ", ") + DrawRandomTarget(player, *row);
    }
    // Replaces the whole text, so that yesterday's targets are gone. Without such a task it is an
    // empty object.
    player.Account.AchievementRandom("{" + targets + "}");
    // Has to follow the loop, which would set a daily task's count back to 0.
    CountOwnedAliens(player); // For the starter deck.
}
ON_NEW_DAY(RenewDailyTasks);

} // namespace

void CountProgress(ServerPlayer& player, Progress progress, int amount)
{
    player.Server.Transactions.Run([&] {
        // Comes before anything is counted: otherwise the day's first win would be added to
        // yesterday's values, and wiped by the reset that follows.
        ResetIfNewDay(player);
        if (progress == Progress::Win)
            CountInvitedCrown(player);
        ServerRecords& records = player.Server.Records;
        const std::string_view name = ProgressNames[static_cast<std::size_t>(progress)];
        for (AchievementEntity* const entity : records.AllIn<AchievementEntity>(player.Account.Achievements())) {
            const Achievement* const row = Achievement::Resolve(entity->Template());
            if (!row || entity->Done())
                continue;
            // A RandomDaily row never matches by name, since no Progress has that name. The deck
            // is looked up last, and so only for a win and such a row.
            if (row->Condition() == name ||
                (row->Condition() == RandomDaily && progress == Progress::Win && DeckMeets(player, *row)))
            {
                entity->Value(Advanced(entity->Value(), progress, amount));
                UpdateAchievement(*entity);
            }
        }
        for (auto* const entity : records.AllIn<CoreObjects::MissionEntity>(player.Account.MissionAssignBackpack())) {
            const auto* const row = CoreObjects::Mission::Resolve(entity->Template());
            // Unlike an achievement's value, the count stops at the target: at 4 of 5, an amount
            // of 3 gives 5.
            if (row && row->getAttribute("Task").ToString() == name)
                entity->Count(std::min(Advanced(entity->Count(), progress, amount), row->Count()));
        }
    });
}

// Reports the total rather than what is new. As this is a high-water mark, reporting it again
// changes nothing.
void CountOwnedAliens(ServerPlayer& player)
{
    CountProgress(player, Progress::CollectAlien, KSGameTools::NumberOfAlienObtained(player.Account));
}

// Offers one level's reward at a time. With targets of 10 and 20, a value of 25 at level 1 sets
// HasReward, and further calls return early while it is set. Once the claim has cleared it and
// raised the level to 2, the next call sets it again, and Done too if Total is 2.
void UpdateAchievement(AchievementEntity& entity)
{
    const Achievement* const row = Achievement::Resolve(entity.Template());
    if (!row || entity.Done() || entity.HasReward() || entity.Value() < row->TargetOf(entity.Level()))
        return;
    entity.HasReward(true);
    entity.Done(entity.Level() >= row->Total());
}

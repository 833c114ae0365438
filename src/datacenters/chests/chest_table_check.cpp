/*
 * Checks the chest table against the arena tables and logs what doesn't fit; it neither corrects
 * rows nor returns a result. Check() first reports unlocked cards without a row, then runs a
 * ChestCheck on each chest up to the highest arena. The constructor parses what several checks
 * share, and Run() goes through the checks in order until one returns false. Some problems are
 * logged without ending the run, so a single row can produce several messages.
 */
#include "datacenters/chests/chest_table_check.h"

#include "base/format.h"
#include "base/log.h"
#include "coreobjects/records/items.h"
#include "datacenters/arenas.h"
#include "datacenters/chests/chest_odds.h"
#include "datacenters/chests/chest_pools.h"
#include "datacenters/data_center.h"
#include "datacenters/json_text.h"

#include <algorithm>
#include <array>

namespace KSChestTools {

namespace {

using CoreObjects::Card;
using CoreObjects::Item;

// The message in CardCounts() spells this number out and has to change along with it.
constexpr int MaxCardKinds = 7; // that the reveal can show
constexpr int LegendaryRarity = 4;

// By rarity, from 1.
constexpr std::array<std::string_view, 4> RarityNames{"normal", "rare", "epic", "legendary"};
// The tables use these letters as JSON keys. The place in the array gives the rarity, so the order
// matters.
constexpr std::array<std::string_view, 4> RarityLetters{"N", "R", "E", "L"};
constexpr std::array<std::string_view, 3> SizeNames{"small", "medium", "large"};
constexpr std::array<std::string_view, 3> SizeLetters{"S", "M", "L"};

// 0 for an unknown letter.
int RarityOfLetter(const auto& letters, std::string_view letter)
{
    const auto found = std::ranges::find(letters, letter);
    // "E" is at index 2 of the card letters and gives rarity 3.
    return found == letters.end() ? 0 : static_cast<int>(found - letters.begin()) + 1;
}

// The min and max of the counts above 0.
ChestOdds::Range CountsOf(std::string_view text)
{
    // A Min of 0 means that no count has been seen yet. {"0": 80, "2": 15, "5": 5} gives 2 to 5; a
    // text that can't be parsed, or has no count above 0, gives 0 to 0.
    ChestOdds::Range range;
    const Odds odds = Odds::Parse(text).value_or(Odds{});
    for (const Odds::Outcome& outcome : odds.Outcomes) {
        if (outcome.Count > 0)
            range = {range.Min == 0 ? outcome.Count : std::min(range.Min, outcome.Count),
                     std::max(range.Max, outcome.Count)};
    }
    return range;
}

bool IsWithin(int count, ChestOdds::Range range) { return range.Min <= count && count <= range.Max; }

// Each check returns whether the row is worth checking further.
class ChestCheck
{
public:
    // Keeps a reference to the row, which must outlive the check. Card counts that can't be parsed
    // become 0 to 0 here without a message.
    explicit ChestCheck(const CoreObjects::ChestConfig& chest)
        : m_Chest(chest), m_ID(chest.ID().CombinedID()), m_Arena(chest.Arena()),
          m_Extends(chest.Extends()), m_Cards{{{0, chest.Normal() ? 1 : 0},
                                               CountsOf(chest.Rare()),
                                               CountsOf(chest.Epic()),
                                               CountsOf(chest.Legendary())}}
    {
    }

    // The order counts: a false result skips all later checks of this row.
    bool Run() const { return CardPools() && CardCounts() && ExtraCards() && Chips() && Materials() && Extends(); }

private:
    // Returns false at each level, so that a check can end in "condition || Fail(...)". The level
    // changes only how the line is logged, not whether the check fails.
    bool Fail(std::string_view problem, std::string_view details = "", Log::Level level = Log::Level::Error) const
    {
        const std::string line = Format("[Chest::_Chest] {0}, id:{1}{2}", problem, m_ID, details);
        level == Log::Level::Error ? Log::Error(line) : Log::Warning(line);
        return false;
    }
    bool FailExtends(std::string_view problem, Log::Level level = Log::Level::Error) const
    {
        return Fail(problem, ", extends:" + m_Chest.Extends(), level);
    }

    bool CardPools() const
    {
        const std::optional<int> race = m_Extends["Race"].AsInt();
        for (int rarity = 1; rarity <= LegendaryRarity; ++rarity) {
            // A rarity that the chest never holds needs no pool.
            if (m_Cards[rarity - 1].Max == 0 || !ChestPools::Cards(m_Arena, rarity, race).empty())
                continue;
            // A second lookup without the race tells whether the race is to blame. If it finds
            // cards, a race must be set, since both lookups would otherwise be the same; that is
            // why *race can be read below.
            const bool lacksRaceOnly = !ChestPools::Cards(m_Arena, rarity).empty();
            Log::Warning(Format("[Chest::_Check] card rarity {0} not unlocked in arena, id:{1}, arena:{2}{3}",
                                RarityNames[rarity - 1], m_ID, m_Arena,
                                lacksRaceOnly ? Format(", race:{0}", *race) : ""));
            return false;
        }
        return true;
    }

    // Adds up the largest counts, so the row must fit even the luckiest draw. One common card, up
    // to 6 rare and 1 epic need a total of at least 8. They make 3 kinds, one for each rarity
    // present, which leaves room for 4 extra kinds.
    bool CardCounts() const
    {
        int cards = 0;
        int kinds = CountsOf(m_Chest.ExtraCardKindProb()).Max;
        for (const ChestOdds::Range& counts : m_Cards) {
            cards += counts.Max;
            kinds += counts.Max > 0;
        }
        if (cards > m_Chest.Total())
            return Fail("card total not enough");
        return kinds <= MaxCardKinds ||
               Fail("card kind over than client settings(7)", ", extra:" + m_Chest.ExtraCardKindProb());
    }

    bool ExtraCards() const
    {
        if (m_Chest.ExtraCardRarityProb().empty())
            return true;
        const JsonText rarities(m_Chest.ExtraCardRarityProb());
        const std::string details = ", extra:" + m_Chest.ExtraCardRarityProb();
        if (!rarities.IsObject())
            return Fail("failed to parse extra rarity field", details);
        for (const auto& [letter, weight] : rarities.Members()) {
            const int rarity = RarityOfLetter(RarityLetters, letter);
            // Common cards are exempt because their entry in m_Cards is just a flag of 0 or 1, not
            // a real count. The other rarities need a maximum of 2 or more.
            if (rarity > 1 && m_Cards[rarity - 1].Max <= 1)
                Fail(Format("not enough {0} for extra card", RarityNames[rarity - 1]), details);
            else if (ChestPools::Cards(m_Arena, rarity).empty())
                Fail("not enough rare for extra card", Format("{0}, rarity:{1}", details, letter));
        }
        // A bad letter is logged but doesn't fail the check, so the remaining letters and the
        // later checks still run.
        return true;
    }

    bool Chips() const
    {
        if (m_Chest.ChipProb() <= 0)
            return true;
        // Needs its own test, because Odds::Parse() accepts an empty text as odds without
        // outcomes.
        if (m_Chest.ChipNum().empty())
            return Fail("chip prob has value, but number no value");
        if (!Odds::Parse(m_Chest.ChipNum()))
            return Fail("failed to parse chip number", ", number:" + m_Chest.ChipNum());
        // Chips are tied to legendary cards here: the arena must have unlocked at least one.
        // Though only a warning, this ends the checks of the row.
        return !ChestPools::Cards(m_Arena, LegendaryRarity).empty() ||
               Fail("chip (legendary rarity) not unlocked in arena", "", Log::Level::Warning);
    }

    bool Materials() const
    {
        // Without odds for the kinds, the other two material fields aren't looked at.
        if (m_Chest.MaterialKindProb().empty())
            return true;
        if (m_Chest.MaterialRarityProb().empty())
            return Fail("material kind prob has value, but material rarity prob no value");
        if (m_Chest.MaterialNum().empty())
            return Fail("material kind prob has value, but material number no value");
        const JsonText sizes(m_Chest.MaterialRarityProb());
        const JsonText amounts(m_Chest.MaterialNum());
        if (!sizes.IsObject())
            return Fail("failed to parse material rarity prob", ", rarity:" + m_Chest.MaterialRarityProb());
        if (!amounts.IsObject())
            return Fail("failed to parse material number", ", number:" + m_Chest.MaterialNum());
        for (const auto& [letter, weight] : sizes.Members()) {
            // An unknown letter has rarity 0, for which the pool is empty, so it is reported by
            // this branch too.
            if (ChestPools::Materials(m_Arena, RarityOfLetter(SizeLetters, letter)).empty())
                Fail("material rarity not unlocked in arena");
            else if (!amounts[letter].Exists())
                Fail("material rarity has value, but material number no value");
            else if (!amounts[letter].IsArray())
                Fail("material rarity has value, and material number has value, but format error");
        }
        return true;
    }

    bool Extends() const
    {
        if (m_Chest.Extends().empty())
            return true;
        if (!m_Extends.IsObject())
            return FailExtends("failed to parse extends field");
        // Stops at the first entry that fails; the entries after it aren't checked.
        return std::ranges::all_of(m_Extends.Members(),
                                   [this](const auto& entry) { return Extra(entry.first, entry.second); });
    }

    // Checks one entry by its key. A key that isn't listed, such as "AP", passes.
    bool Extra(const std::string& key, const JsonText& value) const
    {
        const auto isComplete = [&](std::string_view name) {
            return (value["CID"].Exists() && value["N"].Exists()) ||
                   FailExtends(Format("failed to parse {0} in extends, need CID and N fields", name));
        };
        // Promised() must run before MustCount(), which uses the named record without a null test.
        if (key == "Must")
            return isComplete("must") && Promised(value["CID"].Text()) && MustCount(value);
        if (key == "Multiple")
            return isComplete("multiple") && Promised(value["CID"].Text());
        // The value is just a card's serial, so 1001 is looked up as "Card:1001".
        if (key == "Forced")
            return Promised(Format("Card:{0}", value.Int()));
        if (key == "Chip")
            return isComplete("chip") && PromisedChip(value);
        // The fallback of -1 makes a value that isn't a number fail the range.
        if (key == "Race")
            return IsWithin(value.Int(-1), {0, 3}) || FailExtends("specific race error in extends");
        if ((key == "ZodiacActivity" || key == "ZodiacRandom") && !value["N"].Exists())
            return FailExtends(Format("failed to parse zodiac {0} in extends, need N fields",
                                      key == "ZodiacActivity" ? "activity" : "random"));
        return true;
    }

    const CoreObject* Named(const std::string& text) const
    {
        const CoreObject* const record = ResolveID(CoreID::FromCombined(text));
        // Exactly one colon means that the id is well formed but has no row; any other number is
        // reported as a format error.
        if (!record)
            FailExtends(std::ranges::count(text, ':') == 1 ? "data not found in extends"
                                                           : "CID format error in extends");
        return record;
    }

    // The rarity of a card, of the card that a chip makes, or of a material; 0 for anything else.
    static int RarityOf(const CoreObject& record)
    {
        // Chips must get past the material branch, since their rarity is that of the card they are
        // combined into.
        const auto* const item = dynamic_cast<const Item*>(&record);
        if (item && !item->IsChip())
            return item->MaterialRarity();
        const auto* const card =
            item ? ResolveID<Card>(CoreID::FromCombined(item->SynthesisTarget())) : dynamic_cast<const Card*>(&record);
        return card ? card->Rarity() : 0;
    }

    bool Promised(const std::string& text) const
    {
        const CoreObject* const record = Named(text);
        if (!record)
            return false;
        const int rarity = RarityOf(*record);
        // Also turns away records that are neither card nor item, as their rarity is 0.
        if (!IsWithin(rarity, {1, LegendaryRarity}))
            return FailExtends("rarity error in extends");
        // Absence from the arena's pool is only a warning and doesn't fail the entry: a row may
        // promise something that its arena hasn't unlocked.
        const auto expectIn = [&](const std::vector<CoreID>& pool, std::string_view kind) {
            if (std::ranges::count(pool, record->ID()) == 0)
                FailExtends(Format("{0} not found in arena in extends", kind), Log::Level::Warning);
        };
        // A record that isn't an Item must be a Card by now, because RarityOf() gives 0 for the
        // rest and the range above excludes it.
        if (const auto* const item = dynamic_cast<const Item*>(record); !item)
            expectIn(ChestPools::Cards(m_Arena, rarity), "card");
        else if (item->IsChip())
            expectIn(ChestPools::Chips(m_Arena, rarity), "chip");
        else
            expectIn(ChestPools::Materials(m_Arena, rarity), "material");
        return true;
    }

    // Compares the promised number with what the row's own odds can give. With a rare field of
    // {"2": 50, "4": 50}, an N of 3 passes and 5 fails.
    bool MustCount(const JsonText& must) const
    {
        const CoreObject& record = *Named(must["CID"].Text());
        const int rarity = RarityOf(record);
        const auto expectWithin = [&](ChestOdds::Range range, std::string_view name) {
            return IsWithin(must["N"].Int(), range) || FailExtends(Format("must N number over than {0} number", name));
        };
        if (const auto* const item = dynamic_cast<const Item*>(&record)) {
            if (item->IsChip())
                return expectWithin(CountsOf(m_Chest.ChipNum()), "legendary");
            // Rarity 4 shares the large size with 3, as in ChestPools::Materials().
            const int size = std::min(rarity, 3) - 1;
            const JsonText amount = JsonText(m_Chest.MaterialNum())[SizeLetters[size]];
            return expectWithin({amount[0].Int(), amount[1].Int()}, SizeNames[size]);
        }
        if (rarity > 1)
            return expectWithin(m_Cards[rarity - 1], RarityNames[rarity - 1]);
        // For common cards the row has only a flag and no range to compare with, so any number is
        // accepted with a warning.
        FailExtends("doesn't specific number in normal rarity, must be careful", Log::Level::Warning);
        return true;
    }

    bool PromisedChip(const JsonText& chip) const
    {
        const CoreObject* const record = Named(chip["CID"].Text());
        if (!record)
            return false;
        const auto* const item = dynamic_cast<const Item*>(record);
        if (!item)
            return FailExtends("CID category error in extends");
        if (!item->IsChip())
            return FailExtends("item synthesis target error");
        // Counts of 0 are left out of the range, so an N of 0 fails whenever the row lists a count
        // above 0. If the row has no chip number, the range is 0 to 0 and a positive N fails.
        if (!IsWithin(chip["N"].Int(), CountsOf(m_Chest.ChipNum())))
            return FailExtends("chip N number over than chip number");
        return std::ranges::count(ChestPools::Chips(m_Arena, RarityOf(*item)), item->ID()) == 0 ||
               FailExtends("chip can't in arena config in extends");
    }

    const CoreObjects::ChestConfig& m_Chest;
    std::string m_ID;
    int m_Arena;
    JsonText m_Extends;
    std::array<ChestOdds::Range, 4> m_Cards; // by rarity; for common cards, the single one that the flag guarantees
};

} // namespace

void Check()
{
    // ChestPools::Cards() drops such cards without a word, so they are reported here, once for
    // each entry that unlocks them.
    for (const auto& unlocked : KSArenaConfigDataCenter::GetAllCardsFull()) {
        if (!ResolveID<Card>(unlocked.Card))
            Log::Error(Format("[Chest::_Chest] failed to get card, id:{0}", unlocked.Card.CombinedID()));
    }
    int highest = 0;
    for (const CoreObjects::ArenaConfig* const arena : KSArenaConfigDataCenter::Arenas())
        highest = std::max(highest, arena->Arena());
    for (const CoreObjects::ChestConfig* const chest : SheetRows<CoreObjects::ChestConfig>()) {
        // Chests beyond the last configured arena are passed over. The result of Run() isn't
        // needed, as the problems are already logged.
        if (chest->Arena() <= highest)
            ChestCheck(*chest).Run();
    }
}

} // namespace KSChestTools

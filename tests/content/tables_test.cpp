// The shipped tables, as packed: checks their consistency.
#include "app/content/content_collection.h"
#include "app/content/sprite_manager.h"
#include "base/files.h"
#include "base/log.h"
#include "base/numbers.h"
#include "coreobjects/number_lists.h"
#include "coreobjects/records/cards.h"
#include "coreobjects/records/chests.h"
#include "coreobjects/records/items.h"
#include "coreobjects/records/missions.h"
#include "coreobjects/records/shop.h"
#include "coreobjects/records/small_tables.h"
#include "coreobjects/records/table_check.h"
#include "datacenters/chests/chest_table_check.h"
#include "engine/core/assets/package.h"
#include "engine/core/reflection/data_node.h"
#include "net/protocol/match_rules.h"

#include <algorithm>
#include <cctype>
#include <gtest/gtest.h>
#include <map>
#include <set>
#include <sstream>

namespace {

using CoreObjects::Card;
using CoreObjects::ChestConfig;
using CoreObjects::ShopItem;
using CoreObjects::String;

// Mounts the shipped content and loads the packed tables into a new store for each test. The tests
// then walk over whole tables, so they need no change when rows are added, and the name of the row
// at fault is part of most messages.
class GameTables : public testing::Test
{
protected:
    void SetUp() override
    {
        Content::MountShipped();
        const auto image = Content::Read("data/module/alldatasheet/alldatasheet.bytes");
        ASSERT_TRUE(image);
        ASSERT_TRUE(m_Store.loadBinary(*image));
        // Most tests loop over rows and would pass without checking anything if the tables were
        // empty.
        ASSERT_FALSE(m_Store.getStaticCoreObjects<Card>().empty());
    }

    // Adds the record and its battle dependencies: a unit's skills, a skill's effects and projectile…
    void AddBattleParts(const CoreID& id, std::set<CoreID>& parts)
    {
        // Other categories end the walk, so a reference to a text or an item isn't followed.
        static const std::set<std::string> Kinds{"Unit", "Skill", "Effect", "Buff", "Projectile"};
        const CoreObject* const record = id.ID > 0 ? m_Store.getCoreObject(id) : nullptr;
        // The insertion fails for a record that was already visited. This ends the recursion where
        // records refer to each other in a circle.
        if (!record || !Kinds.contains(id.Category) || !parts.insert(id).second)
            return;
        // Integer fields may hold the serial of a record in the category that their schema names.
        // Serials of 0 or less refer to nothing and are dropped by the check above.
        for (const CoreSchemaElement& field : m_Store.getSchema(id.Category)->Elements())
            if (field.Type == CoreValue::Type::Int)
                AddBattleParts({field.RefCategory, record->getAttribute(field.Name).ToInt64()}, parts);
        // Further references of the record, which are not found by looking at its integer fields.
        for (const CoreID& named : record->References())
            AddBattleParts(named, parts);
    }

    CoreObjectManager m_Store;
};

TEST_F(GameTables, EveryChestCanHoldWhatItPromises)
{
    const RecordScope scope(m_Store);
    // The check reports problems to the log, so each error logged while it runs is turned into a
    // test failure. The listener must exist before the check starts.
    const Log::Listening listening(
        [](Log::Level level, std::string_view line) { EXPECT_NE(level, Log::Level::Error) << line; });
    KSChestTools::Check();
}

// The ids of texts have 7 digits from 1000000 on, or 10 that begin with 150 or 160.
bool IsTextID(std::string_view word)
{
    // The cast to unsigned char matters, as isdigit is undefined for negative values. An empty
    // word passes all_of but fails on its size. For example 1600000017 has 10 digits and begins
    // with 160, while 1234567890 is no text.
    return std::ranges::all_of(word, [](unsigned char c) { return std::isdigit(c); }) &&
           ((word.size() == 7 && word[0] == '1') ||
            (word.size() == 10 && (word.starts_with("150") || word.starts_with("160"))));
}

TEST_F(GameTables, EveryTextThatTheCodeNamesExists)
{
    // Digit separators, points and underscores belong to a word, so 1'000'000 or 1000000.5 is read
    // as a whole and not mistaken for the id of a text.
    const auto isInWord = [](unsigned char c) { return std::isalnum(c) || c == '_' || c == '.' || c == '\''; };
    for (const auto& file : std::filesystem::recursive_directory_iterator(CODE)) {
        // A folder gives an empty stream, so the loop below has nothing to read for it.
        std::istringstream lines(file.is_directory() ? "" : Files::Read(file.path()).value());
        for (std::string line; std::getline(lines, line);) {
            // Drops a comment at the end of the line. Without one, find returns npos and the line
            // keeps its length.
            line.resize(std::min(line.size(), line.find("//")));
            for (auto begin = line.begin(); begin != line.end();) {
                // At the end of the line both iterators meet, and the empty word is no id.
                // Otherwise the end lies past the beginning, so each round moves on.
                begin = std::find_if(begin, line.end(), isInWord);
                const auto end = std::find_if_not(begin, line.end(), isInWord);
                if (const std::string_view word(begin, end); IsTextID(word)) {
                    EXPECT_TRUE(m_Store.getCoreObject<String>(String::Category, *Numbers::ParseInt64(word)))
                        << file.path().filename() << " names the text " << word;
                }
                begin = end;
            }
        }
    }
}

TEST_F(GameTables, EveryReferencedRecordExists)
{
    // Comparing with an empty list, instead of asking whether it is empty, makes a failure print
    // the faults that were found.
    EXPECT_EQ(CheckTables(m_Store), std::vector<std::string>{});

    // Shop packs name records by the kind of goods: {"Card": [202420, 5]}.
    const std::map<std::string, std::string> categories{
        {"Card", "Card"}, {"Chest", "ChestConfig"}, {"Lure", "Lure"}, {"Material", "Item"}};
    for (const ShopItem* const article : m_Store.getStaticCoreObjects<ShopItem>()) {
        const DataNode packs = DataNode::FromJson(article->Packs(), article->ID().CombinedID());
        for (const DataNode& goods : packs.Items()) {
            // Kinds of goods that aren't in the map are skipped, not reported.
            const auto category = categories.find(goods.Key());
            if (category == categories.end())
                continue;
            // Goods are either a plain serial or a list that begins with it: both 202420 and
            // [202420, 5] give 202420.
            const std::string& serial = goods.IsScalar() ? goods.Scalar() : goods.Items().at(0).Scalar();
            // A serial that isn't a number makes value() throw, which fails the test too.
            EXPECT_TRUE(m_Store.getCoreObject(category->second, Numbers::ParseInt64(serial).value()))
                << article->ID().CombinedID() << " sells " << category->second << ':' << serial;
        }
    }

    // Chests list extra contents: {"Chip": {"CID": "Item:142206320", "N": 3}}.
    for (const ChestConfig* const chest : m_Store.getStaticCoreObjects<ChestConfig>()) {
        // A chest without extras has an empty text, which is no JSON; an empty object stands in
        // for it.
        const std::string extends = chest->Extends().empty() ? "{}" : chest->Extends();
        const DataNode extras = DataNode::FromJson(extends, chest->ID().CombinedID());
        for (const DataNode& extra : extras.Items()) {
            // An extra without a "CID" names no record and is passed over.
            if (const DataNode* const id = extra.Find("CID")) {
                EXPECT_TRUE(m_Store.getCoreObject(CoreID::FromCombined(id->Scalar())))
                    << chest->ID().CombinedID() << " holds " << id->Scalar();
            }
        }
    }
}

TEST_F(GameTables, EveryReferencedPictureExists)
{
    for (const std::string_view category : RecordClass::Categories())
        for (const CoreObject* const record : m_Store.getStaticCoreObjects<CoreObject>(category))
            for (const CoreSchemaElement& field : m_Store.getSchema(category)->Elements()) {
                // Pictures are recognised by the name of the field, so a new text field that
                // begins with "Icon" is checked without any change here.
                if (!field.Name.starts_with("Icon") || field.Type != CoreValue::Type::String)
                    continue;
                const std::string icon = record->getAttribute(field.Name).ToString();
                // Shop packs have their items' icons, or several as JSON.
                const bool named = !icon.empty() && !std::isdigit(icon[0]) && icon[0] != '{';
                // Empty icons and those that begin with a digit or a brace name no picture of
                // their own and pass.
                EXPECT_TRUE(!named || KSSpriteManager::GetSprite(icon))
                    << record->ID().CombinedID() << " has the icon " << icon;
            }

    const auto looks = NeedAsset<WLContentCollection>("module/contentcollection/contentcollection");
    // The entry's own ID is compared with the serial that was asked for, so an entry that belongs
    // to another card doesn't count. The same holds for the items below.
    for (const Card* const card : m_Store.getStaticCoreObjects<Card>())
        EXPECT_EQ(looks->GetCard(card->SerialNumber()).ID, card->SerialNumber()) << card->ID().CombinedID();
    for (const auto* const item : m_Store.getStaticCoreObjects<CoreObjects::Item>())
        EXPECT_EQ(looks->GetMaterial(item->SerialNumber()).ID, item->SerialNumber()) << item->ID().CombinedID();
}

// Lures name a table; places name one with a draw count: "GashaponBoss,3".
TEST_F(GameTables, DrawTablesThatAreNamedHaveEntries)
{
    // A set, since several lures and places can share a table, which is then checked once.
    std::set<std::string> named;
    for (const auto* const lure : m_Store.getStaticCoreObjects<CoreObjects::Lure>())
        named.insert(lure->Gashapon());
    for (const auto* const place : m_Store.getStaticCoreObjects<CoreObjects::PlayableLocationsSummary>())
        for (const std::string& draws : {place->Alien(), place->Bounty(), place->Permanent()})
            named.insert(draws.substr(0, draws.find(',')));
    // Lures and places without a draw table have added an empty name.
    named.erase("");
    // Guards against a loop over nothing, which would pass.
    EXPECT_FALSE(named.empty());
    for (const std::string& table : named)
        EXPECT_FALSE(m_Store.getStaticCoreObjects<CoreObject>(table).empty()) << table;
}

// Models are preloaded for a battle: one that a card doesn't list is missing when it is needed.
TEST_F(GameTables, CardsListTheModelsThatTheyBringIntoBattle)
{
    for (const Card* const card : m_Store.getStaticCoreObjects<Card>()) {
        std::set<CoreID> parts;
        // Starts from the records that the card refers to, not from the card itself, whose
        // category isn't one that the walk follows.
        for (const CoreID& called : card->References())
            AddBattleParts(called, parts);
        // The special ability is added on its own, as a serial of a skill; 0 adds nothing.
        AddBattleParts({"Skill", card->SpecialAbilityID()}, parts);

        const std::vector<std::int32_t> listed = NumberLists::Serials(card->Prefabs());
        for (const CoreID& part : parts) {
            // Skills, effects and buffs were needed to find what they lead to, but only these two
            // are expected in the list.
            if (part.Category != "Unit" && part.Category != "Projectile")
                continue;
            // Exactly once: a model listed twice fails as well as a missing one.
            EXPECT_EQ(std::ranges::count(listed, part.ID), 1)
                << card->ID().CombinedID() << " doesn't list " << part.CombinedID();
        }
    }
}

// The arena's gold, the streak's chest, an event's materials and the guild's stars come from the same matches, which
// their texts name as the town's buttons do.
TEST_F(GameTables, TextsNameTheMatchesThatAreRewarded)
{
    using enum WLClient::MatchType;
    constexpr int Battle = 1600000017, Battle2v2 = 1600007009;
    // The rewarded types of match, each with the text of the button that starts it. Two types
    // share a button.
    const std::map<WLClient::MatchType, int> buttons{
        {NormalGame, Battle}, {ProtectedNormalGame, Battle}, {NormalGame2v2, Battle2v2}};
    // Covers the types from 0 up to and including NonMatchGame. One that is rewarded but has no
    // button here fails, and so does the reverse.
    for (int type = 0; type <= static_cast<int>(NonMatchGame); ++type) {
        const auto match = static_cast<WLClient::MatchType>(type);
        EXPECT_EQ(MatchRules::Of(match).IsRewarded, buttons.contains(match)) << type;
    }
    const auto row = [this](int serial) { return m_Store.getCoreObject<String>({"String", serial}); };
    for (const int text : {1600011019, 1600011020, 630101, 1500431033, 1600070092})
        for (const int button : {Battle, Battle2v2}) {
            // The name must stand in the quotation marks of its language, “…” in English and „…“
            // in German. If a button is renamed in one language, the texts that quote it have to
            // follow.
            EXPECT_NE(row(text)->en_us().find("“" + row(button)->en_us() + "”"), std::string::npos) << text;
            EXPECT_NE(row(text)->de_dd().find("„" + row(button)->de_dd() + "“"), std::string::npos) << text;
        }
}

// Placeholders like {0} are filled in by language-independent code.
TEST_F(GameTables, TranslationsHaveTheSamePlaceholders)
{
    // Collects each placeholder from its opening brace up to the closing one, without the latter:
    // "{0:N1}" gives "{0:N1". The format is thus compared along with the number.
    const auto placeholders = [](const std::string& text) {
        // A translation may change the order of placeholders but not how often each occurs, which
        // a multiset compares.
        std::multiset<std::string> found;
        for (std::size_t at = text.find('{'); at != text.npos; at = text.find('{', at + 1))
            found.insert(text.substr(at, text.find('}', at) - at));
        return found;
    };
    for (const String* const text : m_Store.getStaticCoreObjects<String>()) {
        // A text is present in both languages or in neither.
        EXPECT_EQ(text->en_us().empty(), text->de_dd().empty()) << text->ID().CombinedID();
        EXPECT_EQ(placeholders(text->en_us()), placeholders(text->de_dd())) << text->ID().CombinedID();
    }
}

} // namespace

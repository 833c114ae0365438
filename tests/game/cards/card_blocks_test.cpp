// The parts of a card's info that no shipped card needs: other cards that its stats lead to, and an ability that is a
// card.
#include "app/content/content_collection.h"
#include "cards/info/ability_card.h"
#include "engine/ui/controls/scroll_view.h"
#include "tests/game/cards/cards_test.h"

namespace {

class CardBlocksTest : public CardsTest
{
protected:
    static SceneObject& Make(std::string yaml) { return Instantiate(*Template::Decode(std::move(yaml), "test")); }
};

TEST_F(CardBlocksTest, AStatThatIsAnotherCardsLevelLeadsToThatCardsStats)
{
    auto& entry = const_cast<WLCard&>(WLAssets::GetCard(Vega));
    const auto before = entry.ownInfoList;
    WLCard::Info health, called;
    health.descriptionId = called.descriptionId = 1000008;
    health.icon = called.icon = "star";
    called.valueType = CardStat::Formula::LevelInterpreted;
    called.linkId = Gob;
    called.parameter = "-1";
    entry.ownInfoList = {health, called};

    const SceneObject& page = Make(R"(
Canvas: { Order: 500 }
children:
  - name: Page
    style: backdrop
    Image: { Tint: night }
    Mask: {}
    ScrollView: { Content: Blocks }
    ScrollAnimator: {}
    children:
      - name: Blocks
        Rect: { anchor: top, size: [852, 0] }
        Column: { Spacing: 30 }
        FitToContent: {}
        CardDescription: { Visual: Blocks/Card, Tags: Blocks/Tags, Stats: Blocks/Stats, Stat: lobby/goods/stat, Links: Links, Link: cards/linked-card, LinkRows: LinkRows, LinkRow: cards/link-row }
        children:
          - { template: lobby/goods/card }
          - { template: lobby/goods/tags }
          - { name: Stats, Column: {} }
          - { name: LinkRows, Column: {} }
          - { Rect: { size: [800, 1500] } }
          - { name: Links, Column: {} }
          - { Rect: { size: [800, 1500] } }
)");
    page.Find("Page/Blocks")->Get<UICardInfoDescription>()->ResetRAW(OwnCard(Vega).cardData(), 5);
    m_Game.Wait(0.2);
    EXPECT_EQ(m_Game.Text("LinkRows/Link/Text"), WLAssets::GetCard(Gob).name());
    m_Game.Shot("card-link");
    m_Game.Tap("LinkRows/Link");
    m_Game.Wait(1);
    m_Game.Shot("linked-card");
    EXPECT_EQ(m_Game.Text("LinkedCard/Card/Level"), "Lv. 4");
    EXPECT_LT(m_Game.PointOf("LinkedCard/Card").y, 300);

    // Another card's block replaces it.
    page.Find("Page/Blocks")->Get<UICardInfoDescription>()->ResetRAW(OwnCard(Grumm).cardData(), 5);
    m_Game.Wait(0.1);
    EXPECT_FALSE(m_Game.IsShown("LinkedCard"));
    entry.ownInfoList = before;
}

TEST_F(CardBlocksTest, AnAbilityThatIsACardShowsItsStatsAndWhatItTakes)
{
    GiveCards(Grumm, 1);
    CoreObjects::Card& owner = *ResolveID<CoreObjects::Card>({"Card", Grumm});
    const int before = owner.SpecialAbilityID();
    owner.SpecialAbilityID(static_cast<int>(Gob));
    const SceneObject& page = Make(R"(
Canvas: { Order: 500 }
children:
  - name: Ability
    Rect: { anchor: stretch }
    AbilityCardDescription: { Visual: Ability/Card, Tags: Ability/Tags, Stats: Ability/Stats, Stat: lobby/goods/stat, Activity: Activity, Activated: Activated, JustActivated: New }
    children:
      - { template: lobby/goods/card }
      - { template: lobby/goods/tags }
      - { name: Stats, Column: {} }
      - { name: Activated }
      - { name: New }
      - name: Activity
        CardSpecial: { Title: Activity/Title, Offer: Offer, Activated: Activity/Done, Materials: Materials, Material: cards/material, Button: Activate }
        children:
          - { name: Title, Label: {} }
          - { name: Done }
          - { name: Offer, children: [{ name: Materials }, { name: Activate, template: lobby/goods/pay-button }] }
)");
    auto& block = *page.Find("Ability")->Get<UICardSpecialAbilityDescription>();
    const auto shown = [&] {
        std::string names;
        for (const char* const part : {"Ability/Activated", "Ability/New", "Ability/Activity"})
            names += page.Find(part)->Active() ? part + 8 : "";
        return names;
    };
    block.Reset(OwnCard(Grumm), WLClient::MatchType::NormalGame);
    EXPECT_EQ(page.Find("Ability/Card")->Get<UICardInfoVisual>()->AssetID(), (CoreID{"Card", Gob}));
    EXPECT_EQ(shown(), "Activity");
    block.Reset(OwnCard(Grumm), WLClient::MatchType::FixedCardLevelGame);
    EXPECT_EQ(shown(), "");

    EditPlayer([](ServerPlayer& player) {
        player.Server.Records.FindByTemplate<CoreObjects::CardEntity>(player.Account.CardBackpack(), Grumm)
            ->IsSPActivated(true);
    });
    m_Game.Wait(0.5);
    block.Reset(OwnCard(Grumm), WLClient::MatchType::NormalGame);
    EXPECT_EQ(shown(), "Activated");
    owner.SpecialAbilityID(before);
}

} // namespace

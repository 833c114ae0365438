// The helpers that screens share, with the game's own content.
#include "app/tools/card_labels.h"
#include "app/tools/check_name_length_script.h"
#include "app/tools/chest_texts.h"
#include "app/tools/duration_text.h"
#include "app/tools/models.h"
#include "app/tools/number_text.h"
#include "app/tools/placement.h"
#include "app/tools/server_clock.h"
#include "app/tools/texture_scale.h"
#include "app/tools/type_conversion.h"
#include "app/tools/unit_display.h"
#include "app/tools/unlocks.h"
#include "base/strings.h"
#include "coreobjects/records/items.h"
#include "datacenters/data_center.h"
#include "datacenters/player_progress.h"
#include "engine/core/assets/templates.h"
#include "kit/guide_flags.h"
#include "kit/localization.h"
#include "lobby/lobby.h"
#include "net/client/all_requests.h"
#include "net/client/goods/chest_flags.h"
#include "tests/game/game_test.h"

namespace {

class GameTools : public GameTest
{
protected:
    GameTools() { m_Game.Reach("lobby"); }

    static SceneObject& Make(const std::string& yaml) { return Instantiate(*Template::Decode(yaml, "test")); }
};

TEST_F(GameTools, Texts)
{
    using namespace KSGameTools;
    for (const auto& [seconds, text] :
         {std::pair(86700, "1 d"), {9000, "2 h 30 min"}, {61, "1 min 1 s"}, {45, "45 s"}, {-5, "0 s"}})
        EXPECT_EQ(TimeSpan2String(seconds), text);
    EXPECT_EQ(TimeSpan2String(9000, true), "2 h");
    EXPECT_EQ(ContainsAtLeastType1(520004001), "Epic cards: 1\nRare cards: 4");
    EXPECT_EQ(ContainsAtLeastByPercent(520001001), "Common 100% Rare 100% Epic 4% Legendary 0%");
    EXPECT_EQ(ContainsAtLeastByMaterial(520002001), (std::vector<std::string>{"Alien cells: 3–5", "Screws: 2–4"}));
    EXPECT_EQ(RarityWithColor(5), "");
    EXPECT_NE(Rarity2Color(2), Rarity2Color(5));
    EXPECT_NE(PropertyToColor(CoreObjects::ESubType::FormChanger, true), Rarity2Color(5));
    EXPECT_EQ(GetCardSubTypeStringID(202320), 1000021);
    EXPECT_EQ(GetCardClassStringID(1), 0);
    EXPECT_NE(GuildIdentity2String(CoreObjects::EGuildIdentity::CoLeader), "");
    EXPECT_EQ(GuildIdentity2String(CoreObjects::EGuildIdentity::SeniorMember), "");
}

TEST_F(GameTools, NumbersAreWrittenInTheLanguageOfThePlayer)
{
    using namespace KSGameTools;
    const auto texts = [] {
        return Strings::Join({NumberText(-1234567), DecimalText(3.75), RangeText(4, 4), AmountText(1200),
                              AmountText(900, 1500), ProgressText(0, 1000), DateText(1772366400)},
                             " ");
    };
    EXPECT_EQ(texts(), "-1,234,567 3.8 4 ×1,200 ×900–1,500 0/1,000 2026/3/1");
    WLLocalization::Locale("de_dd");
    EXPECT_EQ(texts(), "-1.234.567 3,8 4 ×1.200 ×900–1.500 0/1.000 1.3.2026");
}

TEST_F(GameTools, ModelsArePlacedFoundAgainAndScaled)
{
    using namespace KSGameTools;
    SceneObject& stand = Make("{ name: Stand, layer: 5 }");
    SceneObject* const first = GetChestObject(1, stand, true);
    SceneObject* const second = GetChestObject(2, stand, true);
    ASSERT_TRUE(first && second);
    EXPECT_EQ(GetChestObject(1, stand, true), first);
    EXPECT_TRUE(first->Active() && !second->Active());
    ExpectError("Chest999.yaml");
    EXPECT_FALSE(Chest2Instance(999, &stand));
    EXPECT_EQ(KSGameTools::Find("Stand", second->Name(), true), second);
    EXPECT_FALSE(KSGameTools::Find("Stand", second->Name(), false));

    int loaded = 0;
    SceneObject& doomed = Make("name: Doomed");
    WLClient::Session::Start(LoadAlienAsync("202310", stand, [&](SceneObject& model) { loaded += model.Layer(); }));
    WLClient::Session::Start(LoadAlienAsync("202310", doomed, [&](SceneObject&) { loaded += 100; }));
    Destroy(&doomed);
    m_Game.Wait(1);
    EXPECT_EQ(loaded, 5) << "once, on the layer of the stand";

    EXPECT_EQ(UnitDeathAudioToFloat(202310, "ar_capture_dis"), 2.5f);
    EXPECT_EQ(UnitScale(1, "map"), Vec3(1));
    EXPECT_EQ(ToVector3("0, 1.5,2"), Vec3(0, 1.5f, 2));
    EXPECT_EQ(ToVector3("1,2"), Vec3(0));
}

TEST_F(GameTools, TheContentHasTheModelsAndIconsThatTablesName)
{
    using namespace KSGameTools;
    SceneObject& stand = Make("name: Stand");
    const auto* const lure = FindRow<CoreObjects::Lure>([](const CoreObjects::Lure&) { return true; });
    EXPECT_TRUE(Lure2Instance(lure->Icon(), &stand));
    EXPECT_EQ(stand.ChildCount(), 1u);
    EXPECT_TRUE(MaterialRarity2Sprite(true, 1));
    EXPECT_NE(MaterialRarity2Sprite(true, 1), MaterialRarity2Sprite(false, 1));
    EXPECT_FALSE(MaterialRarity2Sprite(true, 9));
    for (const auto gender : {CoreObjects::EGender::Male, CoreObjects::EGender::Female})
        EXPECT_EQ(GetGenderByUnitID(GetUnitIDByGender(gender)), gender);
}

TEST_F(GameTools, TheGuidesFlagIsClosedOnceItsChestHasArrived)
{
    EXPECT_TRUE(KSGameTools::IsUnlockDataBase() && KSGameTools::IsUnlockBranch());
    EXPECT_FALSE(KSGameTools::IsTutorialAfterCampaignFirstBattle() || KSGameTools::IsTutorialAfterBranchUnlocked());

    KSGameTools::AddSetKeyChest(520001001, "GuideSystem:Gift");
    EXPECT_FALSE(GuideFlags::IsClosed("Gift"));
    WLClient::NetOpenChestAck chest{};
    chest.errorCode = WLClient::ErrorCode::SUCCEED;
    chest.chestID = 520001001;
    WLClient::Receive(std::move(chest));
    EXPECT_TRUE(GuideFlags::IsClosed("Gift"));
    EXPECT_FALSE(KSGameTools::TryGetSetKeyChest(520001001));
}

TEST_F(GameTools, NamesAreCutByWidthThenLoseTheirBlanks)
{
    SceneObject& field = Make("{ name: Name, template: controls/input, CheckNameLength: { Input: Name } }");
    for (const auto& [typed, kept] : {std::pair("abcdefg", "abcde"), {"äöü", "äö"}, {"a b cd", "abc"}, {"a???", "a??"}})
    {
        field.Get<InputFieldEx>()->text(typed);
        field.Get<CheckNameLengthScript>()->Check();
        EXPECT_EQ(field.Get<InputFieldEx>()->text(), kept);
    }
}

TEST_F(GameTools, ComponentsOfTestScenes)
{
    SceneObject& camera = Make("{ rotation: [30, 90, 0], CameraDragController: {}, ServerTime: {} }");
    m_Game.Wait(5.5);
    EXPECT_EQ(KSFakeServerTime::Now(), WLClient::ServerTimestamp() + 5);
    UILobby::Instance->Object().Active(false); // Drags on the UI don't count.
    m_Game.Drag(Vec2(270, 500), Vec2(270, 400));
    EXPECT_GT(camera.Position().x, 1) << "forward, whatever the pitch";
    EXPECT_NEAR(camera.Position().y, 0, 0.001);
}

TEST(Conversions, NumbersBytesAndPictures)
{
    for (const std::int64_t value :
         {std::int64_t{-1}, std::int64_t{0x180000000}, std::numeric_limits<std::int64_t>::min()}) {
        EXPECT_EQ(KSTypeChange::IntToLong(KSTypeChange::LongToInt(value)), value);
        EXPECT_EQ(KSTypeChange::BytesToStruct<std::int64_t>("x" + KSTypeChange::StructToBytes(value), 1), value);
        EXPECT_FALSE(KSTypeChange::BytesToStruct<std::int64_t>(KSTypeChange::StructToBytes(value), 1));
    }
    EXPECT_EQ(KSTypeChange::Bit4ToByte(0x1a5, 1), 0x5);
    EXPECT_EQ(KSTypeChange::Bit4ToByte(0x1a5, 2), 0xa);
    Picture picture(2, 1);
    picture.ChangePixels() = {0, 0, 0, 0, 200, 0, 0, 0};
    EXPECT_EQ(KSTextureScale::Point(picture, 4, 2)->Pixels()[2 * 4], 200);
    EXPECT_EQ(KSTextureScale::Bilinear(picture, 4, 2)->Pixels()[2 * 4], 100);
}

} // namespace

#include "app/start/social_network_starter.h"
#include "app/tools/placement.h"
#include "app/tools/xml_data.h"
#include "engine/core/assets/templates.h"
#include "engine/core/world.h"
#include "engine/graphics/quality.h"
#include "engine/graphics/screen.h"
#include "engine/services/stored_settings.h"

#include <gtest/gtest.h>

namespace {

struct Crew
{
    static void Describe(auto& type)
    {
        type.Field("Name", &Crew::Name);
        type.Field("Levels", &Crew::Levels);
    }
    bool operator==(const Crew&) const = default;

    std::string Name = "unnamed";
    std::vector<int> Levels{1};
};

TEST(XmlData, RoundTrips)
{
    using namespace KSTypeChange;
    for (const Crew& crew : {Crew{"<Größe & Co>", {3, -4}}, Crew{"", {}}})
        for (const char key : {'\0', 'e'})
            EXPECT_EQ(XmlToData<Crew>(DataToXml(crew, key), key), crew);
    EXPECT_NE(DataToXml(Crew{}).find("\n  <Name>unnamed</Name>\n"), std::string::npos);
    EXPECT_THROW(XmlToData<Crew>(DataToXml(Crew{}, 'e')), DataError);
}

TEST(CheckOptions, AppliesTheStoredQuality)
{
    const auto before = std::pair(Quality::ShadowDistance, Quality::TextureLimit);
    ManualClock clock;
    World world(clock);
    StoredSettings::SetInt("Shadows", 1);
    StoredSettings::SetInt("Textures", 0);
    Instantiate(*Template::Decode("CheckOptions: {}", "test"));
    world.Frame();
    EXPECT_EQ(std::exchange(Quality::ShadowDistance, before.first), 75);
    EXPECT_EQ(std::exchange(Quality::TextureLimit, before.second), 2);
}

TEST(SocialNetworkStarter, StartsTheSdkOnceAfterThreeSeconds)
{
    struct FakeSdk final : SocialNetworkSdk
    {
        void Initialize(std::function<void()>) override { ++Starts; }
        void AutoLogAppEvents(bool) override {}
        void FetchDeferredAppLinkData() override {}
        int Starts = 0;
    };
    const auto sdk = std::make_shared<FakeSdk>();
    KSSocialNetworkStarter::Sdk = sdk;
    ManualClock clock;
    World world(clock);
    world.Create("One").Add<KSSocialNetworkStarter>();
    world.Create("Two").Add<KSSocialNetworkStarter>();
    for (const int expected : {0, 1}) {
        for (int frame = 0; frame < 50; ++frame) {
            clock.Advance(0.05);
            world.Frame();
        }
        EXPECT_EQ(sdk->Starts, expected);
    }
    KSSocialNetworkStarter::Sdk = nullptr;
}

TEST(ScreenMeasures, AreScaledToTheReferenceWidth)
{
    const Vec2 before = Screen::Size();
    Screen::Size({1800, 3600});
    Screen::SafeArea({{0, 120}, {1800, 3400}});
    EXPECT_EQ(KSGameTools::GetScaledScreenSize(), Vec2(900, 1800));
    EXPECT_EQ(KSGameTools::GetScaledSafeArea(), (Rect{{0, 60}, {900, 1700}}));
    Screen::SafeArea({});
    Screen::Size(before);
}

} // namespace

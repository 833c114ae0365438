/*
 * Checks the smaller helpers for text, numbers, geometry, cameras, siblings, waiting and clips
 * played at run time. The plain functions are compared with expected results. The others use the
 * KitTools fixture, whose world moves only when a test advances the clock and runs a frame, so
 * results depend on the given seconds and not on real time.
 */
#include "engine/core/assets/templates.h"
#include "engine/core/world.h"
#include "engine/graphics/drawing.h"
#include "engine/graphics/screen.h"
#include "kit/async_operation.h"
#include "kit/localization.h"
#include "kit/runtime_animator.h"
#include "kit/tools/math_tools.h"
#include "kit/tools/scene_tools.h"
#include "kit/tools/text_tools.h"

#include <gtest/gtest.h>

TEST(TextTools, FormatAndGroup)
{
    // 61234 milliseconds are 1 minute, 1 second and 23 hundredths, the rest cut off. Numbers are
    // grouped from the right, and text by characters and not bytes. The byte order mark decides
    // how the bytes after it are read, and UTF-16 surrogate pairs are joined.
    const std::pair<std::string, std::string> cases[] = {
        {KSCoreTools::TimeFtoS(61234), "01:01:23"},
        {KSCoreTools::NumberToDotString(1234567, 3, ","), "1,234,567"},
        {KSCoreTools::NumberToDotString(-123456, 3, ","), "-123,456"},
        {KSCoreTools::StringToDotString("äöüß", 2, "."), "äö.üß"},
        {KSCoreTools::GetTextWithoutBOM("\xef\xbb\xbfhi"), "hi"},
        {KSCoreTools::GetTextWithoutBOM("\xff\xfe\x2d\x4e\x3d\xd8\x80\xde"), "中🚀"},
        {KSCoreTools::GetTextWithoutBOM("\xfe\xff\x4e\x2d"), "中"}};
    for (const auto& [made, expected] : cases)
        EXPECT_EQ(made, expected);
    EXPECT_TRUE(KSCoreTools::IsCantainChinese("a中"));
    EXPECT_FALSE(KSCoreTools::IsCantainChinese("あ"));
    // zF still gives full red, so a character beyond F does not fail, and 80 gives 128 of 255.
    EXPECT_EQ(ApplicationUtility::ParseColor("zF8000"), (Color{1, 128.0f / 255, 0, 1}));
    EXPECT_EQ(ApplicationUtility::ParseColor("f0"), Color());
    for (const auto& [text, digits] : {std::pair("0129", true), {"", false}, {"-1", false}, {"1 ", false}})
        EXPECT_EQ(KSCoreTools::IsDigits(text), digits) << text;
    const std::string id = ApplicationUtility::CreateUniqueHexID(32);
    EXPECT_EQ(id.size(), 32u);
    EXPECT_EQ(id.find_first_not_of("0123456789abcdef"), id.npos);
    EXPECT_NE(id, ApplicationUtility::CreateUniqueHexID(32));
    // Despite the name this is HMAC-SHA256, with the second argument as the key.
    EXPECT_EQ(ApplicationUtility::GetSHA256("what do ya want for nothing?", "Jefe"),
              "5bdcc146bf60754e6a042426089575c75a003f089d2739839dec58b964ec3843");
    // Characters outside ASCII each count as one question mark, in the text and in the key.
    EXPECT_EQ(ApplicationUtility::GetSHA256("für", "ключ"), ApplicationUtility::GetSHA256("f?r", "????"));
    EXPECT_THROW(WLExtensions::ToIntArray({"1", "x"}), std::invalid_argument);
    EXPECT_TRUE(WLLocalization::IsAscii("Vega~") && !WLLocalization::IsAscii("Véga"));
    EXPECT_TRUE(WLLocalization::IsAlabic("a م") && !WLLocalization::IsAlabic("aש"));
}

TEST(MathTools, SearchCountAndIntersect)
{
    const int sorted[] = {1, 3, 3, 7};
    // The callback returns the entry minus the number sought, and its sign steers the search. A
    // number below, between or above the entries gives -1.
    for (const auto& one : {std::pair(3, 1), {7, 3}, {0, -1}, {4, -1}, {9, -1}})
        EXPECT_EQ(WLExtensions::BinarySearch(4, [&](int index) { return sorted[index] - one.first; }), one.second);
    EXPECT_EQ(KSCoreTools::MathCombinationFunction(5, 2), 10);
    // This is 40 * 39 / 2; 40! itself would not fit into 64 bits.
    EXPECT_EQ(KSCoreTools::MathCombinationFunction(40, 38), 780);

    Vec3 point;
    // The second pair of points stands for an endless line: x = 1 meets the first at z = 0, though
    // the points lie at z = 5 and 6.
    EXPECT_TRUE(KSCollideDetect::IsLineToLine({0, 0, 0}, {4, 0, 0}, {1, 0, 5}, {1, 0, 6}, point));
    EXPECT_EQ(point, Vec3(1, 0, 0));
    EXPECT_FALSE(KSCollideDetect::IsLineToLine({0, 0, 0}, {4, 0, 0}, {1, 1, 5}, {1, 1, 6}, point));
    EXPECT_FALSE(KSCollideDetect::IsLineToLine({0, 0, 0}, {4, 0, 0}, {0, 0, 1}, {4, 0, 1}, point));
}

TEST(MathTools, RangesCurvesAndSegments)
{
    using namespace KSCoreTools;
    using namespace KSCollideDetect;
    const Vec3 origin(0), east(4, 0, 0);
    // The curve at 0.25 weighs its last two points with 3 * 0.25² * 0.75 = 0.140625 and 0.25³ =
    // 0.015625, so x is 8 * 0.15625 = 1.25. The horizontal distance leaves out y: 5 - 1 - 2.001 =
    // 1.999, which becomes 20 tenths, and it does not fall below 0.
    const std::pair<double, double> cases[] = {
        {PlusMinusOneToZeroOne(-0.5f), 0.25},
        {ZeroOneToPlusMinusOne(0.25f), -0.5},
        {BezierCurve(origin, {0, 8, 0}, {8, 8, 0}, {8, 0, 0}, 0.25f).x, 1.25},
        {BezierCurve(origin, {0, 8, 0}, {8, 8, 0}, {8, 0, 0}, 0.25f).y, 4.5},
        {MathFactorial(5), 120},
        {MathFactorial(-1), 1},
        {HorizontalDistance(origin, {3, 9, 4}, 1, 2.001f), 20},
        {HorizontalDistance(origin, east, 3, 3), 0},
        {WLExtensions::Rotate({2, 1}, 1.5707963f).x, -1},
        {WLExtensions::Rotate({2, 1}, 1.5707963f).y, 2},
        {LineToLine(origin, east, {-1, 0, -1}, {1, 0, 1}).x, 1},
        {LineToLine(origin, east, {-1, 0, 1}, {1, 0, 1}).x, 0}, // Parallel.
        {LineToLine(origin, east, {1, 0, -1}, {2, 0, 1}).x, 0}, // Wholly ahead.
        {IsPointInAABB(origin, {4, 1, 1}, east), true},
        {IsPointInAABB(origin, {4, 1, 1}, {1, 2, 1}), false},
    };
    for (std::size_t i = 0; i < std::size(cases); ++i)
        EXPECT_NEAR(cases[i].first, cases[i].second, 1e-5) << "case " << i;
}

namespace {

class KitTools : public testing::Test
{
protected:
    void Frame(double seconds)
    {
        m_Clock.Advance(seconds);
        m_World.Frame();
    }

    ManualClock m_Clock;
    World m_World{m_Clock};
};

} // namespace

TEST_F(KitTools, WhatLiesBehindACameraIsNotInView)
{
    Screen::Size({800, 800});
    Camera& camera = m_World.Create("Camera").Add<Camera>();
    camera.FieldOfView = 90;
    // With 90 degrees on a square screen the view reaches 10 to the side at a depth of 10.
    EXPECT_TRUE(ApplicationUtility::IsInView(camera, {9.9f, 0, 10}, 0));
    EXPECT_FALSE(ApplicationUtility::IsInView(camera, {10.2f, 0, 10}, 0));
    EXPECT_TRUE(ApplicationUtility::IsInView(camera, {10.2f, 0, 10}, 0.1f));
    EXPECT_FALSE(ApplicationUtility::IsInView(camera, {0, 0, -10}, 0));
    // (6, 8) at depth 10 is 0.3 and 0.4 of the screen away from the middle, hence 0.5.
    EXPECT_NEAR(ApplicationUtility::GetViewDistance(camera, {0, 0, 5}, {6, 8, 10}), 0.5, 1e-5);

    camera.Object().Euler({0, 90, 0});
    SceneObject &turned = m_World.Create("Turned"), &sign = m_World.Create("Sign", &turned);
    turned.Euler({0, 30, 0});
    ApplicationUtility::FaceToCamera(sign, camera);
    // The sign faces as the camera does, and its parent already gives 30 of the 90 degrees.
    EXPECT_NEAR(sign.Euler().y, 60, 1e-3);
    EXPECT_EQ(KSCoreTools::MousePointToNGUI({800, 200, 0}, 900, 1600), Vec3(450, -400, 0));
}

TEST_F(KitTools, SiblingsAreOrderedFromEitherSide)
{
    SceneObject& parent = m_World.Create("Parent");
    SceneObject &a = m_World.Create("A", &parent), &b = m_World.Create("B", &parent), &c = m_World.Create("C");
    const auto order = [&] {
        std::string names;
        for (const SceneObject* child : KSCoreTools::GetChildren(parent, true))
            names += child->Name();
        return names;
    };
    Extension::NextTo(c, a);
    EXPECT_EQ(order(), "ACB");
    Extension::BeforeTo(a, b);
    EXPECT_EQ(order(), "CAB");
    Extension::NextTo(c, a);
    EXPECT_EQ(order(), "ACB");
}

TEST_F(KitTools, WaitAllOutlastsGapsAndFailures)
{
    using namespace KESTOVA::Threadings;
    const auto first = std::make_shared<AsyncOperationSource<>>(), last = std::make_shared<AsyncOperationSource<>>();
    const auto task = std::make_shared<RoutineTask>(Async::WaitAll({first, nullptr, last}));
    m_World.Tasks().Start(task);
    first->TrySetError({"failed"});
    Frame(0.1);
    // The failed operation counts as finished and the null one is passed over; only the open one
    // holds the task.
    EXPECT_TRUE(task->Running());
    last->TrySetResult();
    Frame(0.1);
    EXPECT_FALSE(task->Running());
}

TEST_F(KitTools, ARuntimeClipMovesOnlyWhileATaskWaitsAlsoInAPause)
{
    SceneObject& object = m_World.Create("Cover");
    const Asset<Clip> clip = Clip::Decode("tracks: { position.x: { 0: 0, 1 Linear: 10 } }", "slide");
    auto& animator = KESTOVA::Animations::RuntimeAnimator::PlayClip(object, clip, 0, 0.5f);
    Time::Scale(0);
    Frame(0.2);
    // The clip starts at 0.5, and a frame without a waiting task leaves it there.
    EXPECT_NEAR(object.Position().x, 5, 0.01);

    const auto task = std::make_shared<RoutineTask>(animator.Run());
    m_World.Tasks().Start(task);
    // Start runs the task at once, and it takes the last frame's 0.2 seconds of unscaled time: 0.5
    // + 0.2 gives 7.
    EXPECT_NEAR(object.Position().x, 7, 0.01);
    for (int frame = 0; frame < 3; ++frame)
        Frame(0.2);
    EXPECT_EQ(object.Position().x, 10);
    EXPECT_FALSE(task->Running());
}

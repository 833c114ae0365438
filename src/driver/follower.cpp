#include "driver/follower.h"

#include "app/module_manager.h"
#include "battle/battle_module.h"
#include "capture/actors/alien.h"
#include "capture/actors/weapon.h"
#include "capture/capture_utility.h"
#include "capture/capture_world.h"
#include "driver/object_query.h"
#include "engine/graphics/screen.h"
#include "engine/ui/canvas.h"
#include "engine/ui/controls/default_button.h"
#include "engine/ui/controls/input_field.h"
#include "engine/ui/controls/scroll_view.h"
#include "engine/ui/screen_point.h"
#include "guide/machine/finders.h"
#include "guide/window/chat.h"
#include "guide/window/gesture.h"
#include "lobby/lobby_popups.h"
#include "ui/rect_transform_extensions.h"
#include "ui/scene_guide.h"
#include "ui/windows/window_manager.h"

#include <algorithm>
#include <glm/geometric.hpp>

namespace {

template <class T> std::vector<T*> OnScreen() { return World::Current().Root().GetInChildren<T>(); }

const UIGenericWindow* TopWindow()
{
    return UIWindowManager::Instance ? UIWindowManager::Instance->TopWindow() : nullptr;
}

int OrderOf(const SceneObject& object)
{
    const Canvas* const canvas = Canvas::Of(object);
    return canvas ? canvas->ScreenOrder().value_or(-1) : -1;
}

Vec2 FromCanvas(Vec3 position) { return {position.x, Screen::Size().y - position.y}; }

// Where the finger taps. Nullopt while something in front covers it.
std::optional<Vec2> PointOfHand(const Guides::UIGesture& hand)
{
    const auto point = ObjectQuery::ScreenPointOf(hand.Object());
    if (!point || !Rect{{0, 0}, Screen::Size()}.Contains(*point))
        return std::nullopt;
    const SceneObject* const hit = PointerTargetAt(*point);
    const bool reaches = !hit || hit->IsWithin(*hand.Object().Parent()) || OrderOf(*hit) < OrderOf(hand.Object());
    return reaches ? point : std::nullopt;
}

// The object that a tap there reaches, if it covers the screen: "tap anywhere".
SceneObject* ScreenWideTarget(Vec2 point)
{
    constexpr float most = 0.9f;
    for (SceneObject* object = PointerTargetAt(point); object; object = object->Parent())
        if (object->Get<OnClick>() || (object->Get<UIGenericWindow>() && object->Get<OnPointerDown>())) {
            const Vec2 size = RectTransformExtensions::GetWorldRect(RectTransform::Of(*object)).Size;
            const float column = std::min(Screen::Size().x, Screen::Size().y * 9 / 16); // Windows keep to it.
            const bool isWide = size.x >= most * column && size.y >= most * Screen::Size().y;
            return isWide && !object->GetInParents<ScrollView>() ? object : nullptr;
        }
    return nullptr;
}

std::string SpokenText()
{
    std::string text;
    for (const Guides::UIGuideChat* const chat : OnScreen<Guides::UIGuideChat>())
        text += ": " + chat->Content();
    return text;
}

} // namespace

Follower::Follower(Driver& game)
    : m_Game(game), m_LastDeed(Time::Real()), m_Listening([this](Log::Level level, std::string_view text) {
          if (level == Log::Level::Warning && text.find(Guides::MissingObject) != text.npos)
              m_Missing = text;
      })
{
}

void Follower::PlayUntil(std::string_view goal, const std::function<bool()>& isReached)
{
    // The tutorial never has the player wait; a battle on auto takes its time.
    constexpr double patience = 60, battlePatience = 900;
    constexpr int maxDeeds = 2000;
    m_LastDeed = Time::Real();
    for (int deeds = 0; !isReached();) {
        if (!Step().empty() && ++deeds > maxDeeds)
            Fail(Format("Going round in circles on the way to {0}", goal));
        if (Quiet() > (WLBattle::Instance ? battlePatience : patience))
            Fail(Format("Nothing leads on to {0}", goal));
    }
}

void Follower::PlayToEnd()
{
    constexpr double settled = 5;
    PlayUntil("the end of the guide", [this] {
        return Quiet() > settled && WLModuleManager::Instance->IsIn(WLModuleManager::LOBBY) && !UIGuide::IsLeading() &&
               !LobbyPopups::IsRunning() && !UIWindowManager::Instance->TopWindow();
    });
}

double Follower::Quiet() const { return Time::Real() - m_LastDeed; }

std::string Follower::Step()
{
    constexpr double breath = 0.3;
    constexpr int maxRepeated = 60;
    const std::string deed = Act();
    if (!m_Missing.empty())
        Fail(m_Missing);
    if (deed.empty())
        return deed;
    Log::Info("[Follower] " + deed);
    m_Repeated = !m_Deeds.empty() && m_Deeds.back() == deed ? m_Repeated + 1 : 0;
    if (m_Repeated > maxRepeated)
        Fail("This leads nowhere");
    if (m_Repeated == 0)
        m_Deeds.push_back(deed);
    if (m_Deeds.size() > 8)
        m_Deeds.pop_front();
    m_Game.Wait(breath);
    if (AfterStep)
        AfterStep(deed);
    m_LastDeed = Time::Real();
    return deed;
}

void Follower::Fail(std::string_view what) const
{
    std::string text(what);
    text += "\n  last deeds:";
    for (const std::string& deed : m_Deeds)
        text += "\n    " + deed;
    m_Game.Fail(text);
}

std::string Follower::Act()
{
    using Way = std::string (Follower::*)();
    const auto tryEach = [this](std::initializer_list<Way> ways) {
        for (const Way way : ways)
            if (std::string deed = (this->*way)(); !deed.empty())
                return deed;
        return std::string();
    };
    constexpr double reaction = 0.3; // A hand may be about to appear.
    for (const double end = Time::Real() + reaction; Time::Real() < end; m_Game.Frame())
        if (std::string deed = tryEach({&Follower::FollowHand, &Follower::Shoot}); !deed.empty())
            return deed;
    return tryEach({&Follower::TypeName, &Follower::PressOffered, &Follower::TapThrough, &Follower::TurnOnAuto,
                    &Follower::CloseWindow});
}

std::string Follower::Tap(SceneObject& object, std::string_view deed)
{
    constexpr float restingPixels = 1;
    const Ref<SceneObject> target = object;
    const std::string text = Format("{0} {1}", deed, ObjectQuery::PathOf(object));
    const auto before = ObjectQuery::TapTargetOf(object).Point;
    m_Game.Frame();
    const auto point = before && target ? ObjectQuery::TapTargetOf(*target).Point : std::nullopt;
    if (!point || glm::distance(*point, *before) > restingPixels)
        return {};
    m_Game.TapAt(*point);
    return text;
}

std::string Follower::FollowHand()
{
    for (const Ref<Guides::UIGesture> hand : OnScreen<Guides::UIGesture>()) {
        const std::string path = ObjectQuery::PathOf(*hand->Object().Parent());
        if (const auto way = hand->DragWay()) {
            m_Game.Drag(FromCanvas(way->first), FromCanvas(way->second), 0.5);
            return "Drag along " + path;
        }
        const auto before = PointOfHand(*hand);
        if (!before)
            continue;
        m_Game.Frame();
        const auto point = hand ? PointOfHand(*hand) : std::nullopt;
        if (!point || glm::distance(*point, *before) > 1)
            return {};
        m_Game.TapAt(*point);
        return "Follow the hand to " + path;
    }
    return {};
}

std::string Follower::TypeName()
{
    const UIGenericWindow* const window = TopWindow();
    const auto fields = window ? window->Object().GetInChildren<InputFieldEx>() : std::vector<InputFieldEx*>();
    if (fields.empty() || m_Typed == fields.front())
        return {};
    const Ref<InputFieldEx> field = fields.front();
    std::string deed = Tap(field->Object(), "Type into");
    if (!deed.empty()) {
        m_Game.PressKey(KeyInput::Key::SelectAll);
        m_Game.TypeKeys("Newcomer");
        m_Typed = field; // Once: a name that is taken is replaced by a proposal.
    }
    return deed;
}

std::string Follower::PressOffered()
{
    for (const Ref<DefaultButton> button : OnScreen<DefaultButton>())
        if (button)
            if (std::string deed = Tap(button->Object(), "Press"); !deed.empty())
                return deed;
    return {};
}

std::string Follower::TapThrough()
{
    const Vec2 screen = Screen::Size();
    for (const Vec2 place : {Vec2(0.5f, 0.5f), Vec2(0.5f, 0.2f), Vec2(0.5f, 0.8f)})
        if (const SceneObject* const target = ScreenWideTarget(screen * place)) {
            const std::string deed = "Tap through " + ObjectQuery::PathOf(*target) + SpokenText();
            m_Game.TapAt(screen * place);
            return deed;
        }
    return {};
}

std::string Follower::TurnOnAuto()
{
    constexpr double patience = 12; // A lesson goes on when the player has the turn.
    SceneObject* const toggle = WLBattle::Instance ? ObjectQuery::Find("Switches/Auto") : nullptr;
    return toggle && !WLBattle::Instance->IsAuto() && Quiet() > patience ? Tap(*toggle, "Tap") : "";
}

std::string Follower::Shoot()
{
    SceneObject* const trigger = KSCaptureWorld::Instance ? ObjectQuery::Find("CAPTURE_UI/Fire") : nullptr;
    const auto point = trigger ? ObjectQuery::TapTargetOf(*trigger).Point : std::nullopt;
    if (!point || !CaptureUtility::IsCaptureTargetAvailable() || !KSCaptureWorld::Instance->Gun()->IsReady() ||
        CaptureUtility::GetAttackWeaknessType() != static_cast<int>(KSWeakness::EType::Critical))
        return {};
    m_Game.TapAt(*point);
    return "Shoot";
}

// A window that offers nothing, once it has had time to do something by itself.
std::string Follower::CloseWindow()
{
    constexpr double patience = 6;
    const UIGenericWindow* const window = TopWindow();
    if (!window || Quiet() < patience)
        return {};
    for (const std::string_view name : {"Close", "Back"})
        if (SceneObject* const button = ObjectQuery::Find(Format("{0}/{1}", window->Object().Name(), name)))
            if (std::string deed = Tap(*button, "Tap"); !deed.empty())
                return deed;
    return {};
}

#include "programs/starwatch/journey.h"

#include "app/start/wl_initial.h"
#include "app/wl_module_manager.h"
#include "engine/core/templates.h"
#include "engine/graphics/screen.h"
#include "engine/ui/screen_point.h"
#include "ui/rect_transform_extensions.h"
#include "ui/windows/ui_message.h"

namespace {

constexpr double MoveIn = 1; // Seconds until nothing on a new screen moves any more.

bool AsksToDownload()
{
    const Ref<WLModule>& module = WLModuleManager::Instance->current();
    const WLInitial* const start = module ? module->Object().Get<WLInitial>() : nullptr;
    return start && start->AsksToDownload();
}

Ref<Button> ShownButton(const Ref<UIMessage>& box)
{
    const std::vector<Button*> buttons = box->Object().GetInChildren<Button>();
    return buttons.empty() ? nullptr : buttons.front();
}

} // namespace

void Journey::HandOn(Input& input)
{
    if (m_Finger.empty())
        return;
    input.Add(m_Finger.front());
    m_Finger.pop_front();
}

Routine Journey::CoTap(std::shared_ptr<Journey> journey, Ref<Button> button)
{
    constexpr double untilItReacts = 0.5;
    co_await EndOfFrame(); // A new screen has no layout before.
    if (!button)
        co_return;
    const Vec2 center = RectTransformExtensions::GetWorldRect(RectTransform::Of(button->Object())).Center();
    const Vec2 point(center.x, Screen::Size().y - center.y);
    const SceneObject* const hit = ObjectAt(point);
    if (!hit || !hit->IsWithin(button->Object()))
        co_return; // Another screen still covers it, as the splash does.
    for (const auto phase : {PointerInput::Phase::Down, PointerInput::Phase::Up})
        journey->m_Finger.push_back({phase, point});
    co_await Seconds(untilItReacts);
}

Routine Journey::ToGallery(std::shared_ptr<Journey> journey)
{
    constexpr double splashSeconds = 2;
    SceneObject& splash = Instantiate(*NeedAsset<Template>("splash"));
    co_await Seconds(splashSeconds);
    Destroy(&splash);
    Instantiate(*NeedAsset<Template>("gallery"));
    co_await Seconds(MoveIn);
    journey->Arrived = true;
}

Routine Journey::ToLobby(std::shared_ptr<Journey> journey)
{
    while (!WLModuleManager::Instance->IsIn(WLModuleManager::LOBBY)) {
        const Ref<UIMessage>& box = UIMessage::Instance;
        const Ref<UILoading> loading = WLModuleManager::Loading();
        Ref<Button> button;
        if (box && box->isShown()) {
            if (!AsksToDownload()) {
                journey->Failure = box->Content();
                co_return;
            }
            button = ShownButton(box);
        } else if (loading && loading->AcceptPolicies()->Object().ActiveInTree()) {
            button = loading->AcceptPolicies();
        }
        if (button)
            co_await CoTap(journey, button);
        co_await NextFrame();
    }
    co_await Seconds(MoveIn);
    journey->Arrived = true;
}

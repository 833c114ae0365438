/*
 * Keeps the open windows in two lists, a stack and the always-on-top ones, and orders their scene
 * objects to match. Pushing a window sends the previous top to the background where the two styles
 * call for it, and popping brings the next one back. Changes to the stack also move the dim mask
 * beneath the topmost overlay, and a coroutine culls the map once a covering window has settled.
 * Loaded windows stay under the root, where they are found again by name.
 */
#include "ui/windows/window_manager.h"

#include "base/format.h"
#include "base/log.h"
#include "coreobjects/global_string.h"
#include "engine/core/assets/templates.h"
#include "engine/graphics/stage.h"
#include "kit/assetbundles/resource_bundle.h"
#include "kit/event_bus.h"
#include "kit/localization.h"
#include "ui/town_culling.h"
#include "ui/windows/message_box.h"

#include <cmath>

using namespace KESTOVA::AssetBundles;
using namespace KESTOVA::Coroutines;
using namespace KESTOVA::Threadings;

REGISTER_COMPONENT(UIWindowManager, "WindowManager");

namespace {

constexpr float BG_FULL_ALPHA = 0.9f;
constexpr float BG_TWEEN_SECONDS = 0.5f; // The duration of a full fade.

bool Remove(std::vector<Ref<UIGenericWindow>>& list, const UIGenericWindow& window)
{
    return std::erase(list, &window) > 0;
}

// Among the children of the same parent.
void PlaceBefore(SceneObject& moved, const SceneObject& target)
{
    const std::size_t at = target.SiblingIndex();
    // An object that comes from below the target shifts it down by one when it leaves its place.
    // With the target at 4, an object from 1 goes to 3, and one from 6 goes to 4.
    moved.SiblingIndex(moved.SiblingIndex() < at ? at - 1 : at);
}

void PlaceAfter(SceneObject& moved, const SceneObject& target)
{
    const std::size_t at = target.SiblingIndex();
    // With the target at 4, an object from 1 goes to 4, as the target slides to 3; one from 6 goes
    // to 5.
    moved.SiblingIndex(moved.SiblingIndex() < at ? at : at + 1);
}

bool GoesToBackground(WindowStyles top, WindowStyles pushed)
{
    // Submenus and always-on-top windows leave the one beneath them in view, and a master window
    // stays whatever is pushed.
    if (pushed == WindowStyles::SubMenu || pushed == WindowStyles::AlwaysTop || top == WindowStyles::Master)
        return false;
    // A full-screen window gives way only to another full-screen one. The other styles that get
    // here yield to whatever is pushed.
    return top != WindowStyles::FullScreen || pushed == WindowStyles::FullScreen;
}

} // namespace

void UIWindowManager::Init()
{
    SetActive(m_BGMask, false);
    // Fades start from the current alpha, so the first one has to begin at zero.
    m_BGMask->Tint(m_BGMask->Tint().WithAlpha(0));
}

// The stack

void UIWindowManager::PushWindow(UIGenericWindow& window, IGenericWindowHandler* handler)
{
    UIWindowManager& self = *Instance;
    UIGenericWindow* top = self.TopWindow();
    // Must run before the window is placed, while the old top is still the top. Pushing the top
    // window again sends nothing to the background.
    if (top && top != &window && GoesToBackground(top->style(), window.style()))
        top->OnEnterBackground();
    // A window that is already open is taken out first, so it is listed once and moves to the
    // front.
    self.Forget(window);
    // Kept as a component and cast back in PopWindow. A handler that is no component is stored as
    // null, so it hears nothing when the window closes.
    window.m_Handler = dynamic_cast<Component*>(handler);
    self.Place(window);
    if (window.style() != WindowStyles::AlwaysTop) {
        self.ApplyMask();
        if (handler)
            handler->OnEnterBackground();
    }
    self.onWindowShown();
    KSEventManager::SendEvent(EGameEvent::WINDOW_SHOW);
    self.CheckMainCameraCulling();
}

// Above the stacked windows, below those that are always on top.
void UIWindowManager::Place(UIGenericWindow& window)
{
    SceneObject& object = window.Object();
    // Sibling indices only compare objects under one parent, so the window has to be under the
    // root before it is placed.
    if (object.Parent() != &m_WindowRoot->Object())
        object.Parent(&m_WindowRoot->Object());
    const bool alwaysTop = window.style() == WindowStyles::AlwaysTop;
    // A stacked window goes right above the highest stacked one or, if the stack is empty, right
    // below the lowest always-on-top one. Otherwise the end of the root is the right place.
    if (!alwaysTop && !m_WindowsList.empty())
        PlaceAfter(object, m_WindowsList.back()->Object());
    else if (!alwaysTop && !m_TopList.empty())
        PlaceBefore(object, m_TopList.front()->Object());
    else
        object.SiblingIndex(m_WindowRoot->Object().ChildCount());
    (alwaysTop ? m_TopList : m_WindowsList).push_back(window);
}

void UIWindowManager::PopWindow(UIGenericWindow& window)
{
    UIWindowManager& self = *Instance;
    if (window.style() == WindowStyles::AlwaysTop) {
        if (Remove(self.m_TopList, window))
            self.onWindowClose();
        return;
    }
    // Noted before the removal, after which the window behind would be the top.
    const bool wasTop = self.TopWindow() == &window;
    if (Remove(self.m_WindowsList, window)) {
        // Taken from the window before the call, so one push notifies its handler at most once.
        // When a window closes from the middle of the stack, its handler is dropped without a
        // call.
        const Ref<Component> handler = std::exchange(window.m_Handler, nullptr);
        if (wasTop && handler)
            dynamic_cast<IGenericWindowHandler&>(*handler).OnAssignForeground();
        self.onWindowClose();
    }
    // The top is read again, because the window is gone and the handler may have changed the
    // stack. A top that is still shown has no need to come back.
    if (UIGenericWindow* top = self.TopWindow(); top && wasTop && !top->isShown()) {
        top->OnAssignForeground();
        self.CheckMainCameraCulling();
    }
    self.ApplyMask();
}

bool UIWindowManager::IsStacked(const UIGenericWindow& window) const
{
    return std::ranges::any_of(m_WindowsList, [&](const auto& stacked) { return stacked == &window; });
}

void UIWindowManager::PopAllWindows()
{
    UIWindowManager& self = *Instance;
    if (self.m_WindowsList.empty())
        return;
    // The stack is emptied before the calls, so a window that pops itself meanwhile finds nothing
    // to remove and brings no other window back.
    const Windows windows = std::exchange(self.m_WindowsList, {});
    for (auto window = windows.rbegin(); window != windows.rend(); ++window) {
        (*window)->m_Handler = nullptr;
        (*window)->OnEnterBackground();
    }
    self.ApplyMask();
    self.onWindowClose();
}

void UIWindowManager::DestroyWindows()
{
    PopAllWindows(); // Pop first, so that no window returns to the foreground when another is destroyed.
    for (UIGenericWindow* window : Instance->m_WindowRoot->Object().GetInChildren<UIGenericWindow>(true))
        Destroy(&window->Object());
}

void UIWindowManager::Forget(const UIGenericWindow& window)
{
    Remove(m_WindowsList, window);
    Remove(m_TopList, window);
}

// The mask

void UIWindowManager::maskEnabled(bool enabled)
{
    m_MaskEnabled = enabled;
    if (enabled)
        return ApplyMask();
    SetActive(m_BGMask, false);
    World::Current().Get<Stage>().IsDimmed = false;
}

void UIWindowManager::ApplyMask()
{
    if (!m_MaskEnabled)
        return;
    // Searched from the top, so of several overlays the highest gets the mask right beneath it,
    // and the lower ones are dimmed too.
    const auto overlay = std::find_if(m_WindowsList.rbegin(), m_WindowsList.rend(),
                                      [](const auto& window) { return window->style() == WindowStyles::Overlay; });
    if (overlay == m_WindowsList.rend())
        return FadeMask(0);
    PlaceBefore(m_BGMask->Object(), (*overlay)->Object());
    SetActive(m_BGMask, true);
    FadeMask(BG_FULL_ALPHA);
}

void UIWindowManager::FadeMask(float alpha)
{
    m_TweenBackground.Stop();
    // An inactive mask has nothing to fade out. For a fade-in, ApplyMask has activated it already.
    if (!m_BGMask->Object().Active())
        return;
    World::Current().Get<Stage>().IsDimmed = alpha > 0;
    // The time is in proportion to the distance, so an interrupted fade keeps its pace: from 0.45
    // to 0.9 takes 0.45 / 0.9 * 0.5 = 0.25 seconds.
    const float seconds = std::abs(m_BGMask->Tint().A - alpha) / BG_FULL_ALPHA * BG_TWEEN_SECONDS;
    m_TweenBackground = Tween(m_BGMask).To("Image.Tint.a", alpha, seconds, Ease::OutCirc).Unscaled();
    if (alpha == 0)
        m_TweenBackground.OnEnd([mask = m_BGMask] { SetActive(mask, false); });
}

// The map behind

void UIWindowManager::CheckMainCameraCulling()
{
    CoroutineManager::Start(m_DeferCheckCameraCulling, DeferCheckMainCameraCulling());
}

// After the transitions, what a window covers is culled. The window itself restores it.
Routine UIWindowManager::DeferCheckMainCameraCulling()
{
    // Looks again every 0.3 seconds until a shown window wants the map hidden and nothing
    // animates. If all windows close before that, it ends without culling.
    while (Count() > 0 || !m_TopList.empty()) {
        co_await RealSeconds(0.3);
        bool animating = false, hide = false;
        for (const Windows* list : {&m_WindowsList, &m_TopList})
            for (const auto& window : *list) {
                animating = animating || window->isAnimating();
                hide = hide || (window->isShown() && window->wantHideMapObjects());
            }
        if (hide && !animating) {
            KSTownCullingByPagedRect::SetMainCameraCullingMask(false);
            co_return;
        }
    }
}

// Loading

UIGenericWindow* UIWindowManager::Find(std::string_view name) const
{
    const SceneObject* object = m_WindowRoot->Object().Find(name);
    return object ? object->Get<UIGenericWindow>() : nullptr;
}

// Instantiates it, closed, among the other windows. Null when the template holds no window.
UIGenericWindow* UIWindowManager::Make(const Template& original, const std::string& name)
{
    SceneObject& object = Instantiate(original, &m_WindowRoot->Object());
    object.Name(name);
    object.Active(false);
    UIGenericWindow* window = object.Get<UIGenericWindow>();
    if (!window) {
        Log::Error(Format("'{0}' is no window", original.Name()));
        // The caller still gets the null window, and no useless object stays behind to be found
        // under this name.
        Destroy(&object);
    }
    return window;
}

UIGenericWindow* UIWindowManager::Load(const std::string& name)
{
    if (UIGenericWindow* window = Find(name)) {
        // A cached window may still be open, so it leaves the stack before it is deactivated.
        PopWindow(*window);
        window->Object().Active(false);
        return window;
    }
    const auto original = ResourceBundle::Load<Template>(std::string(WindowPath) + name);
    return original ? Make(*original, name) : nullptr;
}

UIWindowAsyncOperation<UIGenericWindow> UIWindowManager::LoadAsync(std::string name, std::string path, bool showLoading)
{
    if (UIGenericWindow* window = Find(name))
        return Async::FromResult(Ref(*window));
    const auto source = std::make_shared<WindowSource>();
    // The coroutine outlives this call, so it shares ownership of the source and takes the name
    // and path by value.
    CoroutineManager::Start(Ref<EngineObject>(*this), CoLoadWindowFromResource(source, name, path, showLoading));
    return source;
}

Routine UIWindowManager::CoLoadWindowFromResource(std::shared_ptr<WindowSource> source, std::string name,
                                                  std::string path, bool showLoading)
{
    std::optional<WaitNotice> notice;
    if (showLoading)
        notice.emplace(WLLocalization::Get(KSGlobalString::LOADING));
    const auto original = ResourceBundle::LoadAsync<Template>(path + name);
    co_await Async::WaitForCompletion(original);
    UIGenericWindow* window = Find(name); // Another load may have created it meanwhile.
    if (!window && original->result())
        window = Make(*original->result(), name);
    // Closed before the result is set, so the notice is gone when the waiting code continues.
    notice.reset();
    if (window)
        source->TrySetResult(*window);
    else
        source->TrySetError({Format("There is no window {0}{1}", path, name)});
}

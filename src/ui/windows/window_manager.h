// The stack of open windows: which one is in front, which go to the background, and how the background is dimmed. It
// also finds and loads windows by name, and caches them.
#pragma once

#include "engine/animation/tween.h"
#include "engine/ui/image.h"
#include "kit/async_operation.h"
#include "kit/iks_singleton.h"
#include "ui/windows/generic_window.h"

// A window that is being loaded. Its result is null when there is no such window.
template <class T> using UIWindowAsyncOperation = KESTOVA::Threadings::AsyncOperationOf<Ref<T>>;

// Attached to an object of the canvas that holds the windows. The static operations need one.
class UIWindowManager final : public IKSSingleton<UIWindowManager>
{
public:
    static void Describe(auto& type)
    {
        type.Field("Root", &UIWindowManager::m_WindowRoot);
        type.Field("Mask", &UIWindowManager::m_BGMask);
        type.Field("OnWindowShown", &UIWindowManager::onWindowShown);
        type.Field("OnWindowClose", &UIWindowManager::onWindowClose);
    }

    // A window's Show() and Close() call these.
    static void PushWindow(UIGenericWindow& window, IGenericWindowHandler* handler);
    static void PopWindow(UIGenericWindow& window);
    static void PopAllWindows(); // Except the always-on-top windows.

    static void DestroyWindows(); // Destroys all cached windows, open or not.

    // Null if no such window has been created yet.
    template <class T = UIGenericWindow> static T* FindWindow(std::string_view name)
    {
        return dynamic_cast<T*>(Instance->Find(name));
    }

    // Returns it closed, whether new or cached; null if the content has no window of that name and type.
    template <class T = UIGenericWindow> static T* LoadWindow(std::string_view name)
    {
        return dynamic_cast<T*>(Instance->Load(std::string(name)));
    }

    // Completes immediately for a cached window, whose state stays as it is.
    template <class T = UIGenericWindow>
    static UIWindowAsyncOperation<T> LoadWindowAsync(std::string_view name, std::string_view path = WindowPath,
                                                     bool showLoading = true)
    {
        return KESTOVA::Threadings::Async::Map(
            Instance->LoadAsync(std::string(name), std::string(path), showLoading),
            [](Ref<UIGenericWindow> window) { return Ref<T>(dynamic_cast<T*>(window.Get())); });
    }

    int Count() const { return static_cast<int>(m_WindowsList.size()); }
    UIGenericWindow* TopWindow() const { return m_WindowsList.empty() ? nullptr : m_WindowsList.back().Get(); }
    UIGenericWindow* BottomWindow() const { return m_WindowsList.empty() ? nullptr : m_WindowsList.front().Get(); }

    bool IsStacked(const UIGenericWindow& window) const;

    bool maskEnabled() const { return m_MaskEnabled; }
    void maskEnabled(bool enabled);

    Event<> onWindowShown, onWindowClose;

private:
    static constexpr std::string_view WindowPath = "resource/window/";
    using Windows = std::vector<Ref<UIGenericWindow>>;
    using WindowSource = KESTOVA::Threadings::AsyncOperationSource<Ref<UIGenericWindow>>;

    void Init() override;

    UIGenericWindow* Find(std::string_view name) const;
    UIGenericWindow* Make(const Template& original, const std::string& name);
    UIGenericWindow* Load(const std::string& name);
    UIWindowAsyncOperation<UIGenericWindow> LoadAsync(std::string name, std::string path, bool showLoading);
    Routine CoLoadWindowFromResource(std::shared_ptr<WindowSource> source, std::string name, std::string path,
                                     bool showLoading);

    void Forget(const UIGenericWindow& window);
    void Place(UIGenericWindow& window);
    void ApplyMask();
    void FadeMask(float alpha);
    void CheckMainCameraCulling();
    Routine DeferCheckMainCameraCulling();

    Ref<RectTransform> m_WindowRoot;
    Ref<Image> m_BGMask; // A sibling of the windows.
    bool m_MaskEnabled = true;
    Tweening m_TweenBackground;

    Windows m_WindowsList; // The stack, from the bottom up.
    Windows m_TopList;     // Those that are always on top.
    KSObjectCoroutine m_DeferCheckCameraCulling{*this};
};

// The window "ScannerSummaryWindow": explains lures, revealing its items one after the other each time it opens.
#include "kit/audio/audio_manager.h"
#include "ui/windows/animated_window.h"

class KSUIScannerSummaryWindow final : public UIAnimatedWindow
{
public:
    static void Describe(auto& type)
    {
        UIAnimatedWindow::Describe(type);
        type.Field("Items", &KSUIScannerSummaryWindow::m_Items);
        type.Field("Silent", &KSUIScannerSummaryWindow::m_Silent);
        type.Field("Sound", &KSUIScannerSummaryWindow::m_Sound);
    }

    void OnEnable() override
    {
        for (const Ref<SceneObject>& item : m_Items)
            SetActive(item, false);
        StartTask(StartAnimation());
    }

private:
    Routine StartAnimation()
    {
        co_await Seconds(0.5);
        for (const Ref<SceneObject>& item : m_Items) {
            SetActive(item, true);
            if (std::ranges::find(m_Silent, item) == m_Silent.end()) {
                AudioManager::PlaySound(m_Sound);
                co_await Seconds(0.3);
            }
        }
    }

    std::vector<Ref<SceneObject>> m_Items;
    std::vector<Ref<SceneObject>> m_Silent; // The items that appear together with the next one.
    Asset<Sound> m_Sound;
};

REGISTER_COMPONENT(KSUIScannerSummaryWindow, "ScannerSummaryWindow");

// The mark beside the star chest that shows while it holds the fragments of a constellation.
#include "datacenters/activities.h"
#include "engine/core/clock.h"
#include "kit/localization.h"
#include "lobby/info_window.h"
#include "lobby/lobby.h"
#include "ui/widgets/activate.h"

// Polls the activity's dates every five seconds while its task runs, and switches the look through
// the inverted flag of a UIActivate. A click opens the generic info window at the mark, with a
// text chosen by the bool passed to the handler, not by the polled dates.
class UI3WinInZodiac final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Look", &UI3WinInZodiac::m_Activate);
        type.Method("ShowInfo", &UI3WinInZodiac::OnGUIShowInfo);
    }

    void OnEnable() override { StartTask(CoCheckStatus()); }

private:
    Routine CoCheckStatus()
    {
        using namespace KSChestExtendsActivityDataCenter;
        while (true) {
            // The flag is set before Execute, so that each pass runs with the current state.
            m_Activate->invert = !InDate(ThreeWinActivity, Time::UtcSeconds());
            m_Activate->Execute();
            co_await Seconds(5);
        }
    }

    void OnGUIShowInfo(bool inZodiac)
    {
        constexpr int TitleText = 1500800048, InZodiacText = 1500800049, UsualText = 1500800043;
        RectTransform& rect = *RectTransform::Of(Object());
        if (auto* const window = UIWindowManager::LoadWindow<UIGenericInfoWindow>("INFO_WINDOW"))
            window->Show(WLLocalization::Get(TitleText), WLLocalization::Get(inZodiac ? InZodiacText : UsualText),
                         static_cast<int>(4 * rect.Size().x), rect);
    }

    Ref<UIActivate> m_Activate;
};
REGISTER_COMPONENT(UI3WinInZodiac, "ThreeWinInZodiac");

// The town page's buttons for the login gifts and the fortune wheel.
#include "app/module_manager.h"
#include "lobby/lobby.h"
#include "net/client/account.h"
#include "net/client/login.h"
#include "net/client/record_watch.h"
#include "shop/rewards/login_reward_window.h"
#include "shop/rewards/reward_requests.h"

class UIRewardButtons final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("GiftMark", &UIRewardButtons::m_GiftMark);
        type.Method("ShowLoginRewards", &UIRewardButtons::ShowLoginRewards);
        type.Method("ShowFortuneWheel", &UIRewardButtons::ShowFortuneWheel);
    }

    void ShowLoginRewards()
    {
        if (!m_Showing)
            KESTOVA::Coroutines::CoroutineManager::Start(m_Showing, CoShowLoginRewards());
    }

    void ShowFortuneWheel() { LobbyRewards::ShowFortuneWheel(); }

    void OnUpdate() override
    {
        if (WLModuleManager::Instance && WLModuleManager::Instance->IsIn(WLModuleManager::LOBBY) && m_Records.Changed())
            SetActive(m_GiftMark, LoginRewardWindow::IsAnyGiftDue());
    }

private:
    static Routine CoShowLoginRewards()
    {
        co_await RequestAnswer(WLClient::GetPlayerUpdateInfo); // A new day may have begun.
        const UIGenericWindow* const window = UIWindowManager::Instance->TopWindow();
        if (window && window->style() != WindowStyles::SubMenu)
            co_return; // The player hasn't waited for it. It would end a search for a match that he has begun.
        if (LoginRewardWindow::IsAnyGiftDue())
            co_await LoginRewardWindow::ShowDueGifts();
        else
            co_await LoginRewardWindow::ShowCalendars();
    }

    Ref<SceneObject> m_GiftMark;
    RecordWatch m_Records;
    KSObjectCoroutine m_Showing{*this};
};
REGISTER_COMPONENT(UIRewardButtons, "RewardButtons");

#include "progression/campaign/lock_windows.h"

#include "app/tools/unlocks.h"
#include "datacenters/campaign.h"
#include "datacenters/game_config.h"
#include "datacenters/player_progress.h"
#include "kit/localization.h"
#include "lobby/lobby.h"
#include "map/map_links.h"
#include "progression/campaign/campaign_windows.h"
#include "ui/windows/animated_window.h"

using KSGameConfigDataCenter::GConfig;

// Template progression/campaign/lock.
class UILockWindow : public UIAnimatedWindow
{
public:
    static void Describe(auto& type)
    {
        UIAnimatedWindow::Describe(type);
        type.Field("Tip", &UILockWindow::m_Tip);
        type.Field("FillValue", &UILockWindow::m_FillValue);
        type.Field("Fill", &UILockWindow::m_Fill);
        type.Method("Confirm", &UILockWindow::Confirm);
    }

    void Confirm() // Its button. The cross and the back key only close it.
    {
        Close();
        if (m_LeadsToCampaign)
            ShowCampaignOrLockUI(0.5f);
    }

protected:
    void ShowProgress(int reached, int limit, int tipID)
    {
        m_Fill->AnchorMax({reached < limit ? static_cast<float>(reached) / static_cast<float>(limit) : 1, 1});
        SetText(m_FillValue, Format("{0}/{1}", reached, limit));
        SetText(m_Tip, Format(WLLocalization::Get(tipID), limit));
    }

    Ref<Label> m_Tip;
    bool m_LeadsToCampaign = false; // By its button.

private:
    Ref<Label> m_FillValue;
    Ref<RectTransform> m_Fill; // Fills its track from the left.
};

class KSUICampaignLock final : public UILockWindow
{
public:
    void OnAssignForeground() override
    {
        constexpr int TipText = 1701100;
        UILockWindow::OnAssignForeground();
        ShowProgress(KSGameTools::NumberOfAlienObtained(DataCenter::Account()), GConfig().CampaignLock(), TipText);
    }
};

class KSUIBranchLock final : public UILockWindow
{
public:
    void OnAssignForeground() override
    {
        constexpr int TipText = 1701103;
        UILockWindow::OnAssignForeground();
        ShowProgress(KSGameTools::NumberOfPasses(DataCenter::Account()), GConfig().BranchLock(), TipText);
        m_LeadsToCampaign = true;
    }
};

class KSUIPVPLock final : public UILockWindow
{
public:
    static void Describe(auto& type)
    {
        UILockWindow::Describe(type);
        type.Field("ButtonText", &KSUIPVPLock::m_ButtonText);
        type.Field("ProgressBar", &KSUIPVPLock::m_ProgressBar);
    }

    void OnAssignForeground() override
    {
        constexpr int TipText = 1701005, ToCampaignText = 1701008, CloseText = 1701010;
        UILockWindow::OnAssignForeground();
        const bool isLocked = !KSGameTools::IsUnlockPvp();
        m_LeadsToCampaign = isLocked && !KSGameTools::IsTutorialAfterFirstBattleLose();
        ShowProgress(KSGameTools::NumberOfPasses(DataCenter::Account()), GConfig().PvPLock(), TipText);
        SetActive(m_ProgressBar, isLocked);
        m_Tip->Object().Active(m_LeadsToCampaign);
        SetText(m_ButtonText, WLLocalization::Get(m_LeadsToCampaign ? ToCampaignText : CloseText));
    }

private:
    Ref<Label> m_ButtonText;
    Ref<SceneObject> m_ProgressBar;
};

REGISTER_COMPONENT(KSUICampaignLock, "CampaignLockWindow");
REGISTER_COMPONENT(KSUIBranchLock, "BranchLockWindow");
REGISTER_COMPONENT(KSUIPVPLock, "PVPLockWindow");

static Routine Do_ShowLock(std::string window, float delaySec)
{
    co_await Seconds(delaySec);
    co_await ShowWindow(window);
}

void ShowCampaignLockUI(float delaySec) { UILobby::Instance->PostWork(Do_ShowLock("CAMPAIGN_LOCK_UI", delaySec)); }

void ShowBranchLockUI(float delaySec) { UILobby::Instance->PostWork(Do_ShowLock("BRANCH_LOCK_UI", delaySec)); }

void ShowPvpLocked() { UILobby::Instance->PostWork(ShowWindow("PVP_LOCK_UI")); }

FILL_LINK(MapLinks::ShowBranchLockUI, ShowBranchLockUI);

// The last season's result, with its two rewards: a fixed chest and one to choose. The window has no close button until
// both are claimed, or the server refuses one.
#include "app/tools/models.h"
#include "app/tools/number_text.h"
#include "datacenters/arenas.h"
#include "datacenters/data_center.h"
#include "kit/localization.h"
#include "lobby/goods/goods_icon.h"
#include "lobby/lobby.h"
#include "lobby/lobby_popups.h"
#include "lobby/lobby_work.h"
#include "shop/rewards/reward_requests.h"
#include "ui/widgets/child_list.h"
#include "ui/windows/animated_window.h"

class UISeasonReward final : public UIAnimatedWindow
{
public:
    static void Describe(auto& type)
    {
        UIAnimatedWindow::Describe(type);
        type.Field("ArenaIcon", &UISeasonReward::m_ArenaIcon);
        type.Field("ArenaName", &UISeasonReward::m_ArenaName);
        type.Field("HighestTrophy", &UISeasonReward::m_HighestTrophy);
        type.Field("CurrentTrophy", &UISeasonReward::m_CurrentTrophy);
        type.Field("Chest", &UISeasonReward::m_ChestImg);
        type.Field("Fixed", &UISeasonReward::m_FixedBtn);
        type.Field("Choose", &UISeasonReward::m_ChooseBtn);
        type.Field("FixedComplete", &UISeasonReward::m_FixedComplete);
        type.Field("ChooseComplete", &UISeasonReward::m_ChooseComplete);
        type.Field("Choice", &UISeasonReward::m_Choice);
        type.Field("Choices", &UISeasonReward::m_ChoiceRoot);
        type.Field("Cell", &UISeasonReward::m_Cell);
        type.Method("OnGUIClickORC", &UISeasonReward::OnGUIClickORC);
        type.Method("OnGUIClickRace", &UISeasonReward::OnGUIClickRace);
    }

    static bool HasReward() { return !DataCenter::Account().SeasonReward().empty(); }
    static bool HasChooseReward() { return !DataCenter::Account().SeasonChooseReward().empty(); }

    void Show()
    {
        const CoreObjects::Account& account = DataCenter::Account();
        const int arena = KSArenaConfigDataCenter::GetArena(account.PreviousSeasonHighestTrophy());
        UIAnimatedWindow::Show();
        SetSprite(m_ArenaIcon, KSGameTools::Arena2Sprite(arena));
        SetText(m_ArenaName, WLLocalization::Get(KSArenaConfigDataCenter::GetNameID(arena).ID));
        SetText(m_HighestTrophy, KSGameTools::NumberText(account.PreviousSeasonHighestTrophy()));
        SetText(m_CurrentTrophy, KSGameTools::NumberText(account.PreviousSeasonTrophy()));
        if (HasReward())
            m_ChestImg->Show(account.SeasonReward().First());
        else if (const auto* const config = CoreObjects::ArenaConfig::OfArena(arena)) // Collected before a pause.
            m_ChestImg->Show(config->ChestID().First());
        OnEVTCheckClose();
    }

    // From the choice it leads to the rewards first.
    void GoBack() override
    {
        if (m_Choice->Active())
            SetActive(m_Choice, false);
        else
            UIAnimatedWindow::GoBack();
    }

    void OnGUIClickORC() { Claim(WLClient::ESeasonRewardType::Fixed, 0); }

    void OnGUIClickRace()
    {
        const CoreIDs chests = DataCenter::Account().SeasonChooseReward();
        SetActive(m_Choice, true);
        const auto cells = ShowChildren<UIGoodsIcon>(*m_ChoiceRoot, *m_Cell, chests.size());
        for (int i = 0; i < std::ssize(cells); ++i) {
            cells[i]->Show(chests[i]);
            Event<>& tap = cells[i]->Object().Get<Button>()->OnClick;
            tap.Remove(*this);
            tap.Add(*this, [this, i] { Claim(WLClient::ESeasonRewardType::Choose, i); });
        }
    }

private:
    void Claim(WLClient::ESeasonRewardType type, int index)
    {
        LobbyRewards::SeasonChooseReward(type, index, [self = Ref<UISeasonReward>(*this)](bool isClaimed) {
            if (self && isClaimed)
                self->OnEVTCheckClose();
            else if (self)
                SetActive(self->m_CloseButton, true); // A reward that can't be had doesn't hold the player up.
        });
    }

    void OnEVTCheckClose()
    {
        SetActive(m_CloseButton, !HasReward() && !HasChooseReward());
        m_FixedBtn->Interactable(HasReward());
        SetActive(m_FixedComplete, !HasReward());
        m_ChooseBtn->Interactable(HasChooseReward());
        SetActive(m_ChooseComplete, !HasChooseReward());
        SetActive(m_Choice, false);
    }

    Ref<Image> m_ArenaIcon;
    Ref<Label> m_ArenaName, m_HighestTrophy, m_CurrentTrophy;
    Ref<UIGoodsIcon> m_ChestImg;
    Ref<Button> m_FixedBtn, m_ChooseBtn;
    Ref<SceneObject> m_FixedComplete, m_ChooseComplete, m_Choice, m_ChoiceRoot;
    Asset<Template> m_Cell;
};
REGISTER_COMPONENT(UISeasonReward, "SeasonRewardWindow");

namespace {

Routine ShowAfterLesson()
{
    co_await Until([] {
        return !LobbyPopups::IsBeingTaught() && !LobbyPopups::IsRunning() && UIWindowManager::Instance->Count() == 0;
    });
    co_await ShowWindowUntilClosed<UISeasonReward>("SEASON_REWARD_WINDOW");
}

// Between two lines of a lesson it would confuse the player, so it waits for the end, without holding the lesson up.
Routine Do_ShowSeasonRewardWindow()
{
    if (!UISeasonReward::HasReward() && !UISeasonReward::HasChooseReward())
        co_return;
    if (LobbyPopups::IsBeingTaught())
        UILobby::Instance->StartTask(ShowAfterLesson());
    else
        co_await ShowWindowUntilClosed<UISeasonReward>("SEASON_REWARD_WINDOW");
}
ADD_LOBBY_POPUP(SeasonReward, Do_ShowSeasonRewardWindow);

} // namespace

// The win streak's chest: after login a window hands it out, or says that one more victory earns it.
#include "app/tools/models.h"
#include "datacenters/chests/chest_rules.h"
#include "datacenters/data_center.h"
#include "engine/services/stored_settings.h"
#include "engine/ui/image.h"
#include "kit/audio/audio_manager.h"
#include "kit/saved_keys.h"
#include "lobby/lobby_popups.h"
#include "lobby/lobby_work.h"
#include "shop/chests/chest_popups.h"
#include "shop/chests/chest_requests.h"
#include "ui/windows/animated_window.h"

// Needs a Button on the same object. Shows the streak chest's contents.
class UIStreakChestButton final : public Component
{
public:
    void OnCreate() override
    {
        Object().Get<Button>()->OnClick.Add(*this, [this] {
            if (const auto* const chest = ChestRules::StreakChestOf(DataCenter::Account()))
                PopupArenaChestInfo(*RectTransform::Of(Object()), *chest);
        });
    }
};
REGISTER_COMPONENT(UIStreakChestButton, "StreakChestButton");

class UIStreakChestWindow final : public UIAnimatedWindow
{
public:
    static void Describe(auto& type)
    {
        UIAnimatedWindow::Describe(type);
        type.Field("Tip", &UIStreakChestWindow::m_TipObject);
        type.Field("Reward", &UIStreakChestWindow::m_GetRewardObject);
        type.Field("Chest", &UIStreakChestWindow::m_ChestImage);
        type.Field("TipSound", &UIStreakChestWindow::m_TipChip);
        type.Field("RewardSound", &UIStreakChestWindow::m_RewardChip);
        type.Field("SoundDelay", &UIStreakChestWindow::m_DelayTime);
        type.Method("OnConfirmClicked", &UIStreakChestWindow::OnConfirmClicked);
    }

    void Show()
    {
        const bool isReward = DataCenter::Account().StreakChest() != 0;
        SetActive(m_TipObject, !isReward);
        SetActive(m_GetRewardObject, isReward);
        if (const auto* const chest = ChestRules::StreakChestOf(DataCenter::Account()))
            SetSprite(m_ChestImage, KSGameTools::Chest2Sprite(chest->Type()));
        if (!isReward)
            StoredSettings::SetInt(KSGlobalDefine::SAVEKEY_HAS_STREAK_TIP, 1);
        UIAnimatedWindow::Show();
        StartTask(CoPlaySound(isReward ? m_RewardChip : m_TipChip));
    }

    void OnConfirmClicked()
    {
        if (!m_Claim)
            KESTOVA::Coroutines::CoroutineManager::Start(m_Claim, DoOpenStreak());
    }

private:
    Routine CoPlaySound(Asset<Sound> sound)
    {
        co_await Seconds(m_DelayTime);
        AudioManager::PlaySound(sound);
    }

    Routine DoOpenStreak()
    {
        co_await LobbyChests::OpenStreakWinChest();
        Close();
    }

    Ref<SceneObject> m_TipObject, m_GetRewardObject;
    Ref<Image> m_ChestImage;
    Asset<Sound> m_TipChip, m_RewardChip;
    float m_DelayTime = 0.5f;
    KSObjectCoroutine m_Claim{*this}; // Keeps running when the reveal covers the window.
};
REGISTER_COMPONENT(UIStreakChestWindow, "StreakChestWindow");

static Routine Do_ShowStreakChestWindow()
{
    const CoreObjects::Account& account = DataCenter::Account();
    const bool isTipDue = account.Streak2Expire() > DataCenter::Outside.UtcSeconds() &&
                          !StoredSettings::Has(KSGlobalDefine::SAVEKEY_HAS_STREAK_TIP);
    if (account.StreakChest() != 0 || isTipDue)
        co_await ShowWindowUntilClosed<UIStreakChestWindow>("STREAKCHESTTIP_WINDOW");
}
ADD_LOBBY_POPUP(StreakChest, Do_ShowStreakChestWindow);

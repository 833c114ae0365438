// The lobby's home page, which overlays the map: the match buttons, the entry points to other features, and the
// avatar's warnings. It starts the map world with each lobby.
//
// A feature takes over its button in templates/lobby/town.yaml by binding OnClick to a component of its own.
#pragma once

#include "app/localized_text.h"
#include "engine/audio/sound.h"
#include "engine/ui/image.h"
#include "engine/ui/text/label.h"
#include "kit/coroutines.h"
#include "lobby/goods/guild_mark.h"
#include "net/client/record_watch.h"
#include "net/protocol/messages/matches.h"
#include "ui/paged_rect.h"

class UILureButton;

class UITownPage final : public IKSSingleton<UITownPage>, public IPagedHandler
{
public:
    static void Describe(auto& type)
    {
        type.Field("Background", &UITownPage::m_BG);
        type.Field("HideObjects", &UITownPage::m_HideObjects);
        type.Field("MatchButtonVFX", &UITownPage::m_MatchButtonVFX);
        type.Field("QAButton", &UITownPage::m_QAButton);
        type.Field("Arena", &UITownPage::m_Arena);
        type.Field("SeasonIcon", &UITownPage::m_SeasonIcon);
        type.Field("GuildMark", &UITownPage::m_GuildMark);
        type.Field("CoolDownRoot", &UITownPage::m_CoolDownRoot);
        type.Field("Cooldown", &UITownPage::m_Cooldown);
        type.Field("ChestImage", &UITownPage::m_ChestImage);
        type.Field("CampaignButton", &UITownPage::m_CampaignButton);
        type.Field("CampaignLockedButton", &UITownPage::m_CampaignLockedButton);
        type.Field("CampaignUnlockFill", &UITownPage::m_CampaignUnlockFill);
        type.Field("LureButton", &UITownPage::m_LureButton);
        type.Field("ScannerTip", &UITownPage::m_ScannerInventoryNewTip);
        type.Field("OverspeedWarning", &UITownPage::m_OverspeedWarning);
        type.Field("PassengerNotice", &UITownPage::m_PassengerNotice);
        type.Field("SearchNotice", &UITownPage::m_SearchNotice);
        type.Field("NoPositionNotice", &UITownPage::m_NoPositionNotice);
        type.Field("KeysHint", &UITownPage::m_KeysHint);
        type.Field("MapCredit", &UITownPage::m_MapCredit);
        type.Field("AlienShowUpSound", &UITownPage::m_AlienShowUpSound);
        type.Method("OnClick_MatchButton", &UITownPage::OnClick_MatchButton);
        type.Method("OnClick_Match2v2Button", &UITownPage::OnClick_Match2v2Button);
        type.Method("OnClick_ArenaInfoButton", &UITownPage::OnClick_ArenaInfoButton);
        type.Method("OnClick_QAButton", &UITownPage::OnClick_QAButton);
        type.Method("RetryLocationService", &UITownPage::RetryLocationService);
        type.Method("ShowBackpack", &UITownPage::ShowBackpack);
        type.Method("ShowPassengerNotice", &UITownPage::ShowPassengerNotice);
        type.Method("PlayArenaEffect", &UITownPage::PlayArenaEffect);
    }

    static bool IsCurrentPage();

    // Shows the account's state. Runs at the end of each lobby load.
    void Initial();

    // The match type that the Play button requests: new players are protected, unless they keep winning.
    static WLClient::MatchType MatchTypeToPlay();
    void OnClick_MatchButton();
    void OnClick_Match2v2Button();

    void HideObjects(bool hide); // While the map is zoomed in, or a window of the map is open.

    void SetCampaignButton(); // One of the three below, by the tutorial's progress.
    void SetCampaignButtonLocked();
    void SetCampaignButtonUnlocked();
    void HideCampaignButton();

    const Ref<UILureButton>& LureButton() const { return m_LureButton; }
    void SetScannerTip(); // Shown while the player owns a lure.

    // The win streak's chest, until the time in epoch seconds.
    void ShowCountdown(std::int64_t expireTime, int chestType);
    void ShowMatchVFX(bool show) { SetActive(m_MatchButtonVFX, show); }

    void ShowOverspeedWarning(bool show) { SetActive(m_OverspeedWarning, show); }
    void ShowPassengerNotice(bool show); // Once hidden, it isn't shown again in this run.
    void PlayAlienShowUpSound();         // At most once a second.
    void PlayArenaEffect();              // The emblem pops up.

    void OnLateUpdate() override;
    void OnPageEnter() override;
    void OnPageLeave() override;

private:
    void Init() override;
    void CountFirstSteps();
    void ShowPositionNotices();
    void ShowMapCredit();
    void SetAreanIcon();
    void FollowArena();
    void EnterSeason();
    void SetGuild();
    void StartLocationService();
    void RetryLocationService();
    void OnClick_ArenaInfoButton();
    void OnClick_QAButton();
    void ShowBackpack();
    Routine CoCountdown(std::int64_t expireTime);

    Ref<SceneObject> m_BG; // Covers the map while another page is current.
    std::vector<Ref<SceneObject>> m_HideObjects;
    Ref<SceneObject> m_MatchButtonVFX, m_QAButton;
    Ref<Image> m_Arena, m_SeasonIcon;
    Ref<UIGuildMark> m_GuildMark;
    Ref<SceneObject> m_CoolDownRoot;
    Ref<Label> m_Cooldown;
    Ref<Image> m_ChestImage;
    Ref<SceneObject> m_CampaignButton, m_CampaignLockedButton;
    Ref<Image> m_CampaignUnlockFill;
    Ref<UILureButton> m_LureButton;
    Ref<SceneObject> m_ScannerInventoryNewTip;
    Ref<SceneObject> m_OverspeedWarning, m_PassengerNotice, m_SearchNotice, m_NoPositionNotice, m_KeysHint;
    Ref<UILocalizationText> m_MapCredit; // Or that the streets are made up.
    Asset<Sound> m_AlienShowUpSound;

    double m_LastAlienShowUpSoundPlayedTime = 0;
    KSObjectCoroutine m_Countdown{*this};
    RecordWatch m_Records;
    CoreIDs m_Season; // Whose arena is shown.
    int m_ShownArena = 0;
};

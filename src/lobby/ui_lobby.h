// The lobby: where the player is between battles. Its pages stand side by side, below the strip with what the player
// owns.
//
// What the lobby does on the player's wish is work in its one slot, so that a second tap on a button does nothing:
//
//   void UILobby::UnlockChest(std::int64_t chest, WLClient::EChestUnlockMode mode)
//   {
//       DoWork(Do_UnlockChest(chest, mode));
//   }
//   Routine UILobby::Do_UnlockChest(std::int64_t chest, WLClient::EChestUnlockMode mode)
//   {
//       co_await Request(ClientErrors::UnlockChest, WLClient::UnlockChest, chest, mode); // see lobby_work.h
//       OnNetUnlockChest(chest, mode);
//   }
//
//   void UILobby::ShowArenaInfo(int arena) { DoWork(ShowWindow<UIArenaInfo>("ARENAINFO_WINDOW", arena)); }
#pragma once

#include "app/wl_module.h"
#include "coreobjects/records/player/guilds.h"
#include "engine/audio/sound.h"
#include "lobby/lobby_work.h"
#include "lobby/ui_user_panel.h"
#include "ui/paged_rect.h"

class UILobby final : public WLModule
{
public:
    static void Describe(auto& type)
    {
        type.Field("UserPanel", &UILobby::m_UserPanel);
        type.Field("Pages", &UILobby::m_TargetPagedRect);
        type.Field("HomePage", &UILobby::m_HomePage);
        type.Field("BusyIcon", &UILobby::m_LoadingIcon);
        type.Field("MainPanel", &UILobby::m_MainPanel);
        type.Field("ZoomInMask", &UILobby::m_ZoomInMask);
        type.Field("Music", &UILobby::m_BGMClip);
    }

    static inline Ref<UILobby> Instance; // None while another module is there.

    // Runs the work in the slot, or drops it when the slot is busy or the player is on the way into a battle.
    void DoWork(Routine work);
    // The same, but waits for the slot.
    void PostWork(Routine work);
    void StopWork() { m_WorkState.Reset(); }
    bool IsWorking() const { return m_WorkState.isInvoking(); }

    // Any component of a page stands for it.
    void GotoPage(const Component& ofPage);
    bool CheckIsInPage(const Ref<Component>& ofPage) const; // Not when there is none.
    bool IsAtHome() const { return CheckIsInPage(m_HomePage); }

    const Ref<UIUserPanel>& UserPanel() const { return m_UserPanel; }
    const Ref<PagedRect>& PageManager() const { return m_TargetPagedRect; }

    // Has the server send what has changed of the player. The callback comes after a refusal, too.
    void GetPlayerUpdateInfo(std::function<void()> onFinished = nullptr);
    void RefreshUserInfo(bool initial) { m_UserPanel->ResetContent(initial); }

    // Each call that shows the busy icon needs one that hides it.
    void SetLoadingIcon(bool show);

    // For the map: an invisible cover that takes all taps, and the strip with the page bar.
    void EnableZoonInMask(bool enable) { SetActive(m_ZoomInMask, enable); }
    void ShowMainPanel(bool show);

    void PlayBGM();

    // What the lobby's work has brought about. An event is one line here.
    Event<const CoreObjects::Guild&> OnNetJoinGuild;
    Event<std::int64_t> OnNetGuildDrop; // The account that has left.

    Routine OnLoad() override;
    Routine OnUnload() override;
    void OnLoaded() override;
    void OnCreate() override;
    void OnUpdate() override;
    void OnDestroy() override;

private:
    static Routine Initial();
    Routine Do_PostWork(Routine work);
    Routine Do_GetPlayerUpdateInfo(std::function<void()> onFinished);
    Routine Do_StopLoadingIcon();
    void OnBackKey();

    Ref<UIUserPanel> m_UserPanel;
    Ref<PagedRect> m_TargetPagedRect;
    Ref<RectTransform> m_HomePage; // The back key leads there.
    Ref<SceneObject> m_LoadingIcon, m_ZoomInMask;
    Ref<Group> m_MainPanel;
    Asset<Sound> m_BGMClip;
    KSObjectCoroutine m_WorkState{*this}; // The slot.
    KSObjectCoroutine m_StopLoadingIcon{*this};
    int m_LoadingIconCount = 0;
};

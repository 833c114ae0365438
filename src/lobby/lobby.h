// The lobby: the main menu between battles. Its pages lie side by side, below the resource strip.
//
// Player actions run as coroutines in the lobby's single slot, so that a double tap on a button is ignored. What nobody
// would tap again goes there by PostWork():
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

#include "app/module.h"
#include "coreobjects/records/player/guilds.h"
#include "engine/audio/sound.h"
#include "lobby/lobby_work.h"
#include "lobby/user_panel.h"
#include "ui/paged_rect.h"

// On the lobby's object, if it is the lobby of a training: it leads the player, instead of the start-up popups.
struct ILobbyTrainer
{
    virtual ~ILobbyTrainer() = default;
    virtual void Initial() = 0;
};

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

    static inline Ref<UILobby> Instance; // Null while another module is loaded.

    bool IsTraining() const { return Object().Get<ILobbyTrainer>() != nullptr; }

    // For taps: drops the work when the slot is busy or a battle is loading, since the player can tap again. Where a
    // guide has blocked the screen, he can't, so it waits.
    void DoWork(Routine work);
    // For what the game starts by itself, or what the player has confirmed: waits for the slot.
    void PostWork(Routine work);
    void CloseSlot(); // For a battle that begins: ends the work, and what waits would only flash up.
    bool IsWorking() const { return m_WorkState.isInvoking(); }
    int CurrentWork() const { return IsWorking() ? m_WorkNumber : 0; } // Each has its own number; 0: none.

    // A page is identified by any of its components.
    void GotoPage(const Component& ofPage);
    bool CheckIsInPage(const Ref<Component>& ofPage) const; // False for a null page.
    bool IsAtHome() const { return CheckIsInPage(m_HomePage); }

    const Ref<UIUserPanel>& UserPanel() const { return m_UserPanel; }
    const Ref<PagedRect>& PageManager() const { return m_TargetPagedRect; }

    // Fetches the changes of the player's records. The callback also runs after a refusal.
    void GetPlayerUpdateInfo(std::function<void()> onFinished = nullptr);
    void GetServerTimestamp(); // Updates WLClient::ServerTimestamp().

    // Reference-counted: each show needs a matching hide.
    void SetLoadingIcon(bool show);

    // For the map: an invisible overlay that blocks all taps, and the strip with the page bar.
    void EnableZoonInMask(bool enable) { SetActive(m_ZoomInMask, enable); }
    void ShowMainPanel(bool show);

    void PlayBGM();

    // Follows the pending in-app link, and each later one as it arrives.
    void RegisterDeepLink();
    void UnregisterDeepLink();

    // Events raised by the lobby's requests. Add one line per event.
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
    bool IsSlotFree() const;
    void BeginWork(Routine work);
    Routine Do_PostWork(Routine work);
    Routine Do_GetPlayerUpdateInfo(std::function<void()> onFinished);
    Routine Do_StopLoadingIcon();
    void OnBackKey();

    Ref<UIUserPanel> m_UserPanel;
    Ref<PagedRect> m_TargetPagedRect;
    Ref<RectTransform> m_HomePage; // The back key returns to it.
    Ref<SceneObject> m_LoadingIcon, m_ZoomInMask;
    Ref<Group> m_MainPanel;
    Asset<Sound> m_BGMClip;
    KSObjectCoroutine m_WorkState{*this}; // The slot.
    int m_WorkNumber = 0;
    KSObjectCoroutine m_StopLoadingIcon{*this};
    int m_LoadingIconCount = 0;
};

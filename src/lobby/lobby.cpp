#include "lobby/lobby.h"

#include "app/analytics/analytics.h"
#include "app/analytics/attribution.h"
#include "app/quit_question.h"
#include "app/web/deep_link.h"
#include "engine/core/input.h"
#include "kit/audio/audio_manager.h"
#include "kit/data_cache.h"
#include "lobby/avatar_choices.h"
#include "lobby/chest_reveal.h"
#include "lobby/goods/new_items.h"
#include "lobby/goods/shop_requests.h"
#include "lobby/lobby_popups.h"
#include "net/client/account_cache.h"
#include "net/client/all_requests.h"
#include "ui/scene_guide.h"
#include "ui/town_culling.h"
#include "ui/windows/message_box.h"
#include "ui/windows/text_tooltip.h"

using KESTOVA::Coroutines::CoroutineManager;
using WLClient::ConnectionStatus;

REGISTER_COMPONENT(UILobby, "Lobby");

// The module

void UILobby::OnCreate()
{
    Instance = *this;
    OnNetJoinGuild.Add(*this, [this](const CoreObjects::Guild& guild) { m_UserPanel->SetGuildName(guild.Name()); });
    OnNetGuildDrop.Add(*this, [this](std::int64_t account) {
        if (account == WLClient::AccountSerial())
            m_UserPanel->SetGuildName({});
    });
    WLDeepLink::AddPage("page-town", *this, [this] { GotoPage(*m_HomePage); });
    m_TargetPagedRect->onPageChanged.Add(
        *this, [this](int) { KSDeltaDNAHelper::Log_screenChange(m_TargetPagedRect->currentPage()->Object().Name()); });
    ChestReveal::ListenIn(*this);
    // An account that was moved to this device may arrive at any time.
    KSDataCache::OnClear.Add(*this, [] { WLModuleManager::Instance->LoadModule(WLModuleManager::INITIAL); });
}

Routine UILobby::OnLoad()
{
    co_await Initial();
    KSNewType::Start(*WLModuleManager::Instance);
    LobbyShop::OnShopLists();
    KSSimpleAvatar::FixWeapon();
    m_UserPanel->ResetContent(true);
    PlayBGM();
}

// The device's clock may be set while the game runs, or the machine may have slept.
static Routine WatchClock()
{
    constexpr double Jump = 2; // More than the rounding.
    const auto offset = [] { return static_cast<double>(Time::UtcSeconds()) - Time::Real(); };
    for (double before = offset();;) {
        co_await RealSeconds(1);
        if (std::abs(offset() - std::exchange(before, offset())) > Jump)
            UILobby::Instance->GetServerTimestamp();
    }
}

void UILobby::OnLoaded()
{
    StartTask(WatchClock());
    KSTownCullingByPagedRect::SetMainCameraCullingMask(true);
    WLModuleManager::Instance->ResetTargetFrameRate();
    if (ILobbyTrainer* const trainer = Object().Get<ILobbyTrainer>())
        return trainer->Initial();
    StartTask(LobbyPopups::ShowAll());
    KSAppsFlyer::TryLogTutorialComplete();
}

Routine UILobby::OnUnload()
{
    StopTasks(); // Those that wait for the slot, too.
    m_WorkState.Reset();
    UIGuide::StopCurrent();
    co_return;
}

void UILobby::OnDestroy()
{
    KSGameTools::AccountCache(false);
    if (Instance == this)
        Instance = nullptr;
}

// As if it had never stopped: the player returns so often that he would only hear the first bars.
void UILobby::PlayBGM() { AudioManager::PlayBGM(m_BGMClip, Time::Real()); }

// It stays active, so that its counters and tasks keep running.
void UILobby::ShowMainPanel(bool show)
{
    Tween(m_MainPanel).To("Group.Alpha", show ? 1.0f : 0.0f, 0.3f).Unscaled();
    if (m_MainPanel)
        m_MainPanel->Hits(show);
}

// The slot

bool UILobby::IsSlotFree() const { return !m_WorkState && WLClient::CurrentServer() != ConnectionStatus::BATTLE; }

void UILobby::BeginWork(Routine work)
{
    ++m_WorkNumber;
    CoroutineManager::Start(m_WorkState, std::move(work));
}

void UILobby::DoWork(Routine work)
{
    if (IsSlotFree())
        BeginWork(std::move(work));
    else if (UIGuide::IsBlocking())
        PostWork(std::move(work));
}

void UILobby::PostWork(Routine work) { StartTask(Do_PostWork(std::move(work))); }

Routine UILobby::Do_PostWork(Routine work)
{
    co_await Until([this] { return IsSlotFree(); });
    BeginWork(std::move(work));
}

static Routine KeepSlot()
{
    co_await Until([] { return false; });
}

void UILobby::CloseSlot() { CoroutineManager::Start(m_WorkState, KeepSlot()); }

void UILobby::GetPlayerUpdateInfo(std::function<void()> onFinished)
{
    PostWork(Do_GetPlayerUpdateInfo(std::move(onFinished)));
}

Routine UILobby::Do_GetPlayerUpdateInfo(std::function<void()> onFinished)
{
    const auto update = co_await RequestAnswer(WLClient::GetPlayerUpdateInfo);
    if (update.isError())
        ShowRequestError(ClientErrors::GetPlayerUpdateInfo);
    if (onFinished)
        onFinished();
}

static Routine Do_GetServerTimestamp()
{
    co_await Request(ClientErrors::GetServerTimestamp, WLClient::GetServerTimestamp);
}

void UILobby::GetServerTimestamp() { PostWork(Do_GetServerTimestamp()); }

// In-app links

void UILobby::RegisterDeepLink()
{
    WLDeepLink::linkBehaviour().Subscribe(*this, [](const WLDeepLinkData&) { WLDeepLink::Execute(); });
}

void UILobby::UnregisterDeepLink() { WLDeepLink::linkBehaviour().Unsubscribe(*this); }

// The busy icon

void UILobby::SetLoadingIcon(bool show)
{
    m_LoadingIconCount = std::max(0, m_LoadingIconCount + (show ? 1 : -1));
    if (m_LoadingIconCount == 0) {
        CoroutineManager::Start(m_StopLoadingIcon, Do_StopLoadingIcon());
    } else {
        m_StopLoadingIcon.Reset();
        SetActive(m_LoadingIcon, true);
    }
}

// Delayed, so that it doesn't flicker between two requests.
Routine UILobby::Do_StopLoadingIcon()
{
    co_await Seconds(1);
    SetActive(m_LoadingIcon, false);
}

// Pages and the back key

void UILobby::GotoPage(const Component& ofPage) { m_TargetPagedRect->currentPage(*RectTransform::Of(ofPage.Object())); }

bool UILobby::CheckIsInPage(const Ref<Component>& ofPage) const
{
    return ofPage && m_TargetPagedRect->currentPage() == RectTransform::Of(ofPage->Object());
}

void UILobby::OnUpdate()
{
    for (const KeyInput& key : World::Current().Get<Input>().Keys())
        if (key.What == KeyInput::Key::Back && !UIGuide::IsLeading())
            OnBackKey();
}

void UILobby::OnBackKey()
{
    for (UIMessagePopupWindow* const tooltip :
         UIWindowManager::Instance->Object().GetInChildren<UIMessagePopupWindow>())
        if (tooltip->isShown())
            return tooltip->Close();
    if (UIMessage::Instance->isShown())
        UIMessage::Instance->Dismiss();
    else if (World::Current().Get<Input>().Keyboard)
        return; // It only ends the typing in a field.
    else if (UIGenericWindow* const window = UIWindowManager::Instance->TopWindow()) {
        if (window->style() != WindowStyles::Master)
            window->GoBack();
    } else if (!CheckIsInPage(m_HomePage))
        GotoPage(*m_HomePage);
    else if (m_MainPanel->Hits()) // Otherwise the map's camera is on its way to something.
        DoWork(QuitQuestion::Ask());
}

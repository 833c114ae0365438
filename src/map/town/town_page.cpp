#include "map/town/town_page.h"

#include "app/analytics/attribution.h"
#include "app/location_permission.h"
#include "app/tools/models.h"
#include "app/tools/number_text.h"
#include "coreobjects/records/player/guilds.h"
#include "datacenters/arenas.h"
#include "datacenters/chests/chest_rules.h"
#include "datacenters/game_config.h"
#include "datacenters/player_progress.h"
#include "engine/animation/tween.h"
#include "engine/services/stored_settings.h"
#include "engine/ui/pointers.h"
#include "kit/audio/audio_manager.h"
#include "kit/event_bus.h"
#include "kit/saved_keys.h"
#include "lobby/goods/goods_windows.h"
#include "lobby/lobby.h"
#include "lobby/lobby_links.h"
#include "lobby/lobby_popups.h"
#include "map/location/gps_interface.h"
#include "map/lures/lure_button.h"
#include "map/map_access.h"
#include "map/map_hints.h"
#include "map/map_world.h"
#include "map/tiles/tile_streaming.h"
#include "ui/scene_guide.h"
#include "ui/windows/window_manager.h"

using KSGameConfigDataCenter::GConfig;
using WLClient::MatchType;

REGISTER_COMPONENT(UITownPage, "TownPage");

static constexpr std::string_view KeysKnownKey = "MapKeysKnown";

bool UITownPage::IsCurrentPage() { return UILobby::Instance && UILobby::Instance->CheckIsInPage(Instance); }

void UITownPage::Init()
{
    if (!WLModuleManager::Instance) // The page is only being previewed, without a running game.
        return;
    KSGameWorld::CreateIfMissing();
    StartLocationService(); // The tiles load behind the loading screen.
    CountFirstSteps();
    if (WLModuleManager::Settings().EnableMapDebugButton && m_QAButton) {
        Log::Info("Enable transparent QA Button.");
        SetActive(m_QAButton, true);
    }
    WLModuleManager::Instance->InvokeOnLoaded([] {
        Instance->Initial();
        KSGameWorld::Instance->StartWorld();
    });
}

// Then the player knows the keys.
void UITownPage::CountFirstSteps()
{
    constexpr int FirstSteps = 5;
    GpsInterface& gps = KSMapsExt::GpsInterface();
    gps.OnMove.Add(*this, [&gps, steps = 0](LatLng) mutable {
        if (!gps.SimulatingGps() || ++steps != FirstSteps)
            return;
        StoredSettings::SetBool(KeysKnownKey, true);
        StoredSettings::Save();
    });
}

void UITownPage::ShowPositionNotices()
{
    const GpsInterface& gps = KSMapsExt::GpsInterface();
    SetActive(m_KeysHint, gps.SimulatingGps() && !UIGuide::IsLeading() && !StoredSettings::Has(KeysKnownKey));
    if (gps.Status() != GpsInterface::ServiceStatus::Inactive)
        SetActive(m_NoPositionNotice, false);
    SetActive(m_SearchNotice, gps.IsSearching() && !m_NoPositionNotice->Active());
}

void UITownPage::StartLocationService()
{
    KSMapsExt::GpsInterface().StartLocationService(
        [notice = m_NoPositionNotice](const std::string&) { SetActive(notice, true); });
}

void UITownPage::RetryLocationService()
{
    Program::CheckAndRequestPermission();
    StartLocationService();
}

void UITownPage::Initial()
{
    SetAreanIcon();
    SetGuild();
    SetCampaignButton();
    SetScannerTip();
    m_LureButton->Refresh();
}

// Chests and purchases bring lures and new aliens, and others can change the guild.
void UITownPage::OnLateUpdate()
{
    if (!KSGameWorld::Instance || !KSGameWorld::Instance->IsStarted())
        return;
    ShowMapCredit();
    ShowPositionNotices();
    if (!m_Records.Changed())
        return;
    if (m_Season != DataCenter::Account().CurrentSeason())
        EnterSeason();
    else if (m_ShownArena != KSArenaConfigDataCenter::GetArena(DataCenter::Account().Trophy()))
        FollowArena();
    SetGuild();
    SetScannerTip();
    if (m_CampaignLockedButton->Active())
        SetCampaignButtonLocked();
}

void UITownPage::ShowMapCredit()
{
    constexpr int LoadingText = 1091010, CreditText = 1600007000, GeneratedText = 1600007020,
                  PartlyGeneratedText = 1600007022;
    const auto generated = KSMapsExt::DynamicMapsService().GeneratedAt(KSMapsExt::GetLatLng());
    const int text = !generated              ? LoadingText
                     : generated->empty()    ? CreditText
                     : generated == "partly" ? PartlyGeneratedText
                                             : GeneratedText;
    if (m_MapCredit && m_MapCredit->StringID() != text)
        m_MapCredit->StringID(text);
}

void UITownPage::OnPageEnter()
{
    SetActive(m_BG, false);
    World::Current().Get<Pointers>().MultiTouch(true);
    KSEventManager::SendEvent(EGameEvent::ENTER_MAP);
}

void UITownPage::OnPageLeave()
{
    SetActive(m_BG, true);
    World::Current().Get<Pointers>().MultiTouch(false);
}

void UITownPage::HideObjects(bool hide)
{
    for (const Ref<SceneObject>& object : m_HideObjects)
        SetActive(object, !hide);
}

// Buttons

MatchType UITownPage::MatchTypeToPlay()
{
    return KSGameTools::PlaysProtectedMatches(DataCenter::Account()) ? MatchType::ProtectedNormalGame
                                                                     : MatchType::NormalGame;
}

void UITownPage::OnClick_MatchButton()
{
    KSAppsFlyer::Log("Click Play Game");
    KSAppsFlyer::TryLogClickPlayFirstGame();
    LobbyLinks::Match(MatchTypeToPlay());
}

void UITownPage::OnClick_Match2v2Button()
{
    constexpr int NeedsTrophiesText = 1500100015;
    if (const int needed = GConfig().Enable2V2(); DataCenter::Account().Trophy() < needed)
        return UIMessage::Instance->PopHint(
            Format(WLLocalization::Get(NeedsTrophiesText), KSGameTools::NumberText(needed)), 2);
    KSAppsFlyer::Log("Click Play Game 2v2");
    LobbyLinks::Match(MatchType::NormalGame2v2);
}

void UITownPage::OnClick_ArenaInfoButton() { LobbyLinks::ShowArenaInfo(); }
void UITownPage::OnClick_QAButton() { UILobby::Instance->PostWork(ShowWindow("DEBUG_UI")); }
void UITownPage::ShowBackpack() { ShowItemBackpackWindow(); }

// Account state

void UITownPage::SetAreanIcon()
{
    using namespace KSArenaConfigDataCenter;
    const CoreObjects::Account& account = DataCenter::Account();
    m_Season = account.CurrentSeason();
    const int arena = m_ShownArena = GetArena(account.Trophy());
    const bool hasSeasons = GetResetTrophy(account.Trophy()) != -1;
    SetSprite(m_Arena, KSGameTools::Arena2Sprite(hasSeasons ? GetHighestArena() : arena));
    SetSprite(m_SeasonIcon, KSGameTools::Arena2Sprite(arena));
    SetActive(m_SeasonIcon, hasSeasons && !account.CurrentSeason().empty());

    const std::int64_t arenaBefore = StoredSettings::Int(KSGlobalDefine::SAVEKEY_LASTARENA);
    // After a battle that has changed it, the guide presents it.
    SetActive(m_Arena, arenaBefore == 0 || arenaBefore == arena);
}

// It has changed while the player is in the lobby, by a rival who has challenged his deck or by the season's end.
void UITownPage::FollowArena()
{
    StoredSettings::Delete(KSGlobalDefine::SAVEKEY_LASTARENA); // Not by a battle, which the guide would present.
    SetAreanIcon();
}

static Routine ShowSeasonReward()
{
    co_await Until([] { return !LobbyPopups::IsRunning() && UIWindowManager::Instance->Count() == 0; });
    co_await LobbyPopups::Show(LobbyPopup::SeasonReward);
}

// A season has ended while the player is in the lobby, and trophies with it. Its reward tells how it went.
void UITownPage::EnterSeason()
{
    FollowArena();
    UILobby::Instance->StartTask(ShowSeasonReward());
}

void UITownPage::SetGuild()
{
    const auto* const guild = ResolveID<CoreObjects::Guild>(DataCenter::Account().BelongGuild().First());
    ShowGuildMark(m_GuildMark, guild ? guild->IconBackground() : "", guild ? guild->Icon() : "");
}

void UITownPage::PlayArenaEffect()
{
    SetActive(m_Arena, true);
    m_Arena->Object().Scale(Vec3(0.01f));
    Tween(m_Arena).Scale(1, 0.5f, Ease::OutBack);
}

void UITownPage::SetCampaignButton()
{
    constexpr int FirstStepWithCampaign = 150;
    if (DataCenter::Account().Tutorial_Steps() < FirstStepWithCampaign)
        HideCampaignButton();
    else if (KSGameTools::IsUnlockCampaign(DataCenter::Account()))
        SetCampaignButtonUnlocked();
    else
        SetCampaignButtonLocked();
}

void UITownPage::SetCampaignButtonLocked()
{
    HideCampaignButton();
    SetActive(m_CampaignLockedButton, true);
    const auto obtained = static_cast<float>(KSGameTools::NumberOfAlienObtained(DataCenter::Account()));
    m_CampaignUnlockFill->Amount(obtained / static_cast<float>(std::max(GConfig().CampaignLock(), 1)));
}

void UITownPage::SetCampaignButtonUnlocked()
{
    HideCampaignButton();
    SetActive(m_CampaignButton, true);
}

void UITownPage::HideCampaignButton()
{
    SetActive(m_CampaignButton, false);
    SetActive(m_CampaignLockedButton, false);
}

void UITownPage::SetScannerTip()
{
    SetActive(m_ScannerInventoryNewTip, KSGameTools::NumberOfScannerObtained(DataCenter::Account()) > 0);
}

static Routine ShowStreakCountdown()
{
    const CoreObjects::Account& account = DataCenter::Account();
    if (!UITownPage::Instance || account.StreakChest() != 0 || account.Streak2Expire() <= Time::UtcSeconds())
        co_return;
    if (const auto* const chest = ChestRules::StreakChestOf(account))
        UITownPage::Instance->ShowCountdown(account.Streak2Expire(), chest->Type());
    UITownPage::Instance->ShowMatchVFX(true);
}
ADD_LOBBY_POPUP(StreakCountdown, ShowStreakCountdown);

void UITownPage::ShowCountdown(std::int64_t expireTime, int chestType)
{
    m_ChestImage->OverrideSprite(KSGameTools::Chest2Sprite(chestType));
    KESTOVA::Coroutines::CoroutineManager::Start(m_Countdown, CoCountdown(expireTime));
}

Routine UITownPage::CoCountdown(std::int64_t expireTime)
{
    constexpr int MinutesAndSecondsText = 1500800044;
    SetActive(m_CoolDownRoot, true);
    for (std::int64_t left; (left = expireTime - Time::UtcSeconds()) > 0;) {
        SetText(m_Cooldown, Format(WLLocalization::Get(MinutesAndSecondsText), left / 60 % 60, left % 60));
        co_await Seconds(1);
    }
    SetActive(m_CoolDownRoot, false);
    ShowMatchVFX(false);
}

// For the map

void UITownPage::ShowPassengerNotice(bool show)
{
    SetActive(m_PassengerNotice, show);
    if (!show && KSGameWorld::Instance)
        KSGameWorld::Instance->Avatar().EverConfirmPassengerNotice = true;
}

void UITownPage::PlayAlienShowUpSound()
{
    if (Time::Real() - m_LastAlienShowUpSoundPlayedTime <= 1)
        return;
    m_LastAlienShowUpSoundPlayedTime = Time::Real();
    AudioManager::PlaySound(m_AlienShowUpSound);
}

/*
 * Draws the strip from the account's records. OnLateUpdate notices changes and calls ResetContent,
 * which redraws at once or, while a window covers the strip, shows only the losses and leaves the
 * rest to CoRedrawWhenVisible. Redraw sets the texts and lets the numbers count to what is owned.
 * OnDestroy stores the owned values in the cache, and the initial Redraw of the next lobby takes
 * them as its starting point. Action points run apart from this, in CoTick.
 */
#include "lobby/user_panel.h"

#include "app/content/cast.h"
#include "app/content/sprite_manager.h"
#include "app/tools/number_text.h"
#include "base/format.h"
#include "coreobjects/records/cards.h"
#include "datacenters/action_points.h"
#include "datacenters/game_config.h"
#include "datacenters/items.h"
#include "datacenters/player_progress.h"
#include "kit/data_cache.h"
#include "kit/localization.h"
#include "kit/saved_keys.h"
#include "lobby/chest_reveal.h"
#include "lobby/lobby_links.h"
#include "lobby/settings/account_requests.h"
#include "net/client/session.h"
#include "ui/windows/window_manager.h"

using CoreObjects::CardEvolution;
using CoreObjects::Guild;
using KESTOVA::Coroutines::CoroutineManager;
using KSGameConfigDataCenter::GConfig;
using KSItemDataCenter::HoldItemsCounter;

REGISTER_COMPONENT(UIUserPanel, "UserPanel");

namespace {

constexpr int NoGuildText = 1500440005;

// Dialogs leave the strip visible, so it also counts up what they pay. A reveal shows the gains first.
bool IsCovered()
{
    if (ChestReveal::IsPending())
        return true;
    const auto covers = [](const UIGenericWindow* window) {
        return window && (window->style() == WindowStyles::FullScreen || window->style() == WindowStyles::Master);
    };
    const Ref<UIWindowManager> windows = UIWindowManager::Instance;
    // The bottom window is checked too, since a dialog on top may lie over a full-screen window.
    return windows && (covers(windows->TopWindow()) || covers(windows->BottomWindow()));
}

} // namespace

UIUserPanel::LastState UIUserPanel::Owned()
{
    const CoreObjects::Account& account = DataCenter::Account();
    // Filled by position, so the order must match the fields of LastState.
    return {account.SerialNumber(), account.Trophy(), account.Gold(), account.Diamond(),
            HoldItemsCounter().GetHoldItemsNumber(account)};
}

void UIUserPanel::OnEnable() { StartTask(CoTick()); }

void UIUserPanel::OnLateUpdate()
{
    // Until the first ResetContent the numbers have no starting values, so changes are not
    // followed before it.
    if (m_IsFollowing && m_Records.Changed() && DataCenter::Outside.Account())
        ResetContent(false);
}

void UIUserPanel::OnDestroy()
{
    // Owned() reads the account, so nothing is saved once there is none.
    if (DataCenter::Outside.Account())
        KSDataCache::WriteCache(KSGlobalDefine::SAVEKEY_LASTUSERPANELSTATE, Owned());
}

void UIUserPanel::ResetContent(bool initial)
{
    m_IsFollowing = true;
    if (initial || !IsCovered())
        return Redraw(initial);
    // Takes the smaller of owned and shown for each number. With 500 trophies shown and 480 owned,
    // 480 appears now; with 200 gold shown and 350 owned, 200 stays until the strip is visible.
    LastState lower = Owned();
    lower.Trophy = std::min(lower.Trophy, m_Trophy->Shown());
    lower.StarSands = std::min(lower.StarSands, m_StarSand->Shown());
    lower.StarGems = std::min(lower.StarGems, m_StarStone->Shown());
    CountResources(lower, 0);
    // One waiting routine is enough: Redraw reads the records when it runs, so it includes changes
    // that came meanwhile.
    if (!m_ResetState)
        CoroutineManager::Start(m_ResetState, CoRedrawWhenVisible());
}

void UIUserPanel::UpdateFace(std::int64_t unitID)
{
    // A face chosen by unitID lasts until the next Redraw, which calls this with 0.
    SetSprite(m_FaceImg,
              Cast::Face(unitID != 0 ? unitID : KSGameTools::GetUnitIDByGender(DataCenter::Account().Gender())));
}

Routine UIUserPanel::CoRedrawWhenVisible()
{
    co_await Until([] { return !IsCovered(); });
    Redraw(false);
}

void UIUserPanel::Redraw(bool initial)
{
    const CoreObjects::Account& account = DataCenter::Account();
    SetText(m_LevelText, account.Level());
    SetText(m_NameText, account.PlayerName());
    UpdateFace();
    const auto guilds = account.BelongGuild();
    const Guild* guild = guilds.empty() ? nullptr : CoreObjectManager::Instance().getCoreObject<Guild>(guilds[0]);
    SetGuildName(guild ? guild->Name() : "");
    ShowExperience();

    const LastState owned = Owned();
    float delay = 0.5f;
    if (initial) {
        // Popped, so that the saved values serve one start only. Those of another account are
        // ignored; the numbers then start at what is owned and nothing counts up.
        const auto before = KSDataCache::TryPopCache<LastState>(KSGlobalDefine::SAVEKEY_LASTUSERPANELSTATE);
        const LastState shown = before && before->Account == owned.Account ? *before : owned;
        m_Trophy->Show(shown.Trophy);
        m_StarSand->Show(shown.StarSands);
        m_StarStone->Show(shown.StarGems);
        // Must precede ShowGainedItems, which would otherwise take all items held for new ones.
        m_LastEvoMatCount = shown.EvoMat;
        delay = 1;
    }
    ShowGainedItems();
    CountResources(owned, delay);
    // An initial redraw leaves the flag set, so the effect comes with the next ordinary one.
    if (!initial && std::exchange(m_IsSupplyPending, false))
        PlaySupply();
}

void UIUserPanel::CountResources(const LastState& to, float delay)
{
    m_Trophy->CountTo(to.Trophy, delay);
    // The events depend on what CountTo returns, and trophies have none.
    if (m_StarSand->CountTo(to.StarSands, delay))
        OnEVTCoinChanged();
    if (m_StarStone->CountTo(to.StarGems, delay))
        OnEVTStoneChanged();
}

void UIUserPanel::ShowExperience()
{
    const CoreObjects::Account& account = DataCenter::Account();
    // Level 1 maps to MinEvolutionID itself, level 5 to the ID four above it.
    const auto* step = CardEvolution::Resolve(GConfig().MinEvolutionID() + account.Level() - 1);
    const int needed = step ? step->Number() : 0; // 0: there is no higher level.
    SetText(m_ExpText, needed > 0 ? KSGameTools::ProgressText(account.Exp(), needed) : "");
    // 30 of 120 points fill a quarter. Without a higher level the bar is full, which also avoids
    // dividing by 0.
    const float done = needed > 0 ? static_cast<float>(account.Exp()) / static_cast<float>(needed) : 1;
    Tween(m_ExpFill).To("Rect.anchorMax.x", std::clamp(done, 0.0f, 1.0f), 0.5f);
}

void UIUserPanel::ShowGainedItems()
{
    // The counter outlives the lobby, so it also knows what a battle or a capture has brought.
    std::vector<std::int64_t> gained;
    const int held =
        WLClient::Session::Current().Get<HoldItemsCounter>().GetHoldItemsNumber(DataCenter::Account(), &gained);
    // The new count is stored even after a loss, so that later gains are measured from it. From 5
    // to 8 gives 3 and plays the effect; from 8 to 6 gives -2 and returns.
    const int more = held - std::exchange(m_LastEvoMatCount, held);
    if (more <= 0 || gained.empty())
        return;
    m_EvoMatNumDiff = more;
    // Only the first gained item lends its icon, while the number covers all of them.
    PlayEvoMat(gained.front());
}

void UIUserPanel::PlayEvoMat(std::int64_t materialItemId)
{
    CoroutineManager::Start(m_EvoMatCoroutine, CoPlayEvoMat(materialItemId));
}

Routine UIUserPanel::CoPlayEvoMat(std::int64_t materialItemId)
{
    co_await Seconds(1);
    const CoreObjects::Item* const item = CoreObjects::Item::Resolve(materialItemId);
    if (!item || item->Icon().empty()) {
        Log::Info(Format("PlayEvoMat, materialItemId: {0}", materialItemId));
    } else if (m_EvoMatBurst) {
        Log::Info("PlayEvoMat, icon name: " + item->Icon());
        m_EvoMatBurst->Icon(KSSpriteManager::GetSprite(item->Icon()));
        // Read after the wait, so the latest difference counts. A gain of 3 emits 10 icons, 25
        // emits 25 and 200 emits 70.
        m_EvoMatBurst->Emit(std::clamp(m_EvoMatNumDiff, 10, 70));
    }
}

void UIUserPanel::SetGuildName(std::string_view name)
{
    SetText(m_GuildText, name.empty() ? WLLocalization::Get(NoGuildText) : std::string(name));
}

void UIUserPanel::PlayExpPS()
{
    if (m_ExpBurst)
        m_ExpBurst->Emit(10);
}

// The flags combine: 3 plays both parts. The default plays the icons only and also switches off a
// glow that is still showing.
void UIUserPanel::PlaySupply(int type)
{
    SetActive(m_SupplyGlow, false); // Restarts it.
    SetActive(m_SupplyGlow, (type & SupplyGlow) != 0);
    if (m_SupplyBurst && (type & SupplyIcons) != 0)
        m_SupplyBurst->Emit(10);
}

void UIUserPanel::PlayAP_Delayed()
{
    m_IsSupplyPending = true;
    // Redraw plays the effect: at once when the strip is visible, otherwise when
    // CoRedrawWhenVisible gets there.
    ResetContent(false);
}

void UIUserPanel::Drag2Gold() { LobbyLinks::OpenStall(CoreObjects::EResourcesType::Resource); }
void UIUserPanel::Drag2Stone() { LobbyLinks::OpenStall(CoreObjects::EResourcesType::Stone); }
void UIUserPanel::Drag2AP() { LobbyLinks::OpenStall(CoreObjects::EResourcesType::ActionPoint); }
void UIUserPanel::OnGUIMailButton() { LobbyLinks::ShowMailWindow(); }
void UIUserPanel::OnClick_InfoButton() { LobbyLinks::ShowUserInfoWindow(DataCenter::Account().SerialNumber()); }
void UIUserPanel::OnClick_SettingButton() { ShowSettingWindow(); }

// Action points

int UIUserPanel::UpdateAP() { return ActionPoints::At(DataCenter::Account(), DataCenter::Outside.UtcSeconds()); }

// Recomputes the points each second, because they grow with time even when no record changes.
Routine UIUserPanel::CoTick()
{
    while (true) {
        SetText(m_ActionPointText, Format("{0}/{1}", UpdateAP(), DataCenter::Account().MaximumActionPoint()));
        co_await Seconds(1);
    }
}

#include "social/guild/chest_panel.h"

#include "app/tools/number_text.h"
#include "base/dates.h"
#include "coreobjects/global_string.h"
#include "datacenters/arenas.h"
#include "datacenters/chests/guild_chest.h"
#include "datacenters/game_config.h"
#include "engine/core/clock.h"
#include "engine/ui/text/label.h"
#include "kit/localization.h"
#include "kit/saved_keys.h"
#include "kit/stored_value.h"
#include "lobby/lobby.h"
#include "net/client/goods/open_chest.h"
#include "net/client/social/guilds.h"
#include "shop/chests/chest_popups.h"
#include "social/guild/guild.h"
#include "social/guild/guild_requests.h"
#include "ui/windows/message_box.h"

using CoreObjects::GuildChest;
using KSGlobalDefine::SAVEKEY_GUILD_CHAT_SAVE;

REGISTER_COMPONENT(UIGuildChest, "GuildChestPanel");

// What the waiting reward is for: perhaps an earlier period, or one in another guild.
static GuildChestProgress RewardedProgress(const CoreObjects::Guild& guild)
{
    const int reward =
        KSGuildChestDataCenter::SharesOf(guild.ChestRecord())[DataCenter::Account().SerialNumber()].Reward;
    for (const GuildChest* const schedule : SheetRows<GuildChest>()) {
        const std::vector<const GuildChest*> levels = GuildChestProgress(schedule, 0, 0).Levels;
        const auto level = std::ranges::find(levels, reward, &GuildChest::SerialNumber);
        if (level != levels.end())
            return {schedule, static_cast<int>(level - levels.begin()) + 1, 0};
    }
    return {nullptr, 0, 0};
}

static void ShowTimeUntil(UICountdown& timer, std::int64_t end, int textAtEnd)
{
    if (Time::UtcSeconds() < end)
        return timer.RunUntil(end);
    timer.Stop();
    SetText(Ref(timer.Object().Get<Label>()), WLLocalization::Get(textAtEnd));
}

void UIGuildChest::OnLateUpdate()
{
    const std::int64_t now = Time::UtcSeconds();
    const bool isDue = std::exchange(m_Refreshed, now) != now;
    const CoreObjects::Guild* const guild = UIGuild::Guild();
    if (!guild)
        SetActive(m_GuildChestRoot, false);
    else if (m_Records.Changed() || isDue)
        Refresh(*guild, now);
}

void UIGuildChest::Refresh(const CoreObjects::Guild& guild, std::int64_t now)
{
    constexpr int BeginningSeconds = 2; // For which the panel says that it begins.
    const CoreObjects::Account& account = DataCenter::Account();
    const auto unbegun = KSGuildChestDataCenter::GetUnbegunChest(guild, now); // It is empty.
    const GuildChestProgress progress =
        unbegun.Schedule ? GuildChestProgress(unbegun.Schedule, 0, 0) : GuildChestProgress(guild);
    const std::int64_t end = unbegun.Schedule ? unbegun.When.End : guild.ChestDueDate();
    const GuildChest* const next = now >= end ? KSGuildChestDataCenter::GetNextGuildChest(now) : nullptr;
    const std::int64_t start = next              ? KSGuildChestDataCenter::GetNextStartNEndDate(*next, now).Start
                               : progress.Period ? KSGuildChestDataCenter::GetCurrentStartDate(*progress.Period, end)
                                                 : Dates::Latest;

    const bool hasReward = KSGuildChestDataCenter::HasReward(account);
    const bool isComing = !hasReward && now < start + BeginningSeconds &&
                          now >= start - KSGameConfigDataCenter::GConfig().GuildChestReciprocal();
    // Whoever sees the period end also sees that it is over, until the guild's record has the result.
    const bool isFinished = !unbegun.Schedule && guild.ChestFinished();
    const bool isRunning =
        progress.Period && !hasReward && !isComing && !isFinished && (now < end || m_Start->Active());

    SetActive(m_GuildChestRoot, hasReward || isComing || isRunning);
    SetActive(m_End, hasReward);
    SetActive(m_ComingSoon, isComing);
    SetActive(m_Start, isRunning);
    if (isComing)
        ShowTimeUntil(*m_StartUpTimer, start, KSGlobalString::GUILD_TIME_FORMAT_1);
    if (isRunning)
        ShowTimeUntil(*m_EndUpTimer, end, KSGlobalString::GUILD_TIME_FORMAT_2);

    m_Filled = isRunning ? progress : GuildChestProgress(progress.Period, 0, 0);
    ShowProgress(m_Filled);
    if (hasReward) {
        m_Filled = RewardedProgress(guild);
        ShowStep(m_Filled);
    }
}

// New crowns are counted up once the player sees them.
void UIGuildChest::ShowProgress(const GuildChestProgress& progress)
{
    if (m_AddCrown)
        return;
    const auto seen = LoadStoredValue<PrefsChatSave>(SAVEKEY_GUILD_CHAT_SAVE);
    const GuildChestProgress before(progress.Period, seen.PrevChestLevel, seen.PrevChestCount);
    const int gained = progress.TotalCrowns() - before.TotalCrowns();
    if (gained < 0) // Another period, or another guild.
        StoreValue(SAVEKEY_GUILD_CHAT_SAVE, PrefsChatSave{progress.ChestLevel, progress.ChestCount, progress.Fill()});
    if (gained > 0 && UIGuild::IsShow())
        KESTOVA::Coroutines::CoroutineManager::Start(m_AddCrown, CoAddCrown(progress, gained));
    else
        ShowCrowns(gained > 0 ? before : progress);
}

void UIGuildChest::ShowCrowns(const GuildChestProgress& progress)
{
    m_CrownAmount->AnchorMax({progress.Fill(), 1});
    const GuildChest* const level = progress.CurrentLevel();
    SetText(m_CrownNum, level ? KSGameTools::ProgressText(progress.ChestCount, level->Max()) : "");
    SetActive(m_CrownNum, true);
    SetActive(m_CrownAdd, false);
    ShowStep(progress);
}

void UIGuildChest::ShowStep(const GuildChestProgress& progress)
{
    for (const Ref<Label>& step : m_ChestStep)
        SetText(step, progress.Step());
}

Routine UIGuildChest::CoAddCrown(GuildChestProgress progress, int gained)
{
    const auto seen = LoadStoredValue<PrefsChatSave>(SAVEKEY_GUILD_CHAT_SAVE);
    const auto fill = [this](float amount) { m_CrownAmount->AnchorMax({amount, 1}); };
    SetActive(m_CrownNum, false);
    SetActive(m_CrownAdd, false);
    float from = seen.PrevChestAmount;
    if (seen.PrevChestLevel < progress.ChestLevel) {
        Tweening filling = Tween(*this).Value(from, 1.0f, 0.3f, fill);
        co_await filling;
        from = 0;
    }
    Tweening filling = Tween(*this).Value(from, progress.Fill(), 0.3f, fill);
    co_await filling;
    SetText(m_CrownAdd, Format("+{0}", gained));
    SetActive(m_CrownAdd, true);
    co_await Seconds(0.7);
    ShowCrowns(progress);
    StoreValue(SAVEKEY_GUILD_CHAT_SAVE, PrefsChatSave{progress.ChestLevel, progress.ChestCount, progress.Fill()});
}

// The buttons

static Routine Do_GuildChestReceive()
{
    WLClient::mOpenChestInfo() = {}; // A failed request may have left a stale reason.
    const auto received = co_await RequestAnswerOnce(WLClient::GuildChestReceive);
    co_await Guilds::EndIfRefused(received);
}

void UIGuildChest::OnGUIChestReceive()
{
    if (KSGuildChestDataCenter::HasReward(DataCenter::Account()))
        UILobby::Instance->DoWork(Do_GuildChestReceive());
}

void UIGuildChest::OnGUIPopChestInfo()
{
    constexpr int NothingFilledText = 1500431033;
    if (!UIGuild::Guild())
        return;
    if (m_Filled.FullLevels() < 1)
        return UIMessage::Instance->PopHint(WLLocalization::Get(NothingFilledText), 2);
    // The rewards of the further arenas follow that of the first one.
    const std::int64_t first = m_Filled.Levels.at(m_Filled.FullLevels() - 1)->RewardID().First().ID;
    const int arena = std::max(1, KSArenaConfigDataCenter::GetArena(DataCenter::Account().Trophy()));
    if (const auto* const chest = CoreObjects::ChestConfig::Resolve(first + arena - 1))
        PopupArenaChestInfo(*m_ChestDummy, *chest);
}

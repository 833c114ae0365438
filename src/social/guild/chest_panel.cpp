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

// How many levels the waiting reward is for, perhaps of an earlier period. 0: none is waiting.
static int RewardedLevels(const CoreObjects::Guild& guild, const GuildChestProgress& progress)
{
    const int reward =
        KSGuildChestDataCenter::SharesOf(guild.ChestRecord())[DataCenter::Account().SerialNumber()].Reward;
    const auto level = std::ranges::find(progress.Levels, reward, &GuildChest::SerialNumber);
    return level == progress.Levels.end() ? 0 : static_cast<int>(level - progress.Levels.begin()) + 1;
}

void UIGuildChest::OnCreate()
{
    m_StartUpTimer->OnEnd.Add(*this, [this] {
        SetText(Ref(m_StartUpTimer->Object().Get<Label>()), WLLocalization::Get(KSGlobalString::GUILD_TIME_FORMAT_1));
    });
    m_EndUpTimer->OnEnd.Add(*this, [this] {
        SetText(Ref(m_EndUpTimer->Object().Get<Label>()), WLLocalization::Get(KSGlobalString::GUILD_TIME_FORMAT_2));
    });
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
    constexpr int ShownAfterwards = 2; // Seconds for which a countdown's last text stays.
    const std::int64_t end = guild.ChestDueDate();
    const bool isOver = now > end + ShownAfterwards;
    // The guild's record tells of a new period a little later than the clock: the chat asks for it every three seconds.
    const int shownAfterStart = isOver ? 4 : ShownAfterwards;
    const std::int64_t before = now - shownAfterStart;
    const GuildChest* const next = isOver ? KSGuildChestDataCenter::GetNextGuildChest(before) : nullptr;
    const GuildChestProgress progress(guild);

    const bool hasReward = KSGuildChestDataCenter::HasReward(DataCenter::Account());
    const std::int64_t start = next              ? KSGuildChestDataCenter::GetNextStartNEndDate(*next, before).Start
                               : progress.Period ? KSGuildChestDataCenter::GetCurrentStartDate(*progress.Period, end)
                                                 : Dates::Latest;
    const bool isComing = !hasReward && now < start + shownAfterStart &&
                          now >= start - KSGameConfigDataCenter::GConfig().GuildChestReciprocal();
    const bool isRunning = !hasReward && !isComing && !isOver && progress.Period && !guild.ChestFinished();

    SetActive(m_GuildChestRoot, hasReward || isComing || isRunning);
    SetActive(m_End, hasReward);
    SetActive(m_ComingSoon, isComing);
    SetActive(m_Start, isRunning);
    const int rewarded = RewardedLevels(guild, progress);
    for (const Ref<Label>& step : m_ChestStep)
        SetText(step, rewarded > 0 ? Format("{0}/{1}", rewarded, progress.Levels.size()) : progress.Step());
    if (isComing && now < start)
        m_StartUpTimer->RunUntil(start);
    if (isRunning && now < end)
        m_EndUpTimer->RunUntil(end);
    if (isRunning)
        ShowProgress(progress);
    else if (isOver && LoadStoredValue<PrefsChatSave>(SAVEKEY_GUILD_CHAT_SAVE).PrevChestAmount > 0)
        StoreValue(SAVEKEY_GUILD_CHAT_SAVE, PrefsChatSave{});
}

void UIGuildChest::ShowProgress(const GuildChestProgress& progress)
{
    if (m_AddCrown)
        return;
    const auto seen = LoadStoredValue<PrefsChatSave>(SAVEKEY_GUILD_CHAT_SAVE);
    const GuildChestProgress before(progress.Levels, seen.PrevChestLevel, seen.PrevChestCount);
    const int gained = progress.TotalCrowns() - before.TotalCrowns();
    if (gained > 0 && UIGuild::IsShow()) {
        KESTOVA::Coroutines::CoroutineManager::Start(m_AddCrown, CoAddCrown(progress, gained));
        return;
    }
    if (gained < 0) // Another period, or another guild.
        StoreValue(SAVEKEY_GUILD_CHAT_SAVE, PrefsChatSave{progress.ChestLevel, progress.ChestCount, progress.Fill()});
    ShowCrowns(gained > 0 ? before : progress); // They are counted up once the player sees it.
}

void UIGuildChest::ShowCrowns(const GuildChestProgress& progress)
{
    m_CrownAmount->AnchorMax({progress.Fill(), 1});
    const GuildChest* const level = progress.CurrentLevel();
    SetText(m_CrownNum, level ? KSGameTools::ProgressText(progress.ChestCount, level->Max()) : "");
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
    SetActive(m_CrownAdd, false);
    ShowCrowns(progress);
    SetActive(m_CrownNum, true);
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
    const GuildChestProgress progress(*UIGuild::Guild());
    const int rewarded = RewardedLevels(*UIGuild::Guild(), progress);
    const int filled = rewarded > 0        ? rewarded
                       : progress.IsFull() ? static_cast<int>(std::ssize(progress.Levels))
                                           : progress.ChestLevel;
    if (filled < 1)
        return UIMessage::Instance->PopHint(WLLocalization::Get(NothingFilledText), 2);
    // The rewards of the further arenas follow that of the first one.
    const std::int64_t first = progress.Levels.at(static_cast<std::size_t>(filled) - 1)->RewardID().First().ID;
    const int arena = std::max(1, KSArenaConfigDataCenter::GetArena(DataCenter::Account().Trophy()));
    if (const auto* const chest = CoreObjects::ChestConfig::Resolve(first + arena - 1))
        PopupArenaChestInfo(*m_ChestDummy, *chest);
}

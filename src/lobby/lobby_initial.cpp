// The lobby's start-up chain: login, then fetching the player's state.
#include "app/login_helpers.h"
#include "base/numbers.h"
#include "engine/services/stored_settings.h"
#include "kit/saved_keys.h"
#include "lobby/lobby.h"
#include "net/client/all_requests.h"
#include "net/client/numbered_attempt.h"

#include <span>

using namespace WLClient;

namespace {

// Who invited the player to the game, unless it was the player.
std::optional<std::int64_t> Inviter()
{
    const auto inviter = Numbers::ParseInt64(StoredSettings::Text(KSGlobalDefine::SAVEKEY_DL_INVITATION_SRC_ACCOUNT));
    return inviter == AccountSerial() ? std::nullopt : inviter;
}

NetAsyncOperation ReportInviter()
{
    return RecommendSet(*Inviter(), StoredSettings::Text(KSGlobalDefine::SAVEKEY_DL_INVITATION_METHOD));
}

bool HasGuild()
{
    const auto guilds = Account()->BelongGuild();
    return !guilds.empty() && guilds[0] != CoreID();
}

// What the answer brings is told once, so a repeated start must get the same one.
struct GiftRequest
{
    std::int64_t Number = 0;
};

NetAsyncOperation AskForGifts()
{
    const NumberedAttempt attempt(Session::Current().Get<GiftRequest>().Number);
    return GuildDonateReceive();
}

struct Step
{
    ClientErrors Name;
    NetAsyncOperation (*Ask)();
    bool (*IsNeeded)() = [] { return true; };
    ErrorCode ToleratedError = ErrorCode::SUCCEED;
};

template <auto Request> NetAsyncOperation Ask() { return Request(); }

constexpr Step PlayerInfoSteps[] = {{ClientErrors::GetPlayerInfo, Ask<GetPlayerInfo>, [] { return !Account(); }}};

constexpr Step UpdateSteps[] = {
    {ClientErrors::Recommend, ReportInviter, [] { return Inviter().has_value(); }},
    {ClientErrors::GetPlayerUpdateInfo, Ask<GetPlayerUpdateInfo>},
};

constexpr Step StatusSteps[] = {
    {ClientErrors::GetChestInfo, Ask<GetChestInfo>},
    {ClientErrors::GetServerTimestamp, Ask<GetServerTimestamp>},
    {ClientErrors::SeasonRenew, Ask<SeasonRenew>},
    {ClientErrors::PromotionSettings, Ask<ShopGetPromotionSettings>},
    {ClientErrors::GetShops, [] { return NetAsyncOperation(GetShops(EShopType::All)); }},
    {ClientErrors::GetGuild, [] { return NetAsyncOperation(GuildChat(EGuildChatOperation::Query, {})); }, HasGuild},
    {ClientErrors::GetGuild, AskForGifts},
    {ClientErrors::Recommend, Ask<RecommendInfo>},
    {.Name = ClientErrors::MatchInviteNotify,
     .Ask = Ask<MatchInviteNotify>,
     .ToleratedError = ErrorCode::ERROR_DATA_NOT_FOUND}, // The player has no invitation.
    {ClientErrors::MissionRefresh, Ask<MissionRefresh>},
    {ClientErrors::GetRandomSeed, Ask<GetRandomSeed>},
};

// Each round depends on the previous one's answers.
constexpr std::span<const Step> Chain[] = {PlayerInfoSteps, UpdateSteps, StatusSteps};

// Sends a round in parallel, which saves a round trip and a frame for each request. Returns the first error, once the
// player has closed its message.
RoutineOf<ErrorCode> CoRunSteps(std::span<const Step> steps)
{
    std::vector<std::pair<const Step*, NetAsyncOperation>> asked;
    for (const Step& step : steps)
        if (step.IsNeeded())
            asked.emplace_back(&step, step.Ask());
    for (auto& [step, request] : asked) {
        co_await request;
        if (request.isError() && request.error() != step->ToleratedError) {
            co_await WLClientAssistant::ShowError(step->Name, request.error());
            co_return request.error();
        }
    }
    co_return ErrorCode::SUCCEED;
}

} // namespace

Routine UILobby::Initial()
{
    ErrorCode lastError = ErrorCode::WAITING;
    Session::Current().Get<GiftRequest>().Number = NumberedAttempt::NewNumber();
    do {
        co_await WLClientAssistant::EnterLobby(lastError);
        for (const auto steps : Chain) {
            lastError = co_await CoRunSteps(steps);
            if (lastError != ErrorCode::SUCCEED)
                break;
        }
    } while (lastError != ErrorCode::SUCCEED);
}

// How the lobby begins: the player is logged in, and everything that the server knows of him is fetched.
#include "app/wl_client_assistant.h"
#include "base/numbers.h"
#include "engine/services/stored_settings.h"
#include "kit/saved_keys.h"
#include "lobby/ui_lobby.h"
#include "net/client/wl_client.h"

using namespace WLClient;

namespace {

// Who has invited the player into the game, if that was somebody else.
std::optional<std::int64_t> Inviter()
{
    // A missing or unreadable number gives nullopt, which differs from the player's own serial and
    // is returned as it is.
    const auto inviter = Numbers::ParseInt64(StoredSettings::Text(KSGlobalDefine::SAVEKEY_DL_INVITATION_SRC_ACCOUNT));
    return inviter == AccountSerial() ? std::nullopt : inviter;
}

// Dereferences Inviter() without a check, so it may run only where Inviter() has a value. Its
// entry in Steps tests that first.
NetAsyncOperation TellInviter()
{
    return RecommendSet(*Inviter(), StoredSettings::Text(KSGlobalDefine::SAVEKEY_DL_INVITATION_METHOD));
}

bool HasGuild()
{
    const auto guilds = Account()->BelongGuild();
    // A default CoreID in the first place counts as no guild, just like an empty list.
    return !guilds.empty() && guilds[0] != CoreID();
}

// One request of the login. IsNeeded is asked right before sending, so it can rely on the answers
// to earlier steps. Name only selects the error message, so steps may share it. AlsoFine is the
// one error that does not stop the login.
struct Step
{
    ClientErrors Name;
    NetAsyncOperation (*Ask)();
    bool (*IsNeeded)() = [] { return true; };
    ErrorCode AlsoFine = ErrorCode::SUCCEED;
};

// Gives requests one signature, so that Steps can hold plain function pointers. It suits requests
// that can be called without arguments; the others get a lambda.
template <auto Request> NetAsyncOperation Ask() { return Request(); }

// The order matters: GetPlayerInfo comes first because the conditions and requests below read the
// account.
constexpr Step Steps[] = {
    {ClientErrors::GetPlayerInfo, Ask<GetPlayerInfo>, [] { return !Account(); }},
    {ClientErrors::Recommend, TellInviter, [] { return Inviter().has_value(); }},
    {ClientErrors::GetPlayerUpdateInfo, Ask<GetPlayerUpdateInfo>},
    {ClientErrors::GetChestInfo, Ask<GetChestInfo>},
    {ClientErrors::GetServerTimestamp, Ask<GetServerTimestamp>},
    {ClientErrors::SeasonRenew, Ask<SeasonRenew>},
    {ClientErrors::PromotionSettings, Ask<ShopGetPromotionSettings>},
    {ClientErrors::GetShops, [] { return NetAsyncOperation(GetShops(EShopType::All)); }},
    {ClientErrors::GetGuild, [] { return NetAsyncOperation(GuildChat(EGuildChatOperation::Query, {})); }, HasGuild},
    {ClientErrors::GetGuild, Ask<GuildDonateReceive>},
    {ClientErrors::Recommend, Ask<RecommendInfo>},
    {.Name = ClientErrors::MatchInviteNotify,
     .Ask = Ask<MatchInviteNotify>,
     .AlsoFine = ErrorCode::ERROR_DATA_NOT_FOUND}, // Nobody invites him.
    {ClientErrors::MissionRefresh, Ask<MissionRefresh>},
    {ClientErrors::GetRandomSeed, Ask<GetRandomSeed>},
};

// The first error, once the player has read of it.
RoutineOf<ErrorCode> CoTakeSteps()
{
    // One at a time: the next request is sent only after the last one was answered.
    for (const Step& step : Steps) {
        if (!step.IsNeeded())
            continue;
        NetAsyncOperation request = step.Ask();
        co_await request;
        // ERROR_DATA_NOT_FOUND from MatchInviteNotify passes, for example, while the same error
        // from GetShops ends the run.
        if (request.isError() && request.error() != step.AlsoFine) {
            co_await WLClientAssistant::ShowError(step.Name);
            co_return request.error();
        }
    }
    co_return ErrorCode::SUCCEED;
}

} // namespace

Routine UILobby::Initial()
{
    // WAITING tells EnterLobby that no run has failed yet. Later rounds hand it the error of the
    // last run, and each round takes the steps from the top.
    ErrorCode lastError = ErrorCode::WAITING;
    do {
        co_await WLClientAssistant::EnterLobby(lastError);
        lastError = co_await CoTakeSteps();
    } while (lastError != ErrorCode::SUCCEED);
}

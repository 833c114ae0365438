#include "progression/replays/replays.h"

#include "base/strings.h"
#include "battle/battle_module.h"
#include "coreobjects/global_string.h"
#include "engine/services/stored_settings.h"
#include "kit/localization.h"
#include "kit/saved_keys.h"
#include "lobby/asked_from.h"
#include "lobby/lobby.h"
#include "net/client/matches/matchmaking.h"
#include "net/client/social/guilds.h"
#include "progression/replays/records_window.h"
#include "ui/windows/message_box.h"

using KSGlobalDefine::SAVEKEY_LOBBY_REPLAY;

namespace {

// For requests that aren't retried.
Routine ShowErrorAndReconnect(ClientErrors request, WLClient::ErrorCode error)
{
    co_await WLClientAssistant::ShowError(request, error);
    if (WLClient::IsLostConnection(error))
        co_await WLClientAssistant::Reconnect(error);
}

Routine Do_Share(std::int64_t record, std::function<void()> onShared)
{
    if (record == 0)
        co_return;
    auto request = WLClient::GuildShare(record);
    co_await request;
    const bool isRepeat = request.error() == WLClient::ErrorCode::ERROR_GUILD_SHARE_ALREADY_EXIST;
    if (request.isError() && !isRepeat) {
        co_await ShowErrorAndReconnect(ClientErrors::GuildShare, request.error());
        co_return;
    }

    StoredSettings::SetText(SAVEKEY_LOBBY_REPLAY,
                            StoredSettings::Text(SAVEKEY_LOBBY_REPLAY) + "," + std::to_string(record));
    StoredSettings::Save();
    if (onShared)
        onShared();
    const int text = isRepeat ? KSGlobalString::Lobby_REPEATSHAREREPLAY : KSGlobalString::Lobby_SHAREREPLAY;
    UIMessage::Instance->Show(WLLocalization::Get(text), WLLocalization::Get(KSGlobalString::CONFIRM));
}

class ReviewButton final : public Component
{
public:
    static void Describe(auto& type) { type.Method("ShowReview", &ReviewButton::ShowReview); }
    void ShowReview() { Replays::ShowReview(); }
};

} // namespace

REGISTER_COMPONENT(ReviewButton, "ReviewButton");

void Replays::ShowReview()
{
    UILobby::Instance->DoWork(ShowWindow<UIReviewWindow>("REVIEW_WINDOW", WLClient::GameRecordListType::Global));
}

void Replays::Replay(std::int64_t record) { UILobby::Instance->DoWork(Do_Replay(record)); }

Routine Replays::Do_Replay(std::int64_t record)
{
    if (record == 0)
        co_return;
    const AskedFrom place;
    std::optional<BattleSession> replay = co_await BattleSession::FetchReplay(record);
    co_await place.EndIfLeft();
    if (replay)
        WLBattle::Start(std::move(*replay));
    else
        UIMessage::Instance->PopHint(WLLocalization::Get(KSGlobalString::MATCH_INVALID_RECORD), 2);
}

void Replays::Watch(std::int64_t matchID, std::int64_t viewAccountID)
{
    UILobby::Instance->DoWork(Do_Watch(matchID, viewAccountID));
}

// The server link loads the battle once the server has named the match.
Routine Replays::Do_Watch(std::int64_t matchID, std::int64_t viewAccountID)
{
    if (matchID == 0)
        co_return;
    std::optional<WaitNotice> connecting(std::in_place, WLLocalization::Get(KSGlobalString::CONNECTING));
    WLBattleData::Instance().ViewAccountID = viewAccountID;
    auto request = WLClient::MatchResume(matchID, WLBattleData::Attribute::Watch);
    co_await request;
    connecting.reset();
    if (request.error() == WLClient::ErrorCode::ERROR_DATA_NOT_FOUND)
        UIMessage::Instance->Show(WLLocalization::Get(KSGlobalString::GUILD_BATTLE_RESULT),
                                  WLLocalization::Get(KSGlobalString::CONFIRM));
    else if (request.isError())
        co_await ShowErrorAndReconnect(ClientErrors::MatchResume, request.error());
}

void Replays::Share(std::int64_t record, std::function<void()> onShared)
{
    UILobby::Instance->DoWork(Do_Share(record, std::move(onShared)));
}

bool Replays::IsShared(std::int64_t record)
{
    const std::string shared = StoredSettings::Text(SAVEKEY_LOBBY_REPLAY);
    return std::ranges::count(Strings::Split(shared, ','), std::to_string(record)) > 0;
}

void Replays::ClearShared() { StoredSettings::Delete(SAVEKEY_LOBBY_REPLAY); }

#include "progression/replays/record_row.h"

#include "app/tools/duration_text.h"
#include "base/format.h"
#include "base/log.h"
#include "coreobjects/records/player/guilds.h"
#include "datacenters/data_center.h"
#include "datacenters/game_config.h"
#include "engine/core/clock.h"
#include "kit/localization.h"
#include "progression/replays/replays.h"

using CoreObjects::GameRecord;

REGISTER_COMPONENT(UIReviewItem, "ReviewItem");

std::optional<ReviewModel> ReviewModel::Of(const CoreID& id, WLClient::GameRecordListType listType)
{
    const auto* const record = ResolveID<GameRecord>(id);
    if (!record)
        return std::nullopt;
    try {
        std::vector<WLNetPlayerData> players = WLNetPlayerDataPack::ConvertPlayerDataPack(*record).PlayerDatas;
        const int count = record->PlayerCount();
        if ((count == 2 || count == 4) && std::ssize(players) == count)
            return ReviewModel{listType, id, record->StartTime(), std::move(players)};
        Log::Error(Format("Unrecognized player count: {0}", count));
    } catch (const std::exception& error) {
        Log::Error(Format("Game record {0} is left out of the list: {1}", id.ID, error.what()));
    }
    return std::nullopt;
}

void UIReviewItem::ResetContent(const ReviewModel& model)
{
    constexpr int AgoText = 1091008, NumberText = 1500700028;
    const GameRecord& record = *ResolveID<GameRecord>(model.Record);
    m_Record = record.SerialNumber();
    ShowTeams(record, model);

    const std::int64_t age = std::max<std::int64_t>(0, Time::UtcSeconds() - record.StartTime());
    SetText(m_TimeText,
            Format(WLLocalization::Get(AgoText), KSGameTools::TimeSpan2String(std::max<std::int64_t>(age, 60), true)));
    SetText(m_RecordIDText, Format(WLLocalization::Get(NumberText), std::abs(m_Record)));
    const Asset<Texture> type = SpriteAt(m_GameTypeSprites, record.GameType());
    SetSprite(m_TypeImage, type);
    SetActive(m_TypeImage, type != nullptr);

    SetActive(m_PlayButton, record.GameTime() != 0);
    const bool isInGuild = ResolveID<CoreObjects::Guild>(DataCenter::Account().BelongGuild()[0]) != nullptr;
    ShowShareButton(isInGuild && age <= KSGameConfigDataCenter::GConfig().GameRecordKeepTime());
    EnableShareButton(!Replays::IsShared(m_Record));
}

// In the player's own list the player's team is on the left.
void UIReviewItem::ShowTeams(const GameRecord& record, const ReviewModel& model)
{
    const bool isOwnList = model.ListType == WLClient::GameRecordListType::User;
    const auto ownID = static_cast<std::int32_t>(DataCenter::Account().SerialNumber());
    const auto own = std::ranges::find(model.Players, ownID, &WLNetPlayerData::AccID);
    const bool isOwnMatch = isOwnList && own != model.Players.end();
    const std::size_t left = isOwnMatch ? static_cast<std::size_t>(own - model.Players.begin()) % 2 : 0;

    const bool hasResult = record.GameTime() != 0;
    const std::array scores{record.Team1Score(), record.Team2Score()};
    const auto showTeam = [&](const Team& team, std::size_t side) {
        const bool hasWon = hasResult && scores[side] > scores[side ^ 1];
        SetText(team.ScoreText, hasResult ? std::to_string(scores[side]) : "");
        SetActive(team.VictoryStamp, hasWon);
        for (std::size_t i = 0; i < team.Players.size(); ++i)
            team.Players[i]->Assign(model.Players.at(2 * i + side), team.NameColor, hasWon ? record.TrophyDiff() : 0);
    };
    showTeam(m_Team1, left);
    showTeam(m_Team2, left ^ 1);

    const bool isStamped = hasResult && isOwnMatch;
    SetActive(m_VictoryRect, isStamped && scores[left] > scores[left ^ 1]);
    SetActive(m_DefeatRect, isStamped && scores[left] < scores[left ^ 1]);
    SetActive(m_DrawRect, isStamped && scores[0] == scores[1]);
}

void UIReviewItem::Play() { Replays::Replay(m_Record); }

void UIReviewItem::Share()
{
    // By then the row may show another record.
    Replays::Share(m_Record, [row = Ref<UIReviewItem>(this)] {
        if (row)
            row->EnableShareButton(!Replays::IsShared(row->m_Record));
    });
}

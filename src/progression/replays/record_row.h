// The row of a game record: templates progression/replays/row for two players, and row-2v2 for four.
#pragma once

#include "net/protocol/messages/game_records.h"
#include "progression/replays/record_player.h"

// A record that has been checked and can be shown.
struct ReviewModel
{
    // Nullopt for anything but a valid game record.
    static std::optional<ReviewModel> Of(const CoreID& record, WLClient::GameRecordListType listType);

    WLClient::GameRecordListType ListType{};
    CoreID Record;
    int StartTime = 0;
    std::vector<WLNetPlayerData> Players; // Two or four; the sides alternate.
};

class UIReviewItem final : public Component
{
public:
    struct Team
    {
        static void Describe(auto& type)
        {
            type.Field("Players", &Team::Players);
            type.Field("Score", &Team::ScoreText);
            type.Field("Crown", &Team::VictoryStamp);
            type.Field("Color", &Team::NameColor);
        }
        std::vector<Ref<UIReviewPlayer>> Players;
        Ref<Label> ScoreText;
        Ref<SceneObject> VictoryStamp;
        Color NameColor{};
    };

    static void Describe(auto& type)
    {
        type.Field("Left", &UIReviewItem::m_Team1);
        type.Field("Right", &UIReviewItem::m_Team2);
        type.Field("Victory", &UIReviewItem::m_VictoryRect);
        type.Field("Defeat", &UIReviewItem::m_DefeatRect);
        type.Field("Draw", &UIReviewItem::m_DrawRect);
        type.Field("Age", &UIReviewItem::m_TimeText);
        type.Field("Number", &UIReviewItem::m_RecordIDText);
        type.Field("Type", &UIReviewItem::m_TypeImage);
        type.Field("TypeSprites", &UIReviewItem::m_GameTypeSprites);
        type.Field("PlayButton", &UIReviewItem::m_PlayButton);
        type.Field("ShareButton", &UIReviewItem::m_ShareButton);
        type.Method("Play", &UIReviewItem::Play);
        type.Method("Share", &UIReviewItem::Share);
    }

    void ResetContent(const ReviewModel& model);
    void ShowShareButton(bool show) { SetActive(m_ShareButton, show); }
    void EnableShareButton(bool enable) { SetInteractable(m_ShareButton, enable); }

private:
    void ShowTeams(const CoreObjects::GameRecord& record, const ReviewModel& model);
    void Play();
    void Share();

    Team m_Team1, m_Team2;
    Ref<SceneObject> m_VictoryRect, m_DefeatRect, m_DrawRect;
    Ref<Label> m_TimeText, m_RecordIDText;
    Ref<Image> m_TypeImage;
    std::vector<Asset<Texture>> m_GameTypeSprites;
    Ref<Button> m_PlayButton, m_ShareButton;

    std::int64_t m_Record = 0;
};

// A row of the PVP board or of its podium: template progression/pvp/row.
#pragma once

#include "engine/ui/controls/button.h"
#include "engine/ui/image.h"
#include "engine/ui/text/label.h"
#include "lobby/goods/guild_mark.h"
#include "net/protocol/messages/leaderboards.h"

struct LeaderboardModel
{
    std::int64_t rank = 0;
    WLClient::KSLeaderboardInfo::SLeaderboardInfo info{};
};

class UIPVPItem final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Rank", &UIPVPItem::m_Rank);
        type.Field("Medal", &UIPVPItem::m_RankImg);
        type.Field("MedalTints", &UIPVPItem::m_MedalTints);
        type.Field("Name", &UIPVPItem::m_Name);
        type.Field("GuildMark", &UIPVPItem::m_GuildMark);
        type.Field("Level", &UIPVPItem::m_Lv);
        type.Field("Trophy", &UIPVPItem::m_Trophy);
        type.Field("OwnMark", &UIPVPItem::m_OwnMark);
        type.Field("ChallengeMark", &UIPVPItem::m_ChallengeMark);
        type.Field("Button", &UIPVPItem::m_Button);
        type.Method("Challenge", &UIPVPItem::Challenge);
    }

    void Assign(const LeaderboardModel& model, bool isPrevious);

private:
    void Challenge();

    Ref<Label> m_Rank, m_Name, m_Lv, m_Trophy;
    Ref<Image> m_RankImg;
    Ref<UIGuildMark> m_GuildMark;
    std::vector<Color> m_MedalTints; // By rank; the last one serves for all further ranks.
    Ref<SceneObject> m_OwnMark, m_ChallengeMark;
    Ref<Button> m_Button;

    LeaderboardModel m_Model;
};

// How a league's group is shown: its mark, with whatever else there is room for.
#pragma once

#include "engine/ui/image.h"
#include "engine/ui/text/label.h"
#include "social/league/leagues.h"

// Template social/league/group-mark.
class UILeagueGroupMark final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Ground", &UILeagueGroupMark::m_Ground);
        type.Field("Symbol", &UILeagueGroupMark::m_Symbol);
        type.Field("Tints", &UILeagueGroupMark::m_Tints);
        type.Field("Symbols", &UILeagueGroupMark::m_StockGroupIcons);
    }

    void Assign(int group); // Hidden for an unknown one.

private:
    Ref<Image> m_Ground, m_Symbol;
    std::vector<Color> m_Tints; // By the group's index, as the next one.
    std::vector<Asset<Texture>> m_StockGroupIcons;
};

// All but the mark are optional.
class UILeagueGroup final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Mark", &UILeagueGroup::m_Mark);
        type.Field("Rank", &UILeagueGroup::m_Rank);
        type.Field("Name", &UILeagueGroup::m_Name);
        type.Field("Players", &UILeagueGroup::m_PlayerCnt);
        type.Field("Score", &UILeagueGroup::m_Score);
    }

    void Assign(const LeagueUI::Group& group, int rank = 0);

private:
    Ref<UILeagueGroupMark> m_Mark;
    Ref<Label> m_Rank, m_Name, m_PlayerCnt, m_Score;
};

#include "social/league/group_cells.h"

#include "app/tools/number_text.h"
#include "base/format.h"
#include "kit/localization.h"
#include "social/league/strings.h"

REGISTER_COMPONENT(UILeagueGroupMark, "LeagueGroupMark");
REGISTER_COMPONENT(UILeagueGroup, "LeagueGroup");

void UILeagueGroupMark::Assign(int group)
{
    const auto index = static_cast<std::size_t>(group);
    const bool isKnown = index < m_StockGroupIcons.size() && index < m_Tints.size();
    SetActive(m_Ground, isKnown);
    SetActive(m_Symbol, isKnown);
    if (!isKnown)
        return;
    m_Ground->Tint(m_Tints[index]);
    SetSprite(m_Symbol, m_StockGroupIcons[index]);
}

void UILeagueGroup::Assign(const LeagueUI::Group& group, int rank)
{
    m_Mark->Assign(group.Index);
    SetText(m_Rank, rank);
    SetText(m_Name, group.Name);
    SetText(m_PlayerCnt, Format(WLLocalization::Get(LeagueStrings::Players), group.Players));
    SetText(m_Score, KSGameTools::NumberText(group.Score));
}

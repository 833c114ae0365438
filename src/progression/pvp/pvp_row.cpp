#include "progression/pvp/pvp_row.h"

#include "app/tools/number_text.h"
#include "app/tools/unlocks.h"
#include "base/format.h"
#include "coreobjects/global_string.h"
#include "datacenters/data_center.h"
#include "kit/localization.h"
#include "progression/campaign/lock_windows.h"
#include "progression/deck/deck_windows.h"

REGISTER_COMPONENT(UIPVPItem, "PVPItem");

void UIPVPItem::Assign(const LeaderboardModel& model, bool isPrevious)
{
    m_Model = model;
    SetText(m_Rank, std::to_string(model.rank));
    SetText(m_Trophy, KSGameTools::NumberText(model.info.trophy));
    SetText(m_Name, model.info.name);
    ShowGuildMark(m_GuildMark, model.info.guildIconBack, model.info.guildIcon);
    SetText(m_Lv, Format(WLLocalization::Get(KSGlobalString::LEVEL), model.info.level));

    const bool isOwn = model.info.accID == DataCenter::Account().SerialNumber();
    SetActive(m_OwnMark, isOwn && !isPrevious);
    SetActive(m_ChallengeMark, !isOwn && !isPrevious);
    SetInteractable(m_Button, !isOwn && !isPrevious);
    SetActive(m_RankImg, isPrevious);
    if (isPrevious && !m_MedalTints.empty())
        m_RankImg->Tint(m_MedalTints[std::min(static_cast<std::size_t>(model.rank), m_MedalTints.size()) - 1]);
}

void UIPVPItem::Challenge()
{
    // A swipe leads to the page even while its button is locked.
    if (KSGameTools::IsUnlockPvp())
        ShowPVPDeckUI(m_Model.info.accID, m_Model.info.name);
    else
        ShowPvpLocked();
}

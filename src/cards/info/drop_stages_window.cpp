/*
 * Looks up two campaign stages for a material, the best one reached and the best one cleared, and
 * offers a link to each. ShowDialog keeps their serial numbers, which the two button handlers read
 * and Close resets. If no stage is reached, a message box appears and the window isn't opened.
 */
#include "cards/info/drop_stages_window.h"

#include "base/format.h"
#include "base/log.h"
#include "coreobjects/global_string.h"
#include "datacenters/data_center.h"
#include "kit/localization.h"
#include "lobby/lobby_links.h"
#include "ui/windows/message_box.h"

REGISTER_COMPONENT(UIShortCutWindowFixed, "CampaignShortCut");

void UIShortCutWindowFixed::ShowDialog(KSGameTools::eGetToppestCampaignType kind, const CoreObjects::Item& material)
{
    constexpr int BountiesText = 1600008241;
    const auto* const reached = KSGameTools::GetToppestCampaignByType(DataCenter::Account(), kind, false, &material);
    // The third argument makes the difference: true restricts the search to cleared stages.
    const auto* const cleared = KSGameTools::GetToppestCampaignByType(DataCenter::Account(), kind, true, &material);
    m_Campaign = reached ? reached->SerialNumber() : 0;
    m_StageX = cleared ? cleared->SerialNumber() : 0;
    const char* const name =
        kind == KSGameTools::eGetToppestCampaignType::AlienMaterial ? "AlienMaterial" : "WeanponMaterial";
    Log::Info(Format("GetToppestCampaignByType..{0} Mission:{1}", name, m_Campaign));
    Log::Info(Format("Finished GetToppestCampaignByType..{0} Mission:{1}", name, m_StageX));
    if (!reached) // The campaign has none for weapons.
        return UIMessage::Instance->Show(WLLocalization::Get(BountiesText),
                                         WLLocalization::Get(KSGlobalString::CONFIRM));
    // A stage can be reached without being cleared; the window then opens with the campaign link
    // alone.
    SetActive(m_StageButton, cleared != nullptr);
    if (cleared)
        SetText(m_StageText, WLLocalization::Get(cleared->Name().First().ID));
    Show(true);
}

void UIShortCutWindowFixed::Close()
{
    // Zero makes both handlers do nothing until the next ShowDialog.
    m_Campaign = m_StageX = 0;
    Show(false);
}

void UIShortCutWindowFixed::OnButtonCampaign()
{
    // Copied first, because Close sets the member to 0 before the link is followed.
    if (const std::int64_t mission = m_Campaign) {
        Close();
        LobbyLinks::ShowCampaignAt(mission);
    }
}

void UIShortCutWindowFixed::OnButtonStageX()
{
    if (const std::int64_t mission = m_StageX) {
        Close();
        LobbyLinks::ShowCampaignBattle(mission);
    }
}

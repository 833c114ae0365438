// Tells where a material comes from, with links to the best campaign stages for it.
#pragma once

#include "datacenters/campaign.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/text/label.h"
#include "ui/windows/sliding_frame.h"

class UIShortCutWindowFixed final : public UIWindowFixed
{
public:
    static void Describe(auto& type)
    {
        UIWindowFixed::Describe(type);
        type.Field("Stage", &UIShortCutWindowFixed::m_StageButton);
        type.Field("StageName", &UIShortCutWindowFixed::m_StageText);
        type.Method("GotoCampaign", &UIShortCutWindowFixed::OnButtonCampaign);
        type.Method("GotoStage", &UIShortCutWindowFixed::OnButtonStageX);
        type.Method("Close", &UIShortCutWindowFixed::Close);
    }

    void ShowDialog(KSGameTools::eGetToppestCampaignType kind, const CoreObjects::Item& material);
    void Close();

private:
    void OnButtonCampaign();
    void OnButtonStageX();

    Ref<Button> m_StageButton;
    Ref<Label> m_StageText;
    std::int64_t m_Campaign = 0, m_StageX = 0; // The best stage reached, and the best one cleared; 0: none, or closed.
};

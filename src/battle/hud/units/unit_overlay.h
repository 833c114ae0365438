// One unit's overhead UI: its bars, gauge, level, subtype and buff icons, and its deploy countdown.
#pragma once

#include "battle/hud/units/point_bar.h"
#include "battle/hud/units/unit_buffs.h"
#include "battle/hud/world_mark.h"

class UnitOverlay final : public HudPart
{
public:
    static void Describe(auto& type)
    {
        type.Field("Content", &UnitOverlay::m_Content);
        type.Field("HP", &UnitOverlay::m_HPBar);
        type.Field("Shield", &UnitOverlay::m_ShieldBar);
        type.Field("Fusion", &UnitOverlay::m_FusionBar);
        type.Field("Gauge", &UnitOverlay::m_HitSpeedImg);
        type.Field("Deploy", &UnitOverlay::m_DelpoyBar);
        type.Field("Level", &UnitOverlay::m_LVLabel);
        type.Field("OwnMark", &UnitOverlay::m_OwnMark);
        type.Field("SubType", &UnitOverlay::m_SubTypeImg);
        type.Field("Advantage", &UnitOverlay::m_Advantage);
        type.Field("Disadvantage", &UnitOverlay::m_Disadvantage);
        type.Field("BuffIcons", &UnitOverlay::m_BuffIconImgs);
        type.Field("OurColor", &UnitOverlay::m_OurColor);
        type.Field("TheirColor", &UnitOverlay::m_TheirColor);
        type.Field("PartnerColor", &UnitOverlay::m_PartnerColor);
        type.Field("Scales", &UnitOverlay::m_Scales);
        type.Field("RealTimeScale", &UnitOverlay::m_RealTimeScale);
        type.Field("SummonedScale", &UnitOverlay::m_SummonedScale);
        type.Field("FourTeamsScale", &UnitOverlay::m_FourTeamsScale);
    }

    void Initial(UnitView& view, int barSize);
    void ShowValues(bool show); // Cores show theirs anyway.

    UnitView* View() const { return m_View.Get(); } // null once it is destroyed
    bool IsShown() const { return m_Content->Active(); }
    const std::vector<ShownBuff>& Buffs() const { return m_Buffs; }

    void PulseHP() { m_HPBar->PerformBeat(); }
    void PulseShield() { m_ShieldBar->PerformBeat(); }

private:
    void Refresh() override;
    void RefreshShields();
    void RefreshBuffs();
    Color BarColor() const;

    Ref<SceneObject> m_Content;
    Ref<WLBattlePointBar> m_HPBar, m_ShieldBar, m_FusionBar;
    Ref<Image> m_HitSpeedImg, m_DelpoyBar; // each inside its track
    Ref<Label> m_LVLabel;
    Ref<SceneObject> m_OwnMark; // in two against two, on the player's own units
    Ref<Image> m_SubTypeImg;
    Ref<SceneObject> m_Advantage, m_Disadvantage; // of the choosing unit over this one
    std::vector<Ref<Image>> m_BuffIconImgs;
    Color m_OurColor, m_TheirColor, m_PartnerColor;
    std::vector<float> m_Scales; // by the unit's HPBarSize
    float m_RealTimeScale = 1, m_SummonedScale = 1, m_FourTeamsScale = 1;

    Ref<UnitView> m_View;
    const KSWardlineAI* m_Unit = nullptr;
    float m_DelpoyTime = 0;
    std::vector<ShownBuff> m_Buffs, m_NewBuffs;
};

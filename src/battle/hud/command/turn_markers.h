// Shows whose turn it is: an arrow over the acting unit, a line while another player chooses, and a banner that
// describes a special skill while it is cast.
#pragma once

#include "battle/hud/world_mark.h"
#include "engine/audio/audio_source.h"
#include "engine/ui/image.h"
#include "engine/ui/text/label.h"

class TurnMarkers final : public HudPart
{
public:
    static void Describe(auto& type)
    {
        type.Field("Mark", &TurnMarkers::m_Mark);
        type.Field("Arrow", &TurnMarkers::m_Arrow);
        type.Field("OurColor", &TurnMarkers::m_OurColor);
        type.Field("TheirColor", &TurnMarkers::m_TheirColor);
        type.Field("TurnSound", &TurnMarkers::m_TurnSound);
        type.Field("Banner", &TurnMarkers::m_Banner);
        type.Field("BannerIcon", &TurnMarkers::m_BannerIcon);
        type.Field("BannerName", &TurnMarkers::m_BannerName);
        type.Field("BannerText", &TurnMarkers::m_BannerText);
        type.Field("Waiting", &TurnMarkers::m_Waiting);
        type.Field("WaitingText", &TurnMarkers::m_WaitingText);
    }

    void OnEvent(const BattleEvent& event) override;

private:
    void Refresh() override;
    void ShowWaiting();
    Color ColorOf(const KSWardlineAI& unit) const { return IsOurs(unit.PlayerID) ? m_OurColor : m_TheirColor; }

    Ref<WorldMark> m_Mark;
    Ref<Image> m_Arrow;
    Color m_OurColor, m_TheirColor;
    Asset<Sound> m_TurnSound; // when the player has to choose
    Ref<Image> m_Banner, m_BannerIcon;
    Ref<Label> m_BannerName, m_BannerText;
    Ref<Image> m_Waiting;
    Ref<Label> m_WaitingText;

    const KSWardlineAI* m_Choosing = nullptr;
};

// Gives every unit on the screen its overlay and its floating texts, and turns the battle's events into those texts.
#pragma once

#include "battle/hud/units/floating_combat_text.h"
#include "battle/hud/units/unit_overlay.h"

class UnitOverlays final : public HudPart
{
public:
    static void Describe(auto& type)
    {
        type.Field("Overlay", &UnitOverlays::m_OverlayPrefab);
        type.Field("Texts", &UnitOverlays::m_TextsPrefab);
        type.Field("PopResource", &UnitOverlays::m_PopResource);
        type.Field("PointRoot", &UnitOverlays::m_PointRoot);
        type.Field("PointRoot2", &UnitOverlays::m_PointRoot2);
        type.Field("TextRoot", &UnitOverlays::m_TextRoot);
        type.Field("RealTimeTextScale", &UnitOverlays::m_RealTimeTextScale);
        type.Field("BuffTooltip", &UnitOverlays::m_BuffTooltip);
    }

    void IsShowHPValue(bool show);

    void OnEvent(const BattleEvent& event) override;

private:
    struct Marks
    {
        void Arrange(const BattleEvent& event);

        Ref<UnitOverlay> Overlay;
        Ref<KSFloatingCombatText> FCT; // in a layer of its own, over all bars
        // The overlay's place in its layer, while a melee attack brings it to the front.
        std::optional<std::size_t> OwnPlace{};
    };

    void Begin() override;
    void Refresh() override;
    void Add(UnitView& view);
    Marks* Find(const UnitView* view);
    void ShowBuffTooltip(const UnitView* view);
    void ShowText(const BattleEvent& event, KSFloatingCombatText& texts) const;

    Asset<Template> m_OverlayPrefab, m_TextsPrefab, m_PopResource;
    Ref<SceneObject> m_PointRoot, m_PointRoot2; // Large bars lie in the second, in front.
    Ref<SceneObject> m_TextRoot;
    float m_RealTimeTextScale = 1; // for the crowded field
    Ref<KSBattleBuffTooltip> m_BuffTooltip;

    std::vector<Marks> m_Marks;
    bool m_ShowsValues = false;
};

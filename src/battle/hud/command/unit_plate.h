// The attacker or the target in the skill panel: face, name, level and subtype, and its attributes on a long press.
#pragma once

#include "coreobjects/records/cards.h"
#include "engine/ui/image.h"
#include "engine/ui/text/label.h"
#include "simulation/units/unit.h"

class KSBattleAttrTooltip final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Values", &KSBattleAttrTooltip::m_Values);
        type.Field("ClassIcon", &KSBattleAttrTooltip::m_ClassIcon);
    }

    // Fills the sheet without showing it.
    void ShowAttrTooltip(const CoreObjects::Card& card, int level);

private:
    std::vector<Ref<Label>> m_Values; // HP, critical, damage, defence, speed, class; each in its row
    Ref<Image> m_ClassIcon;
};

class UnitPlate final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Face", &UnitPlate::m_Face);
        type.Field("Name", &UnitPlate::m_Name);
        type.Field("Level", &UnitPlate::m_Level);
        type.Field("HP", &UnitPlate::m_HP);
        type.Field("SubType", &UnitPlate::m_SubType);
        type.Field("SPFrame", &UnitPlate::m_SPFrame);
        type.Field("Tooltip", &UnitPlate::m_Tooltip);
    }

    void Show(const KSWardlineAI& unit);

private:
    Ref<Image> m_Face, m_SubType;
    Ref<Label> m_Name, m_Level, m_HP;
    Ref<SceneObject> m_SPFrame;
    Ref<KSBattleAttrTooltip> m_Tooltip;

    const KSWardlineAI* m_Unit = nullptr;
};

// The command panel: while one of the player's units has the turn, it shows attacker and target, and takes the choice
// between the attack and the special skill.
#pragma once

#include "battle/hud/command/tooltip.h"
#include "battle/hud/command/unit_plate.h"
#include "battle/hud/hud_part.h"
#include "battle/hud/unit_hints.h"
#include "engine/ui/controls/button.h"

// One of the two skills.
class SkillChoice final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Command", &SkillChoice::m_Command);
        type.Field("Icon", &SkillChoice::m_Icon);
        type.Field("Descriptions", &SkillChoice::m_Descriptions);
        type.Field("Cooldown", &SkillChoice::m_Cooldown);
        type.Field("CooldownText", &SkillChoice::m_CooldownText);
        type.Field("Silenced", &SkillChoice::m_Silenced);
    }

    SKILL_TRIGGER Command() const { return static_cast<SKILL_TRIGGER>(m_Command); }
    KSBattleSkillButton& SkillButton() const { return *Object().Get<KSBattleSkillButton>(); }

    void Show(const KSWardlineAI& unit);

private:
    int m_Command = 0;
    Ref<Image> m_Icon, m_Cooldown;
    std::vector<Ref<Label>> m_Descriptions; // on the button, and in its tooltip
    Ref<Label> m_CooldownText;
    Ref<SceneObject> m_Silenced;

    std::int64_t m_Skill = 0;
    int m_Level = 0;
};

class SkillPanel final : public HudPart
{
public:
    static void Describe(auto& type)
    {
        type.Field("Panel", &SkillPanel::m_Panel);
        type.Field("Attacker", &SkillPanel::m_Attacker);
        type.Field("Target", &SkillPanel::m_Target);
        type.Field("Even", &SkillPanel::m_TargetEven);
        type.Field("Up", &SkillPanel::m_TargetUp);
        type.Field("Down", &SkillPanel::m_TargetDown);
        type.Field("Skills", &SkillPanel::m_Skills);
        type.Field("TimeLeft", &SkillPanel::m_TimeLeft);
        type.Field("HiddenBy", &SkillPanel::m_HiddenBy);
        type.Field("AboveHand", &SkillPanel::m_AboveHand);
    }

    bool IsSkillPanelShow() const { return m_Panel->Active(); }
    void SetCommand(SKILL_TRIGGER command); // or shows why the unit can't

    void OnEvent(const BattleEvent& event) override;

private:
    void Begin() override;
    void Refresh() override;
    void ShowTimeLeft();
    void HintTargets(const KSWardlineAI* unit);

    Ref<SceneObject> m_Panel;
    Ref<UnitPlate> m_Attacker, m_Target;
    Ref<SceneObject> m_TargetEven, m_TargetUp, m_TargetDown; // by the type advantage
    std::vector<Ref<SkillChoice>> m_Skills;
    Ref<Image> m_TimeLeft;
    std::vector<Ref<SceneObject>> m_HiddenBy; // other panels, while they are open
    float m_AboveHand = 0;                    // how far it moves up when there is a hand

    int m_TurnFrame = 0;            // when the turn began
    std::optional<int> m_SentFrame; // when the command was sent
    UnitHints m_Hints;
};

#include "battle/hud/command/skill_panel.h"

#include "app/content/skill_text.h"
#include "base/format.h"
#include "base/log.h"
#include "battle/hud/hud_lookups.h"
#include "datacenters/cards/type_advantage.h"
#include "kit/localization.h"
#include "ui/windows/message_box.h"

REGISTER_COMPONENT(SkillChoice, "SkillChoice");
REGISTER_COMPONENT(SkillPanel, "SkillPanel");

void SkillChoice::Show(const KSWardlineAI& unit)
{
    const KSUnitSkill* const skill = unit.Skills.GetSkill(Command());
    Object().Active(skill != nullptr);
    if (!skill)
        return;

    const int displayed = CoreObjects::Unit::Resolve(unit.Data.Serial)
                              ->DisplayedSkill(Command() == SKILL_TRIGGER::TRIGGER_ATTACK ? 1 : 2);
    if (const std::int64_t serial = displayed ? displayed : skill->Data.Serial;
        serial != m_Skill || unit.Level != m_Level) {
        m_Skill = serial;
        m_Level = unit.Level;
        m_Icon->Sprite(HudLookups::SkillIcon(serial));
        for (const Ref<Label>& description : m_Descriptions)
            SetText(description, SkillText(serial, unit.Level));
    }

    const SkillCooldown cooldown = skill->Display();
    const bool isReady = cooldown.Fraction <= 0;
    SetActive(m_Cooldown, !isReady);
    SetActive(m_CooldownText, !isReady);
    m_Cooldown->Amount(cooldown.Fraction);
    SetText(m_CooldownText, cooldown.RemainCD);
    SkillButton().Interactable = isReady;
    Object().Get<Button>()->Interactable(isReady);

    const bool isSilenced = unit.Skills.IsSilenced(Command());
    SetActive(m_Silenced, isSilenced);
    m_Icon->Gray(isSilenced);
    Object().Get<Image>()->Gray(isSilenced);
}

void SkillPanel::Begin()
{
    SetActive(m_Panel, false);
    for (const Ref<SkillChoice>& skill : m_Skills)
        skill->SkillButton().OnTap.Add(this, [this, command = skill->Command()] { SetCommand(command); });
    if (Battle().Cards.GetPlayerCards(MainID()).IsDealt())
        RectTransform::Ensure(Object()).AnchoredPosition({0, m_AboveHand});
}

void SkillPanel::OnEvent(const BattleEvent& event)
{
    if (event.Type == BattleEvent::Kind::TurnStarted) {
        m_TurnFrame = Battle().GameFrame();
        m_SentFrame.reset();
    }
}

void SkillPanel::SetCommand(SKILL_TRIGGER command)
{
    constexpr int IsSilenced = 1820002, NoTargetInRange = 1070010;
    const KSWardlineAI* const unit = ChoosingUnit();
    if (!unit)
        return;
    switch (Battle().CheckCommand(MainID(), command)) {
    case CommandCheck::Accepted:
        m_SentFrame = Battle().GameFrame();
        return Module().Send(KSLSAction::CreateCommand(MainID(), unit->SID, static_cast<int>(command)));
    case CommandCheck::NoSuchSkill:
        return Log::Error(
            Format("[WLBattle::SetCommand] trigger condition {0} skill not found", static_cast<int>(command)));
    case CommandCheck::Silenced:
        return UIMessage::Instance->PopHint(WLLocalization::Get(IsSilenced), 2);
    case CommandCheck::NoTargets:
        return UIMessage::Instance->PopHint(WLLocalization::Get(NoTargetInRange), 2);
    case CommandCheck::WrongTurn:
    case CommandCheck::NotReady:
        return;
    }
}

void SkillPanel::Refresh()
{
    // The panel hides as soon as the command is sent, and reappears if the word is lost or ignored.
    constexpr int MaxFramesInFlight = 2 * 32;
    const bool isSent = m_SentFrame && Battle().GameFrame() - *m_SentFrame < MaxFramesInFlight;
    const bool isCovered = std::ranges::any_of(m_HiddenBy, [](const auto& panel) { return panel->Active(); });
    const KSWardlineAI* const unit = isSent || isCovered ? nullptr : ChoosingUnit();
    SetActive(m_Panel, unit != nullptr);
    HintTargets(unit);
    if (!unit)
        return;

    using enum KSGlobalEnum::ETypeAdvantageResult;
    const KSWardlineAI& target = *unit->Target();
    const auto advantage = KSGameTools::GetTypeAdvantage(unit->Data.SubType, target.Data.SubType);
    SetActive(m_TargetEven, advantage == None);
    SetActive(m_TargetUp, advantage == Advantage);
    SetActive(m_TargetDown, advantage == Disadvantage);
    m_Attacker->Show(*unit);
    m_Target->Show(target);
    for (const Ref<SkillChoice>& skill : m_Skills)
        skill->Show(*unit);
    ShowTimeLeft();
}

void SkillPanel::ShowTimeLeft()
{
    const float limit = Battle().TimeToChoose(MainID()).ToFloat();
    const float spent = (KSGlobalDefine::GAME_FRAME_FIXED_SECONDS * (Battle().GameFrame() - m_TurnFrame)).ToFloat();
    SetActive(m_TimeLeft, limit > 0);
    if (limit > 0)
        m_TimeLeft->Amount(1 - spent / limit);
}

// While a skill's button is pressed, the units that it would hit are highlighted.
void SkillPanel::HintTargets(const KSWardlineAI* unit)
{
    std::vector<const KSWardlineAI*> reached;
    for (const Ref<SkillChoice>& skill : m_Skills) {
        if (!unit || !skill->SkillButton().IsDown())
            continue;
        if (const auto scope = unit->Skills.PreviewScope(skill->Command()))
            reached.assign(scope->Targets.begin(), scope->Targets.end());
    }
    m_Hints.Show(Scene(), std::move(reached));
}

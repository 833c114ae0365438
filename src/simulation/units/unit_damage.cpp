// A unit's hit points: the damage pipeline, healing, and predicted hits.
#include "datacenters/cards/type_advantage.h"
#include "simulation/battle_simulation.h"

// The amount passes through the attacker's attack buffs, this unit's hurt buffs and
// ApplyAttacker() before it reaches the hit points. Skills cast on the way can call back into this
// unit, so the order of the steps matters.
void KSWardlineAI::UnderAttack(KSWardlineAI* attacker, int skillDamage, bool forceDamage, ETextType text)
{
    const int finalAtk = attacker && !forceDamage ? attacker->Buffs.GetFinalAttack(skillDamage) : skillDamage;
    int damage = forceDamage ? finalAtk : Buffs.GetFinalHurtDamage(finalAtk);
    bool critical = false;
    if (attacker)
        damage = ApplyAttacker(*attacker, damage, critical);
    // Settled with the value before this unit's own reductions, because that is what UnderLockOn()
    // stored. It comes before the early return, so a fully absorbed hit also clears its
    // prediction.
    if (!forceDamage)
        RecoverPredict(attacker, finalAtk);
    if (damage <= 0)
        return;

    Buffs.AIUnderAttack();
    // The substitute takes the reduced amount as forced damage, and this unit loses no hit points.
    if (KSWardlineAI* const substitute = Bonds.Substitute())
        return substitute->UnderAttack(attacker, damage, true);

    // With 30 HP left, a hit of 50 leaves 0, or 1 under IsGuideCheat. The event and the life steal
    // still use the full 50.
    HP.Current = std::max(HP.Current - damage, IsGuideCheat ? 1 : 0);
    Battle.Emit({.Type = BattleEvent::Kind::Damaged,
                 .Unit = this,
                 .Other = attacker,
                 .Value = damage,
                 .Text = critical ? ETextType::Critical : text});
    if (attacker)
        attacker->RecoveryHP(attacker->Buffs.LifeSteal(damage));
    if (!forceDamage)
        ShowHit(attacker, critical);

    // m_IsDying is set before the kill is credited, so a further hit from the killer's skills ends
    // here without a second kill.
    if (HP.Current > HP.Minimal) {
        Skills.CastSkill(SKILL_TRIGGER::TRIGGER_SELF_HP);
    } else if (!IsDeadOrWillDestroy() && !std::exchange(m_IsDying, true)) {
        if (attacker)
            attacker->GetLastHit();
        ChangeState(StateID::DEATH);
    }
}

void KSWardlineAI::GetLastHit()
{
    ++TotalKillCount;
    Skills.CastSkill(SKILL_TRIGGER::TRIGGER_KILL);
}

// Type advantage, critical hit and defence. Single IEEE operations round alike on every machine.
int KSWardlineAI::ApplyAttacker(KSWardlineAI& attacker, int damage, bool& critical)
{
    const BattleConfig& config = Battle.Tables.Config;
    // Fractions are cut off: a factor of 1.5 turns 25 into 37.
    if (KSGameTools::GetTypeAdvantage(attacker.Data.SubType, Data.SubType) ==
        KSGlobalEnum::ETypeAdvantageResult::Advantage)
        damage = TruncateToInt(config.TypeAdvantagePlus * damage);

    // A final value of 25 wins on a roll below 25. The roll is drawn even when the chance is 0, so
    // the random sequence advances alike for each call.
    critical = attacker.Buffs.Final(BUFF_EFFECT::CRITICAL, attacker.Data.Critical) > Battle.SecondRandom.Next(100);
    if (critical) {
        const FInt32 coefficient = attacker.Buffs.Final(BUFF_EFFECT::CRITICAL_COE, config.CriticalCoefficient);
        damage = RoundToInt(coefficient.ToFloat() * static_cast<float>(damage));
        attacker.Skills.TriggerAttackResultSkill({.IsCritical = true});
        Skills.TriggerUnderAttackResultSkill({.IsCritical = true});
    }

    // A shield can make the amount negative, and so can defence: the two signs must not cancel into damage.
    const float taken = Buffs.Final(BUFF_EFFECT::DEFENCE, Data.Defence).ToFloat() * -0.01f + 1;
    // Defence 25 gives a factor of 0.75, so 40 becomes 30. At 100 or more nothing positive is
    // left, and UnderAttack() stops there.
    return TruncateToInt(taken * static_cast<float>(std::max(damage, 0)));
}

void KSWardlineAI::ShowHit(const KSWardlineAI* attacker, bool critical)
{
    // Raised with the attacker's serial for logics that wait for a certain attacker; the event
    // below carries no id.
    if (attacker)
        GlobalStateCheckCondition(CondType::HIT, attacker->Data.Serial);
    GlobalStateCheckCondition(critical ? CondType::CRITICAL : CondType::HIT);
    Battle.Emit({.Type = BattleEvent::Kind::Hit, .Unit = this, .Other = attacker, .Value = critical});
}

void KSWardlineAI::RecoveryHP(int addHP, ETextType text, std::int64_t stringID)
{
    if (addHP == 0 || m_IsDying || IsDeadOrWillDestroy())
        return;
    if (addHP < 0) {
        // The clamp keeps the negation from overflowing, as the lowest int has no positive
        // counterpart.
        UnderAttack(nullptr, -std::max(addHP, -INT32_MAX), true, text);
    } else {
        // At 90 of 100 HP, a heal of 25 adds 10, and the event reports 10.
        addHP = std::min(addHP, HP.Maxmal - HP.Current);
        HP.Current += addHP;
        Battle.Emit(
            {.Type = BattleEvent::Kind::Healed, .Unit = this, .Serial = stringID, .Value = addHP, .Text = text});
    }
    // Checked again because the damage branch may have killed the unit.
    if (!IsDeadOrWillDestroy())
        Skills.CastSkill(SKILL_TRIGGER::TRIGGER_SELF_HP);
}

void KSWardlineAI::UnderLockOn(const KSWardlineAI* attacker, int skillDamage)
{
    // Buffed the same way as in UnderAttack(), so the hit finds its node by value. If the
    // attacker's buffs change in flight, the values differ and the node stays until it ages out.
    const int value = attacker && skillDamage > 0 ? attacker->Buffs.GetFinalAttack(skillDamage) : skillDamage;
    m_PredicNodes.push_back({attacker, value, 0});
    m_PredictedDamage += value;
}

void KSWardlineAI::RecoverPredict(const KSWardlineAI* attacker, int finalAtk)
{
    // Among equal hits of one attacker the oldest is removed. Without a match the sum stays as it
    // is.
    const auto node = std::ranges::find_if(
        m_PredicNodes, [&](const PredicNode& open) { return open.Attacker == attacker && open.Value == finalAtk; });
    if (node != m_PredicNodes.end()) {
        m_PredictedDamage -= node->Value;
        m_PredicNodes.erase(node);
    }
}

void KSWardlineAI::ResetPredictHp()
{
    m_PredicNodes.clear();
    m_PredictedDamage = 0;
}

void KSWardlineAI::AgePredictions()
{
    for (PredicNode& node : m_PredicNodes)
        node.AccTime += KSGlobalDefine::GAME_FRAME_FIXED_SECONDS;
    // Nodes are appended and age together, so the front is the oldest and the loop can stop at the
    // first young one. The front is also the first match for its own values, so each pass removes
    // it.
    while (!m_PredicNodes.empty() && m_PredicNodes.front().AccTime >= KSGlobalDefine::OLD_PREDIC_TIME)
        RecoverPredict(m_PredicNodes.front().Attacker, m_PredicNodes.front().Value);
}

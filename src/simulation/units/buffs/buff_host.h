// The buffs on one unit: binding under the immunity and stacking rules, ageing, removal, and the resulting stat
// modifiers.
#pragma once

#include "simulation/units/buffs/buff.h"

#include <string_view>
#include <vector>

class BuffHost
{
public:
    explicit BuffHost(KSWardlineAI& unit) : m_Unit(unit) {}

    void BindBUFF(const BuffData& data, KSWardlineAI* caster, int level, FInt32 levelRatio);

    // Ages every buff by one step and counts one own action, then drops the expired ones. Once per turn.
    void DoBuff() { Age(true); }
    // The same for a real-time unit, once per frame. A frame isn't an action; CountAction() counts one for each attack.
    void DoBuffFrame()
    {
        if (!m_Buffs.empty())
            Age(false);
    }
    void CountAction() { Count(BuffCancel::Event::Action); }

    // Removes the expired buffs and runs their end steps. Once per frame, so that none outlasts what ended it.
    void DropEnded();

    // These only mark buffs as expired: from then on they have no effect.
    void RemoveBuff(const BuffData& data);
    void RemoveBuff(BUFF_TYPE type, std::string_view buffClass); // an empty class: all of that type
    void RemoveBuffWithEffect(BUFF_EFFECT effect);
    // Ends them all immediately.
    void RemoveAllBuff();

    void HideBuffIcon(); // of those that the next own action ends

    // What cancel conditions count.
    void AICastSkillAttack() { Count(BuffCancel::Event::Attack); }
    void AIUnderAttack() { Count(BuffCancel::Event::HitTaken); }
    void AIChangeState(bool pushedBack); // whether the state just entered runs the push-back logic

    // Expired buffs are ignored from here on.
    bool HasBuff(std::int64_t serial) const;
    bool HasBuffWithType(BUFF_EFFECT effect) const { return MayHave(effect) && HasLive(effect); }
    bool HasBuffWithTypeNClass(BUFF_EFFECT effect, std::string_view buffClass) const;
    const SkillData* HasRangeBuff() const; // the attack skill that a NEAR_TO_FAR buff lends
    bool HidesModel() const;               // for the view: the unit is shown neither with its model nor with its bars

    // A stat after the buffs of one effect. ATK_RANGE includes NEAR_TO_FAR.
    FInt32 Final(BUFF_EFFECT effect, FInt32 value) const { return m_Effects ? Modified(effect, value) : value; }
    int GetFinalAttack(int damage) const;
    int GetFinalHurtDamage(int damage); // after immunity and shields, which it uses up
    int LifeSteal(int damageDealt) const;

    struct Shield
    {
        int Current = 0;
        int Maximum = 0;
    };
    Shield ShieldPoints() const;

    // In the order they were bound. The battle's SkillRuntime owns them.
    const std::vector<KSWLBuff*>& List() const { return m_Buffs; }
    void AddToHash(StateHash& hash) const;

private:
    static std::uint32_t Bit(BUFF_EFFECT effect) { return 1u << static_cast<int>(effect); }
    bool MayHave(BUFF_EFFECT effect) const { return m_Effects & Bit(effect); }
    template <class Match> const KSWLBuff* FindLive(Match match) const;
    bool HasLive(BUFF_EFFECT effect) const;
    void Count(BuffCancel::Event event);
    FInt32 Modified(BUFF_EFFECT effect, FInt32 value) const;
    bool IsCanBindBuff(const BuffData& data, KSWLBuff*& mergeTarget);
    void Age(bool countsAsAction);

    KSWardlineAI& m_Unit;
    std::vector<KSWLBuff*> m_Buffs;
    std::uint32_t m_Effects = 0; // a bit for each effect in the list, so that most queries need no search
};

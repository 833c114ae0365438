// The skills, buffs and projectiles of one battle. Like units, skills and buffs keep their address for the battle's
// lifetime: a projectile may outlive its caster, and a cast may end the very skill or buff that it comes from.
#pragma once

#include "simulation/units/buffs/buff.h"
#include "simulation/units/skills/projectile.h"

#include <deque>
#include <memory>

struct CardData;

class SkillRuntime
{
public:
    // Skills can trigger each other without end. Casts and projectiles beyond these limits are dropped.
    static constexpr int MaxNestedCasts = 256; // that follow from one cast, at any depth
    static constexpr std::size_t MaxProjectiles = 1024;

    explicit SkillRuntime(BattleSimulation& battle) : m_Battle(battle) {}

    // Moves the projectiles. One that is launched meanwhile starts in the next frame.
    void DoGameTurn();

    // A card's skill, from its side's launch point, and then its special skills whose conditions hold.
    void CastCard(WLBattlePlayerID player, const DeckCard& card, FVector3 to);
    void CastRaceCard(WLBattlePlayerID player, const DeckCard& card, std::int64_t targetCardID, FVector3 to);
    void CastGuardian(WLBattlePlayerID player, const CardData& card); // at the centre of the field

    const std::deque<KSProjectile>& Projectiles() const { return m_Projectiles; } // the oldest first
    void AddProjectile(KSSkill& skill, FVector3 from, FVector3 to, KSWardlineAI* target);

    template <class Skill, class... Arguments> Skill& Make(Arguments&&... arguments)
    {
        return static_cast<Skill&>(
            *m_Skills.emplace_back(std::make_unique<Skill>(std::forward<Arguments>(arguments)...)));
    }
    KSWLBuff& Keep(const KSWLBuff& buff) { return m_Buffs.emplace_back(buff); }

    // A scope guard for the duration of a cast.
    class NestedCast
    {
    public:
        explicit NestedCast(SkillRuntime& runtime) : m_Runtime(runtime), m_IsOutermost(runtime.m_NestedCasts++ == 0) {}
        ~NestedCast()
        {
            if (m_IsOutermost)
                m_Runtime.m_NestedCasts = 0;
        }
        NestedCast(const NestedCast&) = delete;

        bool IsAllowed() const { return m_Runtime.m_NestedCasts <= MaxNestedCasts; }

    private:
        SkillRuntime& m_Runtime;
        bool m_IsOutermost;
    };

    void AddToHash(StateHash& hash) const;

private:
    void Cast(KSCardSkill* skill, WLBattlePlayerID player, const CardData& data, const DeckCard* card, FVector3 to);

    BattleSimulation& m_Battle;
    std::vector<std::unique_ptr<KSSkill>> m_Skills;
    std::deque<KSWLBuff> m_Buffs;
    std::deque<KSProjectile> m_Projectiles;
    int m_ProjectileCount = 0;
    int m_NestedCasts = 0;
};

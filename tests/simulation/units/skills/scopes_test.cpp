// Which targets each kind of scope finds.
#include "tests/simulation/units/skills/skill_bench.h"

#include <set>

namespace {

// Turns each search into a short string. Arrange compiles one scope into skill 1 and places units
// with one-letter names around the caster. Found runs the search and joins the letters in the
// order of the targets, so a test checks the order as well as the choice. Arrange has to come
// first, as it builds the battle and sets the caster.
class Scopes : public SkillBench
{
protected:
    static constexpr int Mark = 1;

    // The caster O stands at the centre and aims at b.
    //   a: an ally, 500 HP.           b: an enemy at 2, 600 HP.        c: an enemy at 4, 200 of 200 HP, marked.
    //   d: an enemy devil at 3, aside, 900 HP.     f: a flying enemy at 1.      K: a core.
    void Arrange(std::string_view scope, const Fields& more = {})
    {
        Buff(Mark, "0");
        Unit(10, {{"MinHP", 200}});
        Unit(11, {{"Race", 2}});
        // AirFire and the exclusion are reset each time, because Row merges and would keep them
        // from the case before. The row of `more` comes after, so that it wins.
        Skill(1, "13", scope, {}, {{"AirFire", 0}, {"ExcludedCondID", ""}});
        Row("Skill", 1, more);
        Start();
        // The keys point to units of the previous battle, which Start has just destroyed.
        m_Names.clear();
        m_Caster = &Named('O', Spawn(Me));
        Named('a', Spawn(Me, {0, 0, -1})).HP.Current = 500;
        // The target is set before anything searches, since scopes such as "7" and "13 2" return
        // it.
        m_Caster->SetTarget(&Named('b', Spawn(Enemy, {0, 0, 2})));
        m_Caster->Target()->HP.Current = 600;
        Bind(Named('c', Spawn(Enemy, {0, 0, 4}, 10)), Mark);
        Named('d', Spawn(Enemy, {3, 0, 0}, 11)).HP.Current = 900;
        Named('f', Spawn(Enemy, {0, 0, 1}, Flier));
    }

    // "no" when the scope fails.
    std::string Found()
    {
        KSUnitSkill& skill = Give(*m_Caster, 1);
        if (!skill.DoScope())
            return "no";
        std::string names;
        // Units without a name are the two cores, which Start spawns itself, so they share the
        // letter K.
        for (const KSWardlineAI* const unit : skill.Scope.Targets)
            names += m_Names.contains(unit) ? m_Names[unit] : 'K';
        return names;
    }

    // Returns the unit, so that it can be named, placed and changed in one expression.
    KSWardlineAI& Named(char name, KSWardlineAI& unit)
    {
        m_Names[&unit] = name;
        return unit;
    }

    KSWardlineAI* m_Caster = nullptr;
    std::map<const KSWardlineAI*, char> m_Names;
};

TEST_F(Scopes, EachKindFindsItsUnitsInOrder)
{
    // Exclusion 1 drops the marked c. Exclusion 3 refers to 1 and 2 and drops the cores as well,
    // so "dcbK" becomes "dbK" with the first and "db" with the third.
    Row("SkillScopeExcluded", 1, {{"ExcludedType", 2}, {"ExcludedPara1", "77 1"}});
    Row("SkillScopeExcluded", 2, {{"ExcludedType", 1}, {"ExcludedPara1", "1 0"}});
    Row("SkillScopeExcluded", 3, {{"ExcludedType", 3}, {"ExcludedPara1", "1 2"}});
    // Scope 9 looks for a boss, so the enemy must be devils: "9 4" finds their core, while "9 0"
    // fails for the caster's own side.
    m_Setup.Players[1].Race = KSGlobalEnum::RACE_TYPE::DEVIL;
    // HP and percentage rank differently on purpose. By HP, c with 200 comes before b with 600. By
    // percentage, c is full, so b at 60% and d at 90% come first.
    const struct
    {
        const char* Scope;
        const char* Units;
        Fields More = {};
    } cases[] = {
        {"0", "O"},
        {"6", ""},
        {"7", "b"},
        {"11", "no"},
        {"9 4", "K"},
        {"9 0", "no"},              // only devils have a boss
        {"4 4 0 3.5 0 0 0", "dcb"}, // c's edge is just in reach
        {"4 4 0 3.49 0 0 0", "db"},
        {"4 4 0 2 0 0 0", "fb", {{"AirFire", 1}}},
        {"4 5 0 2 0 0 0", "aOb"},
        {"4 2 0 2 0 0 0", "aOb"},
        {"4 6 0 9 0 0 0", ""},    // no such side
        {"4 4 0 9 1 2 0", "bd"},  // the nearest
        {"4 4 0 9 1 3 0", "dcb"}, // enough for all: not sorted
        {"4 4 0 9 4 0 2", "bd"},  // the strongest, in reverse
        {"4 4 0 9 4 1 1", "c"},
        {"4 4 0 9 5 1 3", "c"},
        {"4 4 0 9 6 2 0", "d"},
        {"4 4 0 9 7 0 0", ""},
        {"4 4 0 30 0 0 0", "dcbK"},
        {"4 4 0 30 0 0 0", "dbK", {{"ExcludedCondID", "1"}}},
        {"4 4 0 30 0 0 0", "db", {{"ExcludedCondID", "3"}}},
        {"3 4 2 2 0 0", "cbK"}, // a band along the field
        {"3 4 2 2 1 0", ""},
        {"3 6 2 2 0 0", "no"},
        {"13 0", "O"},
        {"13 1", "aO"},
        {"13 2", "b"},
        {"13 3", "fdcb"},
        {"13 3", "fdb", {{"ExcludedCondID", "1"}}},
        {"13 4", "no"},
        {"14 0 0", "aO"},
        {"14 1 2 0 1 2", "cb"}, // the lowest HP
        {"14 1 2 1 1 2", "bd"}, // the lowest HP percentage
        {"14 1 2 0 0 1", "f"},
        {"14 1 3 1 5", "c"},
        {"14 0 3 1 5", "no"},
    };
    for (const auto& test : cases) {
        Arrange(test.Scope, test.More);
        EXPECT_EQ(Found(), test.Units) << test.Scope;
    }
}

TEST_F(Scopes, TheOwnPlayerIsNotItsPartner)
{
    // Makes room for a second player on each side. The partner's unit stands on the caster's own
    // spot, so distance can't be what leaves it out.
    m_Setup.Players.resize(4);
    for (const auto& [scope, units] : {std::pair("4 0 0 2 0 0 0", "aO"), std::pair("4 3 0 2 0 0 0", "aOp")}) {
        Arrange(scope);
        Named('p', Spawn({0, 1}));
        EXPECT_EQ(Found(), units);
    }
}

TEST_F(Scopes, RandomPicksStayTheSameWithinAnActionAndVaryBetweenActions)
{
    Arrange("14 1 1 2");
    std::set<std::string> picks;
    for (int action = 0; action < 200; ++action) {
        // PreDoScope and PostDoScope enclose one action. Both searches between them must give the
        // same picks, and the next action draws again.
        m_Caster->Skills.PreDoScope();
        const std::string found = Found();
        ASSERT_EQ(found, Found());
        ASSERT_NE(found.at(0), found.at(1));
        picks.insert(found);
        m_Caster->Skills.PostDoScope();
    }
    // Two different units, in order, out of b, c, d and f: 4 * 3 = 12 pairs. 200 actions make it
    // very unlikely to miss one.
    EXPECT_EQ(picks.size(), 4u * 3);
}

TEST_F(Scopes, APreviewPredictsTheCastAndChangesNothing)
{
    for (const char* const scope : {"4 1 0 9 2 1 0", "12 0 5", "5 4 2 9 0"}) {
        Arrange(scope);
        KSUnitSkill& skill = Give(*m_Caster, 1);
        // Taken after Give, because adding the skill changes the unit. The preview is compared
        // before the real cast, which is allowed to change the battle.
        const std::uint64_t hash = m_Battle->Hash();
        const std::optional<KSSkillScope> preview = m_Caster->Skills.PreviewScope(SKILL_TRIGGER::TRIGGER_ACTION);
        EXPECT_EQ(m_Battle->Hash(), hash) << scope;
        ASSERT_TRUE(preview && skill.DoScope()) << scope;
        EXPECT_EQ(preview->Targets, skill.Scope.Targets) << scope;
        EXPECT_EQ(preview->Pos, skill.Scope.Pos) << scope;
    }
}

TEST_F(Scopes, RandomPointsFillTheirDisc)
{
    Arrange("12 1 2");
    KSUnitSkill& skill = Give(*m_Caster, 1);
    skill.TargetPos = {5, 0, 5};
    std::set<std::pair<bool, bool>> quadrants;
    for (int draw = 0; draw < 50; ++draw) {
        skill.DoScope();
        // The radius is 2, and the 0.01 allows for rounding in fixed-point numbers.
        EXPECT_LE(FVector3::Distance(skill.Scope.Pos, skill.TargetPos), FInt32(2.01));
        quadrants.emplace(skill.Scope.Pos.x > 5, skill.Scope.Pos.z > 5);
    }
    EXPECT_EQ(quadrants.size(), 4u);
}

TEST_F(Scopes, AChainGoesFromUnitToUnitAndThenRestarts)
{
    // The second number limits the hops and the third the reach of each. "2 9" stops after b and
    // c, although d is in reach. "9 2" stops there because d is about 3.6 from b and 5 from c.
    // With a last number of 1 the chain may return, so "3 2" goes b, c, b. After a "no" it starts
    // again at b.
    for (const auto& [scope, chain] : {std::pair("5 4 2 9 0", "b c no b "), std::pair("5 4 9 2 0", "b c no b "),
                                       std::pair("5 4 3 2 1", "b c b no ")})
    {
        Arrange(scope);
        std::string found;
        // The chain lives in the skill, and Found gets the same skill each time, so four searches
        // continue one chain.
        for (int search = 0; search < 4; ++search)
            found += Found() + ' ';
        EXPECT_EQ(found, chain) << scope;
    }
}

TEST_F(Scopes, SidesAreAimedAtByTheirOwnAnchor)
{
    Arrange("13 3");
    // Called for the position that it leaves in the skill's scope, which Give then returns. The
    // bench sets Range to 0,0,-6 for side 0, and the enemy's anchor is its mirror image at z = 6.
    Found();
    EXPECT_EQ(Give(*m_Caster, 1).Scope.Pos, (FVector3{0, 0, 6}));
}

} // namespace

// Tables of units, skills and opponents: the lists that their rows hold, and broken references between them.
#include "coreobjects/records/battle/battles.h"
#include "coreobjects/records/battle/skills.h"
#include "coreobjects/records/table_check.h"
#include "tests/coreobjects/tables.h"

#include <gtest/gtest.h>

namespace {

using CoreObjects::ScriptedCard;
using CoreObjects::Skill;
using CoreObjects::SkillScopeExcluded;

using BattleTables = Tables;

TEST_F(BattleTables, DecksLeaveOutEmptySlots)
{
    // Slot 3 has all its columns and gives {13, 5, true}. Slots 1 and 8 name no level and get
    // level 1. SK2Eanble belongs to slot 2, which holds no card, so it changes no entry.
    Load({{"TrainingAI",
           {{1, {{"Card1", 11}, {"Card3", 13}, {"Card3Level", 5}, {"SK3Eanble", 1}, {"Card8", 18}, {"SK2Eanble", 1}}}}},
          {"Battle", {{1, {{"Card2", CoreIDs{{"Card", 22}}}, {"Card2Lv", 7}, {"Card4", CoreIDs{{"Card", 24}}}}}}}});

    EXPECT_EQ(Get<CoreObjects::TrainingAI>(1).Cards(),
              (std::vector<ScriptedCard>{{11, 1, false}, {13, 5, true}, {18, 1, false}}));
    EXPECT_EQ(Get<CoreObjects::Battle>(1).Cards(), (std::vector<ScriptedCard>{{22, 7, false}, {24, 1, false}}));
}

TEST_F(BattleTables, LinksAreFollowedOnceEvenInALoop)
{
    // Skill 1 links to 2 and 3, and both link to 4, so the expected 1, 2, 3, 4 goes level by
    // level; going deep first would reach 4 before 3. Skill 4 leads back to 2, 3 names itself and
    // 99 doesn't exist, and none of them adds an entry.
    Load({{"Skill",
           {{1, {{"TriggeredSkill", 2}, {"ComboSkill", 3}}},
            {2, {{"TriggeredSkill", 4}}},
            {3, {{"TriggeredSkill", 4}, {"ComboSkill", 3}}},
            {4, {{"TriggeredSkill", 2}, {"ComboSkill", 99}}}}},
          {"SkillScopeExcluded",
           {{1, {{"ExcludedType", 3}, {"ExcludedPara1", "2  3 x 0 1"}}},
            {2, {{"ExcludedType", 1}, {"ExcludedPara1", "1"}}},
            {3, {{"ExcludedType", 2}, {"ExcludedPara1", "1"}}}}}});

    EXPECT_EQ(Chain<Skill>(1), (std::vector<std::int64_t>{1, 2, 3, 4}));
    // The double space adds no entry, "x" becomes -1 and 0 is left out.
    EXPECT_EQ(Get<SkillScopeExcluded>(1).Excluded(), (std::vector<std::int32_t>{2, 3, -1, 1}));
    EXPECT_EQ(Chain<SkillScopeExcluded>(1), (std::vector<std::int64_t>{1, 2, 3}));
}

TEST_F(BattleTables, TheCheckReportsMissingRecordsAndCycles)
{
    // Skills 1 and 2 lead to each other. Skill 3 leads into that cycle and names itself as
    // ComboSkill, but no cycle is expected for it. In skill 4, the "0" and the -1 stand for no
    // reference.
    Load({{"Skill",
           {{1, {{"TriggeredSkill", 2}, {"ExcludedCondID", "7"}}},
            {2, {{"ComboSkill", 1}}},
            {3, {{"TriggeredSkill", 1}, {"ComboSkill", 3}, {"Description", CoreIDs{{"String", 5}}}}},
            {4, {{"ProjectileID", 6}, {"ExcludedCondID", "0"}, {"Effect1ID", -1}}}}},
          {"SkillScopeExcluded", {{8, {{"ExcludedType", 3}, {"ExcludedPara1", "8"}}}}}});

    // The order counts too: missing records come before cycles.
    EXPECT_EQ(
        CheckTables(m_Store),
        (std::vector<std::string>{"Skill:3 Description: there is no String:5",
                                  "Skill:1 ExcludedCondID: there is no SkillScopeExcluded:7",
                                  "Skill:4 ProjectileID: there is no Projectile:6", "Skill:1 leads back to itself",
                                  "Skill:2 leads back to itself", "SkillScopeExcluded:8 leads back to itself"}));
}

} // namespace

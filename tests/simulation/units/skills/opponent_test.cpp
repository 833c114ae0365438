// What the AI opponent sends, and when.
#include "base/log.h"
#include "datacenters/cards/card_stats.h"
#include "simulation/units/opponent/opponent_ai.h"
#include "simulation/units/opponent/opponent_levels.h"
#include "tests/expected_errors.h"
#include "tests/simulation/units/skills/skill_bench.h"

namespace {

using ActionType = KSLSAction::Type;

// The AI plays side 0. Its hand: a soldier, a swarm, a small and a big spell. Its core stands at 0,0,-14.
class Opponent : public SkillBench
{
protected:
    // The same serial names a row in several tables: 20 and 21 are both a Card and its Unit, 22
    // and 23 are a Card, its Skill and its Effect. 24 is a Card alone, which calls skill 22.
    static constexpr int Soldier = 20, Swarm = 21, Spark = 22, Blast = 23, Reserve = 24;
    static constexpr int Deploy = 0, Select = 1, Turn = 2, Emote = 3, ScoredSpell = 4, ScoredUnit = 5,
                         Ambush = 6;                  // usages
    // Used in place of a card serial in Strategy, these match by kind, so the opponent itself
    // picks among the cards in its hand.
    static constexpr int AnyArmy = 17, AnySpell = 13; // card codes

    // Fills in the rows but compiles nothing. Begin does that, so a test can still overwrite a
    // column between here and its Begin.
    Opponent()
    {
        // The order of these calls is the order of the deck, and the tests rely on it for slots:
        // soldier 0, swarm 1, spark 2, blast 3. The fifth card, the reserve, waits outside the
        // hand.
        const auto card = [&](int serial, int type, int call, int cost) {
            Row("Card", serial,
                {{"Type", type},
                 {"CallID", call},
                 {"Cost", cost},
                 {"Count", 1},
                 {"MaxLV", 1},
                 {"AISpecialRule", 1},
                 {"DeployRule", type == 2 ? 1 : 0}});
            m_Setup.Players[0].Deck.push_back({serial, 1});
        };
        Unit(Soldier, {{"Characteristic", 1}, {"Value", 100.0}, {"Threat", 0.5}});
        Unit(Swarm, {{"Characteristic", 3}, {"Value", 100.0}, {"Threat", 0.25}});
        card(Soldier, 2, Soldier, 2);
        card(Swarm, 2, Swarm, 2);
        card(Spark, 4, Spark, 1);
        card(Blast, 4, Blast, 4);
        card(Reserve, 4, Spark, 1);

        Effect(Spark, "1 1 0 100");
        Skill(Spark, "0", "4 4 1 0 1 1 0", {Spark}, {{"SkillType", 0}});
        Effect(Blast, "1 1 0 200");
        // The blast's own skill finds no targets and has no effects. Its 200 damage sits in skill
        // 30, which it triggers, so scoring the blast means following that link.
        Skill(Blast, "0", "6", {}, {{"SkillType", 0}, {"TriggeredSkill", 30}});
        Skill(30, "0", "4 4 1 2 0 0 0", {Blast}, {{"SkillType", 0}});
        Row("Card", 101000200, {{"Type", 3}, {"Race", 1}, {"CallID", 31}, {"DeployRule", 3}, {"MaxLV", 1}});
        Skill(31, "0", "6", {}, {{"SkillType", 1}, {"CD", 9.0}});
    }

    // Adds a strategy and lists its serial for the opponent. The defaults go in first and `more`
    // is merged over them, so a test can replace Weight1 or MaxPriority. A second call with the
    // same serial rewrites one row but lists the serial twice.
    void Strategy(int serial, int type, int card, int priority = 1, const Fields& more = {})
    {
        Row("StrategySetting", serial,
            {{"Type1", type}, {"Card1ID", card}, {"Priority1", priority}, {"MaxPriority", priority}, {"Weight1", 1}});
        Row("StrategySetting", serial, more);
        m_Strategies.push_back(serial);
    }
    // Writes values[0] to the type column and values[i] to ParameterN. The columns up to
    // Parameter6 are padded with zeros, so {1} also clears what a longer case left there.
    // Parameter7 and Parameter8 are written only when given, and otherwise keep what the row had.
    void Numbers(const char* table, const char* typeColumn, const std::vector<int>& values)
    {
        for (std::size_t i = 0; i < 9 && (i < 7 || i < values.size()); ++i)
            Row(table, 1, {{i == 0 ? typeColumn : Format("Parameter{0}", i), i < values.size() ? values[i] : 0}});
    }

    // A new battle in which the AI has full crystals.
    void Begin()
    {
        Start();
        // A battle starts with 5 crystals and has a limit of 10, so 10 more are enough to fill it.
        m_Battle->Cost.AddCurrCost(Me, 10);
    }

    struct Sent
    {
        // Counted from 1 within one call of Think. It isn't the battle's own frame.
        int Frame;
        KSLSAction Word;
    };
    // Only the opponent runs: its words are never confirmed.
    std::vector<Sent> Think(int frames)
    {
        std::vector<Sent> sent;
        int frame = 0;
        // The callback captures `frame` by reference, so each word is stamped with the frame in
        // which it was sent.
        CardController controller(*m_Battle, Me, [&](KSLSAction word) { sent.push_back({frame, word}); });
        // Every call takes the next seed, so two calls in one test make different draws, while a
        // rerun of the test repeats them.
        WLNPCAI opponent(*m_Battle, controller, 0, 10, ++m_Seed, m_Strategies);
        // Guards every test that thinks: the opponent may act on the battle only through the words
        // that it sends, so the hash must be the same afterwards.
        const std::uint64_t hash = m_Battle->Hash();
        // The battle itself takes no turn here. Units, HP and crystals stay as the test arranged
        // them, however many frames pass.
        while (++frame <= frames)
            opponent.Work();
        EXPECT_EQ(m_Battle->Hash(), hash);
        return sent;
    }

    // The first card that it plays: the slot and the centre of the cell.
    std::string FirstPlay()
    {
        // The first check comes by frame 32, and the other 48 frames leave room for the hesitation
        // between choosing a card and playing it.
        for (const Sent& sent : Think(32 + 48)) {
            // Other words, such as the selection that comes before a play, are passed over.
            if (sent.Word.ActionType() != ActionType::CardDeploy && sent.Word.ActionType() != ActionType::CardCast)
                continue;
            const FVector3 at = m_Battle->Grid.GridToFPoint({sent.Word.GridX(), sent.Word.GridY()});
            return Format("{0} at {1},{2}", sent.Word.CardIndex(), at.x.ToDouble(), at.z.ToDouble());
        }
        return "none";
    }

    // The serials handed to the opponent. A row that isn't listed here can still reach it through
    // a card's CardStrategy.
    std::vector<std::int32_t> m_Strategies;
    int m_Seed = 0;
};

TEST_F(Opponent, ItAlsoKnowsTheStrategiesOfWhatItsCardsTurnInto)
{
    Strategy(1, Emote, 7);
    // The row stays but is no longer listed, so the emote can come only by way of the soldier's
    // SPCard, whose CardStrategy names strategy 1.
    m_Strategies.clear();
    Row("Card", Soldier, {{"SPCard", Dummy}});
    Row("Card", Dummy, {{"CardStrategy", "1"}});
    Begin();
    EXPECT_EQ(Think(32).size(), 1u);
}

TEST_F(Opponent, ItsDeckHasOnlyCardsThatExistAtLevelsFromOne)
{
    ExpectError("RebuildNPCPlayer Race [1] Card ID [77] Error");
    Begin();
    // Begin's own scope on the store ended with Compile, so the direct call below needs another.
    const RecordScope scope(m_Store);
    using Deck = std::vector<CoreObjects::ScriptedCard>;
    // One entry for each rule: level 0 is raised to 1, card 77 has no row and is dropped with the
    // error above, and 50 shows that a level isn't cut to the card's MaxLV of 1. The flag on the
    // soldier must survive.
    const Deck wanted{{Soldier, 0, true}, {77, 3}, {Spark, 50}};
    const auto build = [&](bool competitionRules) {
        return WLNPCAI::BuildBattleDataCards(KSGlobalEnum::RACE_TYPE::DEVIL, wanted, competitionRules);
    };
    // Competition rules replace each card's level by a common one, with the same floor of 1.
    const int fixed = std::max(1, CardLevels::GetCompetitionRulesLV(0));
    EXPECT_EQ(build(false), (Deck{{Soldier, 1, true}, {Spark, 50}}));
    EXPECT_EQ(build(true), (Deck{{Soldier, fixed, true}, {Spark, fixed}}));
}

TEST_F(Opponent, ItsDebugLogNamesTheSkillThatEachSpellIsScoredBy)
{
    // Gives the reserve a skill that has no effects and triggers nothing, so there is a spell for
    // which the search must fail.
    Row("Card", Reserve, {{"CallID", NoAttack}});
    Begin();
    std::vector<std::string> lines;
    // Drops the 28 characters before the message. substr throws if a line is shorter than that.
    const Log::Listening listening([&](Log::Level, std::string_view line) { lines.emplace_back(line.substr(28)); });
    CardController controller(*m_Battle, Me, {});
    WLNPCAI(*m_Battle, controller, 0, 0, 1).OutputDebugLog();
    EXPECT_EQ(lines,
              (std::vector<std::string>{"forward map skill: 22 to skill: 22", "forward map skill: 23 to skill: 30",
                                        "Unable to find a forwarding of skill: 999"}));
}

TEST_F(Opponent, ItChecksEachSecondAndKeepsItsCooldowns)
{
    // Two seconds until the first emote, then five between emotes. At 32 frames a second that
    // gives 2 * 32 = 64, 64 + 160 = 224 and 224 + 160 = 384. The next would be 544, past the 400
    // frames.
    Numbers("StrategyCondition", "ConditionType", {0, 2, 5});
    Strategy(1, Emote, 7, 1, {{"Condition1ID", 1}});
    Begin();
    std::vector<int> frames;
    for (const Sent& sent : Think(400)) {
        EXPECT_EQ(sent.Word.ActionType(), ActionType::Emote);
        frames.push_back(sent.Frame);
    }
    EXPECT_EQ(frames, (std::vector{64, 224, 384}));
}

TEST_F(Opponent, OfTheStrategiesForItsLevelAndRaceItDrawsAmongTheHighestByWeight)
{
    // The strategies with priority 9 are decoys: any of them would win every draw if its filter
    // let it through. The level, the races, the cap and the missing card each rule one out, which
    // leaves those with priority 5.
    Strategy(1, Emote, 1, 9, {{"AILevel", 11}});
    Strategy(2, Emote, 2, 9, {{"SelfRace", 2}});
    Strategy(3, Emote, 3, 9, {{"EnemyRace", 3}});
    Strategy(4, Emote, 4, 5, {{"Weight1", 3}, {"SelfRace", 1}, {"AILevel", 10}});
    Strategy(5, Emote, 5, 5);
    Strategy(5, Emote, 5, 5); // listed twice, used once
    // It has the winning priority, but with a weight of 0 it must not be drawn.
    Strategy(6, Emote, 6, 5, {{"Weight1", 0}});
    // The cap of 4 pulls its 9 below the 5 of the others.
    Strategy(7, Emote, 7, 9, {{"MaxPriority", 4}});
    Strategy(8, Deploy, 99, 9); // It has no such card.
    Begin();
    std::map<int, int> times;
    // One check a second makes 400 draws. Weights 3 and 1 split them into about 300 and 100. Each
    // emote carries its strategy's number, so Caster tells which one was drawn.
    for (const Sent& sent : Think(32 * 400))
        ++times[sent.Word.Caster()];
    // This must come before the lookups below, because operator[] would add a missing key and
    // change the size.
    EXPECT_EQ(times.size(), 2u);
    EXPECT_NEAR(times[4], 300, 30);
    EXPECT_NEAR(times[5], 100, 30);
}

TEST_F(Opponent, EachConditionKindIsEvaluated)
{
    Buff(1, "0");
    Strategy(1, Emote, 1, 1, {{"Condition1ID", 1}});
    // Builds the second half of a condition, which looks at the surroundings of the unit found.
    // The swarm has the other enemy one unit away, while the marked one stands alone.
    const auto around = [](int type, int para3, int para4, int para5 = 0, int para6 = 0) {
        return Fields{{"AttachedCondType", type}, {"AttachedPara1", 2},     {"AttachedPara2", 1.0},
                      {"AttachedPara3", para3},   {"AttachedPara4", para4}, {"AttachedPara5", para5},
                      {"AttachedPara6", para6}};
    };
    const struct
    {
        std::vector<int> Row;
        bool Holds;
        // Row merges, so the columns of an earlier case would stay. A case without surroundings
        // has to set the type back to 0.
        Fields Attached = {{"AttachedCondType", 0}};
    } cases[] = {
        {{1, 0, 3, 8}, true}, // crystals
        {{1, 1, 3, 8}, false},
        {{2, 0, 2, 0}, true}, // goals
        {{2, 2, 4, 0}, false},
        {{3, 3, 2, 1}, true}, // the race card is ready
        {{3, 2, 2, 1}, false},
        {{4, 0, 0, 99, Blast}, true}, // cards in the hand, next, in the deck
        {{4, 0, 0, Reserve}, false},
        {{4, 0, 1, Reserve}, true},
        {{4, 2, 2, Dummy}, true},
        {{5, 0, 1}, true}, // time
        {{5, 4, 0}, false},
        {{6, 2, 0, Swarm}, true}, // targets
        {{6, 0, 0, Swarm}, false},
        {{6, 2, 1, 1, 1}, true},      // the marked one is in its half…
        {{6, 2, 0, Swarm, 1}, false}, // …the swarm isn't
        {{6, 2, 2, 1}, false},        // no phantom core
        {{6, 2, 0, 0, 0, 1, 0, 1, 4000}, true},
        {{6, 2, 0, 0, 0, 1, 1, 0, 400}, false},
        {{6, 2, 0, 0, 0, 2, 0, 1, 9}, true}, // near its core
        {{6, 2, 0, 0, 0, 2, 0, 0, 9}, false},
        {{6, 2, 0, Swarm, 0, 0}, true, around(1, 2, 2)},
        {{6, 2, 1, 1, 0, 0}, false, around(1, 3, 2)},
        {{6, 2, 0, Swarm, 0, 0}, true, around(2, 0, Dummy, 2, 1)},
        {{6, 2, 0, Swarm, 0, 0}, false, around(2, 1, 1, 3, 1)},
        {{7}, false},
    };
    for (const auto& test : cases) {
        Numbers("StrategyCondition", "ConditionType", test.Row);
        Row("StrategyCondition", 1, test.Attached);
        // The condition is read from compiled tables, so each case needs its own battle after its
        // rows are written.
        Begin();
        // The AI's core is at z = -14, so this enemy is in the AI's half and the two at z = 5 are
        // not. It's also the one with the mark and with 400 of 1000 HP, which the cases tell it
        // apart by.
        KSWardlineAI& intruder = Spawn(Enemy, {0, 0, -5});
        Bind(intruder, 1);
        intruder.HP.Current = 400;
        Spawn(Enemy, {0, 0, 5}, Swarm);
        Spawn(Enemy, {1, 0, 5});
        // Strategy 1 is an emote that depends on this condition alone, so a word within the first
        // second means that it held.
        EXPECT_EQ(!Think(32).empty(), test.Holds) << testing::PrintToString(test.Row);
    }
}

TEST_F(Opponent, EachPositionRuleFindsACellThatTheCardAllows)
{
    Strategy(1, Deploy, Soldier, 1, {{"Position1ID", 1}});
    const struct
    {
        std::vector<int> Row;
        const char* Value;
        const char* Play;
        // With 1, the card may go only into its own half. The strongest enemy at -3.5,6.5 then
        // gives -3.5,-1.5: the same column, moved back to where the card is allowed.
        int DeployRule = 0;
    } cases[] = {
        {{0, 2, 0, Dummy, 0, 1, 0}, "0", "0 at 4.5,-5.5"},     // on the weakest
        {{0, 2, 0, Dummy, 0, 2, 0}, "0", "0 at -3.5,6.5"},     // on the strongest…
        {{0, 2, 0, Dummy, 0, 2, 0}, "0", "0 at -3.5,-1.5", 1}, // …or as near as it may
        {{0, 2, 0, Dummy, 0, 3, 0}, "1", "0 at -8.5,14.5"},    // far from the one nearest to its core
        {{0, 2, 0, Dummy, 0, 4, 1}, "19", "0 at -7.5,-13.5"},  // a cell…
        {{0, 2, 0, Dummy, 0, 6, 1}, "19", "0 at 7.5,-13.5"},   // …mirrored for a unit on the right
        {{0, 0, 2, 0, 0, 0, 2}, "5", "0 at 0.5,-9.5"},         // in front of its core
        {{0, 0, 2, 1, 0, 0, 0}, "0", "none"},                  // no phantom
        {{1}, "", "0 at 4.5,-5.5", 1},                         // the only enemy in its half
        {{2}, "", "none"},                                     // the usage scores nothing
    };
    for (const auto& test : cases) {
        Numbers("StrategyPosition", "PositionType", test.Row);
        // Parameter7 is a text column here. The rows above have at most seven numbers, so Numbers
        // stops at Parameter6 and doesn't touch it.
        Row("StrategyPosition", 1, {{"Parameter7", test.Value}});
        Row("Card", Soldier, {{"DeployRule", test.DeployRule}});
        Begin();
        // The weakest enemy, and the one in the AI's half. The next one has its full 1000 HP and
        // stands beyond the middle.
        Spawn(Enemy, {FInt32(4.5), 0, FInt32(-5.5)}).HP.Current = 400;
        Spawn(Enemy, {FInt32(-3.5), 0, FInt32(6.5)});
        EXPECT_EQ(FirstPlay(), test.Play) << testing::PrintToString(test.Row);
    }
}

TEST_F(Opponent, ItCastsTheSpellThatDoesMostForItsCost)
{
    Numbers("StrategyPosition", "PositionType", {3});
    // The priority of -1 leaves it to the spell's score, up to 1000, to compete with the other
    // strategies.
    Strategy(1, ScoredSpell, AnySpell, -1, {{"Position1ID", 1}, {"MaxPriority", 1000}});
    // Acts as a threshold: while no spell scores above 6, this strategy wins and merely selects a
    // card, which FirstPlay reports as "none".
    Strategy(2, Select, Soldier, 6);
    Begin();
    Spawn(Enemy, {-6, 0, 3}, Soldier);
    EXPECT_EQ(FirstPlay(), "none") << "a score of 5 is below the other strategy's priority";

    // The earlier soldier stays on the field, as there is no new Begin. Three units on one point
    // favour the blast, which reaches several at once. The point 5,5 is the corner of a cell whose
    // centre is 5.5,5.5.
    for (int i = 0; i < 3; ++i)
        Spawn(Enemy, {5, 0, 5}, Swarm);
    EXPECT_EQ(FirstPlay(), "3 at 5.5,5.5") << "the blast, whose triggered skill does the damage";

    // 100 HP is exactly the spark's damage. The blast would kill as well, but costs 4 crystals
    // instead of 1.
    Spawn(Enemy, {0, 0, 8}, Soldier).HP.Current = 100;
    EXPECT_EQ(FirstPlay(), "2 at 0.5,8.5") << "the spark, which kills";
}

TEST_F(Opponent, ItCountersAnIntruderWithTheMatchingUnit)
{
    Numbers("StrategyPosition", "PositionType", {2});
    Strategy(1, ScoredUnit, AnyArmy, 1, {{"Position1ID", 1}});
    Begin();
    // An intruder for which the hand has no counter. The soldier after it would have one, but
    // stands outside the AI's half and must be ignored.
    Spawn(Enemy, {0, 0, -9}, Swarm);
    Spawn(Enemy, {0, 0, 5}, Soldier);
    EXPECT_EQ(FirstPlay(), "none");
    // The same kind of unit, now inside the half: the swarm in slot 1 answers it on its very cell.
    Spawn(Enemy, {FInt32(3.5), 0, FInt32(-3.5)}, Soldier);
    EXPECT_EQ(FirstPlay(), "1 at 3.5,-3.5");
}

TEST_F(Opponent, ItSelectsACardAndHesitatesBeforeItHidesIt)
{
    Strategy(1, Ambush, Swarm);
    Begin();
    const std::vector<Sent> sent = Think(32 + 48);
    ASSERT_EQ(sent.size(), 2u);
    EXPECT_EQ(sent[0].Word.ActionType(), ActionType::SelectCard);
    EXPECT_EQ(sent[1].Word.ActionType(), ActionType::RaceCast);
    EXPECT_EQ(sent[1].Word.CasterCard().Index, 1);
    // The gap is a lower bound, since the hesitation may be longer.
    EXPECT_GE(sent[1].Frame - sent[0].Frame, 8);
}

TEST_F(Opponent, ItTurnsOnlyACardThatHasAnotherSide)
{
    Row("Card", 40, {{"Type", 2}, {"CallID", Soldier}, {"MaxLV", 1}});
    // Gives the swarm another side. The strategy matches any army card, but the soldier in slot 0
    // has none, so slot 1 is the one to turn.
    Row("Card", Swarm, {{"SPCard", 40}});
    Strategy(1, Turn, AnyArmy);
    Begin();
    const std::vector<Sent> sent = Think(32 + 16);
    ASSERT_EQ(sent.size(), 2u);
    EXPECT_EQ(sent[1].Word.ActionType(), ActionType::TurnCard);
    EXPECT_EQ(sent[1].Word.Caster(), 1);
}

TEST_F(Opponent, InAProtectedMatchItsLevelsFollowThePlayer)
{
    Row("GameConfig", 1,
        {{"GuardianMatchMinSuspect", 50},
         {"ProtectMatchMinTrophy", 100},
         {"NewbieAILevel", "0,5"},
         {"ProtectMatchAILevel", "3,20"}});
    // One account on each side of both limits. 99 trophies are below 100 and give the newbie
    // levels. 100 trophies with a suspicion of 49 give the protected ones. A suspicion of 50 comes
    // before the trophies, which are left out here, and gives levels that aren't in the config
    // row.
    Row("Account", 1, {{"Trophy", 99}});
    Row("Account", 2, {{"Trophy", 100}, {"Suspect", 49}});
    Row("Account", 3, {{"Suspect", 50}});
    Compile();
    int account = 0;
    for (const OpponentLevels levels : {OpponentLevels{0, 5}, {3, 20}, {40, 100}})
        EXPECT_EQ(ProtectedMatchLevels(Get<CoreObjects::GameConfig>(1), Get<CoreObjects::Account>(++account)), levels);
}

} // namespace

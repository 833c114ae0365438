// Battles with the game's own tables. `battle random --count 10000` is the long form of the first test.
#include "tests/expected_errors.h"
#include "tests/simulation/game_tables.h"
#include "tests/simulation/random_words.h"

#include <set>

TEST_F(GameTables, EveryScenarioEnds)
{
    for (const auto* const scenario : SheetRows<CoreObjects::BattleScenario>()) {
        // A deck with a '?' differs from seed to seed and is worth many battles. A fixed one gets
        // three.
        const bool isRandom = scenario->Deck(1).find('?') != std::string::npos;
        for (int seed = 0; seed < (isRandom ? Battles(100) : 3); ++seed) {
            BattleRunner runner(*m_Tables, Scenarios::MakeSetup(*scenario, *m_Tables, seed), {});
            Scenarios::AddOpponents(runner, scenario->MaxAILevel());
            // The frame limit makes a battle that never ends fail the assertion below instead of
            // hanging the test.
            while (runner.Battle().GameFrame() < Scenarios::MaxFrames && runner.RunFrame()) {
            }
            ASSERT_TRUE(runner.Battle().IsOver()) << scenario->Name() << " --seed " << seed;
        }
    }
}

TEST_F(GameTables, TheAIUsesEachRacesCardAndEmotes)
{
    std::vector<BattleEvent> events;
    for (const int race : {0, 1, 2}) {
        const CoreObjects::BattleScenario& field = *Scenarios::Find("field");
        BattleSetup setup = Scenarios::MakeSetup(field, *m_Tables, 1);
        // Only side 1 changes its race, so only its uses are counted below. Emotes count from
        // either side.
        setup.Players[1].Race = static_cast<KSGlobalEnum::RACE_TYPE>(race);
        setup.StartWithCore(1, field.Guards(2), 1);
        BattleRunner runner(*m_Tables, setup, {.RecordEvents = true});
        Scenarios::AddOpponents(runner, field.MaxAILevel());
        int emotes = 0, uses = 0;
        while (runner.Battle().GameFrame() < Scenarios::MaxFrames && runner.RunFrame()) {
            runner.TakeEvents(events);
            for (const BattleEvent& event : events) {
                emotes += event.Type == BattleEvent::Kind::Emote;
                // A use shows as one of two events: a card set aside, or a play of the race card
                // itself.
                uses += event.Player.Side == 1 && (event.Type == BattleEvent::Kind::CardAmbushed ||
                                                   (event.Type == BattleEvent::Kind::CardPlayed &&
                                                    event.Value == PlayerBattleCards::RACE_CARD_INDEX));
            }
        }
        EXPECT_GT(uses, 0) << "race " << race;
        EXPECT_GT(emotes, 0) << "race " << race;
    }
}

TEST_F(GameTables, RandomActionsBreakNothingAndAViewChangesNothing)
{
    // Random words are often refused, so these messages are no failure here.
    for (const char* const refusal : {"Action] ", "invalid cost"})
        AllowError(refusal);
    std::vector<std::int64_t> cards;
    for (const auto& [serial, card] : m_Tables->Cards())
        cards.push_back(serial);

    std::vector<BattleEvent> events;
    for (int seed = 0; seed < Battles(40); ++seed) {
        // Each seed has its own generator, so a failing battle can be repeated without those
        // before it.
        KSRandom random(seed * 7919);
        BattleSetup setup{
            .Seed = seed, .Players = std::vector<BattleSetup::Player>(random.Next(2) ? 2 : 4), .CommandTimeout = 1};
        for (BattleSetup::Player& player : setup.Players) {
            player.Race = static_cast<KSGlobalEnum::RACE_TYPE>(random.Next(3));
            random.Shuffle(cards);
            // Takes the shuffled cards from index place down to 1, so a deck has no card twice,
            // though two players may share one. The tables must hold more cards than the highest
            // place.
            for (int place = random.Range(1, 9); place > 0; --place)
                player.Deck.push_back({cards[place], random.Range(1, 11), random.Next(2) == 0});
        }

        // Two battles from one setup. Only the first records events and is questioned, as a view
        // would do, so a difference between them comes from watching.
        BattleSimulation watched(*m_Tables, setup, true), unwatched(*m_Tables, setup);
        for (int number = 0; number < 200 && !watched.IsOver(); ++number) {
            // Drawn once and given to both battles. The braces fix the order of the two draws, so
            // a seed gives the same words with each compiler.
            const KSLSActionList turn{{RandomWord(watched, random), RandomWord(watched, random)}};
            watched.PlayTurn(turn);
            unwatched.PlayTurn(turn);
            watched.TakeEvents(events);
            // The answer is dropped: what matters is that asking leaves the state alone.
            if (const KSWardlineAI* const unit = watched.Units.CommandWait())
                watched.CheckCommand(unit->PlayerID, SKILL_TRIGGER::TRIGGER_ACTION);
            // Compared after each turn, so that a failure names the first turn in which the
            // battles part.
            ASSERT_EQ(watched.Hash(), unwatched.Hash()) << "seed " << seed << ", turn " << number;
        }
    }
}

TEST_F(GameTables, WhomASkillHighlightsItHits)
{
    constexpr int Gob = 201420, EmberLance = 205120, Aquila = 206320;
    constexpr int Grumm = 201020, Bastion = 202020, Basalt = 203020, Monolith = 204020;
    constexpr auto Attack = SKILL_TRIGGER::TRIGGER_ATTACK, Special = SKILL_TRIGGER::TRIGGER_ACTION;
    for (const int card : {Gob, EmberLance, Aquila}) {
        BattleSetup setup{.Seed = card, .Players = std::vector<BattleSetup::Player>(2), .CommandTimeout = 0};
        setup.Players[0].Deck = {{card, 1}};
        setup.Players[1].Deck = {{Grumm, 1}, {Bastion, 1}, {Basalt, 1}, {Monolith, 1}};
        BattleSimulation battle(*m_Tables, setup, true);
        for (int sid = 0; sid < battle.Units.Count(); ++sid)
            battle.Units.Get(sid).HP.Current = battle.Units.Get(sid).HP.Maxmal = 1'000'000; // Nobody falls.
        // shown holds the targets previewed for the special skill in progress, and hit the units
        // damaged since. An empty shown means that no skill is being checked.
        std::set<const KSWardlineAI*> shown, hit;
        std::vector<BattleEvent> events;
        int uses = 0;
        for (int number = 0; number < 2000; ++number) {
            KSLSActionList turn;
            const KSWardlineAI* const unit = battle.Units.CommandWait();
            if (unit && unit->State() == StateID::WAITING_ATTACK && unit->Target()) {
                // Side 1 never uses its special skill, so the skill under test is the only one
                // previewed.
                const bool isSpecial = unit->Side() == 0 && unit->Skills.CheckCondition(Special);
                // Read before the command is played, as the preview must describe the state the
                // skill starts from.
                if (const auto scope = unit->Skills.PreviewScope(Special); isSpecial && scope)
                    shown = {scope->Targets.begin(), scope->Targets.end()};
                turn.ActionList.push_back(KSLSAction::CreateCommand(unit->PlayerID, unit->SID,
                                                                    static_cast<int>(isSpecial ? Special : Attack)));
            }
            battle.PlayTurn(turn);
            battle.TakeEvents(events);
            for (const BattleEvent& event : events) {
                // Damage without another unit behind it isn't the skill's. A unit hit several
                // times is in the set once.
                if (event.Type == BattleEvent::Kind::Damaged && event.Other && !shown.empty())
                    hit.insert(event.Unit);
                // The sets are compared when the turn ends, as a skill's hits may be spread over
                // several frames.
                if (event.Type != BattleEvent::Kind::TurnEnded || shown.empty())
                    continue;
                // Both sets are emptied for the next use even if they differ, so one mismatch
                // doesn't spoil later comparisons. Equality fails for a missed target as well as
                // for an extra one.
                EXPECT_EQ(std::exchange(hit, {}), std::exchange(shown, {})) << card << ", turn " << number;
                ++uses;
            }
        }
        // Without this, a card that never used its skill would pass with nothing compared.
        EXPECT_GT(uses, 5) << card;
    }
}

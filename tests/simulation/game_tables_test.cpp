// Battles with the game's own tables. `battle random --count 10000` is the long form of the first test.
#include "tests/expected_errors.h"
#include "tests/simulation/game_tables.h"
#include "tests/simulation/random_words.h"

TEST_F(GameTables, EveryScenarioEnds)
{
    for (const auto* const scenario : SheetRows<CoreObjects::BattleScenario>()) {
        const bool isRandom = scenario->Deck(1).find('?') != std::string::npos;
        for (int seed = 0; seed < (isRandom ? Battles(100) : 3); ++seed) {
            BattleRunner runner(*m_Tables, Scenarios::MakeSetup(*scenario, *m_Tables, seed), {});
            Scenarios::AddOpponents(runner, scenario->MaxAILevel());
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
        setup.Players[1].Race = static_cast<KSGlobalEnum::RACE_TYPE>(race);
        setup.StartWithCore(1, field.Guards(2), 1);
        BattleRunner runner(*m_Tables, setup, {.RecordEvents = true});
        Scenarios::AddOpponents(runner, field.MaxAILevel());
        int emotes = 0, uses = 0;
        while (runner.Battle().GameFrame() < Scenarios::MaxFrames && runner.RunFrame()) {
            runner.TakeEvents(events);
            for (const BattleEvent& event : events) {
                emotes += event.Type == BattleEvent::Kind::Emote;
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
    for (const char* const refusal : {"Action] ", "invalid cost"})
        AllowError(refusal);
    std::vector<std::int64_t> cards;
    for (const auto& [serial, card] : m_Tables->Cards())
        cards.push_back(serial);

    std::vector<BattleEvent> events;
    for (int seed = 0; seed < Battles(40); ++seed) {
        KSRandom random(seed * 7919);
        BattleSetup setup{
            .Seed = seed, .Players = std::vector<BattleSetup::Player>(random.Next(2) ? 2 : 4), .CommandTimeout = 1};
        for (BattleSetup::Player& player : setup.Players) {
            player.Race = static_cast<KSGlobalEnum::RACE_TYPE>(random.Next(3));
            random.Shuffle(cards);
            for (int place = random.Range(1, 9); place > 0; --place)
                player.Deck.push_back({cards[place], random.Range(1, 11), random.Next(2) == 0});
        }

        BattleSimulation watched(*m_Tables, setup, true), unwatched(*m_Tables, setup);
        for (int number = 0; number < 200 && !watched.IsOver(); ++number) {
            const KSLSActionList turn{{RandomWord(watched, random), RandomWord(watched, random)}};
            watched.PlayTurn(turn);
            unwatched.PlayTurn(turn);
            watched.TakeEvents(events);
            if (const KSWardlineAI* const unit = watched.Units.CommandWait())
                watched.CheckCommand(unit->PlayerID, SKILL_TRIGGER::TRIGGER_ACTION);
            ASSERT_EQ(watched.Hash(), unwatched.Hash()) << "seed " << seed << ", turn " << number;
        }
    }
}

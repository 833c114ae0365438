/*
 * Tests how player actions travel through lockstep turns. In a match an added action is sent out,
 * comes back inside a confirmed turn and runs when that turn is played; offline no server is
 * needed. The fixture collects sent words in m_Sent and executed words in m_Run, and the last test
 * plays the server itself. Battles are compared by hash, which has to agree after the same turns.
 */
#include "tests/simulation/battle_bench.h"

#include "simulation/lockstep/battle_runner.h"

class Lockstep : public BattleBench
{
protected:
    using Mode = KSLSManager::Mode;
    using Words = std::vector<KSLSAction>;

    KSLSManager Manager(Mode mode)
    {
        return {mode, [this](KSLSAction word) { m_Run.push_back(word); }, Sender(m_Sent)};
    }

    // As the server does, it restores each word by its count.
    static KSLSManager::Send Sender(Words& sent)
    {
        // The count lives in the lambda and runs on over all lists of one sender, so two managers
        // need a sender each.
        return [&sent, count = 0](const KSLSActionList& words) mutable {
            for (const KSLSAction word : words.ActionList)
                sent.push_back(word.Restore(count++).value());
        };
    }

    const KSLSAction m_Emote = KSLSAction::Create(Me, Word::Emote, 3);
    Words m_Run, m_Sent;
};

TEST_F(Lockstep, OfflineAnActionRunsTwoTurnsLaterButAChoiceImmediately)
{
    Begin({Brawler}, {Gunner});
    BattleRunner runner(*m_Tables, m_Setup, {.RecordEvents = true});
    std::vector<BattleEvent> events;
    for (int frame = 0; frame < 3; ++frame)
        runner.RunFrame();
    runner.Turns.AddAction(m_Emote);
    runner.Turns.AddAction(KSLSAction::CreateAuto(Me, true));
    // Holds before another frame has run, unlike the emote, which has to wait for its turn.
    EXPECT_TRUE(runner.Battle().Player(Me).IsAuto);
    do {
        // The limit of 99 frames ends the loop if the emote does not come, and the frame check
        // below then fails.
        runner.RunFrame();
        runner.TakeEvents(events);
    } while (!std::ranges::count(events, Kind::Emote, &BattleEvent::Type) && runner.Battle().GameFrame() < 99);
    EXPECT_EQ(runner.Battle().GameFrame(), 24 + 1);
}

TEST_F(Lockstep, AMatchRunsOnlyConfirmedTurns)
{
    KSLSManager turns = Manager(Mode::Multiple);
    turns.AddAction(m_Emote);
    EXPECT_FALSE(turns.LockStepTurn());
    // Two turns arrive, an empty one and one with the emote, so the first step runs nothing and
    // the third has to wait again.
    turns.RecvMultiAction({1, {{}, {{m_Emote}}}});
    EXPECT_EQ(turns.PendingCount(), 2);
    EXPECT_TRUE(turns.LockStepTurn());
    EXPECT_EQ(std::pair(m_Sent, m_Run), std::pair(Words{m_Emote}, Words{}));
    EXPECT_TRUE(turns.LockStepTurn());
    EXPECT_FALSE(turns.LockStepTurn());
    EXPECT_EQ(m_Run, Words{m_Emote});

    turns.AddAction(m_Emote);
    turns.AddAction(KSLSAction::CreateMatchOver());
    // Drops the emote that was not yet sent but keeps the end of the match. The first emote in
    // m_Sent is from the start of the test.
    turns.ClearUserAction();
    turns.SendAction();
    EXPECT_EQ(m_Sent, (Words{m_Emote, KSLSAction::CreateMatchOver()}));
}

TEST_F(Lockstep, AReplaySendsNothingAndNeverWaits)
{
    KSLSManager turns = Manager(Mode::Multiple);
    turns.BlockEvents = true;
    turns.RecvAction({{m_Emote}});
    turns.SyncActions = false;
    turns.AddAction(m_Emote);
    // Just one turn was received, yet both steps succeed. The emote was received and also added,
    // but runs once.
    EXPECT_TRUE(turns.LockStepTurn() && turns.LockStepTurn());
    EXPECT_EQ(std::pair(m_Sent, m_Run), std::pair(Words{}, Words{m_Emote}));
}

TEST_F(Lockstep, TwoPlayersALateSpectatorAndTheServerStayInSync)
{
    Row("Unit", Brawler, {{"Critical", 30.0}});
    Begin({Brawler, Gunner}, {Gunner, Brawler});
    m_Setup.Players[1].IsAI = false;
    m_Setup.CommandTimeout = 10;
    BattleSimulation server(*m_Tables, m_Setup);
    BattleRunner first(*m_Tables, m_Setup, {Mode::Multiple, Sender(m_Sent), true});
    BattleRunner second(*m_Tables, m_Setup, {Mode::Multiple, Sender(m_Sent), false});

    KSMultiLSActionList record;
    while (!server.IsOver() && record.MultiActionList.size() < 5000) {
        // Takes the words both clients sent in the last round and leaves m_Sent empty, so what
        // they send now belongs to the next turn.
        const KSLSActionList& turn = record.MultiActionList.emplace_back(KSLSActionList{std::exchange(m_Sent, {})});
        server.PlayTurn(turn);
        for (BattleRunner* const client : {&first, &second}) {
            client->Turns.RecvAction(turn);
            const WLBattlePlayerID me = client == &first ? Me : Enemy;
            const BattleSimulation& battle = client->Battle();
            // The second player goes idle after a while.
            if (battle.CheckCommand(me, SKILL_TRIGGER{Attack}) == CommandCheck::Accepted &&
                (me == Me || battle.GameFrame() < 600))
                client->Turns.AddAction(KSLSAction::CreateCommand(me, battle.Units.CommandWait()->SID, Attack));
            // Plays all frames of the received turn, until the client needs another one; only then
            // is its hash comparable with the server's.
            while (client->RunFrame()) {
            }
            ASSERT_EQ(battle.Hash(), server.Hash());
        }
    }
    ASSERT_TRUE(server.IsOver());

    BattleRunner spectator(*m_Tables, m_Setup, {Mode::Multiple});
    // The spectator gets the whole battle at once and catches up in a single loop.
    spectator.Turns.RecvMultiAction(record);
    while (spectator.RunFrame(true)) {
    }
    EXPECT_EQ(spectator.Battle().Hash(), server.Hash());
}

// Golden files: each file under recorded/ has one line per turn of a battle, with its action words and the hash after
// it. A rule change shows up here at the first turn it affects; it would also break players' stored replays. After an
// intended change, run this test with RECORD_BATTLES=1 to regenerate the files.
#include "tests/simulation/battle_bench.h"
#include "tests/simulation/random_words.h"

#include <sstream>

class RecordedBattles : public BattleBench
{
protected:
    RecordedBattles()
    {
        AllowError("[");
        Effect(33, "2 42 5000 40 2500 0 0");
        Row("Skill", Smash, {{"Effect2ID", 33}});
        Row("Unit", Brawler, {{"Critical", 30.0}, {"Defence", 15.0}, {"SubType", 4}});
        Row("Unit", Soldier, {{"Critical", 30.0}, {"MinHP", 400}});
        Row("Unit", Tower, {{"MinExistTime", 30.0}, {"MaxExistTime", 30.0}});
        Row("BattleField", 3, {{"River", "-1.5,0,-0.5 -0.5,0,-0.5 0.5,0,-0.5 1.5,0,0.5 0.5,0,0.5"}});
        m_Setup.Seed = 2024;
        m_Setup.CommandTimeout = 10;
    }

    // The second battle has no event consumer.
    void Check(const std::string& name)
    {
        const std::string path = RECORDED_BATTLES "/" + name + ".txt";
        if (std::getenv("RECORD_BATTLES"))
            Files::Write(path, Record());

        BattleSimulation unwatched(*m_Tables, m_Setup);
        std::istringstream lines(Files::Read(path).value());
        int number = 0;
        for (std::string line; std::getline(lines, line); ++number) {
            std::istringstream cells(line);
            std::uint64_t hash = 0;
            cells >> std::hex >> hash;
            KSLSActionList turn;
            for (KSLSAction word; cells >> word.Value;)
                turn.ActionList.push_back(word);
            for (BattleSimulation* const battle : {m_Battle.get(), &unwatched}) {
                battle->PlayTurn(turn);
                ASSERT_EQ(battle->Hash() >> 32, hash) << "turn " << number;
            }
            Events(Kind::Hit);
        }
        EXPECT_TRUE(m_Battle->IsOver());
    }

private:
    std::string Record() const
    {
        BattleSimulation battle(*m_Tables, m_Setup);
        KSRandom random(1);
        std::string text;
        while (!battle.IsOver()) {
            KSLSActionList turn;
            std::string words;
            while (random.Next(3) == 0)
                words += Format(" {0:X8}", turn.ActionList.emplace_back(RandomWord(battle, random)).Value);
            battle.PlayTurn(turn);
            text += Format("{0:X8}{1}\n", battle.Hash() >> 32, words);
        }
        return text;
    }
};

TEST_F(RecordedBattles, CommandSet)
{
    Begin({Brawler, Gunner}, {Gunner, Brawler});
    Check("command_set");
}

TEST_F(RecordedBattles, RealTimeSetWithHands)
{
    Begin({Soldier, Tower, Spell, Soldier, Soldier}, {Soldier, Spell, Soldier, Tower, Soldier});
    Check("real_time_set");
}

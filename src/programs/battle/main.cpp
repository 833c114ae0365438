// Runs battles headless: for balancing, and to compare machines and compilers by their hashes.
#include "base/files.h"
#include "base/format.h"
#include "base/numbers.h"
#include "coreobjects/global_define.h"
#include "simulation/lockstep/battle_scenario.h"

#include <iostream>
#include <map>
#include <stdexcept>

namespace {

constexpr const char* Usage = R"(usage: battle SCENARIO [--live] [--mirror] [--seed N] [--count N] [--sheet FILE]
  SCENARIO      a Name of content/tables/BattleScenario.csv
  --live        real players on auto, as in a match, instead of players of the AI
  --mirror      the second side has the decks of the first
  --seed N      of the first battle; the others count up from it
  --count N     fight so many, and tell the win rates of the sides and of the cards
  --sheet FILE  another data sheet than the packed content's
)";

// Holds what the command line asks for. Parse starts from these defaults and overwrites only what
// an argument names.
struct Options
{
    std::string Scenario;
    int Seed = 1;
    int Count = 1;
    Scenarios::Rules Rules = Scenarios::Rules::AI;
    bool IsMirrored = false;
    Files::Path Sheet;

    // Reads the arguments from left to right, so a repeated option or a second scenario name
    // replaces the earlier one. Whatever doesn't begin with two dashes is taken as the scenario.
    // Throws std::invalid_argument on bad input, which main answers with the usage text and exit
    // code 2.
    static Options Parse(int count, char** arguments)
    {
        Options options;
        // The default sheet is found from the place of the executable, not from the working
        // directory, so the program can be started anywhere. /proc ties this to Linux.
        options.Sheet = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "../content/datasheet.bytes";
        for (int i = 1; i < count; ++i) {
            const std::string name = arguments[i];
            if (!name.starts_with("--")) {
                options.Scenario = name;
                continue;
            }
            if (name == "--live") {
                options.Rules = Scenarios::Rules::Live;
                continue;
            }
            if (name == "--mirror") {
                options.IsMirrored = true;
                continue;
            }
            // The remaining options take a value, so this consumes the next argument as well. When
            // there is none, the value is empty and the loop ends after this round.
            const std::string value = ++i < count ? arguments[i] : "";
            // Stays empty for text that isn't a number. An empty optional compares less than any
            // value, so the test number > 0 below turns that away together with counts under 1,
            // and both end in the exception.
            const auto number = Numbers::ParseInt32(value);
            if (name == "--sheet")
                options.Sheet = value;
            else if (name == "--seed" && number)
                options.Seed = *number;
            else if (name == "--count" && number > 0)
                options.Count = *number;
            else
                throw std::invalid_argument(Format("there is no option {0} {1}", name, value));
        }
        if (options.Scenario.empty())
            throw std::invalid_argument("the scenario is missing");
        return options;
    }
};

// Collects the outcome of each battle through Add. Print then sums them up, and AllEnded decides
// the exit code of the program.
class Statistics
{
public:
    void Add(const BattleSetup& setup, const BattleSimulation& battle)
    {
        // A battle without a winner leaves only its seed, so that it can be fought again. The win
        // rates and durations therefore cover just the battles that were won.
        if (!battle.Winner())
            return m_EndlessSeeds.push_back(setup.Seed);
        m_Frames.push_back(battle.GameFrame());
        ++m_Wins[*battle.Winner()];

        // A card that both sides have would count as both a win and a loss.
        std::map<std::int64_t, int> sides;
        // Players alternate between the sides: 0 and 2 belong to side 0, 1 and 3 to side 1. A card
        // collects bit 1 for side 0 and bit 2 for side 1, and copies within a side set the same
        // bit again, so it counts once per battle.
        for (std::size_t index = 0; index < setup.Players.size(); ++index) {
            for (const CoreObjects::ScriptedCard& card : setup.Players[index].Deck)
                sides[card.Card] |= 1 << index % 2;
        }
        for (const auto& [card, bits] : sides) {
            // 3 means that both sides have the card. Otherwise shifting by the winner leaves the
            // winner's bit lowest: a card of side 1 has bits 2, which gives 1 when side 1 wins and
            // 0 when side 0 does.
            if (bits != 3) {
                ++m_Cards[card].Battles;
                m_Cards[card].Wins += bits >> *battle.Winner() & 1;
            }
        }
    }

    bool AllEnded() const { return m_EndlessSeeds.empty(); }

    void Print(const BattleTables& tables)
    {
        // Without a won battle there would be a division by zero and no first or last element to
        // read.
        if (!m_Frames.empty()) {
            // Sorting in place puts the shortest battle first and the longest last. The median is
            // the element at half the size, so of four battles it is the third.
            std::ranges::sort(m_Frames);
            const auto seconds = [](int frames) { return frames * KSGlobalDefine::GAME_FRAME_SECONDS; };
            const auto ended = static_cast<double>(m_Frames.size());
            std::cout << Format("side 0 won {0:P1}, side 1 {1:P1}\n", m_Wins[0] / ended, m_Wins[1] / ended)
                      << Format("seconds: shortest {0:0}, median {1:0}, longest {2:0}\n", seconds(m_Frames.front()),
                                seconds(m_Frames[m_Frames.size() / 2]), seconds(m_Frames.back()));
        }
        // An entry comes into being only when Add counts a battle for it, so Battles is at least 1
        // here. The map is ordered, which lists the cards by serial.
        for (const auto& [serial, card] : m_Cards) {
            std::cout << Format("card {0} of rarity {1} won {2:P1} of {3}\n", serial, tables.FindCard(serial)->Rarity,
                                static_cast<double>(card.Wins) / card.Battles, card.Battles);
        }
        std::cout << m_EndlessSeeds.size() << " didn't end" << (AllEnded() ? "" : ", seeds:");
        for (const int seed : m_EndlessSeeds)
            std::cout << ' ' << seed;
        std::cout << '\n';
    }

private:
    struct Card
    {
        int Battles = 0;
        int Wins = 0;
    };

    std::array<int, 2> m_Wins{};
    std::vector<int> m_Frames;
    std::vector<int> m_EndlessSeeds;
    std::map<std::int64_t, Card> m_Cards;
};

// Whether all battles ended.
bool Fight(const Options& options)
{
    const std::optional<std::string> sheet = Files::Read(options.Sheet);
    if (!sheet || !CoreObjectManager::Instance().loadBinary(*sheet))
        throw std::runtime_error(options.Sheet.string() + " is no data sheet");
    const CoreObjects::BattleScenario* const scenario = Scenarios::Find(options.Scenario);
    if (!scenario)
        throw std::invalid_argument("there is no scenario " + options.Scenario);
    const BattleTables tables(CoreObjects::GameConfig::InForce(0));

    Statistics statistics;
    // It runs on across the battles, so it is comparable only between runs with the same scenario,
    // options and sheet.
    StateHash hash; // of every turn of every battle
    for (int number = 0; number < options.Count; ++number) {
        // The sum is made in 64 bits because overflow of an int is undefined. Seed 5 and count 3
        // give the seeds 5, 6 and 7; past the largest int the cast wraps around to the smallest.
        BattleSetup setup = Scenarios::MakeSetup(*scenario, tables,
                                                 static_cast<int>(options.Seed + std::int64_t{number}), options.Rules);
        if (options.IsMirrored) {
            // Copies the whole player, not just the deck: 1 becomes 0, and 3 becomes 2. Starting
            // at 1 keeps index - 1 in range.
            for (std::size_t index = 1; index < setup.Players.size(); index += 2)
                setup.Players[index] = setup.Players[index - 1];
        }
        // This comes after the mirroring, so it checks the decks that really fight.
        // Statistics::Print relies on it, since it dereferences the result of FindCard for the
        // cards counted.
        for (const BattleSetup::Player& player : setup.Players) {
            if (!std::ranges::all_of(player.Deck, [&](const auto& card) { return tables.FindCard(card.Card); }))
                throw std::runtime_error("the scenario names a card that doesn't exist");
        }
        BattleRunner runner(tables, setup, {});
        Scenarios::AddOpponents(runner, scenario->MaxAILevel());
        const BattleSimulation& battle = runner.Battle();
        // The frame limit stops a battle that would go on forever; if it has no winner by then,
        // Statistics files it as endless. The state is hashed only at the frames that complete a
        // turn.
        while (battle.GameFrame() < Scenarios::MaxFrames && runner.RunFrame()) {
            if (battle.GameFrame() % KSGlobalDefine::GAME_TURN_FRAMES == 0)
                hash.Add(battle.Hash());
        }
        statistics.Add(setup, battle);
        if (options.Count == 1) {
            std::cout << Format("winner: {0}\nframes: {1}\n",
                                battle.Winner() ? Format("side {0}", *battle.Winner()) : "none", battle.GameFrame());
        }
    }
    if (options.Count > 1)
        statistics.Print(tables);
    std::cout << Format("hash: {0:X16}\n", hash.Value());
    return statistics.AllEnded();
}

} // namespace

int main(int count, char** arguments)
{
    try {
        // A run in which some battle had no winner also returns 1, after printing its results.
        return Fight(Options::Parse(count, arguments)) ? 0 : 1;
    } catch (const std::invalid_argument& error) {
        // This handler has to come first: std::invalid_argument is a std::exception too, and the
        // next one would report it without the usage and with another exit code.
        std::cerr << error.what() << '\n' << Usage;
        return 2;
    } catch (const std::exception& error) {
        std::cerr << error.what() << '\n';
        return 1;
    }
}

/*
 * Replaces the global allocation operators for the whole test program, so that memory a battle
 * takes through operator new is counted. The throwing form calls the nothrow one, which holds the
 * only counter, so an allocation counts once whichever form is used.
 */
#include "tests/simulation/battle_bench.h"

#include <cstdlib>

namespace {

std::size_t s_Allocations = 0;

} // namespace

// Not inlined, or the compiler warns of a mismatched new/delete.
[[gnu::noinline]] void* operator new(std::size_t size, const std::nothrow_t&) noexcept
{
    ++s_Allocations;
    // malloc(0) may return null, which the throwing form would take for a failure.
    return std::malloc(size ? size : 1);
}
[[gnu::noinline]] void* operator new(std::size_t size)
{
    if (void* const memory = operator new(size, std::nothrow))
        return memory;
    throw std::bad_alloc();
}
[[gnu::noinline]] void operator delete(void* memory) noexcept { std::free(memory); }
[[gnu::noinline]] void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }

using Allocations = BattleBench;

TEST_F(Allocations, AFrameInWhichNothingIsCreatedAllocatesNothing)
{
    Begin({Brawler, Soldier, Soldier}, {Brawler, Soldier, Brawler});
    m_Setup.Players[0].IsAI = true;
    BattleSimulation battle(*m_Tables, m_Setup);
    // Read after the battle is built, as setting up may allocate.
    const std::size_t before = s_Allocations;
    while (!battle.IsOver() && battle.GameFrame() < 20000)
        battle.PlayTurn();
    EXPECT_EQ(s_Allocations, before);
    EXPECT_TRUE(battle.IsOver());
}

/*
 * Fixes the exact numbers of the generator and how many samples each kind of draw uses up. Both
 * matter because battles that share a seed have to stay in step: one extra sample would shift
 * every later draw.
 */
#include "simulation/units/battle_random.h"

#include <gtest/gtest.h>

TEST(KSRandom, GivesTheKnownSequenceOfASeed)
{
    // The sign of a seed does not count, and INT32_MIN, which has no positive counterpart, still
    // gives a sequence.
    const struct
    {
        int Seed;
        std::array<int, 3> First;
    } cases[] = {
        {0, {1559595546, 1755192844, 1649316166}},         {42, {1434747710, 302596119, 269548474}},
        {-42, {1434747710, 302596119, 269548474}},         {2000000000, {224431583, 2141996799, 1553033465}},
        {INT32_MIN, {1559595546, 1755192844, 1649316172}},
    };
    for (const auto& [seed, first] : cases) {
        KSRandom random(seed);
        // Braces evaluate from left to right, so the three draws keep their order.
        EXPECT_EQ((std::array{random.Next(), random.Next(), random.Next()}), first) << seed;
    }
}

TEST(KSRandom, EachDrawTakesAFixedNumberOfSamples)
{
    // Steps an untouched twin until it meets the next number of the used generator; the steps
    // taken are the samples the draw consumed.
    const auto samples = [](auto draw) {
        KSRandom used(7), counted(7);
        draw(used);
        int count = 0;
        for (const int next = used.Next(); counted.Next() != next;)
            ++count;
        return count;
    };
    std::vector<int> five(5);
    EXPECT_EQ(samples([](KSRandom& random) { EXPECT_FALSE(random.NextProb(0)); }), 0);
    EXPECT_EQ(samples([](KSRandom& random) { EXPECT_TRUE(random.NextProb(10000)); }), 0);
    EXPECT_EQ(samples([](KSRandom& random) { random.NextProb(9999); }), 1);
    EXPECT_EQ(samples([](KSRandom& random) { EXPECT_EQ(random.Range(4, 5), 4); }), 1);
    EXPECT_EQ(samples([](KSRandom& random) { random.Range(INT32_MIN, INT32_MAX); }), 2);
    EXPECT_EQ(samples([&](KSRandom& random) { random.Shuffle(five); }), 4);
    std::array<std::uint8_t, 3> bytes{};
    EXPECT_EQ(samples([&](KSRandom& random) { random.NextBytes(bytes); }), 3);
    EXPECT_EQ(bytes[0], KSRandom(7).Next() % 256);
}

// The server's one random generator, for all draws of the game. With the same seed it gives the same draws. Not for
// secrets: see MakeCode().
#pragma once

#include <cstdint>
#include <random>
#include <span>
#include <stdexcept>

// Also works with std::shuffle and std::sample.
class ServerRandom : public std::mt19937_64
{
public:
    explicit ServerRandom(std::uint64_t seed) : std::mt19937_64(seed) {}

    // Both ends included; `least` when `most` is below it.
    int Between(int least, int most)
    {
        return most <= least ? least : std::uniform_int_distribution(least, most)(*this);
    }

    bool Chance(int tenThousandths) { return Between(0, 9999) < tenThousandths; }

    // An index, by the weights. Throws when none is above 0.
    std::size_t Weighted(std::span<const int> weights);

    // Any element. Throws when there is none.
    template <class List> auto Pick(const List& list)
    {
        if (list.empty())
            throw std::invalid_argument("there is nothing to pick from");
        return list[static_cast<std::size_t>(Between(0, static_cast<int>(list.size()) - 1))];
    }
};

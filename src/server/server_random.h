// The server's one RNG, for all game rolls. Deterministic for a given seed. Not for secrets: see MakeCode().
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

    // Inclusive; `minimum` when `maximum` is below it.
    int Between(int minimum, int maximum)
    {
        return maximum <= minimum ? minimum : std::uniform_int_distribution(minimum, maximum)(*this);
    }

    bool Chance(int tenThousandths) { return Between(0, 9999) < tenThousandths; }

    // A weighted random index. Throws if no weight is above 0.
    std::size_t Weighted(std::span<const int> weights);

    // A random element. Throws if the list is empty.
    template <class List> auto Pick(const List& list)
    {
        if (list.empty())
            throw std::invalid_argument("there is nothing to pick from");
        return list[static_cast<std::size_t>(Between(0, static_cast<int>(list.size()) - 1))];
    }
};

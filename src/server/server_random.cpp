#include "server/server_random.h"

#include <algorithm>

std::size_t ServerRandom::Weighted(std::span<const int> weights)
{
    std::int64_t total = 0;
    for (const int weight : weights)
        total += std::max(weight, 0);
    if (total == 0)
        throw std::invalid_argument("no weight is above 0");
    std::int64_t drawn = std::uniform_int_distribution<std::int64_t>(0, total - 1)(*this);
    std::size_t index = 0;
    while ((drawn -= std::max(weights[index], 0)) >= 0)
        ++index;
    return index;
}

// The simulation's one sort. It is stable and allocates nothing, so its result depends on no standard library.
#pragma once

#include <cstddef>
#include <utility>

// Insertion sort: the lists of a battle are short.
template <class List, class Less> void StableSort(List& list, Less less)
{
    for (std::size_t sorted = 1; sorted < list.size(); ++sorted) {
        auto item = std::move(list[sorted]);
        std::size_t place = sorted;
        for (; place > 0 && less(item, list[place - 1]); --place)
            list[place] = std::move(list[place - 1]);
        list[place] = std::move(item);
    }
}

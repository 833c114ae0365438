/*
 * Checks that pools hand the same objects out again, emptied but with their memory kept, and that
 * a slice is a live view of its list.
 */
#include "base/pools.h"

#include "base/sliced_list.h"
#include "tests/expected_errors.h"

#include <gtest/gtest.h>

TEST(Pools, AListComesBackEmptyWithItsCapacity)
{
    const std::vector<short>* first = nullptr;
    {
        const auto list = ListPool<short>::Borrow();
        list->assign(16, 1);
        first = list.get();
        // The first list is still lent out, so the pool makes a second one, which returns at the
        // end of this statement.
        EXPECT_NE(ListPool<short>::Borrow().get(), first);
    }
    std::vector<short>& again = ListPool<short>::Get(8);
    EXPECT_EQ(&again, first);
    EXPECT_TRUE(again.empty());
    EXPECT_GE(again.capacity(), 16u);
    // Two lists exist, the first and the temporary one; only the one just taken is in use.
    EXPECT_EQ(ListPool<short>::Pool().countAll(), 2);
    EXPECT_EQ(ListPool<short>::Pool().countActive(), 1);
    ListPool<short>::Release(again);

    MapPool<int, int>::Borrow()->emplace(1, 2);
    EXPECT_TRUE((MapPool<int, int>::Borrow()->empty()));
}

TEST(Pools, ADoubleReleaseIsLoggedAndHandsNothingOutTwice)
{
    ExpectError("already released to pool");
    // The callback counts how often an element is handed out: 2 is the released element again, and
    // the 1 after it is a new one.
    ObjectPool<int> pool([](int& uses) { ++uses; });
    int& element = pool.Get();
    pool.Release(element);
    pool.Release(element);
    EXPECT_EQ(pool.Get(), 2);
    EXPECT_EQ(pool.Get(), 1);
}

TEST(SlicedList, IsClampedToItsListAndSurvivesItsGrowth)
{
    std::vector<int> list{10, 11, 12, 13, 14};
    // Ten elements from index 3 are clamped to the two that exist, 13 and 14.
    const SlicedList<int> slice(list, 3, 10);
    EXPECT_EQ(SlicedList<int>(list, 7, 2).Count(), 0u);
    // Growth moves the elements in memory, so a slice with a pointer to them would now dangle.
    list.resize(1000);
    slice[0] = 30;
    EXPECT_EQ(list[3], 30);
    EXPECT_EQ(slice.IndexOf(14), 1);
    EXPECT_FALSE(slice.Contains(12));
    std::vector<int> copy(3);
    // Copying starts at index 1 of the target and leaves the 0 before it alone.
    slice.CopyTo(copy, 1);
    EXPECT_EQ(copy, (std::vector{0, 30, 14}));
}

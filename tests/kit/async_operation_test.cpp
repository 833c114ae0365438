#include "kit/async_operation.h"

#include <gtest/gtest.h>

using namespace KESTOVA::Threadings;

TEST(AsyncOperation, KeepsItsFirstOutcome)
{
    AsyncOperationSource<int> source;
    int calls = 0;
    source.completed([&] { ++calls; });
    source.Report(1.5f);
    EXPECT_EQ(source.progress(), 1);
    EXPECT_TRUE(source.TrySetResult(1));
    EXPECT_FALSE(source.TrySetResult(2));
    EXPECT_FALSE(source.TrySetError({"late"}));
    EXPECT_EQ(source.result(), 1);
    EXPECT_EQ(source.error(), nullptr);
    source.completed([&] { calls += 10; });
    EXPECT_EQ(calls, 11);
}

TEST(AsyncOperation, ChainsWhatSucceeds)
{
    const auto first = std::make_shared<AsyncOperationSource<int>>();
    const auto second = std::make_shared<AsyncOperationSource<std::string>>();
    int taken = 0;
    std::string heard;
    const auto merged = Async::Merge(first, [&](int value) {
        taken = value;
        return second;
    });
    const auto length = Async::Map(merged, [](const std::string& text) { return text.size(); });
    Async::Then(merged, [&](const std::string& text) { heard = text; });
    Async::Catch(merged, [&](const AsyncError&) { heard = "error"; });

    first->Report(0.5f);
    EXPECT_EQ(merged->progress(), 0);
    first->TrySetResult(7);
    EXPECT_EQ(taken, 7);
    EXPECT_FALSE(merged->isDone());
    second->Report(0.25f);
    EXPECT_EQ(length->progress(), 0.25f);
    second->TrySetResult("done");
    EXPECT_EQ(heard, "done");
    EXPECT_EQ(length->result(), 4u);
}

TEST(AsyncOperation, PassesAFailureDownTheChain)
{
    const auto first = std::make_shared<AsyncOperationSource<>>();
    const auto merged = Async::Merge(first, []() -> AsyncOperationOf<int> {
        ADD_FAILURE() << "the second operation began";
        return Async::FromResult(1);
    });
    std::string heard;
    Async::Then(merged, [&] { heard = "success"; });
    Async::Catch(merged, [&](const AsyncError& error) { heard = error.Message; });
    first->TrySetError({"no network"});
    EXPECT_EQ(heard, "no network");
    EXPECT_TRUE(merged->isDone());
    EXPECT_EQ(Async::MapTo(merged, 5)->error()->Message, "no network");
}

TEST(AsyncOperation, MayContinueWithOneThatHasNoResult)
{
    const auto first = std::make_shared<AsyncOperationSource<int>>();
    const auto second = std::make_shared<AsyncOperationSource<>>();
    const AsyncOperation merged = Async::Merge(first, [&](int) -> AsyncOperation { return second; });
    first->TrySetResult(1);
    EXPECT_FALSE(merged->isDone());
    second->TrySetError({"no room"});
    EXPECT_EQ(merged->error()->Message, "no room");
}

TEST(AsyncOperation, StaysAliveWhileItHasListeners)
{
    auto first = std::make_shared<AsyncOperationSource<int>>();
    const auto second = std::make_shared<AsyncOperationSource<int>>();
    std::vector<int> heard;
    const auto hear = [&](int value) { heard.push_back(value); };
    first->completed([&] { first = nullptr; });
    Async::Then(first, hear);
    Async::Then(Async::Map(first, [](int value) { return value * 2; }), hear);
    Async::Then(Async::Merge(first, [&](int) { return second; }), hear);
    first.get()->TrySetResult(4);
    second->TrySetResult(5);
    EXPECT_EQ(heard, (std::vector{4, 8, 5}));
}

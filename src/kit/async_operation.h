// Futures for downloads, package and window loads. The producer keeps an AsyncOperationSource and completes it;
// consumers wait for it in a routine, or chain what comes next:
//
//   const auto window = Async::Merge(LoadPackage(), [](Package package) { return LoadWindow(package); });
//   co_await Async::WaitForCompletion(window);
//   if (window->error()) ...
//
// Everything happens on the main thread, callbacks inside the completing call.
#pragma once

#include "engine/core/routine.h"

#include <algorithm>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace KESTOVA::Threadings {

struct AsyncError
{
    std::string Message;
};

class IAsyncOperation : public std::enable_shared_from_this<IAsyncOperation>
{
public:
    virtual ~IAsyncOperation() = default;
    virtual bool isDone() const = 0;             // Successfully or not.
    virtual float progress() const = 0;          // 0 to 1, as the producer reports it.
    virtual const AsyncError* error() const = 0; // Null unless it failed.

    // Runs the callback once, on completion; immediately if the operation is already done.
    virtual void completed(std::function<void()> callback) = 0;

protected:
    // For chained operations: the callback may hold the last reference.
    std::function<void()> WithKeepAlive(std::function<void()> callback)
    {
        return [self = shared_from_this(), callback = std::move(callback)] { callback(); };
    }
};

template <class T> class IAsyncOperationOf : public IAsyncOperation
{
public:
    virtual T result() const = 0; // The type's default until it is done, and when it failed.
};

// Shared by the producer and all consumers.
using AsyncOperation = std::shared_ptr<IAsyncOperation>;
template <class T> using AsyncOperationOf = std::shared_ptr<IAsyncOperationOf<T>>;

struct Nothing // The result type of an operation without a value.
{
};

template <class T = Nothing> class AsyncOperationSource final : public IAsyncOperationOf<T>
{
public:
    // Both are false when it was already complete: the first outcome wins.
    bool TrySetResult(T result = {})
    {
        return TryComplete([&] { m_Result = std::move(result); });
    }
    bool TrySetError(AsyncError error)
    {
        return TryComplete([&] { m_Error = std::move(error); });
    }
    void Report(float progress) { m_Progress = std::clamp(progress, 0.0f, 1.0f); }

    bool isDone() const override { return m_IsDone; }
    float progress() const override { return m_Progress; }
    const AsyncError* error() const override { return m_Error ? &*m_Error : nullptr; }
    T result() const override { return m_Result; }
    void completed(std::function<void()> callback) override
    {
        if (m_IsDone)
            callback();
        else
            m_Completed.push_back(std::move(callback));
    }

private:
    template <class Set> bool TryComplete(Set set)
    {
        if (m_IsDone)
            return false;
        const auto kept = this->weak_from_this().lock(); // A callback may drop the last other reference.
        set();
        m_IsDone = true;
        for (const auto& callback : std::exchange(m_Completed, {}))
            callback();
        return true;
    }

    bool m_IsDone = false;
    float m_Progress = 0;
    std::optional<AsyncError> m_Error;
    T m_Result{};
    std::vector<std::function<void()>> m_Completed;
};

// Map: another operation's state, with a result that is computed on each read.
template <class T> class MapAsyncOperation final : public IAsyncOperationOf<T>
{
public:
    MapAsyncOperation(AsyncOperation from, std::function<T()> result)
        : m_From(std::move(from)), m_Result(std::move(result))
    {
    }
    bool isDone() const override { return m_From->isDone(); }
    float progress() const override { return m_From->progress(); }
    const AsyncError* error() const override { return m_From->error(); }
    T result() const override { return m_Result(); }
    void completed(std::function<void()> callback) override
    {
        m_From->completed(this->WithKeepAlive(std::move(callback)));
    }

private:
    AsyncOperation m_From;
    std::function<T()> m_Result;
};

// Flat-map: the second of two operations, which starts when the first has succeeded.
template <class T> class MergeAsyncOperation final : public IAsyncOperationOf<T>
{
public:
    void Continue(AsyncOperationOf<T> second)
    {
        m_Second = std::move(second);
        for (auto& callback : std::exchange(m_Completed, {}))
            m_Second->completed(this->WithKeepAlive(std::move(callback)));
    }
    bool isDone() const override { return m_Second && m_Second->isDone(); }
    float progress() const override { return m_Second ? m_Second->progress() : 0; }
    const AsyncError* error() const override { return m_Second ? m_Second->error() : nullptr; }
    T result() const override { return m_Second ? m_Second->result() : T{}; }
    void completed(std::function<void()> callback) override
    {
        if (m_Second)
            m_Second->completed(this->WithKeepAlive(std::move(callback)));
        else
            m_Completed.push_back(std::move(callback));
    }

private:
    AsyncOperationOf<T> m_Second;
    std::vector<std::function<void()>> m_Completed;
};

class IAsyncOperationYieldInstruction final : public Waitable
{
public:
    explicit IAsyncOperationYieldInstruction(AsyncOperation operation) : m_Operation(std::move(operation)) {}
    bool KeepWaiting() override { return !m_Operation->isDone(); }

private:
    AsyncOperation m_Operation;
};

// Creates, chains and awaits operations. A failure propagates down the chain unchanged.
namespace Async {

inline AsyncOperation Completed()
{
    const auto source = std::make_shared<AsyncOperationSource<>>();
    source->Report(1);
    source->TrySetResult();
    return source;
}
template <class T> AsyncOperationOf<T> FromResult(T result)
{
    const auto source = std::make_shared<AsyncOperationSource<T>>();
    source->Report(1);
    source->TrySetResult(std::move(result));
    return source;
}
template <class T = Nothing> AsyncOperationOf<T> FromError(AsyncError error)
{
    const auto source = std::make_shared<AsyncOperationSource<T>>();
    source->Report(1);
    source->TrySetError(std::move(error));
    return source;
}

// Runs the action when the operation succeeds; an action with a parameter gets the result.
template <class Operation, class Action>
std::shared_ptr<Operation> Then(std::shared_ptr<Operation> operation, Action action)
{
    operation->completed([source = operation.get(), action = std::move(action)] {
        if (source->error())
            return;
        if constexpr (std::is_invocable_v<Action>)
            action();
        else
            action(source->result());
    });
    return operation;
}

// Runs the action when the operation fails.
template <class Operation, class Action>
std::shared_ptr<Operation> Catch(std::shared_ptr<Operation> operation, Action action)
{
    operation->completed([source = operation.get(), action = std::move(action)] {
        if (const AsyncError* error = source->error())
            action(*error);
    });
    return operation;
}

template <class Operation, class Function> auto Map(std::shared_ptr<Operation> operation, Function function)
{
    if constexpr (std::is_invocable_v<Function>) {
        using T = std::invoke_result_t<Function>;
        return AsyncOperationOf<T>(std::make_shared<MapAsyncOperation<T>>(operation, std::move(function)));
    } else {
        using T = std::invoke_result_t<Function, decltype(operation->result())>;
        return AsyncOperationOf<T>(std::make_shared<MapAsyncOperation<T>>(
            operation, [operation, function = std::move(function)] { return function(operation->result()); }));
    }
}
template <class T> AsyncOperationOf<T> MapTo(AsyncOperation operation, T result)
{
    return Map(std::move(operation), [result = std::move(result)] { return result; });
}

// The same operation; one without a result gets Nothing.
template <class Operation> auto WithResult(std::shared_ptr<Operation> operation)
{
    if constexpr (std::is_same_v<Operation, IAsyncOperation>)
        return MapTo(std::move(operation), Nothing());
    else
        return operation;
}

// The factory makes the second operation once the first has succeeded; a factory with a parameter gets its result.
template <class Operation, class Factory> auto Merge(std::shared_ptr<Operation> first, Factory factory)
{
    const auto make = [factory = std::move(factory)](Operation& first) {
        if constexpr (std::is_invocable_v<Factory>)
            return WithResult(factory());
        else
            return WithResult(factory(first.result()));
    };
    using T = decltype(make(*first)->result());
    const auto merged = std::make_shared<MergeAsyncOperation<T>>();
    first->completed([merged, make, source = first.get()] {
        merged->Continue(source->error() ? FromError<T>(*source->error()) : AsyncOperationOf<T>(make(*source)));
    });
    return AsyncOperationOf<T>(merged);
}

inline IAsyncOperationYieldInstruction WaitForCompletion(AsyncOperation operation)
{
    return IAsyncOperationYieldInstruction(std::move(operation));
}

// Until all are done, successfully or not. Unset entries are skipped.
inline Routine WaitAll(std::vector<AsyncOperation> operations)
{
    for (const AsyncOperation& operation : operations)
        if (operation)
            co_await WaitForCompletion(operation);
}

} // namespace Async

} // namespace KESTOVA::Threadings

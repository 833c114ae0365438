// Guide classes that make one call: their fields are the function's parameters.
//
//   GUIDE_STATEMENT(GuideStatementChangeAlienDamageInCapture, ("newDamage"), CaptureUtility::ChangeAlienDamage);
//   GUIDE_TRIGGER(GuideTriggerCheckARInited, (), [] { return KSARManager::Inited(); });
//
// A function that returns a Routine gives the statement's steps.
#pragma once

#include "guide/machine/guide_statement.h"
#include "guide/machine/guide_trigger.h"

#include <array>
#include <functional>

namespace Guides {

// One parameter.
template <std::size_t Index, class T> struct GuideArgument
{
    T Value{};
};

template <class Indices, class Function> struct GuideArgumentsOf;
template <std::size_t... Index, class Result, class... Args>
struct GuideArgumentsOf<std::index_sequence<Index...>, Result (*)(Args...)>
    : GuideArgument<Index, std::decay_t<Args>>...
{
    Result Call(Result (*function)(Args...)) const
    {
        return function(GuideArgument<Index, std::decay_t<Args>>::Value...);
    }
    static void DescribeArguments(auto& type, [[maybe_unused]] std::array<const char*, sizeof...(Args)> names)
    {
        (type.Field(names[Index], &GuideArgument<Index, std::decay_t<Args>>::Value), ...);
    }
};

template <class Function> struct GuideArgumentCount;
template <class Result, class... Args> struct GuideArgumentCount<Result (*)(Args...)> : std::index_sequence_for<Args...>
{
    using Indices = std::index_sequence_for<Args...>;
};
template <class Function>
using GuideArguments = GuideArgumentsOf<typename GuideArgumentCount<Function>::Indices, Function>;

// A function without a routine acts inside the call and leaves no steps.
template <class Arguments, class Function> Routine CallForSteps(const Arguments& arguments, Function function)
{
    if constexpr (std::is_void_v<decltype(arguments.Call(function))>) {
        arguments.Call(function);
        return {};
    } else {
        return arguments.Call(function);
    }
}
// The same as a task, which may end in its first step.
inline Routine CallAsTask(std::function<Routine()> call)
{
    if (Routine steps = call())
        co_await std::move(steps);
}

} // namespace Guides

#define GUIDE_FUNCTION(CLASS, FAMILY, RUN, FIELDS, ...)                                                                \
    static constexpr auto CLASS##Function = +__VA_ARGS__;                                                              \
    struct CLASS : Guides::FAMILY, Guides::GuideArguments<std::remove_const_t<decltype(CLASS##Function)>>              \
    {                                                                                                                  \
        static void Describe(auto& type) { DescribeArguments(type, GUIDE_FIELD_NAMES FIELDS); }                        \
        RUN                                                                                                            \
    };                                                                                                                 \
    GUIDE_CLASS(CLASS)
#define GUIDE_FIELD_NAMES(...)                                                                                         \
    {                                                                                                                  \
        __VA_ARGS__                                                                                                    \
    }

// The class, its fields in parentheses, the function.
#define GUIDE_TRIGGER(CLASS, FIELDS, ...)                                                                              \
    GUIDE_FUNCTION(                                                                                                    \
        CLASS, GuideTrigger, bool TestTriggered() const override { return Call(CLASS##Function); }, FIELDS,            \
        __VA_ARGS__)
#define GUIDE_STATEMENT(CLASS, FIELDS, ...)                                                                            \
    GUIDE_FUNCTION(                                                                                                    \
        CLASS, GuideStatement,                                                                                         \
        Routine Execute() const override { return Guides::CallForSteps(*this, CLASS##Function); }, FIELDS,             \
        __VA_ARGS__)
#define GUIDE_EXECUTION(CLASS, FIELDS, ...)                                                                            \
    GUIDE_FUNCTION(                                                                                                    \
        CLASS, GuideExecution,                                                                                         \
        Routine OnStart() const override {                                                                             \
            return Guides::CallAsTask([this] { return Guides::CallForSteps(*this, CLASS##Function); });                \
        },                                                                                                             \
        FIELDS, __VA_ARGS__)

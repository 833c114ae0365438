// Requests of every kind that the protocol has, so that a new one takes part by itself.
#pragma once

#include "net/protocol/catalogue.h"

#include <random>

// Calls `visit(request)` with an empty request of each kind.
template <class Visit> void ForEachRequest(Visit visit)
{
    [&]<class... Request>(MessageList<Request...>) { (visit(Request{}), ...); }(WLClient::ClientMessages{});
}

// Fills in requests with what could be there: small numbers, and ids and texts from the lists.
class AnyRequest
{
public:
    AnyRequest(std::mt19937& random, std::vector<std::string> texts) : m_Random(random), m_Texts(std::move(texts)) {}

    std::vector<CoreID> IDs;

    // Calls `visit(request)` with one of a random kind.
    template <class Visit> void Draw(Visit visit)
    {
        std::size_t left = Below(WLClient::ClientMessages::Size);
        ForEachRequest([&](auto request) {
            if (left-- != 0)
                return;
            Fill(request);
            visit(request);
        });
    }

private:
    std::size_t Below(std::size_t count) { return std::uniform_int_distribution<std::size_t>(0, count - 1)(m_Random); }

    template <class T> void Fill(T& value)
    {
        if constexpr (std::is_same_v<T, CoreID>) {
            value = IDs[Below(IDs.size())];
        } else if constexpr (std::is_same_v<T, std::string>) {
            value = m_Texts[Below(m_Texts.size())];
        } else if constexpr (std::is_enum_v<T>) {
            value = static_cast<T>(Below(10));
        } else if constexpr (std::is_same_v<T, bool>) {
            value = Below(2) == 0;
        } else if constexpr (std::is_arithmetic_v<T>) {
            value =
                static_cast<T>(Below(2) == 0 ? IDs[Below(IDs.size())].ID : static_cast<std::int64_t>(Below(12)) - 2);
        } else if constexpr (requires { typename T::mapped_type; }) {
            for (std::size_t left = Below(4); left > 0; --left) {
                typename T::key_type key{};
                Fill(key);
                Fill(value[key]);
            }
        } else if constexpr (requires { value.emplace_back(); }) {
            for (std::size_t left = Below(4); left > 0; --left)
                Fill(value.emplace_back());
        } else if constexpr (std::ranges::range<T>) {
            for (auto& element : value)
                Fill(element);
        } else {
            ForEachField(value, [&](auto& field) { Fill(field); });
        }
    }

    std::mt19937& m_Random;
    const std::vector<std::string> m_Texts;
};

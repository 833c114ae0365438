// What the social web service and the networks answer with. The shipped game doesn't ask them.
#pragma once

#include "base/json.h"

#include <functional>
#include <nlohmann/json.hpp>
#include <string>

namespace Kestova::SocialManagement {

enum class SocialType
{
    Facebook,
    Line,
    WeChat // Has no handler: whatever is asked of it fails.
};

// Text that isn't an object or a list becomes a JSON string, and so does one that is broken.
inline nlohmann::ordered_json ReadResponse(const std::string& text)
{
    if (text.starts_with('{') || text.starts_with('['))
        if (nlohmann::ordered_json response = ParseJson(text); !response.is_discarded())
            return response;
    return text;
}

struct SocialResult
{
    bool Success = false;
    std::string Error = {};
    std::string RawResult = {}; // May hold tokens, so never log it.
    nlohmann::ordered_json Response = nullptr;

    static SocialResult Failure(std::string error) { return {.Error = std::move(error)}; }
    static SocialResult Of(nlohmann::ordered_json response)
    {
        std::string text = response.dump();
        return {.Success = true, .RawResult = std::move(text), .Response = std::move(response)};
    }
};

// Any of these callbacks may be empty.
using OnSocialResult = std::function<void(const SocialResult&)>;
using OnCompleted = std::function<void()>;

template <class... Values> void Answer(const std::function<void(Values...)>& callback, std::decay_t<Values>... values)
{
    if (callback)
        callback(values...);
}

} // namespace Kestova::SocialManagement

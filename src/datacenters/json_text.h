// A lenient reader for the JSON strings in records. They come from tables and from the server, so a missing or mistyped
// value reads as empty: JsonText(R"({"3": [400, 1]})")["3"][0].Int() is 400, and ["4"][0].Int() is 0.
#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <nlohmann/json_fwd.hpp>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

class JsonText
{
public:
    explicit JsonText(std::string_view json);

    // Object and array access.
    JsonText operator[](std::string_view key) const;
    JsonText operator[](std::size_t place) const;

    // In the order of the text.
    std::vector<std::pair<std::string, JsonText>> Members() const;
    std::size_t Size() const; // the length of an array

    bool Exists() const;
    bool IsObject() const;
    bool IsArray() const;
    std::optional<std::int32_t> AsInt() const;
    std::optional<bool> AsBool() const;
    std::int32_t Int(std::int32_t otherwise = 0) const { return AsInt().value_or(otherwise); }
    std::string Text() const;

private:
    // shares ownership of the whole document; null: missing
    using Value = std::shared_ptr<const nlohmann::ordered_json>;

    explicit JsonText(Value value) : m_Value(std::move(value)) {}

    Value m_Value;
};

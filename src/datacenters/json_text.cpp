#include "datacenters/json_text.h"

#include "base/json.h"
#include "base/numbers.h"

#include <nlohmann/json.hpp>

using nlohmann::ordered_json;

JsonText::JsonText(std::string_view json) : m_Value(std::make_shared<ordered_json>(ParseJson(json))) {}

JsonText JsonText::operator[](std::string_view key) const
{
    if (!IsObject())
        return JsonText(Value());
    const auto found = m_Value->find(key);
    return JsonText(found == m_Value->end() ? Value() : Value(m_Value, &*found));
}

JsonText JsonText::operator[](std::size_t place) const
{
    return JsonText(place < Size() ? Value(m_Value, &(*m_Value)[place]) : Value());
}

bool JsonText::IsObject() const { return m_Value && m_Value->is_object(); }

bool JsonText::IsArray() const { return m_Value && m_Value->is_array(); }

bool JsonText::Exists() const { return m_Value && !m_Value->is_discarded(); }

std::size_t JsonText::Size() const { return IsArray() ? m_Value->size() : 0; }

std::vector<std::pair<std::string, JsonText>> JsonText::Members() const
{
    std::vector<std::pair<std::string, JsonText>> members;
    if (IsObject()) {
        for (auto member = m_Value->begin(); member != m_Value->end(); ++member)
            members.emplace_back(member.key(), JsonText(Value(m_Value, &*member)));
    }
    return members;
}

std::optional<std::int32_t> JsonText::AsInt() const
{
    return m_Value && m_Value->is_number_integer() ? Numbers::ParseInt32(m_Value->dump()) : std::nullopt;
}

std::optional<bool> JsonText::AsBool() const
{
    return m_Value && m_Value->is_boolean() ? std::optional(m_Value->get<bool>()) : std::nullopt;
}

std::string JsonText::Text() const { return m_Value && m_Value->is_string() ? m_Value->get<std::string>() : ""; }

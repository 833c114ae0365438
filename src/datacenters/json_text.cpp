#include "datacenters/json_text.h"

#include "base/numbers.h"

#include <nlohmann/json.hpp>

using nlohmann::ordered_json;

JsonText::JsonText(std::string_view json)
    : m_Value(std::make_shared<ordered_json>(ordered_json::parse(json, nullptr, false)))
{
}

JsonText JsonText::operator[](std::string_view key) const
{
    if (!IsObject())
        return JsonText(Value());
    const auto found = m_Value->find(key);
    return JsonText(found == m_Value->end() ? Value() : Value(m_Value, &*found));
}

JsonText JsonText::operator[](std::size_t place) const
{
    const bool isThere = m_Value && m_Value->is_array() && place < m_Value->size();
    return JsonText(isThere ? Value(m_Value, &(*m_Value)[place]) : Value());
}

bool JsonText::IsObject() const { return m_Value && m_Value->is_object(); }

std::int32_t JsonText::Int(std::int32_t otherwise) const
{
    if (!m_Value || !m_Value->is_number_integer())
        return otherwise;
    return Numbers::ParseInt32(m_Value->dump()).value_or(otherwise);
}

std::string JsonText::Text() const { return m_Value && m_Value->is_string() ? m_Value->get<std::string>() : ""; }

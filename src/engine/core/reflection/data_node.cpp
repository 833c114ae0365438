#include "engine/core/reflection/data_node.h"

#include "base/json.h"

#include <algorithm>
#include <nlohmann/json.hpp>
#include <yaml-cpp/yaml.h>

DataNode DataNode::MakePlain(std::string text)
{
    DataNode node;
    node.m_Kind = Kind::Plain;
    node.m_Scalar = std::move(text);
    return node;
}

DataNode DataNode::MakeText(std::string text)
{
    DataNode node = MakePlain(std::move(text));
    node.m_Kind = Kind::Text;
    return node;
}

DataNode DataNode::MakeList()
{
    DataNode node;
    node.m_Kind = Kind::List;
    return node;
}

DataNode DataNode::MakeMap()
{
    DataNode node;
    node.m_Kind = Kind::Map;
    return node;
}

const std::string& DataNode::Scalar() const
{
    if (!IsScalar())
        throw DataError(*this, "a single value was expected");
    return m_Scalar;
}

const DataNode* DataNode::Find(std::string_view key) const
{
    const auto found = std::ranges::find(m_Items, key, &DataNode::m_Key);
    return found == m_Items.end() ? nullptr : &*found;
}

void DataNode::Add(std::string key, DataNode item)
{
    item.m_Key = std::move(key);
    m_Items.push_back(std::move(item));
}

std::string DataNode::Place() const
{
    const std::string file = m_File ? *m_File : "data";
    return m_Line > 0 ? file + ":" + std::to_string(m_Line) : file;
}

struct DataNodeReader
{
    std::shared_ptr<const std::string> File;

    DataNode Make(const YAML::Node& yaml) const
    {
        DataNode node;
        node.m_File = File;
        node.m_Line = yaml.Mark().line + 1;
        switch (yaml.Type()) {
        case YAML::NodeType::Scalar:
            node.m_Kind = yaml.Tag() == "!" ? DataNode::Kind::Text : DataNode::Kind::Plain;
            node.m_Scalar = yaml.Scalar();
            break;
        case YAML::NodeType::Sequence:
            node.m_Kind = DataNode::Kind::List;
            for (const YAML::Node& item : yaml)
                node.m_Items.push_back(Make(item));
            break;
        case YAML::NodeType::Map:
            node.m_Kind = DataNode::Kind::Map;
            for (const auto& entry : yaml) {
                if (node.Find(entry.first.Scalar()))
                    throw DataError(Make(entry.first), "'" + entry.first.Scalar() + "' stands here twice");
                node.Add(entry.first.Scalar(), Make(entry.second));
            }
            break;
        default:
            break;
        }
        return node;
    }

    DataNode Make(const nlohmann::ordered_json& json) const
    {
        DataNode node;
        node.m_File = File;
        if (json.is_string()) {
            node.m_Kind = DataNode::Kind::Text;
            node.m_Scalar = json.get<std::string>();
        } else if (json.is_array()) {
            node.m_Kind = DataNode::Kind::List;
            for (const auto& item : json)
                node.m_Items.push_back(Make(item));
        } else if (json.is_object()) {
            node.m_Kind = DataNode::Kind::Map;
            for (const auto& [key, item] : json.items())
                node.Add(key, Make(item));
        } else if (!json.is_null()) {
            node.m_Kind = DataNode::Kind::Plain;
            node.m_Scalar = json.dump();
        }
        return node;
    }

    static nlohmann::ordered_json ToJson(const DataNode& node)
    {
        switch (node.GetKind()) {
        case DataNode::Kind::Plain:
            return nlohmann::ordered_json::parse(node.m_Scalar, nullptr, false);
        case DataNode::Kind::Text:
            return node.m_Scalar;
        case DataNode::Kind::List: {
            auto list = nlohmann::ordered_json::array();
            for (const DataNode& item : node.m_Items)
                list.push_back(ToJson(item));
            return list;
        }
        case DataNode::Kind::Map: {
            auto map = nlohmann::ordered_json::object();
            for (const DataNode& item : node.m_Items)
                map[item.m_Key] = ToJson(item);
            return map;
        }
        default:
            return nullptr;
        }
    }
};

DataNode DataNode::FromYaml(std::string_view text, std::string file)
{
    auto name = std::make_shared<const std::string>(std::move(file));
    try {
        return DataNodeReader{name}.Make(YAML::Load(std::string(text)));
    } catch (const YAML::ParserException& error) {
        throw DataError(*name + ":" + std::to_string(error.mark.line + 1) + ": " + error.msg);
    }
}

DataNode DataNode::FromJson(std::string_view text, std::string file)
{
    nlohmann::ordered_json json;
    try {
        json = ParseJson(text, JsonErrors::Throw);
    } catch (const std::exception& error) {
        throw DataError(file + ": " + error.what());
    }
    return DataNodeReader{std::make_shared<const std::string>(std::move(file))}.Make(json);
}

std::string DataNode::ToJson() const
{
    return DataNodeReader::ToJson(*this).dump(-1, ' ', false, nlohmann::json::error_handler_t::replace);
}

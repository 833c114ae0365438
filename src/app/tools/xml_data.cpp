/*
 * Turns a DataNode tree into XML text and back through two recursive walks that mirror each other.
 * The attribute "list" is the agreement between them: the writer sets it, and the reader needs it
 * to tell a list from a map. XOR undoes itself, so one helper serves both ways, after writing and
 * before parsing.
 */
#include "app/tools/xml_data.h"

#include <pugixml.hpp>

#include <sstream>

namespace {

std::string XorWith(std::string bytes, char key)
{
    for (char& byte : bytes)
        byte ^= key;
    return bytes;
}

void WriteElement(const DataNode& node, pugi::xml_node element)
{
    if (node.IsScalar()) {
        element.text() = node.Scalar().c_str();
        return;
    }
    const bool isList = node.GetKind() == DataNode::Kind::List;
    if (isList) // An empty list would look like an empty text.
        element.append_attribute("list") = true;
    for (const DataNode& item : node.Items())
        WriteElement(item, element.append_child(isList ? "item" : item.Key().c_str()));
}

DataNode ReadElement(pugi::xml_node element, int depth)
{
    constexpr int MaxDepth = 100;
    // The root has depth 0, so depth 100 still passes and 101 throws. Without a limit, deep input
    // could exhaust the stack.
    if (depth > MaxDepth)
        throw DataError("the XML nests too deeply");
    const bool isList = element.attribute("list").as_bool();
    // Only the first child decides: an element there means a map, while text or nothing gives a
    // plain value.
    if (!isList && element.first_child().type() != pugi::node_element)
        return DataNode::MakePlain(element.text().get());
    DataNode node = isList ? DataNode::MakeList() : DataNode::MakeMap();
    for (const pugi::xml_node child : element.children())
        node.Add(isList ? "" : child.name(), ReadElement(child, depth + 1));
    return node;
}

} // namespace

std::string KSTypeChange::ToXml(const DataNode& node, char key)
{
    pugi::xml_document document;
    WriteElement(node, document.append_child("data"));
    std::ostringstream text;
    document.save(text, "  ");
    return XorWith(text.str(), key);
}

DataNode KSTypeChange::FromXml(std::string xml, char key)
{
    xml = XorWith(std::move(xml), key);
    pugi::xml_document document;
    if (const pugi::xml_parse_result result = document.load_buffer(xml.data(), xml.size()); !result)
        throw DataError(std::string("the XML is malformed: ") + result.description());
    return ReadElement(document.document_element(), 0);
}

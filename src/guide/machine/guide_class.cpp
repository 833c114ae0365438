#include "guide/machine/guide_class.h"

#include <algorithm>
#include <map>

namespace Guides {

static auto& GuideClasses()
{
    static std::map<std::string, GuideClass, std::less<>> classes;
    return classes;
}

void AddGuideClass(GuideClass added)
{
    const std::string name = added.Name.substr(added.Name.rfind(':') + 1); // Without its namespace.
    added.Name = name;
    if (!GuideClasses().emplace(name, std::move(added)).second)
        throw std::logic_error("two guide classes are named " + name);
}

const GuideClass* GuideClass::Find(std::string_view name, std::span<const std::string_view> prefixes)
{
    const auto find = [](std::string_view full) {
        const auto found = GuideClasses().find(full);
        return found == GuideClasses().end() ? nullptr : &found->second;
    };
    const GuideClass* found = find(name);
    for (std::size_t i = 0; !found && i < prefixes.size(); ++i)
        found = find(std::string(prefixes[i]) + std::string(name));
    return found;
}

std::vector<std::string> GuideClass::Names()
{
    std::vector<std::string> names;
    for (const auto& known : GuideClasses())
        names.push_back(known.first);
    return names;
}

GuideEntry::GuideEntry(const DataNode& node, std::span<const std::string_view> prefixes, std::string_view listClass)
{
    std::string name;
    if (node.GetKind() == DataNode::Kind::List && !listClass.empty()) {
        name = listClass;
        Fields = DataNode::MakeMap();
        Fields.Add("Statements", node);
    } else if (node.GetKind() == DataNode::Kind::Map && node.Items().size() == 1) {
        name = node.Items().front().Key();
        Fields = node.Items().front();
    } else if (node.IsScalar()) {
        name = node.Scalar();
    } else {
        throw DataError(node, "one class with its fields was expected");
    }
    Class = GuideClass::Find(name, prefixes);
    if (!Class)
        throw DataError(node, "there is no guide class '" + name + "'");
}

} // namespace Guides

#include "engine/core/reflection/tree_context.h"

#include "base/strings.h"
#include "engine/core/assets/templates.h"

namespace {

// Every object whose path, the root's name included, ends with these names. The path holds the object's ancestors.
void FindAll(SceneObject& object, std::vector<std::string_view>& path, const std::vector<std::string_view>& names,
             std::vector<SceneObject*>& found)
{
    path.push_back(object.Name());
    if (path.size() >= names.size() && std::equal(names.rbegin(), names.rend(), path.rbegin()))
        found.push_back(&object);
    for (std::size_t i = 0; i < object.ChildCount(); ++i)
        FindAll(object.Child(i), path, names, found);
    path.pop_back();
}

} // namespace

SceneObject& TreeContext::FindObject(std::string_view path, const DataNode& where) const
{
    if (!m_Root)
        throw DataError(where, "references can't stand here");
    std::vector<SceneObject*> found;
    std::vector<std::string_view> ancestors;
    FindAll(*m_Root, ancestors, Strings::Split(path, '/'), found);
    if (found.size() == 1)
        return *found[0];
    if (SceneObject* exact = m_Root->Find(path))
        return *exact;
    throw DataError(where, found.empty() ? "there is no object '" + std::string(path) + "'"
                                         : "several objects are called '" + std::string(path) + "'");
}

BoundCall TreeContext::FindCall(const DataNode& node) const
{
    const DataNode* call = node.IsScalar() ? &node : node.Find("Call");
    if (!call)
        throw DataError(node, "a call was expected, as in Window.Close or { Call: Window.Show, With: 2 }");
    const std::string& text = call->Scalar();
    const std::size_t dot = text.rfind('.');
    const SceneObject& object = dot == std::string::npos && m_Root ? *m_Root : FindObject(text.substr(0, dot), *call);
    const std::string name = text.substr(dot + 1); // The whole text when there is no dot.
    for (const auto& component : object.Components()) {
        const Method* method = component->Type().Fields().FindMethod(name);
        if (!method)
            continue;
        BoundCall bound{component.get(), method, {}};
        if (const DataNode* with = node.Find("With")) {
            if (!method->TakesArgument())
                throw DataError(*with, "'" + text + "' takes no argument");
            bound.With = method->ReadArgument(*with, this);
        }
        return bound;
    }
    throw DataError(*call, "no component of '" + object.Name() + "' has a method '" + name + "'");
}

const Theme& TreeContext::CurrentTheme() const
{
    if (!m_Theme)
        m_Theme = Theme::Current();
    return *m_Theme;
}

std::optional<Color> TreeContext::FindColor(std::string_view name) const { return CurrentTheme().FindColor(name); }

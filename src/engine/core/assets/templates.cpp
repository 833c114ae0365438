#include "engine/core/assets/templates.h"

#include "engine/core/reflection/tree_context.h"

#include <cctype>

namespace {

bool NamesComponent(std::string_view key) { return !key.empty() && std::isupper(static_cast<unsigned char>(key[0])); }

} // namespace

// Builds the objects first and sets their fields afterwards, when every reference has its target.
class TemplateBuilder final : public TreeContext
{
public:
    std::unique_ptr<SceneObject> Build(const DataNode& node)
    {
        m_OwnStyles = node.Find("styles");
        std::unique_ptr<SceneObject> root = MakeObject(node);
        m_Root = root.get();
        m_Faults.Throw(); // Objects are missing, so references couldn't be resolved.
        for (const auto& [object, content] : m_Objects)
            SetFields(*object, *content);
        m_Faults.Throw();
        for (SceneObject* twin : m_MirroredCopies) {
            twin->Position(twin->Position() * Vec3(-1, 1, 1));
            twin->Euler(twin->Euler() * Vec3(1, -1, -1));
            twin->Scale(twin->Scale() * Vec3(-1, 1, 1));
        }
        return root;
    }

private:
    std::unique_ptr<SceneObject> MakeObject(const DataNode& node)
    {
        if (node.GetKind() != DataNode::Kind::Map)
            throw DataError(node, "an object was expected");
        std::unique_ptr<SceneObject> object;
        if (const DataNode* nested = node.Find("template")) {
            const Asset<Template> original = LoadAsset<Template>(nested->Scalar(), nested);
            if (!original)
                throw DataError(*nested, "the template '" + nested->Scalar() + "' isn't there or is faulty");
            object = SceneObject::Clone(original->Root());
        } else {
            object.reset(new SceneObject("Object"));
        }
        if (const DataNode* name = node.Find("name"))
            object->Name(name->Scalar());
        AddContent(*object, node);
        return object;
    }

    // Adds an object's content, from its own node or from the overrides of a nested template.
    void AddContent(SceneObject& object, const DataNode& node)
    {
        for (const DataNode& name : StyleNames(node))
            if (const DataNode* style = FindStyle(name.Scalar()))
                AddComponents(object, *style);
        AddComponents(object, node);
        if (const DataNode* overrides = node.Find("with"))
            for (const DataNode& content : overrides->Items()) {
                SceneObject* inner = object.Find(content.Key());
                if (!inner)
                    throw DataError(content, "there is no '" + content.Key() + "' in it");
                AddContent(*inner, content);
            }
        if (const DataNode* children = node.Find("children"))
            for (const DataNode& child : children->Items())
                m_Faults.Try([&] { AddChild(object, child); });
        m_Objects.emplace_back(&object, &node);
    }

    void AddChild(SceneObject& parent, const DataNode& node)
    {
        parent.Attach(MakeObject(node), parent.ChildCount());
        bool mirror = false;
        if (const DataNode* value = node.Find("mirror"))
            ReadValue(mirror, *value);
        if (!mirror)
            return;
        parent.Attach(MakeObject(node), parent.ChildCount());
        m_MirroredCopies.push_back(&parent.Child(parent.ChildCount() - 1));
    }

    const DataNode* FindStyle(std::string_view name) const
    {
        const DataNode* own = m_OwnStyles ? m_OwnStyles->Find(name) : nullptr;
        return own ? own : CurrentTheme().FindStyle(name);
    }

    static void AddComponents(SceneObject& object, const DataNode& node)
    {
        for (const DataNode& item : node.Items())
            if (const ComponentType* type = ComponentType::Find(item.Key()); type && !object.Get(*type))
                object.Add(*type);
    }

    void SetFields(SceneObject& object, const DataNode& node)
    {
        for (const DataNode& name : StyleNames(node))
            m_Faults.Try([&] {
                const DataNode* style = FindStyle(name.Scalar());
                if (!style)
                    throw DataError(name, "the theme has no style '" + name.Scalar() + "'");
                SetComponents(object, *style);
            });
        SetComponents(object, node);
        for (const DataNode& item : node.Items()) {
            const std::string& key = item.Key();
            if (NamesComponent(key) || key == "name" || key == "style" || key == "template" || key == "with" ||
                key == "children" || key == "mirror" || &item == m_OwnStyles)
                continue;
            m_Faults.Try([&] {
                const Field* field = DescriptionFor<SceneObject>().FindField(key);
                if (!field)
                    throw DataError(item, "an object has no '" + key + "'");
                field->Read(&object, item, this);
            });
        }
    }

    void SetComponents(SceneObject& object, const DataNode& node)
    {
        for (const DataNode& item : node.Items())
            if (NamesComponent(item.Key()))
                m_Faults.Try([&] {
                    const ComponentType* type = ComponentType::Find(item.Key());
                    if (!type)
                        throw DataError(item, "there is no component '" + item.Key() + "'");
                    type->Fields().Read(type->Address(*object.Get(*type)), item, this);
                });
    }

    static std::span<const DataNode> StyleNames(const DataNode& node)
    {
        const DataNode* names = node.Find("style");
        return names ? names->ItemsOrSelf() : std::span<const DataNode>();
    }

    DataFaults m_Faults;
    const DataNode* m_OwnStyles = nullptr;
    std::vector<SceneObject*> m_MirroredCopies;                      // Mirrored once their fields are set.
    std::vector<std::pair<SceneObject*, const DataNode*>> m_Objects; // In the order in which their fields are set.
};

std::shared_ptr<Template> Template::Decode(std::string yaml, const std::string& name)
{
    static std::vector<std::string> loading; // Detects templates that include themselves.
    if (std::find(loading.begin(), loading.end(), name) != loading.end())
        throw DataError("the template '" + name + "' holds itself");
    struct Listed
    {
        explicit Listed(const std::string& name) { loading.push_back(name); }
        ~Listed() { loading.pop_back(); }
    } const listed(name);
    const DataNode content = DataNode::FromYaml(yaml, std::string(Folder) + "/" + name + std::string(Ending));
    return std::make_shared<Template>(TemplateBuilder().Build(content));
}

std::shared_ptr<Theme> Theme::Decode(std::string yaml, const std::string& name)
{
    const DataNode content = DataNode::FromYaml(yaml, name + std::string(Ending));
    const auto theme = std::make_shared<Theme>();
    for (const DataNode& item : content.Items()) {
        if (item.Key() == "colors")
            theme->m_Colors = item;
        else if (item.Key() == "styles")
            theme->m_Styles = item;
        else
            throw DataError(item, "a theme has no '" + item.Key() + "'");
    }
    return theme;
}

Asset<Theme> Theme::Current()
{
    static Asset<Theme> theme; // Cached: templates and texts ask for it all the time.
    static std::uint64_t revision;
    if (!theme || revision != Content::Revision()) {
        theme = Content::Read("theme.yaml") ? LoadAsset<Theme>("theme") : nullptr;
        if (!theme)
            theme = std::make_shared<Theme>();
        revision = Content::Revision();
    }
    return theme;
}

std::optional<Color> Theme::FindColor(std::string_view name) const
{
    const DataNode* node = m_Colors.Find(name);
    if (!node)
        return std::nullopt;
    Color color;
    ReadValue(color, *node);
    return color;
}

const DataNode* Theme::FindStyle(std::string_view name) const { return m_Styles.Find(name); }

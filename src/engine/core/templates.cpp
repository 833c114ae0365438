#include "engine/core/templates.h"

#include "engine/core/tree_context.h"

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
        std::unique_ptr<SceneObject> root = MakeObject(node);
        m_Root = root.get();
        m_Faults.Throw(); // Objects are missing: names would lead nowhere.
        for (const auto& [object, content] : m_Objects)
            SetFields(*object, *content);
        m_Faults.Throw();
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

    // What stands under an object: in its own place, or among the overrides of a nested template.
    void AddContent(SceneObject& object, const DataNode& node)
    {
        for (const DataNode* name : StyleNames(node))
            if (const DataNode* style = CurrentTheme().FindStyle(name->Scalar()))
                AddComponents(object, *style);
        AddComponents(object, node);
        if (const DataNode* overrides = node.Find("with"))
            for (std::size_t i = 0; i < overrides->Keys().size(); ++i) {
                SceneObject* inner = object.Find(overrides->Keys()[i]);
                if (!inner)
                    throw DataError(overrides->Items()[i], "there is no '" + overrides->Keys()[i] + "' in it");
                AddContent(*inner, overrides->Items()[i]);
            }
        if (const DataNode* children = node.Find("children"))
            for (const DataNode& child : children->Items())
                m_Faults.Try([&] { object.Attach(MakeObject(child), object.ChildCount()); });
        m_Objects.emplace_back(&object, &node);
    }

    static void AddComponents(SceneObject& object, const DataNode& node)
    {
        for (const std::string& key : node.Keys())
            if (const ComponentType* type = ComponentType::Find(key); type && !object.Get(*type))
                object.Add(*type);
    }

    void SetFields(SceneObject& object, const DataNode& node)
    {
        for (const DataNode* name : StyleNames(node))
            m_Faults.Try([&] {
                const DataNode* style = CurrentTheme().FindStyle(name->Scalar());
                if (!style)
                    throw DataError(*name, "the theme has no style '" + name->Scalar() + "'");
                SetComponents(object, *style);
            });
        SetComponents(object, node);
        for (std::size_t i = 0; i < node.Keys().size(); ++i) {
            const std::string& key = node.Keys()[i];
            if (NamesComponent(key) || key == "name" || key == "style" || key == "template" || key == "with" ||
                key == "children")
                continue;
            m_Faults.Try([&] {
                const Field* field = DescriptionFor<SceneObject>().FindField(key);
                if (!field)
                    throw DataError(node.Items()[i], "an object has no '" + key + "'");
                field->Read(&object, node.Items()[i], this);
            });
        }
    }

    void SetComponents(SceneObject& object, const DataNode& node)
    {
        for (std::size_t i = 0; i < node.Keys().size(); ++i)
            if (NamesComponent(node.Keys()[i]))
                m_Faults.Try([&] {
                    const ComponentType* type = ComponentType::Find(node.Keys()[i]);
                    if (!type)
                        throw DataError(node.Items()[i], "there is no component '" + node.Keys()[i] + "'");
                    type->Fields().Read(type->Address(*object.Get(*type)), node.Items()[i], this);
                });
    }

    static std::vector<const DataNode*> StyleNames(const DataNode& node)
    {
        std::vector<const DataNode*> names;
        if (const DataNode* style = node.Find("style")) {
            if (style->IsScalar())
                names.push_back(style);
            for (const DataNode& name : style->Items())
                names.push_back(&name);
        }
        return names;
    }

    DataFaults m_Faults;
    std::vector<std::pair<SceneObject*, const DataNode*>> m_Objects; // In the order in which their fields are set.
};

std::shared_ptr<Template> Template::Decode(std::string yaml, const std::string& name)
{
    static std::vector<std::string> loading; // Templates nest; one that holds itself has no end.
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
    for (std::size_t i = 0; i < content.Keys().size(); ++i) {
        if (content.Keys()[i] == "colors")
            theme->m_Colors = content.Items()[i];
        else if (content.Keys()[i] == "styles")
            theme->m_Styles = content.Items()[i];
        else
            throw DataError(content.Items()[i], "a theme has no '" + content.Keys()[i] + "'");
    }
    return theme;
}

Asset<Theme> Theme::Current()
{
    static Asset<Theme> theme; // Kept, since templates and texts ask for it all the time.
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

// Templates: windows, cells, models and scenes written as YAML under content/templates.
//
//   name: Reward
//   Rect: { size: [600, 400] }           # components start with a capital; their class describes their fields
//   Image: { Sprite: ui/panel, Tint: panel }
//   Window: { Title: Title }             # a reference: the path of an object, or a unique suffix of it
//   children:
//     - name: Title
//       style: heading                   # fields from the theme; the object's own override them
//       Label: { Text: "Well done" }
//     - name: Close
//       template: controls/button        # another template, then the overrides
//       with: { Caption: { Label: { Text: "Close" } } }
//       Button: { OnClick: Reward.Close }
//
// An object's own fields (active, layer, position, rotation, scale) are siblings of its name. An unknown key is an
// error with its file and line.
//
// For models: a child with `mirror: true` gets a copy mirrored in x, and `styles` at the top of a file are written like
// the theme's but are local to that file.
#pragma once

#include "engine/core/assets/asset.h"
#include "engine/core/reflection/data_node.h"
#include "engine/core/scene_object.h"

class Template final : public AssetBase
{
public:
    static constexpr std::string_view Folder = "templates", Ending = ".yaml";
    static constexpr bool StaysLoaded = true;
    static std::shared_ptr<Template> Decode(std::string yaml, const std::string& name);

    explicit Template(std::unique_ptr<SceneObject> root) : m_Root(std::move(root)) {}

    // The tree that Instantiate() copies. It belongs to no world, and none of its hooks run.
    const SceneObject& Root() const { return *m_Root; }

private:
    std::unique_ptr<SceneObject> m_Root;
};

// The colours and styles of the whole program: content/theme.yaml.
class Theme final : public AssetBase
{
public:
    static constexpr std::string_view Folder = "", Ending = ".yaml";
    static std::shared_ptr<Theme> Decode(std::string yaml, const std::string& name);

    // The theme of the mounted content; an empty one when there is none.
    static Asset<Theme> Current();

    std::optional<Color> FindColor(std::string_view name) const;
    // Components with fields, as in a template; null when there is no such style.
    const DataNode* FindStyle(std::string_view name) const;

private:
    DataNode m_Colors;
    DataNode m_Styles;
};

// Resolves names inside one tree: the objects of a template, or the descendants of the object that a clip animates.
#pragma once

#include "engine/core/reflection/codec.h"

class Theme;

class TreeContext : public ReadContext
{
public:
    // Without a root only colours are known.
    explicit TreeContext(SceneObject* root = nullptr) : m_Root(root) {}

    // By path, or by a unique path suffix.
    SceneObject& FindObject(const DataNode& path) const override { return FindObject(path.Scalar(), path); }
    SceneObject& FindObject(std::string_view path, const DataNode& where) const;

    // "Window.Close", or "Close" for a method of the root itself.
    BoundCall FindCall(const DataNode& node) const override;

    std::optional<Color> FindColor(std::string_view name) const override;

protected:
    const Theme& CurrentTheme() const;
    SceneObject* m_Root;

private:
    mutable Asset<Theme> m_Theme; // Loaded lazily.
};

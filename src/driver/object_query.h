// Finds active objects by path, and the screen point that hits them.
//
// A path names an object and some of its ancestors, from anywhere in the tree: "CARD_WINDOW/Close" is a "Close"
// anywhere below a "CARD_WINDOW". "#2" is the third active child of the preceding element: "Deck/Slots/#2". Of several
// matches, those that skip the fewest levels come first, then the order of the tree decides.
#pragma once

#include "engine/core/scene_object.h"

#include <optional>

namespace ObjectQuery {

std::vector<SceneObject*> FindAll(std::string_view path);
SceneObject* Find(std::string_view path);       // Null when nothing matches.
std::string WhyNotFound(std::string_view path); // For failure messages.
std::string PathOf(const SceneObject& object);  // From the top of the tree.

// In pixels from the upper left corner of the screen; nullopt when no camera shows it, on the screen or in an image.
std::optional<Vec2> ScreenPointOf(const SceneObject& object); // The centre of its rectangle or collider, or its origin.
std::optional<Vec2> ScreenPointOf(Vec3 worldPosition);        // Through the main camera.

struct TapTarget
{
    std::optional<Vec2> Point; // Where a tap reaches the object.
    std::string Obstacle;      // Otherwise, what blocks it.
};
TapTarget TapTargetOf(const SceneObject& object);

} // namespace ObjectQuery

// Finds active objects by path.
//
// A path names an object and some of its ancestors, from anywhere in the tree: "CARD_WINDOW/Close" is a "Close"
// anywhere below a "CARD_WINDOW". "#2" is the third active child of the preceding element: "Deck/Slots/#2". Of several
// matches, those that skip the fewest levels come first, then the order of the tree decides.
#pragma once

#include "engine/core/scene_object.h"

namespace ObjectQuery {

std::vector<SceneObject*> FindAll(std::string_view path);
SceneObject* Find(std::string_view path);       // Null when nothing matches.
std::string WhyNotFound(std::string_view path); // For failure messages.
std::string PathOf(const SceneObject& object);  // From the top of the tree.

} // namespace ObjectQuery

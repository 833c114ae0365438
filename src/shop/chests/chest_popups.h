// Opens the windows that show a chest's contents, in the lobby's slot.
#pragma once

#include "coreobjects/records/chests.h"
#include "engine/graphics/texture.h"
#include "engine/ui/rect_transform.h"

// Tooltips next to a control, which the next tap closes: the contents, with another icon if one is given; the odds.
void PopupArenaChestInfo(const RectTransform& tagTo, const CoreObjects::ChestConfig& chest,
                         Asset<Texture> sprite = nullptr);
void PopupChanceOfChest(const RectTransform& tagTo, const CoreObjects::ChestConfig& chest);

// The chests and the limits of an arena, by the serial of its ArenaConfig.
void ShowArenaChestInfo(std::int64_t arena);

// Presents one chest. A text id of 0 means no text.
void ShowChestRewardWindow(std::int64_t chest, int titleID, int descriptionID);

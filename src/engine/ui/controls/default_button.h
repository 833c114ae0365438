// Makes the Enter key press the button on the same object, whenever a tap could: the confirming button of a dialog.
#pragma once

#include "engine/core/scene_object.h"

class DefaultButton final : public Component
{
public:
    void OnEnable() override;
    void OnUpdate() override;

private:
    std::uint64_t m_EnabledIn = 0; // The Enter that opens a dialog doesn't confirm it as well.
};

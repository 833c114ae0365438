// The way to the place that --until names. Where the game waits for the player's consent, this taps the button as he
// would.
#pragma once

#include "engine/core/input.h"
#include "engine/ui/controls/button.h"

#include <deque>
#include <memory>
#include <string>

struct Journey
{
    // Both take the game there and end on arrival.
    static Routine ToGallery(std::shared_ptr<Journey> journey);
    static Routine ToLobby(std::shared_ptr<Journey> journey);

    // Between two frames: what his finger does now.
    void HandOn(Input& input);

    bool IsOver() const { return Arrived || !Failure.empty(); }

    bool Arrived = false;
    std::string Failure; // What the message box says, when it tells of an error.

private:
    static Routine CoTap(std::shared_ptr<Journey> journey, Ref<Button> button);

    std::deque<PointerInput> m_Finger; // An entry for each frame.
};

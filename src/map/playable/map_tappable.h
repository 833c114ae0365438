// Base of tappable map objects. It turns a tap on its collider into one guarded action.
#pragma once

#include "engine/core/scene_object.h"
#include "engine/ui/pointer.h"

class MapTappable : public Component, public OnClick
{
public:
    void Click(PointerEvent&) final;

protected:
    // Whether it may be tapped now. If not, it shows the reason.
    virtual bool IsValid() { return true; }
    // The action of an accepted tap; usually a zoom.
    virtual void EVTPointerUp() {}

    bool CheckReach() const; // Shows the hint when it is out of the avatar's reach.

private:
    static Routine CoWaitPointUp(Ref<MapTappable> tapped);
};

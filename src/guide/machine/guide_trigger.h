// A trigger is a yes/no question about the state of the game. It changes nothing.
#pragma once

#include "guide/machine/guide_class.h"

namespace Guides {

class GuideTrigger : public GuideNode
{
public:
    static constexpr std::string_view Prefixes[] = {"GuideTrigger"}, ListClass = "";

    virtual bool TestTriggered() const = 0; // Measured anew by each call.
};

} // namespace Guides

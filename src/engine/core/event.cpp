/*
 * Runs a content binding under Guard; a destroyed target makes it do nothing.
 */
#include "engine/core/event.h"

#include "engine/core/component.h"

void BoundCall::Run(const Argument& fromEvent) const
{
    // An argument fixed in content takes precedence over the event's.
    if (Component* target = Target.Get())
        Guard(*target, [&] { Called->Call(target->Type().Address(*target), With.index() == 0 ? fromEvent : With); });
}

// The analytics and attribution events that follow from requests and their answers, so that no screen reports them: the
// snapshot of the currencies before a request, purchases, login rewards, opened chests, tutorial steps, the first
// login and the first achievement.
#pragma once

#include "engine/core/ref.h"

// Reports them for the owner's lifetime.
void ReportRequestEvents(Ref<EngineObject> owner);

// The kinds of scope that scope.cpp's table takes from other files. SKILL_SCOPE explains their columns.
#pragma once

#include "simulation/units/scopes/scope.h"

// area_scopes.cpp
ScopeKind KSSkillRangeScope(Columns& columns);
ScopeKind KSSkillDirectionScope(Columns& columns);
ScopeKind KSSkillRandPosScope(Columns& columns);
ScopeKind KSSkillSpringScope(Columns& columns);

// team_scopes.cpp
ScopeKind KSSkillSpecificScope(Columns& columns);
ScopeKind KSSkillConditionScope(Columns& columns);
ScopeKind KSSkillBossScope(Columns& columns);

// pairing_scopes.cpp
ScopeKind KSSkillRideScope(Columns& columns);
ScopeKind KSSkillTwoGroupScope(Columns& columns);

// card_scope.cpp
ScopeKind KSSkillCardScope(Columns& columns);

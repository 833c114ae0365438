// UNIQUE_NAME(s_Registered) expands to a unique identifier. For objects that exist only for their constructor: in a
// unity file, two statics of one name would collide.
#pragma once

#define UNIQUE_NAME(prefix) UNIQUE_NAME_EXPAND(prefix, __COUNTER__)
#define UNIQUE_NAME_EXPAND(prefix, number) UNIQUE_NAME_JOIN(prefix, number)
#define UNIQUE_NAME_JOIN(prefix, number) prefix##number

// Monkey testing: random taps, drags and keys, to find errors on paths that no test takes.
#pragma once

#include <map>
#include <string>

class Driver;

// How many actions each screen got: by the name of the top window, or else of the module.
using ActionsByScreen = std::map<std::string, int>;

// Plays this many seconds of game time. The same seed makes the same choices.
ActionsByScreen PlayAtRandom(Driver& game, unsigned seed, double seconds);

// Monkey testing: random taps, drags and keys, to find errors on paths that no test takes.
#pragma once

class Driver;

// Plays this many seconds of game time. The same seed makes the same choices.
void PlayAtRandom(Driver& game, unsigned seed, double seconds);

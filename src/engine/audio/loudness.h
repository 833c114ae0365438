// How loud a sound is to the ear, by the broadcasters' standard EBU R 128.
#pragma once

#include <span>

// In LUFS: 0 is a tone at full scale, and -20 is the music's level. Samples for the left and the right speaker in turn,
// at 44100 Hz. Pauses don't count.
double Loudness(std::span<const float> stereo);

// Plays a score with recorded instruments.
#pragma once

#include "base/files.h"

#include <string>
#include <vector>

// Samples for the left and the right speaker in turn, at 44100 Hz, of a MIDI file that goes on forever: it begins with
// the echo of its end. Throws if the instruments are missing.
std::vector<float> PlayInALoop(const std::string& midi);

// An Ogg Vorbis file of such samples.
std::string EncodeVorbis(const std::vector<float>& stereo);

// The audio device and its channels, opened when the first sound is loaded. Without a device everything works silently.
#pragma once

#include "engine/audio/sound.h"

#include <vector>

class Mixer
{
public:
    static Mixer& Get();

    double BytesPerSecond() const { return m_BytesPerSecond; }

    // Reserves a channel for the sound until it is released.
    int Take(Asset<Sound> sound);

    // What it still plays goes on to its end.
    void Release(int channel);

    // Silences every sound that doesn't loop from its next start on, also those that models and effects play
    // themselves.
    bool MutesOneShots = false;

private:
    Mixer();
    ~Mixer();

    struct Channel
    {
        bool Taken = false;
        Asset<Sound> Played; // Kept while the device may still read it.
    };
    std::vector<Channel> m_Channels;
    double m_BytesPerSecond = 0;
};

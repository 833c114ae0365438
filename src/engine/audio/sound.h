// A sound asset: a short one is decoded when it is loaded, a long one while it plays.
#pragma once

#include "engine/audio/sound_stream.h"
#include "engine/core/assets/asset.h"

struct Mix_Chunk;

class Sound final : public AssetBase
{
public:
    // The packer gives every sound this ending: the bytes tell their format. Ogg Vorbis is streamed.
    static constexpr std::string_view Folder = "sounds", Ending = ".sound";
    static std::shared_ptr<Sound> Decode(std::string bytes, const std::string& name);

    explicit Sound(Mix_Chunk* samples) : m_Samples(samples) {}
    ~Sound() override;

    double Seconds() const;
    Mix_Chunk* Samples() const { return m_Samples; } // Some silence if the sound is streamed.
    std::unique_ptr<SoundStream> Stream() const;     // From the start, for one listener. Null if it isn't streamed.

private:
    Mix_Chunk* m_Samples;
    std::shared_ptr<const std::string> m_Streamed;
};

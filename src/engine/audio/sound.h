// A decoded sound asset.
#pragma once

#include "engine/core/assets/asset.h"

struct Mix_Chunk;

class Sound final : public AssetBase
{
public:
    static constexpr std::string_view Folder = "sounds", Ending = ".wav";
    static std::shared_ptr<Sound> Decode(std::string bytes, const std::string& name);

    explicit Sound(Mix_Chunk* samples) : m_Samples(samples) {}
    ~Sound() override;

    double Seconds() const;
    Mix_Chunk* Samples() const { return m_Samples; }

private:
    Mix_Chunk* m_Samples;
};

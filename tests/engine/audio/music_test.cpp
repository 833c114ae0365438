#include "engine/audio/loudness.h"
#include "engine/audio/sound.h"
#include "engine/core/assets/content_list.h"

#include <algorithm>
#include <cmath>
#include <gtest/gtest.h>

// A note or an echo that is cut off makes a step, which is heard as a click.
TEST(Music, EachPieceGoesOnAtItsSeamWithoutAStep)
{
    Content::MountShipped();
    int pieces = 0;
    for (const std::string& name : Content::Names<Sound>()) {
        const auto stream = LoadAsset<Sound>(name)->Stream();
        if (!stream)
            continue;
        ++pieces;
        std::vector<float> played(2 * stream->Length() + 2);
        stream->Read(played);
        EXPECT_NEAR(Loudness(played), -20, 1.5) << name;

        const auto step = [&](std::size_t i) { return std::abs(played[i] - played[i - 2]); };
        const std::size_t seam = 2 * stream->Length();
        float usual = 0; // In the 10 ms before: a note that begins at the seam may be steep.
        for (std::size_t i = seam - 2 * 441; i < seam; ++i)
            usual = std::max(usual, step(i));
        EXPECT_LE(std::max(step(seam), step(seam + 1)), 1.5f * usual) << name; // Compression adds a little.
    }
    EXPECT_GT(pieces, 0);
}

TEST(Music, MayBeginAtAnySecondOfAnyRound)
{
    Content::MountShipped();
    const Asset<Sound> piece = LoadAsset<Sound>("music/victory");
    std::vector<float> whole(2 * piece->Stream()->Length());
    piece->Stream()->Read(whole);
    constexpr std::size_t Second = 2 * 44100;
    std::vector<float> seam(whole.end() - Second, whole.end());
    seam.insert(seam.end(), whole.begin(), whole.begin() + Second);
    for (const double start : {-1.0, piece->Seconds() - 1, 3 * piece->Seconds() - 1}) {
        const auto stream = piece->Stream();
        stream->Seek(start);
        std::vector<float> played(seam.size());
        stream->Read(played);
        EXPECT_TRUE(played == seam) << start;
    }
}

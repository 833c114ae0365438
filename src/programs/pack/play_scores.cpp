#include "base/digest.h"
#include "base/format.h"
#include "base/strings.h"
#include "engine/audio/limiter.h"
#include "engine/audio/loudness.h"
#include "engine/audio/sound.h"
#include "programs/pack/orchestra.h"
#include "programs/pack/packing.h"

#include <cmath>

namespace {

constexpr int Performance = 3; // Raise it when the same score sounds different: all are played again.

constexpr double MusicLoudness = -20; // LUFS. All pieces are equally loud,
constexpr float MusicPeak = 0.5f;     // and leave room for the effects.

// Returns the faults that abc2midi reports, such as "Error in line-char 39-25 : ...", with their lines.
std::set<std::string> ToMidi(const Packing& packing, const std::string& path, const Files::Path& midi)
{
    const Files::Path report = Files::Path(midi).replace_extension(".txt");
    if (!RunProgram({"abc2midi", (packing.Source / path).string(), "-o", midi.string()}, report))
        return {path + ": abc2midi can't read this"};
    std::set<std::string> faults;
    const std::string lines = Files::Read(report).value_or("");
    for (const std::string_view line : Strings::Split(lines, '\n')) {
        if (!line.starts_with("Error") && !line.starts_with("Warning"))
            continue;
        constexpr std::string_view Place = " in line-char ";
        const std::size_t place = line.find(Place), text = line.find(" : ");
        if (place == line.npos || text == line.npos) {
            faults.insert(Format("{0}: {1}", path, line));
            continue;
        }
        const std::string_view number = line.substr(place + Place.size());
        faults.insert(Format("{0}:{1}: {2}", path, number.substr(0, number.find('-')), line.substr(text + 3)));
    }
    std::filesystem::remove(report);
    return faults;
}

void Perform(const Files::Path& midi, const Files::Path& ogg)
{
    std::vector<float> music = PlayInALoop(Files::Read(midi).value());
    const auto gain = static_cast<float>(std::pow(10, (MusicLoudness - Loudness(music)) / 20));
    for (float& sample : music)
        sample *= gain;
    Limiter limiter(44100, MusicPeak);
    std::vector<float> firstRound = music; // The second one begins as the first one ends.
    limiter.Apply(firstRound);
    limiter.Apply(music);
    if (!Files::Write(ogg, EncodeVorbis(music)))
        throw std::runtime_error(ogg.string() + " can't be written");
}

} // namespace

void PlayScores(Packing& packing, const Files::Path& played)
{
    struct Piece
    {
        std::string Path;
        Files::Path Ogg;
        std::set<std::string> Faults;
    };
    std::vector<Piece> pieces;
    for (const auto& [path, score] : packing.Take("sounds/", ".abc"))
        pieces.push_back(
            {path,
             played / (Digest::Hex(Digest::Sha256(Format("{0}\n{1}\n{2}", Performance, path, score))) + ".ogg"),
             {}});

    std::filesystem::create_directories(played);
    ForEachAtOnce<Piece>(pieces, [&](Piece& piece) {
        if (std::filesystem::exists(piece.Ogg))
            return;
        const Files::Path midi = Files::Path(piece.Ogg).replace_extension(".mid");
        try {
            piece.Faults = ToMidi(packing, piece.Path, midi);
            if (piece.Faults.empty())
                Perform(midi, piece.Ogg);
        } catch (const std::exception& error) {
            piece.Faults.insert(piece.Path + ": " + error.what());
        }
    });

    std::set<Files::Path> used;
    for (Piece& piece : pieces) {
        if (auto ogg = Files::Read(piece.Ogg))
            packing.Files[Files::Path(piece.Path).replace_extension(Sound::Ending)] = std::move(*ogg);
        packing.Faults.merge(piece.Faults);
        used.insert(piece.Ogg);
    }
    RemoveAllBut(used, played);
}

#include "engine/audio/sound.h"
#include "programs/pack/packing.h"
#include "programs/pack/synthesizer.h"

void MakeSounds(Packing& packing)
{
    for (const auto& [path, yaml] : packing.Take("sounds/", ".yaml"))
        packing.Try(path, [&, &path = path, &yaml = yaml] {
            SoundRecipe recipe;
            ReadValue(recipe, DataNode::FromYaml(yaml, path));
            packing.Files[Files::Path(path).replace_extension(Sound::Ending)] = Synthesize(recipe);
        });
    for (const std::string_view ending : {".ogg", ".wav"})
        for (auto& [path, bytes] : packing.Take("sounds/", ending))
            packing.Try(path, [&, &path = path, &bytes = bytes] {
                Sound::Decode(bytes, path); // Throws if it is faulty.
                packing.Files[Files::Path(path).replace_extension(Sound::Ending)] = std::move(bytes);
            });
}

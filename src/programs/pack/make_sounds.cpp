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
}

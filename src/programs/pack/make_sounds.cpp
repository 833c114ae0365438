#include "engine/audio/sound.h"
#include "programs/pack/packing.h"
#include "programs/pack/synthesizer.h"

void MakeSounds(Packing& packing)
{
    for (const auto& [path, yaml] : packing.Take("sounds/", ".yaml")) {
        try {
            SoundRecipe recipe;
            ReadValue(recipe, DataNode::FromYaml(yaml, path));
            packing.Files[Files::Path(path).replace_extension(Sound::Ending)] = Synthesize(recipe);
        } catch (const DataError& error) {
            packing.Faults.insert(error.what());
        } catch (const std::runtime_error& error) {
            packing.Faults.insert(path + ": " + error.what());
        }
    }
}

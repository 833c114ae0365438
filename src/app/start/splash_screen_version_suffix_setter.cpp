#include "app/build_settings.h"
#include "engine/ui/text/label.h"

// Shows the build flavour in the label on the same object. Release builds show nothing.
class SplashScreenVersionSuffixSetter final : public Component
{
public:
    void OnCreate() override { SetText(Ref(Object().Get<Label>()), NeedAsset<WLSettings>("settings")->VersionSuffix); }
};

REGISTER_COMPONENT(SplashScreenVersionSuffixSetter, "VersionSuffix");

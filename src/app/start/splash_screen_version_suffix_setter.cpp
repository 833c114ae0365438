#include "app/wl_settings.h"
#include "engine/ui/text/label.h"

// Says in the label beside it which kind of build this is. The players' own says nothing.
class SplashScreenVersionSuffixSetter final : public Component
{
public:
    void OnCreate() override { SetText(Ref(Object().Get<Label>()), NeedAsset<WLSettings>("settings")->VersionSuffix); }
};

REGISTER_COMPONENT(SplashScreenVersionSuffixSetter, "VersionSuffix");

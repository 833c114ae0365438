#include "app/wl_settings.h"
#include "engine/ui/label.h"

// Says in the label beside it which kind of build this is. The players' own says nothing.
class SplashScreenVersionSuffixSetter final : public Component
{
public:
    void OnCreate() override { SetText(Ref(Object().Get<Label>()), NeedAsset<WLSettings>("settings")->VersionSuffix); }
};

static const RegisterComponent<SplashScreenVersionSuffixSetter> registered("VersionSuffix");

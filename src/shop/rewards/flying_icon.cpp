#include "shop/rewards/flying_icon.h"

#include "base/log.h"
#include "engine/animation/animator.h"
#include "engine/core/assets/templates.h"
#include "engine/ui/image.h"
#include "kit/assetbundles/resource_bundle.h"

// A flying icon's root, which destroys itself at the end of its clip.
class UIFlyingIcon final : public Component
{
public:
    static void Describe(auto& type) { type.Field("Icon", &UIFlyingIcon::m_Icon); }

    void Fly(Asset<Texture> sprite, eFlyingIconVFX kind)
    {
        SetSprite(m_Icon, std::move(sprite));
        Object().Get<Animator>()->Play(kind == eFlyingIconVFX::Lure ? "Lure" : "Card");
    }

    void OnUpdate() override
    {
        if (!Object().Get<Animator>()->Playing())
            Destroy(&Object());
    }

private:
    Ref<Image> m_Icon;
};
REGISTER_COMPONENT(UIFlyingIcon, "FlyingIcon");

void DoFlyingIconVFX(Asset<Texture> sprite, eFlyingIconVFX kind)
{
    const Asset<Template> flight = KESTOVA::AssetBundles::ResourceBundle::Load<Template>("resource/scene/FlyingIcon");
    if (!flight)
        return Log::Error("IE_DoFlyingIconVFX() cant find its effect template");
    Instantiate(*flight).Get<UIFlyingIcon>()->Fly(std::move(sprite), kind);
}

#include "map/lures/lure_button.h"

#include "app/content/sprite_manager.h"
#include "engine/animation/animator.h"
#include "engine/services/stored_settings.h"
#include "kit/guide_flags.h"
#include "kit/localization.h"
#include "kit/saved_keys.h"
#include "kit/user_data.h"
#include "map/lures/lures.h"
#include "ui/scene_guide.h"
#include "ui/windows/message_box.h"

// Shows the icon of the lure that the player bought in the tutorial. The shipped game doesn't use it.
class ChangeLureExpireIcon final : public Component
{
public:
    void OnEnable() override
    {
        const std::string key = GuideFlags::SettingOf(KSGlobalDefine::SAVEKEY_FIRST_LURE_ID);
        if (const auto* const lure = CoreObjects::Lure::Resolve(StoredSettings::Int(key)))
            SetSprite(Object().Get<Image>(), KSSpriteManager::GetSprite(lure->Icon()));
    }
};

REGISTER_COMPONENT(ChangeLureExpireIcon, "ChangeLureExpireIcon");
REGISTER_COMPONENT(UILureButton, "LureButton");

// Players get to know lures by their guide, which shows the button.
void UILureButton::OnEnable()
{
    const bool isKnown =
        GuideFlags::IsClosed("ScannerTutorialPurchase") && GuideFlags::IsClosed("ScannerTutorialFinish");
    if (!isKnown && !UIGuide::IsLeading())
        Object().Active(false);
}

void UILureButton::Refresh() { KESTOVA::Coroutines::CoroutineManager::Start(m_CheckState, CoCountdown()); }

Routine UILureButton::CoCountdown()
{
    if (const CoreObjects::Lure* const lure = Lures::Current())
        SetSprite(m_LureImg, KSSpriteManager::GetSprite(lure->Icon()));
    EnableExpire(Lures::SecondsLeft() > 0);
    for (std::int64_t left; (left = Lures::SecondsLeft()) > 0;) {
        SetText(m_ExpireText, Format("{0:00}:{1:00}", left / 60 % 60, left % 60));
        co_await Seconds(1);
    }
    EnableExpire(false);
}

Routine UILureButton::CoUseLure()
{
    const CoreObjects::Lure* const lure = Lures::Current();
    if (!lure)
        co_return;
    SetSprite(m_LureFlyingVFX, KSSpriteManager::GetSprite(lure->Icon()));
    SetActive(m_LureFlyingVFX, true);
    const Ref<Animator> flight = m_LureFlyingVFX->Object().Get<Animator>();
    co_await Until([=] { return !flight->Running() || !flight->Playing(); });
    SetActive(m_LureFlyingVFX, false);
}

void UILureButton::OnGUIShowLureBackpack()
{
    if (KSGameData.GetData<int>(KSGlobalDefine::SAVEKEY_SKIP_NEXT_SCANNER_INVENTORY) != 1)
        Lures::ShowLureBackpackUI();
}

void UILureButton::ShowToolTips()
{
    UIMessage::Instance->PopHint(WLLocalization::Get(1002020), m_ToolTipSeconds, UIMessage::News);
}

void UILureButton::ShowEffectToolTips()
{
    if (const CoreObjects::Lure* const lure = Lures::Current(); Lures::SecondsLeft() > 0 && !lure->Name().empty())
        UIMessage::Instance->PopHint(Format(WLLocalization::Get(1002021), WLLocalization::Get(lure->Name().First().ID)),
                                     m_ToolTipSeconds, UIMessage::News);
}

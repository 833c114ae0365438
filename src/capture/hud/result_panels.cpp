#include "capture/hud/result_panels.h"

#include "app/analytics/analytics.h"
#include "app/content/content_collection.h"
#include "app/tools/models.h"
#include "app/tools/number_text.h"
#include "app/tools/unit_display.h"
#include "capture/capture_guide.h"
#include "capture/capture_world.h"
#include "datacenters/data_center.h"
#include "engine/animation/tween.h"
#include "engine/services/stored_settings.h"
#include "kit/content_names.h"
#include "kit/guide_helper.h"
#include "kit/tools/scene_tools.h"
#include "lobby/goods/goods_look.h"

REGISTER_COMPONENT(KSUIYouWin, "YouWin");
REGISTER_COMPONENT(KSUIYouLose, "YouLose");

namespace {

Routine LoadTargetModel(Ref<SceneObject> parent)
{
    const std::string unit = KSCaptureWorld::Instance->TargetCard().MapCall();
    KSCoreTools::DestroyChildren(*parent);
    parent->Scale(KSGameTools::UnitScale(Numbers::ParseInt32(unit).value_or(0), KSGlobalDefine::UNITSCALE_YOU_WIN));
    co_await KSGameTools::LoadAlienAsync(unit, parent);
}

HeldCard HeldTarget() { return {DataCenter::Account(), KSCaptureWorld::Instance->TargetCard().SerialNumber()}; }

} // namespace

void KSUIYouWin::OnEnable()
{
    if (!KSCaptureWorld::Instance) // The panel is only being previewed.
        return;
    KSGuideHelper.CheckGuideBattleWin(KSCaptureWorld::Instance->TargetCard().MapCall());
    SetActive(m_Reward, false);
    AudioManager::PlayBGM(m_BGM);
    SetText(m_Name, WLAssets::GetCard(HeldTarget().ID()).name());
    StartTask(LoadTargetModel(m_ModelParent));
    WLClient::OnOpenChest().Add(*this, [this](const auto& chest, const auto&) { ShowExtras(chest); });
    StartTask(CoReport());
}

// The card is read from the records, since the reward's message is lost if the connection drops.
Routine KSUIYouWin::CoReport()
{
    const HeldCard card = HeldTarget();
    const std::optional<int> before = card.obtained() ? std::optional(card.Copies()) : std::nullopt;
    KSCaptureWorld::Instance->Report(CoreObjects::EBattleResult::Success);
    co_await Until([] { return !KSCaptureWorld::Instance->IsReporting(); });
    if (card.obtained() && card.Copies() != before)
        ShowResult(before);
}

void KSUIYouWin::ShowResult(std::optional<int> copiesBefore)
{
    const HeldCard card = HeldTarget();
    SetActive(m_Reward, true);
    m_Card->Assign(card.ID(), card.level());
    SetText(m_Count, KSGameTools::AmountText(card.Copies() - copiesBefore.value_or(0)));
    SetActive(m_NewTag, !copiesBefore);

    const int start = copiesBefore.value_or(1), needed = card.Evolution() ? card.Evolution()->Number() : 0;
    m_Progress->Show(start, needed);
    SetActive(m_LevelUp, false);
    SetActive(m_AbilityHint, false);
    const auto show = [this, needed, hasAbility = card.CanEvoCard()](float counted) {
        const long copies = std::lround(counted);
        m_Progress->Show(copies, needed);
        SetActive(m_LevelUp, needed > 0 && copies >= needed);
        SetActive(m_AbilityHint, copies > 0 && hasAbility);
    };
    Tween(*this).Value(static_cast<float>(start), static_cast<float>(card.Copies()), 1, show).Delay(m_ExpDelay);
    KSDeltaDNAHelper::Log_collect(card.cardData(), eKS_Log_ConsumableFlowSource::alien_capture_battle);
}

void KSUIYouWin::ShowExtras(const WLClient::SOpenChestResult& chest)
{
    const auto add = [this](const CoreID& goods, std::int64_t count) {
        if (count <= 0 || goods == HeldTarget().cardData().ID())
            return;
        SceneObject& icon = Instantiate(m_Extra->Object(), m_Extra->Object().Parent());
        icon.Active(true);
        icon.Get<UIGoodsIcon>()->Show(goods, count);
    };
    add(Currency::Gold, chest.Resource);
    for (const WLClient::Reward& reward : chest.CardInfo)
        if (const auto* const entity = CoreObjects::CardEntity::Resolve(reward.ID))
            add({std::string(CoreObjects::Card::Category), entity->Template()}, reward.Count);
}

void KSUIYouLose::OnEnable()
{
    if (!KSCaptureWorld::Instance)
        return;
    KSGuideHelper.CheckGuideBattleLose(KSCaptureWorld::Instance->TargetCard().MapCall());
    SetActive(m_ExitButton, !CaptureGuide::IsOn());
    AudioManager::PlayBGM(m_Music);
    AudioManager::PlaySound(m_Sound);
    StartTask(LoadTargetModel(m_ModelParent));
    KSCaptureWorld::Instance->Report(CoreObjects::EBattleResult::Defeat);
}

void KSUIYouLose::OnGUIGotoShop() { StoredSettings::SetText(KSGlobalDefine::SAVEKEY_GOTO_PAGE, "shop"); }

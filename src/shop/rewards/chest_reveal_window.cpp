#include "shop/rewards/chest_reveal_window.h"

#include "app/content/sprite_manager.h"
#include "app/tools/card_labels.h"
#include "base/log.h"
#include "coreobjects/global_string.h"
#include "coreobjects/records/chests.h"
#include "coreobjects/records/items.h"
#include "datacenters/data_center.h"
#include "engine/core/assets/templates.h"
#include "engine/effects/particle_system.h"
#include "kit/audio/audio_manager.h"
#include "kit/event_bus.h"
#include "kit/localization.h"
#include "lobby/goods/goods_look.h"
#include "lobby/goods/new_items.h"
#include "shop/chests/chest_info.h"

#include <cmath>

REGISTER_COMPONENT(UIOpenChest, "OpenChest");

namespace {

constexpr int FirstRaceChestType = 12;
constexpr int SuspenseRarity = 3; // From epic up, a card gets the suspense animation.
constexpr int CurrencyText = 1001401, ChipText = 1502300004;

// The count needed for the next level or a whole card; 0: the count has no goal.
int NeededOf(const UIReward::Data& reward)
{
    if (reward.ResourceType == UIReward::ChestType::CARD) {
        const HeldCard card(DataCenter::Account(), reward.ID.ID);
        return card && card.Evolution() ? card.Evolution()->Number() : 0;
    }
    const auto* const item = ResolveID<CoreObjects::Item>(reward.ID);
    return item && reward.ResourceType == UIReward::ChestType::SCRAP ? std::max(1, item->SynthesisCount()) : 0;
}

Asset<Texture> LargePictureOf(const UIReward::Data& reward)
{
    switch (reward.ResourceType) {
    case UIReward::ChestType::RESOURCE:
        return KSSpriteManager::GetSprite("Card_Sand");
    case UIReward::ChestType::STONE:
        return KSSpriteManager::GetSprite("Card_Stone");
    case UIReward::ChestType::AP:
        return KSSpriteManager::GetSprite("Card_Energy");
    default:
        return GoodsLook::Of(reward.ID).Picture;
    }
}

} // namespace

// The records already hold this reward and those that are revealed next.
std::int64_t UIOpenChest::HeldBefore(const UIReward::Data& reward) const
{
    std::int64_t held = CountHeld(reward.ID) - reward.Num;
    for (const UIReward::Data& later : m_Later)
        if (later.ID == reward.ID)
            held -= later.Num;
    return std::max<std::int64_t>(0, held);
}

// An owned card may have no spare copies; only the tracker can tell it from a new one.
bool UIOpenChest::IsNewKind(const UIReward::Data& reward) const
{
    return !reward.IsCurrency() && HeldBefore(reward) == 0 && !KSNewType::HasItem(reward.Entity);
}

void UIOpenChest::Assign(const WLClient::SOpenChestResult& result, ChestReveal::Source source)
{
    StopTasks();
    m_Count.Stop();
    m_Rewards = UIReward::ListOf(result);
    m_Later.clear();
    for (const ChestReveal::Waiting& waiting : ChestReveal::WaitingAfter(result))
        std::ranges::copy(UIReward::ListOf(*waiting), std::back_inserter(m_Later));
    m_Total = static_cast<int>(m_Rewards.size());
    m_Source = source;
    m_Phase = Phase::Opening;
    SetText(m_TotalText, m_Total);
    m_TapToContinue->Alpha(0);

    const auto* const config = CoreObjects::ChestConfig::Resolve(result.ChestID);
    const int type = config ? config->Type() : -1; // Not every reward names a chest.
    SetText(m_TitleText, WLLocalization::Get(config ? config->NameID() : CurrencyText));
    for (int i = 0; i < std::ssize(m_RaceBackdrops); ++i)
        SetActive(m_RaceBackdrops[i], type == FirstRaceChestType + i);
    m_Chest = ShowChestModel(type, *m_ChestRoot).Get<Animator>();
    StartTask(CoOpen());
}

Routine UIOpenChest::CoOpen()
{
    AudioManager::PlaySound(m_OpenClip);
    m_PlayAnimator->Play("OpenChest-Open");
    m_Chest->Play("SHAKE", 0);
    co_await Seconds(0.4);
    m_Chest->Play("OPEN");
    co_await Seconds(0.6);
    if (m_Phase == Phase::Opening)
        OnGUIShowChest();
}

void UIOpenChest::OnGUIShowChest()
{
    if (CanCloseSummary())
        return Close();
    if (m_Phase != Phase::Opening && m_Phase != Phase::Seen)
        return;
    m_Count.Stop();
    if (m_Source != ChestReveal::Source::Chest)
        StartTask(CoSummary());
    else if (--m_Total >= 0)
        Perform();
    else
        Close();
}

void UIOpenChest::Perform()
{
    const UIReward::Data& reward = Current();
    const bool isCard = reward.ResourceType == UIReward::ChestType::CARD;
    const int rarity = reward.Rarity();
    m_Phase = Phase::Coming;
    SetText(m_TotalText, m_Total);

    SetActive(m_Card, isCard);
    SetActive(m_Goods, !isCard);
    if (isCard)
        m_Card->Assign(reward.ID.ID, HeldCard(DataCenter::Account(), reward.ID.ID).level());
    else
        m_Goods->Show(LargePictureOf(reward), "", rarity);
    SetText(m_Name, GoodsLook::Of(reward.ID).Name);
    SetText(m_Num, reward.Amount());
    SetText(m_Rare, reward.IsCurrency()     ? WLLocalization::Get(CurrencyText)
                    : reward.IsZodiacChip() ? WLLocalization::Get(ChipText)
                                            : KSGameTools::Rarity2String(rarity));
    SetActive(m_NewMark, IsNewKind(reward));
    SetActive(m_IndicatorObj, false);
    SetActive(m_SP_EvoObj, false);
    m_HeldBar->Show(HeldBefore(reward), NeededOf(reward));

    const Color color = reward.IsCurrency() ? *Theme::Current()->FindColor("accent") : RarityFrameColor(rarity);
    m_Rare->Tint(color);
    for (const Ref<SceneObject>& part : m_Tinted) {
        if (Image* const image = part->Get<Image>())
            image->Tint(color);
        if (ParticleSystem* const particles = part->Get<ParticleSystem>())
            particles->Colors = Gradient(color);
    }

    const bool suspense = rarity >= SuspenseRarity;
    AudioManager::PlaySound(suspense ? m_SuspenseClip : m_DrawClip);
    m_PlayAnimator->Play(suspense ? "OpenChest-Suspense" : "OpenChest-Init");
}

void UIOpenChest::OnFaceUp()
{
    if (m_Phase != Phase::Coming)
        return;
    AudioManager::PlaySound(SoundOf(Current()));
    CountUp();
}

void UIOpenChest::OnSeen()
{
    if (m_Phase == Phase::Coming)
        m_Phase = Phase::Seen;
}

void UIOpenChest::CountUp()
{
    const UIReward::Data& reward = Current();
    const int needed = NeededOf(reward);
    const HeldCard card =
        reward.ResourceType == UIReward::ChestType::CARD ? HeldCard(DataCenter::Account(), reward.ID.ID) : HeldCard();
    SetActive(m_SP_EvoObj, card && card.CanEvoCard());
    const auto show = [this, needed, before = HeldBefore(reward), gain = reward.Num, card](float part) {
        const std::int64_t held = before + std::llround(static_cast<double>(gain) * part);
        m_HeldBar->Show(held, needed);
        SetActive(m_IndicatorObj, card && needed > 0 && held >= needed);
    };
    m_Count = Tween(*this).Value(0.0f, 1.0f, 0.7f, show, Ease::OutQuad).Delay(0.35f);
}

Asset<Sound> UIOpenChest::SoundOf(const UIReward::Data& reward) const
{
    if (reward.ResourceType == UIReward::ChestType::CARD)
        return m_CardAudioClip.at(std::clamp(reward.Rarity(), 1, static_cast<int>(m_CardAudioClip.size())) - 1);
    return m_MiscAudioClip.at(reward.IsCurrency() ? 0 : reward.ResourceType == UIReward::ChestType::MATERIAL ? 1 : 2);
}

Routine UIOpenChest::CoSummary()
{
    constexpr float FadeSeconds = 0.5f;
    m_Phase = Phase::Summary;
    m_PlayAnimator->Play("OpenChest-Resoult");
    UIReward::ShowAll(*m_ResultRoot, *m_ResultCell, m_Rewards);
    co_await Tween(m_TapToContinue)
        .To("Group.Alpha", 1, FadeSeconds)
        .Delay(std::max(0.0f, m_TapToContinueDelaySecs - FadeSeconds));
    m_Phase = Phase::SummaryReady;
    if (m_Source == ChestReveal::Source::Battle)
        KSEventManager::SendEvent(EGameEvent::OPEN_CHEST_RESULT_CONFIRMED);
    Log::Info("TapToContinueSequence finished.");
}

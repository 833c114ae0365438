#include "shop/chests/chest_slot.h"

#include "app/content/sprite_manager.h"
#include "app/tools/duration_text.h"
#include "app/tools/models.h"
#include "coreobjects/global_string.h"
#include "datacenters/arenas.h"
#include "datacenters/data_center.h"
#include "kit/localization.h"
#include "shop/chests/chest_slots.h"

REGISTER_COMPONENT(UIChestItem, "ChestSlot");

const CoreObjects::ChestEntity* UIChestItem::Entity() const { return ResolveID<CoreObjects::ChestEntity>(m_ID); }

const CoreObjects::ChestConfig* UIChestItem::Data() const
{
    return Entity() ? CoreObjects::ChestConfig::Resolve(Entity()->Template()) : nullptr;
}

int UIChestItem::NeedStone() const { return ChestRules::NeedStone(Entity(), DataCenter::Outside.UtcSeconds()); }

void UIChestItem::Assign(const CoreID& chest)
{
    StopTasks();
    m_ID = chest;
    if (!Data())
        m_ID = {};
    Redraw();
}

void UIChestItem::OnUpdate()
{
    if (!m_Records.Changed() && m_Now == DataCenter::Outside.UtcSeconds())
        return;
    const ELockState before = m_LockState;
    Redraw();
    if (before == ELockState::COOLDOWN && m_LockState == ELockState::FINISHED)
        OnEVTCooldownEnd();
}

void UIChestItem::Redraw()
{
    m_Now = DataCenter::Outside.UtcSeconds();
    m_LockState = ChestRules::StateOf(Entity(), m_Now);
    const CoreObjects::ChestConfig* const chest = Data();
    const bool counting = m_LockState == ELockState::COOLDOWN, finished = m_LockState == ELockState::FINISHED;
    SetActive(m_GotStatus, chest != nullptr);
    SetActive(m_NotyerStatus, chest == nullptr);
    SetActive(m_FinishBK, finished);
    SetActive(m_UnlockBK, counting);
    if (!chest)
        return;
    SetActive(m_TipUnlock, m_LockState == ELockState::LOCK && !ChestRules::CountingDown(DataCenter::Account(), m_Now));
    SetSprite(m_Image, KSGameTools::Chest2Sprite(chest->Type()));
    SetActive(m_LockImage, !counting);
    SetSprite(m_LockImage, KSSpriteManager::GetSprite(finished ? "ImgFinish" : "ImgLock"));
    SetText(m_Time, TimeText(*chest));
    const int arena = std::min(chest->Arena(), KSArenaConfigDataCenter::GetHighestArena());
    SetText(m_Class, counting ? Format("{0} <sprite name=stone>", NeedStone())
                              : Format(WLLocalization::Get(KSGlobalString::CHEST_CLASS), arena));
}

std::string UIChestItem::TimeText(const CoreObjects::ChestConfig& chest) const
{
    constexpr int ReadyText = 1400056, ProgressText = 1500800047;
    const int left = ChestRules::SecondsLeft(Entity(), m_Now);
    if (m_LockState == ELockState::FINISHED)
        return WLLocalization::Get(ReadyText);
    if (m_LockState == ELockState::COOLDOWN && WLLocalization::Locale() == WLLocalization::LANG_JP)
        return Format(WLLocalization::Get(ProgressText),
                      1 - static_cast<double>(left) / std::max(left, chest.UnlockSecs()));
    return KSGameTools::TimeSpan2String(left);
}

void UIChestItem::PlayFadeIn(bool fadeIn)
{
    if (!Data())
        return;
    m_Animation->Play(fadeIn ? "Arrive" : "Got");
    if (fadeIn)
        StartTask(FadeIn(Data()->Type()));
}

Routine UIChestItem::FadeIn(int chestType)
{
    co_await Seconds(1); // Matches the clip's initial delay.
    UIChestV2::PlayChestSound(chestType);
}

void UIChestItem::OnPointerClick()
{
    Redraw(); // The tap may come in the very frame in which the countdown ends.
    if (m_LockState != ELockState::EMPTY)
        OnEVTClickChest(*this);
}

Routine UIChestItem::WaitOnState(ELockState state) const
{
    for (const Ref<const UIChestItem> slot = this; slot && slot->LockState() != state;)
        co_await NextFrame();
}

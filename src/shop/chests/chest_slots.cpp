#include "shop/chests/chest_slots.h"

#include "app/module_manager.h"
#include "datacenters/data_center.h"
#include "engine/services/stored_settings.h"
#include "kit/audio/audio_manager.h"
#include "kit/saved_keys.h"
#include "shop/chests/chest_requests.h"
#include "shop/chests/chest_unlock_window.h"

REGISTER_COMPONENT(UIChestV2, "ChestSlots");

void UIChestV2::Init()
{
    for (const Ref<UIChestItem>& slot : m_ChestItems) {
        slot->OnEVTClickChest.Add(*this, [this](UIChestItem& tapped) { OnEVTClickChest(tapped); });
        slot->OnEVTCooldownEnd.Add(*this, UIChestUnlockWindow::Hide);
    }
    LobbyChests::OnNetUnlockChest().Add(*this, [](std::int64_t, WLClient::EChestUnlockMode) {
        if (UIChestItem* const shown = UIChestUnlockWindow::ShownSlot()) // The player may have gone on to another.
            shown->OnPointerClick();
    });
}

void UIChestV2::OnUpdate()
{
    if (!WLModuleManager::Instance || !WLModuleManager::Instance->IsIn(WLModuleManager::LOBBY))
        return;
    if (!m_Shown || (m_Records.Changed() && *m_Shown != DataCenter::Account().ChestList()))
        Assign();
}

void UIChestV2::Assign()
{
    const std::string known = ";" + StoredSettings::Text(KSGlobalDefine::SAVEKEY_CHEST_SLOT);
    const CoreIDs chests = DataCenter::Account().ChestList();
    std::string shown;
    for (std::size_t i = 0; i < m_ChestItems.size(); ++i) {
        UIChestItem& slot = *m_ChestItems[i];
        slot.Assign(i < chests.size() ? chests[i] : CoreID());
        if (!slot.Data())
            continue;
        const std::string entry = Format("{0};", slot.ID().ID);
        slot.PlayFadeIn(known.find(";" + entry) == std::string::npos);
        shown += entry;
    }
    StoredSettings::SetText(KSGlobalDefine::SAVEKEY_CHEST_SLOT, shown);
    m_Shown = chests;
}

void UIChestV2::OnEVTClickChest(UIChestItem& slot)
{
    if (slot.LockState() != UIChestItem::ELockState::FINISHED)
        return UIChestUnlockWindow::Open(slot);
    UIChestUnlockWindow::Hide();
    LobbyChests::OpenChest(slot.ID().ID, WLClient::EChestUnlockMode::NormalOpen);
}

UIChestItem* UIChestV2::GetChest(std::int64_t chestConfig) const
{
    for (const Ref<UIChestItem>& slot : m_ChestItems)
        if (slot->Data() && slot->Data()->SerialNumber() == chestConfig)
            return slot.Get();
    return nullptr;
}

void UIChestV2::AddBackground(std::int64_t chestConfig, const Template& background)
{
    for (const Ref<UIChestItem>& slot : m_ChestItems)
        if (slot->Data() && slot->Data()->SerialNumber() == chestConfig)
            Instantiate(background, slot->Picture().Parent()).SiblingIndex(slot->Picture().SiblingIndex());
}

void UIChestV2::PlayChestSound(int chestType)
{
    constexpr std::size_t SoundOfType[] = {0, 0, 1, 2, 3, 4, 2, 4, 1};
    const std::size_t sound = chestType >= 0 && chestType < std::ssize(SoundOfType) ? SoundOfType[chestType] : 0;
    if (Instance)
        AudioManager::PlaySound(Instance->m_ChestSound.at(sound));
}

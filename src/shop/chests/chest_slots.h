// The row of chest slots on the town page: template shop/chests/slots. It mirrors the account's chest list.
#pragma once

#include "engine/audio/sound.h"
#include "kit/iks_singleton.h"
#include "shop/chests/chest_slot.h"

class UIChestV2 final : public IKSSingleton<UIChestV2>
{
public:
    static void Describe(auto& type)
    {
        type.Field("Slots", &UIChestV2::m_ChestItems);
        type.Field("Sounds", &UIChestV2::m_ChestSound);
    }

    void Assign(); // Chests that this device hasn't shown yet arrive with an animation.

    const std::vector<Ref<UIChestItem>>& Chests() const { return m_ChestItems; }

    // For guides, by the serial of a ChestConfig: the first slot that holds one; something behind each that does.
    UIChestItem* GetChest(std::int64_t chestConfig) const;
    void AddBackground(std::int64_t chestConfig, const Template& background);

    static void PlayChestSound(int chestType); // Does nothing outside the lobby.

    void OnUpdate() override;

private:
    void Init() override;
    void OnEVTClickChest(UIChestItem& slot);

    std::vector<Ref<UIChestItem>> m_ChestItems;
    std::vector<Asset<Sound>> m_ChestSound; // Five, from the lowest chest tier up.
    std::optional<CoreIDs> m_Shown;
    RecordWatch m_Records;
};

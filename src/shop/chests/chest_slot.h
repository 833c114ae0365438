// One of the four chest slots: template shop/chests/slot. It refreshes with its chest's record and the time.
#pragma once

#include "datacenters/chests/chest_rules.h"
#include "engine/animation/animator.h"
#include "engine/ui/image.h"
#include "engine/ui/text/label.h"
#include "net/client/record_watch.h"

class UIChestItem final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Class", &UIChestItem::m_Class);
        type.Field("Time", &UIChestItem::m_Time);
        type.Field("Image", &UIChestItem::m_Image);
        type.Field("LockImage", &UIChestItem::m_LockImage);
        type.Field("Got", &UIChestItem::m_GotStatus);
        type.Field("NotYet", &UIChestItem::m_NotyerStatus);
        type.Field("Finished", &UIChestItem::m_FinishBK);
        type.Field("Unlocking", &UIChestItem::m_UnlockBK);
        type.Field("Animator", &UIChestItem::m_Animation);
        type.Field("Tip", &UIChestItem::m_TipUnlock);
        type.Method("OnPointerClick", &UIChestItem::OnPointerClick);
    }

    using ELockState = ChestRules::ELockState;

    void Assign(const CoreID& chest); // A ChestEntity; anything else empties the slot.
    void PlayFadeIn(bool fadeIn);     // A new chest drops in after a second; a known one appears immediately.
    void OnPointerClick();

    const CoreID& ID() const { return m_ID; }
    const CoreObjects::ChestConfig* Data() const; // Null while it is empty.
    ELockState LockState() const { return m_LockState; }
    int NeedStone() const;
    SceneObject& Picture() const { return m_Image->Object(); }
    Routine WaitOnState(ELockState state) const;

    Event<UIChestItem&> OnEVTClickChest;
    Event<> OnEVTCooldownEnd;

    void OnUpdate() override;

private:
    const CoreObjects::ChestEntity* Entity() const;
    void Redraw();
    std::string TimeText(const CoreObjects::ChestConfig& chest) const;
    Routine FadeIn(int chestType);

    Ref<Label> m_Class, m_Time;
    Ref<Image> m_Image, m_LockImage;
    Ref<SceneObject> m_GotStatus, m_NotyerStatus, m_FinishBK, m_UnlockBK, m_TipUnlock;
    Ref<Animator> m_Animation;

    CoreID m_ID;
    ELockState m_LockState = ELockState::EMPTY;
    std::int64_t m_Now = 0; // The second that it shows.
    RecordWatch m_Records;
};

// The two chests that need no slot: templates shop/chests/free and shop/chests/crown. They refresh with the account and
// the time. A tap opens the chest when it is ready, and otherwise shows its contents.
#pragma once

#include "datacenters/chests/chest_rules.h"
#include "engine/animation/animator.h"
#include "engine/audio/sound.h"
#include "engine/ui/image.h"
#include "engine/ui/text/label.h"
#include "net/client/record_watch.h"
#include "net/protocol/messages/chests.h"

class UIDailyChest : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Text", &UIDailyChest::m_Text);
        type.Field("Ready", &UIDailyChest::m_ReadyMark);
        type.Method("OnGUIClick", &UIDailyChest::OnGUIClick);
    }

    bool HasReward() const { return m_HasReward; }
    virtual void OnGUIClick() = 0;

    void OnUpdate() override;

protected:
    virtual void Assign(std::int64_t now) = 0; // Called each second, and when records arrive.
    void ShowReady(bool ready);
    void OpenOrDescribe(int chestType, WLClient::EChestUnlockMode mode);

    Ref<Label> m_Text;

private:
    Ref<SceneObject> m_ReadyMark;
    bool m_HasReward = false;
    std::int64_t m_Now = 0;
    RecordWatch m_Records;
};

// One accrues every few hours, up to a cap.
class UIFreeChest final : public UIDailyChest
{
public:
    static void Describe(auto& type)
    {
        UIDailyChest::Describe(type);
        type.Field("Held", &UIFreeChest::m_HeldText);
    }

    void OnGUIClick() override;

private:
    void Assign(std::int64_t now) override;

    Ref<Label> m_HeldText;
};

// The day's victories fill it.
class UIWinChest final : public UIDailyChest
{
public:
    static void Describe(auto& type)
    {
        UIDailyChest::Describe(type);
        type.Field("Chest", &UIWinChest::m_Chest);
        type.Field("Progress", &UIWinChest::m_Progress);
        type.Field("Gain", &UIWinChest::m_Gain);
        type.Field("GainDelay", &UIWinChest::m_PSDelayTime);
        type.Field("Sound", &UIWinChest::m_Sound);
    }

    void OnGUIClick() override;
    void OnDisable() override { m_Shown.reset(); }

private:
    void Assign(std::int64_t now) override;
    Routine CoFill(int from, ChestRules::Crowns crowns);

    Ref<Image> m_Chest;
    Ref<RectTransform> m_Progress; // Fills its track from the left.
    Ref<class ParticleSystem> m_Gain;
    float m_PSDelayTime = 0.5f;
    Asset<Sound> m_Sound;
    std::optional<int> m_Shown; // Crowns.
};

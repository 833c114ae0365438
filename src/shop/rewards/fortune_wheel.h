// The fortune wheel, as a panel for any window: template shop/rewards/wheel. Tickets buy one spin or ten; the wheel
// stops at the first prize, and then all of them are listed.
#pragma once

#include "coreobjects/records/chests.h"
#include "engine/animation/tween.h"
#include "engine/audio/sound.h"
#include "lobby/goods/price.h"
#include "shop/rewards/reward.h"

class UIRecommendWheel final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Wheel", &UIRecommendWheel::m_Wheel);
        type.Field("Place", &UIRecommendWheel::m_PlacePrefab);
        type.Field("Held", &UIRecommendWheel::m_HeldText);
        type.Field("Ticket1", &UIRecommendWheel::m_Ticket1);
        type.Field("Ticket10", &UIRecommendWheel::m_Ticket10);
        type.Field("TicketLabels", &UIRecommendWheel::m_TicketLabels);
        type.Field("Result", &UIRecommendWheel::m_Result);
        type.Field("ResultRoot", &UIRecommendWheel::m_ResultRoot);
        type.Field("ResultCell", &UIRecommendWheel::m_ResultCell);
        type.Field("ResultSounds", &UIRecommendWheel::m_ResoultAudio);
        type.Field("SpinSound", &UIRecommendWheel::m_TicketAudio);
        type.Method("OnGUIPlay1", &UIRecommendWheel::OnGUIPlay1);
        type.Method("OnGUIPlay10", &UIRecommendWheel::OnGUIPlay10);
        type.Method("OnGUIShowRewardDetail", &UIRecommendWheel::OnGUIShowRewardDetail);
        type.Method("OnGUIReturn", &UIRecommendWheel::OnGUIReturn);
    }

    void Assign(); // The wheel of the player's arena; without one the panel hides.
    void RefreshTickets();

    void OnGUIPlay1() { Play(WLClient::EFortuneWheelType::Single); }
    void OnGUIPlay10() { Play(WLClient::EFortuneWheelType::Multiple); }
    void OnGUIShowRewardDetail();
    void OnGUIReturn() { SetActive(m_Result, false); }

    void OnCreate() override;
    void OnEnable() override;
    void OnLateUpdate() override;
    void OnDisable() override { m_Spin.Stop(); }

private:
    Price PriceOf(WLClient::EFortuneWheelType type) const;
    void Play(WLClient::EFortuneWheelType type);
    void OnNetFortuneWheelResult(const std::vector<WLClient::KSFortuneWheelResult>& results,
                                 WLClient::EFortuneWheelType type);
    void ShowWon();

    Ref<SceneObject> m_Wheel; // Rotates, with a child for each slot.
    Asset<Template> m_PlacePrefab;
    Ref<Label> m_HeldText;
    Ref<UIPrice> m_Ticket1, m_Ticket10;
    std::vector<Ref<Label>> m_TicketLabels;
    Ref<SceneObject> m_Result, m_ResultRoot;
    Asset<Template> m_ResultCell;
    std::vector<Asset<Sound>> m_ResoultAudio; // For one spin, and for ten.
    Asset<Sound> m_TicketAudio;

    const CoreObjects::FortuneWheel* m_Record = nullptr;
    float m_Angle = 0;
    Tweening m_Spin;
    std::vector<UIReward::Data> m_Won; // Until it is shown.
    WLClient::EFortuneWheelType m_WonBy{};
    RecordWatch m_Records;
};

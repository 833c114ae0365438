// The window "SUPPLY_UI": the player picks a supply up, and sees what it gives, one entry after the other.
#pragma once

#include "engine/animation/animator.h"
#include "engine/ui/image.h"
#include "map/playable/place_cache.h"
#include "net/client/goods/open_chest.h"
#include "ui/windows/generic_window.h"

#include <deque>

class KSUISupply final : public UIGenericWindow
{
public:
    static void Describe(auto& type)
    {
        UIGenericWindow::Describe(type);
        type.Field("Meters", &KSUISupply::m_Meters);
        type.Field("StartStatus", &KSUISupply::m_StartStatus);
        type.Field("RewardStatus", &KSUISupply::m_RewardStatus);
        type.Field("RewardAnimation", &KSUISupply::m_RewardAnimation);
        type.Field("Icon", &KSUISupply::m_Icon);
        type.Field("Number", &KSUISupply::m_Number);
        type.Method("OnGUIClick", &KSUISupply::OnGUIClick);
        type.Method("OnGUIPlayEnd", &KSUISupply::OnGUIPlayEnd);
        type.Method("OnGUIBadReport", &KSUISupply::OnGUIBadReport);
    }

    void Show(PlacePtr place);

    void OnGUIClick();   // Picks it up.
    void OnGUIPlayEnd(); // Advances to the next entry.
    void OnGUIBadReport();

    void OnCreate() override;
    void OnEnterBackground() override;

private:
    struct RewardEntry
    {
        std::string_view Sprite;
        int Amount;
    };

    static Routine Do_SupplyReceive(Ref<KSUISupply> window, PlacePtr place);
    void ShowReward(const WLClient::SOpenChestResult& result);
    void StartMode(bool on);
    void StartReward();
    Routine CoEndAnimation();

    Ref<Label> m_Meters, m_Number;
    Ref<SceneObject> m_StartStatus, m_RewardStatus; // Before and after the pick-up.
    Ref<Animator> m_RewardAnimation;
    Ref<Image> m_Icon;

    PlacePtr m_Place;
    bool m_IsPickingUp = false;
    std::deque<RewardEntry> m_Rewards; // Still to show.
    KSObjectCoroutine m_EndAnimation{*this};
};

// Capture: the short shooting encounter in which the player wins the card of an alien tapped on the map. It is played
// on the device; the server accepts the mission before and gets the result after. This is its module.
#pragma once

#include "app/module.h"
#include "capture/actors/capture_avatar.h"
#include "capture/capture_stage.h"
#include "coreobjects/records/battle/battles.h"
#include "kit/coroutines.h"
#include "map/capture_alien.h"

class KSAlien;
class KSCaptureUI;
class KSWeapon;

class KSCaptureWorld final : public WLModule
{
public:
    static void Describe(auto& type)
    {
        type.Field("Stage", &KSCaptureWorld::m_StageTemplate);
        type.Field("Alien", &KSCaptureWorld::m_AlienTemplate);
        type.Field("Gun", &KSCaptureWorld::m_GunTemplate);
        type.Field("Music", &KSCaptureWorld::m_BGM);
    }

    static inline Ref<KSCaptureWorld> Instance; // Null while another module is loaded.
    static KSCaptureUI& UI();

    const CaptureAlien& Engaged() const { return m_Engaged; }
    const CoreObjects::Card& TargetCard() const { return *m_Engaged.CardData; }
    const Ref<KSAlien>& Target() const { return m_Target; } // Null until the fight starts.
    const Ref<KSWeapon>& Gun() const { return m_Gun; }
    CaptureAvatar& Avatar() { return m_Avatar; }
    CaptureStage& Stage() const { return *m_Stage; }

    bool IsReady() const { return m_IsReady; }
    void BeReady() { m_IsReady = true; } // For the tutorial, which may hold the start back.

    void OnGUIFire();
    void IgnoreCollision(Collider& projectile) const; // With the agent.

    bool InARMode() const;
    Camera& ActiveCamera() const;
    bool IsInView(Vec3 point) const;
    void OnGUISwitchAR();
    void DisableCamera(bool disable);

    // Reports the result to the server. Only the first call counts, except after an Exit that was refused.
    void Report(CoreObjects::EBattleResult result);
    bool IsReporting() const { return m_Report.isInvoking(); }
    bool HasResult() const { return m_HasResult; }

    Routine OnLoad() override;
    Routine OnUnload() override;
    void OnLoaded() override;
    void OnCreate() override { Instance = *this; }
    void OnDestroy() override;

private:
    Routine CoLoadMap();
    Routine CoLoadGun();
    Routine WaitReady();
    void OnGUIScan();
    Routine CoReport(CoreObjects::EBattleResult result);

    Asset<Template> m_StageTemplate, m_AlienTemplate, m_GunTemplate;
    Asset<Sound> m_BGM;

    CaptureAlien m_Engaged;
    CaptureAvatar m_Avatar;
    Ref<CaptureStage> m_Stage;
    Ref<KSCaptureUI> m_CaptureUI;
    Ref<KSWeapon> m_Gun;
    Ref<KSAlien> m_Target;
    KSObjectCoroutine m_Report{*this};
    bool m_IsReady = false, m_HasResult = false;
};

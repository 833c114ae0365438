// The strip at the top of the lobby: the player's profile and resources. Gains count up once they are visible,
// including those won in a battle before the lobby was reloaded.
#pragma once

#include "engine/ui/image.h"
#include "lobby/ui_growing_number.h"

class UIUserPanel final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Name", &UIUserPanel::m_NameText);
        type.Field("Face", &UIUserPanel::m_FaceImg);
        type.Field("Guild", &UIUserPanel::m_GuildText);
        type.Field("Level", &UIUserPanel::m_LevelText);
        type.Field("Exp", &UIUserPanel::m_ExpText);
        type.Field("ExpFill", &UIUserPanel::m_ExpFill);
        type.Field("Trophy", &UIUserPanel::m_Trophy);
        type.Field("StarSand", &UIUserPanel::m_StarSand);
        type.Field("StarStone", &UIUserPanel::m_StarStone);
        type.Field("ActionPoints", &UIUserPanel::m_ActionPointText);
        type.Field("ExpBurst", &UIUserPanel::m_ExpBurst);
        type.Field("SupplyBurst", &UIUserPanel::m_SupplyBurst);
        type.Method("BuyGold", &UIUserPanel::Drag2Gold);
        type.Method("BuyStones", &UIUserPanel::Drag2Stone);
        type.Method("BuyActionPoints", &UIUserPanel::Drag2AP);
        type.Method("ShowMail", &UIUserPanel::OnGUIMailButton);
        type.Method("ShowProfile", &UIUserPanel::OnClick_InfoButton);
        type.Method("ShowSettings", &UIUserPanel::OnClick_SettingButton);
    }

    // Shows the current values. Losses show immediately; gains wait until no window covers the strip. The first call in
    // a lobby starts from the values that the last lobby showed.
    void ResetContent(bool initial);
    void UpdateFace(); // By the account's gender.

    void SetGuildName(std::string_view name); // Empty: no guild.

    void PlayExpPS();
    void PlaySupply();     // Action points were gained…
    void PlayAP_Delayed(); // …and are shown at the next content change.

    // The buttons. The first three lead to the shop's stalls.
    void Drag2Gold();
    void Drag2Stone();
    void Drag2AP();
    void OnGUIMailButton();
    void OnClick_InfoButton();
    void OnClick_SettingButton();

    Event<> OnEVTCoinChanged, OnEVTStoneChanged;

    // Action points regenerate over time; the server sends their count at a timestamp.
    static int UpdateAP();
    static int GetAP_RecoverUnit(); // Seconds per point.

    void OnEnable() override;
    void OnDestroy() override;

private:
    struct LastState
    {
        static void Describe(auto& type)
        {
            type.Field("Account", &LastState::Account);
            type.Field("Trophy", &LastState::Trophy);
            type.Field("StarSands", &LastState::StarSands);
            type.Field("StarGems", &LastState::StarGems);
        }
        std::int64_t Account = 0; // Another player may have logged in on this device.
        int Trophy = 0, StarSands = 0, StarGems = 0;
    };
    static LastState Owned();

    void Redraw(bool initial);
    void ShowExperience();
    Routine CoRedrawWhenSeen();
    Routine CoTick();

    Ref<Image> m_FaceImg;
    Ref<Label> m_NameText, m_GuildText, m_LevelText, m_ExpText, m_ActionPointText;
    Ref<RectTransform> m_ExpFill; // Fills its track from the left.
    Ref<UIGrowingNumber> m_Trophy, m_StarSand, m_StarStone;
    Ref<UIGainBurst> m_ExpBurst, m_SupplyBurst;
    KSObjectCoroutine m_ResetState{*this};
    bool m_SupplyWaits = false;
};

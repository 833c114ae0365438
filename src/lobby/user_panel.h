// The strip at the top of the lobby: the player's profile and resources. It follows the records by itself. Gains count
// up once they are visible, including those won in a battle before the lobby was reloaded.
#pragma once

#include "engine/ui/image.h"
#include "lobby/growing_number.h"
#include "net/client/record_watch.h"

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
        type.Field("SupplyGlow", &UIUserPanel::m_SupplyGlow);
        type.Field("MaterialBurst", &UIUserPanel::m_EvoMatBurst);
        type.Method("BuyGold", &UIUserPanel::Drag2Gold);
        type.Method("BuyStones", &UIUserPanel::Drag2Stone);
        type.Method("BuyActionPoints", &UIUserPanel::Drag2AP);
        type.Method("ShowMail", &UIUserPanel::OnGUIMailButton);
        type.Method("ShowProfile", &UIUserPanel::OnClick_InfoButton);
        type.Method("ShowSettings", &UIUserPanel::OnClick_SettingButton);
    }

    // Shows the current values. Losses show immediately; gains wait until no window covers the strip. The initial call
    // in a lobby starts from the values that the last lobby showed, and from then on the strip follows the records.
    void ResetContent(bool initial);
    void UpdateFace(std::int64_t unitID = 0); // 0: the player's own avatar.

    void SetGuildName(std::string_view name); // Empty: no guild.

    // The parts of the effect for gained action points, as flags.
    enum SupplyEffect
    {
        SupplyGlow = 1,
        SupplyIcons = 2
    };
    void PlaySupply(int type = SupplyIcons);
    void PlayAP_Delayed(); // Once the strip can be seen.
    void PlayExpPS();
    void PlayEvoMat(std::int64_t materialItemId); // Icons of the item fly to the portrait, after a second.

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

    void OnEnable() override;
    void OnLateUpdate() override;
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
            type.Field("EvoMat", &LastState::EvoMat);
        }
        std::int64_t Account = 0; // Another player may have logged in on this device.
        int Trophy = 0, StarSands = 0, StarGems = 0;
        int EvoMat = 0; // The number of items held.
    };
    static LastState Owned();

    void Redraw(bool initial);
    void CountResources(const LastState& to, float delay);
    void ShowExperience();
    void ShowGainedItems();
    Routine CoPlayEvoMat(std::int64_t materialItemId);
    Routine CoRedrawWhenVisible();
    Routine CoTick();

    Ref<Image> m_FaceImg;
    Ref<Label> m_NameText, m_GuildText, m_LevelText, m_ExpText, m_ActionPointText;
    Ref<RectTransform> m_ExpFill; // Fills its track from the left.
    Ref<UIGrowingNumber> m_Trophy, m_StarSand, m_StarStone;
    Ref<UIGainBurst> m_ExpBurst, m_SupplyBurst, m_EvoMatBurst;
    Ref<SceneObject> m_SupplyGlow; // Hides itself.
    KSObjectCoroutine m_ResetState{*this}, m_EvoMatCoroutine{*this};
    int m_LastEvoMatCount = 0, m_EvoMatNumDiff = 0;
    bool m_IsFollowing = false;
    bool m_IsSupplyPending = false;
    RecordWatch m_Records;
};

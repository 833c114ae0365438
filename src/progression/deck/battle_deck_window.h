// The window before a battle, PVEDECK_UI: the opponent's cards, the player's decks, and the button that asks the server
// for the battle and starts it. It serves missions at places, campaign stages and other players' decks.
#pragma once

#include "coreobjects/records/battle/battles.h"
#include "engine/ui/controls/toggle.h"
#include "geo/place.h"
#include "ui/windows/animated_window.h"

class UIPVEDeck final : public UIAnimatedWindow
{
public:
    static void Describe(auto& type)
    {
        UIAnimatedWindow::Describe(type);
        type.Field("OpponentCards", &UIPVEDeck::m_OpponentCards);
        type.Field("PlayerCards", &UIPVEDeck::m_PlayerCards);
        type.Field("Leader", &UIPVEDeck::m_Leader);
        type.Field("Versus", &UIPVEDeck::m_Versus);
        type.Field("Decks", &UIPVEDeck::m_Group);
        type.Field("Battle", &UIPVEDeck::m_BattleBtn);
        type.Method("OnToggle", &UIPVEDeck::OnToggle);
        type.Method("OnGUIBattle", &UIPVEDeck::OnGUIBattle);
        type.Method("OnGUIShowAdvantageUI", &UIPVEDeck::OnGUIShowAdvantageUI);
    }

    // Call once it is shown. Where the opponent's records are missing, it closes again.
    void AssignByPVE(const CoreID& mission, std::shared_ptr<CPlace> place);
    void AssignByCampaign(const CoreID& mission) { AssignByPVE(mission, nullptr); }
    void AssignByPVP(std::int64_t opponentAccID, const CoreID& opponentCardDeck, std::string opponentName);

    // What the button will start.
    struct Opponent
    {
        CoreID MissionCID = {};             // Empty: a player.
        std::shared_ptr<CPlace> Place = {}; // Null for a campaign stage.
        std::int64_t OpponentAccID = 0;
        std::string OpponentName = {};
    };

private:
    void ShowLeader(const CoreObjects::Battle* battle);
    void SetMyDeck();
    void ShowDeck(int index);
    void OnToggle(int index);
    void OnGUIBattle();
    void OnGUIShowAdvantageUI();
    static Routine Do_Battle(Ref<UIPVEDeck> window, Opponent opponent, int deck);

    Ref<SceneObject> m_OpponentCards, m_PlayerCards;
    Ref<Label> m_Leader;       // Who leads the opponents, in a line…
    Ref<SceneObject> m_Versus; // …or a picture for a player's deck.
    Ref<ToggleGroup> m_Group;  // A toggle for each deck.
    Ref<Button> m_BattleBtn;

    Opponent m_Opponent;
    int m_Deck = 0; // The one shown. The account follows once the server has accepted it.
};

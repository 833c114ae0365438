// One race to choose for a deck: template progression/deck/race. Its Toggle shows the highlight; its button describes
// the race.
#include "cards/page/deck_editor.h"
#include "datacenters/data_center.h"
#include "lobby/goods/goods_windows.h"

class UIRaceSelectionFrame final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Card", &UIRaceSelectionFrame::m_CardID);
        type.Method("ShowInfo", &UIRaceSelectionFrame::OnClick_Button);
    }

    void OnClick_Button()
    {
        if (!CoreObjects::Card::Resolve(m_CardID))
            return;
        UICardDeck* const editor = Object().GetInParents<UICardDeck>();
        if (!editor) // An opponent's race: without the button that would give it to the player's deck.
            return ShowCardInfo({.Card = m_CardID, .Level = DataCenter::Account().Level()});
        editor->Discard();
        ShowRaceInfo(m_CardID);
    }

private:
    int m_CardID = 0; // The Card that represents the race.
};

REGISTER_COMPONENT(UIRaceSelectionFrame, "RaceSelectionFrame");

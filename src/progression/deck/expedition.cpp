// The expedition screen, EXPEDITION_WINDOW, with the details of an opponent. It is unfinished: nothing opens it, and it
// leads into no battle.
#include "base/log.h"
#include "cards/page/player_deck.h"
#include "engine/ui/controls/toggle.h"
#include "kit/chance.h"
#include "shop/chests/chest_info.h"
#include "ui/windows/generic_window.h"

class UIExpeditionInfo final : public UIGenericWindow
{
public:
    static void Describe(auto& type)
    {
        UIGenericWindow::Describe(type);
        type.Field("PlayerDeck", &UIExpeditionInfo::PlayerDeck);
        type.Field("ChestInfo", &UIExpeditionInfo::ChestInfo);
        type.Field("RaceEmblems", &UIExpeditionInfo::RaceEmblems);
    }

    void Assign(const CoreID& chest)
    {
        const int race = Chance::Below(2) == 0 ? 0 : 1 + Chance::Below(2);
        PlayerDeck->raceSprite(RaceEmblems.at(race));
        ChestInfo->Assign(chest);
    }

    Ref<UIPlayerDeck> PlayerDeck;
    Ref<UIChestInfo> ChestInfo;
    std::vector<Asset<Texture>> RaceEmblems; // In the order of RACE_TYPE.
};

class UIExpedition final : public UIGenericWindow
{
public:
    static void Describe(auto& type)
    {
        UIGenericWindow::Describe(type);
        type.Field("Slots", &UIExpedition::m_SlotToggleGroup);
        type.Field("PlayerDeck", &UIExpedition::PlayerDeck);
        type.Field("Info", &UIExpedition::m_Info);
        type.Method("OnGUISlotToggle", &UIExpedition::OnGUISlotToggle);
        type.Method("OnGUIOpponentInfo", &UIExpedition::OnGUIOpponentInfo);
    }

    void OnFirstFrame() override { OnGUISlotToggle(m_SlotToggleGroup->Selected()); }

    void OnGUISlotToggle(int race)
    {
        if (race >= 0)
            PlayerDeck->raceSprite(m_Info->RaceEmblems.at(std::min(race, 2)));
    }

    void OnGUIOpponentInfo()
    {
        Log::Info("OnGUIOpponentInfo");
        m_Info->Show();
        m_Info->Assign({"ChestConfig", 520000419});
    }

    Ref<UIPlayerDeck> PlayerDeck;

private:
    Ref<ToggleGroup> m_SlotToggleGroup; // A slot for each race.
    Ref<UIExpeditionInfo> m_Info;
};

REGISTER_COMPONENT(UIExpeditionInfo, "ExpeditionInfo");
REGISTER_COMPONENT(UIExpedition, "ExpeditionWindow");

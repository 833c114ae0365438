// The view of a card or a material: templates lobby/goods/card (13:19, any size, the bar hangs below it) and
// lobby/goods/item. Every part but the portrait is optional. For a tap that opens the info window, add `Button: {
// OnClick: Card.ShowInfo }`.
#pragma once

#include "datacenters/cards/held_card.h"
#include "lobby/goods/held_bar.h"
#include "net/client/record_watch.h"
#include "ui/windows/generic_window.h"

class UICardInfoVisual final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Image", &UICardInfoVisual::m_Image);
        type.Field("Frame", &UICardInfoVisual::m_Frame);
        type.Field("Name", &UICardInfoVisual::m_NameText);
        type.Field("Level", &UICardInfoVisual::m_LevelText);
        type.Field("Cost", &UICardInfoVisual::m_CostText);
        type.Field("CostFrame", &UICardInfoVisual::m_CostFrame);
        type.Field("SubType", &UICardInfoVisual::m_SubTypeImage);
        type.Field("Bar", &UICardInfoVisual::m_Bar);
        type.Field("PassiveMark", &UICardInfoVisual::m_SPActivatedFrame);
        type.Field("ActiveMark", &UICardInfoVisual::m_TurnFrame);
        type.Property("Shows", &UICardInfoVisual::Shows, &UICardInfoVisual::Shows);
        type.Method("ShowInfo", &UICardInfoVisual::OnGUI_Clicked);
    }

    // A card as the player holds it, with the bar of its copies; refreshes when the records change. Level 0: its own
    // level.
    void Assign(const HeldCard& card, int level = 0);
    // A generic card, without a bar. A level below 1 isn't shown.
    void Assign(const CoreObjects::Card& card, int level, bool isSPActivated);
    // The same without cost and ability.
    void Assign(std::int64_t card, int level);

    // A material with how many the player holds; refreshes when the records change. By default as many are needed as
    // its synthesis takes.
    void AssignAsItem(std::int64_t item, bool showUpgrade);
    void AssignAsItem(std::int64_t item, bool showUpgrade, int upgradeAvilibleCount);

    const CoreID& AssetID() const { return m_AssetID; }
    const Ref<UIHeldBar>& Bar() const { return m_Bar; } // For animating the count manually, after Assign(record…).
    void chroma(bool chroma);                           // False: greyed out.

    void windowHandler(IGenericWindowHandler* handler) { m_WindowHandler = dynamic_cast<Component*>(handler); }
    void OnGUI_Clicked();

    void OnCreate() override;
    void OnLateUpdate() override;

private:
    // For content: "Card:1001" or "Item:12".
    std::string Shows() const { return m_AssetID.CombinedID(); }
    void Shows(const std::string& id) { m_AssetID = CoreID::FromCombined(id); }

    void ShowPicture(const CoreID& id);
    void ShowLevel(int level);

    Ref<Image> m_Image;
    Ref<Image> m_Frame; // Tinted by the rarity, for icons that have no frame of their own.
    Ref<Image> m_SubTypeImage;
    Ref<Label> m_NameText, m_LevelText, m_CostText;
    Ref<SceneObject> m_CostFrame;
    Ref<SceneObject> m_SPActivatedFrame, m_TurnFrame; // The marks of an activated ability: passive, or any other.
    Ref<UIHeldBar> m_Bar;
    Ref<Component> m_WindowHandler;

    CoreID m_AssetID;
    bool m_Assigned = false;
    std::function<void(UICardInfoVisual&)> m_Redraw; // Set while it shows what the player holds.
    RecordWatch m_Records;
};

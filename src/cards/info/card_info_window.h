// Everything about one card: its animated model, stats, story, skills and special ability, and the toolbar. It shows
// either the player's own card, kept in sync with the records, or a card's record at any level.
#pragma once

#include "cards/info/ability_card.h"
#include "cards/info/card_info_toolbar.h"
#include "cards/info/card_swipe.h"
#include "cards/info/info_slots.h"
#include "cards/info/special_ability_panel.h"
#include "lobby/goods/goods_windows.h"
#include "lobby/goods/stat_line.h"

// Keeps the request and not the card: Show and Refresh look the card up again through OwnCard, so
// changed records are picked up without a stale copy.
class UICardInfoWindow final : public UIGenericWindow, public ICardInfoWindow
{
public:
    // The strings are the outside names of the members and handlers. Many differ from the member,
    // as AlienRoot does for m_ModelAlienDummy, so renaming one side doesn't rename the other.
    static void Describe(auto& type)
    {
        UIGenericWindow::Describe(type);
        type.Field("Description", &UICardInfoWindow::m_Descriptor);
        type.Field("AbilityCard", &UICardInfoWindow::m_SpecialAbilityDescriptor);
        type.Field("Toolbar", &UICardInfoWindow::m_UpgradeFrame);
        type.Field("Swipe", &UICardInfoWindow::m_SwipeLeft);
        type.Field("AlienRoot", &UICardInfoWindow::m_ModelAlienDummy);
        type.Field("GunRoot", &UICardInfoWindow::m_ModelGunDummy);
        type.Field("Figure", &UICardInfoWindow::m_Figure);
        type.Field("Stars", &UICardInfoWindow::m_RarityDummy);
        type.Field("NotFound", &UICardInfoWindow::m_NotFound);
        type.Field("Gold", &UICardInfoWindow::m_CoinText);
        type.Field("Stones", &UICardInfoWindow::m_StoneText);
        type.Field("SkillSlots", &UICardInfoWindow::m_SkillSlots);
        type.Field("AbilityReady", &UICardInfoWindow::m_SPCanEvo);
        type.Field("StoryButton", &UICardInfoWindow::m_StoryButton);
        type.Field("RuneButton", &UICardInfoWindow::m_RuneButton);
        type.Field("Chosen", &UICardInfoWindow::m_ChosenMark);
        type.Field("StoryPanel", &UICardInfoWindow::m_StoryPanel);
        type.Field("SkillPanel", &UICardInfoWindow::m_SkillPanel);
        type.Field("RunePanel", &UICardInfoWindow::m_RunePanel);
        type.Field("Special", &UICardInfoWindow::m_CardSpecial);
        type.Field("Story", &UICardInfoWindow::m_Story);
        type.Field("SubType", &UICardInfoWindow::m_StorySubType);
        type.Field("Class", &UICardInfoWindow::m_StoryClass);
        type.Field("SkillTitle", &UICardInfoWindow::m_SkillTitle);
        type.Field("SkillText", &UICardInfoWindow::m_SkillText);
        type.Method("ShowStory", &UICardInfoWindow::ShowStory);
        type.Method("ShowSkill", &UICardInfoWindow::OnGUIShowSkillInfo);
        type.Method("ShowRunes", &UICardInfoWindow::OnGUIShowRune);
        type.Method("Cheer", &UICardInfoWindow::Cheer);
    }

    // May be called again while the window is open, to replace the card.
    void Show(const CardInfoRequest& request) override;

    bool IsRAW() const; // It shows a record, not the player's own card.
    // Acts on the first child of m_ModelAlienDummy, and does nothing while that root is empty, as
    // it is for a building or before the model has loaded.
    void PlayAlienModelAnimation(std::string_view clip);

    void OnLateUpdate() override;

private:
    // The card in m_Shown must resolve; both callers check this first.
    void Refresh();
    void FillStory(const CoreObjects::Card& card);
    // Hides each slot whose skill is 0 or can't be resolved. With logFaults, the second case is
    // also logged.
    void FillSkills(const HeldCard& card, bool logFaults);
    // Clears the old model at once, but the new one arrives later through m_ModelLoad. A card
    // without a model name gets its figure instead.
    void LoadModel(const CoreObjects::Card& card);
    void MarkAsSeen(const HeldCard& card);

    // The panel must be one of the four that this method switches; the button receives
    // m_ChosenMark as a child.
    void ShowPanel(const SceneObject& panel, SceneObject& button);
    void ShowStory() { ShowPanel(*m_StoryPanel, *m_StoryButton); }
    void OnGUIShowRune() { ShowPanel(*m_RunePanel, *m_RuneButton); }
    // The slot is an index into m_SkillSlots, from 0 to 2; one past the end throws at the checked
    // lookup.
    void OnGUIShowSkillInfo(int slot);
    void Cheer();

    Ref<UICardInfoDescription> m_Descriptor;
    Ref<UICardSpecialAbilityDescription> m_SpecialAbilityDescriptor; // Optional.
    Ref<UICardInfoUpgradeFrame> m_UpgradeFrame;
    Ref<UICardSwipeLeft> m_SwipeLeft;
    // Buildings are loaded under the second root, all other card types under the first.
    Ref<SceneObject> m_ModelAlienDummy, m_ModelGunDummy;
    Ref<Image> m_Figure; // For a card without a model.
    Ref<SceneObject> m_RarityDummy, m_NotFound;
    Ref<Label> m_CoinText, m_StoneText;

    std::vector<Ref<UISkillSlotCardInfo>> m_SkillSlots; // The attack, the special skill, the special ability.
    Ref<SceneObject> m_SPCanEvo, m_StoryButton, m_RuneButton;
    Ref<SceneObject> m_ChosenMark; // Moves to the button of the panel that is shown.
    Ref<SceneObject> m_StoryPanel, m_SkillPanel, m_RunePanel;
    // Filled only while the player's own card is shown; for a record it may still hold an earlier
    // card.
    Ref<UICardSpecial> m_CardSpecial;
    Ref<Label> m_Story, m_SkillTitle, m_SkillText;
    Ref<UIStatLine> m_StorySubType, m_StoryClass;

    // Its Card and Level decide IsRAW, so changing either calls for a Refresh.
    CardInfoRequest m_Shown;
    // Polled in OnLateUpdate, so the window follows the records without being told of a change.
    RecordWatch m_Records;
    KSObjectCoroutine m_ModelLoad{*this};
};

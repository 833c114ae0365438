/*
 * Fills the window for one requested card and keeps it current. Show stores the request in
 * m_Shown, does the work that depends on the card alone, such as the story, the model and the
 * swipe list, and ends in Refresh. OnLateUpdate runs Refresh again when the records change. IsRAW
 * reads m_Shown to choose between the player's card and a bare record, so the request must be
 * stored before anything is filled. The buttons lead to ShowPanel, which leaves one panel visible
 * at a time.
 */
#include "cards/info/card_info_window.h"

#include "app/badges/badge_counts.h"
#include "app/content/cast.h"
#include "app/content/content_collection.h"
#include "app/tools/card_labels.h"
#include "app/tools/models.h"
#include "app/tools/number_text.h"
#include "app/tools/unit_display.h"
#include "base/numbers.h"
#include "cards/page/card_page.h"
#include "datacenters/data_center.h"
#include "kit/localization.h"
#include "kit/tools/scene_tools.h"
#include "lobby/goods/new_items.h"

REGISTER_COMPONENT(UICardInfoWindow, "CardInfoWindow");

constexpr int AbilitySlot = 2;

// Worked out on each call, so a card obtained while the window is open turns into the owned view
// at the next Refresh. For an obtained card, a request with Level 0 gives false and one with Level
// 5 gives true.
bool UICardInfoWindow::IsRAW() const { return m_Shown.Level != 0 || !OwnCard(m_Shown.Card).obtained(); }

void UICardInfoWindow::Show(const CardInfoRequest& request)
{
    const HeldCard card = OwnCard(request.Card);
    // A request that resolves to no card returns before m_Shown changes, so the window keeps what
    // it had.
    if (!card)
        return;
    m_Shown = request;
    // Show also serves to change the card while the window is open; the base Show is skipped then.
    if (!isShown())
        UIGenericWindow::Show();
    if (!IsRAW())
        MarkAsSeen(card);
    SetText(m_TitleText, WLAssets::GetCard(card.ID()).name());
    KSGameTools::Rarity2Star(card.cardData().Rarity(), *m_RarityDummy);
    FillStory(card.cardData());
    // Faults are logged here only. Refresh fills the same slots again and would repeat the message
    // at each change of the records.
    FillSkills(card, true);
    LoadModel(card.cardData());
    SetActive(m_SwipeLeft, request.Swipe);
    m_SwipeLeft->Assign(card.ID());
    // Each request starts on the story, because the panel chosen for the previous card may belong
    // to a slot that is now hidden.
    ShowStory();
    Refresh();
}

void UICardInfoWindow::MarkAsSeen(const HeldCard& card)
{
    // The flags are erased first, so the card's view and the badge are refreshed after the change.
    // They are keyed by the entity's ID, while the page finds its view by the card's.
    KSNewType::EraseNewItemFlags(card.entityData()->ID());
    if (UICard* const view = UICardPage::Instance ? UICardPage::Instance->FindCard(card.ID()) : nullptr)
        view->Refresh();
    WLNotification::Refresh(WLNotification::NewCard);
}

void UICardInfoWindow::OnLateUpdate()
{
    // Refresh uses the card without testing it, so a card that doesn't resolve has to be stopped
    // here.
    if (m_Records.Changed() && OwnCard(m_Shown.Card))
        Refresh();
}

// Refreshes the parts that depend on the player's records.
void UICardInfoWindow::Refresh()
{
    const HeldCard card = OwnCard(m_Shown.Card);
    SetText(m_CoinText, KSGameTools::NumberText(DataCenter::Account().Gold()));
    SetText(m_StoneText, KSGameTools::NumberText(DataCenter::Account().Diamond()));
    const bool isRace = card.cardData().Type() == KSGlobalEnum::CARD_TYPE::CORE; // Every player owns the race cards.
    SetActive(m_NotFound, !card.obtained() && !isRace);
    SetActive(m_UpgradeFrame, m_Shown.Toolbar && UICardPage::Instance);
    SetActive(m_RuneButton, !IsRAW());
    SetActive(m_SPCanEvo, !IsRAW() && card.CanEvoCard());
    FillSkills(card, false);
    if (IsRAW()) {
        // A card that isn't obtained can arrive with Level 0 and is then described at level 1; a
        // requested level of 7 stays 7.
        const int level = std::max(m_Shown.Level, 1);
        m_Descriptor->ResetRAW(card.cardData(), level);
        if (m_SpecialAbilityDescriptor)
            m_SpecialAbilityDescriptor->ResetRAW(card.cardData(), level);
        m_UpgradeFrame->ResetContentRAW(card.cardData());
    } else {
        m_Descriptor->Reset(card, m_Shown.Match);
        if (m_SpecialAbilityDescriptor)
            m_SpecialAbilityDescriptor->Reset(card, m_Shown.Match);
        m_UpgradeFrame->ResetContent(card);
        m_CardSpecial->Assign(card);
    }
}

void UICardInfoWindow::FillStory(const CoreObjects::Card& card)
{
    const WLCard& entry = WLAssets::GetCard(card.SerialNumber());
    std::string story = entry.description();
    for (const WLCard::Combination& partner : entry.combinationList)
        story += Format("\n<color=accent>+ {0}</color> {1}", WLAssets::GetCard(partner.AssetID).name(),
                        WLLocalization::Get(partner.DescriptionID));
    SetText(m_Story, story);
    m_StorySubType->Show(KSGameTools::SubTypeName(card.SubType()),
                         WLLocalization::Get(KSGameTools::GetCardSubTypeStringID(card.SerialNumber())));
    m_StoryClass->Show(card.Icon(), WLLocalization::Get(KSGameTools::GetCardClassStringID(card.SerialNumber())));
}

// A slot without a skill is hidden, so its panel can't be opened.
void UICardInfoWindow::FillSkills(const HeldCard& card, bool logFaults)
{
    const CoreObjects::Card& record = card.cardData();
    const auto* const unit = CoreObjects::Unit::Resolve(record.CallID());
    // The order must match m_SkillSlots and AbilitySlot. A card whose CallID resolves to no unit
    // gets 0 for the first two, which counts as having no skill.
    const std::pair<const char*, int> skills[] = {{"DisplayedSkill1", unit ? unit->DisplayedSkill(1) : 0},
                                                  {"DisplayedSkill2", unit ? unit->DisplayedSkill(2) : 0},
                                                  {"SpecialAbilityID", record.SpecialAbilityID()}};
    for (int i = 0; i < std::ssize(skills); ++i) {
        const auto [column, skill] = skills[i];
        // Only the ability slot of the player's own card can be locked; a record shows its ability
        // unlocked.
        const bool isLocked = i == AbilitySlot && !IsRAW() && !card.IsSPActivated();
        const bool exists = skill != 0 && m_SkillSlots[i]->Assign({"Skill", skill}, !isLocked, card.level());
        SetActive(m_SkillSlots[i], exists);
        if (!exists && skill != 0 && logFaults)
            Log::Error(Format("Unit:{0} {1} is invalid: {2}", record.CallID(), column, skill));
    }
}

void UICardInfoWindow::LoadModel(const CoreObjects::Card& card)
{
    // Both roots are emptied, since the previous card may have used the other one.
    KSCoreTools::DestroyChildren(*m_ModelAlienDummy);
    KSCoreTools::DestroyChildren(*m_ModelGunDummy);
    const std::string name = card.MapCall();
    SetActive(m_Figure, name.empty());
    SetSprite(m_Figure, name.empty() ? Cast::Figure(card.SerialNumber()) : nullptr);

    // The load can finish after LoadModel has returned, so the lambda keeps its own copy of the
    // unit. A name that isn't a number gives unit 0.
    const auto place = [unit = Numbers::ParseInt64(name).value_or(0)](SceneObject& model) {
        model.Scale(KSGameTools::UnitScale(unit, "card"));
        model.Position(KSGameTools::UnitDeathAudioToVector3(unit, "card_position"));
    };
    const Ref<SceneObject> root =
        card.Type() == KSGlobalEnum::CARD_TYPE::BUILDING ? m_ModelGunDummy : m_ModelAlienDummy;
    // Restarting the slot cancels the previous card's load.
    KESTOVA::Coroutines::CoroutineManager::Start(m_ModelLoad, KSGameTools::LoadAlienAsync(name, root, place));
}

void UICardInfoWindow::PlayAlienModelAnimation(std::string_view clip)
{
    if (Animator* const animator =
            m_ModelAlienDummy->ChildCount() > 0 ? m_ModelAlienDummy->Child(0).Get<Animator>() : nullptr)
        animator->Play(clip);
}

void UICardInfoWindow::Cheer() { PlayAlienModelAnimation("WIN"); }

void UICardInfoWindow::ShowPanel(const SceneObject& panel, SceneObject& button)
{
    // Panels are compared by address, so any object other than these four would hide them all.
    for (SceneObject* const each :
         {m_StoryPanel.Get(), m_SkillPanel.Get(), m_RunePanel.Get(), &m_CardSpecial->Object()})
        each->Active(each == &panel);
    m_ChosenMark->Parent(&button);
    m_ChosenMark->SiblingIndex(0);
}

void UICardInfoWindow::OnGUIShowSkillInfo(int slot)
{
    constexpr int FirstTitleText = 1000140; // One for each slot.
    // The text ids are consecutive: slot 0 reads 1000140 and slot 2 reads 1000142.
    SetText(m_SkillTitle, WLLocalization::Get(FirstTitleText + slot));
    SetText(m_SkillText, m_SkillSlots.at(slot)->Description());
    // Refresh assigns m_CardSpecial only for the player's own card, so a record's ability is
    // explained in the plain skill panel.
    ShowPanel(slot == AbilitySlot && !IsRAW() ? m_CardSpecial->Object() : *m_SkillPanel, m_SkillSlots[slot]->Object());
}

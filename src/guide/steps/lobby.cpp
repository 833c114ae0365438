// Statements and executions that work the lobby's pages: cards, shop, campaign, chests and battles.
#include "lobby/lobby.h"
#include "battle/matchmaking/lobby_matches.h"
#include "capture/engage/engage_window.h"
#include "cards/page/card_page.h"
#include "coreobjects/number_lists.h"
#include "datacenters/data_center.h"
#include "engine/services/stored_settings.h"
#include "guide/machine/finders.h"
#include "guide/machine/guide_function.h"
#include "guide/machine/guide_machine.h"
#include "guide/machine/text_id.h"
#include "guide/steps/together.h"
#include "guide/window/guide_window.h"
#include "guide/window/selectable_cover.h"
#include "kit/guide_flags.h"
#include "kit/localization.h"
#include "kit/saved_keys.h"
#include "kit/tools/object_query.h"
#include "kit/user_data.h"
#include "lobby/lobby_popups.h"
#include "map/avatar/avatar_page.h"
#include "map/town/town_page.h"
#include "net/client/goods/chest_flags.h"
#include "net/client/goods/chests.h"
#include "progression/campaign/campaign_button.h"
#include "progression/campaign/lock_windows.h"
#include "progression/campaign/stage_list.h"
#include "shop/chests/chest_slots.h"
#include "shop/stalls/shop_page.h"
#include "shop/stalls/stall_kinds.h"
#include "social/people/naming_windows.h"
#include "ui/scroll_rect_animator.h"
#include "ui/widgets/event_listener.h"
#include "ui/windows/message_box.h"
#include "ui/windows/window_manager.h"

namespace Guides {

namespace {

using Direction = UIGesture::DirectionType;

// Cards

enum class DeckSlot
{
    Slot1,
    Slot2,
    Slot3,
    Slot4
};
EnumNames Names(DeckSlot) { return {"Slot1", "Slot2", "Slot3", "Slot4"}; }

GUIDE_STATEMENT(GuideStatementClickDeckSlot, ("_deckSlot"), [](DeckSlot slot) {
    const std::string path = Format("CardPage/DeckSlots/#{0}", static_cast<int>(slot));
    const SceneObject* const object = ObjectQuery::Find(path);
    if (auto* const found =
            FindOrWarn(object ? object->Get<UIDeckSlot>() : nullptr, "GuideStatementClickDeckSlot", path))
        UICardPage::Instance->Deck().OnFocus(*found);
});

// The rarest alien outside the deck, for a CardFinder with the same key.
GUIDE_STATEMENT(GuideStatementPickHighestRarityAlien, ("PathCacheKey"), [](std::string key) {
    const UICard* best = nullptr;
    for (const Ref<UICard>& card : UICardPage::Instance->Cards()) {
        const HeldCard held = card->Held();
        const bool isInDeck = dynamic_cast<const UIDeckSlot*>(card->origin()) != nullptr;
        const bool isAlien = held.cardData().Type() != static_cast<int>(KSGlobalEnum::CARD_TYPE::BUILDING);
        if (held.obtained() && !isInDeck && isAlien &&
            (!best || held.cardData().Rarity() > best->Held().cardData().Rarity()))
            best = card.Get();
    }
    if (FindOrWarn(best, "GuideStatementPickHighestRarityAlien", "a candidate card") && !key.empty())
        KSGameData.SetData(key, best->ID());
});

GUIDE_STATEMENT(GuideStatementUnLockDataBasePerformance, (), [] {
    UICardDeck& deck = UICardPage::Instance->Deck();
    deck.StartTask(deck.UnlockDataBase());
});

Routine WaitForScroll()
{
    co_await Until([] { return !UICardPage::Instance || !UICardPage::Instance->Deck().isScrollAnimating(); });
}

enum class CardStep
{
    Tip,
    Click
};
EnumNames Names(CardStep) { return {"Tip", "Click"}; }

GUIDE_EXECUTION(GuideExecutionCardOperation, ("TipStringID", "CardFinder", "Operation", "GestureDirection"),
                [](TextID tip, CardFinder finder, CardStep operation, Direction direction) -> Routine {
                    const Ref<UICard> card = FindOrWarn(finder.FindCard(), "GuideExecutionCardOperation", "the card");
                    if (!card)
                        co_return;
                    UICardPage::Instance->Deck().Arrange(false); // It may still be on its way to its slot.
                    UICardPage::Instance->Deck().SmoothScrollTo(*card);
                    co_await WaitForScroll();
                    if (operation == CardStep::Tip)
                        co_return co_await UIGuideWindow::Instance->TipObjectUntilClicked(card->Object(), tip);
                    const Ref<UICardSlot> slot = card->origin();
                    co_await UIGuideWindow::Instance->ClickObject(card->Object(), tip, direction);
                    if (slot)
                        UICardPage::Instance->Deck().OnFocus(*slot);
                    co_await WaitForScroll();
                });

GUIDE_EXECUTION(GuideExecutionEngageWeaponOperation,
                ("TipStringID", "WeaponFinder", "Operation", "GestureDirection", "UseSubstitution"),
                [](TextID tip, std::int64_t weapon, CardStep operation, Direction direction,
                   bool useSubstitution) -> Routine {
                    UIEngageCard* const card = FindOrWarn(UIEngageWindow::GetWeaponInEngageUI(weapon),
                                                          "GuideExecutionEngageWeaponOperation", "the weapon");
                    if (!card)
                        co_return;
                    if (operation == CardStep::Tip)
                        co_await UIGuideWindow::Instance->TipObjectUntilClicked(card->Object(), tip);
                    else
                        co_await UIGuideWindow::Instance->ClickObject({.ClickTarget = card->Object(),
                                                                       .TipStringID = tip,
                                                                       .GestureDirection = direction,
                                                                       .UseSubstitution = useSubstitution});
                });

enum class DeckState
{
    Normal,
    Using
};
EnumNames Names(DeckState) { return {"Normal", "Using"}; }

GUIDE_EXECUTION(GuideExecutionDeckOperation, ("WaitState"), [](DeckState state) -> Routine {
    co_await Until(
        [=] { return !UICardPage::Instance || UICardPage::Instance->Deck().IsUsing() == (state == DeckState::Using); });
});

enum class DeckRace
{
    HUMAN,
    DEVIL,
    FUSION
};
EnumNames Names(DeckRace) { return {"HUMAN", "DEVIL", "FUSION"}; }

GUIDE_EXECUTION(GuideExecutionDeckRaceOperation, ("WaitRace"), [](DeckRace race) -> Routine {
    co_await Until([=] {
        if (!UICardPage::Instance)
            return true;
        const UIDeckRaces& races = UICardPage::Instance->Deck().Races();
        return races.ResolveRace(races.selectedRaceAssetID()) == static_cast<int>(race);
    });
});

// Pages and windows

enum class LobbyWindow
{
    None,
    ShowNamingWindow,
    AvatarPage,
    Map,
    Shop
};
EnumNames Names(LobbyWindow) { return {"None", "ShowNamingWindow", "AvatarPage", "Map", "Shop"}; }

GUIDE_EXECUTION(GuideExecutionShowWindow, ("Operation"), [](LobbyWindow what) {
    if (what == LobbyWindow::ShowNamingWindow)
        return ShowNamingWindow();
    constexpr const char* pages[] = {"", "", "Content/AvatarPage", "Content/Town", "Content/SHOP_WINDOW"};
    if (const SceneObject* const page = ObjectQuery::Find(pages[static_cast<int>(what)]))
        UILobby::Instance->GotoPage(*RectTransform::Of(*page));
});

// In a task of its own, which a refused request may end.
GUIDE_EXECUTION(GuideExecutionShowDailyReward, (), []() -> Routine {
    std::vector<Routine> gifts;
    gifts.push_back(LobbyPopups::Show(LobbyPopup::LoginReward));
    return UIGuideWindow::StepAside(RunTogether(std::move(gifts)));
});

GUIDE_STATEMENT(GuideStatementShowPVPLocked, (), ShowPvpLocked);

enum class ShopStall
{
    Resource,
    Stone,
    Chest,
    FreeChest,
    AP,
    Combination,
    Lures
};
EnumNames Names(ShopStall) { return {"Resource", "Stone", "Chest", "FreeChest", "AP", "Combination", "Lures"}; }

GUIDE_STATEMENT(GuideStatementShopScrollToStall, ("_TargetShopType"), [](ShopStall stall) {
    using Type = CoreObjects::EShopType;
    constexpr Type types[] = {Type::Resource, Type::Stone,       Type::Chest, Type::FreeChest,
                              Type::AP,       Type::Combination, Type::Lures};
    UIShop::Instance->Drag2StallType(types[static_cast<int>(stall)]);
});

// The campaign

template <auto Act> void WithCampaign()
{
    if (UICampaign* const campaign =
            FindOrWarn(UIWindowManager::FindWindow<UICampaign>("CAMPAIGN_UI"), "Guide", "CAMPAIGN_UI window"))
        (campaign->*Act)();
}
GUIDE_STATEMENT(GuideStatementPlayCampaignLevelUnlockAnim, (), WithCampaign<&UICampaign::PlayUnlockLevelAnimation>);
GUIDE_STATEMENT(GuideStatementPlayCampaignUFOCollectedAnim, (), WithCampaign<&UICampaign::PlayUfoCollectedAnimation>);

struct GuideStatementShowCampaignBlackMasks : GuideStatement
{
    static void Describe(auto& type) { type.Field("_show", &GuideStatementShowCampaignBlackMasks::Show); }
    Routine Execute() const override
    {
        if (UICampaign* const campaign = FindOrWarn(UIWindowManager::FindWindow<UICampaign>("CAMPAIGN_UI"),
                                                    "GuideStatementShowCampaignBlackMasks", "CAMPAIGN_UI window"))
            campaign->ShowBlackMask(Show);
        return {};
    }
    bool Show = true;
};
GUIDE_CLASS(GuideStatementShowCampaignBlackMasks);

Routine WaitForAnimation(Ref<Animator> animator)
{
    co_await Until([=] { return !animator || !animator->Running() || !animator->Playing(); });
}

// The highlight goes on until the window closes.
GUIDE_STATEMENT(GuideStatementShowCampaignUIRewardButtonAnimation, (), [] {
    if (UICampaign* const campaign =
            FindOrWarn(UIWindowManager::FindWindow<UICampaign>("CAMPAIGN_UI"),
                       "GuideStatementShowCampaignUIRewardButtonAnimation", "CAMPAIGN_UI window"))
        campaign->ShowRewardButtonAnimation();
});

// Plays the button's locking or unlocking, and shows the button as it is then.
Routine ShowCampaignButton(std::string clip, bool unlocked)
{
    const auto found = UITownPage::Instance->Object().GetInChildren<UICampaignLockAnimationHelper>(true);
    const Ref<UICampaignLockAnimationHelper> helper = FindOrWarn(
        found.empty() ? nullptr : found.front(), "ShowCampaignButtonAnimation", "the campaign button's animation");
    if (!helper)
        co_return;
    SetActive(helper, true);
    helper->Object().Get<Animator>()->Play(clip);
    if (unlocked)
        UITownPage::Instance->HideCampaignButton();
    co_await WaitForAnimation(helper->Object().Get<Animator>());
    if (!UITownPage::Instance)
        co_return;
    if (unlocked)
        UITownPage::Instance->SetCampaignButtonUnlocked();
    else
        UITownPage::Instance->SetCampaignButtonLocked();
}
GUIDE_STATEMENT(GuideStatementShowCampaignButtonLockAnimation, (),
                [] { return ShowCampaignButton("CampaignButtonLocked", false); });
GUIDE_STATEMENT(GuideStatementShowCampaignButtonUnlockAnimation, (),
                [] { return ShowCampaignButton("CampaignButtonUnlocked", true); });

// Chests

bool HasTutorialChest(int chest)
{
    const auto given = NumberLists::Values(DataCenter::Account().TutorialRecord());
    return std::ranges::count(given, chest) > 0;
}

Routine AskForChest(int chest)
{
    const auto gift = co_await RequestAnswerOnce(WLClient::TutorialChest, chest);
    if (gift.isError())
        Log::Error(Format("The tutorial's chest {0} was refused: {1}", chest, static_cast<int>(gift.error())));
}

// Has the server give one of the tutorial's chests, which it does once.
GUIDE_EXECUTION(GuideExecutionChestReward,
                ("ChestID", "Delay", "SkipChestWindow", "ShowChestAPEffectWhenSkip", "SetPlayerPrefKey"),
                [](int chest, float delay, bool skipWindow, bool showAP, std::string key) -> Routine {
                    if (HasTutorialChest(chest))
                        co_return;
                    if (skipWindow)
                        KSGameTools::AddSkipChestWindow(chest, showAP);
                    if (!key.empty())
                        KSGameTools::AddSetKeyChest(chest, GuideFlags::SettingOf(key));
                    std::vector<Routine> request;
                    request.push_back(AskForChest(chest));
                    co_await RunTogether(std::move(request));
                    if (HasTutorialChest(chest) && delay > 0)
                        co_await Seconds(delay);
                });

enum class ChestStep
{
    TipAndWaitOpened,
    None
};
EnumNames Names(ChestStep) { return {"TipAndWaitOpened", "None"}; }

GUIDE_EXECUTION(GuideExecutionChestOperation, ("ChestID", "BackgroundAsset", "Operation"),
                [](int chest, Asset<Template> background, ChestStep operation) -> Routine {
                    const Ref<UIChestItem> slot = UIChestV2::Instance ? UIChestV2::Instance->GetChest(chest) : nullptr;
                    if (!slot)
                        co_return;
                    if (background)
                        UIChestV2::Instance->AddBackground(chest, *background);
                    if (operation == ChestStep::None)
                        co_return;
                    const Ref<UIGesture> hand = UIGesture::CreateTouch(slot->Object(), false);
                    co_await slot->WaitOnState(UIChestItem::ELockState::EMPTY);
                    if (hand)
                        hand->Remove();
                });

// Battles

// The emblem of a new arena, which the town page has hidden until now.
GUIDE_EXECUTION(GuideExecutionArenaShow, (), [] {
    StoredSettings::Delete(KSGlobalDefine::SAVEKEY_LASTARENA);
    UITownPage::Instance->PlayArenaEffect();
});

enum class TrainingMethod
{
    Message,
    MatchButton,
    Match2v2Button
};
EnumNames Names(TrainingMethod) { return {"Message", "MatchButton", "Match2v2Button"}; }

// The button's next tap starts the training, and only that one.
void TakeOver(Button& button, const TrainingData& training)
{
    const Ref<Button> taken = button;
    const std::vector<BoundCall> usual = std::exchange(button.OnClick.Bound, {});
    const Ref<Component> owner = button.Object().Add<UIEventListener>();
    button.OnClick.Add(owner, [=] {
        taken->OnClick.Bound = usual;
        Destroy(owner.Get());
        taken->OnClick.Remove(owner);
        LobbyMatches::Match(training);
    });
}

GUIDE_EXECUTION(GuideExecutionTraining, ("tipStringID", "canSkip", "method", "trainingData"),
                [](TextID text, bool canSkip, TrainingMethod method, TrainingData training) -> Routine {
                    const std::string question = WLLocalization::Get(text), yes = WLLocalization::Get(1091080);
                    if (text != 0 && canSkip && method == TrainingMethod::Message) {
                        const std::string no = WLLocalization::Get(1091090);
                        if (co_await UIMessage::Instance->WaitClick2(question, yes, no, false) != UIMessage::BUTTON_1)
                            co_return;
                    } else if (text != 0) {
                        co_await UIMessage::Instance->WaitClick(question, yes, false);
                    }
                    if (method == TrainingMethod::Message)
                        co_return LobbyMatches::Exersise(training);
                    const SceneObject* const object =
                        ObjectQuery::Find(method == TrainingMethod::MatchButton ? "Town/Battle" : "Town/Battle2v2");
                    if (Button* const button = FindOrWarn(object ? object->Get<Button>() : nullptr,
                                                          "GuideExecutionTraining", "the match button"))
                        TakeOver(*button, training);
                });

// Covers and scrolling

GUIDE_EXECUTION(GuideExecutionAssignCover, ("Finder", "CoverAsset", "Animation"),
                [](ObjectFinder finder, Asset<Template> cover, bool animate) -> Routine {
                    const Ref<SceneObject> object = finder.Need();
                    if (!object || !cover)
                        co_return;
                    UIGuideMachine::Instance->Allow("Use of " + finder.Path(), false, [object](bool allow) {
                        if (allow && object)
                            UIGuideSelectableCover::RemoveAtOnce(*object);
                    });
                    Routine assignment = UIGuideSelectableCover::AssignCover(object, cover, animate);
                    if (animate)
                        assignment = UIGuideWindow::Instance->Present(object, std::move(assignment));
                    co_await std::move(assignment);
                });

GUIDE_EXECUTION(GuideExecutionRemoveCover, ("Finder", "Animation"), [](ObjectFinder finder, bool animate) -> Routine {
    const Ref<SceneObject> object = finder.FindGameObject();
    if (!object)
        co_return;
    Routine removal = UIGuideSelectableCover::RemoveCover(object, animate);
    co_await UIGuideWindow::Instance->Present(object, std::move(removal));
    UIGuideMachine::Instance->PutBack("Use of " + finder.Path());
});

// Scrolls the list around an object just as far as it takes to show all of it.
GUIDE_EXECUTION(GuideExecutionScrollRectAnimator,
                ("RootTargetFinder", "ScrollToTargetFinder", "ViewportPadding", "SmoothTime"),
                [](ObjectFinder root, ObjectFinder goal, Vec2 padding, float smoothTime) -> Routine {
                    const SceneObject* const object = root.FindGameObject();
                    const SceneObject* const target = goal.FindGameObject();
                    if (!object)
                        co_return;
                    const Ref<ScrollRectAnimator> scroller = FindOrWarn(object->GetInParents<ScrollRectAnimator>(),
                                                                        "GuideExecutionScrollRectAnimator", "a list");
                    if (!scroller || !FindOrWarn(target, "GuideExecutionScrollRectAnimator", goal.Path()))
                        co_return;
                    scroller->AnimateVerticalToPreferred(*RectTransform::Of(*target), padding, smoothTime);
                    co_await Until([=] { return !scroller || !scroller->isAnimating(); });
                });

} // namespace

} // namespace Guides

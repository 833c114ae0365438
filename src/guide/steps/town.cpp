// Statements and executions about the town page: its chests and battles.
#include "battle/matchmaking/lobby_matches.h"
#include "coreobjects/number_lists.h"
#include "datacenters/data_center.h"
#include "engine/core/assets/templates.h"
#include "engine/services/stored_settings.h"
#include "guide/machine/finders.h"
#include "guide/machine/guide_function.h"
#include "guide/machine/text_id.h"
#include "guide/steps/together.h"
#include "guide/window/gesture.h"
#include "kit/guide_flags.h"
#include "kit/localization.h"
#include "kit/saved_keys.h"
#include "kit/tools/object_query.h"
#include "lobby/lobby_work.h"
#include "map/town/town_page.h"
#include "net/client/goods/chest_flags.h"
#include "net/client/goods/chests.h"
#include "shop/chests/chest_slots.h"
#include "ui/widgets/event_listener.h"
#include "ui/windows/message_box.h"

namespace Guides {

namespace {

// Asks the account's own record, so the answer changes as soon as that record does.
// GuideExecutionChestReward uses it both before and after its request.
bool HasTutorialChest(int chest)
{
    const auto given = NumberLists::Values(DataCenter::Account().TutorialRecord());
    return std::ranges::count(given, chest) > 0;
}

// Requests the chest once and only logs a refusal. The caller learns the outcome from
// HasTutorialChest, not from here.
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
                    // A chest that is already in the record is not requested again, and the delay
                    // is skipped as well.
                    if (HasTutorialChest(chest))
                        co_return;
                    // This and the key below are set up before the request goes out, so that they
                    // are in place when the chest arrives.
                    if (skipWindow)
                        KSGameTools::AddSkipChestWindow(chest, showAP);
                    if (!key.empty())
                        KSGameTools::AddSetKeyChest(chest, GuideFlags::SettingOf(key));
                    std::vector<Routine> request;
                    request.push_back(AskForChest(chest));
                    // The request runs as a task of its own, which RunTogether stops if this
                    // execution ends early.
                    co_await RunTogether(std::move(request));
                    // Looks at the record again, because the request may have been refused. The
                    // guide then goes on without the delay.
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
                    // Without the chest page or a slot for this chest there is nothing to point
                    // at, and the execution ends at once.
                    const Ref<UIChestItem> slot = UIChestV2::Instance ? UIChestV2::Instance->GetChest(chest) : nullptr;
                    if (!slot)
                        co_return;
                    // Comes before the test of the operation, so None still gets its background.
                    if (background)
                        UIChestV2::Instance->AddBackground(chest, *background);
                    if (operation == ChestStep::None)
                        co_return;
                    const Ref<UIGesture> hand = UIGesture::CreateTouch(slot->Object(), false);
                    // Waits until the slot is empty, not merely until it is tapped. The hand stays
                    // there for that whole time.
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
    // Takes the usual calls off the button and keeps them, so that the next tap does not run them
    // as well.
    const std::vector<BoundCall> usual = std::exchange(button.OnClick.Bound, {});
    // This component serves as the owner of the added call, by which it can be taken off again.
    const Ref<Component> owner = button.Object().Add<UIEventListener>();
    // The tap first gives the button its usual calls back and removes this one, and only then
    // starts the training. A button with two usual calls has none of them during the wait and both
    // again afterwards.
    button.OnClick.Add(owner, [=] {
        taken->OnClick.Bound = usual;
        Destroy(owner.Get());
        taken->OnClick.Remove(owner);
        LobbyMatches::Match(training);
    });
}

// Asks the player if there is a text, then starts the training directly or hands it to a button of
// the town page. A text of 0 means no question.
GUIDE_EXECUTION(GuideExecutionTraining, ("tipStringID", "canSkip", "method", "trainingData"),
                [](TextID text, bool canSkip, TrainingMethod method, TrainingData training) -> Routine {
                    const std::string question = WLLocalization::Get(text), yes = WLLocalization::Get(1091080);
                    // The player can refuse only if all three conditions hold. With canSkip but
                    // one of the button methods, the message offers just the yes.
                    if (text != 0 && canSkip && method == TrainingMethod::Message) {
                        const std::string no = WLLocalization::Get(1091090);
                        // Any answer but the first button ends the execution without a training.
                        if (co_await UIMessage::Instance->WaitClick2(question, yes, no, false) != UIMessage::BUTTON_1)
                            co_return;
                    } else if (text != 0) {
                        co_await UIMessage::Instance->WaitClick(question, yes, false);
                    }
                    // Message starts the training right here, and the button methods go on below.
                    if (method == TrainingMethod::Message)
                        co_return LobbyMatches::Exersise(training);
                    const SceneObject* const object =
                        ObjectQuery::Find(method == TrainingMethod::MatchButton ? "Town/Battle" : "Town/Battle2v2");
                    // If the button is not found, no training is prepared and the execution ends.
                    if (Button* const button = FindOrWarn(object ? object->Get<Button>() : nullptr,
                                                          "GuideExecutionTraining", "the match button"))
                        TakeOver(*button, training);
                });

} // namespace

} // namespace Guides

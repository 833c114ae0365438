#include "progression/paid_reset.h"

#include "app/tools/number_text.h"
#include "base/format.h"
#include "coreobjects/global_string.h"
#include "datacenters/data_center.h"
#include "kit/localization.h"
#include "lobby/lobby.h"
#include "lobby/lobby_links.h"
#include "ui/windows/message_box.h"
#include "ui/windows/window_manager.h"

static RoutineOf<bool> AskOrCancel(std::string question, std::string yes)
{
    const std::string no = WLLocalization::Get(KSGlobalString::CANCEL);
    co_return co_await UIMessage::Instance->WaitClick2(question, yes, no, false) == UIMessage::BUTTON_1;
}

RoutineOf<bool> AskPaidReset(int questionID, std::int64_t stones)
{
    if (UILobby::Instance->IsWorking()) // What is under way may change the price.
        co_return false;
    const std::string question = Format(WLLocalization::Get(questionID), KSGameTools::NumberText(stones));
    const std::string yes = WLLocalization::Get(KSGlobalString::CONFIRM);
    if (!co_await AskOrCancel(question, yes))
        co_return false;
    if (DataCenter::Account().Diamond() >= stones)
        co_return true;
    co_await OfferStones(stones);
    co_return false;
}

Routine OfferStones(std::int64_t price)
{
    constexpr int NotEnoughStonesText = 1001311, StonesText = 1091130;
    const std::string news = WLLocalization::Get(NotEnoughStonesText);
    const std::string missing = "+ " + Format(WLLocalization::Get(StonesText),
                                              KSGameTools::NumberText(price - DataCenter::Account().Diamond()));
    if (!co_await AskOrCancel(news, missing))
        co_return;
    UIWindowManager::PopAllWindows();
    LobbyLinks::OpenStall(CoreObjects::EResourcesType::Stone);
}

void ShowResetDoneHint()
{
    constexpr int ResetDoneText = 1000621;
    UIMessage::Instance->PopHint(WLLocalization::Get(ResetDoneText), 2, UIMessage::News);
}

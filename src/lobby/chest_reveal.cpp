#include "lobby/chest_reveal.h"

#include "base/format.h"
#include "base/log.h"
#include "lobby/lobby.h"
#include "lobby/lobby_links.h"
#include "net/client/goods/chest_flags.h"
#include "net/client/session.h"

namespace ChestReveal {

namespace {

struct WaitingReveals
{
    std::vector<std::weak_ptr<const WLClient::SOpenChestResult>> List; // The oldest first.
};

// Without those that were shown, or dropped with their task.
auto& List()
{
    auto& list = WLClient::Session::Current().Get<WaitingReveals>().List;
    std::erase_if(list, [](const auto& waiting) { return waiting.expired(); });
    return list;
}

Routine CoShowAP(int actionPoints)
{
    if (actionPoints > 0)
        UILobby::Instance->UserPanel()->PlaySupply();
    co_await NextFrame();
}

Routine Do_ShowOpenChestWindow(Waiting result, Source source)
{
    co_await Show(result, source);
    co_await CoShowAP(result->AP);
    co_await LobbyLinks::ShowAccountUpgradeUI(2);
}

} // namespace

Waiting Enqueue(const WLClient::SOpenChestResult& result)
{
    auto waiting = std::make_shared<const WLClient::SOpenChestResult>(result);
    List().push_back(waiting);
    return waiting;
}

std::vector<Waiting> WaitingAfter(const WLClient::SOpenChestResult& result)
{
    std::vector<Waiting> later;
    for (const auto& waiting : List())
        later.push_back(waiting.lock());
    later.erase(later.begin(), std::next(std::ranges::find(later, &result, &Waiting::get)));
    return later;
}

Routine Show(Waiting result, Source source)
{
    const auto load = UIWindowManager::LoadWindowAsync("OPEN_CHEST_WINDOW");
    co_await KESTOVA::Threadings::Async::WaitForCompletion(load);
    const Ref<UIGenericWindow> window = load->result();
    co_await WaitWhileDisplayed(window);
    if (!window)
        co_return;
    window->Show();
    dynamic_cast<IChestRevealWindow&>(*window).Assign(*result, source);
    co_await WaitWhileDisplayed(window);
}

void ShowOpenChestWindow(const WLClient::SOpenChestResult& result, Source source)
{
    const bool showAP = KSGameTools::GetShowChestAPEffect(result.ChestID);
    if (!KSGameTools::RemoveSkipChestWindow(result.ChestID))
        return UILobby::Instance->PostWork(Do_ShowOpenChestWindow(Enqueue(result), source));
    if (showAP)
        UILobby::Instance->PostWork(CoShowAP(result.AP));
    Log::Info(Format("[CHEST_WINDOW] Skip chest window, ID: {0}", result.ChestID));
}

bool IsPending() { return !List().empty(); }

Routine WaitForEnd()
{
    co_await Until([] { return !IsPending(); });
}

void ListenIn(UILobby& lobby)
{
    using namespace WLClient;
    OnOpenChest().Add(lobby, [](const SOpenChestResult& result, const OpenChestInfo& why) {
        using enum EOpenChestType;
        const bool isTask = why.OpenChestType == MissionReceive || why.OpenChestType == Achievement;
        if (why.OpenChestType != MissionResolve && why.OpenChestType != SupplyReceive)
            ShowOpenChestWindow(result, isTask ? Source::Task : Source::Chest);
    });
}

} // namespace ChestReveal

#include "lobby/chest_reveal.h"

#include "base/format.h"
#include "base/log.h"
#include "lobby/lobby.h"
#include "lobby/lobby_popups.h"
#include "net/client/goods/chest_flags.h"
#include "net/client/session.h"

namespace ChestReveal {

namespace {

// Each queued reveal holds a copy of the token, so that a dropped or stopped one is no longer counted.
struct PendingReveals
{
    std::shared_ptr<const int> Token = std::make_shared<int>();
};

const std::shared_ptr<const int>& PendingToken() { return WLClient::Session::Current().Get<PendingReveals>().Token; }

Routine CoShowAP(int actionPoints)
{
    if (actionPoints > 0)
        UILobby::Instance->UserPanel()->PlaySupply();
    co_await NextFrame();
}

Routine Do_ShowOpenChestWindow(WLClient::SOpenChestResult result, [[maybe_unused]] std::shared_ptr<const int> token)
{
    co_await Show(result);
    co_await CoShowAP(result.AP);
    co_await LobbyPopups::Show(LobbyPopup::LevelUp);
    UILobby::Instance->RefreshUserInfo(false);
}

} // namespace

Routine Show(WLClient::SOpenChestResult result, bool isLastOfBattle)
{
    const auto load = UIWindowManager::LoadWindowAsync("OPEN_CHEST_WINDOW");
    co_await KESTOVA::Threadings::Async::WaitForCompletion(load);
    const Ref<UIGenericWindow> window = load->result();
    co_await WaitWhileDisplayed(window);
    if (!window)
        co_return;
    window->Show();
    dynamic_cast<IChestRevealWindow&>(*window).Assign(result, isLastOfBattle);
    co_await WaitWhileDisplayed(window);
}

void ShowOpenChestWindow(const WLClient::SOpenChestResult& result)
{
    const bool showAP = KSGameTools::GetShowChestAPEffect(result.ChestID);
    if (!KSGameTools::RemoveSkipChestWindow(result.ChestID))
        return UILobby::Instance->PostWork(Do_ShowOpenChestWindow(result, PendingToken()));
    if (showAP)
        UILobby::Instance->PostWork(CoShowAP(result.AP));
    Log::Info(Format("[CHEST_WINDOW] Skip chest window, ID: {0}", result.ChestID));
}

bool IsPending() { return PendingToken().use_count() > 1; }

Routine WaitForEnd()
{
    co_await Until([] { return !IsPending(); });
}

void ListenIn(UILobby& lobby)
{
    using namespace WLClient;
    OnOpenChest().Add(lobby, [](const SOpenChestResult& result, const OpenChestInfo& why) {
        if (why.OpenChestType != EOpenChestType::MissionResolve && why.OpenChestType != EOpenChestType::SupplyReceive)
            ShowOpenChestWindow(result);
    });
}

} // namespace ChestReveal

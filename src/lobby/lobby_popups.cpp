#include "lobby/lobby_popups.h"

#include "lobby/chest_reveal.h"
#include "net/client/login.h"
#include "net/client/session.h"
#include "ui/scene_guide.h"

#include <map>

namespace LobbyPopups {

namespace {

std::map<LobbyPopup, std::vector<Step>>& Steps()
{
    static std::map<LobbyPopup, std::vector<Step>> steps;
    return steps;
}

struct PopupRun
{
    LobbyPopup Place{};
    bool SkipsPromotions = false;
};

// Owned by the routine, so it expires however the routine ends.
std::weak_ptr<PopupRun>& CurrentRun() { return WLClient::Session::Current().Get<std::weak_ptr<PopupRun>>(); }

} // namespace

bool Add(LobbyPopup place, Step step)
{
    Steps()[place].push_back(step);
    return true;
}

Routine Show(LobbyPopup place)
{
    if (const auto steps = Steps().find(place); steps != Steps().end())
        for (const Step step : steps->second)
            co_await step();
}

Routine ShowAll()
{
    const auto run = std::make_shared<PopupRun>();
    CurrentRun() = run;
    for (const auto& steps : Steps()) {
        if (run->SkipsPromotions && steps.first >= LobbyPopup::Promotions)
            break;
        co_await ChestReveal::WaitForEnd(); // Waits for the reveal of the previous step's grant.
        run->Place = steps.first;
        co_await Show(steps.first);
    }
}

bool IsRunning(LobbyPopup last)
{
    const auto run = CurrentRun().lock();
    return run && run->Place <= last;
}

bool IsBeingTaught() { return WLClient::IsInTutorial() || UIGuide::IsLeading(); }

void SkipPromotions()
{
    if (const auto run = CurrentRun().lock())
        run->SkipsPromotions = true;
}

} // namespace LobbyPopups

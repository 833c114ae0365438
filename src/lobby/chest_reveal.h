// Opens the chest reveal, the window that shows rewards (shop/rewards/chest_reveal_window.h).
//
// The lobby shows every reward that arrives while it is loaded, except those of a resolved mission and of a supply
// point. Their result windows, and those of battles, take them from WLClient::OnOpenChest() and call Show().
#pragma once

#include "engine/core/routine.h"
#include "net/client/goods/open_chest.h"

class UILobby;

namespace ChestReveal {

// A reward that has arrived and waits for its reveal, for as long as someone holds it.
using Waiting = std::shared_ptr<const WLClient::SOpenChestResult>;
Waiting Enqueue(const WLClient::SOpenChestResult& result);
// Those that have arrived after this one. The player's records already include them.
std::vector<Waiting> WaitingAfter(const WLClient::SOpenChestResult& result);

// A chest's contents come out one by one, each on a tap. What a task or a battle pays is shown all at once.
enum class Source
{
    Chest,
    Task,
    Battle // Sends OPEN_CHEST_RESULT_CONFIRMED once everything is shown.
};

// Works in any module. Waits for an earlier reveal, and completes when the player has closed this one.
Routine Show(Waiting result, Source source);

// Queues the reveal in the lobby's slot, with the level-up that may follow it.
void ShowOpenChestWindow(const WLClient::SOpenChestResult& result, Source source = Source::Chest);

// Whether the lobby has a reveal queued or running. A reward arrives before the answer to its request, so this is
// already true when the answer arrives. Don't wait for its end inside the slot, which the reveal needs.
bool IsPending();
Routine WaitForEnd();

void ListenIn(UILobby& lobby);

} // namespace ChestReveal

struct IChestRevealWindow // OPEN_CHEST_WINDOW
{
    virtual ~IChestRevealWindow() = default;
    // Called once the window is shown. The result is one that was enqueued.
    virtual void Assign(const WLClient::SOpenChestResult& result, ChestReveal::Source source) = 0;
};

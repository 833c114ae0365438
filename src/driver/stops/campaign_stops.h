// Steps through the campaign for the driver's stops and for tests.
#pragma once

class Driver;

namespace CampaignStops {

// From the campaign window into the deck window of a stage, counted from 1.
void OpenStage(Driver& game, int stage);

// From the deck window through a battle on auto, its result and its chests, until the lobby is back. True for a win.
bool FightOnAuto(Driver& game);

// After a stage: closes what the lobby shows first, such as a level-up, until the campaign window is back.
void WaitForReturn(Driver& game);

} // namespace CampaignStops

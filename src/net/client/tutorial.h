// Tutorial progress and the state of the rate-game prompt.
#pragma once

#include "engine/core/event.h"
#include "net/client/request.h"
#include "net/protocol/messages/tutorial.h"

namespace WLClient {

// Steps: the value is the step reached. SpecialSteps: all the special steps done, one bit each. Any other type fails,
// as do special steps while there is no account.
NetAsyncOperation TutorialStepsSync(CoreObjects::ETutorialStepsType eType, std::int32_t OptionalTutorialSteps);

// Raised before a report to the server: with the step reached, or the special steps that change, if any do.
Event<CoreObjects::ETutorialStepsType, std::int32_t>& OnTutorialStep();

// The text is the new value of Account::RateGame.
inline NetAsyncOperation SetRateGameSync(std::string RateGameData)
{
    return Ask(NetSetRateGame{std::move(RateGameData)});
}

} // namespace WLClient

#include "net/client/tutorial.h"

#include "base/log.h"
#include "net/client/login.h"

using CoreObjects::ETutorialStepsType;

namespace WLClient {

namespace {

struct TutorialState
{
    Event<ETutorialStepsType, std::int32_t> OnStep;
};

} // namespace

Event<ETutorialStepsType, std::int32_t>& OnTutorialStep() { return Session::Current().Get<TutorialState>().OnStep; }

NetAsyncOperation TutorialStepsSync(ETutorialStepsType eType, std::int32_t OptionalTutorialSteps)
{
    if (eType == ETutorialStepsType::Steps) {
        OnTutorialStep()(eType, OptionalTutorialSteps);
        return Ask(NetSetTutorialSteps{.eType = eType, .TutorialSteps = OptionalTutorialSteps});
    }
    if (eType != ETutorialStepsType::SpecialSteps) {
        Log::Error("TutorialStepsSync eType error");
        return Refuse<NetSetTutorialSteps>();
    }
    const CoreObjects::Account* const account = Account();
    if (!account)
        return Refuse<NetSetTutorialSteps>();
    if (const std::int32_t changed = OptionalTutorialSteps ^ account->Tutorial_SpecialSteps(); changed > 0)
        OnTutorialStep()(eType, changed);
    return Ask(NetSetTutorialSteps{.eType = eType, .TutorialSpecialSteps = OptionalTutorialSteps});
}

} // namespace WLClient

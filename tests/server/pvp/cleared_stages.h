// Campaign progress for tests of what it unlocks.
#pragma once

#include "base/format.h"
#include "datacenters/campaign.h"

// The first `count` stages, with three stars each.
inline void SetClearedStages(CoreObjects::Account& account, int count)
{
    const std::vector<CoreObjects::Mission*> stages = KSGameTools::CampaignStages();
    std::string entries;
    for (int i = 0; i < count; ++i)
        entries += Format("{0}\"{1}\":[3]", i > 0 ? "," : "", stages.at(i)->SerialNumber());
    account.MissionRecord("{" + entries + "}");
}

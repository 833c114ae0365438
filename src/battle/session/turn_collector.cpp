/*
 * Subscribes to the battle link's single and batched turns on construction, and appends both to
 * one list in order of arrival.
 */
#include "battle/session/turn_collector.h"

#include "net/client/matches/battle_link.h"

TurnCollector::TurnCollector()
{
    WLClient::Battle().OnReceiveAction.Add(*this, [this](const KSLSActionList& turn) { Turns.push_back(turn); });
    WLClient::Battle().OnReceiveMultiAction.Add(*this, [this](const KSMultiLSActionList& turns) {
        Turns.insert(Turns.end(), turns.MultiActionList.begin(), turns.MultiActionList.end());
    });
}

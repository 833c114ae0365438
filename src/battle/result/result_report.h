// Reports the result of a mission or a PVP page battle to the server, and collects the chests that it grants.
#pragma once

#include "battle/session/battle_session.h"
#include "kit/client_errors.h"
#include "lobby/chest_reveal.h"
#include "net/client/goods/open_chest.h"

class BattleSimulation;

// A campaign stage's stars, from 1 to 3, by the starting units that have survived. Summoned ones don't count.
int StarsOf(const BattleSimulation& battle, int side);

class ResultReport final : public EngineObject
{
public:
    ResultReport(const BattleSession& session, bool hasWon, int stars);

    bool HasWon() const { return m_HasWon; }
    int Stars() const { return m_Stars; }
    bool IsCampaign() const;
    // What a won mission brings; the empty id: nothing.
    const CoreID& FirstClearChest() const { return m_FirstClearChest; }
    const CoreID& BattleChest() const { return m_BattleChest; }

    // Retries until the server has the result, or refuses it. Only for kinds of battle that report to the lobby server.
    Routine Send();
    bool IsAnswered() const { return m_IsAnswered; }
    bool IsAccepted() const { return m_IsAccepted; }
    ClientErrors Request() const;
    int TrophyChange() const { return m_TrophyChange; }

    // Waits a few seconds at most for the chests that haven't arrived yet.
    Routine RevealChests();

private:
    bool IsMission() const;
    std::size_t ChestsExpected() const;
    void OnChest(const WLClient::SOpenChestResult& chest, const WLClient::OpenChestInfo& why);
    void LogResult() const;

    const BattleSession m_Session;
    const bool m_HasWon;
    const int m_Stars;
    CoreID m_FirstClearChest, m_BattleChest;
    std::vector<ChestReveal::Waiting> m_Chests;
    bool m_IsAnswered = false, m_IsAccepted = false;
    int m_TrophyChange = 0;
};

// Reports a mission or a battle of the PVP page as left, in place of its result. Giving up doesn't use it: that is
// reported as a defeat.
Routine TryOnYouExit(BattleSession session);

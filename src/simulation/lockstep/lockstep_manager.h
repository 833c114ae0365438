// The lockstep turns of one battle: collects this client's action words, keeps the confirmed turns, and runs the words
// of the next one when its frame has come.
#pragma once

#include "net/protocol/turn_lists.h"

#include <functional>

class KSLSManager
{
public:
    enum class Mode
    {
        Single = 0,  // The client confirms its own words, which run two turns later.
        Multiple = 1 // The server confirms them; also for spectators and replays.
    };

    using Run = std::function<void(KSLSAction)>;
    using Send = std::function<void(const KSLSActionList&)>;

    // `send` takes the masked words for the server.
    KSLSManager(Mode mode, Run run, Send send = {});

    // On every eighth frame. False when the next turn isn't confirmed yet.
    bool LockStepTurn();
    // On the other frames.
    void SendAction();

    void AddAction(KSLSAction action);
    // Drops the words that aren't sent yet, except those that end the match.
    void ClearUserAction();

    void RecvAction(const KSLSActionList& turn);
    void RecvMultiAction(const KSMultiLSActionList& turns);

    int SLSTurn() const { return static_cast<int>(m_Confirmed.size()) - 1; } // the last confirmed turn
    int CLSTurn() const { return m_CLSTurn; }                                // the last one processed
    int PendingCount() const { return SLSTurn() - CLSTurn(); }
    const std::vector<KSLSActionList>& ConfirmedActions() const { return m_Confirmed; }

    // False: no word waits for a turn, and no turn waits for its confirmation.
    bool SyncActions = true;
    // True: nothing is sent, as for spectators and replays.
    bool BlockEvents = false;

private:
    void RunTurn(int turn);

    Mode m_Mode;
    Run m_Run;
    Send m_Send;
    KSLSActionList m_ToSend;
    std::vector<KSLSActionList> m_Confirmed;
    int m_CLSTurn = -1;
    int m_LSIndex = 0; // words sent so far
};

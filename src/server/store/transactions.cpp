/*
 * Runs work as one atomic step: record changes gather in the journal while state goes straight to
 * the database, then both are committed, or both undone. The listener and the after-commit actions
 * run only once the commit has succeeded.
 */
#include "server/store/transactions.h"

#include "base/format.h"
#include "base/log.h"
#include "server/store/database.h"

#include <utility>

void ServerTransactions::Run(const Action& work)
{
    // An exception from here reaches the outer Run, which rolls everything back unless the outer
    // work catches it.
    if (m_IsOpen)
        return work();
    Flush(); // A rollback must not undo earlier changes.
    CommitOrRollBack(work);
}

void ServerTransactions::AfterCommit(Action action)
{
    Run([&] { m_AfterCommit.push_back(std::move(action)); });
}

void ServerTransactions::Flush()
{
    try {
        if (!m_IsOpen)
            CommitOrRollBack([] {});
    } catch (const std::exception& error) {
        Log::Error(Format("Changes can't be stored and were rolled back: {0}", error.what()));
    }
}

void ServerTransactions::CommitOrRollBack(const Action& work)
{
    const RecordScope scope(m_Records);
    std::vector<ServerRecords::Change> changes;
    m_IsOpen = true;
    try {
        work();
        changes = m_Records.WriteJournal();
        m_Database.Commit();
    } catch (...) {
        m_IsOpen = false;
        m_AfterCommit.clear();
        m_Database.Rollback();
        // The latest action runs first, while the records still have their new values.
        for (; !m_OnRollback.empty(); m_OnRollback.pop_back())
            m_OnRollback.back()();
        m_Records.UndoJournal();
        throw;
    }
    m_IsOpen = false;
    m_OnRollback.clear();
    m_Records.KeepJournal();
    for (const ServerRecords::Change& change : changes)
        m_OnCommitted(change);
    // The transaction is closed and the list emptied, so an action may open one of its own.
    for (const Action& action : std::exchange(m_AfterCommit, {})) {
        try {
            action();
        } catch (const std::exception& error) { // It must not look like a failed transaction.
            Log::Error(Format("An action after a commit has failed: {0}", error.what()));
        }
    }
}

// Makes changes of records and state atomic, in the database and in memory. Every request is served in one transaction,
// so most code never sees this class. Work that no request has caused opens its own:
//
//   server.Transactions.Run([&] { Settle(match); });
#pragma once

#include "server/store/server_records.h"

#include <functional>

class ServerTransactions
{
public:
    using Action = std::function<void()>;
    using ChangeListener = std::function<void(const ServerRecords::Change&)>;

    ServerTransactions(Database& database, ServerRecords& records, ChangeListener onCommitted)
        : m_Database(database), m_Records(records), m_OnCommitted(std::move(onCommitted))
    {
    }

    // Commits what the work changes. When it throws or the commit fails, rolls back and rethrows. A nested call joins
    // the outer transaction.
    void Run(const Action& work);

    // For side effects outside records and state, which can't be rolled back. Without an open transaction it runs
    // immediately.
    void AfterCommit(Action action);
    void OnRollback(Action action) { m_OnRollback.push_back(std::move(action)); }

    // Commits changes that were made outside any transaction. A failure is logged and rolls them back.
    void Flush();

private:
    void CommitOrRollBack(const Action& work);

    Database& m_Database;
    ServerRecords& m_Records;
    ChangeListener m_OnCommitted;
    bool m_IsOpen = false;
    std::vector<Action> m_AfterCommit, m_OnRollback;
};

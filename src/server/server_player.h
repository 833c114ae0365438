// One player: the account with all records that it names, what its client knows of them, and the file that keeps them.
#pragma once

#include "base/files.h"
#include "coreobjects/multi_core_object_sync.h"
#include "coreobjects/records/account.h"

#include <string>
#include <unordered_map>
#include <vector>

class GameServer;
class ServerClient;

class ServerPlayer
{
public:
    ServerPlayer(GameServer& server, CoreObjects::Account& account, Files::Path file);

    GameServer& Server;
    CoreObjects::Account& Account;  // Whoever changes it needs nothing else: the client and the file follow.
    ServerClient* Client = nullptr; // None: not logged in.

    std::int64_t ID() const { return Account.SerialNumber(); }

    // Adds what has changed since the last call: records that are new as a whole, then only their fields.
    void AddUpdates(MultiCoreObjectSync& updates);
    // The client has lost all that it knew.
    void ForgetUpdates() { m_Told.clear(); }

    // Writes the file when something has changed.
    void Save();

private:
    // The account first, then the others, each once.
    std::vector<const CoreObject*> Records() const;

    std::unordered_map<CoreID, std::vector<std::string>> m_Told; // The bytes of each field.
    Files::Path m_File;
    std::string m_Saved;
};

// The server's own store: the tables, and the records of all players.
#pragma once

#include "coreobjects/core_object_manager.h"

#include <algorithm>
#include <stdexcept>

class ServerRecords : public CoreObjectManager
{
public:
    explicit ServerRecords(std::string_view dataSheet)
    {
        if (!loadBinary(dataSheet))
            throw std::runtime_error("the server needs the game's tables");
    }

    // A new record of a player's, with the defaults.
    template <class Record> Record& Make() { return *getCoreObject<Record>(Record::Category, --m_LastSerial); }

    // New records don't get this serial any more.
    void Reserve(std::int64_t serial) { m_LastSerial = std::min(m_LastSerial, serial); }

private:
    std::int64_t m_LastSerial = 0; // Those of players count downwards.
};

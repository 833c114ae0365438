// Tables for the data centers, a signed-in player, and the other inputs that the app supplies.
#pragma once

#include "base/dates.h"
#include "base/log.h"
#include "datacenters/data_center.h"
#include "tests/coreobjects/tables.h"

inline std::int64_t Utc(std::string_view date) { return Dates::ParseUtc(date).value(); }

class Game : public Tables
{
protected:
    Game() : Tables(CoreObjectManager::Instance())
    {
        DataCenter::Outside.Account = [this] { return m_Account; };
        DataCenter::Outside.UtcSeconds = [this] { return m_Now; };
        DataCenter::Outside.Text = [](std::int64_t id) { return "<" + std::to_string(id) + ">"; };
    }

    ~Game() override
    {
        m_Store.unload();
        DataCenter::Outside = {};
    }

    // Needs the table Account, which may be empty.
    CoreObjects::Account& SignIn()
    {
        m_Account = m_Store.getCoreObject<CoreObjects::Account>("Account", -7);
        return *m_Account;
    }

    // A record of the player's, such as a stack of items.
    template <class Entity> Entity& Own(std::int64_t serial, std::int64_t row, int count = 1)
    {
        Entity& entity = Get<Entity>(serial);
        entity.Template(row);
        entity.setAttribute("Count", count);
        return entity;
    }

    // The errors and warnings since the last call, a line each.
    std::string TakeLog() { return std::exchange(m_Log, {}); }

    std::string m_Log;
    Log::Listening m_Listening{[this](Log::Level level, std::string_view line) {
        if (level != Log::Level::Info)
            m_Log += std::string(line) + "\n";
    }};
    CoreObjects::Account* m_Account = nullptr;
    std::int64_t m_Now = 1'800'000'000;
};

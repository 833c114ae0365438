// Tables for the data centers, a signed-in player, and what else the application tells them.
#pragma once

#include "datacenters/data_center.h"
#include "tests/coreobjects/tables.h"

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

    CoreObjects::Account* m_Account = nullptr;
    std::int64_t m_Now = 1'800'000'000;
};

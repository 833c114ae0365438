// The game's own tables, as they are packed, compiled for battles.
#pragma once

#include "base/files.h"
#include "datacenters/data_center.h"
#include "simulation/lockstep/battle_scenario.h"

#include <gtest/gtest.h>

class GameTables : public testing::Test
{
protected:
    GameTables()
    {
        EXPECT_TRUE(m_Store.loadBinary(Files::Read(PACKED_DATA_SHEET).value()));
        m_Tables.emplace(CoreObjects::GameConfig::InForce(0));
    }

    // BATTLES=5000 makes a soak test of it.
    static int Battles(int usual) { return std::getenv("BATTLES") ? std::atoi(std::getenv("BATTLES")) : usual; }

    CoreObjectManager m_Store;
    const RecordScope m_Scope{m_Store};
    std::optional<BattleTables> m_Tables;
};

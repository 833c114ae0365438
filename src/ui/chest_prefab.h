// Marks the root of a chest model, so that an existing instance can be reused.
#pragma once

#include "engine/core/component.h"

class ChestPrefab : public Component
{
public:
    static void Describe(auto& type) { type.Field("ChestType", &ChestPrefab::m_ChestType); }

    int ChestType() const { return m_ChestType; } // The Type of the ChestConfig that it shows.
    void ChestType(int type) { m_ChestType = type; }

private:
    int m_ChestType = 0;
};

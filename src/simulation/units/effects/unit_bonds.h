// A unit's bonds to others: the vehicle that it rides, its passengers, its links, and the units that it has summoned.
#pragma once

#include "simulation/state_hash.h"

#include <array>
#include <optional>
#include <vector>

class KSWardlineAI;

class UnitBonds
{
public:
    static constexpr int SummonPoints = 3;

    explicit UnitBonds(KSWardlineAI& unit) : m_Unit(unit) {}

    KSWardlineAI* Vehicle() const { return m_Vehicle; }
    int MountPoint() const { return m_MountPoint; } // of the vehicle
    const std::vector<KSWardlineAI*>& Passengers() const { return m_Passengers; }
    void Board(KSWardlineAI& vehicle, int mountPoint);
    void UnloadPassenger(FVector3 position);

    // The unit that takes this unit's damage, and whose shields its fusion bar shows.
    KSWardlineAI* Substitute() const { return m_Substitute; }
    void SetSubstitute(KSWardlineAI* substitute) { m_Substitute = substitute; }
    KSWardlineAI* FusionSPAI() const { return m_FusionSPAI; }
    void SetFusionSPAI(KSWardlineAI* unit) { m_FusionSPAI = unit; }

    const std::vector<KSWardlineAI*>& LinkAi() const { return m_Links; }
    void Link(const std::vector<KSWardlineAI*>& partners);
    // With a position the partners gather around it.
    void UnloadLinkAI(std::optional<FVector3> position = {});

    bool IsEmptySummonPoint(int point) const;
    void SetSummonPoint(int point, KSWardlineAI& summoned) { m_Summoned[point] = &summoned; }

    // Tears down the unit's bonds: it leaves its vehicle, unloads its passengers and ends its links.
    void Release();

    void AddToHash(StateHash& hash) const;

private:
    KSWardlineAI& m_Unit;
    KSWardlineAI* m_Vehicle = nullptr;
    int m_MountPoint = 0;
    KSWardlineAI* m_Substitute = nullptr;
    KSWardlineAI* m_FusionSPAI = nullptr;
    std::vector<KSWardlineAI*> m_Passengers;
    std::vector<KSWardlineAI*> m_Links;
    std::array<KSWardlineAI*, SummonPoints> m_Summoned{};
};

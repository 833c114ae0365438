// Logics that both sets share: a unit's spawn and death, and the states that are forced on it for a while.
#pragma once

#include "simulation/units/logic/unit_state.h"

// Plays the clip with which a deployed or summoned unit appears.
class KSPopLogic final : public KSWLBaseLogic
{
public:
    void FirstDo() override;
    void DoLogic() override;
    void FinalDo() override;
};

// Turns the model toward the enemy's end of the field, on the first entry only.
class KSStandRotLogic final : public KSWLBaseLogic
{
public:
    void FirstDo() override;

private:
    bool m_InitRotate = false;
};

// Follows the path of a forced move.
class KSDevilMoveLogic final : public KSWLBaseLogic
{
public:
    void FirstDo() override;
    void DoLogic() override;
    void FinalDo() override;
};

class KSPushBackLogic final : public KSWLBaseLogic
{
public:
    void FirstDo() override;
    void DoLogic() override;
    void FinalDo() override;
};

// Holds the unit until it has thawed.
class KSFrozenLogic final : public KSWLBaseLogic
{
public:
    void DoLogic() override;
};

// Drains the HP of a unit with a limited lifetime, a share each second.
class KSExistCheckLogic final : public KSWLBaseLogic
{
public:
    void FirstDo() override;
    void DoLogic() override;

private:
    int m_PerSecDamage = 0;
    FInt32 m_ExpireTime;
};

class KSDeathLogic final : public KSWLBaseLogic
{
public:
    void FirstDo() override;
};

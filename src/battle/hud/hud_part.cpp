#include "battle/hud/hud_part.h"

void HudPart::OnCreate()
{
    if (IsInBattle())
        Begin();
}

void HudPart::OnLateUpdate()
{
    if (IsInBattle())
        Refresh();
}

const BattleSession::Player* HudPart::PlayerAt(int hudSlot)
{
    for (const BattleSession::Player& player : Module().Session().Players) {
        if (HudSlot(player.PlayerID) == hudSlot)
            return &player;
    }
    return nullptr;
}

const KSWardlineAI* HudPart::ChoosingUnit()
{
    const KSWardlineAI* const unit = Module().UnitAwaitingCommand();
    return unit && unit->Target() ? unit : nullptr;
}

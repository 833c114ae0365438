// Base of the HUD's components. They hold no battle state: each reads the simulation once a frame, reacts to its
// events, and changes it only by action words. Outside a battle, as in a template's preview, they do nothing.
#pragma once

#include "battle/battle_module.h"
#include "battle/scene/battle_scene.h"

class HudPart : public Component
{
public:
    // Reaches the running parts of the HUD's own template, not those that are instantiated later.
    virtual void OnEvent(const BattleEvent&) {}

    // The back key: closes what this part has opened over the battle. False if there is nothing.
    virtual bool CloseOpened() { return false; }

    void OnCreate() final;
    void OnLateUpdate() final;

protected:
    virtual void Begin() {}
    virtual void Refresh() {}

    static bool IsInBattle() { return WLBattle::Instance && WLBattle::Instance->IsLoaded(); }
    static WLBattle& Module() { return *WLBattle::Instance; }
    static BattleScene& Scene() { return Module().Scene(); }
    static const BattleSimulation& Battle() { return Module().Battle(); }

    static WLBattlePlayerID MainID() { return Module().Session().MainID; }
    static bool IsOurs(WLBattlePlayerID player) { return player.Side == MainID().Side; }
    static int HudSlot(WLBattlePlayerID player) { return Module().Session().HUDSlot(player); }
    static const BattleSession::Player* PlayerAt(int hudSlot); // null for slots 2 and 3 of a battle of two

    // The viewing player's unit that waits for a command. It has a target.
    static const KSWardlineAI* ChoosingUnit();
};

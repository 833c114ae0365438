// The root of the battle HUD. Its parts (hud_part.h) are in the subfolders:
//
//   units     bars, buff icons and floating texts
//   command   the skill panel, the turn markers, auto and speed
//   score     names, goals and messages
//   hand      cards, crystals, and the overlays on the field while a card is aimed
//   playback  the controls of replays and spectators
//   emotes
//
// Their layouts are in content/templates/battle/hud; resource/battle/BATTLE_HUD and its variants put them together.
#pragma once

#include "battle/hud/hud_part.h"
#include "battle/hud/score/battle_messages.h"
#include "engine/ui/group.h"

class WLBattleHUD final : public HudPart
{
public:
    static void Describe(auto& type)
    {
        type.Field("Controls", &WLBattleHUD::m_Controls);
        type.Field("NetworkError", &WLBattleHUD::m_NetworkError);
        type.Field("Message", &WLBattleHUD::m_Message);
    }

    void interactable(bool interactable);
    WLBattleMessage& Message() const { return *m_Message; }

private:
    void Begin() override;
    void Refresh() override;
    void Dispatch(const BattleEvent& event);
    void ShowPlayerConnectionStateChanged(WLBattlePlayerID player, bool connected);

    Ref<Group> m_Controls; // They hide when the battle ends; bars and score stay a little longer.
    Ref<SceneObject> m_NetworkError;
    Ref<WLBattleMessage> m_Message;

    std::vector<Ref<HudPart>> m_Parts;
};

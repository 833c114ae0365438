#include "battle/hud/battle_hud.h"

#include "kit/localization.h"
#include "net/client/matches/battle_link.h"

REGISTER_COMPONENT(WLBattleHUD, "BattleHUD");

void WLBattleHUD::Begin()
{
    for (HudPart* const part : Object().GetInChildren<HudPart>(true))
        m_Parts.emplace_back(part);
    Module().OnEvent.Add(*this, [this](const BattleEvent& event) { Dispatch(event); });
    WLClient::Battle().OnPlayerConnectionChanged.Add(*this, [this](WLBattlePlayerID player, bool connected) {
        ShowPlayerConnectionStateChanged(player, connected);
    });
}

void WLBattleHUD::Refresh()
{
    SetActive(m_NetworkError, Module().HasNetworkError());
    SetActive(m_Controls, Module().gameState() != WLBattle::State::FINISH);
}

void WLBattleHUD::interactable(bool interactable)
{
    m_Controls->Hits(interactable);
    m_Controls->Interactable(interactable);
}

void WLBattleHUD::Dispatch(const BattleEvent& event)
{
    for (const Ref<HudPart>& part : m_Parts) {
        if (part && part->Running())
            part->OnEvent(event);
    }
    if (event.Type == BattleEvent::Kind::CardAmbushed) {
        using enum WLBattleMessage::Animations;
        const bool isOurs = IsOurs(event.Player);
        m_Message->ShowMessage(isOurs ? AmbushBottom : AmbushTop,
                               {WLLocalization::Get(isOurs ? 1500600018 : 1500600019)});
    }
}

void WLBattleHUD::ShowPlayerConnectionStateChanged(WLBattlePlayerID player, bool connected)
{
    constexpr int OpponentLeft = 1500600034; // then: is back, and both for the partner
    if (!Module().TakesInput() || player == MainID())
        return;
    const int text = OpponentLeft + (connected ? 1 : 0) + (IsOurs(player) ? 2 : 0);
    m_Message->ShowMessage(WLBattleMessage::Animations::Warning, {WLLocalization::Get(text)});
}

#include "battle/result/defeat_window.h"

#include "battle/session/battle_session.h"
#include "kit/audio/audio_manager.h"
#include "lobby/goods/card_view.h"
#include "ui/widgets/child_list.h"

REGISTER_COMPONENT(KSUIBattleResultLose, "DefeatWindow");

void KSUIBattleResultLose::Show(const BattleSession& session)
{
    Object().Active(true);
    AudioManager::PlayBGM(m_Music);
    AudioManager::PlaySound(m_Sound);
    if (session.BattleCoObj())
        SetEnemy(session);
}

void KSUIBattleResultLose::SetEnemy(const BattleSession& session)
{
    SetActive(m_Enemy, true);
    const std::vector<CoreObjects::ScriptedCard>& deck = session.Setup.Players[session.OppSide()].Deck;
    const auto views = ShowChildren<UICardInfoVisual>(*m_Cards, *m_CardPrefab, deck.size());
    for (std::size_t i = 0; i < deck.size(); ++i) {
        if (const auto* const card = CoreObjects::Card::Resolve(deck[i].Card))
            views[i]->Assign(*card, deck[i].Level, deck[i].SpecialAbility);
    }
}

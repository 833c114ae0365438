#include "battle/hud/playback/spectator_panel.h"

#include "app/content/cast.h"
#include "engine/core/clock.h"
#include "engine/ui/image.h"
#include "net/client/matches/battle_link.h"

REGISTER_COMPONENT(WLBattleWatchPlayer, "BattleWatchPlayer");
REGISTER_COMPONENT(WLBattleWatchHUD, "BattleWatchHUD");

// Polled, so that it also has the cards that were played before the spectator joined.
void WLBattleWatchPlayer::Refresh()
{
    const BattleSession::Player* const player = PlayerAt(m_HudSlot);
    if (!player)
        return;
    for (const DeckCard& card : Battle().Cards.GetPlayerCards(player->PlayerID).DeckCards) {
        const bool isTurned = card.SPCard && card.SPCard->DeployCount > 0;
        if (card.DeployCount == 0 && !isTurned)
            continue;
        const auto found = std::ranges::find(m_DeployCards, &card, &WatchCard::Card);
        if (found == m_DeployCards.end()) {
            m_DeployCards.push_back({&card, Instantiate(*m_CardPrefab, &Object()), isTurned});
            Draw(m_DeployCards.back());
        } else if (std::exchange(found->IsTurned, isTurned) != isTurned) {
            Draw(*found);
        }
    }
}

void WLBattleWatchPlayer::Draw(const WatchCard& card)
{
    const DeckCard& shown = card.IsTurned ? *card.Card->SPCard : *card.Card;
    card.Shown->Get<Image>()->Sprite(Cast::Portrait(shown.Data->Serial));
    card.Shown->Find("TurnFrame")->Active(card.IsTurned);
}

void WLBattleWatchHUD::Refresh() { SetText(m_WatchCountText, WLBattleData::Instance().WatchCount); }

void WLBattleWatchHUD::Cheer(int side)
{
    if (m_LastAudienceActionTime &&
        Time::Real() - *m_LastAudienceActionTime <= KSGlobalDefine::MATCH_AUDIENCE_ACTION_MIN_DURATION)
        return;
    m_LastAudienceActionTime = Time::Real();
    WLClient::Send(WLClient::NetMatchAudienceAction{static_cast<WLClient::AudienceAction>(side)});
}

#include "progression/replays/record_player.h"

#include "app/tools/number_text.h"
#include "base/format.h"
#include "base/log.h"
#include "datacenters/data_center.h"

REGISTER_COMPONENT(UIReviewPlayer, "ReviewPlayer");

Asset<Texture> SpriteAt(const std::vector<Asset<Texture>>& sprites, int index)
{
    return index >= 0 && index < std::ssize(sprites) ? sprites[static_cast<std::size_t>(index)] : nullptr;
}

void UIReviewPlayer::Assign(const WLNetPlayerData& player, const Color& sideColor, int trophiesWon)
{
    m_AccountID = player.AccID;
    const Asset<Texture> race = SpriteAt(m_RaceSprites, player.Race);
    SetSprite(m_RaceImage, race);
    SetActive(m_RaceImage, race != nullptr);
    SetText(m_NameText, player.Name);
    SetText(m_GuildText, player.GuildName);
    ShowGuildMark(m_GuildIcon, player.GuildIconBackground, player.GuildIcon);
    m_NameText->Tint(sideColor);
    m_GuildText->Tint(sideColor);
    SetText(m_TrophyText, KSGameTools::NumberText(player.Trophy));
    SetText(m_TrophyPlusText, trophiesWon > 0 ? Format("+{0}", trophiesWon) : "");

    if (player.Deck.size() > m_Cards.size())
        Log::Warning("[UIReviewPlayer] out of image index");
    for (std::size_t i = 0; i < m_Cards.size(); ++i) {
        const auto* const card =
            i < player.Deck.size() ? ResolveID<CoreObjects::Card>({"Card", player.Deck[i].ID}) : nullptr;
        SetActive(m_Cards[i], card != nullptr);
        if (card)
            m_Cards[i]->Assign(*card, player.Deck[i].Level, player.Deck[i].SP);
    }
}

void UIReviewPlayer::ShowPlayer()
{
    if (m_AccountID != 0)
        ShowUserActionWindow(m_AccountID, *RectTransform::Of(Object()));
}

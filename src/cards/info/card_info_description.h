// The card info window's portrait, tags and stat rows. Where a stat is the level of another card, such as one that the
// shown card calls, that card's block can follow, with a row that leads to it; no shipped card has one.
#pragma once

#include "datacenters/cards/card_stats.h"
#include "lobby/goods/card_view.h"
#include "lobby/goods/tag_row.h"
#include "net/protocol/messages/matches.h"

class UICardInfoDescription : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Visual", &UICardInfoDescription::m_CardVisual);
        type.Field("Tags", &UICardInfoDescription::m_Tags);
        type.Field("Stats", &UICardInfoDescription::m_DetailRoot);
        type.Field("Stat", &UICardInfoDescription::m_DetailPrefab);
        type.Field("Links", &UICardInfoDescription::m_DetailLinkRoot);
        type.Field("Link", &UICardInfoDescription::m_DetailLinkPrefab);
        type.Field("LinkRows", &UICardInfoDescription::m_LinkRowRoot);
        type.Field("LinkRow", &UICardInfoDescription::m_LinkRowPrefab);
    }

    // An owned card, with the gains of the next level once it has the copies. Some matches fix the level.
    virtual void Reset(const HeldCard& card, WLClient::MatchType match);
    virtual void ResetRAW(const CoreObjects::Card& card, int level);

protected:
    static bool HasFixedLevels(WLClient::MatchType match);
    static int TypeTag(const CoreObjects::Card& card);
    void RebuildDetail(const CoreObjects::Card& card, int level, bool showGains);

    Ref<UICardInfoVisual> m_CardVisual;
    Ref<UITagRow> m_Tags;

private:
    void ShowTags(const CoreObjects::Card& card, std::vector<int> first);
    void AddLink(const CardStat& row, int rarity, int level, bool showGains);
    void ResetLink(const CoreObjects::Card& card, int level, bool showGains);

    Ref<SceneObject> m_DetailRoot;
    Asset<Template> m_DetailPrefab;
    Ref<SceneObject> m_DetailLinkRoot, m_LinkRowRoot; // Both optional.
    Asset<Template> m_DetailLinkPrefab, m_LinkRowPrefab;
};

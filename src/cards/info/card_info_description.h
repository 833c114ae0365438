// The card info window's portrait, tags and stat rows.
#pragma once

#include "lobby/goods/card_view.h"
#include "lobby/goods/tag_row.h"
#include "net/protocol/messages/matches.h"

class UICardInfoDescription final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Visual", &UICardInfoDescription::m_CardVisual);
        type.Field("Tags", &UICardInfoDescription::m_Tags);
        type.Field("Stats", &UICardInfoDescription::m_DetailRoot);
        type.Field("Stat", &UICardInfoDescription::m_DetailPrefab);
    }

    // An owned card, with the gains of the next level once it has the copies. Some matches fix the level.
    void Reset(const HeldCard& card, WLClient::MatchType match);
    void ResetRAW(const CoreObjects::Card& card, int level);

private:
    void RebuildDetail(const CoreObjects::Card& card, int level, bool showGains);
    void ShowTags(const CoreObjects::Card& card, std::vector<int> first);

    Ref<UICardInfoVisual> m_CardVisual;
    Ref<UITagRow> m_Tags;
    Ref<SceneObject> m_DetailRoot;
    Asset<Template> m_DetailPrefab;
};

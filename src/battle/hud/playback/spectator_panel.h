// The spectator's panel: the cards that each player has played so far, the number of spectators, and the cheers.
#pragma once

#include "battle/hud/hud_part.h"
#include "engine/ui/text/label.h"

// One player's row of cards, in the order of their first play. A card and its SP form share a slot.
class WLBattleWatchPlayer final : public HudPart
{
public:
    static void Describe(auto& type)
    {
        type.Field("HudSlot", &WLBattleWatchPlayer::m_HudSlot);
        type.Field("Card", &WLBattleWatchPlayer::m_CardPrefab);
    }

private:
    struct WatchCard
    {
        const DeckCard* Card;
        Ref<SceneObject> Shown;
        bool IsTurned = false;
    };

    void Refresh() override;
    static void Draw(const WatchCard& card);

    int m_HudSlot = 0;
    Asset<Template> m_CardPrefab;
    std::vector<WatchCard> m_DeployCards;
};

class WLBattleWatchHUD final : public HudPart
{
public:
    static void Describe(auto& type)
    {
        type.Field("WatchCount", &WLBattleWatchHUD::m_WatchCountText);
        type.Method("CheerHome", &WLBattleWatchHUD::CheerHome);
        type.Method("CheerRoad", &WLBattleWatchHUD::CheerRoad);
    }

private:
    void Refresh() override;
    void CheerHome() { Cheer(MainID().Side); }
    void CheerRoad() { Cheer(MainID().Side ^ 1); }
    void Cheer(int side);

    Ref<Label> m_WatchCountText;
    std::optional<double> m_LastAudienceActionTime;
};

// In a battle of four: the card that the partner is aiming, over its cell.
#pragma once

#include "battle/hud/hand/battle_card_face.h"
#include "battle/hud/world_mark.h"

class PartnerHintCard final : public HudPart
{
public:
    static void Describe(auto& type)
    {
        type.Field("Mark", &PartnerHintCard::m_Mark);
        type.Field("Face", &PartnerHintCard::m_Face);
    }

    void OnEvent(const BattleEvent& event) override;

private:
    Ref<WorldMark> m_Mark;
    Ref<BattleCardFace> m_Face;
};

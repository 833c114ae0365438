/*
 * Labels an aimed card at a point in the world, and replaces that label with a cost pop-up once
 * the card is paid for. Show can run every frame and reads the crystals from the controller each
 * time, so the missing amount stays current.
 */
#include "battle/hud/hand/deploy_card_info.h"

#include "base/format.h"
#include "battle/hud/hud_lookups.h"
#include "battle/hud/units/status_marks.h"
#include "kit/localization.h"

REGISTER_COMPONENT(WLDeployCardInfo, "DeployCardInfo");

void WLDeployCardInfo::Show(const DeckCard& card, Vec3 worldPosition)
{
    constexpr int LevelText = 1500600021;
    Object().Active(true);
    Object().Get<WorldMark>()->StayAt(worldPosition);
    SetText(m_NameText, HudLookups::CardName(card.Data));
    SetText(m_LvText, Format(WLLocalization::Get(LevelText), card.Level));

    const CardController& controller = Module().Controller();
    const int have = controller.GetCurrentCost();
    SetActive(m_NeedCostRoot, have < card.Cost);
    if (have < card.Cost) {
        SetText(m_NeedCostText, Format("{0}/{1}", have, card.Cost));
        // The text uses whole crystals, the image the exact amount: 3.5 of 5 reads "3/5" and fills
        // 0.7.
        m_NeedCostImage->Amount(controller.GetDetailCurrentCost() / static_cast<float>(card.Cost));
    }
}

void WLDeployCardInfo::ShowCost(const DeckCard& card, Vec3 worldPosition)
{
    Hide();
    if (card.Cost <= 0)
        return;
    const SceneObject& pop = Instantiate(*m_CostPop, Object().Parent());
    // Created beside this object, not under it, because this one has just been hidden.
    pop.Get<WorldMark>()->StayAt(worldPosition);
    // Negative, as it is a loss: a cost of 4 goes in as -4.
    pop.Get<WLPopResource>()->Show(-card.Cost);
}

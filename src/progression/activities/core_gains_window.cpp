#include "progression/activities/core_gains_window.h"

#include "app/content/content_collection.h"
#include "cards/page/card_page.h"
#include "coreobjects/global_define.h"
#include "coreobjects/global_string.h"
#include "kit/audio/audio_manager.h"
#include "kit/localization.h"
#include "lobby/lobby.h"

REGISTER_COMPONENT(UIAccountUpgradeTower, "AccountUpgradeTower");
REGISTER_COMPONENT(UIAccountUpgrade, "AccountUpgradeTowersWindow");

void UIAccountUpgradeTower::Assign(std::int64_t cardID, int level)
{
    using Formula = CardStat::Formula;
    const CoreObjects::Card* const card = CoreObjects::Card::Resolve(cardID);
    Object().Active(card != nullptr);
    if (!card)
        return;
    const WLCard& art = WLAssets::GetCard(cardID);
    SetSprite(m_LargeImg, art.largeImage);
    SetText(m_Name, art.name());

    const std::vector<CardStat> stats = art.infoList();
    const auto show = [&](UICardUpgradeAttribute& cell, Formula formula, int gainText) {
        const auto row = std::ranges::find(stats, formula, &CardStat::valueType);
        cell.Object().Active(row != stats.end());
        if (row == stats.end())
            return;
        float gain = 0;
        row->GetNextDifferenceValue(card->Rarity(), level - 1, gain);
        cell.Show(*row, card->Rarity(), level, gain, WLLocalization::Get(gainText));
    };
    show(*m_AttrHP, Formula::UnitHP, KSGlobalString::ATTR_DESCRIPTION_INT);
    // The Fusion core prefers the level of a card that it summons.
    if (cardID == KSGlobalDefine::FUSION_TOWER_CARD_ID &&
        std::ranges::count(stats, Formula::LevelInterpreted, &CardStat::valueType) > 0)
        show(*m_AttrEffectDamage, Formula::LevelInterpreted, KSGlobalString::ATTR_DESCRIPTION_INT);
    else
        show(*m_AttrEffectDamage, Formula::EffectDamage, KSGlobalString::ATTR_DESCIRPTION_FLOAT);
}

void UIAccountUpgrade::Assign(int level)
{
    SetText(m_Lv, level);
    m_Human->Assign(KSGlobalDefine::HUMAN_TOWER_CARD_ID, level);
    m_Devil->Assign(KSGlobalDefine::DEVIL_TOWER_CARD_ID, level);
    m_Fusion->Assign(KSGlobalDefine::FUSION_TOWER_CARD_ID, level);
    m_PlayAnimator->Trigger("REPLAY");
    if (UILobby::Instance)
        UILobby::Instance->UserPanel()->PlayExpPS();
    AudioManager::PlaySound(m_Sound);
}

void UIAccountUpgrade::OnEnterBackground()
{
    UIAnimatedWindow::OnEnterBackground();
    if (UICardPage::Instance)
        UICardPage::Instance->Refresh();
}

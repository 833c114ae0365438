#include "progression/campaign/stage_item.h"

#include "datacenters/chests/chest_config.h"
#include "datacenters/data_center.h"
#include "kit/localization.h"
#include "progression/campaign/star_chest.h"
#include "progression/deck/battle_deck_card.h"
#include "progression/deck/deck_windows.h"
#include "progression/mission_reward_text.h"
#include "ui/windows/message_box.h"

REGISTER_COMPONENT(UICampaignItem, "CampaignStage");

// The most valuable part of the reward.
static std::string FirstRewardText(const CoreID& chestConfig)
{
    if (chestConfig == CoreID::Empty)
        return {};
    const auto chest = KSChestConfigDataCenter::GetChestConfig(chestConfig);
    for (const auto& [sprite, count] : {std::pair("stone", chest.StoneMin),
                                        {"lengendary", chest.Legendary_NumMax},
                                        {"epic", chest.Epic_NumMax},
                                        {"rare", chest.Rare_NumMax}})
    {
        if (count > 0)
            return Format("<sprite name={0}> {1}", sprite, count);
    }
    return {};
}

void UICampaignItem::Assign(const CoreObjects::Mission& stage, UICampaignWinChest& winChest)
{
    const auto& battle = *ResolveID<CoreObjects::Battle>(stage.Battle().First());
    m_MissionCID = stage.ID();
    m_WinChest = winChest;
    SetText(m_Name, WLLocalization::Get(stage.Description().First().ID));
    SetActive(m_BossMark, !battle.Name().empty());
    SetText(m_FirstReward, FirstRewardText(battle.FirstReward().First()));
    SetText(m_Rewards, MissionRewardText(battle.Reward().First(), stage.Exp()));
    UIPVEDeckCard::ShowRow(*m_OpponentCards, battle.Cards());
    ResetBattleButton();
}

void UICampaignItem::Star(int stars)
{
    SetActive(m_Got, stars > 0);
    for (std::size_t i = 0; i < m_Stars->ChildCount(); ++i)
        m_Stars->Child(i).Active(static_cast<int>(i) < stars);
}

void UICampaignItem::SetUnlockState(bool unlocked)
{
    m_RewardToggle->Object().Active(unlocked);
    m_Cover->Object().Active(!unlocked);
}

Routine UICampaignItem::CoToUnlockWithAnimation()
{
    m_Cover->Play("Unlock");
    co_await Until([this] { return !m_Cover->Playing() || !m_Cover->Object().Active(); });
    SetUnlockState(true);
}

bool UICampaignItem::CanBattle() const { return m_WinChest->Crowns().State == ChestRules::CrownState::Filling; }

void UICampaignItem::OnGUIBattle()
{
    constexpr int OpenChestFirstText = 1003041;
    if (CanBattle())
        ShowCampaignDeckUI(m_MissionCID);
    else if (m_WinChest->HasReward())
        UIMessage::Instance->PopHint(WLLocalization::Get(OpenChestFirstText), 2);
    else
        m_WinChest->OnGUIResetDailyCrownChest();
}

#include "progression/activities/achievement_row.h"

#include "app/platform.h"
#include "app/tools/models.h"
#include "base/format.h"
#include "datacenters/account_queries.h"
#include "datacenters/achievements.h"
#include "datacenters/activities.h"
#include "datacenters/chests/chest_config.h"
#include "datacenters/data_center.h"
#include "datacenters/game_config.h"
#include "engine/core/clock.h"
#include "engine/core/input.h"
#include "engine/core/world.h"
#include "engine/services/stored_settings.h"
#include "kit/localization.h"
#include "progression/activities/activity_requests.h"
#include "shop/chests/chest_popups.h"

using CoreObjects::EAchievementType;

REGISTER_COMPONENT(UIAchievementItem, "AchievementItem");

static std::string SocialPageOf(const CoreObjects::Achievement& task)
{
    const CoreObjects::GameConfig& config = KSGameConfigDataCenter::GConfig();
    if (task.Keyword() == "FacebookLike")
        return config.FacebookFanPageURL();
    return task.Keyword() == "TwitterFollow" ? config.TwitterFanPageURL() : config.JoinDiscordPageURL();
}

void UIAchievementItem::OnCreate()
{
    World::Current().Get<Input>().OnFocus.Add(*this, [this](bool inFront) {
        if (inFront && Running() && IsOpenSocialTask() && StoredSettings::Int(VisitedKey()) == 1)
            LobbyActivities::FinishAchievement(m_Entity->SerialNumber());
    });
}

bool UIAchievementItem::IsOpenSocialTask() const
{
    return m_Row && Achievements::IsSocial(*m_Row) && !m_Entity->Done() && !m_Entity->HasReward();
}

void UIAchievementItem::Assign(const CoreObjects::AchievementEntity& entity)
{
    m_Entity = &entity;
    m_Row = CoreObjects::Achievement::Resolve(entity.Template());
    const int target = m_Row->TargetOf(entity.Level());
    const std::string description = WLLocalization::Get(m_Row->DescriptionID().First().ID);
    SetText(m_Title, KSAccountDataCenter::GetAchievementTitle(DataCenter::Account(), m_Row));
    SetText(m_Context, m_Row->Total() < 2 ? description : Format(description, target));

    // Before the last level the surplus shows, since it counts for the next one. A reward may still wait when its task
    // has begun anew.
    const int done = entity.HasReward() ? std::max(entity.Value(), target) : entity.Value();
    m_Progress->Show(entity.Level() >= m_Row->Total() ? std::min(done, target) : done, target);
    ShowLevels();
    ShowReward();
    for (const Ref<SceneObject>& part : m_WhileClaimable)
        SetActive(part, entity.HasReward());
    SetActive(m_GoBtn, IsOpenSocialTask());
    m_Activate->invert = entity.Done() && !entity.HasReward();
    m_Activate->Execute();
}

void UIAchievementItem::ShowLevels()
{
    const int total = m_Row->Type() == EAchievementType::Once ? m_Row->Total() : 0;
    const int claimed = m_Entity->Done() && !m_Entity->HasReward() ? total : m_Entity->Level() - 1;
    for (int i = 0; i < static_cast<int>(m_Levels->ChildCount()); ++i) {
        SceneObject& marker = m_Levels->Child(static_cast<std::size_t>(i));
        marker.Active(i < total);
        marker.Child(0).Active(i < claimed);
    }
}

void UIAchievementItem::ShowReward()
{
    const int level = m_Entity->Level();
    m_RewardChest = CoreObjects::ChestConfig::Resolve(Achievements::RewardChest(DataCenter::Account(), *m_Row, level));
    SetSprite(m_ChestImg, m_RewardChest ? KSGameTools::Chest2Sprite(m_RewardChest->Type()) : nullptr);
    const bool hasStones =
        m_RewardChest && m_Row->Type() == EAchievementType::Once && !m_RewardChest->StoneNum().empty();
    SetText(m_RewardChestValue, hasStones ? m_RewardChest->StoneNum() + "<sprite name=stone>" : "");
    ShowExpReward(m_RewardExp, m_Row->ExpOf(level));
    ShowExtra();
}

void UIAchievementItem::ShowExtra()
{
    m_Extra->Object().Active(false);
    if (!m_RewardChest || m_Row->Type() != EAchievementType::Daily)
        return;
    const std::int64_t chest = m_RewardChest->SerialNumber(), now = Time::UtcSeconds();
    const auto extends = KSChestConfigDataCenter::GetChestExtends(chest, now);
    if (!extends || !(extends->ChipContent || extends->ZodiacContent))
        return;
    const CoreID material =
        extends->ChipContent ? extends->ChipContent->ID : KSZodiacActivityDataCenter::GetZodiac(now);
    if (material == CoreID())
        return;
    const auto amount = KSChestConfigDataCenter::GetChestChipNumRange(chest).value_or(ChestOdds::Range{});
    m_Extra->Object().Active(true);
    m_Extra->Show(material, amount.Min, amount.Max);
}

void UIAchievementItem::OnGUIClick()
{
    if (IsOpenSocialTask()) {
        StoredSettings::SetInt(VisitedKey(), 1);
        StoredSettings::Save();
        Platform::OpenPage(SocialPageOf(*m_Row));
    } else if (m_Entity->HasReward()) {
        LobbyActivities::AchievementReward(m_Entity->SerialNumber(), m_Row->Type());
    }
}

void UIAchievementItem::OnGUIPopChestInfo()
{
    if (m_RewardChest)
        PopupArenaChestInfo(*RectTransform::Of(m_ChestImg->Object()), *m_RewardChest);
}

/*
 * Answers questions about a player from the account and the records it links to, without changing
 * either. The counts walk the entities in a backpack or list, and some look up each entity's
 * template for its type. The match rule compares the account with limits from the game config, and
 * the last functions translate between gender, unit and body.
 */
#include "datacenters/player_progress.h"

#include "coreobjects/global_define.h"
#include "coreobjects/records/cards.h"
#include "coreobjects/records/missions.h"
#include "coreobjects/records/player/player_entities.h"
#include "datacenters/achievements.h"
#include "datacenters/data_center.h"
#include "datacenters/game_config.h"

#include <algorithm>

namespace KSGameTools {

using CoreObjects::EGender;

int NumberOfAlienObtained(const CoreObjects::Account& account)
{
    int aliens = 0;
    for (const auto* const owned : ResolveAll<CoreObjects::CardEntity>(account.CardBackpack())) {
        const auto* const card = CoreObjects::Card::Resolve(owned->Template());
        // Adds 1 for an army card and 0 otherwise. An owned card whose template doesn't resolve
        // isn't counted.
        aliens += card && card->Type() == static_cast<int>(KSGlobalEnum::CARD_TYPE::ARMY);
    }
    return aliens;
}

int NumberOfScannerObtained(const CoreObjects::Account& account, std::int64_t lure)
{
    int count = 0;
    for (const auto* const held : ResolveAll<CoreObjects::LureEntity>(account.LureBackpack())) {
        if (lure == 0 || held->Template() == lure)
            count += held->Count();
    }
    return count;
}

bool HasDoneAllSocialMediaAchievements(const CoreObjects::Account& account)
{
    const auto isOpen = [](const CoreObjects::AchievementEntity* own) {
        const auto* const achievement = CoreObjects::Achievement::Resolve(own->Template());
        return achievement && Achievements::IsSocial(*achievement) && (own->HasReward() || !own->Done());
    };
    // none_of() is true for an empty list, so without this test an account with no ID would seem
    // to have done everything.
    const bool isSignedIn = account.ID() != CoreID::Empty;
    return isSignedIn &&
           std::ranges::none_of(ResolveAll<CoreObjects::AchievementEntity>(account.Achievements()), isOpen);
}

// The flag is bit 10, counted from 0: a value of 1024 has it, 1023 doesn't.
bool IsUnlockCampaign(const CoreObjects::Account& account) { return (account.Tutorial_SpecialSteps() & 0x400) != 0; }

bool PlaysProtectedMatches(const CoreObjects::Account& account)
{
    const CoreObjects::GameConfig& rules = KSGameConfigDataCenter::GConfig();
    // Both limits must be exceeded. With a minimum of 100 and a streak limit of 3, a player with
    // 150 trophies leaves protection at the fourth win, but one with 100 trophies stays. Above the
    // maximum the streak no longer matters.
    const bool keepsWinning =
        account.Trophy() > rules.ProtectMatchMinTrophy() && account.StreakWins() > rules.ProtectMatchMaxStreakWins();
    return !keepsWinning && account.Trophy() <= rules.ProtectMatchMaxTrophy();
}

int GetUnitIDByGender(EGender gender)
{
    return gender == EGender::Male ? KSGlobalDefine::MALE_UNIT_ID : KSGlobalDefine::FEMALE_UNIT_ID;
}

std::int64_t GetBodyByGender(EGender gender) { return gender == EGender::Male ? 130001 : 130010; }

// Every body but the female one reads as male, whereas GetGenderByUnitID() reads every unit but
// the male one as female.
EGender GetGenderByBody(std::int64_t body)
{
    return body == GetBodyByGender(EGender::Female) ? EGender::Female : EGender::Male;
}

EGender GetGenderByUnitID(std::int64_t unit)
{
    return unit == KSGlobalDefine::MALE_UNIT_ID ? EGender::Male : EGender::Female;
}

} // namespace KSGameTools

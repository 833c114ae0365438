// What a player has collected and done, counted from the records.
#pragma once

#include "coreobjects/records/player/account.h"

namespace KSGameTools {

int NumberOfAlienObtained(const CoreObjects::Account& account);

// How many lures of a kind the player holds; 0: of all kinds.
int NumberOfScannerObtained(const CoreObjects::Account& account, std::int64_t lure = 0);

// False while one of them is open or its reward unclaimed.
bool HasDoneAllSocialMediaAchievements(const CoreObjects::Account& account);

bool IsUnlockCampaign(const CoreObjects::Account& account);

// Whether its matches are against the AI: until it has enough trophies, or keeps winning.
bool PlaysProtectedMatches(const CoreObjects::Account& account);

// The avatar's unit, and back.
int GetUnitIDByGender(CoreObjects::EGender gender);
CoreObjects::EGender GetGenderByUnitID(std::int64_t unit);
// The same for the OutfitItem that is the body.
std::int64_t GetBodyByGender(CoreObjects::EGender gender);
CoreObjects::EGender GetGenderByBody(std::int64_t body);

} // namespace KSGameTools

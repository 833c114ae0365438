// The analytics service's vocabulary: enumerators are sent by their names, exactly as they are spelt here.
#pragma once

#include <string>
#include <string_view>

// The name at an index of a list such as "a, b, c", or the number itself if it is out of range.
std::string NameInList(std::string_view list, int number, int first = 0);

#define ANALYTICS_ENUM(NAME, ...)                                                                                      \
    enum class NAME                                                                                                    \
    {                                                                                                                  \
        __VA_ARGS__                                                                                                    \
    };                                                                                                                 \
    inline std::string NameOf(NAME value) { return NameInList(#__VA_ARGS__, static_cast<int>(value)); }

ANALYTICS_ENUM(eKS_Log_ConsumableCurrencyType, soft_currency, hard_currency, action_points)
ANALYTICS_ENUM(eKS_Log_ConsumableFlow, earn, bought, used)
ANALYTICS_ENUM(eKS_Log_MissionStatus, accepted, deny, completed, timeout, defeat, exit)
ANALYTICS_ENUM(eKS_Log_BattleType, alien_capture, gadget, rpg, pvp)
ANALYTICS_ENUM(eKS_Log_BattleSource, assignment, bounty, free_roam)
ANALYTICS_ENUM(eKSBattleEndBattleType, Capture, PVE, PVP)
ANALYTICS_ENUM(eKS_Log_ConsumableFlowSource, achievement, daily_login, daily_login_newbie, mission_skip,
               assignment_mission, supply_point, hard_currency_conversion, level_up_alien, evolve_alien, evolve_weapon,
               upgrade_weapon, bullets, gift, hard_currency, alien_capture_battle, gadget_battle, rpg_battle, Tutorial,
               shopItem, Mail, DailyMission, Battle_Bounty, Battle_First_Campaign, Battle_Campaign, Campaign_capsule,
               Free_capsule, unknown)

// The game's constants and ids, which are part of its rules and of the server's protocol. Tunable values are in the
// GameConfig records instead.
#pragma once

#include <string_view>

namespace KSGlobalDefine {

// Cards, chests and teams
constexpr int MAX_DECK_CARDS = 4;
constexpr int MAX_CARDDECK_COUNT = 6;
constexpr int MAX_HANDCARD_COUNT = 4;
constexpr int MAX_TREASURE_COUNT = 4;
constexpr int MAX_FREETREASURE_COUNT = 2;
constexpr int MAX_TEAM_COUNT = 2;
constexpr int MAX_TEAM_MEMBER_COUNT = 8;

// Battles advance in frames; the players' input is applied in lockstep turns of several frames.
constexpr float GAME_FRAME_SECONDS = 0.03125f;
constexpr int GAME_TURN_FRAMES = 8;
constexpr int GAME_ALLOW_PENDING_TURNS = 2;
constexpr int GAME_ALLOW_PENDING_MAX_TURNS = 6;
constexpr int ALLOW_WAIT_COST_COUNT = 1; // cards that may wait for crystals
constexpr float SYN_DEPOLY_TIME = 1.0f;
constexpr float MATCH_AUDIENCE_ACTION_MIN_DURATION = 5.0f;    // seconds between two cheers
constexpr std::string_view BATTLE_PVP_MAP_PRE = "PVP_Battle"; // scene names: followed by the arena's number

// Start-up timings, in seconds
constexpr float APPLICATION_SPLASHSCREEN_MIN_SECONDS = 3.0f;
constexpr float MODULE_FADE_TIME = 1.0f;

// Records that the code refers to by serial
constexpr int HUMAN_TOWER_CARD_ID = 101000100;
constexpr int DEVIL_TOWER_CARD_ID = 102000100;
constexpr int FUSION_TOWER_CARD_ID = 103000100;
constexpr int RESOURCE_GOLD_ID = 140000001;
constexpr int RESOURCE_STONE_ID = 140000002;
constexpr int RESOURCE_FRIENDS_VOUCHER_ID = 140000003;
constexpr int MALE_UNIT_ID = 200010;
constexpr int FEMALE_UNIT_ID = 200110;

// The classes of cards, as a card's Icon names them
constexpr std::string_view CARD_CLASS_CC = "Class_CC";
constexpr std::string_view CARD_CLASS_DD = "Class_DD";
constexpr std::string_view CARD_CLASS_RAPID = "Class_Rapid";
constexpr std::string_view CARD_CLASS_HEALER = "Class_Healer";
constexpr std::string_view CARD_CLASS_SUPPORT = "Class_Support";
constexpr std::string_view CARD_CLASS_TANK = "Class_Tank";

} // namespace KSGlobalDefine

// Result codes of requests: the server's, or the client's reason why there is no answer.
#pragma once

#include <cstdint>
#include <string>

// Each code with its number. The misspelt names are established, and stay.
#define WL_ERROR_CODES(CODE)                                                                                           \
    CODE(ERROR_UNKNOWN, -1000)                                                                                         \
    CODE(ERROR_GUILD_NAME_REPEAT, -500)                                                                                \
    CODE(ERROR_GULID_SENDREQUESTSUCCEED, -499)                                                                         \
    CODE(ERROR_GULID_SENDALREADYSENDREQ, -498)                                                                         \
    CODE(ERROR_GUILD_ACCESS_DENIED, -497)                                                                              \
    CODE(ERROR_GUILD_ALREADY_JOINOTHER, -496)                                                                          \
    CODE(ERROR_GUILD_LEADER_NOT_EXPIRE, -495)                                                                          \
    CODE(ERROR_GUILD_ARRIVE_MAX_MEMBER, -494)                                                                          \
    CODE(ERROR_GUILD_ARRIVE_MAX_JOBMEM, -493)                                                                          \
    CODE(ERROR_GUILD_WAR_STATUS, -492)                                                                                 \
    CODE(ERROR_AVATARNAME_REPEAT, -101)                                                                                \
    CODE(ERROR_AVATARNAME_NOTINRULE, -100)                                                                             \
    CODE(ERROR_ACCOUNT_SUSPENDED, -16)                                                                                 \
    CODE(ERROR_SERVICE_UNAVAILABLE, -15)                                                                               \
    CODE(ERROR_DATA_CORRUPTED, -14)                                                                                    \
    CODE(ERROR_OUT_OF_DATE, -13)                                                                                       \
    CODE(ERROR_CLIENT_CHEAT, -12)                                                                                      \
    CODE(ERROR_NETWORK, -10)                                                                                           \
    CODE(ERROR_SHORT_OF_RESOURCE, -9)                                                                                  \
    CODE(ERROR_NOT_QUALIFIED, -8)                                                                                      \
    CODE(ERROR_INTERNAL_FATAL, -7)                                                                                     \
    CODE(ERROR_INVALID_PARAMS, -6)                                                                                     \
    CODE(ERROR_UNAUTHORIZED, -5)                                                                                       \
    CODE(ERROR_TOKEN_TIMEOUT, -4)                                                                                      \
    CODE(ERROR_PASSWARD_ERROR, -3)                                                                                     \
    CODE(ERROR_AVATAR_NOT_EXIST, -2)                                                                                   \
    CODE(ERROR_ACCOUNT_NOT_EXIST, -1)                                                                                  \
    CODE(SUCCEED, 0)                                                                                                   \
    CODE(ERROR_NETWORK_ERROR, 1)                                                                                       \
    CODE(ERROR_SERVER_MAINTENANCE, 2)                                                                                  \
    CODE(ERROR_INVALID_PARAM, 3)                                                                                       \
    CODE(ERROR_ABVERSION_NOT_MATCHED, 4)                                                                               \
    CODE(ERROR_WAIT_FOR_MORE, 5)                                                                                       \
    CODE(ERROR_CREATE_COREOBJECT, 6)                                                                                   \
    CODE(ERROR_GET_RCODE_FAILED, 50)                                                                                   \
    CODE(ERROR_MEMBER_LOGIN_FAILED, 60)                                                                                \
    CODE(ERROR_MEMBER_LOGIN_CLIENT_OUTDATED, 61)                                                                       \
    CODE(ERROR_MEMBER_LOGIN_RCODE_FAIL, 62)                                                                            \
    CODE(ERROR_MEMBER_LOGIN_WAIT_FOR_STORE, 63)                                                                        \
    CODE(INVALID_GAME_RECORD, 100)                                                                                     \
    CODE(ERROR_ACCOUNT_NOT_FOUND, 200)                                                                                 \
    CODE(ERROR_DATA_NOT_FOUND, 201)                                                                                    \
    CODE(ERROR_INVALID_DECK_INVALID_INDEX, 300)                                                                        \
    CODE(ERROR_INVALID_DECK_NOT_ENOUGH_CARD, 301)                                                                      \
    CODE(ERROR_CARD_EVOLUTION_NOT_ENOUGH_CARD, 302)                                                                    \
    CODE(ERROR_CARD_EVOLUTION_NOT_ENOUGH_GOLD, 303)                                                                    \
    CODE(ERROR_CARD_EVOLUTION_LV_OUT_OF_RANGE, 304)                                                                    \
    CODE(ERROR_CARD_EVOLUTION_LIMIT, 305)                                                                              \
    CODE(ERROR_CHEST_NOT_FOUND, 401)                                                                                   \
    CODE(ERROR_THIS_CHEST_COUNTDOWN_ONGOING, 402)                                                                      \
    CODE(ERROR_OTHER_CHEST_COUNTDOWN_ONGOING, 403)                                                                     \
    CODE(ERROR_CHEST_LOCKED, 404)                                                                                      \
    CODE(ERROR_NOT_ENOUGH_DIAMOND_TO_UNLOCK, 405)                                                                      \
    CODE(ERROR_CHEST_UNLOCK_MODE, 406)                                                                                 \
    CODE(ERROR_CHEST_OPENED, 407)                                                                                      \
    CODE(ERROR_CHEST_FAILED_TO_EXECUTE, 408)                                                                           \
    CODE(ERROR_THIS_CHEST_COUNTDOWN_DONE, 409)                                                                         \
    CODE(ERROR_DAILY_COOLDOWN_GOING, 410)                                                                              \
    CODE(ERROR_NOT_ENOUGH_CROWN_COUNT, 411)                                                                            \
    CODE(ERROR_CHEST_SPACE_NOT_ENOUGH, 412)                                                                            \
    CODE(ERROR_CHEST_ALREADY_RECEIVED, 413)                                                                            \
    CODE(ERROR_DAILY_COOLDOWN_EXPIRED, 414)                                                                            \
    CODE(ERROR_CHEST_CAN_RECEIVE, 415)                                                                                 \
    CODE(ERROR_RESET_COST_NOT_ENOUGH, 416)                                                                             \
    CODE(ERROR_OUTFIT_NOT_FOUND, 450)                                                                                  \
    CODE(ERROR_OUTFIT_SUIT_NOT_FOUND, 451)                                                                             \
    CODE(ERROR_OUTFIT_NO_DEFAULT, 452)                                                                                 \
    CODE(ERROR_OUTFIT_NOT_VALID, 453)                                                                                  \
    CODE(ERROR_GUILD_NOT_FOUND, 500)                                                                                   \
    CODE(ERROR_GUILD_CARD_NOT_FOUND, 501)                                                                              \
    CODE(ERROR_GUILD_BORROW_CARD_DATA, 502)                                                                            \
    CODE(ERROR_GUILD_BORROW_CARD_REFRESH, 503)                                                                         \
    CODE(ERROR_GUILD_BORROW_CARD_ARENA, 504)                                                                           \
    CODE(ERROR_GUILD_DONATE_CARD_NOT_ENOUGH, 505)                                                                      \
    CODE(ERROR_GUILD_FAILED_TO_DONATE, 506)                                                                            \
    CODE(ERROR_GUILD_FAILED_TO_DONATE_RECEIVE, 507)                                                                    \
    CODE(ERROR_GUILD_FAILED_TO_REDEEM, 508)                                                                            \
    CODE(ERROR_GUILD_DONATE_SCORE_NOT_ENOUGH, 509)                                                                     \
    CODE(ERROR_GUILD_CHAT_FORMAT, 510)                                                                                 \
    CODE(ERROR_GUILD_CHEST_RECORD, 511)                                                                                \
    CODE(ERROR_GUILD_CHEST_REWARD, 512)                                                                                \
    CODE(ERROR_GUILD_CHEST_LEVEL, 513)                                                                                 \
    CODE(ERROR_GUILD_DONATE_ALREADY_MAX, 514)                                                                          \
    CODE(ERROR_GUILD_MATCH_ROOM_NOT_FOUND, 515)                                                                        \
    CODE(ERROR_GUILD_MATCH_MEMBER_MAX, 516)                                                                            \
    CODE(ERROR_GUILD_SHARE_ALREADY_EXIST, 517)                                                                         \
    CODE(ERROR_GUILD_SHARE_TIMES_UP, 518)                                                                              \
    CODE(ERROR_SHOP_NOT_OPENED, 600)                                                                                   \
    CODE(ERROR_SHOP_FAILED_TO_OPEN, 601)                                                                               \
    CODE(ERROR_SHOP_FAILED_TO_BUY, 602)                                                                                \
    CODE(ERROR_SHOP_ITEM_NOT_FOUND, 603)                                                                               \
    CODE(ERROR_SHOP_COST_NOT_ENOUGH, 604)                                                                              \
    CODE(ERROR_SHOP_FAILED_TO_CREATE_ITEM, 605)                                                                        \
    CODE(ERROR_SHOP_TIMES_NOT_ENOUGH, 606)                                                                             \
    CODE(ERROR_SHOP_OUT_OF_DATE, 607)                                                                                  \
    CODE(ERROR_SHOP_ITEM_NOT_ENOUGH, 608)                                                                              \
    CODE(ERROR_SHOP_COST_TYPE_WRONG, 609)                                                                              \
    CODE(ERROR_SHOP_CACHE_NOT_FOUND, 610)                                                                              \
    CODE(ERROR_SYNTHESIS_ITEM_NOT_FOUND, 650)                                                                          \
    CODE(ERROR_SYNTHESIS_TARGET_NOT_FOUND, 651)                                                                        \
    CODE(ERROR_SYNTHESIS_ITEM_NOT_ENOUGH, 652)                                                                         \
    CODE(ERROR_SYNTHESIS_COST_NOT_ENOUGH, 653)                                                                         \
    CODE(ERROR_SYNTHESIS_FAILED_TO_REDEEM_ITEM, 654)                                                                   \
    CODE(ERROR_SYNTHESIS_ITEM_REDIS_ERROR, 655)                                                                        \
    CODE(ERROR_SYNTHESIS_ITEM_DIFFERENCE, 656)                                                                         \
    CODE(ERROR_SYNTHESIS_MORE_REQUEST, 657)                                                                            \
    CODE(ERROR_SYNTHESIS_MORE_NUMBER, 658)                                                                             \
    CODE(ERROR_ASA_CARD_NOT_FOUND, 660)                                                                                \
    CODE(ERROR_ASA_ITEM_NOT_ENOUGH, 661)                                                                               \
    CODE(ERROR_ASA_COST_NOT_ENOUGH, 662)                                                                               \
    CODE(ERROR_ASA_FAILED_TO_COST, 663)                                                                                \
    CODE(ERROR_ASA_ITEM_NOT_FOUND, 664)                                                                                \
    CODE(ERROR_ASA_ALREADY_ACTIVATED, 665)                                                                             \
    CODE(ERROR_ACHIEVEMENT_NOT_FOUND, 670)                                                                             \
    CODE(ERROR_ACHIEVEMENT_REWARD_NOT_FOUND, 671)                                                                      \
    CODE(ERROR_ACHIEVEMENT_NOT_MATCH, 672)                                                                             \
    CODE(ERROR_RECOMMEND_ALREADY_EXIST, 680)                                                                           \
    CODE(ERROR_RECOMMEND_LIMIT_REACHED, 681)                                                                           \
    CODE(ERROR_RECOMMEND_OWNER_ERROR, 682)                                                                             \
    CODE(ERROR_RECOMMEND_REWARD_NOT_FOUND, 683)                                                                        \
    CODE(ERROR_RECOMMEND_DAYS_REACHED_NOT_YET, 684)                                                                    \
    CODE(ERROR_RECOMMEND_ENTITY_NOT_FOUND, 685)                                                                        \
    CODE(ERROR_MATCH_INVITE_WAITING, 690)                                                                              \
    CODE(ERROR_MATCH_INVITE_NOT_FOUND, 691)                                                                            \
    CODE(ERROR_MATCH_INVITE_OFFLINE, 692)                                                                              \
    CODE(ERROR_GUILD_MATCH_INVITE_NONE, 700)                                                                           \
    CODE(ERROR_GUILD_FIXED_CARD_LEVEL_GAME, 702)                                                                       \
    CODE(ERROR_GUILD_NORMAL_GAME_2V2, 704)                                                                             \
    CODE(ERROR_GUILD_MATCH_INVITE_GAME_TYPE, 720)                                                                      \
    CODE(ERROR_MATCH_ALREADY_EXISTS, 800)                                                                              \
    CODE(ERROR_MATCH_ALREADY_REGISTERED, 801)                                                                          \
    CODE(ERROR_FORTUNEWHEEL_TYPE, 810)                                                                                 \
    CODE(ERROR_FORTUNEWHEEL_ARENA, 811)                                                                                \
    CODE(ERROR_FORTUNEWHEEL_REWARD, 812)                                                                               \
    CODE(ERROR_FORTUNEWHEEL_COST, 813)                                                                                 \
    CODE(ERROR_LIMIT_GET_SERIAL, 820)                                                                                  \
    CODE(ERROR_LIMIT_IN_BACKPACK, 821)                                                                                 \
    CODE(ERROR_LIMIT_SET_SERIAL, 822)                                                                                  \
    CODE(ERROR_LIMIT_CHECK, 823)                                                                                       \
    CODE(ERROR_SALE_NOT_FOUND, 830)                                                                                    \
    CODE(ERROR_SALE_LIMIT, 831)                                                                                        \
    CODE(ERROR_SALE_CANT, 832)                                                                                         \
    CODE(ERROR_SALE_NUMBER, 833)                                                                                       \
    CODE(ERROR_ALREADY_GOT_LOGINREWARD, 840)                                                                           \
    CODE(ERROR_MAP_API_NOT_FOUND, 850)                                                                                 \
    CODE(ERROR_MAP_DATA_RELOAD, 851)                                                                                   \
    CODE(ERROR_MAP_DATA_EXCEPTION, 852)                                                                                \
    CODE(ERROR_MAP_DISTANCE_EXCEED, 853)                                                                               \
    CODE(ERROR_MISSION_PASSED_PREVIOUS_NOT_YET, 899)                                                                   \
    CODE(ERROR_MISSION_ENTITY_NOT_FOUND, 900)                                                                          \
    CODE(ERROR_MISSION_FAILED_TO_ACCPET, 901)                                                                          \
    CODE(ERROR_MISSION_FAILED_TO_RESOLVE, 902)                                                                         \
    CODE(ERROR_MISSION_TRIGGER_BATTLE, 903)                                                                            \
    CODE(ERROR_MISSION_FAILED_TO_RECEIVE, 904)                                                                         \
    CODE(ERROR_MISSION_FAILED_TO_REPLACE, 905)                                                                         \
    CODE(ERROR_MISSION_FAILED_TO_COST, 906)                                                                            \
    CODE(ERROR_MISSION_COST_NOT_ENOUGH, 907)                                                                           \
    CODE(ERROR_MISSION_PLAYER_LV_NOT_ENOUGH, 908)                                                                      \
    CODE(ERROR_MISSION_NOT_IN_RANDOM, 909)                                                                             \
    CODE(ERROR_MISSION_STATIC_NOT_FOUND, 910)                                                                          \
    CODE(ERROR_MISSION_EVENT_ENTITY_NOT_FOUND, 911)                                                                    \
    CODE(ERROR_MISSION_CATEGORY_EXCEPTION, 912)                                                                        \
    CODE(ERROR_MISSION_CLASS_NOT_FOUND, 913)                                                                           \
    CODE(ERROR_MISSION_ACCEPT_LV_NOT_ENOUGH, 914)                                                                      \
    CODE(ERROR_MISSION_NOT_FOUND_IN_BACKPACK, 915)                                                                     \
    CODE(ERROR_MISSION_ALREADY_EXPIRED, 916)                                                                           \
    CODE(ERROR_MISSION_NOT_FOUND_IN_MAP, 917)                                                                          \
    CODE(ERROR_MISSION_BOUNTY_FINISHED, 918)                                                                           \
    CODE(ERROR_MISSION_ALIEN_CPATURED, 919)                                                                            \
    CODE(ERROR_MISSION_CACHE_EXCEPTION, 920)                                                                           \
    CODE(ERROR_MISSION_TYPE_EXCEPTION, 921)                                                                            \
    CODE(ERROR_MISSION_COUNT_NOT_ENOUGH, 922)                                                                          \
    CODE(ERROR_MISSION_ALREADY_RECEIVED, 923)                                                                          \
    CODE(ERROR_MISSION_ASSIGN_INFO_EXCEPTION, 924)                                                                     \
    CODE(ERROR_MISSION_GASHAPON_EXCEPTION, 925)                                                                        \
    CODE(ERROR_MISSION_PERMANENT_NOT_ENOUGH, 926)                                                                      \
    CODE(ERROR_MISSION_DONT_NEED_RESET, 927)                                                                           \
    CODE(ERROR_MISSION_LURE_ENTITY_NOT_FOUND, 928)                                                                     \
    CODE(ERROR_MISSION_RECORD_FAILED_TO_PARSE, 929)                                                                    \
    CODE(ERROR_EVENT_NOT_FOUND_IN_BACKPACK, 930)                                                                       \
    CODE(ERROR_EVENT_ENTITY_NOT_FOUND, 931)                                                                            \
    CODE(ERROR_EVENT_ALREADY_EXPIRED, 932)                                                                             \
    CODE(ERROR_SUPPLY_PLACE_NOT_FOUND, 935)                                                                            \
    CODE(ERROR_SUPPLY_RECEIVED, 936)                                                                                   \
    CODE(ERROR_SUPPLY_REWARD_NOT_FOUND, 937)                                                                           \
    CODE(TIMEOUT, 1000)                                                                                                \
    CODE(DISCONNECTED, 1001)                                                                                           \
    CODE(FAILED, 1002)                                                                                                 \
    CODE(WAITING, 1003)                                                                                                \
    CODE(ACCOUNT_NOT_OBTAINED, 1004)                                                                                   \
    CODE(DISCARD, 1005)                                                                                                \
    CODE(WAITING_BY_OTHERS, 1006)                                                                                      \
    CODE(ERROR_PVP_OPPONENT_NOT_FOUND, 1010)                                                                           \
    CODE(ERROR_PVP_OPPONENT_NOT_JOIN, 1011)                                                                            \
    CODE(ERROR_PVP_CURRENT_SEASON_NOT_FOUND, 1012)                                                                     \
    CODE(ERROR_PVP_DECK_EXCEPTION, 1013)                                                                               \
    CODE(ERROR_PVP_CARD_LIST_EXCEPTION, 1014)                                                                          \
    CODE(ERROR_PVP_EXCEED_TIME, 1015)

namespace WLClient {

// 1000 to 1006 are set by the client, all others by the server.
enum class ErrorCode : std::int32_t
{
// Turns an entry of the list into an enumerator, for example CODE(TIMEOUT, 1000) into TIMEOUT =
// 1000 with a comma. The comma after the last one is allowed in an enumeration. The list takes the
// macro as its parameter, so error_code.cpp can pass a different one and get the case labels of
// ToString from the same entries.
#define WL_ERROR_CODE(name, number) name = number,
    // Each number is written out, so entries can be inserted or moved without shifting others. The
    // codec carries an enumeration as its 32-bit number, so changing a number changes what the
    // other end understands, while a new name affects only the source and the log. Names can be
    // close and still differ in value: ERROR_INVALID_PARAMS is -6 and ERROR_INVALID_PARAM is 3.
    // SUCCEED is 0, so a value-initialised ErrorCode{} reads as success; code that needs "no
    // result yet" has to set another value explicitly. A new number must be unused, or the switch
    // in ToString won't compile.
    WL_ERROR_CODES(WL_ERROR_CODE)
#undef WL_ERROR_CODE
};

// Its name for the log, or its number when it has none.
std::string ToString(ErrorCode code);

// The request was or may be lost: reconnect and retry it.
constexpr bool IsLostConnection(ErrorCode code)
{
    // Just these two codes, 1000 and 1001, qualify. The other client codes, such as FAILED (1002)
    // and DISCARD (1005), give false, and so do ERROR_NETWORK (-10) and ERROR_NETWORK_ERROR (1) in
    // spite of their names, because those are results that the server sets. The test looks at the
    // code alone and doesn't tell whether the server carried out the request before the connection
    // was lost. A code added to the client's range counts as a lost connection only if it is added
    // to this comparison too.
    return code == ErrorCode::TIMEOUT || code == ErrorCode::DISCONNECTED;
}

} // namespace WLClient

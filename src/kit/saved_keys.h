// The keys under which the game keeps values from run to run (StoredSettings), or while it runs (KSGameData). Renaming
// one loses what players have stored.
#pragma once

#include <string_view>

namespace KSGlobalDefine {

// Device and player settings
constexpr std::string_view SAVEKEY_LANGUAGE = "Language";
// The constant speaks of skipping, the stored text of the music itself, so the key doesn't tell
// whether true means silence. Take that from the code that reads it before changing either.
constexpr std::string_view SAVEKEY_SKIPBGM = "BackgroundMusic";
// As with the music, the constant says skip and the text doesn't.
constexpr std::string_view SAVEKEY_SKIPSOUNDEFFECT = "BackgroundSoundEffect";
constexpr std::string_view SAVEKEY_ENABLE_HIGH_FRAME_RATE = "EnableHighFrameRate";
constexpr std::string_view SAVEKEY_ENABLE_AA = "EnableAA";
constexpr std::string_view SAVEKEY_ENABLE_AR = "EnableAR";
// An entry apart from EnableAR: storing one leaves the other as it was, so code that depends on
// both has to read both.
constexpr std::string_view SAVEKEY_HARDWARE_SUPPORT_AR = "HardwareSupportAR";
constexpr std::string_view SAVEKEY_CAPTURE_BATTLE_AR = "CaptureBattleAR";
constexpr std::string_view SAVEKEY_FILTER_CLAN_CHAT = "FilterClanChat";
constexpr std::string_view SAVEKEY_SKIP_CHEST_PERFORMANCE = "SkipChestPerformance";
constexpr std::string_view SAVEKEY_CARD_DECK_SORT = "CardDeckSort";
constexpr std::string_view SAVEKEY_POLICIES_ACCEPTED = "PoliciesAccepted";
constexpr std::string_view SAVEKEY_COUNTRY_CODE = "CountryCode";
constexpr std::string_view SAVEKEY_PUBLIC_IP = "PublicIP";
constexpr std::string_view SAVEKEY_SUNRISESUNSET_CACHE = "SunriseSunsetCache";

// The account. The code that logs it in is a secret: it is stored in Credentials
constexpr std::string_view SAVEKEY_MEMBER_RCODE = "MemberRCode";
constexpr std::string_view SAVEKEY_SOCIAL_ID = "SocialID";
// Stored apart from the ID above. When the account changes, both have to be replaced, or the name
// of one is shown with the ID of another.
constexpr std::string_view SAVEKEY_SOCIAL_NAME = "SocialName";
constexpr std::string_view SAVEKEY_ACCOUNT_ID = "AccountID";
constexpr std::string_view SAVEKEY_FAST_LOGIN_OFF = "FastLoginOff";
constexpr std::string_view SAVEKEY_DL_INVITATION_SRC_ACCOUNT = "DLInvitationSrcAccount";
constexpr std::string_view SAVEKEY_DL_INVITATION_METHOD = "DLInvitationMethod";

// What the player saw last, to show what has changed since
constexpr std::string_view SAVEKEY_CACHE_AP = "CacheAP";
// Each figure has an entry of its own. To show a change once, compare first and store the new
// figure afterwards: in the other order there is no difference left, and without storing, the same
// change appears again.
constexpr std::string_view SAVEKEY_CACHE_EXP = "CacheExp";
constexpr std::string_view SAVEKEY_CACHE_ACCOUNT_LV = "CacheAccountLv";
constexpr std::string_view SAVEKEY_CACHE_GOLD = "CacheGold";
constexpr std::string_view SAVEKEY_CACHE_STONE = "CacheStone";
constexpr std::string_view SAVEKEY_CHEST_SLOT = "ChestSlot";
constexpr std::string_view SAVEKEY_CACHE_WINCHEST_COUNT = "CacheWinChestCount";
// The stored text shares no word with the constant. When looking for uses or for stored data,
// search for both.
constexpr std::string_view SAVEKEY_LASTARENA = "PlayerTrophy";
constexpr std::string_view SAVEKEY_LASTFRIENDSSOCIAL = "LastFriendsSocial";
constexpr std::string_view SAVEKEY_LASTUSERPANELSTATE = "LastUserPanelState";
constexpr std::string_view SAVEKEY_CARD_EVOLUTION = "CardEvolution";
constexpr std::string_view SAVEKEY_NEW_TYPE_STARTED = "NewTypeStarted";
// To append a suffix, build a std::string from this first: a string_view owns no characters and
// can't grow. Other keys mustn't begin with this text, or they could coincide with a completed
// one.
constexpr std::string_view SAVEKEY_NEW_MISSION_TIMESTAMP_PREFIX = "NewMissionTimestamp";
// The text is in capitals with underscores, unlike its neighbours. Bringing it into line would
// count as renaming.
constexpr std::string_view SAVEKEY_POPUPNEWS_LAST_SHOWN_VERSION = "POPUPNEWS_LAST_SHOWN_VERSION";
constexpr std::string_view SAVEKEY_NEWS_NOTICE = "NewsNotice";
constexpr std::string_view SAVEKEY_NOTIFICATION = "WLNotification";
constexpr std::string_view SAVEKEY_GUILD_LATEST_CHAT = "GuildLatestChat";
constexpr std::string_view SAVEKEY_GUILD_CHAT_SAVE = "GuildChatSave";

// One-time flags
constexpr std::string_view SAVEKEY_FIRST_AVATAR_CHANGE = "FirstChangeAvatar";
constexpr std::string_view SAVEKEY_FIRST_CHANGE_NAME = "FirstChangeName";
constexpr std::string_view SAVEKEY_FIRST_BUY_WEAPON = "FirstBuyWeapon";
constexpr std::string_view SAVEKEY_FIRST_PVE_VICTORY = "FirstPveVictory";
// FirstPveVictory is the beginning of this text. The two stay apart while keys are compared whole,
// but removing entries by prefix would take both.
constexpr std::string_view SAVEKEY_FIRST_PVE_VICTORY_CHEST = "FirstPveVictoryChest";
constexpr std::string_view SAVEKEY_FIRST_LURE_BUY = "FIRST_LURE_BUY";
// Begins with the whole of FIRST_LURE_BUY, so here too a match by prefix would catch two entries.
constexpr std::string_view SAVEKEY_FIRST_LURE_BUY_BACKPACK_PATH = "FIRST_LURE_BUY_BACKPACK_PATH";
constexpr std::string_view SAVEKEY_FIRST_LURE_ID = "FIRST_LURE_ID";
constexpr std::string_view SAVEKEY_BRANCH_UNLOCKED = "BranchUnlocked";
// Worded for the locked state, whereas BranchUnlocked above is worded for the unlocked one. A
// default of false therefore reads as open here and as closed there.
constexpr std::string_view SAVEKEY_PVP_LOCKED = "PvpLocked";
constexpr std::string_view SAVEKEY_HAS_MATCHED_BEFORE = "HasMatchedBefore";
constexpr std::string_view SAVEKEY_HAS_STREAK_TIP = "HasStreakTip";
constexpr std::string_view SAVEKEY_TRAINING = "TrainingData";
constexpr std::string_view SAVEKEY_ACHIEVEMENT_FACEBOOK_LIKE = "AchievementFacebookLike";
constexpr std::string_view SAVEKEY_ACHIEVEMENT_TWITTER_FOLLOW = "AchievementTwitterFollow";
constexpr std::string_view SAVEKEY_ACHIEVEMENT_JOIN_DISCORD = "AchievementJoinDiscord";
// The text is also the stem of the next two keys. They are three entries, and removing this one
// leaves the day and the count in place.
constexpr std::string_view SAVEKEY_ALREADY_STORECOMMENT = "StoreComment";
constexpr std::string_view SAVEKEY_STORECOMMENT_DAY = "StoreComment_Day";
constexpr std::string_view SAVEKEY_STORECOMMENT_THIS_YEAR_COUNT = "StoreCommentThisYearCount";

// Campaign, map and battles
constexpr std::string_view SAVEKEY_ENTER_PVE_PLACE_ID = "EnterPVEPlaceID";
constexpr std::string_view SAVEKEY_LAST_CAMPAIGN_ID = "LastCampaignID";
// Kept apart from LastCampaignID: writing one doesn't move the other.
constexpr std::string_view SAVEKEY_PLAY_CAMPAIGN_ID = "PlayCampaignID";
constexpr std::string_view SAVEKEY_GAME_MAP_INITED = "GameMapInited";
constexpr std::string_view SAVEKEY_GOTO_PAGE = "GotoPage";
// The spelling is part of the key. Code that writes the text out by hand instead of using the
// constant has to match it letter for letter.
constexpr std::string_view SAVEKEY_PVE_SUMMERY = "PveSummery";
constexpr std::string_view SAVEKEY_SIMULATE_RACE = "SimulateRace";
constexpr std::string_view SAVEKEY_BATTLE_VICTORY = "BattleVictory";
constexpr std::string_view SAVEKEY_BATTLE_IS_AUTO = "BattleIsAuto";
constexpr std::string_view SAVEKEY_BATTLE_SPEEDUP = "BattleSpeedup";
constexpr std::string_view SAVEKEY_MATCH_RESULT = "MatchResult";
// Stored as RecordKey, which mentions neither the lobby nor a replay; a search for the constant's
// words won't find the stored entry.
constexpr std::string_view SAVEKEY_LOBBY_REPLAY = "RecordKey";
constexpr std::string_view SAVEKEY_AMMO_IS_ZERO = "AMMO_IS_ZERO";
// The one constant here without the SAVEKEY_ prefix, so a search for that prefix misses it.
constexpr std::string_view BATTLE_CAMPAIGN_FIRST_REWARD = "CAMPAIGN_FIRST_REWARD";

// The first steps: the guide sets these while the program runs
constexpr std::string_view SAVEKEY_BRANCH_FTUE_BATTLE = "BranchFTUEBattle"; // Whether the next result is kept under:
// Clearing the flag above doesn't clear this. A result from an earlier battle stays readable until
// it is overwritten or removed.
constexpr std::string_view SAVEKEY_BRANCH_FTUE_BATTLE_RESULT = "BranchFTUEBattleResult";
constexpr std::string_view SAVEKEY_BATTLE_LOSE_START_FTUE = "BattleLoseStartFTUE";
constexpr std::string_view SAVEKEY_HIDE_CAMPAIGN_CHALLENGES = "HideCampaignUIChallengeLayout";
constexpr std::string_view SAVEKEY_ENFORCE_MAP_OBJECTS = "EnforceMapObjectInstantiate";
constexpr std::string_view SAVEKEY_SKIP_NEXT_SCANNER_INVENTORY = "SkipNextScannerInventoryOpen";

// Notices
constexpr std::string_view SAVEKEY_NOTIFICATION_CACHE_IDS = "NotificationCacheIDs";
constexpr std::string_view SAVEKEY_IOS_PUSH_NOTIFICATION_PERMISSION_ASKED = "IOSPushNotificationPermissionAsked";
constexpr std::string_view SAVEKEY_IS_SHOW_INTERSTITIAL_AD_BY_CACHE = "ShowInterstitialADByCache";
// The text drops the constant's word RECOMMEND.
constexpr std::string_view SAVEKEY_RECOMMEND_RECEIVE_ALL_TIME = "ReceiveAllTime";

// The guide to capturing aliens: how it changes the encounter
constexpr std::string_view SAVEKEY_CAPTURE_GUIDE_REQUEST_PERMISSION = "RequestCameraPermission";
// The guide's changes are separate entries, not one record. Whoever ends the guide has to clear
// each one that was set, or the leftover still applies wherever it is read.
constexpr std::string_view SAVEKEY_CAPTURE_GUIDE_MODE = "CaptureGuideMode";
constexpr std::string_view SAVEKEY_CAPTURE_GUIDE_ALIEN_EXTRA_DAMAGE = "CaptureGuideAlienExtraDamage";
constexpr std::string_view SAVEKEY_CAPTURE_GUIDE_ALIEN_HP = "CaptureGuideAlienHP";
constexpr std::string_view SAVEKEY_CAPTURE_GUIDE_AGENT_MAX_AMMO = "CaptureGuideAgentMaxAmmo";
// The text is spelled differently from the constant, so use the constant and don't type the key.
constexpr std::string_view SAVEKEY_CAPTURE_GUIDE_AGENT_DAMAGE = "CaptureGuideAgentDamge";
constexpr std::string_view SAVEKEY_CAPTURE_GUIDE_ALIEN_ACTION_SPEED = "CaptureGuideAlienActionSpeed";
constexpr std::string_view SAVEKEY_CAPTURE_GUIDE_ALIEN_TOUGH = "CaptureGuideAlienTough";
constexpr std::string_view SAVEKEY_CAPTURE_GUIDE_DISABLE_CAPTURE_HP_COEFFICIENT =
    "CaptureGuideDisableCaptureHPCoefficient";
// This and the next two are worded for what they turn off: true is the exception, false the
// ordinary encounter.
constexpr std::string_view SAVEKEY_CAPTURE_GUIDE_DISABLE_AGENT_AMMO = "CaptureGuideDisableAgentAmmo";
constexpr std::string_view SAVEKEY_CAPTURE_GUIDE_DISABLE_AGENT_HEALTH = "CaptureGuideDisableAgentHealth";
constexpr std::string_view SAVEKEY_CAPTURE_GUIDE_DISABLE_AGENT_WEAPON = "CaptureGuideDisableAgentWeapon";
// Several keys here concern ammo: the one that disables it, this one, the fake cost and the one
// about running out. Nothing in the keys ranks them, so check the reading code before setting more
// than one.
constexpr std::string_view SAVEKEY_CAPTURE_GUIDE_INFINITY_AGENT_AMMO = "CaptureGuideInfinityAgentAmmo";
constexpr std::string_view SAVEKEY_CAPTURE_GUIDE_FAKE_AMMO_COST = "CaptureGuideFakeAmmoCost";
constexpr std::string_view SAVEKEY_CAPTURE_GUIDE_NO_FAILURE_IF_OUT_OF_AMMO = "CaptureGuideNoFailureIfOutOfAmmo";
constexpr std::string_view SAVEKEY_CAPTURE_GUIDE_ALIEN_UNDEAD = "CaptureGuideAlienUndead";
constexpr std::string_view SAVEKEY_CAPTURE_GUIDE_AGENT_UNDEAD = "CaptureGuideAgentUndead";
// This text, the next one and RequestCameraPermission lack the CaptureGuide prefix that the rest
// of the group has. Clearing the guide's values by that prefix would leave these three behind.
constexpr std::string_view SAVEKEY_CAPTURE_GUIDE_IS_USE_BLACKMASK = "IsUseBlackMask";
constexpr std::string_view SAVEKEY_CAPTURE_GUIDE_SHOULD_WAIT_READY = "ShouldWaitForReady";

} // namespace KSGlobalDefine

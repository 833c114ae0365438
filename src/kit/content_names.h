// The names by which code finds content: packages, pictures, colours, animations, effects and marked objects.
#pragma once

#include <string_view>

namespace KSGlobalDefine {

// Content packages
constexpr std::string_view BUNDLE_MAP = "battle/map";
// A package is named by its whole path, which can't be derived from the constant: BUNDLE_LOBBY is
// "lobby/ui", BUNDLE_SHOP is "shop/bundle".
constexpr std::string_view BUNDLE_COMMON_BATTLE = "battle/common";
constexpr std::string_view BUNDLE_AI = "battle/ai";
constexpr std::string_view BUNDLE_LOBBY = "lobby/ui";
constexpr std::string_view BUNDLE_SCENE = "resource/scene";
constexpr std::string_view BUNDLE_MOD = "resource/mod";
constexpr std::string_view BUNDLE_IK = "battle/ik";
constexpr std::string_view BUNDLE_OUTFIT_ITEM = "outfit/item";
constexpr std::string_view BUNDLE_SHOP = "shop/bundle";
constexpr std::string_view BUNDLE_LOADING = "resource/loading";

// Pictures
constexpr std::string_view IMG_LOCK = "ImgLock";
constexpr std::string_view IMG_FINISH = "ImgFinish";
// The prefix is part of the name and differs within this group: "Card_" from here on, "Img" above.
constexpr std::string_view IMG_SAND = "Card_Sand";
constexpr std::string_view IMG_STONE = "Card_Stone";
constexpr std::string_view IMG_ENERGY = "Card_Energy";

// Colours of the theme
constexpr std::string_view AMOUNT_NOT_ENOUGH_COLOR = "not-enough";
// The value names a role, not a shade, so the shade is up to the theme.
constexpr std::string_view CARD_EXP_MAX_COLOR = "full";
constexpr std::string_view PROPERTY_FORM_CHANGER = "form-changer";
constexpr std::string_view PROPERTY_SPITTER = "spitter";
constexpr std::string_view PROPERTY_ENERGIZED = "energized";
constexpr std::string_view PROPERTY_BITER = "biter";
constexpr std::string_view PROPERTY_ARMORED = "armored";
// The dark variants repeat the five keys above in the same order with "-dark" added. Nothing
// derives one from the other, so a renamed property needs both lines changed.
constexpr std::string_view PROPERTY_FORM_CHANGER_DARK = "form-changer-dark";
constexpr std::string_view PROPERTY_SPITTER_DARK = "spitter-dark";
constexpr std::string_view PROPERTY_ENERGIZED_DARK = "energized-dark";
constexpr std::string_view PROPERTY_BITER_DARK = "biter-dark";
constexpr std::string_view PROPERTY_ARMORED_DARK = "armored-dark";

// The same in texts, as tags
constexpr std::string_view COLOR_STRING1 = "<color=gain>";
// A fixed white in hexadecimal. Its two neighbours refer to colours by name. All three tags only
// open a colour, so the text that uses one has to add the end tag.
constexpr std::string_view COLOR_STRING2 = "<color=#FFFFFF>";
constexpr std::string_view COLOR_STRING3 = "<color=lack>";
// Opens two tags after a space that sets it off from the text before. What follows stands inside
// both, and the size, opened last, has to be closed first.
constexpr std::string_view CARD_DETAIL_DIFF_PREFIX = " <color=gain><size=26>";

// Animation names of units and the avatar
constexpr std::string_view ANIMATION_RUN = "RUN";
constexpr std::string_view ANIMATION_MOVE = "MOVE";
constexpr std::string_view ANIMATION_READY = "READY";
constexpr std::string_view ANIMATION_BIRTH = "BIRTH";
constexpr std::string_view ANIMATION_JUMP = "JUMP";
// The number is part of the name: plain "ATTACK" would be a different animation.
constexpr std::string_view ANIMATION_ATTACK = "ATTACK1";
constexpr std::string_view ANIMATION_DEATH = "DEATH";
constexpr std::string_view ANIMATION_HIT = "HIT";
// The first of the series has no number, so a name built as "HIT" plus an index would fail for 1:
// the names are "HIT", "HIT2" and "HIT3".
constexpr std::string_view ANIMATION_HIT2 = "HIT2";
constexpr std::string_view ANIMATION_HIT3 = "HIT3";
constexpr std::string_view ANIMATION_IDLE_1 = "IDLE1";
constexpr std::string_view ANIMATION_WIN = "WIN";
// Mixed case, numbered like the plain hits. Comparing string views is case-sensitive, so "SPHIT"
// is not this name.
constexpr std::string_view ANIMATION_SPHIT = "SpHIT";
constexpr std::string_view ANIMATION_SPHIT2 = "SpHIT2";
constexpr std::string_view ANIMATION_SPHIT3 = "SpHIT3";
// The gun variants put "Gun_" before the plain name: "READY" becomes "Gun_READY". Only birth,
// ready, win and death have one here, so adding the prefix to "RUN" gives a name that this list
// doesn't know.
constexpr std::string_view ANIMATION_BIRTH_GUN = "Gun_BIRTH";
constexpr std::string_view ANIMATION_READY_GUN = "Gun_READY";
constexpr std::string_view ANIMATION_WIN_GUN = "Gun_WIN";
constexpr std::string_view ANIMATION_DEATH_GUN = "Gun_DEATH";

// How large a unit's model is shown, and where: an entry of the unit's scales
constexpr std::string_view UNITSCALE_MAP = "map";
constexpr std::string_view UNITSCALE_CARD = "card";
// A key of its own beside "card": looking up one entry doesn't give the other.
constexpr std::string_view UNITSCALE_CARD_POSITION = "card_position";
constexpr std::string_view UNITSCALE_AVATAR = "avatar";
constexpr std::string_view UNITSCALE_CAPTURE = "capture";
constexpr std::string_view UNITSCALE_YOU_WIN = "you_win";
constexpr std::string_view UNITSCALE_ENGAGE = "engage";
// The "ar_" keys add a prefix to those of the capture: "capture_weapon" becomes
// "ar_capture_weapon". The exception is "ar_capture_dis", which has no plain counterpart here.
constexpr std::string_view UNITSCALE_AR_CAPTURE = "ar_capture";
constexpr std::string_view UNITSCALE_AR_CAPTURE_DIS = "ar_capture_dis";
constexpr std::string_view UNITSCALE_CAPTURE_WEAPON = "capture_weapon";
// The weapon's rotation is a separate entry too, named by the weapon's key plus "_rotation".
constexpr std::string_view UNITSCALE_CAPTURE_WEAPON_ROTATION = "capture_weapon_rotation";
constexpr std::string_view UNITSCALE_FACE_CAMERA = "face_camera";
constexpr std::string_view UNITSCALE_AR_CAPTURE_WEAPON = "ar_capture_weapon";
constexpr std::string_view UNITSCALE_AR_CAPTURE_WEAPON_ROTATION = "ar_capture_weapon_rotation";

// How a unit dies: an entry of the unit's death effects
constexpr std::string_view UNIT_DEATH_EFFECTS_PRE_ANI = "PreAni";
constexpr std::string_view UNIT_DEATH_EFFECTS_HIT_TIME = "HitTime";

// Effects on the map
constexpr std::string_view VFX_MAP_LEGENDARY = "Effect_Map_Legendary";
constexpr std::string_view VFX_MAP_EPIC = "Effect_Map_Epic";
constexpr std::string_view VFX_MAP_POPUP = "Effect_Map_Popup";
constexpr std::string_view VFX_MAP_RARE = "Effect_Map_Rare";

// Tags of scene objects
constexpr std::string_view TAG_WEAKNESS = "MWeakness";
constexpr std::string_view TAG_AGENT_COLLIDER = "MAgentCollider";
constexpr std::string_view TAG_BUILIDING = "MBuilding";
constexpr std::string_view TAG_AGENT_CIRCLE = "MAgentCircle";
constexpr std::string_view TAG_AGENT_SUPPLY = "MAgentSupply";
// The value shares little with the constant's name: to find the marked objects, search the content
// for "MAgentView".
constexpr std::string_view TAG_AGENT_ALIEN_GET_PLACE = "MAgentView";
constexpr std::string_view TAG_AGENT_ALIEN_CULLING = "MAgentAlienCulling";
// The tags above put an extra "M" before the name; here the M belongs to "Map".
constexpr std::string_view TAG_MAP_BRANCH = "MapBranch";

// Battle scenes
constexpr std::string_view BATTLE_LOCATE_MAP = "Map01001";

// Achievement keywords of social actions
constexpr std::string_view ACHIEVEMENT_FACEBOOK_LIKE = "FacebookLike";
constexpr std::string_view ACHIEVEMENT_TWITTER_FOLLOW = "TwitterFollow";
// The action comes first here but last in the two above, so these keywords can't be assembled from
// a service and an action by one pattern.
constexpr std::string_view ACHIEVEMENT_JOIN_DISCORD = "JoinDiscord";

// The place id of an alien spawned by the QA tools
constexpr std::string_view QA_TOOLS_KEYWORD = "QATools";

} // namespace KSGlobalDefine

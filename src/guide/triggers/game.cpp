// Triggers that ask the game's features.
#include "app/location_permission.h"
#include "base/dates.h"
#include "capture/actors/weapon.h"
#include "capture/ar/ar_mode.h"
#include "capture/capture_utility.h"
#include "capture/capture_world.h"
#include "capture/hud/capture_hud.h"
#include "cards/page/card_page.h"
#include "coreobjects/links.h"
#include "coreobjects/records/player/player_entities.h"
#include "datacenters/arenas.h"
#include "datacenters/campaign.h"
#include "datacenters/data_center.h"
#include "engine/services/stored_settings.h"
#include "guide/machine/finders.h"
#include "guide/machine/guide_function.h"
#include "guide/triggers/comparison.h"
#include "kit/guide_flags.h"
#include "kit/saved_keys.h"
#include "lobby/avatar_choices.h"
#include "lobby/lobby.h"
#include "progression/branches/branch_entry.h"
#include "shop/chests/chest_slots.h"
#include "ui/windows/window_manager.h"

#include <algorithm>

using CoreObjects::CardEntity;
using CoreObjects::MissionEntity;
using DataCenter::Account;

namespace Guides {

namespace {

// Measured and compared

GUIDE_TRIGGER(GuideTriggerBranchBountyCount, ("CmpType", "Count", "Finder"),
              [](CmpType how, int count, ObjectFinder finder) {
                  const auto* const bounty = finder.FindComponent<KSUIBranchBounty>();
                  return bounty && Compare(how, bounty->CheckBattleTimes(), count);
              });

GUIDE_TRIGGER(GuideTriggerCampaignProgress, ("CmpType", "Count"),
              [](CmpType how, int count) { return Compare(how, KSGameTools::NumberOfPasses(Account()), count); });

GUIDE_TRIGGER(GuideTriggerCardAvailableCount, ("CardType", "CmpType", "Count"),
              [](KSGlobalEnum::CARD_TYPE type, CmpType how, int count) {
                  int held = 0;
                  for (const CardEntity* const owned : ResolveAll<CardEntity>(Account().CardBackpack())) {
                      const auto* const card = CoreObjects::Card::Resolve(owned->Template());
                      held += card && owned->Count() > 0 && card->Type() == static_cast<int>(type);
                  }
                  return Compare(how, held, count);
              });

std::int64_t SecondsOf(int days, int hours, int minutes, int seconds)
{
    return days * Dates::SecondsPerDay + hours * 3600 + minutes * 60 + seconds;
}

GUIDE_TRIGGER(GuideTriggerCheckAccountCreateTime, ("Days", "Hours", "Minutes", "Seconds", "CmpType"),
              [](int days, int hours, int minutes, int seconds, CmpType how) {
                  return Compare(how, Time::UtcSeconds() - Account().CreateDate(),
                                 SecondsOf(days, hours, minutes, seconds));
              });

// The stored time itself, or how long ago it was.
struct GuideTriggerCompareEpochSecondsKey : GuideTrigger
{
    static void Describe(auto& type)
    {
        using This = GuideTriggerCompareEpochSecondsKey;
        type.Field("_IsGuideKey", &This::IsGuideKey);
        type.Field("_KeyName", &This::KeyName);
        type.Field("_RelatedToCurrent", &This::RelatedToCurrent);
        type.Field("Days", &This::Days);
        type.Field("Hours", &This::Hours);
        type.Field("Minutes", &This::Minutes);
        type.Field("Seconds", &This::Seconds);
        type.Field("CmpType", &This::How);
    }
    bool TestTriggered() const override
    {
        const std::int64_t stored = StoredSettings::Int(IsGuideKey ? GuideFlags::SettingOf(KeyName) : KeyName);
        return Compare(How, RelatedToCurrent ? Time::UtcSeconds() - stored : stored,
                       SecondsOf(Days, Hours, Minutes, Seconds));
    }

    bool IsGuideKey = false, RelatedToCurrent = true;
    std::string KeyName;
    int Days = 0, Hours = 0, Minutes = 0, Seconds = 0;
    CmpType How = CmpType::Equals;
};
GUIDE_CLASS(GuideTriggerCompareEpochSecondsKey);

bool CompareBar(Ref<KSHealthBar> KSCaptureUI::*bar, CmpType how, float fraction)
{
    return KSCaptureWorld::Instance && Compare(how, (KSCaptureWorld::UI().*bar)->CurrentFraction(), fraction);
}
GUIDE_TRIGGER(GuideTriggerCheckCaptureAgentAmmo, ("CmpType", "Fraction"),
              [](CmpType how, float fraction) { return CompareBar(&KSCaptureUI::AgentAmmoBar, how, fraction); });
GUIDE_TRIGGER(GuideTriggerCheckCaptureAgentLife, ("CmpType", "Fraction"),
              [](CmpType how, float fraction) { return CompareBar(&KSCaptureUI::AgentHealthBar, how, fraction); });
GUIDE_TRIGGER(GuideTriggerCheckCaptureAlienLife, ("CmpType", "Fraction"),
              [](CmpType how, float fraction) { return CompareBar(&KSCaptureUI::AlienHealthBar, how, fraction); });
GUIDE_TRIGGER(GuideTriggerCheckCaptureAgentFiredCount, ("CmpType", "FiredCount"), [](CmpType how, int count) {
    return KSCaptureWorld::Instance && Compare(how, CaptureUtility::GetAgentFiredCount(), count);
});

// The player's things

enum class CardCondition
{
    Obtained,
    ReadyToEvolution,
    Backpack,
    CurrentDeck,
    ReadyToActivate,
    AsGoodAsDeck // The deck has none of its type with a higher level.
};
EnumNames Names(CardCondition)
{
    return {"Obtained", "ReadyToEvolution", "Backpack", "CurrentDeck", "ReadyToActivate", "AsGoodAsDeck"};
}

bool Meets(const UICard& card, CardCondition condition)
{
    const HeldCard held = card.Held();
    const bool isInDeck = dynamic_cast<const UIDeckSlot*>(card.origin()) != nullptr;
    switch (condition) {
    case CardCondition::Obtained:
        return held.obtained();
    case CardCondition::ReadyToEvolution:
        return held.CanEvolute();
    case CardCondition::Backpack:
        return !isInDeck;
    case CardCondition::CurrentDeck:
        return isInDeck;
    case CardCondition::ReadyToActivate:
        return held.CanEvoCard() && held.AbilityCost() && Account().Gold() >= *held.AbilityCost();
    case CardCondition::AsGoodAsDeck:
        return std::ranges::none_of(UICardPage::Instance->Cards(), [&](const Ref<UICard>& other) {
            return Meets(*other, CardCondition::CurrentDeck) &&
                   other->Held().cardData().Type() == held.cardData().Type() && other->Held().level() > held.level();
        });
    }
    return false;
}

// With several conditions, all must hold.
GUIDE_TRIGGER(GuideTriggerCard, ("Finder", "Condition"), [](CardFinder finder, std::vector<CardCondition> conditions) {
    const UICard* const card = finder.FindCard();
    return card && std::ranges::all_of(conditions, [&](CardCondition condition) { return Meets(*card, condition); });
});

GUIDE_TRIGGER(GuideTriggerArenaChange, (), [] {
    const std::int64_t last = StoredSettings::Int(KSGlobalDefine::SAVEKEY_LASTARENA);
    return last != 0 && last != KSArenaConfigDataCenter::GetArena(Account().Trophy());
});

GUIDE_TRIGGER(GuideTriggerChest, ("ChestID"),
              [](int chest) { return UIChestV2::Instance && UIChestV2::Instance->GetChest(chest); });

enum class MissionCheck
{
    Assign,
    Count
};
EnumNames Names(MissionCheck) { return {"Assign", "Count"}; }

GUIDE_TRIGGER(GuideTriggerMission, ("CheckType", "MissionID", "Count"),
              [](MissionCheck check, std::int64_t mission, int count) {
                  const auto missions = ResolveAll<MissionEntity>(Account().MissionAssignBackpack());
                  return std::ranges::any_of(missions, [&](const MissionEntity* assigned) {
                      return assigned->Template() == mission &&
                             (check == MissionCheck::Assign || assigned->Count() == count);
                  });
              });

GUIDE_TRIGGER(GuideTriggerWeapon, ("WeaponID"), [](std::int64_t weapon) {
    const std::int64_t chosen = KSSimpleAvatar::Save().WeaponEID;
    const auto* const held = CardEntity::Resolve(chosen);
    if (!held)
        Log::Warning(Format("[Guide] Trigger Weapon EID ({0}) 's Card Data is null.", chosen));
    return held && held->Template() == weapon;
});

// Where the player is

GUIDE_TRIGGER(GuideTriggerWindowIsTop, ("WindowName"), [](std::string name) {
    const UIGenericWindow* const top = UIWindowManager::Instance->TopWindow();
    return top && top->Object().Name() == name;
});

// Otherwise a chest or a new level may be about to open. Behind a lesson that blocks the screen it couldn't be closed.
GUIDE_TRIGGER(GuideTriggerLobbyIsIdle, (), [] { return !UILobby::Instance || !UILobby::Instance->IsWorking(); });

enum class LobbyPage
{
    Shop,
    Card,
    Map,
    Avatar
};
EnumNames Names(LobbyPage) { return {"Shop", "Card", "Map", "Avatar"}; }

GUIDE_TRIGGER(GuideTriggerCheckLobbyPage, ("PageType"), [](LobbyPage page) {
    constexpr std::string_view names[] = {"SHOP_WINDOW", "CardPage", "Town", "AvatarPage"};
    const RectTransform* const current = UILobby::Instance ? UILobby::Instance->PageManager()->currentPage() : nullptr;
    return current && current->Object().Name() == names[static_cast<int>(page)];
});

enum class AlienStatus
{
    BIRTH,
    ATTACK,
    JUMP,
    DEATH,
    READY,
    IDLE
};
EnumNames Names(AlienStatus) { return {"BIRTH", "ATTACK", "JUMP", "DEATH", "READY", "IDLE"}; }

GUIDE_TRIGGER(GuideTriggerCheckCaptureStatus, ("status"), [](AlienStatus status) {
    return CaptureUtility::IsCaptureTargetAvailable() &&
           static_cast<int>(CaptureUtility::GetCurrentStatus()) == static_cast<int>(status);
});

// The device

GUIDE_TRIGGER(GuideTriggerCheckARInited, (), KSARManager::Inited);
GUIDE_TRIGGER(GuideTriggerCheckARSupport, (), [] { return KSARManager::Inited() && KSARManager::IsSupported(); });
GUIDE_TRIGGER(GuideTriggerCheckLocationSetting, (), [] { return !Program::CheckPermissionDenied(); });

enum class PermissionType
{
    Location,
    Camera
};
EnumNames Names(PermissionType) { return {"Location", "Camera"}; }

GUIDE_TRIGGER(GuideTriggerCheckPermission, ("Type", "TriggerByDenied"), [](PermissionType type, bool denied) {
    if (type == PermissionType::Location)
        return denied ? Program::CheckPermissionDenied() : Program::CheckPermission();
    return denied ? KSARManager::CheckPermissionDenied() : KSARManager::CheckPermission();
});

GUIDE_TRIGGER(GuideTriggerShouldAskPermission, ("Type"), [](PermissionType type) {
    const bool asks =
        type == PermissionType::Camera ? KSARManager::ShouldAskPermission() : Program::ShouldAskPermission();
    Log::Info(Format("Check {0} Permission: {1}", Names(type)[static_cast<int>(type)], asks ? "True" : "False"));
    return asks;
});

// By the numbers that content has used for the platforms from the start.
struct GuideTriggerCheckPlatform : GuideTrigger
{
    static void Describe(auto& type) { type.Field("platform", &GuideTriggerCheckPlatform::Platform); }
    bool TestTriggered() const override
    {
#if defined(__ANDROID__)
        constexpr int running = 11;
#elif defined(__APPLE__)
        constexpr int running = 8;
#else
        constexpr int running = 13;
#endif
        return Platform == running;
    }

    int Platform = 8;
};
GUIDE_CLASS(GuideTriggerCheckPlatform);

} // namespace

} // namespace Guides

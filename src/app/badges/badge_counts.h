// The lobby's badges: a count for each kind, stored so that it survives a restart. Code that changes something sets
// dirty flags, and the lobby's periodic check (badge_check.h) recounts those. notification_badge.h shows a count.
//
//   WLNotification::Refresh(WLNotification::Newbie | WLNotification::Achievement);
#pragma once

#include "engine/core/event.h"

namespace WLNotification {

enum ENotifyID : int
{
    None = 0,
    Daily = 2,
    Achievement = 4,
    StallCard = 8,
    LeveUpCard = 16,
    Material = 32,
    News = 64,
    FirstNews = 128,
    SpecialOffer = 256,
    Mail = 512,
    DonateRequest = 1024,
    Newbie = 2048,
    FriendCoupon = 4096,
    NewCard = 8192,
    NextStage = 16384,
    ZQW_LOGIN = Achievement | StallCard | LeveUpCard | Mail | NewCard | NextStage
};

void Refresh(int flags);
int TakeDirty();

// The stored count; -1 when there has never been one.
int Check(ENotifyID flag);
void Save(ENotifyID flag, int count, bool notify = true);

// Sets a stored count to 0. The shop's badge is cleared by FixedCancelStallCardNotification() instead.
void Cancel(ENotifyID flag);

Event<ENotifyID, int>& OnEVTNotify();

std::string ToKey(ENotifyID flag);
ENotifyID FromName(std::string_view name); // None for an unknown one

// Sets the dirty flags that follow from opened chests and from the rewards for invitations, while the owner lives.
void FollowRequests(Ref<EngineObject> owner);

} // namespace WLNotification

/*
 * Holds the state behind the badges: counts in the stored settings, dirty flags and listeners in
 * the client session. Refresh only adds flags, TakeDirty hands them over and clears them, and Save
 * stores the recounted number and by default notifies the listeners.
 */
#include "app/badges/badge_counts.h"

#include "engine/services/stored_settings.h"
#include "kit/saved_keys.h"
#include "net/client/goods/open_chest.h"
#include "net/client/social/recommendations.h"

#include <algorithm>
#include <bit>

namespace WLNotification {

namespace {

// By bit.
constexpr std::string_view FlagNames[] = {"None",          "Daily",  "Achievement",  "StallCard",    "LeveUpCard",
                                          "Material",      "News",   "FirstNews",    "SpecialOffer", "Mail",
                                          "DonateRequest", "Newbie", "FriendCoupon", "NewCard",      "NextStage"};

struct BadgeState
{
    int Dirty = None;
    Event<ENotifyID, int> OnNotify;
};

BadgeState& GetBadgeState() { return WLClient::Session::Current().Get<BadgeState>(); }

} // namespace

void Refresh(int flags) { GetBadgeState().Dirty |= flags; }

int TakeDirty() { return std::exchange(GetBadgeState().Dirty, None); }

int Check(ENotifyID flag) { return static_cast<int>(StoredSettings::Int(ToKey(flag), -1)); }

void Save(ENotifyID flag, int count, bool notify)
{
    // A negative count becomes 0, because -1 is what Check returns for a count that was never
    // stored.
    StoredSettings::SetInt(ToKey(flag), std::clamp(count, 0, 99999));
    StoredSettings::Save();
    if (notify)
        OnEVTNotify()(flag, count);
}

// Leaves StallCard and SpecialOffer alone, and doesn't create a 0 for a badge that has no stored
// count yet.
void Cancel(ENotifyID flag)
{
    if (flag == FriendCoupon) { // Its count is never stored.
        // Without this a pending flag would raise the badge again at the next check.
        GetBadgeState().Dirty &= ~flag;
        OnEVTNotify()(flag, 0);
    } else if (flag != StallCard && flag != SpecialOffer && Check(flag) >= 0) {
        Save(flag, 0);
    }
}

Event<ENotifyID, int>& OnEVTNotify() { return GetBadgeState().OnNotify; }

std::string ToKey(ENotifyID flag)
{
    // The lowest set bit is the index: News is 64, bit 6, and FlagNames[6] is "News". None has no
    // set bit, so the result is out of range and falls back to index 0.
    const std::size_t bit = std::countr_zero(static_cast<unsigned>(flag));
    return std::string(KSGlobalDefine::SAVEKEY_NOTIFICATION) += FlagNames[bit < std::size(FlagNames) ? bit : 0];
}

ENotifyID FromName(std::string_view name)
{
    // The search skips "None" at index 0. "Mail" is found at index 9, which gives 1 << 9 = 512.
    const auto found = std::find(std::begin(FlagNames) + 1, std::end(FlagNames), name);
    return found == std::end(FlagNames) ? None : static_cast<ENotifyID>(1 << (found - std::begin(FlagNames)));
}

void FollowRequests(Ref<EngineObject> owner)
{
    WLClient::OnOpenChest().Add(owner,
                                [](const auto&, const auto&) { Refresh(NewCard | Newbie | LeveUpCard | Achievement); });
    WLClient::OnRecommendRewards().Add(owner,
                                       [](int rewards) { rewards > 0 ? Refresh(FriendCoupon) : Cancel(FriendCoupon); });
}

} // namespace WLNotification

/*
 * Decides whether the shop's badge is raised from three times stored for each stall.
 * FixedDoStallCard starts a new record when a stall's offer ends later than the stored one, and
 * raises the badge if any stall is unseen. FixedCancelStallCardNotification stamps the player's
 * visit into the existing records and lowers the badge.
 */
#include "app/badges/special_offers.h"

#include "app/badges/badge_counts.h"
#include "base/dates.h"
#include "base/format.h"
#include "datacenters/json_text.h"
#include "engine/core/clock.h"
#include "engine/services/stored_settings.h"

namespace WLNotification {

namespace {

// The stored state of one stall.
struct PrefsStallSave
{
    // A time that is missing or can't be parsed becomes Dates::Earliest, so a stall without a
    // record looks older than a real offer and is taken as new.
    explicit PrefsStallSave(const SpecialOfferStall& stall)
        : Key(Format("{0}-{1}", ToKey(SpecialOffer), stall.ShopConfig))
    {
        const JsonText stored(StoredSettings::Text(Key));
        const auto time = [&](std::string_view name) {
            return Dates::ParseUtc(stored[name].Text()).value_or(Dates::Earliest);
        };
        FirstTime = time("FirstTime");
        RefreshTime = time("RefreshTime");
        CancelTime = time("CancelTime");
    }

    void Store() const
    {
        StoredSettings::SetText(Key, Format(R"({{"FirstTime":"{0}","RefreshTime":"{1}","CancelTime":"{2}"}})",
                                            Dates::ToText(FirstTime), Dates::ToText(RefreshTime),
                                            Dates::ToText(CancelTime)));
        StoredSettings::Save();
    }

    std::string Key;
    std::int64_t FirstTime;   // when the offer was first seen
    std::int64_t RefreshTime; // the end of that offer
    std::int64_t CancelTime;  // when the player last entered the shop
};

} // namespace

void FixedDoStallCard()
{
    bool hasUnseen = false;
    for (const SpecialOfferStall& stall : GetSpecialOffers()) {
        PrefsStallSave saved(stall);
        // Resetting CancelTime keeps a visit during the previous offer from hiding this one.
        if (stall.RefreshTime > saved.RefreshTime) {
            saved.FirstTime = Time::UtcSeconds();
            saved.RefreshTime = stall.RefreshTime;
            saved.CancelTime = Dates::Earliest;
            saved.Store();
        }
        // Only a visit between FirstTime and RefreshTime counts as seen. For an offer first seen
        // at 100 that ends at 500, a visit at 200 clears the badge, but Earliest or 600 doesn't.
        hasUnseen |= saved.CancelTime < saved.FirstTime || saved.CancelTime > saved.RefreshTime;
    }
    if (hasUnseen)
        OnEVTNotify()(SpecialOffer, 1);
}

void FixedCancelStallCardNotification()
{
    for (const SpecialOfferStall& stall : GetSpecialOffers()) {
        // A stall without a record is left for FixedDoStallCard to create, since only that sets
        // the times of the offer.
        if (PrefsStallSave saved(stall); StoredSettings::Has(saved.Key)) {
            saved.CancelTime = Time::UtcSeconds();
            saved.Store();
        }
    }
    OnEVTNotify()(SpecialOffer, 0);
}

} // namespace WLNotification

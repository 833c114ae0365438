// The shop's badge: it shows while there is a special offer that the player hasn't seen.
#pragma once

#include <cstdint>
#include <vector>

namespace WLNotification {

struct SpecialOfferStall
{
    std::int64_t ShopConfig = 0;  // its serial
    std::int64_t RefreshTime = 0; // when the offer ends, in epoch seconds
};

// The shop sets this at start-up. It returns an empty list while its page doesn't exist.
inline std::vector<SpecialOfferStall> (*GetSpecialOffers)() = [] { return std::vector<SpecialOfferStall>(); };

// Raises SpecialOffer if one of them is new.
void FixedDoStallCard();

// The player has entered the shop.
void FixedCancelStallCardNotification();

} // namespace WLNotification

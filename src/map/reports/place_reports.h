// Reports place analytics to the server: which were shown, which were used, and which are bad.
#pragma once

#include "engine/core/component.h"
#include "geo/place.h"
#include "geo/plus_code.h"

class KSPlayableLocationsService final : public Component
{
public:
    // A place by its id, or by its position as an Open Location Code.
    struct PlaceName
    {
        PlaceName(std::string id) : Text(std::move(id)) {}
        PlaceName(LatLng position) : Text(Geo::PlusCode(position)) {}
        PlaceName(const std::string& id, LatLng position) : Text(id.empty() ? Geo::PlusCode(position) : id) {}

        std::string Text;
    };

    enum class BadPointReason
    {
        Other = 0,
        NotPedestrianAccessible = 1,
        NotOpenToPublic = 2,
        PermanentlyClosed = 3
    };

    void ReportPresentedPlace(EPlayableLocationsType kind, const PlaceName& place);
    void ReportInteractedPlace(EPlayableLocationsType kind, const PlaceName& place);

    // Shows the player whether it was delivered. No retries.
    void ReportBadPoint(const PlaceName& place, const std::string& details, BadPointReason reason);
};

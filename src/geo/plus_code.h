// Open Location Codes: short names for positions.
#pragma once

#include "geo/lat_lng.h"

#include <string>

namespace Geo {

// With the standard ten digits, which name a square of about 14 metres: "8FVC9G8F+6X".
std::string PlusCode(LatLng position);

} // namespace Geo

// The interface to a device's location service.
#pragma once

#include "geo/lat_lng.h"

#include <memory>
#include <string>

class LocationService
{
public:
    enum class Status
    {
        Missing, // There is no receiver. One may be plugged in later.
        Stopped,
        Initializing, // Started, but without a position; it may also have lost it.
        Running,
        Failed
    };
    struct Fix
    {
        LatLng Position;
        double Timestamp = 0; // In epoch seconds, or since the start if the receiver doesn't know the date.
    };

    virtual ~LocationService() = default;

    virtual void Start(float accuracy, float updateDistance) = 0; // Both in metres. Also after Stop().
    virtual void Stop() {}                                        // Nobody needs the position for now.
    virtual Status Poll() = 0;                                    // Reads pending device data; never blocks.
    virtual Fix LastFix() const = 0;
    virtual std::optional<float> TrueHeading() const { return std::nullopt; } // In degrees from north.
};

// The receiver behind a gpsd on this machine, which may start, stop or restart at any time.
std::unique_ptr<LocationService> OpenGpsd(const std::string& port = "2947");

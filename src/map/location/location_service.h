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
        Stopped,
        Initializing, // Started, but without a fix.
        Running,
        Failed
    };
    struct Fix
    {
        LatLng Position;
        double Timestamp = 0; // In epoch seconds.
    };

    virtual ~LocationService() = default;

    virtual void Start(float accuracy, float updateDistance) = 0; // Both in metres.
    virtual Status Poll() = 0;                                    // Reads pending device data; never blocks.
    virtual Fix LastFix() const = 0;
    virtual std::optional<float> TrueHeading() const { return std::nullopt; } // In degrees from north.
};

// The receiver behind a gpsd on this machine. Null when none runs, or it has no receiver.
std::unique_ptr<LocationService> OpenGpsd(const std::string& port = "2947");

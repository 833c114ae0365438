// The map's only source of the player's position: the device's location service or, where there is none, a simulation
// that the keys W, A, S and D move. The device is read only while the map is shown.
#pragma once

#include "engine/core/event.h"
#include "kit/coroutines.h"
#include "map/location/location_service.h"

class KSDynamicMapsService;

class GpsInterface final : public Component
{
public:
    enum class ServiceStatus
    {
        Inactive,
        Starting,
        Active
    };

    static void Describe(auto& type)
    {
        type.Field("Maps", &GpsInterface::m_Maps);
        type.Field("Accuracy", &GpsInterface::m_Accuracy);
        type.Field("UpdateDistance", &GpsInterface::m_UpdateDistance);
        type.Field("Timeout", &GpsInterface::m_Timeout);
        type.Field("WaitToStart", &GpsInterface::m_WaitToStart);
        type.Field("Latitude", &GpsInterface::m_Latitude);
        type.Field("Longitude", &GpsInterface::m_Longitude);
        type.Field("WASDSpeed", &GpsInterface::m_WASDSpeed);
        type.Field("UpdateSkipTime", &GpsInterface::m_UpdateSkipTime);
    }

    // Set by main() before the game starts. If it is unset or returns null, the position is simulated.
    static inline std::function<std::unique_ptr<LocationService>()> OpenDevice;
    static inline std::optional<LatLng> SimulationStart; // Nullopt: the scene's start position.

    // Does nothing unless the state is Inactive, to which a failure resets it. A position that comes later starts it,
    // too.
    void StartLocationService(std::function<void(const std::string&)> onFail = nullptr);

    ServiceStatus Status() const { return m_Status; }
    bool FirstMove() const { return m_FirstMove; } // The first fix has arrived.
    LatLng CurrentLatLng() const { return m_Current; }
    std::optional<float> TrueHeading() const { return m_Device ? m_Device->TrueHeading() : std::nullopt; }
    bool SimulatingGps() const { return m_IsSimulating; } // Until a receiver has a position.
    bool IsSearching() const { return m_IsSearching; }    // The receiver has none, or none any more.

    // Moves the simulated position instantly, without reporting a speed.
    void Teleport(LatLng position);

    bool LockGps = false; // For the tutorial: freezes the position after the first fix.

    Event<LatLng> OnFirstMove, OnMove;
    Event<double> OnEstimatedSpeed; // In km/h.

    void OnCreate() override;
    void OnFirstFrame() override;
    void OnUpdate() override;

private:
    Routine StartSimulation();
    Routine AwaitLocationServiceStart();
    Routine AwaitDynamicMapsServiceStart(LatLng position);
    void HandleError(const std::string& text);
    void ReadWhileShown();
    void DetectGps();
    void SimulateGps();
    void HandleMovement(LatLng position, double timestamp);

    Ref<KSDynamicMapsService> m_Maps;
    float m_Accuracy = 0.1f, m_UpdateDistance = 0.1f; // Metres.
    int m_Timeout = 20;                               // Seconds.
    bool m_WaitToStart = false;
    double m_Latitude = 40.6892199, m_Longitude = -74.044601; // Where the simulation starts.
    float m_WASDSpeed = 2.4f;                                 // Metres for each simulated step.
    float m_UpdateSkipTime = 1;                               // Seconds between the steps.

    std::unique_ptr<LocationService> m_Device;
    std::function<void(const std::string&)> m_OnFail;
    KSObjectCoroutine m_Start{*this};
    ServiceStatus m_Status = ServiceStatus::Inactive;
    bool m_IsStarted = false, m_IsReading = false; // The device.
    bool m_IsSimulating = false, m_IsSearching = false;
    bool m_FirstMove = false;
    bool m_IsInBackground = false;
    LatLng m_Current;
    std::optional<double> m_LastTimestamp;
    float m_TempTime = 0;
    double m_SimulatedTime = 0; // Counts whole steps, so that uneven frames don't look like speeding.
};

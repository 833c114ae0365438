#include "map/location/gps_interface.h"

#include "app/location_permission.h"
#include "engine/core/input.h"
#include "map/map_access.h"
#include "map/map_world.h"
#include "map/tiles/tile_streaming.h"
#include "map/view/map_camera.h"

#include <glm/trigonometric.hpp>

using KESTOVA::Coroutines::CoroutineManager;

REGISTER_COMPONENT(GpsInterface, "Gps");

void GpsInterface::OnCreate()
{
    m_Device = OpenDevice ? OpenDevice() : nullptr;
    Input& input = World::Current().Get<Input>();
    input.OnFocus.Add(*this, [this](bool focused) {
        if (!focused)
            return;
        Log::Info("GpsInterface: Application focused.");
        m_IsInBackground = false;
        m_LastTimestamp.reset();
    });
    input.OnPause.Add(*this, [this](bool paused) {
        if (!paused)
            return;
        Log::Info("GpsInterface: Application paused.");
        m_IsInBackground = true;
    });
}

void GpsInterface::OnFirstFrame()
{
    if (!m_WaitToStart)
        StartLocationService();
}

void GpsInterface::StartLocationService(std::function<void(const std::string&)> onFail)
{
    m_OnFail = std::move(onFail);
    if (m_Status != ServiceStatus::Inactive)
        return;
    if (m_Device && !Program::CheckPermission())
        return HandleError(
            "Location Service failed to start, as the user has not given permission for this application "
            "to access their location");
    m_Status = ServiceStatus::Starting;
    const LatLng simulated = SimulationStart.value_or(LatLng{m_Latitude, m_Longitude});
    CoroutineManager::Start(m_Start, m_Device ? AwaitLocationServiceStart() : AwaitDynamicMapsServiceStart(simulated));
}

Routine GpsInterface::AwaitLocationServiceStart()
{
    using enum LocationService::Status;
    m_Device->Start(m_Accuracy, m_UpdateDistance);
    for (int remaining = m_Timeout; m_Device->Poll() == Initializing && remaining > 0; --remaining)
        co_await RealSeconds(1);

    const LocationService::Status status = m_Device->Poll();
    if (status == Running) {
        co_await AwaitDynamicMapsServiceStart(m_Device->LastFix().Position);
        Log::Warning(Format("Frame:{0}  AwaitLocationServiceStart ok", Time::Frame()));
    } else if (status == Initializing) {
        HandleError(Format("Location Service failed to start, timing out after {0} seconds.", m_Timeout));
    } else {
        HandleError(Format("Location Service was trying to start running when it {0} ({1}.GpsInterface received the "
                           "status {2})",
                           status == Failed ? "failed" : "was stopped unexpectedly", Object().Name(),
                           status == Failed ? "Failed" : "Stopped"));
    }
}

Routine GpsInterface::AwaitDynamicMapsServiceStart(LatLng position)
{
    m_Current = position;
    co_await Seconds(1);
    m_Maps->StartAt(position);
    m_Status = ServiceStatus::Active;
}

void GpsInterface::HandleError(const std::string& text)
{
    Log::Error(text);
    m_Status = ServiceStatus::Inactive;
    if (const auto onFail = m_OnFail)
        onFail(text);
}

void GpsInterface::OnUpdate()
{
    if (m_Status == ServiceStatus::Active && !(m_FirstMove && LockGps))
        m_Device ? DetectGps() : SimulateGps();
}

void GpsInterface::DetectGps()
{
    m_Device->Poll();
    if (const LocationService::Fix fix = m_Device->LastFix(); !m_FirstMove || fix.Position != m_Current)
        HandleMovement(fix.Position, fix.Timestamp);
}

void GpsInterface::SimulateGps()
{
    m_TempTime += Time::Delta();
    if (m_TempTime < m_UpdateSkipTime)
        return;
    m_TempTime -= m_UpdateSkipTime;
    m_SimulatedTime += m_UpdateSkipTime;

    // Keys don't combine: the last one held wins. Off the map they type into fields, or move the AR room.
    constexpr std::pair<char, float> Keys[] = {{'W', 0}, {'S', 180}, {'A', -90}, {'D', 90}};
    std::optional<LatLng> next;
    for (const auto& [key, turn] : Keys)
        if (World::Current().Get<Input>().IsHeld(key) && KSMapsExt::IsMapInFront()) {
            const float heading = glm::radians(KSGameWorld::Instance->CameraController().CurrentAngle + turn);
            next = Geo::LocalFrame(m_Current).FromLocal(Vec2(std::sin(heading), std::cos(heading)) * m_WASDSpeed);
        }
    if (next || !m_FirstMove)
        HandleMovement(next.value_or(m_Current), m_SimulatedTime);
}

void GpsInterface::Teleport(LatLng position)
{
    m_LastTimestamp.reset();
    HandleMovement(position, m_SimulatedTime);
}

void GpsInterface::HandleMovement(LatLng position, double timestamp)
{
    if (!std::exchange(m_FirstMove, true)) {
        m_Current = position;
        OnFirstMove(position);
    }
    constexpr double KilometresPerHour = 3.6;
    if (const double seconds = timestamp - m_LastTimestamp.value_or(timestamp); seconds > 0 && !m_IsInBackground)
        OnEstimatedSpeed(Geo::Distance(m_Current, position) / seconds * KilometresPerHour);
    OnMove(position);
    m_Current = position;
    m_LastTimestamp = timestamp;
}
    m_Maps->StartAt(position); // After a journey, or a wrong first fix, the map starts anew.

#include "map/location/gps_interface.h"

#include "app/location_permission.h"
#include "engine/core/input.h"
#include "map/map_access.h"
#include "map/map_world.h"
#include "map/tiles/tile_streaming.h"
#include "map/town/town_page.h"
#include "map/view/map_camera.h"

#include <glm/trigonometric.hpp>

using KESTOVA::Coroutines::CoroutineManager;

REGISTER_COMPONENT(GpsInterface, "Gps");

void GpsInterface::OnCreate()
{
    m_Device = OpenDevice ? OpenDevice() : nullptr;
    m_IsSimulating = !m_Device;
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
        ReadWhileShown(); // There may be no further frame.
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
    CoroutineManager::Start(m_Start, m_Device ? AwaitLocationServiceStart() : StartSimulation());
}

Routine GpsInterface::StartSimulation()
{
    m_IsSimulating = true;
    return AwaitDynamicMapsServiceStart(SimulationStart.value_or(LatLng{m_Latitude, m_Longitude}));
}

Routine GpsInterface::AwaitLocationServiceStart()
{
    using enum LocationService::Status;
    m_IsStarted = m_IsReading = true;
    m_Device->Start(m_Accuracy, m_UpdateDistance);
    const double end = Time::Real() + m_Timeout;
    while (m_Device->Poll() == Initializing && Time::Real() < end)
        co_await NextFrame();

    const LocationService::Status status = m_Device->Poll();
    if (status == Missing) {
        co_await StartSimulation();
    } else if (status == Running) {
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
    ReadWhileShown();
    if (m_IsReading) {
        const bool isFound = m_Device->Poll() == LocationService::Status::Running;
        m_IsSimulating = m_IsSimulating && !isFound;
        m_IsSearching = !m_IsSimulating && !isFound;
        if (isFound && m_Status == ServiceStatus::Inactive)
            StartLocationService(m_OnFail);
    }
    if (m_Status == ServiceStatus::Active && !(m_FirstMove && LockGps))
        m_IsSimulating ? SimulateGps() : DetectGps();
}

// Nothing else needs the position.
void GpsInterface::ReadWhileShown()
{
    const bool isShown = m_Status == ServiceStatus::Starting || UITownPage::IsCurrentPage();
    const bool isNeeded = m_IsStarted && isShown && !m_IsInBackground;
    if (isNeeded != std::exchange(m_IsReading, isNeeded))
        isNeeded ? m_Device->Start(m_Accuracy, m_UpdateDistance) : m_Device->Stop();
}

void GpsInterface::DetectGps()
{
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
    m_Maps->StartAt(position); // After a journey, or a wrong first fix, the map starts anew.
    constexpr double KilometresPerHour = 3.6;
    if (const double seconds = timestamp - m_LastTimestamp.value_or(timestamp); seconds > 0 && !m_IsInBackground)
        OnEstimatedSpeed(Geo::Distance(m_Current, position) / seconds * KilometresPerHour);
    OnMove(position);
    m_Current = position;
    m_LastTimestamp = timestamp;
}

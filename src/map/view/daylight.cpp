#include "map/view/daylight.h"

#include "engine/core/clock.h"
#include "map/location/gps_interface.h"
#include "map/map_access.h"

#include <glm/common.hpp>

// Rotates the cloud layer slowly, and keeps it centred on the camera.
class RotateClouds final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Speed", &RotateClouds::m_Speed);
        type.Field("Around", &RotateClouds::m_Around);
    }

    void OnLateUpdate() override
    {
        Object().Euler({0, std::fmod(Object().Euler().y + m_Speed * Time::Delta(), 360.0f), 0});
        Object().Position(m_Around->WorldPosition());
    }

private:
    float m_Speed = 1; // Degrees per second.
    Ref<SceneObject> m_Around;
};

REGISTER_COMPONENT(RotateClouds, "RotateClouds");
REGISTER_COMPONENT(KSClouds, "Clouds");

void KSClouds::OnEnable() { StartTask(CoFollowTheSun()); }

Routine KSClouds::CoFollowTheSun()
{
    co_await NextFrame(); // The rest of the world is still being created.
    if (KSMapsExt::GpsInterface().Status() != GpsInterface::ServiceStatus::Active)
        ShowPhase(0);
    co_await Until([] { return KSMapsExt::GpsInterface().Status() == GpsInterface::ServiceStatus::Active; });
    while (true) {
        AssignColor(Time::UtcSeconds(), SunriseSunset::At(KSMapsExt::GetLatLng(), Time::UtcSeconds()));
        co_await RealSeconds(5);
    }
}

void KSClouds::AssignColor(std::int64_t now, const SunriseSunset& times)
{
    m_InDaytime = times.IsDaytime(now);
    ShowPhase(times.Phase(now));
}

void KSClouds::ShowPhase(float phase)
{
    const Color keys[] = {m_Midnight, m_NauticalTwilightBegin, m_CivilTwilightBegin,  m_Sunrise, m_SolarNoon,
                          m_Sunset,   m_CivilTwilightEnd,      m_NauticalTwilightEnd, m_Midnight};
    const int key = std::min(static_cast<int>(phase), 7);
    const Color color = Mix(keys[key], keys[key + 1], phase - static_cast<float>(key));
    m_Sun->Sun = color;

    // Tinting a blue horizon with a warm light would turn it gray: it takes the light's colour while the sun is low.
    const float fromNoon = std::abs(phase - 4);
    m_Sky->Zenith = m_Zenith * color;
    m_Fog->Color = m_Sky->Horizon = m_Sky->Ground = Mix(m_Horizon, color, glm::smoothstep(0.7f, 1.0f, fromNoon));

    // The town's lights come on during the civil twilight.
    const Daylight light{1 - glm::smoothstep(1.0f, 2.0f, fromNoon),
                         Mix(Color(), color, 0.5f * std::min(fromNoon, 1.0f))};
    m_Tiles->Light(light);
    for (const Tinted& tinted : m_Tinted)
        SetOnRenderers(*tinted.Object, "Tint", tinted.At(light));
}

// Colours the sun, the sky, the fog and the map by the real time of day at the player's position.
#pragma once

#include "engine/graphics/sky.h"
#include "geo/sunrise_sunset.h"
#include "map/tiles/tile_renderer.h"

class KSClouds final : public Component
{
public:
    // Something else in the sky that changes with the daylight: clouds, stars.
    struct Tinted : DayNightColor
    {
        static void Describe(auto& type)
        {
            DayNightColor::Describe(type);
            type.Field("Object", &Tinted::Object);
        }
        Ref<SceneObject> Object;
    };

    static void Describe(auto& type)
    {
        type.Field("Sun", &KSClouds::m_Sun);
        type.Field("Sky", &KSClouds::m_Sky);
        type.Field("Fog", &KSClouds::m_Fog);
        type.Field("Tiles", &KSClouds::m_Tiles);
        type.Field("Tinted", &KSClouds::m_Tinted);
        type.Field("Zenith", &KSClouds::m_Zenith);
        type.Field("Horizon", &KSClouds::m_Horizon);
        type.Field("Midnight", &KSClouds::m_Midnight);
        type.Field("NauticalTwilightBegin", &KSClouds::m_NauticalTwilightBegin);
        type.Field("CivilTwilightBegin", &KSClouds::m_CivilTwilightBegin);
        type.Field("Sunrise", &KSClouds::m_Sunrise);
        type.Field("SolarNoon", &KSClouds::m_SolarNoon);
        type.Field("Sunset", &KSClouds::m_Sunset);
        type.Field("CivilTwilightEnd", &KSClouds::m_CivilTwilightEnd);
        type.Field("NauticalTwilightEnd", &KSClouds::m_NauticalTwilightEnd);
    }

    bool InDaytime() const { return m_InDaytime; }
    void AssignColor(std::int64_t now, const SunriseSunset& times);

    void OnEnable() override;

private:
    Routine CoFollowTheSun();
    void ShowPhase(float phase);

    Ref<Light> m_Sun;
    Ref<Sky> m_Sky;
    Ref<Fog> m_Fog;
    Ref<TileRenderer> m_Tiles;
    std::vector<Tinted> m_Tinted;
    Color m_Zenith, m_Horizon; // By day.
    Color m_Midnight, m_NauticalTwilightBegin, m_CivilTwilightBegin, m_Sunrise, m_SolarNoon, m_Sunset,
        m_CivilTwilightEnd, m_NauticalTwilightEnd;
    bool m_InDaytime = false;
};

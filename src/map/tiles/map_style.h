// The look of the map: a material for each kind of surface, with colours that follow the time of day.
#pragma once

#include "engine/core/vectors.h"
#include "engine/graphics/material.h"

#include <array>

// Opaque ones first, roughly from the top down, for early depth rejection.
enum class MapSurface
{
    Roof,
    RoofEdge,
    Wall,
    Tree,
    Boat,
    MainRoad,
    Road,
    RoadBorder,
    Path,
    Pier,
    Shore,
    Water,
    Green,
    Sand,
    Ground,
    Windows,     // Blended over the walls.
    BuildingFoot // Blended around the buildings: a shadow by day, a glow by night.
};
constexpr std::size_t MapSurfaceCount = static_cast<std::size_t>(MapSurface::BuildingFoot) + 1;
inline EnumNames Names(MapSurface)
{
    return {"Roof", "RoofEdge", "Wall",  "Tree",  "Boat", "MainRoad", "Road",    "RoadBorder",  "Path",
            "Pier", "Shore",    "Water", "Green", "Sand", "Ground",   "Windows", "BuildingFoot"};
}

struct Daylight
{
    float Amount = 1; // 0 at night.
    Color Sun;        // Tints lit surfaces by day.
};

struct DayNightColor
{
    static void Describe(auto& type)
    {
        type.Field("Day", &DayNightColor::Day);
        type.Field("Night", &DayNightColor::Night);
    }

    Color At(const Daylight& light) const { return Mix(Night, Day * light.Sun, light.Amount); }

    Color Day, Night;
};

struct SurfaceStyle : Material, DayNightColor
{
    static void Describe(auto& type)
    {
        Material::Describe(type);
        DayNightColor::Describe(type);
        type.Field("Surface", &SurfaceStyle::Surface);
        type.Field("Detail", &SurfaceStyle::IsDetail);
    }

    SurfaceStyle() { Shader = ::Shader::Unlit; } // Shading is baked into the vertex colours.

    bool IsOfBuilding() const { return Surface <= MapSurface::Wall || Surface == MapSurface::Windows; }

    MapSurface Surface = MapSurface::Ground;
    bool IsDetail = false; // Culled in the distance, with mixed zoom.
};

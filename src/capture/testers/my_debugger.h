// The tuning record of captures. A normal game has its defaults; testers edit it in KSCaptureDebug.
#pragma once

#include "engine/core/reflection/fields.h"

struct MYDebugger
{
    static void Describe(auto& type)
    {
        type.Field("_Timer", &MYDebugger::Timer);
        type.Field("_WeaknessScale", &MYDebugger::WeaknessScale);
        type.Field("_CrosshairSpeed", &MYDebugger::CrosshairSpeed);
        type.Field("_CrosshairMove", &MYDebugger::CrosshairMove);
        type.Field("_AlienHPMax", &MYDebugger::AlienHPMax);
        type.Field("_AlienDamage", &MYDebugger::AlienDamage);
        type.Field("_ActionPoint", &MYDebugger::ActionPoint);
        type.Field("_JumpProbability", &MYDebugger::JumpProbability);
        type.Field("_AgentHPMax", &MYDebugger::AgentHPMax);
        type.Field("_AgentDamage", &MYDebugger::AgentDamage);
        type.Field("_RateOfFire", &MYDebugger::RateOfFire);
        type.Field("_Ammo", &MYDebugger::Ammo);
        type.Field("_BulletSpeed", &MYDebugger::BulletSpeed);
        type.Field("_ScanAngle", &MYDebugger::ScanAngle);
        type.Field("_AlienYAxis", &MYDebugger::AlienYAxis);
        type.Field("_AlienDistance", &MYDebugger::AlienDistance);
        type.Field("_AlienScale", &MYDebugger::AlienScale);
    }

    static constexpr std::string_view PLAYERPREFS_MYDEBUGGER = "PLAYERPREFS_CaptureDebugger_00";

    // The shared record, read from the stored settings at its first use. Changes stay in memory until Store().
    static MYDebugger& Save();
    static void Store();
    static void Reload();

    // Read by every encounter.
    float RateOfFire = 3.5f; // Shots per second.
    float ScanAngle = 20;    // Degrees from straight down within which AR mode looks for the floor.
    int AlienHPMax = 300;    // Until the alien has its card.

    // Read by KSProjectil.
    int AlienDamage = 100, AgentDamage = 100;
    float BulletSpeed = 40;

    // The debug panel applies these to the running fight.
    float CrosshairSpeed = 1, ActionPoint = 5;
    int CrosshairMove = 1, AgentHPMax = 1000;

    // Stored, but unused.
    int Timer = 3, JumpProbability = 10, Ammo = 8;
    float WeaknessScale = 1, AlienYAxis = 5, AlienDistance = 10, AlienScale = 1;
};

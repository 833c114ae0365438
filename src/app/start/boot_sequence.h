// The boot sequence behind the loading screen: network check, content update, login. Each step that needs a server is
// retried until it succeeds. The saved state decides what follows: the tutorial, an unfinished match, or the lobby.
#pragma once

#include "app/module.h"
#include "app/training_data.h"
#include "engine/audio/sound.h"
#include "kit/coroutines.h"
#include "net/protocol/error_code.h"

class WLInitial final : public WLModule
{
public:
    // Where the tutorial resumes for an account that started it on another device.
    struct TrainingDataResume
    {
        static void Describe(auto& type)
        {
            type.Field("ChestID", &TrainingDataResume::ChestID);
            type.Field("ResumeTo", &TrainingDataResume::ResumeTo);
        }

        int ChestID = 0; // The account's TutorialRecord has it.
        TrainingData ResumeTo;
    };

    static void Describe(auto& type)
    {
        type.Field("TrainingResumeList", &WLInitial::m_TrainingResumeList);
        type.Field("InitialTraining", &WLInitial::m_InitialTrainingSettings);
        type.Field("Music", &WLInitial::m_LoadingClip);
    }

    static void OpenAppStorePage();

    // Whether the message box asks for the player's consent to a download.
    bool IsAskingToDownload() const { return m_IsAskingToDownload; }

    Routine OnLoad() override;
    void OnLoaded() override;
    void OnUpdate() override;

private:
    // In this order.
    Routine Initial();
    Routine LookupIP();
    Routine InitServerConfiguration();
    RoutineOf<bool> TryServerConfiguration(std::string url);
    Routine CheckProtocolVersion();
    Routine InitResources();
    Routine PullAssetBundles();
    RoutineOf<bool> TryToPull(std::string url);
    void InitDatabase();
    Routine Login(WLClient::ErrorCode lastError);
    RoutineOf<WLClient::ErrorCode> TryToLogin();
    void InitTraining();
    Routine SelectModule();

    std::vector<TrainingDataResume> m_TrainingResumeList; // The first match is used.
    TrainingData m_InitialTrainingSettings;               // For a new player.
    Asset<Sound> m_LoadingClip;
    KSObjectCoroutine m_LookUp{*this}; // Runs in parallel with the other steps.
    double m_SignInDeadline = 0;       // The sign-in's deadline.
    bool m_IsAskingToDownload = false, m_MayDownload = false;
};

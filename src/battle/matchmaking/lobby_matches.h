// The flow from the lobby into a match: the search, the wait for an invited match, training battles, and the moment at
// which the server assigns a match. The waits run in the lobby's slot.
#pragma once

#include "app/training_data.h"
#include "engine/audio/sound.h"
#include "engine/core/event.h"
#include "engine/core/scene_object.h"
#include "engine/graphics/texture.h"
#include "net/protocol/messages/matches.h"

// A component of the lobby.
class LobbyMatches final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("ChestFullSprite", &LobbyMatches::m_ChestFullSprite);
        type.Field("SuccessSound", &LobbyMatches::m_SuccessSound);
        type.Field("OnMatchSuccess", &LobbyMatches::OnMatchSuccess);
    }

    static inline Ref<LobbyMatches> Instance;

    static void Match(WLClient::MatchType type);
    static Routine Do_Match(WLClient::MatchType type);
    static Routine Do_MatchInvite(WLClient::MatchType type); // Once an invitation is accepted.

    static void Match(TrainingData training); // Starts it after a short fake search.
    static void Exersise(TrainingData training);

    static bool IsMatching(); // A wait window is shown.

    // The server puts off the search of a player who has left his last match, and says for how long.
    static void DelaySearch(double seconds);
    static double SearchBegins(); // In real time; in the past unless it is put off.

    static bool Is2v2Match(WLClient::MatchType type);

    Event<> OnMatchSuccess;

    void OnCreate() override;
    void OnDestroy() override;

private:
    static Routine OnAssignMatch();

    Asset<Texture> m_ChestFullSprite;
    Asset<Sound> m_SuccessSound;
    double m_SearchBegins = 0;
};

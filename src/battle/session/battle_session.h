// The parameters of a battle, set before it starts. Each battle gets a new one, so nothing is left over.
//
//     WLBattle::Start(BattleSession::ForMission(placeID, missionID));
//     if (const auto replay = co_await BattleSession::FetchReplay(record->SerialNumber()))
//         WLBattle::Start(*replay);
//
// Live and watched matches need no call: the server link loads the module, which checks in and calls ForMatch().
#pragma once

#include "app/content/outfit_loader.h"
#include "battle/session/battle_kind.h"
#include "engine/core/routine.h"
#include "net/client/matches/battle_data.h"
#include "simulation/battle_setup.h"
#include "simulation/units/opponent/opponent_levels.h"

namespace CoreObjects {
class Mission;
}

struct BattleSession
{
    // What is shown of a player. Names are untrusted: never show them as markup.
    struct Player
    {
        WLBattlePlayerID PlayerID{};
        std::int64_t AccountID = 0; // 0: the AI
        std::string Name{}, GuildName{}, GuildIcon{}, GuildIconBackground{};
        int Level = 0;
        int Trophy = 0;
        CoreObjects::EGender Gender{};
        std::optional<OpponentLevels> AILevels{}; // Set: this device plays the player's hand.
        Outfit Worn{}; // Known only of this device's player; the others wear the first outfit of their gender.
    };

    // Serials of TrainingAI rows.
    struct TrainingStep
    {
        int PlayerID = 0; // 0: the player's own deck
        int NpcID = 0;
        int FriendID = 0; // With NpcFriendID, a battle of four.
        int NpcFriendID = 0;
        float GenerationSpeed = 1;
    };

    // Where the opponent's records are missing these log it, and the module leads back to the lobby.
    static BattleSession ForPractice(KSGlobalEnum::RACE_TYPE opponentRace);
    // The battle of dealt hands on the open field.
    static BattleSession ForFieldPractice(KSGlobalEnum::RACE_TYPE opponentRace);
    // A BattleScenario row; the player takes its first deck.
    static BattleSession ForScenario(std::string_view name, int seed = 1);
    static BattleSession ForMission(std::string placeID, const CoreID& mission);
    static BattleSession ForPVP(); // After PVPPreBattle and PVPRequest have named the opponent.
    static BattleSession ForTraining(const TrainingStep& step);
    static BattleSession ForMatch(const WLBattleData& match);
    static BattleSession ForReplay(const CoreObjects::GameRecord& record, std::vector<KSLSActionList> turns);

    // Asks the server for the turns of a GameRecord in the store. Nullopt if that fails or the record is corrupt.
    static RoutineOf<std::optional<BattleSession>> FetchReplay(std::int64_t recordSerial);

    const BattleKindRules& Rules() const { return BattleKindRules::Of(Kind); }
    bool IsComplete() const; // Every player has cards.

    int MainSide() const { return MainID.Side; }
    int OppSide() const { return MainSide() ^ 1; }
    bool Is2v2() const { return Players.size() == 4; }
    const Player& OpponentPlayer() const { return Players[OppSide()]; }
    // 0 the viewing player, 2 the partner, 1 and 3 the opponents.
    int HUDSlot(WLBattlePlayerID player) const;

    bool IsProtectedMatch() const { return IsLive(WLClient::MatchType::ProtectedNormalGame); }
    bool IsLeagueMatch() const { return IsLive(WLClient::MatchType::LeagueGame); }
    bool IsAffectTrophy() const { return IsLive(WLClient::MatchType::NormalGame) || IsProtectedMatch(); }

    // The stage that all devices of a match agree on: by the first player's arena, or by the match's id.
    int GetStageIndex(int stageCount) const;

    // Null unless it is a mission.
    const CoreObjects::Mission* MissionCoObj() const;
    const CoreObjects::Battle* BattleCoObj() const;

    BattleKind Kind = BattleKind::Practice;
    BattleSetup Setup;
    std::vector<Player> Players; // By player index, as in Setup.
    WLBattlePlayerID MainID;     // Whose view is shown.
    std::string Scene;           // The arena, in resource/scene.

    std::int64_t MatchID = 0;
    WLClient::MatchType MatchType = WLClient::MatchType::Unknown;
    bool IsInProgress = false;         // Resumed or watched: the match doesn't wait for the opening show.
    std::vector<KSLSActionList> Turns; // For a replay.

    std::string PlaceID;
    CoreID MissionID;

private:
    bool IsLive(WLClient::MatchType type) const { return Kind == BattleKind::Live && MatchType == type; }
};

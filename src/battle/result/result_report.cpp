#include "battle/result/result_report.h"

#include "app/analytics/analytics.h"
#include "coreobjects/records/chests.h"
#include "datacenters/data_center.h"
#include "datacenters/mission_lookups.h"
#include "kit/saved_keys.h"
#include "kit/user_data.h"
#include "lobby/chest_reveal.h"
#include "lobby/lobby_work.h"
#include "net/client/connection.h"
#include "net/client/matches/pvp.h"
#include "net/client/missions.h"
#include "simulation/battle_simulation.h"

using CoreObjects::EBattleResult;
using WLClient::EOpenChestType;

namespace {

constexpr double ChestTimeout = 5; // Real seconds.

void AddTo(std::vector<WLClient::Reward>& sum, const std::vector<WLClient::Reward>& rewards)
{
    for (const WLClient::Reward& reward : rewards) {
        const auto same = std::ranges::find(sum, reward.ID, &WLClient::Reward::ID);
        if (same == sum.end())
            sum.push_back(reward);
        else
            same->Count += reward.Count;
    }
}

void AddTo(WLClient::SOpenChestResult& sum, const WLClient::SOpenChestResult& chest)
{
    sum.ChestID = chest.ChestID;
    sum.Resource += chest.Resource;
    sum.Stone += chest.Stone;
    sum.AP += chest.AP;
    AddTo(sum.ChipInfo, chest.ChipInfo);
    AddTo(sum.MaterialInfo, chest.MaterialInfo);
    AddTo(sum.CardInfo, chest.CardInfo);
}

} // namespace

int StarsOf(const BattleSimulation& battle, int side)
{
    const int survivors = battle.GoalFinal(side ^ 1) - battle.Goal(side ^ 1);
    return survivors >= 4 ? 3 : survivors >= 2 ? 2 : 1;
}

ResultReport::ResultReport(const BattleSession& session, bool hasWon, int stars)
    : m_Session(session), m_HasWon(hasWon), m_Stars(stars)
{
    if (!hasWon || !IsMission())
        return;
    const CoreObjects::Battle& battle = *session.BattleCoObj();
    m_BattleChest = battle.Reward().First();
    if (IsCampaign() && !MissionLookups::GetMissionRecord(session.MissionID, DataCenter::Account()))
        m_FirstClearChest = battle.FirstReward().First();
    KSGameData.SetData(KSGlobalDefine::BATTLE_CAMPAIGN_FIRST_REWARD, m_FirstClearChest != CoreID::Empty ? 1 : 0);
    WLClient::OnOpenChest().Add(*this, [this](const auto& chest, const auto& why) { OnChest(chest, why); });
}

bool ResultReport::IsMission() const { return m_Session.Rules().Report == BattleKindRules::ReportTo::MissionResolve; }

bool ResultReport::IsCampaign() const
{
    return IsMission() && m_Session.MissionCoObj()->Type() == CoreObjects::EMissionType::Campaign;
}

ClientErrors ResultReport::Request() const
{
    return IsMission() ? ClientErrors::MissionResolve : ClientErrors::PVPResult;
}

Routine ResultReport::Send()
{
    const EBattleResult result = m_HasWon ? EBattleResult::Success : EBattleResult::Defeat;
    std::map<CoreObjects::EMissionCustomKey, std::int32_t> custom;
    if (m_HasWon && IsCampaign())
        custom[CoreObjects::EMissionCustomKey::Star] = m_Stars;

    if (IsMission()) {
        const auto answer = co_await RequestAnswerOnce(WLClient::MissionResolve, m_Session.PlaceID, m_Session.MissionID,
                                                       result, custom);
        m_IsAccepted = !answer.isError();
    } else {
        const auto answer =
            co_await RequestAnswerOnce(WLClient::PVPResult, result, m_Session.OpponentPlayer().AccountID);
        m_IsAccepted = !answer.isError();
        if (m_IsAccepted)
            m_TrophyChange = answer.data().trophies.Change;
    }
    m_IsAnswered = true;
    if (m_IsAccepted)
        LogResult();
}

void ResultReport::LogResult() const
{
    using namespace KSDeltaDNAHelper;
    const EBattleResult result = m_HasWon ? EBattleResult::Success : EBattleResult::Defeat;
    if (!IsMission()) {
        const BattleSession::Player& opponent = m_Session.OpponentPlayer();
        return Log_battleEnd({.Type = eKSBattleEndBattleType::PVP,
                              .Result = result,
                              .OpponentID = std::to_string(opponent.AccountID),
                              .OpponentLevel = opponent.Level,
                              .FameChange = m_TrophyChange});
    }
    Log_completeMission(*m_Session.MissionCoObj(),
                        m_HasWon ? eKS_Log_MissionStatus::completed : eKS_Log_MissionStatus::defeat);
    Log_battleEnd({.Result = result, .Mission = m_Session.MissionID, .OpponentID = "0"});
    if (KSGameData.GetData<int>(KSGlobalDefine::SAVEKEY_BRANCH_FTUE_BATTLE) == 1)
        KSGameData.SetData(KSGlobalDefine::SAVEKEY_BRANCH_FTUE_BATTLE_RESULT, std::string(m_HasWon ? "win" : "lose"));
}

// Chests

std::size_t ResultReport::ChestsExpected() const
{
    return std::size_t{m_FirstClearChest != CoreID::Empty} + (m_BattleChest != CoreID::Empty);
}

void ResultReport::OnChest(const WLClient::SOpenChestResult& chest, const WLClient::OpenChestInfo& why)
{
    if (why.OpenChestType != EOpenChestType::MissionResolve)
        return;
    if (CoreObjects::ChestConfig::Resolve(chest.ChestID))
        m_Chests.push_back(ChestReveal::Enqueue(chest));
    if (m_Chests.size() < ChestsExpected())
        WLClient::mOpenChestInfo() = why;
}

Routine ResultReport::RevealChests()
{
    const double deadline = Time::Real() + ChestTimeout;
    while (m_IsAccepted && m_Chests.size() < ChestsExpected() && Time::Real() < deadline)
        co_await NextFrame();
    // The lobby shows any rewards that arrive later.
    if (WLClient::mOpenChestInfo().OpenChestType == EOpenChestType::MissionResolve)
        WLClient::mOpenChestInfo() = {};
    if (m_Chests.empty())
        co_return;
    WLClient::SOpenChestResult all;
    for (const ChestReveal::Waiting& chest : std::exchange(m_Chests, {}))
        AddTo(all, *chest);
    co_await ChestReveal::Show(ChestReveal::Enqueue(all), ChestReveal::Source::Battle);
}

Routine TryOnYouExit(BattleSession session)
{
    const CoreObjects::Mission* const mission = session.MissionCoObj();
    const std::map<CoreObjects::EMissionCustomKey, std::int32_t> custom;
    bool isRefused = false;
    if (mission) {
        const auto answer = co_await RequestAnswerOnce(WLClient::MissionResolve, session.PlaceID, session.MissionID,
                                                       EBattleResult::Exit, custom);
        isRefused = answer.isError();
    } else {
        const auto answer =
            co_await RequestAnswerOnce(WLClient::PVPResult, EBattleResult::Exit, session.OpponentPlayer().AccountID);
        isRefused = answer.isError();
    }
    if (isRefused)
        ShowRequestError(mission ? ClientErrors::MissionResolve : ClientErrors::PVPResult);
    else if (mission)
        KSDeltaDNAHelper::Log_completeMission(*mission, eKS_Log_MissionStatus::exit);
}

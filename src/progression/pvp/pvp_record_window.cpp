#include "progression/pvp/pvp_record_window.h"

#include "app/tools/models.h"
#include "app/tools/number_text.h"
#include "datacenters/arenas.h"
#include "datacenters/data_center.h"
#include "kit/localization.h"
#include "lobby/asked_from.h"
#include "lobby/lobby.h"
#include "net/client/login.h"

REGISTER_COMPONENT(UIPVPRecordWindow, "PVPRecordWindow");

static Routine Do_ShowPVPRecord()
{
    const AskedFrom place;
    co_await Request(ClientErrors::GetPlayerUpdateInfo, WLClient::GetPlayerUpdateInfo);
    co_await place.EndIfLeft();
    co_await ShowWindow<UIPVPRecordWindow>("PVP_RECORD_WINDOW");
}

void ShowPVPRecord() { UILobby::Instance->DoWork(Do_ShowPVPRecord()); }

void UIPVPRecordWindow::Standing::Assign(int trophies, int wins, int defenses) const
{
    const int arena = KSArenaConfigDataCenter::GetArena(trophies);
    SetSprite(Emblem, KSGameTools::Arena2Sprite(arena));
    SetText(Arena, WLLocalization::Get(KSArenaConfigDataCenter::GetNameID(arena).ID));
    SetText(Score, KSGameTools::NumberText(trophies));
    SetText(Wins, KSGameTools::NumberText(wins));
    SetText(Defense, KSGameTools::NumberText(defenses));
}

void UIPVPRecordWindow::Show()
{
    const CoreObjects::Account& account = DataCenter::Account();
    m_Best.Assign(std::max(account.HighestTrophy(), account.Trophy()), account.CareerWins(), account.DefenseWins());
    m_Current.Assign(account.Trophy(), account.StreakWins(), account.DefenseCount());
    UIAnimatedWindow::Show();
}

#include "capture/engage/engage_window.h"

#include "coreobjects/global_string.h"
#include "datacenters/action_points.h"
#include "datacenters/data_center.h"
#include "kit/localization.h"
#include "lobby/avatar_choices.h"
#include "lobby/lobby.h"
#include "map/map_links.h"
#include "map/map_world.h"
#include "map/reports/report_bad_point_window.h"
#include "map/view/zoom_in.h"
#include "ui/windows/message_box.h"

REGISTER_COMPONENT(UIEngageWindow, "EngageWindow");
FILL_LINK(MapLinks::ShowEngageUI, UIEngageWindow::ShowEngageUI);

void UIEngageWindow::ShowEngageUI(Ref<MapAlien> target)
{
    UILobby::Instance->PostWork(ShowWindow<UIEngageWindow>("ENGAGE_WINDOW", target));
}

void UIEngageWindow::Show(Ref<MapAlien> target)
{
    UIGenericWindow::Show();
    m_Alien = target;
    if (CloseIfEscaped())
        return;
    m_AlienData = target->CardData();
    m_AlienSide->InitAlien(*m_AlienData, target->Level());
    InitGun();
    const float distance = KSGameWorld::Instance->Avatar().DistanceTo(target->Object().WorldPosition());
    SetText(m_Distance, Format(WLLocalization::Get(KSGlobalString::MAP_METERS), std::lrint(distance)));
}

void UIEngageWindow::InitGun()
{
    SetActive(m_ChangeUI, false);
    SetActive(m_WeaponPanel, true);
    m_WeaponSide->InitGun(KSSimpleAvatar::Save().WeaponEID, *m_AlienData);
}

void UIEngageWindow::OnLateUpdate()
{
    if (m_AlienData && isShown())
        CloseIfEscaped();
}

bool UIEngageWindow::CloseIfEscaped()
{
    if (m_Alien)
        return false;
    UIMessage::Instance->PopHint(WLLocalization::Get(KSGlobalString::MAP_ALIEN_ESCAPED), 2);
    Close();
    return true;
}

void UIEngageWindow::OnEnterBackground()
{
    UIGenericWindow::OnEnterBackground();
    if (KSZoomIn::Instance)
        KSZoomIn::Instance->Out();
}

void UIEngageWindow::OnGUIEngage()
{
    constexpr int NoEnergyText = 1001610;
    if (ActionPoints::At(DataCenter::Account(), Time::UtcSeconds()) < 1)
        return UIMessage::Instance->PopHint(WLLocalization::Get(NoEnergyText), 2);
    if (CloseIfEscaped())
        return;
    KSGameWorld::Instance->EnterCaptureBattle(*m_Alien);
    Close();
}

void UIEngageWindow::OnGUIChange()
{
    SetActive(m_WeaponPanel, false);
    SetActive(m_ChangeUI, true);
    m_ChangeUI->Assign(*m_AlienData);
}

void UIEngageWindow::OnGUIBadReport()
{
    if (m_Alien)
        UIReportBadPointWindow::Open(m_Alien->PlaceID(), m_Alien->Latlng());
}

void UIEngageWindow::ShowAdvantageUI() { UILobby::Instance->DoWork(ShowWindow("ADVANTAGE_UI")); }

UIEngageCard* UIEngageWindow::GetWeaponInEngageUI(std::int64_t cardID)
{
    const auto* const window = dynamic_cast<UIEngageWindow*>(UIWindowManager::Instance->TopWindow());
    return window && window->m_ChangeUI->Running() ? window->m_ChangeUI->GetWeapon(cardID) : nullptr;
}

/*
 * Takes the player's reason and details for a bad place, hands them to ReportBadPoint() and closes
 * without waiting for the delivery. Show() clears the previous input. The submit button depends on
 * ChosenReason(), which OnSubmitReport() checks once more.
 */
#include "map/reports/report_bad_point_window.h"

#include "lobby/lobby.h"
#include "map/map_access.h"
#include "map/reports/place_reports.h"

REGISTER_COMPONENT(UIReportBadPointWindow, "ReportBadPointWindow");

void UIReportBadPointWindow::Open(std::string placeID, LatLng position)
{
    UILobby::Instance->PostWork(
        ShowWindow<UIReportBadPointWindow>("REPORT_BADPOINT_WINDOW", std::move(placeID), position));
}

void UIReportBadPointWindow::Show(std::string placeID, LatLng position)
{
    m_PlaceID = std::move(placeID);
    m_Position = position;
    UIAnimatedWindow::Show();
    SetText(m_PlaceText, Geo::PlusCode(position));
    m_Details->text({});
    for (const Ref<Toggle>& reason : m_Reasons)
        reason->Show(false);
    CheckEnableSubmitBtn();
}

std::optional<std::size_t> UIReportBadPointWindow::ChosenReason() const
{
    // The first toggle that is on counts; its index in m_Reasons is the result.
    const auto chosen = std::ranges::find_if(m_Reasons, [](const Ref<Toggle>& reason) { return reason->On(); });
    return chosen == m_Reasons.end() ? std::nullopt : std::optional<std::size_t>(chosen - m_Reasons.begin());
}

void UIReportBadPointWindow::CheckEnableSubmitBtn() { SetInteractable(m_Commit, ChosenReason().has_value()); }

void UIReportBadPointWindow::OnSubmitReport()
{
    using enum KSPlayableLocationsService::BadPointReason;
    // In the order of the toggles in m_Reasons: index 1 means NotOpenToPublic, and 3 and 4 are
    // both sent as Other. A further toggle needs an entry here, or at() throws.
    constexpr std::array Reasons{NotPedestrianAccessible, NotOpenToPublic, PermanentlyClosed, Other, Other};
    if (const auto chosen = ChosenReason()) {
        // If the id is empty, PlaceName uses the code of the position instead.
        KSMapsExt::PlayableLocationsService().ReportBadPoint({m_PlaceID, m_Position}, m_Details->text(),
                                                             Reasons.at(*chosen));
        Close();
    }
}

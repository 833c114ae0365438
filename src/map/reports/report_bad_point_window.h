// The window in which the player says what is wrong with a place.
#pragma once

#include "engine/ui/controls/input_field.h"
#include "engine/ui/controls/toggle.h"
#include "geo/lat_lng.h"
#include "ui/windows/animated_window.h"

class UIReportBadPointWindow final : public UIAnimatedWindow
{
public:
    static void Describe(auto& type)
    {
        UIAnimatedWindow::Describe(type);
        type.Field("Place", &UIReportBadPointWindow::m_PlaceText);
        type.Field("Reasons", &UIReportBadPointWindow::m_Reasons);
        type.Field("Details", &UIReportBadPointWindow::m_Details);
        type.Field("Commit", &UIReportBadPointWindow::m_Commit);
        type.Method("CheckEnableSubmitBtn", &UIReportBadPointWindow::CheckEnableSubmitBtn);
        type.Method("OnSubmitReport", &UIReportBadPointWindow::OnSubmitReport);
    }

    // Opens in the lobby's slot. With an empty id, the place is reported by its position.
    static void Open(std::string placeID, LatLng position);
    void Show(std::string placeID, LatLng position);

    void CheckEnableSubmitBtn();
    void OnSubmitReport();

private:
    std::optional<std::size_t> ChosenReason() const;

    Ref<Label> m_PlaceText;
    std::vector<Ref<Toggle>> m_Reasons;
    Ref<InputFieldEx> m_Details;
    Ref<Button> m_Commit;
    std::string m_PlaceID;
    LatLng m_Position;
};

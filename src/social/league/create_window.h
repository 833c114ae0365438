// LEAGUE_CREATE_WINDOW: opens a league, or edits the player's own until it begins.
#pragma once

#include "engine/ui/controls/input_field.h"
#include "lobby/goods/price.h"
#include "net/protocol/messages/leagues.h"
#include "social/league/choice_line.h"
#include "ui/windows/animated_window.h"

void ShowLeagueCreateWindow();
void ShowLeagueEditWindow(WLClient::KSLeagueView own);

class UILeagueCreateWindow final : public UIAnimatedWindow
{
public:
    static void Describe(auto& type)
    {
        UIAnimatedWindow::Describe(type);
        type.Field("LeagueTitle", &UILeagueCreateWindow::m_LeagueTitleInput);
        type.Field("Description", &UILeagueCreateWindow::m_LeagueDescInput);
        type.Field("Password", &UILeagueCreateWindow::m_LeaguePasswordInput);
        type.Field("PasswordConfirm", &UILeagueCreateWindow::m_LeaguePasswordConfirmInput);
        type.Field("GroupNumber", &UILeagueCreateWindow::m_LeagueGroupNum);
        type.Field("GroupNames", &UILeagueCreateWindow::m_GroupNamesText);
        type.Field("PreparingTime", &UILeagueCreateWindow::m_LeaguePreparingTime);
        type.Field("Duration", &UILeagueCreateWindow::m_LeagueDuration);
        type.Field("Scale", &UILeagueCreateWindow::m_LeagueScale);
        type.Field("JoinFee", &UILeagueCreateWindow::m_LeagueJoinFee);
        type.Field("Create", &UILeagueCreateWindow::m_Create);
        type.Field("Save", &UILeagueCreateWindow::m_Save);
        type.Method("ResetGroupNames", &UILeagueCreateWindow::ResetGroupNames);
        type.Method("EditGroupNames", &UILeagueCreateWindow::OnGroupNameEditClick);
        type.Method("ShowFees", &UILeagueCreateWindow::ShowFees);
        type.Method("DropStandIn", &UILeagueCreateWindow::DropStandIn);
        type.Method("Submit", &UILeagueCreateWindow::OnCreateClick);
    }

    void Show(std::optional<WLClient::KSLeagueView> edited); // Without one it opens a new league.

private:
    // What can be edited later, too.
    struct Form
    {
        std::string Description = {}, Password = {};
        std::vector<std::string> GroupNames = {};
        int PreparingTime = 0, Duration = 0; // Indexes.
    };

    void ShowForCreate();
    void ShowForEdit(const CoreObjects::LeagueView& league);
    void ShowForm(const std::string& title, const Form& form);
    Form Edited() const;
    void SetGroupNames(std::vector<std::string> names);
    void ResetGroupNames(int choice);
    void OnGroupNameEditClick();
    void ShowFees(int scale);
    void DropStandIn(std::string changed);
    void OnCreateClick();
    int FindMistake() const; // The String record that tells the player; 0: none.
    Routine CoCreateLeague();
    Routine CoEditLeague();

    Ref<InputFieldEx> m_LeagueTitleInput, m_LeagueDescInput, m_LeaguePasswordInput, m_LeaguePasswordConfirmInput;
    Ref<UIChoiceLine> m_LeagueGroupNum, m_LeaguePreparingTime, m_LeagueDuration, m_LeagueScale;
    Ref<Label> m_GroupNamesText, m_LeagueJoinFee;
    Ref<UIPayButton> m_Create;
    Ref<SceneObject> m_Save;
    std::vector<std::string> m_EditGroupNames;
    Form m_Backup; // As it was when editing began.
    bool m_IsCreateMode = true;
};

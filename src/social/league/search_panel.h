// The league page's tab to find a league, or to open one.
#pragma once

#include "engine/ui/controls/input_field.h"
#include "engine/ui/controls/list_view.h"
#include "net/protocol/messages/leagues.h"
#include "social/league/league_panel.h"

class UILeagueSearchCreate final : public UILeaguePanel
{
public:
    static void Describe(auto& type)
    {
        type.Field("Input", &UILeagueSearchCreate::m_InputField);
        type.Field("Tip", &UILeagueSearchCreate::m_TipRoot);
        type.Field("List", &UILeagueSearchCreate::m_List);
        type.Field("Empty", &UILeagueSearchCreate::m_Empty);
        type.Field("Create", &UILeagueSearchCreate::m_CreateBtn);
        type.Method("Search", &UILeagueSearchCreate::OnGUISearch);
        type.Method("CreateLeague", &UILeagueSearchCreate::OnGUICreateLeague);
    }

private:
    void Show() override;
    void OnGUISearch();
    void OnGUICreateLeague();
    Routine CoShowLeagues(std::string keyword); // Recommended ones without a keyword.
    void Fill(std::vector<WLClient::KSLeagueView> leagues, int textIfEmpty);

    Ref<InputFieldEx> m_InputField;
    Ref<SceneObject> m_TipRoot, m_CreateBtn; // For players without a league.
    Ref<ListView> m_List;
    Ref<Label> m_Empty;
};

// The guild page's panels for a player who looks for a guild, or founds one.
#pragma once

#include "engine/ui/controls/list_view.h"
#include "kit/coroutines.h"
#include "lobby/goods/price.h"
#include "net/protocol/messages/guilds.h"
#include "social/guild/profile_editor.h"

// A guild among the results.
class UIGuildView final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Mark", &UIGuildView::m_Mark);
        type.Field("Name", &UIGuildView::m_Name);
        type.Field("Trophies", &UIGuildView::m_Trophies);
        type.Field("Members", &UIGuildView::m_Person);
        type.Method("Open", &UIGuildView::OnGUIClick);
    }

    void Assign(const CoreObjects::GuildView& guild);

private:
    void OnGUIClick();

    Ref<UIGuildMark> m_Mark;
    Ref<Label> m_Name, m_Trophies, m_Person;
    std::int64_t m_ID = 0;
};

// By name; a player without a guild also gets recommendations.
class UIGuildSearch final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Input", &UIGuildSearch::m_InputField);
        type.Field("Tip", &UIGuildSearch::m_Tip);
        type.Field("List", &UIGuildSearch::m_List);
        type.Method("Search", &UIGuildSearch::OnGUISearch);
    }

    void OnEnable() override;

private:
    static constexpr int GROUP_MAX = 64;

    Routine CoRecommend();
    Routine CoSearch();
    void OnGUISearch();
    void RefreshList(const std::vector<WLClient::KSGuildView>& guilds);

    Ref<InputFieldEx> m_InputField;
    Ref<SceneObject> m_Tip; // For players without a guild.
    Ref<ListView> m_List;
    std::string m_Name; // What was last searched for. Empty: recommendations.
    KSObjectCoroutine m_Search{*this};
};

class UIGuildCreate final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Input", &UIGuildCreate::m_InputName);
        type.Field("Profile", &UIGuildCreate::m_Profile);
        type.Field("Cost", &UIGuildCreate::m_Cost);
        type.Method("Create", &UIGuildCreate::OnGUICreate);
    }

    void OnEnable() override;

private:
    void OnGUICreate();

    Ref<InputFieldEx> m_InputName;
    Ref<UIGuildProfileEditor> m_Profile;
    Ref<UIPrice> m_Cost;
};

// Guilds. This file has the lobby's guild page, and what every guild screen asks: which guild the player is in, what
// his rank allows, and how a refusal of the server reads.
#pragma once

#include "coreobjects/records/player/guilds.h"
#include "engine/ui/controls/toggle.h"
#include "net/client/record_watch.h"
#include "net/protocol/error_code.h"
#include "ui/paged_rect.h"

#include <optional>

class UIGuildChat;

class UIGuild final : public Component, public IPagedHandler
{
public:
    struct Tab
    {
        static void Describe(auto& type)
        {
            type.Field("Toggle", &Tab::Toggle);
            type.Field("Content", &Tab::Content);
        }
        Ref<::Toggle> Toggle;
        Ref<SceneObject> Content;
    };

    static void Describe(auto& type)
    {
        type.Field("Chat", &UIGuild::m_ChatTab);
        type.Field("Search", &UIGuild::m_SearchTab);
        type.Field("Create", &UIGuild::m_CreateTab);
        type.Field("ChatView", &UIGuild::m_ChatUI);
    }

    static inline Ref<UIGuild> Instance; // Null outside the lobby.

    static CoreID GuildID(); // The empty id: the player is in no guild.
    static bool HasGuild() { return GuildID() != CoreID(); }
    static CoreObjects::Guild* Guild(); // Null until the server has sent it.
    static bool IsShow();               // The guild page is the lobby's current page.

    static bool CanAllowJoin();
    static bool CanUseSetting();

    static constexpr std::string_view CreateGuildFailed = "CreateGuildFailed";
    // Shows why the server refused a request. The context is CreateGuildFailed or nothing.
    static void ErrorCode(WLClient::ErrorCode error, std::string_view context = {});

    UIGuildChat& ChatUI() const;

    void OnPageEnter() override;
    void OnPageLeave() override;
    void OnCreate() override;
    void OnLateUpdate() override;

private:
    void ShowTabs();
    void FollowMembership();

    Tab m_ChatTab, m_SearchTab, m_CreateTab;
    Ref<UIGuildChat> m_ChatUI;
    RecordWatch m_Records;
    std::optional<CoreID> m_Guild;        // As of the last change of records. Unset until the player is known.
    std::optional<bool> m_CanAskForCards; // Which the page's button shows by a badge.
};

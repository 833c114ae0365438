// What the player may do with a member of his guild, on that player's profile: template social/guild/member-buttons.
#pragma once

#include "engine/ui/controls/button.h"
#include "social/social_links.h"

class UIGuildMemberButtons final : public Component, public IProfilePart
{
public:
    static void Describe(auto& type)
    {
        type.Field("Promote", &UIGuildMemberButtons::m_Promote);
        type.Field("Demote", &UIGuildMemberButtons::m_Demote);
        type.Field("Kick", &UIGuildMemberButtons::m_Kick);
    }

    // Hides itself when there is nothing that the player may do.
    void Assign(const CoreObjects::PlayerView& view) override;

private:
    Ref<Button> m_Promote, m_Demote, m_Kick;
};

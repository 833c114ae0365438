// A small fixed guide for the lobby, instead of a GuideMachine: it points at one chest, offers the deck for the
// player's first epic card, and then shows beginners the match button or the guilds. The shipped game doesn't use it.
#pragma once

#include "engine/ui/controls/button.h"
#include "engine/ui/controls/toggle.h"
#include "ui/scene_guide.h"

namespace Guides {

class UILobbyGuide final : public UIGuide
{
public:
    static void Describe(auto& type)
    {
        type.Field("MatchButton", &UILobbyGuide::m_MatchButton);
        type.Field("GuildToggle", &UILobbyGuide::m_GuildToggle);
    }

    static constexpr int CHEST_ID = 520010004; // Of ChestConfig.

    void Run() override { StartTask(DoGuide()); }
    void Stop() override { StopTasks(); }

private:
    Routine DoGuide();

    Ref<Component> m_MatchButton, m_GuildToggle; // Either may be missing.
};

} // namespace Guides

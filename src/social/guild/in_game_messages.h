// Notices that the server pushes to a player in the lobby: cards from the guild, an admission, an accepted friendly
// match. They are shown one by one on a banner, or at once as a hint if they can't wait; a component of the lobby.
#pragma once

#include "engine/core/component.h"
#include "engine/ui/text/label.h"

#include <string>
#include <vector>

class KSInGameMsgCenter final : public Component
{
public:
    enum class EInGameMsgType
    {
        System = 0,
        Message = 1,
        Donate = 2,
        AllowJoin = 3,
        GuildMatch = 4
    };

    static void Describe(auto& type)
    {
        type.Field("Banner", &KSInGameMsgCenter::m_Banner);
        type.Field("Text", &KSInGameMsgCenter::m_Text);
    }

    // The text is looked up when it is shown: the player may have changed the language.
    struct Notice
    {
        int StringID = 0; // 0: Message is the text.
        std::vector<std::string> Args = {};
        std::string Message = {};

        std::string Text() const;
    };

    void Show(const std::string& json); // Also does what the notice asks for.
    static void Enqueue(Notice notice); // The next lobby shows what this one can't.

    void OnCreate() override;
    void OnEnable() override;

private:
    Routine CoShowMessage();

    Ref<SceneObject> m_Banner; // Plays its clip when it is shown, and then hides itself.
    Ref<Label> m_Text;
};

// Notices that the server pushes to a player in the lobby: cards from the guild, an admission, an accepted friendly
// match. They are shown one by one on a banner; a component of the lobby.
#pragma once

#include "engine/core/component.h"
#include "engine/ui/text/label.h"
#include "kit/coroutines.h"

#include <queue>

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

    static inline Ref<KSInGameMsgCenter> Instance; // Null outside the lobby.

    void Show(const std::string& json); // Also does what the notice asks for.
    void Enqueue(std::string text);
    void ShowDonation(std::string_view donor, std::int64_t card, int number);

    void OnCreate() override;

private:
    Routine CoShowMessage();

    Ref<SceneObject> m_Banner; // Plays its clip when it is shown, and then hides itself.
    Ref<Label> m_Text;
    static inline std::queue<std::string> s_Queue; // It outlasts the lobby: a battle may come first.
    KSObjectCoroutine m_Routine{*this};
};

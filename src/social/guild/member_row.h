// A member in the lists of a guild's window: template social/guild/member.
#pragma once

#include "coreobjects/records/player/views.h"
#include "engine/ui/image.h"
#include "engine/ui/text/label.h"

class UIGuildPerson final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Background", &UIGuildPerson::m_ImageBK);
        type.Field("Tint", &UIGuildPerson::m_Color);
        type.Field("OwnTint", &UIGuildPerson::m_MyColor);
        type.Field("Medal", &UIGuildPerson::m_NumImgBK);
        type.Field("MedalTints", &UIGuildPerson::m_NumImgBKS);
        type.Field("Number", &UIGuildPerson::m_Number);
        type.Field("Name", &UIGuildPerson::m_Name);
        type.Field("Rank", &UIGuildPerson::m_Identity);
        type.Field("Arena", &UIGuildPerson::m_ImageArena);
        type.Field("Trophies", &UIGuildPerson::m_Trophies);
        type.Field("Donated", &UIGuildPerson::m_Donated);
        type.Field("Crowns", &UIGuildPerson::m_Crown);
        type.Field("Live", &UIGuildPerson::m_Live);
        type.Method("ShowPlayer", &UIGuildPerson::OnGUIClick);
        type.Method("Watch", &UIGuildPerson::OnGUIClickLive);
    }

    // Among the members by their trophies, and by what they have given to the chest. The number begins at 1.
    void AssignByTrophies(const CoreObjects::GuildUserView& member, int number);
    void AssignByChest(const CoreObjects::GuildUserView& member, int number, int crown, bool joined);

    std::int64_t PlayerID() const { return m_PlayerID; }
    void MatchID(std::int32_t match); // The member's running match, which can be watched; 0: none.

private:
    void Assign(const CoreObjects::GuildUserView& member, int number);
    void OnGUIClick();
    void OnGUIClickLive();

    Ref<Image> m_ImageBK, m_NumImgBK, m_ImageArena;
    Color m_Color, m_MyColor;       // Of the background.
    std::vector<Color> m_NumImgBKS; // For the first ranks.
    Ref<Label> m_Number, m_Name, m_Identity;
    Ref<Label> m_Trophies, m_Donated, m_Crown; // Each in a group that is hidden with it.
    Ref<SceneObject> m_Live;
    std::int64_t m_PlayerID = 0;
    std::int32_t m_MatchID = 0;
};

// A player's profile: everything about the signed-in player, and about others what they share. USER_WINDOW.
#pragma once

#include "engine/core/assets/templates.h"
#include "engine/ui/image.h"
#include "net/protocol/messages/friends.h"
#include "ui/windows/animated_window.h"

// A caption and its value: template social/people/fact.
class UIProfileFact final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Caption", &UIProfileFact::m_Caption);
        type.Field("Value", &UIProfileFact::m_Value);
    }

    void Show(int captionID, std::string_view value);

private:
    Ref<Label> m_Caption, m_Value;
};

class UIUserInfoWindow final : public UIAnimatedWindow
{
public:
    static void Describe(auto& type)
    {
        UIAnimatedWindow::Describe(type);
        type.Field("Portrait", &UIUserInfoWindow::m_PlayerImage);
        type.Field("Name", &UIUserInfoWindow::m_PlayerName);
        type.Field("Rename", &UIUserInfoWindow::m_RenameButton);
        type.Field("ID", &UIUserInfoWindow::m_PlayerID);
        type.Field("Guild", &UIUserInfoWindow::m_GuildName);
        type.Field("Computer", &UIUserInfoWindow::m_ComputerNote);
        type.Field("Level", &UIUserInfoWindow::m_PlayerLevel);
        type.Field("Experience", &UIUserInfoWindow::m_Experience);
        type.Field("ExperienceFill", &UIUserInfoWindow::m_PlayerEXP_Current);
        type.Field("ExperienceText", &UIUserInfoWindow::m_text_PlayerEXP);
        type.Field("Facts", &UIUserInfoWindow::m_Facts);
        type.Field("Fact", &UIUserInfoWindow::m_FactPrefab);
        type.Method("Rename", &UIUserInfoWindow::ApplyRename);
    }

    void Show(const WLClient::KSPlayerView& view);
    void ResetContent(const CoreObjects::PlayerView& view);
    void ResetName(); // After the signed-in player has changed it.
    void ApplyRename();

    static std::string GetInitiationDateString(std::int64_t epochSeconds);
    static std::string GetArenaHighestLevelString(int trophies);

private:
    void ShowExperience();

    Ref<Image> m_PlayerImage;
    Ref<Label> m_PlayerName, m_PlayerID, m_GuildName, m_PlayerLevel, m_text_PlayerEXP;
    Ref<Button> m_RenameButton;
    Ref<SceneObject> m_ComputerNote; // On the server's own accounts.
    Ref<SceneObject> m_Experience;
    Ref<RectTransform> m_PlayerEXP_Current; // Fills its track from the left.
    Ref<SceneObject> m_Facts;
    Asset<Template> m_FactPrefab;
    bool m_IsOwn = false;
};

void ShowUserInfoWindow(std::int64_t accountID);

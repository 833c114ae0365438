// The loading screen that covers every module switch: a picture, a tip, and the consent page for the policies.
#pragma once

#include "engine/ui/controls/button.h"
#include "engine/ui/group.h"
#include "engine/ui/image.h"
#include "engine/ui/text/label.h"
#include "kit/coroutines.h"

#include <string_view>

class UILoading final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Group", &UILoading::m_Group);
        type.Field("Picture", &UILoading::m_Picture);
        type.Field("Pictures", &UILoading::m_Pictures);
        type.Field("Warning", &UILoading::m_Warning);
        type.Field("Version", &UILoading::m_Version);
        type.Field("PlayerID", &UILoading::m_PlayerID);
        type.Field("Copyright", &UILoading::m_Copyright);
        type.Field("Policies", &UILoading::m_Policies);
        type.Field("AcceptPolicies", &UILoading::m_AcceptPolicies);
    }

    // Fades in or out. It picks a new image and tip each time it appears.
    void Show(bool show);
    bool Show() const { return Object().Active(); } // True until it has faded out.

    void InitContent(); // The line with the game's version.
    void DisplayCopyright(bool display);
    void SetPlayerID(std::string_view text);

    void ShowPoliciesAcceptancePage(bool show);
    bool IsAskingForPolicies() const { return Object().Active() && m_Policies && m_Policies->Active(); }
    bool PoliciesAccepted() const;
    const Ref<Button>& AcceptPolicies() const { return m_AcceptPolicies; }

    void OnCreate() override;

private:
    void ChangePicture();
    Routine CoFadeIn();
    Routine CoFadeOut();

    Ref<Group> m_Group;
    Ref<Image> m_Picture;                // Inactive between one showing and the next.
    std::vector<std::string> m_Pictures; // Names: only the one that is shown is in memory.
    Ref<SceneObject> m_Warning;          // The safety warning. Hidden while the policies are shown.
    Ref<Label> m_Version, m_PlayerID;
    Ref<SceneObject> m_Copyright;
    Ref<SceneObject> m_Policies;
    Ref<Button> m_AcceptPolicies;
    KSObjectCoroutine m_Fade{*this};
};

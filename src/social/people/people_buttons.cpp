// The town page's buttons for mail, friends and the leaderboard. One of them also follows the invitation links that are
// opened while the lobby is shown.
#include "app/web/invitation_links.h"
#include "lobby/lobby.h"
#include "social/people/invitation_window.h"
#include "social/people/mail_window.h"
#include "social/people/ranking_window.h"
#include "social/people/share_invitation.h"

class PeopleButton final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("FollowsLinks", &PeopleButton::m_FollowsLinks);
        type.Method("ShowMail", &PeopleButton::Mail);
        type.Method("ShowFriends", &PeopleButton::Friends);
        type.Method("ShowLeaderboard", &PeopleButton::Leaderboard);
    }

    void OnCreate() override
    {
        if (m_FollowsLinks && KSDynamicLinksHandler::Instance)
            KSDynamicLinksHandler::Instance->OnInvitationLinkEvent.Add(
                *this, [] { UILobby::Instance->PostWork(ReportInvitation()); });
    }

private:
    void Mail() { ShowMailWindow(); }
    void Friends() { ShowRecommend(); }
    void Leaderboard() { ::ShowLeaderboard(); }

    bool m_FollowsLinks = false;
};
REGISTER_COMPONENT(PeopleButton, "PeopleButton");

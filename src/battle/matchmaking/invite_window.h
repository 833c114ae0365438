// An invitation to a match, from either side: the inviter waits in it, and the invited player answers. INVITE_WINDOW.
#pragma once

#include "engine/core/assets/templates.h"
#include "engine/ui/image.h"
#include "net/client/matches/match_invitations.h"
#include "ui/windows/animated_window.h"

class UIInviteWindow final : public UIAnimatedWindow
{
public:
    enum class InveiteType
    {
        Invite,
        Invited,
        Accepted,
        Declined
    };

    static void Describe(auto& type)
    {
        UIAnimatedWindow::Describe(type);
        type.Field("Badge", &UIInviteWindow::m_TypeImage);
        type.Field("BadgeSprites", &UIInviteWindow::m_TypeSprite);
        type.Field("Name", &UIInviteWindow::m_NameText);
        type.Field("Detail", &UIInviteWindow::m_DetailText);
        type.Field("Accept", &UIInviteWindow::m_InvitedAcceptButton);
        type.Field("Partner", &UIInviteWindow::m_InveteCardObject);
        type.Field("Race", &UIInviteWindow::m_RaceImages);
        type.Field("RaceSprites", &UIInviteWindow::m_RaceSprites);
        type.Field("Cards", &UIInviteWindow::m_Cards);
        type.Field("Card", &UIInviteWindow::m_CardPrefab);
        type.Method("AcceptClick", &UIInviteWindow::AcceptClick);
    }

    void Show(InveiteType kind, const WLClient::CMatchInviteInfo& invitation);
    void SetStatus(CoreObjects::EAccountStatus status);
    void AcceptClick();

    void Close() override; // Declines, unless it was accepted.
    void OnEnterBackground() override;
    void OnUpdate() override;

private:
    bool AwaitsAnswer() const;
    void ShowPartner(const WLClient::CMatchInviteInfo& invitation);
    Routine PollStatus(std::int64_t accountID);

    Ref<Image> m_TypeImage, m_RaceImages;
    std::vector<Asset<Texture>> m_TypeSprite; // For partners, and for a friendly match.
    std::vector<Asset<Texture>> m_RaceSprites;
    Ref<Label> m_NameText;
    Ref<Label> m_DetailText; // To the inviter the other's status; to the invited player the request.
    Ref<Button> m_InvitedAcceptButton;
    Ref<SceneObject> m_InveteCardObject, m_Cards;
    Asset<Template> m_CardPrefab;

    InveiteType m_InviteType = InveiteType::Invite;
    KSObjectCoroutine m_UpdateState{*this};
};

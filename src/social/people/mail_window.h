// The mailbox: MAIL_WINDOW.
#pragma once

#include "net/client/social/mail.h"
#include "social/people/paged_list.h"
#include "ui/windows/animated_window.h"

// A mail: template social/people/mail.
class UIMailItem final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Date", &UIMailItem::m_DateText);
        type.Field("Title", &UIMailItem::m_CaptionText);
        type.Field("Text", &UIMailItem::m_Text);
        type.Field("Gifts", &UIMailItem::m_Attachments);
        type.Field("Collect", &UIMailItem::m_Collect);
        type.Field("CollectText", &UIMailItem::m_CollectText);
        type.Field("Delete", &UIMailItem::m_Delete);
        type.Method("Redeem", &UIMailItem::OnRedeemClicked);
    }

    void Assign(const WLClient::KSMailContent::MailContent& mail);
    void OnRedeemClicked();

private:
    Ref<Label> m_DateText, m_CaptionText, m_Text, m_CollectText;
    Ref<SceneObject> m_Collect, m_Delete;        // One of them is shown.
    std::vector<Ref<SceneObject>> m_Attachments; // Goods icons.
    WLClient::KSMailContent::MailContent m_Mail{};
};

class UIMailWindow final : public UIAnimatedWindow
{
public:
    static void Describe(auto& type)
    {
        UIAnimatedWindow::Describe(type);
        type.Field("List", &UIMailWindow::m_Controller);
        type.Field("Empty", &UIMailWindow::m_EmptyObject);
    }

    void Show();
    void Remove(std::uint64_t mailID);
    void CheckStatus(); // Whether there is no mail.

    void OnUpdate() override { m_Mails.Update(); }

private:
    Ref<ListView> m_Controller;
    Ref<SceneObject> m_EmptyObject;
    PagedList<WLClient::KSMailContent::MailContent> m_Mails{*this};
};

void ShowMailWindow();

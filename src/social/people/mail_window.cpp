#include "social/people/mail_window.h"

#include "app/analytics/currency_flow.h"
#include "app/badges/badge_counts.h"
#include "app/platform.h"
#include "app/tools/number_text.h"
#include "base/numbers.h"
#include "coreobjects/records/small_tables.h"
#include "datacenters/data_center.h"
#include "kit/localization.h"
#include "lobby/goods/goods_icon.h"
#include "lobby/lobby.h"
#include "lobby/lobby_links.h"
#include "ui/windows/message_box.h"

using MailContent = WLClient::KSMailContent::MailContent;

REGISTER_COMPONENT(UIMailItem, "MailItem");
REGISTER_COMPONENT(UIMailWindow, "MailWindow");

namespace {

constexpr std::uint64_t MailIDsPerSecond = 1'000'000; // An id begins with the time of the mail.

// A number is the id of a text.
std::string MailText(const std::string& text)
{
    const auto id = Numbers::ParseInt32(text);
    return id ? WLLocalization::Get(*id, text) : text;
}

bool HasChest(const WLClient::KSMailAttachment& gifts)
{
    return std::ranges::any_of(gifts.Attachment, [](const auto& gift) { return gift.CID.Category == "ChestConfig"; });
}

bool IsActionPoints(const CoreID& gift)
{
    const auto* const resource = ResolveID<CoreObjects::Resources>(gift);
    return resource && resource->Type() == CoreObjects::EResourcesType::ActionPoint;
}

// For the reveal of a chest.
WLClient::OpenChestInfo RewardOf(const MailContent& mail)
{
    using enum WLClient::EMailType;
    using Source = WLClient::EOpenChestType;
    const Source source = mail.Type == EMT_LOGIN_REWARD          ? Source::LoginReward
                          : mail.Type == EMT_NEWBIE_LOGIN_REWARD ? Source::LoginReward_newbie
                          : mail.Type == EMT_REDEEM_CODE         ? Source::Redeem_code
                                                                 : Source::None;
    return {.OpenChestType = source,
            .ID = source == Source::None ? "" : std::to_string(mail.MailID),
            .MailType = mail.Type};
}

Routine Do_MailReceive(MailContent mail)
{
    constexpr int FailedText = 1000821, ReceivedText = 1000823, DoneText = 1000804;
    WLClient::mOpenChestInfo() = RewardOf(mail); // A failed request may have left another.
    const auto answer = co_await RequestAnswerOnce(WLClient::MailReceive, mail.MailID);
    if (answer.isError()) {
        const std::string failed = WLLocalization::Get(FailedText), ok = WLClientAssistant::OKButton();
        co_await UIMessage::Instance->WaitClick(failed, ok, false);
        co_return;
    }
    WLNotification::Refresh(WLNotification::Mail);
    KSDeltaDNAHelper::Log_consumablesFlowResources(eKS_Log_ConsumableFlowSource::Mail, eKS_Log_ConsumableFlow::earn);
    const WLClient::KSMailAttachment gifts = answer.data().attachments;
    if (!HasChest(gifts) && !gifts.Attachment.empty()) { // A chest has its own reveal.
        const std::string received = WLLocalization::Get(ReceivedText), ok = WLLocalization::Get(DoneText);
        co_await UIMessage::Instance->WaitClick(received, ok, false);
    }
    for (const auto& gift : gifts.Attachment)
        if (gift.Number > 0 && IsActionPoints(gift.CID))
            UILobby::Instance->UserPanel()->PlayAP_Delayed();
    if (auto* const window = UIWindowManager::FindWindow<UIMailWindow>("MAIL_WINDOW"))
        window->Remove(mail.MailID);
}

// The reward waits until the player has seen the page, or says so.
Routine CoFollowLink(MailContent mail)
{
    constexpr int OpenText = 1000811, BeenThereText = 1000822, CancelText = 1091090;
    const std::string open = WLLocalization::Get(OpenText), beenThere = WLLocalization::Get(BeenThereText);
    const std::string yes = WLClientAssistant::OKButton(), no = WLLocalization::Get(CancelText);
    const auto choice = co_await UIMessage::Instance->WaitClick2(open, yes, no, false);
    if (choice == UIMessage::BUTTON_1)
        Platform::OpenPage(mail.Message);
    if (choice != UIMessage::BUTTON_2)
        co_return;
    co_await RealSeconds(0.5);
    if (co_await UIMessage::Instance->WaitClick2(beenThere, yes, no, false) == UIMessage::BUTTON_1)
        UILobby::Instance->PostWork(Do_MailReceive(mail));
}

RoutineOf<PagedList<MailContent>::Page> LoadMails(int offset, int count)
{
    const auto answer = co_await RequestAnswer(WLClient::MailList, static_cast<std::uint16_t>(offset),
                                               static_cast<std::uint16_t>(count), false);
    if (answer.isError())
        co_return std::nullopt;
    WLNotification::Refresh(WLNotification::Mail);
    co_return answer.data().mailContents.Contents;
}

} // namespace

void ShowMailWindow() { UILobby::Instance->DoWork(ShowWindow<UIMailWindow>("MAIL_WINDOW")); }
FILL_LINK(LobbyLinks::ShowMailWindow, ShowMailWindow);

void UIMailItem::Assign(const MailContent& mail)
{
    constexpr int OpenText = 1000810, CollectText = 1000801;
    m_Mail = mail;
    const bool isLink = Platform::IsWebAddress(mail.Message), hasGifts = !mail.Attachments.Attachment.empty();
    SetText(m_DateText, KSGameTools::DateText(static_cast<std::int64_t>(mail.MailID / MailIDsPerSecond)));
    SetText(m_CaptionText, MailText(mail.Title));
    SetText(m_Text, isLink ? mail.Message : MailText(mail.Message));
    SetText(m_CollectText, WLLocalization::Get(isLink ? OpenText : CollectText));
    SetActive(m_Collect, isLink || hasGifts);
    SetActive(m_Delete, !isLink && !hasGifts);
    for (std::size_t i = 0; i < m_Attachments.size(); ++i) {
        const bool isTaken = i < mail.Attachments.Attachment.size();
        SetActive(m_Attachments[i], isTaken);
        if (isTaken)
            m_Attachments[i]->Get<UIGoodsIcon>()->Show(mail.Attachments.Attachment[i].CID,
                                                       mail.Attachments.Attachment[i].Number);
    }
}

void UIMailItem::OnRedeemClicked()
{
    if (Platform::IsWebAddress(m_Mail.Message))
        StartTask(CoFollowLink(m_Mail));
    else
        UILobby::Instance->DoWork(Do_MailReceive(m_Mail));
}

void UIMailWindow::Show()
{
    UIAnimatedWindow::Show();
    SetActive(m_EmptyObject, false);
    m_Mails.Start(*m_Controller,
                  {.Load = LoadMails,
                   .Key = [](const MailContent& mail) { return static_cast<std::int64_t>(mail.MailID); },
                   .Show = [](SceneObject& cell, const MailContent& mail) { cell.Get<UIMailItem>()->Assign(mail); },
                   .OnLoaded = [this] { CheckStatus(); }});
}

void UIMailWindow::Remove(std::uint64_t mailID)
{
    m_Mails.Remove(static_cast<std::int64_t>(mailID));
    CheckStatus();
}

void UIMailWindow::CheckStatus() { SetActive(m_EmptyObject, m_Mails.Items().empty()); }

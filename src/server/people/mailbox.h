// The players' mailboxes. Any feature can send a gift by mail, which waits until the player collects it:
//
//   SendMail(player, {.Title = "1600061000", .Message = "1600061001", .Gifts = {{{"ChestConfig", chest}, 1}}});
#pragma once

#include "net/protocol/messages/mail.h"

class ServerPlayer;

struct Letter
{
    std::string Title, Message; // A number is the id of a String record, and "https://…" a link to open.
    std::vector<WLClient::KSMailAttachment::MailAttachment> Gifts = {}; // As Grant() takes them; chests are opened.
    WLClient::EMailType Type = WLClient::EMailType::EMT_NOTICE;
};

// Returns the mail's id. A full mailbox drops its oldest mails, but none with gifts.
std::uint64_t SendMail(ServerPlayer& player, Letter letter);
std::size_t CountMail(const ServerPlayer& player);

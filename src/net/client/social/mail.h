// The player's mailbox.
#pragma once

#include "net/client/login.h"
#include "net/client/requests_in_turn.h"
#include "net/protocol/messages/mail.h"

namespace WLClient {

inline auto MailCount() { return Ask(NetMailCount{AccountSerial()}); }
inline auto MailList(std::uint16_t offset, std::uint16_t count, bool ascending)
{
    return AskInTurn(NetMailList{AccountSerial(), offset, count, ascending});
}

// Claims the mail's attachments.
inline auto MailReceive(std::uint64_t mailID) { return Ask(NetMailReceive{AccountSerial(), mailID}); }

} // namespace WLClient

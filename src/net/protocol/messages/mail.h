// In-game mail with attachments.
#pragma once

#include "coreobjects/multi_core_object_sync.h"
#include "net/protocol/error_code.h"
#include "net/protocol/net_event_id.h"
#include "net/protocol/optional_list.h"

namespace WLClient {

struct NetMailCount
{
    static constexpr auto Op = WLNetEventID::EVTID_MAILCOUNT;
    using Answer = struct NetMailCountAck;

    std::int64_t account;
};
struct NetMailCountAck
{
    static constexpr auto Op = WLNetEventID::EVTID_MAILCOUNT_ACK;

    ErrorCode errorCode;
    std::int64_t accID;
    // 16 bits, like the offset and count of NetMailList, so a page can begin at any mail that is
    // counted here.
    std::uint16_t newCount;
    std::uint16_t totalCount;
};

// The numbers skip 10 and 11, and EMT_MAX is a bound and not a type. A table indexed by type needs
// 17 entries, two of which stay unused.
enum class EMailType
{
    EMT_UNKNOWN = 0,
    EMT_TOURNAMENT = 1,
    EMT_DAILY_REWARD = 2,
    EMT_ACTIVITY = 3,
    EMT_GMTOOL = 4,
    EMT_GACHA_DELIVERY = 5,
    EMT_RAID_REWARD = 6,
    EMT_REDEEM_CODE = 7,
    EMT_INVITE_CODE_ENTERED = 8,
    EMT_INVITE_CODE_SATISFIED = 9,
    EMT_NOTICE = 12,
    EMT_ANNOUNCE = 13,
    EMT_LOGIN_REWARD = 14,
    EMT_NEWBIE_LOGIN_REWARD = 15,
    EMT_DEVICE_REWARD = 16,
    EMT_MAX = 17
};

// A mail's attachment.
struct KSMailAttachment
{
    struct MailAttachment
    {
        CoreID CID;
        std::int32_t Number;
    };
    // Shared by the mail itself and the answer to claiming it, so both can be shown by the same
    // code.
    OptionalList<MailAttachment> Attachment;
};

struct KSMailContent
{
    struct MailContent
    {
        // Dividing by 1,000,000 gives epoch seconds: 1,500,000,000,000,000 becomes 1,500,000,000.
        // Keep all 64 bits, since NetMailReceive sends the value back to name the mail.
        std::uint64_t MailID; // The send time in microseconds since 1970, which serves as the id.
        std::uint32_t Timestamp;
        std::string Title;
        std::string Message;
        KSMailAttachment Attachments;
        EMailType Type;
    };
    OptionalList<MailContent> Contents;
};

struct NetMailList
{
    static constexpr auto Op = WLNetEventID::EVTID_MAILLIST;
    using Answer = struct NetMailListAck;

    std::int64_t account;
    std::uint16_t offset;
    std::uint16_t count;
    // Offsets count along the chosen order, so keep it the same from page to page; otherwise mails
    // repeat or are left out.
    bool ascending;
};
struct NetMailListAck
{
    static constexpr auto Op = WLNetEventID::EVTID_MAILLIST_ACK;

    ErrorCode errorCode;
    std::int64_t accID;
    KSMailContent mailContents;
};

// Claims a mail's attachments.
struct NetMailReceive
{
    static constexpr auto Op = WLNetEventID::EVTID_RECEIVEMAIL;
    using Answer = struct NetMailReceiveAck;

    std::int64_t account;
    std::uint64_t mailID;
};
struct NetMailReceiveAck
{
    static constexpr auto Op = WLNetEventID::EVTID_RECEIVEMAIL_ACK;

    ErrorCode errorCode;
    std::int64_t accID;
    // What the claimed mail contained. The mail's id isn't repeated, so the caller must remember
    // which one to mark as claimed.
    KSMailAttachment attachments;
    MultiCoreObjectSync records;
};

} // namespace WLClient

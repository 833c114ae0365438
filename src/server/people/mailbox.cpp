#include "server/people/mailbox.h"

#include "datacenters/game_config.h"
#include "server/economy/open_chest.h"
#include "server/hooks.h"
#include "server/requests.h"

using namespace WLClient;

namespace {

constexpr std::uint64_t IdsPerSecond = 1'000'000;

struct StoredMail // By the player and the mail's id.
{
    static constexpr std::string_view Kind = "mail";
    KSMailContent::MailContent Mail;
};

struct LastMail // By the player. Survives the mail, whose id must not return.
{
    static constexpr std::string_view Kind = "last mail";
    std::uint64_t ID;
};

struct SeenMail // By the player.
{
    static constexpr std::string_view Kind = "seen mail";
    std::uint64_t Latest;
};

// The oldest mails without gifts make room.
void DropOldMail(const ServerPlayer& player)
{
    ServerState& state = player.Server.State;
    const auto allowed = static_cast<std::size_t>(KSGameConfigDataCenter::GConfig().MaxUserMailNum());
    std::size_t count = CountMail(player);
    if (count <= allowed)
        return;
    for (const StoredMail& old : state.All<StoredMail>(player.ID())) {
        if (!old.Mail.Attachments.Attachment.empty())
            continue;
        state.Erase<StoredMail>({player.ID(), old.Mail.MailID});
        if (--count <= allowed)
            return;
    }
}

// Everything at once. Chests have one reveal, which shows the other gifts, too.
void GrantGifts(ServerPlayer& player, const std::vector<KSMailAttachment::MailAttachment>& gifts)
{
    Goods goods;
    std::int64_t chest = 0;
    for (const auto& [id, number] : gifts) {
        if (id.Category != CoreObjects::ChestConfig::Category) {
            goods += Goods{.Things = {{id, number}}};
            continue;
        }
        for (int i = chest == 0 ? 1 : 0; i < number; ++i)
            goods += DrawChest(player, id.ID);
        chest = chest == 0 ? id.ID : chest;
    }
    if (chest != 0)
        OpenChest(player, chest, goods);
    else
        Grant(player, goods);
}

NetMailCountAck ServeMailCount(ServerPlayer& player, const NetMailCount&)
{
    const auto mails = player.Server.State.All<StoredMail>(player.ID());
    const auto seen = player.Server.State.Find<SeenMail>(player.ID());
    const auto isNew = [&](const StoredMail& stored) { // Or has a gift that waits.
        return !seen || stored.Mail.MailID > seen->Latest || !stored.Mail.Attachments.Attachment.empty();
    };
    return {ErrorCode::SUCCEED, player.ID(), static_cast<std::uint16_t>(std::ranges::count_if(mails, isNew)),
            static_cast<std::uint16_t>(mails.size())};
}
SERVE(ServeMailCount);

NetMailListAck ServeMailList(ServerPlayer& player, const NetMailList& request)
{
    constexpr std::uint16_t LongestPage = 30; // Fits into a frame.
    ServerState& state = player.Server.State;
    const std::size_t count = std::min(request.count, LongestPage);
    const auto page = request.ascending ? state.First<StoredMail>(player.ID(), count, request.offset)
                                        : state.Last<StoredMail>(player.ID(), count, request.offset);
    NetMailListAck answer{ErrorCode::SUCCEED, player.ID(), {}};
    for (const StoredMail& stored : page)
        answer.mailContents.Contents.push_back(stored.Mail);
    if (const auto latest = state.Last<StoredMail>(player.ID(), 1); !latest.empty())
        state.Put(player.ID(), SeenMail{latest.front().Mail.MailID});
    return answer;
}
SERVE(ServeMailList);

NetMailReceiveAck ClaimMail(ServerPlayer& player, const NetMailReceive& request)
{
    ServerState& state = player.Server.State;
    const auto stored = state.Find<StoredMail>({player.ID(), request.mailID});
    RefuseUnless(stored, ErrorCode::ERROR_DATA_NOT_FOUND);
    state.Erase<StoredMail>({player.ID(), request.mailID});
    GrantGifts(player, stored->Mail.Attachments.Attachment);
    return {ErrorCode::SUCCEED, player.ID(), stored->Mail.Attachments, {}};
}
SERVE(ClaimMail);

void WelcomePlayer(ServerPlayer& player)
{
    SendMail(player, {.Title = "1600061000",
                      .Message = "1600061001",
                      .Gifts = {{{"Resources", 140000001}, 100}, {{"Resources", 140000002}, 10}}});
}
ON_NEW_PLAYER(WelcomePlayer);

} // namespace

std::size_t CountMail(const ServerPlayer& player) { return player.Server.State.Count<StoredMail>(player.ID()); }

std::uint64_t SendMail(ServerPlayer& player, Letter letter)
{
    ServerState& state = player.Server.State;
    const auto now = static_cast<std::uint32_t>(player.Server.UtcSeconds());
    std::uint64_t id = now * IdsPerSecond;
    if (const auto last = state.Find<LastMail>(player.ID()))
        id = std::max(id, last->ID + 1);
    state.Put(player.ID(), LastMail{id});
    state.Put({player.ID(), id}, StoredMail{{.MailID = id,
                                             .Timestamp = now,
                                             .Title = std::move(letter.Title),
                                             .Message = std::move(letter.Message),
                                             .Attachments = {{letter.Gifts.begin(), letter.Gifts.end()}},
                                             .Type = letter.Type}});
    DropOldMail(player);
    return id;
}

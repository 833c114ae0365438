// Whatever several players do in whatever order, guilds and cards stay consistent.
#include "datacenters/cards/held_card.h"
#include "server/guilds/guild_chests.h"
#include "server/pvp/house_accounts.h"
#include "tests/server/any_request.h"
#include "tests/server/guilds/guild_test.h"

namespace {

using namespace WLClient;
using CoreObjects::EGuildIdentity;
using CoreObjects::Guild;

constexpr std::int64_t Commons[] = {202320, 201020, 202220};

// Five players send drawn requests while two rules are checked: guilds and players agree on who
// belongs where, and no card copy appears or vanishes unaccounted for. Gifts among the five only
// move copies. What comes from or goes to house accounts, chests and other requests is booked in
// m_FromOutside, so the players' copies less that number must stay constant.
struct RandomGuildRequests : GuildTest
{
    RandomGuildRequests()
    {
        m_Third.LogIn();
        m_Fourth.LogIn();
        for (TestClient* const client : m_Clients)
            for (const std::int64_t card : Commons)
                Grant(On(*client), {.Gold = 100000, .Things = {{{"Card", card}, 100}}});
        Client.Ask(NetQueryRecommendGuilds{}); // Creates the house accounts' guilds.
    }

    // From 0 to count - 1. The count must be at least 1, as the distribution has no empty range.
    int Draw(int count) { return std::uniform_int_distribution(0, count - 1)(m_Random); }
    // Returns a reference into the list, so a temporary list such as Guilds() must be used up
    // within the same expression. The list must not be empty.
    template <class List> const auto& OneOf(const List& list) { return list[Draw(static_cast<int>(std::size(list)))]; }
    std::vector<Guild*> Guilds() { return Server->Records.Best<Guild>("Trophy", 1000); }

    int CopiesOf(const TestClient& client)
    {
        int copies = 0;
        for (const auto* const card : Server->Records.AllIn<CoreObjects::CardEntity>(On(client).Account.CardBackpack()))
            copies += card->Count();
        return copies;
    }

    // 0 if the player holds no such card; the request is then sent with that number.
    std::int64_t Entity(const TestClient& client, std::int64_t card)
    {
        const auto* const owned = HeldCard(On(client).Account, card).entityData();
        return owned ? owned->SerialNumber() : 0;
    }

    // The cards that the house accounts give and take are counted apart.
    void Receive(TestClient& client)
    {
        for (const KSGuildDonateInfo& info : client.Ask(NetGuildDonateReceive{}).donateInfo) {
            // A gift from another of the five was in the sum before and only changes hands, while
            // one from a house account adds to it.
            if (HouseAccounts::Contains(*Server->Accounts.Find(info.AccID)))
                m_FromOutside += info.Number;
        }
    }
    void Donate(TestClient& client)
    {
        const auto requests = All<KSGuildChatCenter::CGuildChatDonate>(client);
        if (requests.empty())
            return;
        const KSGuildChatCenter::CGuildChatDonate& request = OneOf(requests);
        // Taken before the request, so that the difference is negative when cards go to a house
        // account: from 300 to 297 books -3. A refused gift books 0.
        const int before = CopiesOf(client);
        client.Ask(NetGuildDonate{request.AccID, Entity(client, request.CardID), 1 + Draw(6)});
        if (HouseAccounts::Contains(*Server->Accounts.Find(request.AccID)))
            m_FromOutside += CopiesOf(client) - before;
    }
    void FillAndOpenChest(TestClient& client)
    {
        Server->Transactions.Run([&] { GuildChests::AddCrowns(On(client), 30); });
        const int before = CopiesOf(client);
        client.Ask(NetGuildChestReceive{});
        m_FromOutside += CopiesOf(client) - before;
    }

    // What a request could name: players, guilds, and all that the player has.
    std::vector<CoreID> IDsFor(const TestClient& client)
    {
        // The list starts with a default ID, so that a request can also name nothing.
        std::vector<CoreID> ids{{}};
        for (const TestClient* const each : m_Clients)
            ids.push_back(On(*each).Account.ID());
        for (const Guild* const guild : Guilds())
            ids.push_back(guild->ID());
        const CoreObjects::Account& account = On(client).Account;
        for (const CoreSchemaElement& field : account.Schema().Elements())
            if (const CoreValue value = account.getAttribute(field.Name); value.type() == CoreValue::Type::CoreIDs)
                std::ranges::copy(value.ToCoreIDs(), std::back_inserter(ids));
        return ids;
    }

    // One of any kind. What donates cards is counted above.
    void SendAnything(TestClient& client)
    {
        const int before = CopiesOf(client);
        m_Any.IDs = IDsFor(client);
        m_Any.Draw([&]<class Request>(const Request& request) {
            // Sent from here, a gift from another of the five would be booked as coming from
            // outside, and the sum would no longer match.
            if constexpr (!std::is_same_v<Request, NetGuildDonate> && !std::is_same_v<Request, NetGuildDonateReceive>)
                client.Send(request);
        });
        // Send returns without an answer. Waiting for that of the later ping gives the server its
        // turn before the copies are counted again.
        client.Ask(NetPing{});
        m_FromOutside += CopiesOf(client) - before;
    }

    void DoSomething(TestClient& client)
    {
        const TestClient& other = *OneOf(m_Clients);
        // Repeated labels are weights: joining has 3 chances in 24, and the numbers 16 to 23 have
        // no label, so a third of the draws send a request of a random kind.
        switch (Draw(24)) {
        case 0:
            client.Ask(Settings("Guild " + std::to_string(Draw(4))));
            break;
        case 1:
        case 2:
        case 3:
            client.Ask(Join(*OneOf(Guilds())));
            break;
        case 4:
            // The other may be the client too, so it names itself in 6 of 10 cases.
            client.Ask(Drop(Draw(2) == 0 ? client : other));
            break;
        case 5:
        case 6:
            client.Ask(Rank(other, static_cast<EGuildIdentity>(Draw(7))));
            break;
        case 7:
            client.Ask(NetAllowJoinGuild{0, {"Account", other.ID}, Draw(4) > 0});
            break;
        case 8:
            client.Ask(NetGuildChangeAllowWay{0, static_cast<CoreObjects::EGuildAllowWay>(Draw(2))});
            break;
        case 9:
            client.Ask(Say("Hello"));
            break;
        case 10:
            client.Ask(NetGuildDonateRequest{Entity(client, OneOf(Commons))});
            break;
        case 11:
        case 12:
        case 13:
            Donate(client);
            break;
        case 14:
            Receive(client);
            break;
        case 15:
            FillAndOpenChest(client);
            break;
        default:
            SendAnything(client);
            break;
        }
    }

    // Compares both directions: first from the guilds to their members, where a second emplace of
    // the same player fails, then from each account to its guild, where a player whom no guild
    // lists must have none. An ASSERT leaves only this method, so the caller has to check for
    // fatal failures.
    void CheckMembers()
    {
        std::map<std::int64_t, const Guild*> guildOf;
        for (const Guild* const guild : Guilds()) {
            ASSERT_EQ(guild->Leader().size(), 1u) << guild->Name();
            const std::vector<ServerPlayer*> members = GuildMembers::Of(*Server, *guild);
            ASSERT_EQ(std::ssize(members), guild->MemberCount());
            for (const ServerPlayer* const member : members)
                ASSERT_TRUE(guildOf.emplace(member->ID(), guild).second) << member->ID() << " is in two guilds";
        }
        for (const auto& [id, player] : Server->Accounts.All()) {
            const auto listed = guildOf.find(id);
            ASSERT_EQ(::GuildOf(player), listed == guildOf.end() ? nullptr : listed->second) << id;
        }
    }

    // Once everybody has collected what was given to him.
    int AllCopies()
    {
        for (TestClient* const client : m_Clients)
            Receive(*client);
        // Read only after the loop, since Receive still changes it. If a house account's gift of 4
        // arrives there, both the copies and m_FromOutside grow by 4, and the result stays the
        // same.
        int copies = -m_FromOutside;
        for (const TestClient* const client : m_Clients)
            copies += CopiesOf(*client);
        return copies;
    }

    void RestartForAll()
    {
        Restart();
        for (TestClient* const client : m_Clients)
            client->LogIn(client->Code);
    }

    TestClient m_Third{Server}, m_Fourth{Server};
    const std::vector<TestClient*> m_Clients{&Client, &Ann, &Ben, &m_Third, &m_Fourth};
    // The fixed seed repeats the same draws, so a failing step can be reached again. It must be
    // declared before m_Any, which is initialized with it.
    std::mt19937 m_Random{7};
    AnyRequest m_Any{m_Random, {"", "7", "Hello", "Guild 2", "STARWATCH", Say("Hello").msg, "[\"Red\",\"Blue\"]"}};
    int m_FromOutside = 0;
};

TEST_F(RandomGuildRequests, KeepOneLeaderOneGuildForEachPlayerAndEveryCard)
{
    const int copies = AllCopies();
    for (int step = 1; step <= 3000; ++step) {
        Server.Time.Advance(Draw(1200));
        DoSomething(*OneOf(m_Clients));
        ASSERT_NO_FATAL_FAILURE(CheckMembers()) << "step " << step;
        if (step % 100 == 0)
            Server.Time.Advance(Draw(4) * Day);
        if (step % 500 == 0)
            RestartForAll();
        // Every second of these checks follows a restart, as 500 is a multiple of 250, so the
        // cards must also survive being stored and loaded.
        if (step % 250 == 0) {
            ASSERT_EQ(AllCopies(), copies) << "step " << step;
        }
    }
}

} // namespace

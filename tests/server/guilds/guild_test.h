// Players who are in guilds, or look for one.
#pragma once

#include "datacenters/guilds/guild_chat.h"
#include "server/guilds/guild_members.h"
#include "tests/server/served_test.h"

class GuildTest : public ServedTest
{
protected:
    using Entry = KSGuildChatCenter::CGuildChatBase;
    using ErrorCode = WLClient::ErrorCode;

    GuildTest()
    {
        Ann.LogIn();
        Ben.LogIn();
        const char* const names[] = {"Player", "Ann", "Ben"};
        for (int i = 0; TestClient* const client : {&Client, &Ann, &Ben}) {
            On(*client).Account.PlayerName(names[i++]);
            On(*client).Account.Gold(5000);
        }
    }

    ServerPlayer& On(const TestClient& client) { return *Server->Accounts.Find(client.ID); }
    CoreObjects::Guild* GuildOf(const TestClient& client) { return ::GuildOf(On(client)); }

    static WLClient::NetGuildCreate Settings(std::string name)
    {
        return {0, std::move(name), "GF_2", "GB_3", "", CoreObjects::EGuildAllowWay::AutoAllow, 0, 40000001};
    }
    static WLClient::NetGuildJoin Join(const CoreObjects::Guild& guild) { return {0, guild.ID()}; }
    static WLClient::NetGuildDrop Drop(const TestClient& member) { return {0, {"Account", member.ID}}; }
    static WLClient::NetGuildChangeRole Rank(const TestClient& member, CoreObjects::EGuildIdentity rank)
    {
        return {0, {"Account", member.ID}, rank};
    }
    static WLClient::NetGuildChat Say(std::string text)
    {
        return {0, WLClient::EGuildChatOperation::Say,
                ToJsonString(Entry{0, KSGuildChatCenter::CGuildChatMsg{.Msg = std::move(text)}})};
    }

    template <class Request> static ErrorCode Code(TestClient& client, const Request& request)
    {
        return client.Ask(request).errorCode;
    }

    // Led by the player. The others join it.
    CoreObjects::Guild& CreateGuild(std::initializer_list<TestClient*> others = {})
    {
        EXPECT_EQ(CodeOf(Settings("Comets")), ErrorCode::SUCCEED);
        CoreObjects::Guild& guild = *GuildOf(Client);
        for (TestClient* const other : others)
            EXPECT_EQ(Code(*other, Join(guild)), ErrorCode::SUCCEED);
        return guild;
    }

    static std::vector<Entry> ChatOf(TestClient& client)
    {
        return KSGuildChatCenter::ToStructure(client.Ask(WLClient::NetGuildChat{}).msgs);
    }
    template <class Kind> static std::vector<Kind> All(TestClient& client)
    {
        std::vector<Kind> found;
        for (const Entry& entry : ChatOf(client))
            if (const Kind* const content = entry.As<Kind>())
                found.push_back(*content);
        return found;
    }

    TestClient Ann{Server}, Ben{Server};
};

#include "programs/shot/sample_player.h"

#include "app/content/content_collection.h"
#include "datacenters/data_center.h"
#include "datacenters/guilds/guild_chat.h"
#include "engine/core/assets/package.h"
#include "engine/core/world.h"
#include "guide/machine/guide_statement.h"
#include "kit/localization.h"

using namespace CoreObjects;

void SignInSamplePlayer()
{
    CoreObjectManager& records = CoreObjectManager::Instance();
    if (const auto tables = Content::Read("data/module/alldatasheet/alldatasheet.bytes"))
        records.loadBinary(*tables);
    if (auto looks = LoadAsset<WLContentCollection>("module/contentcollection/contentcollection"))
        WLAssets::Collection = std::move(looks);

    Guild& guild = *records.getCoreObject<Guild>(Guild::Category, -1);
    guild.Name("Night Shift");
    guild.IconBackground("GB_5");
    guild.Icon("GF_9");
    guild.Trophy(18'240);
    guild.MaxMember(25);
    Account& account = *records.getCoreObject<Account>(Account::Category, -70421);
    account.PlayerName("Captain Juno");
    account.BelongGuild({guild.ID()});
    account.GuildIdentity(EGuildIdentity::Officer);
    account.Level(7);
    account.Exp(130);
    account.Trophy(1284);
    account.Gold(28'450);
    account.Diamond(365);
    account.ActionPoint(18);
    account.MaximumActionPoint(30);
    account.ActionPointRefreshDate(static_cast<int>(Time::UtcSeconds()));
    account.Tutorial_Steps(500);
    account.Tutorial_SpecialSteps(-1);

    DataCenter::Outside.Account = [&account] { return &account; };
    DataCenter::Outside.UtcSeconds = &Time::UtcSeconds;
    DataCenter::Outside.Text = [](std::int64_t id) { return WLLocalization::Get(id); };

    // Closes the guides' flags.
    const auto progress = NeedAsset<Guides::Guide>("progress");
    World::Current().Tasks().Start(std::make_shared<RoutineTask>(Guides::RunStatement(progress->Entry)));
}

std::vector<std::string> SampleGuildChat()
{
    using namespace KSGuildChatCenter;
    const std::int64_t now = Time::UtcSeconds();
    constexpr int Nova = -70118, Juno = -70421, Rex = -70230;
    const auto player = [](const char* name, const char* guild, const char* symbol, const char* back, int account) {
        return CGuildLiveAndShareInfo{name, guild, symbol, back, account};
    };
    const CGuildLive match{
        -31,
        EGameType::NormalGame,
        now - 700,
        {{player("Nova", "Night Shift", "GF_9", "GB_5", Nova)}, {player("Zorg", "", "", "", -70500)}}};
    const std::pair<int, CGuildChatBase::Kinds> entries[] = {
        {7300, CGuildSystem{EGuildSystemType::Type1, 1500430002, {"Nova"}}},
        {7200, CGuildChatMsg{Nova, "Nova", "Hello! Who is up for a friendly match tonight?", EGuildIdentity::Trainee}},
        {5400, CGuildChatMsg{Juno, "Captain Juno", "Me, after dinner.", EGuildIdentity::Officer}},
        {900, CGuildChatDonate{Rex, "Rex", 201020, 7, 12, {{Juno, 2}}}},
        {600, CGuildRequest{-70777, "Little Star"}},
        {300, CGuildShare{match, EGuildShareType::Review, Nova, "Nova"}},
        {200, match},
        {100, CGuildMatchInvite{Rex, EGameType::NonMatchGame, {{Rex, {"Rex"}}}}},
        {40, CGuildSystem{EGuildSystemType::Type2, 1500430003, {"Old Boot"}}},
    };
    std::vector<std::string> chat;
    for (const auto& [age, content] : entries)
        chat.push_back(ToJsonString(CGuildChatBase{now - age, content}));
    return chat;
}

#include "programs/shot/sample_player.h"

#include "app/content/content_collection.h"
#include "datacenters/data_center.h"
#include "engine/core/assets/package.h"
#include "engine/core/clock.h"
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
    Account& account = *records.getCoreObject<Account>(Account::Category, -70421);
    account.PlayerName("Captain Juno");
    account.BelongGuild({guild.ID()});
    account.Level(7);
    account.Exp(130);
    account.Trophy(1284);
    account.Gold(28'450);
    account.Diamond(365);
    account.ActionPoint(18);
    account.MaximumActionPoint(30);
    account.ActionPointRefreshDate(static_cast<int>(Time::UtcSeconds()));
    account.Tutorial_Steps(500);

    DataCenter::Outside.Account = [&account] { return &account; };
    DataCenter::Outside.UtcSeconds = &Time::UtcSeconds;
    DataCenter::Outside.Text = [](std::int64_t id) { return WLLocalization::Get(id); };
}

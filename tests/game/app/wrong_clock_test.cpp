// A device whose clock is a day fast or slow, or a little fast. What is due by its clock isn't yet for the server, or
// has long been.
#include "datacenters/action_points.h"
#include "driver/driver.h"
#include "engine/core/assets/package.h"
#include "engine/ui/text/label.h"
#include "kit/tools/object_query.h"
#include "lobby/user_panel.h"
#include "net/protocol/codec.h"
#include "net/transport/memory_network.h"
#include "server/content_service.h"
#include "server/web_server.h"
#include "tests/server/game_server.h"

#include <gtest/gtest.h>

TEST(WrongClock, TakesNeitherAliensNorEnergyAndKeepsNoPageAskingTheServer)
{
    constexpr std::int64_t Noon = 1'767'268'800, Day = 86400;
    for (const std::int64_t error : {Day, -Day, std::int64_t{5}}) {
        std::map<std::int16_t, int> sent;
        MemoryNetwork network;
        // Sees each frame on its way, counts it by the number it begins with and lets it pass.
        network.Intercept = [&](std::string_view frame) {
            ++sent[MessageReader(frame).Int16()];
            return MemoryNetwork::Fate::Deliver;
        };
        const TemporaryFolder device;
        TestServer server(ReadDataSheet(Content::ShippedFolder()));
        // Brings the server to Noon, while the device starts at Noon plus the error.
        server.Time.Advance(12 * 3600);
        const WebServer web(*server, Content::ShippedFolder());
        ManualClock clock((Noon + error) * 1000);
        Driver game({.Data = device.Path(),
                     .ServerURL = web.Url(),
                     .StepServer =
                         [&, last = 0.0]() mutable {
                             // Moves the server by the time that has passed on the device since
                             // the last step, from 1.00 to 1.02 by 0.02. So both run equally fast
                             // and the error stays the same.
                             server.Time.Advance(clock.RealTime() - std::exchange(last, clock.RealTime()));
                             server.Step();
                         },
                     .EditAccount =
                         [&](std::int64_t id, const auto& edit) {
                             server->Transactions.Run([&] { edit(server->Accounts.Find(id)->Account); });
                         },
                     .Render = {},
                     .Shots = {}},
                    clock);
        for (const std::string stop : {"missions", "activities", "guild", "branch"}) { // The last is behind the map.
            game.Reach(stop);
            if (stop == "guild") {
                game.Type("Say/Line", "Hello");
                game.Tap("Say/Send");
                game.Wait(1);
                // With the device's own clock, a line just sent would seem a day old or not yet
                // written.
                const auto isNew = [](const SceneObject* ago) { return ago->Get<Label>()->Text() == "just now"; };
                EXPECT_TRUE(std::ranges::any_of(ObjectQuery::FindAll("Entries/Ago"), isNew));
            }
            // For energy, countdowns and what is on sale.
            EXPECT_NEAR(Time::UtcSeconds(), server.Time.UtcMillis() / 1000, 1);
            // Only what is sent while the page stands open counts: at most 60 times in 120
            // seconds, or once every two seconds.
            sent.clear();
            game.Wait(120);
            for (const auto& [op, times] : sent)
                EXPECT_LE(times, 60) << "request " << op << " in " << stop << " with an error of " << error << " s";
            // By the server's clock, two points are due, and the extra second keeps rounding from
            // making it one. Reckoned by a clock that is a day off, the number would be another.
            game.EditAccount([&](CoreObjects::Account& account) {
                account.ActionPoint(0);
                account.ActionPointRefreshDate(static_cast<int>(server->UtcSeconds()) -
                                               2 * ActionPoints::SecondsPerPoint() - 1);
            });
            EXPECT_EQ(UIUserPanel::UpdateAP(), 2) << "with an error of " << error << " s";
            game.Close();
        }

        game.Reach("lobby");
        // A new clock begins without any time passed. Advancing it by the old amount keeps
        // StepServer, which remembers the last value, from turning the server back.
        const double now = clock.RealTime();
        clock = ManualClock(Noon * 1000); // It is set right.
        clock.Advance(now);
        game.Wait(5);
        EXPECT_NEAR(Time::UtcSeconds(), server.Time.UtcMillis() / 1000, 1);
    }
}

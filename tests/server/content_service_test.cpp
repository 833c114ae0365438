#include "engine/core/assets/package.h"
#include "net/protocol/shared_version.h"
#include "server/web_server.h"
#include "tests/base/temporary_folder.h"
#include "tests/server/content_server.h"
#include "tests/server/game_server.h"

#include <gtest/gtest.h>

TEST(ContentService, ServesThePackedContent)
{
    const TemporaryFolder folder;
    const ContentServer server(folder.Path());
    httplib::Client client("127.0.0.1", server.Port());
    const auto get = [&](const std::string& path, const httplib::Headers& headers = {}) {
        const auto answer = client.Get(path, headers);
        return std::to_string(answer->status) + " " + answer->body;
    };
    EXPECT_EQ(get("/server.json"), R"(200 {"SharedVersion":")" + std::string(SharedVersion) +
                                       R"(","DeliveredIP":"127.0.0.1","LoginPort":0,"LobbyPort":0,)"
                                       R"("ForceMaintenance":false})");
    EXPECT_EQ(get("/ip?format=json"), R"(200 {"ip":"127.0.0.1","country":"DE"})");
    EXPECT_EQ(get("/Android/resource/window"), "404 ");

    const std::string list = R"({"AssetBundles":[{"Name":"resource/window","Hash":"12ab"}]})";
    Files::Write(folder.Path() / "BuiltinAssetBundle.json", list);
    Files::Write(folder.Path() / "loader/12ab.ab", "0123456789");
    EXPECT_EQ(get("/Android/resource/window"), "200 0123456789");
    EXPECT_EQ(get("/Android/resource/window", {httplib::make_range_header({{7, -1}})}), "206 789");
    EXPECT_EQ(client.Head("/Android/resource/window")->get_header_value("Content-Length"), "10");
    EXPECT_EQ(get("/Android/resource"), "404 ");
    EXPECT_EQ(Package::FromBytes(client.Get("/Android/Android")->body)->Read("AssetBundleManifest.json"), list);
}

// Newer packages may need newer code than the server and its games have.
TEST(WebServer, HandsOutThePackagesWithWhichItWasStarted)
{
    const TemporaryFolder folder;
    const auto publish = [&](const std::string& hash) {
        Files::Write(folder.Path() / "BuiltinAssetBundle.json",
                     R"({"AssetBundles":[{"Name":"default","Hash":")" + hash + R"("}]})");
        Files::Write(folder.Path() / "loader" / (hash + ".ab"), hash);
    };
    publish("old");
    TestServer game;
    const WebServer web(*game, folder.Path());
    publish("new");
    httplib::Client client(web.Url().substr(0, web.Url().size() - 1));
    EXPECT_EQ(client.Get("/Linux/default")->body, "old");
    EXPECT_NE(Package::FromBytes(client.Get("/Linux/Linux")->body)->Read("AssetBundleManifest.json")->find("old"),
              std::string::npos);
}

TEST(WebServer, AnswersWhileManyConnectionsAreSlow)
{
    TestServer game;
    const WebServer web(*game, {});
    std::vector<FrameConnectionPtr> silent;
    KESTOVA::Network::Technology::CTechnologyTCP network;
    const std::string url = web.Url().substr(0, web.Url().size() - 1);
    const auto port = static_cast<std::uint16_t>(std::stoi(url.substr(url.rfind(':') + 1)));
    while (silent.size() < 2 * CPPHTTPLIB_THREAD_POOL_COUNT) {
        silent.push_back(network.Connect({"127.0.0.1", port}));
        ASSERT_TRUE(game.ServeUntil([&] { return silent.back()->Alive(); }));
    }
    EXPECT_TRUE(httplib::Client(url).Get("/server.json"));
    EXPECT_TRUE(silent.front()->Alive()); // The answer didn't have to wait until they timed out.
}

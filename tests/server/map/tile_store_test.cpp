#include "server/map/tile_store.h"

#include "engine/core/assets/package.h"
#include "geo/generated_town.h"
#include "tests/base/temporary_folder.h"

#include <atomic>
#include <gtest/gtest.h>
#include <httplib.h>
#include <thread>

namespace {

constexpr auto Generated = TileStore::Origin::Generated;
constexpr Geo::TileID Shipped{14, 8529, 5974}, AtSource{14, 1, 2}, Damaged{14, 3, 4}, Nowhere{14, 5, 6};

// A tile source on loopback.
class TileSources : public testing::Test
{
protected:
    TileSources()
    {
        const std::string address = "http://127.0.0.1:" + std::to_string(m_Source.bind_to_any_port("127.0.0.1"));
        m_URL = address + "/planet";
        const auto serve = [this](const std::string& path, const std::string& body) {
            m_Source.Get(path, [this, body](const httplib::Request&, httplib::Response& response) {
                ++m_Requests;
                while (m_Status == Silent)
                    std::this_thread::sleep_for(std::chrono::milliseconds(10));
                response.status = m_Status;
                response.set_content(body, "application/octet-stream");
            });
        };
        serve("/planet", R"({"tiles": [")" + address + R"(/v1/{z}/{x}/{y}.pbf"]})");
        serve("/v1/" + AtSource.Path(), m_Real);
        serve("/v1/" + Shipped.Path(), m_Real);
        serve("/v1/" + Damaged.Path(), "\x1a\x7fnot a tile");
        m_Thread = std::thread([this] { m_Source.listen_after_bind(); });
        while (!m_Source.is_running())
            std::this_thread::yield();
    }
    ~TileSources() override
    {
        m_Status = 200;
        m_Source.stop();
        m_Thread.join();
    }

    TileStore Open()
    {
        return {{.Folder = m_Folder.Path() / "own",
                 .URL = m_URL,
                 .Content = Content::ShippedFolder(),
                 .Patience = m_Patience,
                 .RetryDelay = m_RetryDelay,
                 .MaxDownloads = m_MaxDownloads},
                m_Folder.Path() / "cache"};
    }

    static constexpr int Silent = 0; // The status of a source that accepts connections and never answers.

    const std::string m_Real = Geo::GenerateTile({14, 99, 99});
    TemporaryFolder m_Folder;
    httplib::Server m_Source;
    std::string m_URL;
    std::chrono::seconds m_Patience{60}, m_RetryDelay{3600};
    std::uintmax_t m_MaxDownloads = 1 << 30;
    std::atomic<int> m_Requests = 0, m_Status = 200;
    std::thread m_Thread;
};

} // namespace

TEST_F(TileSources, AreTriedInOrderAndDownloadsAreCached)
{
    const std::string own = Geo::GenerateTile({14, 7, 7});
    Files::Write(m_Folder.Path() / "own" / AtSource.Path(), own);
    EXPECT_EQ(Open().Get(AtSource).Bytes, own);
    EXPECT_EQ(m_Requests, 0);

    EXPECT_EQ(Open().Get(Shipped).Bytes, m_Real);
    EXPECT_EQ(Open().Get(Shipped).Bytes, m_Real);
    EXPECT_EQ(m_Requests, 2) << "the source's description and the tile, once";
}

TEST_F(TileSources, TheShippedTownStandsInForTheSource)
{
    m_Status = 503;
    const TileStore::Tile tile = Open().Get(Shipped);
    EXPECT_EQ(tile.From, TileStore::Origin::PartlyGenerated);
    EXPECT_GT(Geo::VectorTile::Decode(tile.Bytes)->Layer("building").size(), 840u);
}

TEST_F(TileSources, DownloadsThatNobodyNeedsAnyMoreMakeRoom)
{
    TileStore store = Open();
    store.Get(Shipped);
    m_MaxDownloads = m_Real.size() * 3 / 2;
    Open().Get(AtSource);
    EXPECT_TRUE(store.WasDownloaded(AtSource));
    EXPECT_FALSE(store.WasDownloaded(Shipped));
}

TEST_F(TileSources, AMissingOrDamagedTileIsGeneratedAndCostsOnlyItself)
{
    TileStore store = Open();
    for (const Geo::TileID id : {Damaged, Nowhere}) {
        EXPECT_EQ(store.Get(id).From, Generated);
        EXPECT_EQ(store.Get(id).Bytes, Geo::GenerateTile(id));
    }
    EXPECT_EQ(store.Get(AtSource).From, TileStore::Origin::Real);
}

TEST_F(TileSources, ATileGeneratedDuringAnOutageIsReplacedOnceTheSourceAnswers)
{
    for (const bool isOver : {false, true}) {
        m_RetryDelay = std::chrono::seconds(isOver ? 0 : 3600);
        TileStore store = Open();
        m_Status = 503;
        EXPECT_EQ(store.Get(AtSource).From, Generated);
        EXPECT_FALSE(store.WasDownloaded(AtSource));
        m_Status = 200;
        EXPECT_EQ(store.Get(AtSource).From, isOver ? TileStore::Origin::Real : Generated);
        EXPECT_EQ(store.WasDownloaded(AtSource), isOver);
    }
}

TEST_F(TileSources, ASilentOneIsWaitedForOnce)
{
    m_Patience = std::chrono::seconds(1);
    TileStore store = Open();
    m_Status = Silent;
    EXPECT_EQ(store.Get(AtSource).From, Generated);
    EXPECT_EQ(store.Get(Nowhere).From, Generated);
    EXPECT_EQ(m_Requests, 1);
}

#include "tests/game/game_test.h"

#include "app/platform.h"
#include "base/log.h"
#include "datacenters/game_config.h"
#include "engine/core/assets/package.h"
#include "engine/graphics/screen.h"
#include "engine/render/display.h"
#include "kit/localization.h"
#include "net/client/all_requests.h"
#include "net/client/c_network_manager.h"
#include "server/content_service.h"

#include <SDL_hints.h>

#include <cstdlib>

namespace {

const std::string& ShippedTables()
{
    static const std::string sheet = ReadDataSheet(Content::ShippedFolder());
    return sheet;
}

} // namespace

GameTest::GameTest()
    : m_Server(ShippedTables()), m_Web(*m_Server, Content::ShippedFolder()), m_Game(DriverOptions(), m_Server.Time)
{
    m_Network.Intercept = [this](std::string_view frame) { return Intercept(frame); };
    if (const char* const language = std::getenv("STARWATCH_LANGUAGE"))
        Language(language);
    if (std::getenv("STARWATCH_WIDE"))
        m_Game.Resize({1280, 800});
}

GameTest::~GameTest() = default;

// Runs before the driver exists, so that its overrides apply to every launch.
Driver::Options GameTest::DriverOptions()
{
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1"); // So that a test that hangs can be ended.
    constexpr double noon = 12 * 60 * 60;
    m_Server.Time.Advance(noon);
    Log::ToStandardError(std::getenv("STARWATCH_VERBOSE") ? Log::Level::Info : Log::Level::Error);
    Platform::OpenPage = [this](const std::string& url) { m_OpenedPages.push_back(url); };
    const char* const shots = std::getenv("STARWATCH_SHOTS");
    return {.Data = m_Device.Path(),
            .ServerURL = m_Web.Url(),
            .StepServer = [this] { m_Server.Step(); },
            .EditAccount =
                [this](std::int64_t id, const auto& edit) {
                    m_Server->Transactions.Run([&] { edit(m_Server->Accounts.Find(id)->Account); });
                },
            .Render = [this] { return Render(); },
            .Shots = shots ? shots : ""};
}

void GameTest::TearDown()
{
    if (HasFailure())
        m_Game.Shot(testing::UnitTest::GetInstance()->current_test_info()->name());
}

std::shared_ptr<Picture> GameTest::Render()
{
    if (!m_Display || m_DisplaySize != Screen::Size()) {
        m_DisplaySize = Screen::Size();
        m_Display = nullptr;
        m_Display = std::make_unique<Display>(Display::Options{.Title = {}, .Size = m_DisplaySize, .Offscreen = true});
        m_Display->Drawing(false);
    }
    return m_Display->Snapshot();
}

ServerPlayer& GameTest::Player()
{
    ServerPlayer* const player = m_Server->Accounts.Find(WLClient::AccountSerial());
    if (!player)
        m_Game.Fail("Nobody is logged in");
    return *player;
}

void GameTest::EditPlayer(const std::function<void(ServerPlayer&)>& edit)
{
    m_Server->Transactions.Run([&] { edit(Player()); });
    m_Game.SyncRecords();
}

void GameTest::SkipToEndOfSeason()
{
    constexpr std::int64_t End = 1'798'761'600, Hour = 3600; // Of the first season: 2027.
    m_Game.SkipTime(static_cast<double>(End - 2 * Hour - Time::UtcSeconds()));
    m_Game.SkipTime(2 * Hour - 590); // The server believes a jump of days once it has lasted.
}

void GameTest::RestartServer() { m_Server.Restart(); }

void GameTest::RestartBoth()
{
    m_Game.Close();
    RestartServer();
    m_Game.Reach("lobby");
}

void GameTest::CutLink() { CNetworkManager::Instance().Disconnect(); }

void GameTest::DelayAnswers(double seconds)
{
    for (const IPEndPoint& address : {m_Server->LoginAddress(), m_Server->LobbyAddress()})
        m_Network.Delays[address.Port] = {[this] { return m_Server.Time.RealTime(); }, seconds};
}

MemoryNetwork::Fate GameTest::Intercept(std::string_view frame)
{
    const std::int16_t op = MessageReader(frame).Int16();
    const int times = ++m_TimesSent[op];
    if (m_CutsAtEachRequest && times <= 2)
        return times == 1 ? MemoryNetwork::Fate::DeliverAndCut : MemoryNetwork::Fate::DropAndCut;
    const auto planned = m_Fates.extract(op);
    return planned ? planned.mapped() : MemoryNetwork::Fate::Deliver;
}

void GameTest::Language(std::string_view locale) { WLLocalization::Locale(locale); }

CoreObjects::GameConfig& GameTest::ClientConfig()
{
    return const_cast<CoreObjects::GameConfig&>(KSGameConfigDataCenter::GConfig());
}

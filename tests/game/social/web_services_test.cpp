// The clients of outside web services, against servers on this machine.
#include "app/web/invitation_links.h"
#include "base/digest.h"
#include "engine/core/assets/package.h"
#include "engine/services/http.h"
#include "net/client/login.h"
#include "social/web_services/facebook_handler.h"
#include "social/web_services/line_handler.h"
#include "social/web_services/remote_sync.h"
#include "social/web_services/social_manager.h"
#include "social/web_services/tournament_service.h"
#include "social/web_services/url_scheme.h"
#include "tests/game/game_test.h"
#include "tests/local_http_server.h"

#include <mutex>

namespace {

using namespace Kestova::SocialManagement;
using Json = nlohmann::ordered_json;

// Answers by the next of the given replies, or by "{}", and keeps what has arrived.
class OutsideService
{
public:
    struct Reply
    {
        int Status;
        std::string Text;
    };

    OutsideService()
    {
        const auto answer = [this](const httplib::Request& request, httplib::Response& response) {
            const std::lock_guard lock(m_Mutex);
            std::string line = request.method + " " + request.target;
            for (const char* const header : {"Content-Type", "X-Api-Key", "Session-Id"})
                if (request.has_header(header))
                    line += " " + request.get_header_value(header);
            m_Requests.push_back(line + (request.body.empty() ? "" : " ") + request.body);
            const Reply reply = m_Replies.empty() ? Reply{200, "{}"} : m_Replies.front();
            if (!m_Replies.empty())
                m_Replies.pop_front();
            response.status = reply.Status;
            response.set_header("Set-Cookie", "sid=abc; Path=/");
            response.set_content(reply.Text, "text/plain");
        };
        m_Server.Get(".*", answer);
        m_Server.Post(".*", answer);
        m_Server.Put(".*", answer);
        m_Server.Start();
    }

    std::string Url() const { return m_Server.Url(); }
    void WillSay(int status, std::string text)
    {
        const std::lock_guard lock(m_Mutex);
        m_Replies.push_back({status, std::move(text)});
    }
    std::vector<std::string> TakeRequests()
    {
        const std::lock_guard lock(m_Mutex);
        return std::exchange(m_Requests, {});
    }

private:
    std::mutex m_Mutex;
    std::deque<Reply> m_Replies;
    std::vector<std::string> m_Requests;
    LocalHttpServer m_Server;
};

struct FakeFacebook final : FacebookSdk
{
    void Initialize(std::function<void()> done) override
    {
        Started = true;
        done();
    }
    void AutoLogAppEvents(bool) override {}
    void FetchDeferredAppLinkData() override {}
    bool IsInitialized() const override { return Started; }
    bool IsLoggedIn() const override { return LoggedIn; }
    void LogIn(const std::vector<std::string>& permissions, OnResult done) override
    {
        EXPECT_EQ(permissions, std::vector<std::string>{"public_profile"});
        LoggedIn = true;
        done({"", false, R"({"user_id":"f7","access_token":"SECRET"})"});
    }
    void LogOut() override { LoggedIn = false; }
    std::optional<AccessToken> CurrentAccessToken() const override
    {
        return LoggedIn ? std::optional(AccessToken{"f7", "SECRET", 0}) : std::nullopt;
    }
    void RefreshAccessToken(OnResult done) override { done({IsExpired ? "expired" : "", false, "{}"}); }
    void ShareLink(const std::string& link, OnResult done) override
    {
        Shared = link;
        done({"", true, ""});
    }

    bool Started = false, LoggedIn = false, IsExpired = false;
    std::string Shared;
};

struct FakeLine final : ILinePluginHandler
{
    void Init(Line_Handler& receiver, const std::string& channelID) override
    {
        Receiver = &receiver;
        EXPECT_EQ(channelID, "55");
    }
    void Login() override { Receiver->OnMessageLoginSuccess(R"({"profile":{"userId":"l7"}})"); }
    void LoginWebView() override {}
    void Logout() override {}
    void VerifyToken() override {}
    void GetCurrentAccessToken() override { Receiver->OnMessageAccessTokenReceived(R"({"accessToken":"SECRET"})"); }
    void RefreshToken() override {}
    void GetProfile() override
    {
        if (IsBroken)
            Receiver->OnMessageApiError(R"({"message":"no"})");
        else
            Receiver->OnMessageProfileReceived(R"({"userId":"l7","displayName":"Vega","pictureUrl":"p"})");
    }
    bool IsAuthorized() override { return true; }

    Line_Handler* Receiver = nullptr;
    bool IsBroken = false;
};

class WebServices : public testing::Test
{
protected:
    WebServices()
    {
        Content::Mount(Package::FromBytes(
            Package::Pack({{"social.yaml", "{ ServerUrl: " + m_Service.Url() +
                                               "/, LineChannelID: 55, FacebookPermissions: " + "[public_profile] }"},
                           {"links.yaml", "{ HashPrefix: before, HashSuffix: after }"}})));
        m_World.emplace(m_Clock);
        m_World->Create("Links").Add<KSDynamicLinksHandler>();
    }

    void FramesUntil(const std::function<bool()>& isDone)
    {
        for (int i = 0; i < 10'000 && !isDone(); ++i) {
            m_Clock.Advance(0.001);
            m_World->Frame();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        ASSERT_TRUE(isDone());
    }
    // Sends it and waits for its answer.
    RemoteSyncResult Ask(SyncMessageData message)
    {
        std::optional<RemoteSyncResult> answer;
        message.OnComplete = [&](const RemoteSyncResult& result) { answer = result; };
        RemoteSyncManager::Instance().Send(std::move(message));
        FramesUntil([&] { return answer.has_value(); });
        return *answer;
    }
    // What arrives once this many requests have been made.
    std::vector<std::string> Requests(std::size_t count)
    {
        std::vector<std::string> requests;
        FramesUntil([&] {
            std::ranges::move(m_Service.TakeRequests(), std::back_inserter(requests));
            return requests.size() >= count;
        });
        m_World->Frame();
        return requests;
    }
    // A message to the web service, with its time and signature.
    std::string Signed(std::string json, const std::string& values)
    {
        const std::string time = std::to_string(Time::UtcSeconds());
        json.pop_back();
        return "POST /ksclient application/json " + json + R"(,"ts":")" + time + R"(","sig":")" +
               Digest::Hex(Digest::Sha256("before" + values + time + "after")) + R"("})";
    }

    OutsideService m_Service;
    GlobalScope m_Globals;
    ManualClock m_Clock;
    std::optional<World> m_World;
    std::string m_Log;
    const Log::Listening m_Listening{[this](Log::Level, std::string_view line) { m_Log += line; }};
};

} // namespace

TEST_F(WebServices, RequestsOnTheWire)
{
    const SyncMessageData::Arguments arguments{
        {"a", {1, 2}}, {"m", Json::object()}, {"none", nullptr}, {"t", "x&ü"}, {"n", {{"k", {{"l", 0.5}}}}}};
    const std::string fields = "a%5B%5D=1&a%5B%5D=2&m%5B%5D=&t=x%26%C3%BC&n%5Bk%5D%5Bl%5D=0.5";
    const std::string form = " application/x-www-form-urlencoded ";
    struct
    {
        SyncMessageData Message;
        std::string Expected;
    } cases[] = {
        {{"list", "GET", {}}, "GET /list"},
        {{"list", "GET", arguments}, "GET /list?" + fields},
        {{"list", "POST", arguments}, "POST /list" + form + fields},
        {{"list", "PUT", arguments}, "PUT /list" + form + fields},
        {{"list", "POST", Json{{"text", "ü"}}}, R"(POST /list application/json {"text":"ü"})"},
    };
    for (auto& [message, expected] : cases) {
        EXPECT_TRUE(Ask(std::move(message)).Success) << expected;
        EXPECT_EQ(m_Service.TakeRequests(), std::vector{expected});
    }
    EXPECT_FALSE(Ask({"list", "DELETE", {}}).Success);
    EXPECT_EQ(m_Service.TakeRequests(), std::vector<std::string>{});
}

TEST_F(WebServices, EveryAnswerEndsItsRequest)
{
    struct Case
    {
        int Status;
        std::string Text;
        bool IsSuccess;
        Json Response;
    };
    for (const Case& one : {Case{200, R"({"a":[1]})", true, {{"a", {1}}}}, Case{200, "OK", true, "OK"},
                            Case{200, "{broken", true, "{broken"}, Case{200, "", true, ""},
                            Case{500, "[7]", false, Json::array({7})}, Case{201, "made", false, "made"}})
    {
        m_Service.WillSay(one.Status, one.Text);
        const RemoteSyncResult answer = Ask({"a", "GET", {}});
        EXPECT_EQ(answer.Success, one.IsSuccess) << one.Text;
        EXPECT_EQ(answer.RawResult, one.Text);
        EXPECT_EQ(answer.Response, one.Response);
    }
    EXPECT_EQ(Kestova::Utility::ApplicationData.GetData<std::string>("Cookie"), "abc");
}

TEST_F(WebServices, TheQueueSendsOneRequestAtATimeAndPausesBetweenThem)
{
    RemoteSyncManager& manager = RemoteSyncManager::Instance();
    manager.SyncTime = 100;
    std::string answers;
    const auto note = [&](const RemoteSyncResult& result) { answers += result.Request->API; };
    for (const char* const name : {"1", "2", "3"})
        manager.Send({name, "GET", {}, note});
    FramesUntil([&] { return answers == "1"; });
    manager.SendImmediately({"now", "GET", {}, note});
    FramesUntil([&] { return answers == "1now"; });
    EXPECT_EQ(m_Service.TakeRequests(), (std::vector<std::string>{"GET /1", "GET /now"}));
    manager.SyncTime = 0;
    for (int i = 0; i < 2000; ++i) { // A frame counts only a part of a second.
        m_Clock.Advance(0.1);
        m_World->Frame();
    }
    FramesUntil([&] { return answers == "1now23"; });
}

TEST_F(WebServices, ASignInIsBoundToThePlayerOrUndone)
{
    const auto facebook = std::make_shared<FakeFacebook>();
    Facebook_Handler::Sdk = facebook;
    Line_Handler::Handler = std::make_shared<FakeLine>();
    SocialManager& manager = SocialManager::Instance();
    manager.Initialize("p1", "42", "de_dd", nullptr);
    EXPECT_EQ(Requests(1), std::vector{Signed(R"({"product_userid":"p1:42","action":"login"})", "loginp1:42")});

    std::string ended;
    const auto note = [&](const SocialResult& result) { ended += result.Success ? "yes " : "no "; };
    const std::string bind =
        Signed(R"({"action":"bind","product_userid":"p1:42","im_platform":"facebook","im_locale":"de_dd",)"
               R"("im_userid":"f7","im_token":"SECRET"})",
               "bindp1:42facebookf7SECRETde_dd");
    const std::string unbind =
        Signed(R"({"action":"unbind","product_userid":"p1:42","im_platform":"facebook"})", "unbindp1:42facebook");
    manager.Login(SocialType::Facebook, note);
    EXPECT_EQ(Requests(1), std::vector{bind});
    FramesUntil([&] { return ended == "yes "; });

    m_Service.WillSay(403, "SECRET");
    manager.Login(SocialType::Facebook, note);
    EXPECT_EQ(Requests(2), (std::vector{bind, unbind}));
    FramesUntil([&] { return ended == "yes no "; });
    EXPECT_FALSE(facebook->LoggedIn);

    // Without a token, or without a handler, nothing is sent but the unbinding.
    manager.Login(SocialType::Line, note);
    EXPECT_EQ(Requests(1).size(), 1u);
    manager.Login(SocialType::WeChat, note);
    FramesUntil([&] { return ended == "yes no no no "; });
    EXPECT_EQ(m_Log.find("SECRET"), std::string::npos);
}

TEST_F(WebServices, ALinkBindsAPlayerWhoIsSignedIn)
{
    const auto facebook = std::make_shared<FakeFacebook>();
    Facebook_Handler::Sdk = facebook;
    Line_Handler::Handler = std::make_shared<FakeLine>();
    UrlSchemeManager::ParseURL("game://?action=line_bind&psid=123"); // Nobody is there yet.
    SocialManager::Instance().Initialize("p1", "42", "en_us", nullptr);
    Requests(1);
    UrlSchemeManager::ParseURL("game://?action=facebook_bind&psid=123");
    facebook->LoggedIn = facebook->IsExpired = true;
    UrlSchemeManager::ParseURL("game://?action=facebook_bind&psid=123");
    UrlSchemeManager::ParseURL("game://?action=line_bind");
    UrlSchemeManager::ParseURL("game://?action=line_bind&a=b=c& psid = 123 ");
    EXPECT_EQ(UrlSchemeManager::UrlData(),
              (std::map<std::string, std::string>{{"action", "line_bind"}, {"psid", "123"}}));
    EXPECT_EQ(Requests(1), std::vector{Signed(
                               R"({"action":"bind","product_userid":"p1:42","im_platform":"line","im_locale":"en_us",)"
                               R"("im_userid":"l7","im_pictureUrl":"p","im_displayName":"Vega","im_token":"SECRET"})",
                               "bindp1:42linel7SECRETen_usp")});
}

TEST_F(WebServices, ADeviceWithoutTheNetworksFailsCleanly)
{
    SocialManager& manager = SocialManager::Instance();
    manager.Initialize("p1", "42", "en_us", nullptr);
    Requests(1);
    for (const SocialType type : {SocialType::Facebook, SocialType::Line, SocialType::WeChat}) {
        int failures = 0;
        const auto count = [&](const SocialResult& result) { failures += !result.Success && !result.Error.empty(); };
        manager.Login(type, count);
        manager.GetCurrentAccessToken(type, count);
        manager.IsLoggedIn(type, [&](bool isLoggedIn) { failures += !isLoggedIn; });
        EXPECT_EQ(failures, 3);
    }

    // The web service isn't asked for a network that has no sign-in.
    const SocialResult signedIn = SocialResult::Of(
        Json{{"profile", {{"userId", "w7"}}}, {"credential", {{"accessToken", {{"accessToken", "SECRET"}}}}}});
    int ended = 0;
    manager.Bind(SocialType::WeChat, signedIn, [&](const SocialResult& result) { ended += !result.Success; });
    manager.Unbind(SocialType::WeChat, [&] { ++ended; });
    EXPECT_EQ(ended, 2);

    const auto line = std::make_shared<FakeLine>();
    line->IsBroken = true;
    Line_Handler::Handler = line;
    std::string error;
    manager.GetProfile(SocialType::Line, [&](const SocialResult& result) { error = result.Error; });
    EXPECT_EQ(error, R"({"message":"no"})");
}

// The tournament service, with the game's own server.

namespace {

class Tournaments : public GameTest
{
protected:
    Tournaments()
    {
        m_Game.Reach("lobby");
        m_Client = &World::Current().Create("Tournaments").Add<KSAmazonGameOn>();
        m_Client->ApiUrlBase = m_Service.Url() + "/v1";
        m_Client->ApiKey = "KEY";
    }

    std::shared_ptr<WaitForEnterGameOnMatch> Enter(const std::string& password)
    {
        const auto entry = m_Client->TryEnterGameOnMatch("t/1", "m?2", password, "DE");
        EXPECT_EQ(m_Client->TryEnterGameOnMatch("other", "", "", ""), entry);
        m_Game.WaitUntil("the entry", [&] {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            return entry->Done;
        });
        return entry;
    }

    OutsideService m_Service;
    Ref<KSAmazonGameOn> m_Client;
    std::string m_Log;
    const Log::Listening m_Listening{[this](Log::Level, std::string_view line) { m_Log += line; }};
};

} // namespace

TEST_F(Tournaments, AnEntrySignsInFirstAndFallsBackToTheMatch)
{
    m_Service.WillSay(200, R"({"playerToken":"TOKEN"})");
    m_Service.WillSay(200, R"({"sessionId":"SESSION"})");
    m_Service.WillSay(409, "SECRET");
    const std::string json = " application/json KEY ", place = R"({"IsKestova":true,"country":"DE"})";
    const std::string name = WLClient::Account()->PlayerName();
    EXPECT_TRUE(Enter("PASSWORD")->Success);
    EXPECT_EQ(m_Service.TakeRequests(),
              (std::vector<std::string>{
                  "POST /v1/players/register" + json + "{}",
                  "POST /v1/players/auth" + json + R"({"appBuildType":"development","deviceOSType":"android",)" +
                      R"("playerToken":"TOKEN","playerName":")" + name + R"("})",
                  "POST /v1/tournaments/t%2F1/enter" + json + R"(SESSION {"accessKey":"PASSWORD","playerAttributes":)" +
                      place + "}",
                  "POST /v1/matches/m%3F2/enter" + json + R"(SESSION {"playerAttributes":)" + place + "}"}));
    m_Game.WaitUntil("the report", [&] { return Player().Account.GameOnSessionID() == "SESSION"; });
    EXPECT_EQ(Player().Account.GameOnPlayerToken(), "TOKEN");

    ExpectError("Unexpected http response code: 500");
    m_Service.WillSay(500, "SECRET");
    EXPECT_EQ(Enter("")->httpcode, "500");
    for (const char* const secret : {"TOKEN", "SESSION", "PASSWORD", "SECRET", "KEY"})
        EXPECT_EQ(m_Log.find(secret), std::string::npos) << secret;

    // In the next run the player is known there, and the server keeps the token.
    m_Service.TakeRequests();
    m_Service.WillSay(200, R"({"sessionId":"NEXT"})");
    Destroy(&m_Client->Object());
    m_Game.Frame();
    m_Client = &World::Current().Create("Tournaments").Add<KSAmazonGameOn>();
    m_Client->ApiUrlBase = m_Service.Url() + "/v1";
    EXPECT_TRUE(Enter("")->Success);
    EXPECT_EQ(m_Service.TakeRequests().size(), 2u);
    m_Game.WaitUntil("the report", [&] { return Player().Account.GameOnSessionID() == "NEXT"; });
    EXPECT_EQ(Player().Account.GameOnPlayerToken(), "TOKEN");
}

TEST_F(Tournaments, NothingIsEnteredAfterAFailedSignIn)
{
    ExpectError("Player Register request: Failed to parse JSON response");
    ExpectError("Player Auth request: got HTTP error code: 503");
    m_Service.WillSay(200, "<html>");
    EXPECT_FALSE(Enter("")->Success);
    m_Service.WillSay(200, R"({"playerToken":"TOKEN"})");
    m_Service.WillSay(503, "");
    EXPECT_FALSE(Enter("")->Success);
    EXPECT_EQ(m_Service.TakeRequests().size(), 3u);
}

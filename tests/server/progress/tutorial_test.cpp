/*
 * Sends tutorial requests through a logged-in client and compares the answers with the account,
 * both on the server and as the client received it. Steps, tutorial chests and a progress log are
 * covered. The log message isn't answered itself, so a chest request that is bound to fail follows
 * it, and its answer tells that the log has been written.
 */
#include "coreobjects/records/chests.h"
#include "net/protocol/messages/chests.h"
#include "net/protocol/messages/reports.h"
#include "net/protocol/messages/tutorial.h"
#include "tests/server/served_test.h"

using CoreObjects::ChestConfig;
using CoreObjects::ETutorialStepsType;
using namespace WLClient;

namespace {

struct TutorialRequests : ServedTest
{
    static constexpr int FirstChest = 520001001, OtherChest = 520001002;
};

TEST_F(TutorialRequests, StepsOnlyRiseAndSpecialStepsAreOnlyAdded)
{
    Player().Account.Tutorial_Steps(30);
    Player().Account.Tutorial_SpecialSteps(4);
    // Starting from 30, the 40 is taken over. The 20 and the -1 are answered with SUCCEED as well
    // but leave 40 in place.
    for (const int step : {40, 20, -1})
        EXPECT_EQ(CodeOf(NetSetTutorialSteps{.eType = ETutorialStepsType::Steps, .TutorialSteps = step}),
                  ErrorCode::SUCCEED);
    CodeOf(NetSetTutorialSteps{.eType = ETutorialStepsType::SpecialSteps, .TutorialSpecialSteps = 1});
    EXPECT_EQ(Client.Account().Tutorial_Steps(), 40);
    EXPECT_EQ(Client.Account().Tutorial_SpecialSteps(), 5);
    EXPECT_NE(CodeOf(NetSetTutorialSteps{.eType = static_cast<ETutorialStepsType>(7), .TutorialSteps = 99}),
              ErrorCode::SUCCEED);
}

TEST_F(TutorialRequests, ItsChestsAreGivenOnceAndNoOthers)
{
    const RecordScope scope(Server->Records);
    // Changes the config record in the server's store, which is what lets this id through;
    // OtherChest and 5 are refused.
    ChestConfig::Resolve(FirstChest)->IsTutorial(true);
    const int gold = Player().Account.Gold();
    EXPECT_EQ(CodeOf(NetTutorialChest{OtherChest}), ErrorCode::ERROR_CHEST_NOT_FOUND);
    EXPECT_EQ(CodeOf(NetTutorialChest{5}), ErrorCode::ERROR_CHEST_NOT_FOUND);
    EXPECT_EQ(CodeOf(NetTutorialChest{FirstChest}), ErrorCode::SUCCEED);
    const int richer = Player().Account.Gold();
    EXPECT_GT(richer, gold);
    EXPECT_EQ(CodeOf(NetTutorialChest{FirstChest}), ErrorCode::ERROR_CHEST_NOT_FOUND);
    EXPECT_EQ(Player().Account.Gold(), richer);
    EXPECT_EQ(Client.Account().TutorialRecord(), std::to_string(FirstChest));
}

TEST_F(TutorialRequests, ReportsAreLinesOfABoundedLog)
{
    const Files::Path folder = Server->DataFolder;
    // The message names account 99 and its text holds a space and a line break. The logged line
    // has the player's own id and underscores instead, so one message stays one line.
    Client.Send(NetRedisLog{.category = "Guide", .accID = 99, .stage = 1, .texts = {"First steps\n0 Fake"}});
    CodeOf(NetTutorialChest{5}); // The answer comes after the log.
    const std::string line = Files::Read(folder / "progress.log").value_or("");
    EXPECT_NE(line.find(Format(" Guide {0} 1 First_steps_0_Fake - - - - 0 0\n", Player().ID())), std::string::npos)
        << line;
    EXPECT_EQ(std::ranges::count(line, '\n'), 1);

    // This is 2,097,152 bytes. A size below 200 after the next entry means that the old content is
    // gone, not continued.
    Files::Write(folder / "progress.log", std::string(2 << 20, 'x'));
    Client.Send(NetRedisLog{.category = "Guide", .accID = 0, .stage = 0});
    CodeOf(NetTutorialChest{5});
    EXPECT_LT(std::filesystem::file_size(folder / "progress.log"), 200u);
}

} // namespace

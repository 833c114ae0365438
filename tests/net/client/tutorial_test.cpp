#include "tests/expected_errors.h"
#include "tests/net/client/client.h"

using namespace WLClient;
using Tutorial = Client;

TEST_F(Tutorial, ReportsProgressToTheServer)
{
    ExpectError("TutorialStepsSync eType error");
    using enum CoreObjects::ETutorialStepsType;
    EXPECT_EQ(TutorialStepsSync(SpecialSteps, 1).error(), ErrorCode::FAILED) << "There is no account.";
    EXPECT_EQ(TutorialStepsSync(Both, 5).error(), ErrorCode::FAILED);
    EXPECT_TRUE(SentNothing());

    Load({{"Account", {}}});
    Get<CoreObjects::Account>(-5).Tutorial_SpecialSteps(0x402);
    Answer(NetGetPlayerInfoAck{-5, {}});
    std::vector<std::int32_t> reported;
    OnTutorialStep().Add(m_World.Root(), [&](auto, std::int32_t value) { reported.push_back(value); });
    const auto expectSent = [&](std::int32_t steps, std::int32_t specialSteps) {
        const auto sent = Sent<NetSetTutorialSteps>();
        EXPECT_EQ(sent.TutorialSteps, steps);
        EXPECT_EQ(sent.TutorialSpecialSteps, specialSteps);
    };
    TutorialStepsSync(Steps, 7);
    expectSent(7, -1);
    TutorialStepsSync(SpecialSteps, 0x400);
    expectSent(-1, 0x400);
    TutorialStepsSync(SpecialSteps, 0x402);
    expectSent(-1, 0x402);
    EXPECT_EQ(reported, (std::vector<std::int32_t>{7, 2})) << "The last report changes nothing.";
}

// The tutorial: its progress, its chests, and the log of how far players get.
#include "net/protocol/messages/tutorial.h"
#include "coreobjects/number_lists.h"
#include "coreobjects/records/chests.h"
#include "net/protocol/messages/chests.h"
#include "net/protocol/messages/reports.h"
#include "server/economy/open_chest.h"
#include "server/economy/progress.h"
#include "server/game_server.h"
#include "server/requests.h"

#include <algorithm>
#include <fstream>

using CoreObjects::ChestConfig;
using CoreObjects::ETutorialStepsType;
using WLClient::ErrorCode;

namespace {

// Progress is never taken back: a device may report what another one has passed long ago.
WLClient::NetSetTutorialStepsAck ServeSetTutorialSteps(ServerPlayer& player,
                                                       const WLClient::NetSetTutorialSteps& request)
{
    CoreObjects::Account& account = player.Account;
    if (request.eType == ETutorialStepsType::Steps)
        account.Tutorial_Steps(std::max(account.Tutorial_Steps(), request.TutorialSteps));
    else if (request.eType == ETutorialStepsType::SpecialSteps)
        account.Tutorial_SpecialSteps(account.Tutorial_SpecialSteps() | request.TutorialSpecialSteps);
    else
        throw Refusal{ErrorCode::ERROR_INVALID_PARAM};
    return {};
}
SERVE(ServeSetTutorialSteps);

// Each of the tutorial's own chests, once.
WLClient::NetTutorialChestAck ServeTutorialChest(ServerPlayer& player, const WLClient::NetTutorialChest& request)
{
    const ChestConfig* const chest = ChestConfig::Resolve(request.chestID);
    RefuseUnless(chest && chest->IsTutorial(), ErrorCode::ERROR_CHEST_NOT_FOUND);
    const std::string record = player.Account.TutorialRecord();
    RefuseUnless(std::ranges::count(NumberLists::Values(record), request.chestID) == 0,
                 ErrorCode::ERROR_CHEST_NOT_FOUND);
    player.Account.TutorialRecord(record + (record.empty() ? "" : ",") + std::to_string(request.chestID));
    CountProgress(player, Progress::OpenChest);
    OpenChest(player, chest->SerialNumber());
    return {};
}
SERVE(ServeTutorialChest);

// What came from outside is one word of the line.
std::string AsWord(std::string text)
{
    constexpr std::size_t MaxLength = 100;
    text.resize(std::min(text.size(), MaxLength));
    std::ranges::replace_if(
        text, [](char character) { return static_cast<unsigned char>(character) <= ' '; }, '_');
    return text.empty() ? "-" : text;
}

// A line for each report. A full file becomes the old one.
void ServeProgressLog(ServerPlayer& player, const WLClient::NetRedisLog& report)
{
    constexpr std::uintmax_t MaxSize = 1 << 20;
    const Files::Path file = player.Server.DataFolder / "progress.log";
    std::error_code missing;
    if (std::filesystem::file_size(file, missing) > MaxSize && !missing)
        std::filesystem::rename(file, player.Server.DataFolder / "progress.old.log", missing);
    std::ofstream line(file, std::ios::app);
    line << player.Server.UtcSeconds() << ' ' << AsWord(report.category) << ' ' << player.ID() << ' ' << report.stage;
    for (const std::string& text : report.texts)
        line << ' ' << AsWord(text);
    for (const std::int32_t number : report.numbers)
        line << ' ' << number;
    line << '\n';
}
SERVE(ServeProgressLog);

} // namespace

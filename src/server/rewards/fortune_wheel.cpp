// Spins of the fortune wheel. Their prizes travel in the answer and have no reveal.
#include "coreobjects/records/items.h"
#include "datacenters/arenas.h"
#include "net/protocol/messages/rewards.h"
#include "server/economy/open_chest.h"
#include "server/requests.h"

using CoreObjects::FortuneWheel;
using WLClient::ErrorCode;

namespace {

WLClient::KSFortuneWheelResult Spin(ServerPlayer& player, const FortuneWheel& wheel)
{
    std::array<int, FortuneWheel::Places> weights{};
    // Places count from 1 and weights from 0, hence the shift here and back below: if Weighted()
    // picks index 2, the reward is that of place 3.
    for (int place = 1; place <= FortuneWheel::Places; ++place)
        weights[place - 1] = wheel.PlaceAt(place).Probability;
    const CoreID chest = wheel.PlaceAt(static_cast<int>(player.Server.Random.Weighted(weights)) + 1).Reward;
    // The tickets are paid by now, but the refusal rolls back the whole request, earlier spins
    // included.
    RefuseUnless(CoreObjects::ChestConfig::Resolve(chest.ID), ErrorCode::ERROR_FORTUNEWHEEL_REWARD);

    // Drawn once and used twice: Grant() gives the prize to the player, and the result below only
    // reports it.
    const Goods prize = DrawChest(player, chest.ID);
    Grant(player, prize);
    WLClient::KSFortuneWheelResult result{};
    result.ChestID = chest.ID;
    result.Resource = static_cast<int>(prize.Gold);
    result.Stone = static_cast<int>(prize.Stones);
    for (const auto& [id, count] : prize.Things) {
        if (id.Category == CoreObjects::Card::Category)
            result.CardInfo.push_back({{count, id.ID}});
        else if (id.Category == CoreObjects::Item::Category)
            (IsChip(id) ? result.ChipInfo : result.MaterialInfo).push_back({{count, id.ID}});
    }
    return result;
}

WLClient::NetFortuneWheelExecAck SpinWheel(ServerPlayer& player, const WLClient::NetFortuneWheelExec& request)
{
    const int spins = SpinsOf(request.type);
    // A type without a positive number of spins is refused before anything is paid.
    RefuseUnless(spins > 0, ErrorCode::ERROR_FORTUNEWHEEL_TYPE);
    const int arena = KSArenaConfigDataCenter::GetArena(player.Account.Trophy());
    // The wheels are numbered by arena from FirstSerial: arena 3 uses FirstSerial + 3.
    const FortuneWheel* const wheel = FortuneWheel::Resolve(FortuneWheel::FirstSerial + arena);
    RefuseUnless(wheel, ErrorCode::ERROR_FORTUNEWHEEL_ARENA);
    // Paid once for all spins, before the first: 5 spins at 2 tickets cost 10. The widening comes
    // before the multiplication, so the product can't overflow an int.
    Pay(player, {.Tickets = std::int64_t{wheel->TicketNumber()} * spins}, ErrorCode::ERROR_FORTUNEWHEEL_COST);
    WLClient::NetFortuneWheelExecAck answer{};
    for (int i = 0; i < spins; ++i)
        answer.results.push_back(Spin(player, *wheel));
    return answer;
}
SERVE(SpinWheel);

} // namespace

#include "social/guild/donations.h"

#include "coreobjects/global_string.h"
#include "datacenters/data_center.h"
#include "datacenters/guilds/guild_donations.h"
#include "engine/core/clock.h"
#include "kit/localization.h"
#include "lobby/goods/goods_look.h"
#include "lobby/lobby.h"
#include "net/client/social/guild_chat.h"
#include "net/client/social/guilds.h"
#include "social/guild/card_backpack.h"
#include "social/guild/guild.h"
#include "social/guild/guild_chat.h"
#include "social/guild/guild_requests.h"
#include "ui/windows/message_box.h"

using GuildDonations::Obstacle;
using KSGuildChatCenter::CGuildChatDonate;
using namespace KSGlobalString;

namespace Guilds {

namespace {

std::string TextOf(Obstacle obstacle, const CGuildChatDonate& request)
{
    switch (obstacle) {
    case Obstacle::None:
        return {};
    case Obstacle::OwnRequest:
        return WLLocalization::Get(GUILD_DONATE_TO_MYSELF_FAILED);
    case Obstacle::CardNotFound:
        return WLLocalization::Get(GUILD_DONATE_CARD_NOT_FOUND);
    case Obstacle::NotEnoughCopies:
        return WLLocalization::Get(GUILD_DONATE_CARD_NOT_ENOUGH);
    case Obstacle::ScoreReached:
        return WLLocalization::Get(GUILD_DONATE_SCORE_NOT_ENOUGH);
    case Obstacle::RequestMaxReached:
        break;
    }
    const auto* const card = CoreObjects::Card::Resolve(request.CardID);
    return Format(WLLocalization::Get(GUILD_DONATE_ALREADY_MAX),
                  card ? GuildDonations::RequestMax(DataCenter::Account(), card->Rarity()) : 0);
}

Routine Do_GuildDonateRequest(std::int64_t cardEntity)
{
    const auto asked = co_await RequestAnswerOnce(WLClient::GuildDonateRequest, cardEntity);
    co_await EndIfRefused(asked);
    UIGuild::Instance->ChatUI().RefreshList(asked.data().msgs, true);
}

Routine Do_GuildDonate(std::shared_ptr<ChatModel> request)
{
    const int number = std::exchange(request->DonateClickCount, 0);
    const CGuildChatDonate asked = *request->Value.As<CGuildChatDonate>();
    const HeldCard card(DataCenter::Account(), asked.CardID);
    if (!card || !card.obtained())
        co_return;
    const int held = card.Copies();
    const auto given = co_await RequestAnswerOnceForTaps(WLClient::GuildDonate, std::int64_t{asked.AccID},
                                                         card.entityData()->SerialNumber(), number);
    if (given.isError()) // Somebody was quicker.
        co_return co_await RefreshChat();
    UIGuildChat& chat = UIGuild::Instance->ChatUI();
    // The request may have needed fewer.
    chat.PopCoins(held - OwnCard(asked.CardID).Copies(), GuildDonations::DonateBonus(card.cardData().Rarity()));
    chat.RefreshList(given.data().msgs, false);
}

Routine CoSendCards(std::shared_ptr<ChatModel> request)
{
    co_await RealSeconds(0.2);
    UILobby::Instance->PostWork(Do_GuildDonate(request));
}

// Their cards show it by themselves, and messages tell who gave them.
Routine Do_GuildDonateReceive(std::function<void()> onReceived)
{
    const auto received = co_await RequestAnswerOnceForTaps(WLClient::GuildDonateReceive);
    co_await EndIfRefused(received);
    onReceived();
}

} // namespace

void ShowCardBackpack() { UILobby::Instance->DoWork(ShowWindow<UICardBackPack>("CARD_BACKPACK_WINDOW")); }

// The window with the button closes, so it also waits while a member's gift is being received.
void GuildDonateRequest(std::int64_t cardEntity) { UILobby::Instance->PostWork(Do_GuildDonateRequest(cardEntity)); }

void GiveCard(const std::shared_ptr<ChatModel>& request)
{
    const auto& asked = *request->Value.As<CGuildChatDonate>();
    const Obstacle obstacle =
        GuildDonations::CheckDonate(DataCenter::Account(), asked, request->DonateClickCount + 1, Time::UtcSeconds());
    if (obstacle != Obstacle::None)
        UIMessage::Instance->PopHint(TextOf(obstacle, asked), 2);
    else if (++request->DonateClickCount == 1)
        UILobby::Instance->StartTask(CoSendCards(request));
}

void GuildDonateReceive(std::function<void()> onReceived)
{
    UILobby::Instance->PostWork(Do_GuildDonateReceive(std::move(onReceived)));
}

} // namespace Guilds

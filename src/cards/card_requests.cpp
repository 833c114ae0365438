#include "cards/card_requests.h"

#include "app/analytics/analytics.h"
#include "app/analytics/currency_flow.h"
#include "app/badges/badge_counts.h"
#include "cards/info/card_upgrade_window.h"
#include "cards/items/quick_synth_window.h"
#include "cards/items/zodiac_scrap_window.h"
#include "lobby/goods/goods_windows.h"
#include "lobby/lobby.h"
#include "net/client/goods/cards.h"
#include "net/client/login.h"

using FlowSource = eKS_Log_ConsumableFlowSource;

namespace {

bool IsAlienCard(const HeldCard& card) { return card.cardData().Type() == KSGlobalEnum::CARD_TYPE::ARMY; }

Routine Do_CardEvolution(HeldCard card)
{
    co_await RequestOnce(ClientErrors::CardEvolution, WLClient::CardEvolution, card.entityData()->SerialNumber());
    WLNotification::Refresh(WLNotification::Achievement | WLNotification::LeveUpCard | WLNotification::Newbie);
    KSDeltaDNAHelper::Log_upgrade(card.cardData());
    if (IsAlienCard(card))
        KSDeltaDNAHelper::Log_alienLevelUp(card.level(), card.cardData());
    KSDeltaDNAHelper::Log_consumablesFlowResources(
        IsAlienCard(card) ? FlowSource::level_up_alien : FlowSource::upgrade_weapon, eKS_Log_ConsumableFlow::used);
    // The info window reappears when this one closes.
    co_await ShowWindow<UICardUpgradeWindow>("CARD_UPGRADE_WINDOW", card);
}

Routine Do_ActivateSpecialAbility(HeldCard card, std::function<void(bool)> onFinished)
{
    const auto answer = co_await RequestAnswerOnce(WLClient::ActivateSpecialAbility, card.entityData()->SerialNumber());
    const bool success = !answer.isError();
    if (success) {
        WLNotification::Refresh(WLNotification::Achievement | WLNotification::LeveUpCard | WLNotification::Newbie);
        KSDeltaDNAHelper::Log_evolve(card.cardData());
        KSDeltaDNAHelper::Log_consumablesFlowResources(
            IsAlienCard(card) ? FlowSource::evolve_alien : FlowSource::evolve_weapon, eKS_Log_ConsumableFlow::used);
    } else {
        ShowRequestError(ClientErrors::ActivateSpecialAbility);
    }
    if (onFinished)
        onFinished(success);
}

Routine Do_Synthesize(SynthRecipe recipe, std::function<void()> onFinished)
{
    const SynthEvent event = recipe.ToEvent();
    const auto answer = co_await RequestAnswerOnce(WLClient::Synthesis, event);
    if (answer.isError())
        ShowRequestError(ClientErrors::Synthesize);
    WLNotification::Refresh(WLNotification::Material);
    if (onFinished)
        onFinished();
}

} // namespace

Routine Do_UpdateDeck(WLNetUpdateDeck deck)
{
    co_await RequestAnswer(WLClient::CommitDeck, deck);
    co_await RequestAnswer(WLClient::GetPlayerUpdateInfo); // The answer carries neither a code nor records.
}

void UpdateDeck(WLNetUpdateDeck deck) { UILobby::Instance->PostWork(Do_UpdateDeck(std::move(deck))); }

void LevelUpCard(std::int64_t card) { UILobby::Instance->DoWork(Do_CardEvolution(OwnCard(card))); }

void ActivateSpecialAbility(std::int64_t card, std::function<void(bool)> onFinished)
{
    UILobby::Instance->DoWork(Do_ActivateSpecialAbility(OwnCard(card), std::move(onFinished)));
}

void Synthesize(SynthRecipe recipe, std::function<void()> onFinished)
{
    UILobby::Instance->DoWork(Do_Synthesize(std::move(recipe), std::move(onFinished)));
}

void ShowSynthesizeWindow(SynthRecipe recipe)
{
    UILobby::Instance->DoWork(ShowWindow<UIQuickSynthWindow>("SYNTHESIZE_WINDOW", std::move(recipe)));
}

void ShowZodiacScrapWindow(const CoreObjects::ItemEntity& scrap)
{
    if (auto* const window = UIWindowManager::LoadWindow<UIZodiacScrapWindow>("ZODIAC_SCRAP_WINDOW"))
        window->Assign(scrap);
}

void ShowAdvantageUI() { UILobby::Instance->DoWork(ShowWindow("ADVANTAGE_UI")); }

/*
 * Collects the strategies that the deck names, then runs at most one usage at a time. Each frame,
 * Work first advances the running usage, then the cooldowns, and at intervals looks for a new
 * choice when idle. A strategy qualifies when all its conditions hold; among its usages and those
 * of its rivals, priority decides first and a weighted draw second. Choices point into the
 * strategy list, so that list must not change after construction.
 */
#include "simulation/units/opponent/opponent_ai.h"

#include "base/format.h"
#include "base/log.h"
#include "datacenters/cards/card_stats.h"
#include "datacenters/data_center.h"
#include "simulation/stable_sort.h"
#include "simulation/units/opponent/card_scores.h"

WLNPCAI::WLNPCAI(const BattleSimulation& battle, CardController& controller, int minLevel, int maxLevel, int seed,
                 std::span<const std::int32_t> deckStrategy)
    : m_Random(seed), m_Context{battle, controller, m_Random}
{
    for (const DeckCard& card : controller.Cards().DeckCards)
        for (const DeckCard* form = &card; form; form = form->SPCard.get())
            for (const std::int32_t serial : form->Data->CardStrategy)
                AddStrategy(serial, minLevel, maxLevel);
    for (const std::int32_t serial : deckStrategy)
        AddStrategy(serial, minLevel, maxLevel);
    // Has to come after the last AddStrategy. Strategies of equal priority keep the order in which
    // they were added.
    StableSort(m_Strategies, [](const auto& a, const auto& b) { return a.Data->MaxPriority > b.Data->MaxPriority; });
}

std::vector<CoreObjects::ScriptedCard> WLNPCAI::BuildBattleDataCards(KSGlobalEnum::RACE_TYPE race,
                                                                     std::span<const CoreObjects::ScriptedCard> cards,
                                                                     bool competitionRules)
{
    std::vector<CoreObjects::ScriptedCard> deck;
    for (const CoreObjects::ScriptedCard& card : cards) {
        const auto* const record = ResolveID<CoreObjects::Card>({"Card", card.Card});
        if (!record) {
            Log::Error(Format("RebuildNPCPlayer Race [{0}] Card ID [{1}] Error", static_cast<int>(race), card.Card));
            // An unknown card is logged and dropped, so the deck can come out shorter than the
            // list.
            continue;
        }
        const int level = competitionRules ? CardLevels::GetCompetitionRulesCardLV(record) : card.Level;
        // A level of 0 or less becomes 1.
        deck.push_back({card.Card, std::max(1, level), card.SpecialAbility});
    }
    return deck;
}

void WLNPCAI::OutputDebugLog() const
{
    for (const DeckCard& card : m_Context.Controller.Cards().DeckCards) {
        const SkillData* const spell = card.Data->Skill;
        if (card.Data->Type != KSGlobalEnum::CARD_TYPE::COMMON_SKILL || card.Data->AISpecialRule == 0)
            continue;
        // Scoring uses the same lookup, so the log shows the skill really scored. After the
        // warning, scoring falls back to the spell's own skill.
        if (const SkillData* const scored = ForwardSpellSkill(*spell, m_Context.Battle.Tables))
            Log::Info(Format("BuildSpellSkillForwardMaps: forward map skill: {0} to skill: {1}", spell->Serial,
                             scored->Serial));
        else
            Log::Warning(
                Format("BuildSpellSkillForwardMaps: Unable to find a forwarding of skill: {0}", spell->Serial));
    }
}

void WLNPCAI::AddStrategy(std::int32_t serial, int minLevel, int maxLevel)
{
    const StrategyData* const data = m_Context.Battle.Tables.Strategies.FindStrategy(serial);
    if (!data) {
        Log::Error(Format("WLNPCAI BuildStrategy [{0}] Miss... Remember Card.CardStrategy.", serial));
        return;
    }

    const auto isOfRace = [&](WLBattlePlayerID player, int code) {
        // Code 0 accepts any race; other codes are the race's value plus one, so 2 stands for the
        // race of value 1.
        return code == 0 || code == static_cast<int>(m_Context.Battle.Player(player).Race) + 1;
    };
    const WLBattlePlayerID self = m_Context.PlayerID();
    // Turns player index 0 into 1 and 1 into 0.
    const WLBattlePlayerID counterpart = WLBattlePlayerID::FromIndex(self.Index() ^ 1);
    // Several cards may name the same strategy; it is added once, or its usages would be drawn
    // more often.
    if (data->AILevel < minLevel || data->AILevel > maxLevel || !isOfRace(self, data->SelfRace) ||
        !isOfRace(counterpart, data->EnemyRace) || std::ranges::count(m_Strategies, data, &WLStrategy::Data) > 0)
        return;

    WLStrategy strategy{data, {}, {}};
    // One entry per condition of the data, in the same order: CheckStrategy and Reset pair the two
    // lists by index. FirstCD delays only the first use; Reset applies RestoreCD afterwards.
    for (const WLStrategyCond& condition : data->Conditions)
        strategy.Conditions.push_back({condition.FirstCD});
    for (const UsageData& usage : data->Usages)
        strategy.Usages.emplace_back(usage, m_Context);
    m_Strategies.push_back(std::move(strategy));
}

void WLNPCAI::Work()
{
    // A true result means that the usage has ended. Its strategy's cooldowns restart only then,
    // not when the usage began.
    if (m_Running && m_Running->Usage->Update()) {
        m_Running->Strategy->Reset();
        m_Running.reset();
    }
    for (WLStrategy& strategy : m_Strategies)
        strategy.Update();

    // Frames with a running usage don't count. The frame in which one ends is already the first
    // idle one, and the check comes on the 32nd.
    if (m_Running || ++m_IdleFrames < StrategyCheckingInterval)
        return;
    m_IdleFrames = 0;
    m_Running = DoCheckStrategy();
    if (m_Running)
        m_Running->Usage->FirstDo();
}

// Of the usages that could act, one of those with the highest priority, drawn by weight.
std::optional<WLNPCAI::Choice> WLNPCAI::DoCheckStrategy()
{
    m_ChooseList.clear();
    int best = -1;
    for (WLStrategy& strategy : m_Strategies) {
        // Skipping a strategy that can't reach the best priority also leaves its condition flags
        // as they were.
        if (strategy.Data->MaxPriority < best || !strategy.CheckStrategy(m_Context))
            continue;
        for (WLStrategyUsage& usage : strategy.Usages) {
            if (!usage.CheckUsage() || usage.Priority() < best)
                continue;
            // A higher priority discards what was gathered: of priorities 3, 5 and 5, only the two
            // fives remain.
            if (usage.Priority() > best)
                m_ChooseList.clear();
            best = usage.Priority();
            m_ChooseList.push_back({&strategy, &usage});
        }
    }
    // A sole candidate is taken whatever its weight, without using up a random number.
    if (m_ChooseList.size() == 1)
        return m_ChooseList.front();

    int sum = 0;
    for (const Choice& choice : m_ChooseList)
        sum += choice.Usage->Weight();
    // Also covers an empty list.
    if (sum <= 0)
        return {};
    int draw = m_Random.Range(0, sum);
    // With weights 1 and 3, a draw of 0 picks the first and a draw of 1, 2 or 3 the second. A
    // weight of 0 is never picked here.
    for (const Choice& choice : m_ChooseList)
        if ((draw -= choice.Usage->Weight()) < 0)
            return choice;
    return {};
}

bool WLNPCAI::WLStrategy::CheckStrategy(const OpponentContext& opponent)
{
    for (std::size_t i = 0; i < Conditions.size(); ++i) {
        const auto& check = Data->Conditions[i].CheckCondition;
        // The check is not called during a cooldown, and a condition without a check never holds.
        // Conditions after the first failure keep their old flags.
        Conditions[i].ConditionFlag = Conditions[i].CDLeft <= 0 && check && check(opponent);
        if (!Conditions[i].ConditionFlag)
            return false;
    }
    return true;
}

// A cooldown runs only while the conditions before it hold.
void WLNPCAI::WLStrategy::Update()
{
    for (Condition& condition : Conditions) {
        // Counts down before the flag is tested, so the first condition that fails still works off
        // its own cooldown.
        if (condition.CDLeft > 0)
            condition.CDLeft -= KSGlobalDefine::GAME_FRAME_FIXED_SECONDS;
        if (!condition.ConditionFlag)
            break;
    }
}

void WLNPCAI::WLStrategy::Reset()
{
    // The flags stay as they are, so these cooldowns run side by side until the next check.
    for (std::size_t i = 0; i < Conditions.size(); ++i)
        Conditions[i].CDLeft = Data->Conditions[i].RestoreCD;
}

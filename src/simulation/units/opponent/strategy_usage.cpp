/*
 * Carries out one action of a strategy, from finding a card to playing it. CheckUsage must come
 * first, as it fills the card list that FirstDo picks from; FirstDo draws a wait and selects the
 * card, and Update then counts down one frame per call until it acts and returns true. The
 * UsageKinds table supplies what differs between actions: the wait, which cards qualify, how they
 * are scored and what is done with them.
 */
#include "simulation/units/opponent/strategy_usage.h"

#include "simulation/units/opponent/card_scores.h"
#include "simulation/units/opponent/opponent_context.h"

struct UsageKind
{
    using Scored = std::optional<FVector3>;

    int MinWait; // in frames
    int MaxWait;
    bool (*TakesCard)(const OpponentContext&, int slot); // null: it is an emote
    void (*DoUse)(const OpponentContext&, const UsageData&, int slot, Scored) = nullptr;
    CardScore (*CalculateCardScore)(const OpponentContext&, const DeckCard&) = nullptr; // null: any card will do
    // Null means that there is no condition beyond those on the cards.
    bool (*IsPossible)(const OpponentContext&) = nullptr;
};

namespace {

const DeckCard& CardIn(const OpponentContext& opponent, int slot)
{
    // The slot must hold a card, as the pointer isn't checked. CollectCards guarantees this for
    // the slots it lists.
    return *opponent.Controller.Cards().GetCardWithIndex(slot);
}

bool FindAllCard(const OpponentContext&, int) { return true; }
bool FindCardCanDelopy(const OpponentContext& opponent, int slot) { return opponent.Controller.CanDeploy(slot); }
bool FindCardCanTurn(const OpponentContext& opponent, int slot)
{
    return CardIn(opponent, slot).SPCard && !opponent.Controller.IsDeploying(slot);
}

void DeployCard(const OpponentContext& opponent, const UsageData& usage, int slot, UsageKind::Scored scored)
{
    if (!usage.Position)
        return;
    // A rule that finds no position leaves the card unplayed.
    if (const std::optional<FVector3> position = usage.Position(opponent, CardIn(opponent, slot), scored))
        opponent.Controller.Deploy(slot, *position);
}

void TurnCard(const OpponentContext& opponent, const UsageData&, int slot, UsageKind::Scored)
{
    opponent.Controller.Turn(slot);
}

bool CanAmbush(const OpponentContext& opponent)
{
    // Needs a free ambush place as well as a race card that could be deployed now, since the
    // chosen card is dropped on it.
    return !opponent.Controller.Cards().AmbushCard && opponent.Controller.CanDeploy(PlayerBattleCards::RACE_CARD_INDEX);
}

void AmbushCard(const OpponentContext& opponent, const UsageData&, int slot, UsageKind::Scored)
{
    opponent.Controller.DropOnRaceCard(slot);
}

// By type.
constexpr UsageKind UsageKinds[] = {
    {8, 48, FindCardCanDelopy, DeployCard},                      // DELOPY_CARD
    {0, 0, FindAllCard},                                         // SELECT_CARD
    {4, 16, FindCardCanTurn, TurnCard},                          // TURN_CARD
    {0, 0, nullptr},                                             // EMOTETION
    {4, 16, FindCardCanDelopy, DeployCard, CalculateSpellScore}, // SPELL_CALCULATE
    {4, 16, FindCardCanDelopy, DeployCard, CalculateUnitScore},  // UNIT_STRATEGY
    {8, 48, FindCardCanDelopy, AmbushCard, nullptr, CanAmbush},  // AMBUSH
};

// The card codes from 10 on name groups of cards; any other number is a Card's serial.
bool MatchesCardCode(int code, const CardData& card)
{
    using enum KSGlobalEnum::CARD_TYPE;
    using KSGlobalEnum::CARD_DEPLOY_RULE;
    struct Group
    {
        // An empty member puts no limit on the cards.
        std::optional<CARD_DEPLOY_RULE> Rule;
        std::optional<KSGlobalEnum::CARD_TYPE> Type;
    };
    constexpr int FirstCode = 10;
    constexpr auto Normal = CARD_DEPLOY_RULE::NORMAL;
    constexpr auto Guard = CARD_DEPLOY_RULE::DEVIL_ARMY;
    static constexpr Group Groups[] = {
        {Normal, {}},       // 10
        {Normal, ARMY},     // 11
        {Normal, BUILDING}, // 12
        {{}, COMMON_SKILL}, // 13
        {Guard, {}},        // 14
        {Guard, ARMY},      // 15
        {Guard, BUILDING},  // 16
        {{}, ARMY},         // 17
        {{}, BUILDING},     // 18
        {{}, {}},           // 19
    };
    // The groups cover 10 to 19, so 9 and 20 are already read as serials.
    if (code < FirstCode || code >= FirstCode + std::ssize(Groups))
        return card.Serial == code;
    const Group& group = Groups[code - FirstCode];
    // An empty member falls back to the card's own value and so always matches. Code 11 thus needs
    // both NORMAL and ARMY, while 13 accepts COMMON_SKILL cards under any rule.
    return group.Rule.value_or(card.DeployRule) == card.DeployRule && group.Type.value_or(card.Type) == card.Type;
}

} // namespace

// An unknown type falls back to entry 0, a plain deployment, so the reference is always valid.
const UsageKind& FindUsageKind(int type) { return UsageKinds[type >= 0 && type < std::ssize(UsageKinds) ? type : 0]; }

// Keeps pointers to both arguments, which must outlive this object.
WLStrategyUsage::WLStrategyUsage(const UsageData& data, const OpponentContext& opponent)
    : m_Data(&data), m_Opponent(&opponent), m_Priority(data.Priority)
{
}

bool WLStrategyUsage::CheckUsage()
{
    const UsageKind& kind = *m_Data->Kind;
    // Drops the pick of an earlier round, so that a scored kind can't report a card that no longer
    // scores.
    m_TargetCard.reset();
    if (!kind.TakesCard)
        return true;
    if (kind.IsPossible && !kind.IsPossible(*m_Opponent))
        return false;
    bool hasCard = CollectCards();
    if (kind.CalculateCardScore) {
        // For scored kinds a matching card isn't enough: one must also get a score other than -1.
        // This call also updates m_Priority.
        CalculateScore();
        hasCard = m_TargetCard.has_value();
    }
    return hasCard || m_Data->CardID == 0; // Without a card code it only waits.
}

void WLStrategyUsage::FirstDo()
{
    const UsageKind& kind = *m_Data->Kind;
    // The upper bound is exclusive, hence the + 1: a deployment waits 8 to 48 frames, both
    // included.
    m_WaitFrames = m_Opponent->Random.Range(kind.MinWait, kind.MaxWait + 1);
    m_SentSelection.reset();
    if (!kind.TakesCard) {
        // An emote is sent at once. Its wait is 0 and it has no DoUse, so the first Update
        // finishes it.
        m_Opponent->Controller.Emote(m_Data->CardID, KSLSAction::EmoteClass::Emoji);
        return;
    }
    SelectTargetCard();
    Select();
}

bool WLStrategyUsage::Update()
{
    // A wait of 8 returns false seven times and acts on the eighth call. Waits of 0 and 1 both act
    // on the first.
    if (--m_WaitFrames > 0)
        return false;
    if (m_Data->Kind->DoUse) {
        // The cards may have changed during the wait, so the list is rebuilt and the pick checked
        // again before it is used.
        CollectCards();
        SelectTargetCard();
        Select();
        if (m_TargetCard)
            m_Data->Kind->DoUse(*m_Opponent, *m_Data, *m_TargetCard, m_ScoredPos);
    }
    // The usage is over even if no card was left to play.
    return true;
}

bool WLStrategyUsage::CollectCards()
{
    m_TargetCards.clear();
    for (const int slot : {0, 1, 2, 3, PlayerBattleCards::AMBUSH_CARD_INDEX, PlayerBattleCards::RACE_CARD_INDEX}) {
        const DeckCard* const card = m_Opponent->Controller.Cards().GetCardWithIndex(slot);
        // TakesCard comes last because some of its functions dereference the slot's card.
        if (card && MatchesCardCode(m_Data->CardID, *card->Data) && m_Data->Kind->TakesCard(*m_Opponent, slot))
            m_TargetCards.push_back(slot);
    }
    return !m_TargetCards.empty();
}

// The picked card stays picked while it is valid.
void WLStrategyUsage::SelectTargetCard()
{
    // A kept card also keeps the position from when it was scored; neither is computed again.
    if (m_TargetCard && std::ranges::count(m_TargetCards, *m_TargetCard) > 0)
        return;
    m_TargetCard.reset();
    if (m_Data->Kind->CalculateCardScore)
        CalculateScore();
    else if (!m_TargetCards.empty())
        m_TargetCard = m_Opponent->Random.NextItem(m_TargetCards);
}

void WLStrategyUsage::CalculateScore()
{
    int best = -1;
    int ties = 0;
    for (const int slot : m_TargetCards) {
        const CardScore card = m_Data->Kind->CalculateCardScore(*m_Opponent, CardIn(*m_Opponent, slot));
        if (card.Score == -1 || card.Score < best)
            continue;
        // With scores 5, 7, 7 the first 7 resets the count to 1 and is taken for certain, and the
        // second raises it to 2 and replaces it half the time.
        ties = card.Score > best ? 1 : ties + 1;
        best = card.Score;
        if (m_Opponent->Random.Next(ties) == 0) { // Reservoir sampling: each of the best cards is equally likely.
            m_TargetCard = slot;
            m_ScoredPos = card.Position;
        }
    }
    // A table priority of -1 means that the best score serves as the priority; it stays -1 if no
    // card scored.
    m_Priority = m_Data->Priority == -1 ? best : m_Data->Priority;
}

void WLStrategyUsage::Select()
{
    // Compares with the last selection sent, or with the slot selected now if none was sent, so
    // the same selection isn't sent twice in a row.
    if (!m_TargetCard || m_TargetCard == m_SentSelection.value_or(m_Opponent->Controller.Cards().SelectedSlot))
        return;
    m_SentSelection = m_TargetCard;
    m_Opponent->Controller.SelectCard(*m_TargetCard);
}

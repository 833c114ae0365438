#include "guide/training/training_module.h"

#include "battle/battle_module.h"
#include "coreobjects/records/cards.h"
#include "datacenters/account_queries.h"
#include "datacenters/data_center.h"

namespace Guides {

REGISTER_COMPONENT(TrainingModule, "TrainingModule");

void TrainingModule::PauseBattle(bool pause)
{
    if (WLBattle::Instance)
        WLBattle::Instance->Pause(pause);
}

Routine TrainingModule::Run()
{
    co_await Seconds(m_Delay);
    co_await Say(true);
}

Routine TrainingModule::Say(bool dim)
{
    PauseBattle(true);
    co_await m_StoryBoard->Show(*this, dim, true);
    co_await m_StoryBoard->WaitClick();
    co_await m_StoryBoard->Hide(*this);
    PauseBattle(false);
}

namespace {

// The shipped game doesn't use it.
class TrainingJumpIfRaceAlreadySelected final : public TrainingStepJumper
{
public:
    static void Describe(auto& type)
    {
        TrainingStepJumper::Describe(type);
        type.Field("Race", &TrainingJumpIfRaceAlreadySelected::m_Race);
    }
    bool IsJump() const override
    {
        const auto* const deck = ResolveID<CoreObjects::CardDeck>(DataCenter::Account().DeckInUse());
        return deck && deck->Race() == static_cast<int>(m_Race);
    }

private:
    KSGlobalEnum::RACE_TYPE m_Race{};
};
REGISTER_COMPONENT(TrainingJumpIfRaceAlreadySelected, "TrainingJumpIfRaceAlreadySelected");

} // namespace

} // namespace Guides

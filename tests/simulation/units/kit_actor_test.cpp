/*
 * Drives a TAI actor through a TAIManager and compares the exact order of its callbacks. The kit,
 * buff and state doubles write to one shared string; each step changes the actor, a bar marks the
 * end of the change, and then one manager frame runs. Steps build on each other, so their order
 * can't be changed.
 */
#include "simulation/units/kit_actor.h"

#include <gtest/gtest.h>
#include <utility>

TEST(KitActor, KitsRunTheirBuffsBeforeTheCurrentState)
{
    // Static, because the member functions of local classes can't use the automatic variables
    // around them.
    static std::string calls;
    struct Kit : TKit
    {
        void PreBUFF() override { calls += "("; }
        void PostBUFF() override { calls += ")"; }
    };
    struct Buff : TBUFF
    {
        void Update(TKit&) override { calls += "buff"; }
        void Merge(TBUFF&) override { calls += "merge"; }
        void Dissolve() override { calls += "dissolve"; }
    };
    struct State : TState
    {
        explicit State(std::string animation)
        {
            AnimationID = std::move(animation);
            Animator = [](const std::string& clip) { calls += "play " + clip; };
        }
        void Update(TAI&) override { calls += AnimationID; }
        void LastUpdate(TAI&) override { calls += "leave "; }
    };

    auto actor = std::make_shared<TAI>(7, "guard", "Gus");
    actor->RegisterKit("move", std::make_unique<Kit>());
    // The second "idle" must not replace the first, which is why ChangeState plays "stand".
    for (const auto& [name, clip] : {std::pair("idle", "stand"), {"idle", "taken"}, {"", "nameless"}, {"run", "dash"}})
        actor->RegisterState(name, std::make_unique<State>(clip));
    const auto buff = std::make_shared<Buff>();
    buff->KitNameList = {"move", "unknown"};
    TAIManager manager;
    manager.RegisterAI(actor);

    // Each step is followed by a frame.
    const std::pair<std::function<void()>, std::string> steps[] = {
        {[&] { actor->ChangeState(""); }, "|()"},
        {[&] { actor->ChangeState("idle"); }, "play stand|()stand"},
        {[&] { actor->BindBUFF(buff); }, "|(buff)stand"},
        {[&] { actor->BindBUFF(buff); }, "merge|(buff)stand"},
        {[&] { actor->ChangeState("run"); }, "leave play dash|(buff)dash"},
        {[&] { actor->DissolveBUFF(*buff); }, "|()dash"},
        {[&] { actor->IsEnable = false; }, "|"},
        {[&] { std::exchange(actor, nullptr)->BindBUFF(buff); }, "|"},
        {[&] { manager.RemoveAI(7); }, "dissolve|"},
    };
    // After the eighth step the test holds no reference to the actor, so the manager must keep it
    // alive until RemoveAI.
    for (const auto& [step, expected] : steps) {
        calls.clear();
        step();
        calls += "|";
        manager.Update();
        EXPECT_EQ(calls, expected);
    }
}

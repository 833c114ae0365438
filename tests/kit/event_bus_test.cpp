#include "kit/event_bus.h"

#include "engine/core/world.h"
#include "tests/expected_errors.h"

#include <gtest/gtest.h>

namespace {

class EventManagerTest : public testing::Test
{
protected:
    void Listen(
        SceneObject& registrar, EGameEvent event, std::function<void()> then = [] {})
    {
        KSEventManager::RegisterEvent(event, registrar, [this, &registrar, then] {
            m_Recorded += registrar.Name() + " ";
            then();
        });
    }
    std::string Send(EGameEvent event)
    {
        m_Recorded.clear();
        KSEventManager::SendEvent(event);
        return m_Recorded;
    }

    ManualClock m_Clock;
    World m_World{m_Clock};
    SceneObject& m_Host = m_World.Create("Host");
    SceneObject &m_A = m_World.Create("A"), &m_B = m_World.Create("B");
    std::string m_Recorded;
};

} // namespace

TEST_F(EventManagerTest, CallsTheEventsListenersInOrder)
{
    EXPECT_EQ(Send(EGameEvent::ENTER_MAP), "");
    m_Host.Add<KSEventManager>();
    Listen(m_B, EGameEvent::ENTER_MAP);
    Listen(m_A, EGameEvent::ENTER_MAP);
    Listen(m_A, EGameEvent::ENTER_MAP);
    Listen(m_A, EGameEvent::LURE_BUY);
    Listen(m_A, EGameEvent::NONE);
    EXPECT_EQ(Send(EGameEvent::ENTER_MAP), "B A A ");
    EXPECT_EQ(Send(EGameEvent::LURE_BUY), "A ");
    EXPECT_EQ(Send(EGameEvent::WINDOW_SHOW), "");
    EXPECT_EQ(Send(EGameEvent::NONE), "");
}

TEST_F(EventManagerTest, AListenerMayUnsubscribeSubscribeFailAndSendDuringDispatch)
{
    ExpectError("no guide for this");
    m_Host.Add<KSEventManager>();
    Listen(m_A, EGameEvent::ENTER_MAP, [this] {
        KSEventManager::UnregisterEvent(m_A);
        Listen(m_A, EGameEvent::LURE_BUY);
        KSEventManager::SendEvent(EGameEvent::LURE_BUY);
        Listen(m_A, EGameEvent::ENTER_MAP);
        throw std::runtime_error("no guide for this");
    });
    Listen(m_B, EGameEvent::ENTER_MAP);
    EXPECT_EQ(Send(EGameEvent::ENTER_MAP), "A A B ");
    EXPECT_EQ(Send(EGameEvent::ENTER_MAP), "B A ");
}

TEST_F(EventManagerTest, DropsDestroyedListeners)
{
    m_Host.Add<KSEventManager>();
    Listen(m_A, EGameEvent::ENTER_MAP);
    Listen(m_B, EGameEvent::ENTER_MAP);
    Destroy(&m_A);
    m_World.Frame();
    EXPECT_EQ(Send(EGameEvent::ENTER_MAP), "B ");

    Destroy(&m_Host);
    m_World.Frame();
    EXPECT_EQ(Send(EGameEvent::ENTER_MAP), "");
    KSEventManager::UnregisterEvent(m_B);
}

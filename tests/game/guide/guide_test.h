// Guides written in a test, played in the lobby.
//
//   Run("- WaitSeconds: { WaitSeconds: 2 }\n- Log: { Log: true, LogString: later }");
//   m_Game.Wait(3);
//   EXPECT_EQ(Said(), "later");
#pragma once

#include "base/log.h"
#include "guide/machine/guide_machine.h"
#include "tests/game/capture/capture_test.h"

class GuideTest : public CaptureTest
{
protected:
    void EnterLobby()
    {
        m_Game.Reach("lobby");
        m_Game.WaitUntil("the lobby's own guide", [] { return !Machine().IsRunning(); });
    }

    static Guides::UIGuideMachine& Machine() { return *Guides::UIGuideMachine::Instance; }

    void Run(const std::string& yaml)
    {
        m_Guide = Guides::Guide::Decode(yaml, "test");
        m_Start = Time::Frame();
        Machine().RunInternal(*m_Guide->Entry);
    }
    void FinishGuide()
    {
        m_Game.WaitUntil("the end of the guide", [] { return !Machine().IsRunning(); });
    }

    // What the guide's Log statements have written, in order; in front of each its frame, counted from the start.
    std::string Said() { return std::exchange(m_Said, {}); }
    bool m_WithFrames = false;

private:
    std::shared_ptr<Guides::Guide> m_Guide;
    std::uint64_t m_Start = 0;
    std::string m_Said;
    Log::Listening m_Listening{[this](Log::Level level, std::string_view text) {
        if (level == Log::Level::Info && text.starts_with("> "))
            m_Said += (m_Said.empty() ? "" : " ") +
                      (m_WithFrames ? std::to_string(Time::Frame() - m_Start) + ":" : "") + std::string(text.substr(2));
    }};
};

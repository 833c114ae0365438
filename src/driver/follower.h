// Plays as somebody who has never seen the game: it does what the screen shows. It taps or drags where a hand points,
// taps through texts and reveals, types a name, presses the button that a window offers, and lets battles run on auto.
// It knows nothing of what the guides lead to, so a change to a guide needs none here.
//
//   Follower(game).PlayUntil("the campaign", [&] { return game.IsShown("CAMPAIGN_UI"); });
//
// It fails as soon as a guide looks for something that isn't there, or nothing on the screen leads on.
#pragma once

#include "base/log.h"
#include "driver/driver.h"

#include <deque>

class InputFieldEx;

class Follower
{
public:
    explicit Follower(Driver& game);

    void PlayUntil(std::string_view goal, const std::function<bool()>& isReached);
    void PlayToEnd(); // Until no guide leads any more, and the lobby's pages can be used.

    // One deed; returns what it was, as "Tap Town/Battle". Empty while there is nothing to do.
    std::string Step();

    std::function<void(const std::string& deed)> AfterStep; // For tests that disturb the player.

private:
    std::string Act();
    std::string FollowHand();
    std::string TypeName();
    std::string PressOffered();
    std::string TapThrough();
    std::string TurnOnAuto();
    std::string Shoot();
    std::string CloseWindow();
    std::string Tap(SceneObject& object, std::string_view deed);

    double Quiet() const; // For how many seconds there has been nothing to do.
    [[noreturn]] void Fail(std::string_view what) const;

    Driver& m_Game;
    std::deque<std::string> m_Deeds; // The last ones.
    int m_Repeated = 0;              // How often the last one was done in a row.
    double m_LastDeed;
    Ref<InputFieldEx> m_Typed;
    std::string m_Missing; // What a guide has looked for in vain.
    Log::Listening m_Listening;
};

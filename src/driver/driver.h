// Plays the whole game as a player does, for `--until` and for tests. It owns the world and its frame loop: each call
// runs frames until it is done, on a fake clock that it advances itself, so nothing waits in real time and nothing is
// drawn. Input goes through real hit-testing. A timeout throws a Failure that says what is on the screen.
//
//   game.Reach("lobby");
//   game.Tap("PageBar/Shop");
//   game.WaitFor("SHOP_WINDOW/Buy");
//
// Paths name active objects: see object_query.h. Stops are registered by the features: see stops.h.
#pragma once

#include "app/global_scope.h"
#include "base/files.h"
#include "engine/core/input.h"

#include <functional>
#include <map>
#include <optional>
#include <stdexcept>

class Picture;
namespace CoreObjects {
class Account;
}

class Driver
{
public:
    struct Failure : std::runtime_error
    {
        using std::runtime_error::runtime_error;
    };

    struct Options
    {
        Files::Path Data; // The game's data folder.
        std::string ServerURL;
        Vec2 ScreenSize{540, 960};
        // Steps a server in this process, which shares the clock. Without one, frames run at real speed.
        std::function<void()> StepServer = nullptr;
        // Edits an account on that server.
        std::function<void(std::int64_t account, const std::function<void(CoreObjects::Account&)>& edit)> EditAccount =
            nullptr;
        std::function<std::shared_ptr<Picture>()> Render; // Draws the current world.
        Files::Path Shots;                                // Where Shot() saves; empty: nowhere.
    };

    static constexpr double DefaultTimeout = 30; // The default timeout, in game seconds.

    Driver(Options options, ManualClock& clock);
    ~Driver();

    // Launch and exit

    void Reach(std::string_view stop); // Runs a registered stop.
    void Launch();                     // Starts the game, unless it is running, and accepts the policies and downloads.
    void Close();                      // Quits as closing the window does. The data folder stays for the next start.
    bool HasQuit() const { return m_HasQuit; } // The game has asked to quit.
    void Resize(Vec2 pixels);

    // The player is new: the game begins with the training, or in the lobby right after it. Call it before the launch;
    // otherwise the player has been through the whole tutorial.
    void PlayTutorial(bool isTrained = false) { m_Tutorial = isTrained ? Tutorial::Trained : Tutorial::Ahead; }

    // For what a new player can't reach: edits the player on the server, and syncs the change to a game in the lobby.
    void EditAccount(const std::function<void(CoreObjects::Account&)>& edit);
    void SyncRecords();

    // Time

    void Frame();
    void Frame(double seconds);
    void FrameRate(int framesPerSecond) { m_FrameSeconds = 1.0 / framesPerSecond; }
    void Wait(double seconds);
    void SkipTime(double seconds); // Jumps the clock forward, the server's too, as after a pause.
    void SkipPastMidnight();       // To a minute after the next midnight, UTC.

    // `what` completes "Waited 30 s for ...".
    void WaitUntil(std::string_view what, const std::function<bool()>& isDone, double seconds = DefaultTimeout);
    SceneObject& WaitFor(std::string_view path, double seconds = DefaultTimeout);
    void WaitUntilGone(std::string_view path, double seconds = DefaultTimeout);
    void WaitForText(std::string_view path, std::string_view text, double seconds = DefaultTimeout);
    std::string WaitForMessage(double seconds = DefaultTimeout); // Returns the text of the message box.

    // The screen

    bool IsShown(std::string_view path) const;
    // The text of the first label on or below the object; waits for the object.
    std::string Text(std::string_view path);
    std::string Message() const; // Empty while the message box is closed.
    void SavePicture(const Files::Path& file);
    void Shot(std::string_view name); // Saves NAME.png if screenshots are enabled, and costs nothing otherwise.

    // Touch input. Points are pixels from the upper left corner of the screen. Objects may be controls or 3D objects.

    // These wait until the object exists, is at rest, interactable and not covered.
    Vec2 PointOf(std::string_view path);
    Vec2 PointOf(const SceneObject& object);
    void Tap(std::string_view path) { TapAt(PointOf(path)); }
    void Tap(const SceneObject& object) { TapAt(PointOf(object)); }
    void Answer(int button = 1); // Taps the first or second button of the message box.
    void Drag(std::string_view from, std::string_view to);
    void ScrollTo(std::string_view path); // Drags the list around the object until it can be tapped.

    void TapAt(Vec2 point);
    void Drag(Vec2 from, Vec2 to, double seconds = 0.3);
    void Press(Vec2 point, int finger = 0);
    void MoveTo(Vec2 point, double seconds = 0.3, int finger = 0);
    void Release(int finger = 0);

    // Keys

    void PressKey(KeyInput::Key key);
    void Back() { PressKey(KeyInput::Key::Back); }
    void Type(std::string_view path, std::string text); // Replaces the text of an input field.
    void TypeKeys(std::string text);                    // Into the field that has the focus.
    void HoldKey(char letter, double seconds);

    [[noreturn]] void Fail(std::string_view what) const; // Appends a dump of the screen.

private:
    void Open();
    void PassTutorial();
    bool RunUntil(const std::function<bool()>& isDone, double seconds);
    Vec2 WaitUntilTappable(std::string_view name, const std::function<std::vector<const SceneObject*>()>& candidates);
    void Point(PointerInput::Phase phase, Vec2 point, int finger);

    Options m_Options;
    ManualClock& m_Clock;
    std::optional<GlobalScope> m_Globals;
    std::optional<World> m_World; // Destroyed before the globals are reset.
    double m_FrameSeconds = 1.0 / 30;
    std::map<int, Vec2> m_Fingers; // Each finger's last position.
    bool m_HasQuit = false;
    enum class Tutorial
    {
        Passed,
        Trained,
        Ahead
    } m_Tutorial = Tutorial::Passed;
    std::int64_t m_Graduate = 0; // The account that has passed the tutorial.
};

#include "driver/driver.h"

#include "app/content_source.h"
#include "app/module_manager.h"
#include "app/platform.h"
#include "app/program.h"
#include "app/start/boot_sequence.h"
#include "driver/object_query.h"
#include "driver/stops.h"
#include "engine/core/background_work.h"
#include "engine/graphics/screen.h"
#include "engine/services/credentials.h"
#include "engine/services/stored_settings.h"
#include "engine/ui/canvas.h"
#include "engine/ui/controls/scroll_view.h"
#include "engine/ui/pointers.h"
#include "kit/assetbundles/asset_bundle_loader.h"
#include "kit/saved_keys.h"
#include "lobby/lobby.h"
#include "net/client/account_cache.h"
#include "net/client/all_requests.h"
#include "ui/windows/message_box.h"
#include "ui/windows/window_manager.h"

#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include <chrono>
#include <thread>

namespace {

WLInitial* RunningStartUp()
{
    const Ref<WLModule>& module = WLModuleManager::Instance->current();
    return module ? module->Object().Get<WLInitial>() : nullptr;
}

std::optional<std::string> LabelText(const SceneObject* object)
{
    const std::vector<Label*> labels = object ? object->GetInChildren<Label>() : std::vector<Label*>();
    return labels.empty() ? std::nullopt : std::optional(labels.front()->Text());
}

} // namespace

// Launch and exit

Driver::Driver(Options options, ManualClock& clock) : m_Options(std::move(options)), m_Clock(clock) { Open(); }

Driver::~Driver() = default;

void Driver::Open()
{
    m_Globals.emplace();
    m_HasQuit = false;
    Platform::Quit = [this] { m_HasQuit = true; };
    KSAssetBundleSettings::AssetBundleServerURL = m_Options.ServerURL;
    StoredSettings::Open(m_Options.Data);
    Credentials::Open(m_Options.Data);
    Screen::Size(m_Options.ScreenSize);
    m_World.emplace(m_Clock);
}

void Driver::Close()
{
    m_World.reset();
    Open();
}

void Driver::Reach(std::string_view stop)
{
    const Stops::Way way = Stops::Find(stop);
    if (!way)
        throw Failure(Format("There is no stop '{0}', only {1}", stop, Stops::Names()));
    way(*this);
}

void Driver::Launch()
{
    if (!WLModuleManager::Instance) {
        KESTOVA::AssetBundles::AssetBundleLoader::Open(m_Options.Data, Content::ShippedFolder());
        Program::Main();
    }
    const auto asksForConsent = [] {
        const Ref<UILoading> loading = WLModuleManager::Loading();
        return loading && loading->AcceptPolicies()->Object().ActiveInTree() && !loading->PoliciesAccepted();
    };
    const auto hasStarted = [this] {
        PassTutorial();
        return WLModuleManager::Instance->current() && !RunningStartUp();
    };
    for (;;) {
        constexpr double longestDownload = 600;
        WaitUntil(
            "the game to start", [&] { return hasStarted() || asksForConsent() || !Message().empty(); },
            longestDownload);
        if (hasStarted())
            return;
        if (asksForConsent())
            Tap(WLModuleManager::Loading()->AcceptPolicies()->Object());
        else if (RunningStartUp() && RunningStartUp()->IsAskingToDownload())
            Answer();
        else
            throw Failure(Message());
        Frame();
    }
}

// The device remembers that the training is over, and the server learns of the rest before the lobby opens.
void Driver::PassTutorial()
{
    if (m_Tutorial == Tutorial::Ahead)
        return;
    const TrainingData isOver{"", 0, true}; // Also one that was left half-way.
    StoredSettings::SetText(KSGlobalDefine::SAVEKEY_TRAINING, WriteValue(isOver).ToJson());
    const CoreObjects::Account* const account = WLClient::Account();
    if (m_Tutorial == Tutorial::Trained || !account || WLClient::AccountSerial() == m_Graduate)
        return;
    m_Graduate = WLClient::AccountSerial();
    using CoreObjects::ETutorialStepsType;
    constexpr std::int32_t lastStep = 500, allSpecialSteps = std::numeric_limits<std::int32_t>::max();
    if (account->Tutorial_Steps() < lastStep) {
        WLClient::Ask(WLClient::NetSetTutorialSteps{ETutorialStepsType::Steps, lastStep});
        WLClient::Ask(WLClient::NetSetTutorialSteps{.eType = ETutorialStepsType::SpecialSteps,
                                                    .TutorialSpecialSteps = allSpecialSteps});
    }
}

void Driver::Resize(Vec2 pixels)
{
    m_Options.ScreenSize = pixels;
    Screen::Size(pixels);
    Frame();
}

void Driver::EditAccount(const std::function<void(CoreObjects::Account&)>& edit)
{
    if (!m_Options.EditAccount)
        Fail("The server runs elsewhere, so the player's account can't be edited");
    m_Options.EditAccount(WLClient::AccountSerial(), edit);
    SyncRecords();
}

void Driver::SyncRecords()
{
    if (!UILobby::Instance)
        return;
    auto update = WLClient::GetPlayerUpdateInfo();
    WaitUntil("the player's records", [&] { return !update.KeepWaiting(); });
}

// Time

void Driver::Frame()
{
    using namespace std::chrono;
    if (m_Options.StepServer && !BackgroundWork::IsRunning())
        return Frame(m_FrameSeconds);
    if (m_Options.StepServer) {
        std::this_thread::sleep_for(1ms);
        return Frame(0.001); // Not the time that has passed: countdowns would run ahead on a busy machine.
    }
    const auto start = steady_clock::now();
    std::this_thread::sleep_for(10ms);
    Frame(duration<double>(steady_clock::now() - start).count());
}

void Driver::Frame(double seconds)
{
    m_Clock.Advance(seconds);
    m_World->Frame();
    if (m_Options.StepServer)
        m_Options.StepServer();
}

bool Driver::RunUntil(const std::function<bool()>& isDone, double seconds)
{
    for (const double end = m_Clock.RealTime() + seconds; !isDone(); Frame())
        if (m_Clock.RealTime() >= end)
            return false;
    return true;
}

void Driver::Wait(double seconds)
{
    RunUntil([] { return false; }, seconds);
}

void Driver::SkipTime(double seconds)
{
    Frame(0); // Answers in flight would time out.
    Frame(seconds);
    Frame();
}

void Driver::SkipPastMidnight()
{
    constexpr std::int64_t day = 24 * 60 * 60, minute = 60;
    SkipTime(static_cast<double>(day - Time::UtcSeconds() % day + minute));
}

void Driver::WaitUntil(std::string_view what, const std::function<bool()>& isDone, double seconds)
{
    if (!RunUntil(isDone, seconds))
        Fail(Format("Waited {0} s for {1}", seconds, what));
}

SceneObject& Driver::WaitFor(std::string_view path, double seconds)
{
    if (!RunUntil([&] { return IsShown(path); }, seconds))
        Fail(Format("Waited {0} s for '{1}': {2}", seconds, path, ObjectQuery::WhyNotFound(path)));
    return *ObjectQuery::Find(path);
}

void Driver::WaitUntilGone(std::string_view path, double seconds)
{
    WaitUntil(
        Format("'{0}' to go", path), [&] { return !IsShown(path); }, seconds);
}

void Driver::WaitForText(std::string_view path, std::string_view text, double seconds)
{
    if (!RunUntil([&] { return LabelText(ObjectQuery::Find(path)) == text; }, seconds))
        Fail(Format("Waited {0} s for '{1}' to read \"{2}\": it reads \"{3}\"", seconds, path, text, Text(path)));
}

std::string Driver::WaitForMessage(double seconds)
{
    WaitUntil(
        "a message", [this] { return !Message().empty(); }, seconds);
    return Message();
}

// The screen

bool Driver::IsShown(std::string_view path) const { return ObjectQuery::Find(path) != nullptr; }

std::string Driver::Text(std::string_view path)
{
    const auto text = LabelText(&WaitFor(path));
    if (!text)
        Fail(Format("'{0}' has no label", path));
    return *text;
}

std::string Driver::Message() const
{
    return UIMessage::Instance && UIMessage::Instance->isShown() ? UIMessage::Instance->Content() : std::string();
}

void Driver::SavePicture(const Files::Path& file)
{
    m_World->Get<Canvases>().Frame(); // Updates the layout for changes since the last frame.
    if (!Files::Write(file, m_Options.Render()->EncodePng()))
        throw Failure(file.string() + " can't be written");
}

void Driver::Shot(std::string_view name)
{
    if (!m_Options.Shots.empty())
        SavePicture(m_Options.Shots / Format("{0}.png", name));
}

void Driver::Fail(std::string_view what) const
{
    std::string text(what);
    if (const Ref<WLModuleManager>& modules = WLModuleManager::Instance; modules && modules->current())
        text += Format("\n  module: {0}{1}", modules->current()->Object().Name(),
                       modules->isLoading() ? " (a load is running)" : "");
    if (UIWindowManager::Instance && UIWindowManager::Instance->TopWindow())
        text += "\n  top window: " + UIWindowManager::Instance->TopWindow()->Object().Name();
    if (!Message().empty())
        text += "\n  message box: " + Message();
    throw Failure(text);
}

// Touch input

Vec2 Driver::WaitUntilTappable(std::string_view name,
                               const std::function<std::vector<const SceneObject*>()>& candidates)
{
    constexpr float restingPixels = 1; // Per frame; a pulsing button stays below it.
    std::optional<Vec2> last;
    std::string obstacle;
    const auto isAtRest = [&] {
        const std::optional<Vec2> before = std::exchange(last, std::nullopt);
        obstacle.clear();
        for (const SceneObject* object : candidates()) {
            const ObjectQuery::TapTarget target = ObjectQuery::TapTargetOf(*object);
            last = target.Point;
            if (last || obstacle.empty())
                obstacle = last ? "it keeps moving" : target.Obstacle;
            if (last)
                break;
        }
        return last && before && glm::distance(*last, *before) < restingPixels &&
               !m_World->Get<Pointers>().FollowsLastPress(*last); // Whoever aims at something new takes longer.
    };
    if (!RunUntil(isAtRest, DefaultTimeout))
        Fail(Format("'{0}' can't be tapped: {1}", name, obstacle.empty() ? ObjectQuery::WhyNotFound(name) : obstacle));
    return *last;
}

Vec2 Driver::PointOf(std::string_view path)
{
    return WaitUntilTappable(path, [path] {
        const std::vector<SceneObject*> found = ObjectQuery::FindAll(path);
        return std::vector<const SceneObject*>(found.begin(), found.end());
    });
}

Vec2 Driver::PointOf(const SceneObject& object)
{
    const Ref<SceneObject> alive = const_cast<SceneObject&>(object);
    return WaitUntilTappable(ObjectQuery::PathOf(object), [&alive] {
        return std::vector<const SceneObject*>(alive && alive->ActiveInTree() ? 1 : 0, alive.Get());
    });
}

void Driver::Answer(int button)
{
    WaitForMessage();
    Tap(button == 1 ? "Message/Buttons/First" : "Message/Buttons/Second");
}

void Driver::Drag(std::string_view from, std::string_view to)
{
    constexpr float pickUp = 24; // Pixels: the target may only appear once the drag has begun.
    const Vec2 start = PointOf(from);
    Press(start);
    const SceneObject* const target = ObjectQuery::Find(to);
    if (!target)
        MoveTo(start - Vec2(0, pickUp), 0.1);
    const auto end = ObjectQuery::ScreenPointOf(target ? *target : WaitFor(to));
    if (!end)
        Fail(Format("No camera sees '{0}'", to));
    MoveTo(*end);
    Release();
}

void Driver::ScrollTo(std::string_view path)
{
    constexpr int maxDrags = 100;
    constexpr double untilAtRest = 0.3; // Holding still this long prevents a fling.
    for (int drag = 0; drag < maxDrags; ++drag) {
        const SceneObject& object = WaitFor(path);
        const ScrollView* const list = object.GetInParents<ScrollView>();
        if (!list || ObjectQuery::TapTargetOf(object).Point)
            return;
        const Vec2 middle = PointOf(list->Object());
        const Vec2 reach = Screen::Size() / 4.0f;
        Vec2 way = glm::clamp(middle - ObjectQuery::ScreenPointOf(WaitFor(path)).value_or(middle), -reach, reach);
        way[list->MovesAlong(1) ? 0 : 1] = 0;
        Press(middle);
        MoveTo(middle + way);
        Wait(untilAtRest);
        Release();
    }
    Fail(Format("'{0}' doesn't scroll into view", path));
}

void Driver::TapAt(Vec2 point)
{
    Press(point);
    Release();
}

void Driver::Drag(Vec2 from, Vec2 to, double seconds)
{
    Press(from);
    MoveTo(to, seconds);
    Release();
}

void Driver::Press(Vec2 point, int finger) { Point(PointerInput::Phase::Down, point, finger); }

void Driver::MoveTo(Vec2 point, double seconds, int finger)
{
    const Vec2 from = m_Fingers[finger];
    const int steps = std::max(1, static_cast<int>(std::lround(seconds / m_FrameSeconds)));
    for (int step = 1; step <= steps; ++step)
        Point(PointerInput::Phase::Move, glm::mix(from, point, static_cast<float>(step) / static_cast<float>(steps)),
              finger);
}

void Driver::Release(int finger) { Point(PointerInput::Phase::Up, m_Fingers[finger], finger); }

void Driver::Point(PointerInput::Phase phase, Vec2 point, int finger)
{
    m_Fingers[finger] = point;
    m_World->Get<Input>().Add(PointerInput{phase, point, {0, 0}, finger});
    Frame();
}

// Keys

void Driver::PressKey(KeyInput::Key key)
{
    m_World->Get<Input>().Add(KeyInput{key, {}});
    Frame();
}

void Driver::Type(std::string_view path, std::string text)
{
    Tap(path);
    PressKey(KeyInput::Key::SelectAll);
    PressKey(KeyInput::Key::Erase);
    TypeKeys(std::move(text));
}

void Driver::TypeKeys(std::string text)
{
    m_World->Get<Input>().Add(KeyInput{KeyInput::Key::Text, std::move(text)});
    Frame();
}

void Driver::HoldKey(char letter, double seconds)
{
    m_World->Get<Input>().Hold(letter, true);
    Wait(seconds);
    m_World->Get<Input>().Hold(letter, false);
}

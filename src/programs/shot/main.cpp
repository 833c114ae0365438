// Renders a template to a picture. In windows, a text that code fills in shows the name of its label.
#include "app/start/loading_screen.h"
#include "base/files.h"
#include "base/numbers.h"
#include "engine/core/assets/templates.h"
#include "engine/core/world.h"
#include "engine/graphics/framing.h"
#include "engine/graphics/screen.h"
#include "engine/graphics/stage.h"
#include "engine/graphics/texture.h"
#include "engine/render/display.h"
#include "engine/ui/canvas.h"
#include "engine/ui/controls/input_field.h"
#include "lobby/user_panel.h"
#include "programs/parse_size.h"
#include "programs/shot/sample_player.h"
#include "social/guild/guild_chat.h"
#include "ui/create_ui.h"
#include "ui/windows/message_box.h"
#include "ui/windows/window_manager.h"

#include <cstdio>

namespace {

constexpr const char* Usage = R"(usage: shot NAME out.png [OPTION...]
  NAME            a template: a window, a control, a model or a scene, such as resource/window/MAIL_WINDOW
  --size 540x960  of the picture
  --seconds S     after which it is taken
  --content DIR   a folder or package that overrides the content of this build: with `content`, templates are shown as
                  they are being written, with the pictures of the last build
)";

struct Options
{
    std::string Name, Output, Content;
    Vec2 Size{540, 960};
    double Seconds = 1;
};

Options Parse(int count, char** arguments)
{
    Options options;
    std::vector<std::string> names;
    for (int i = 1; i < count; ++i) {
        const std::string argument = arguments[i];
        if (!argument.starts_with("--")) {
            names.push_back(argument);
            continue;
        }
        const std::string value = ++i < count ? arguments[i] : "";
        if (argument == "--size")
            options.Size = ParseSize(value);
        else if (argument == "--content")
            options.Content = value;
        else if (argument == "--seconds") {
            const auto seconds = Numbers::ParseReal(value);
            if (!seconds || *seconds < 0)
                throw std::invalid_argument("'" + value + "' is no number of seconds");
            options.Seconds = *seconds;
        } else
            throw std::invalid_argument("there is no option " + argument);
    }
    if (names.size() != 2)
        throw std::invalid_argument("a template and a file for its picture are needed");
    options.Name = names[0];
    options.Output = names[1];
    return options;
}

// Adds a camera that frames everything on the stage, from the front and slightly above.
void AddCamera(World& world)
{
    SceneObject& object = world.Create("Camera");
    Camera& camera = object.Add<Camera>();
    camera.Background = {0.07f, 0.1f, 0.17f, 1};
    object.Euler({18, 205, 0});
    if (!FrameInView(camera, world.Get<Stage>().Drawables(), Screen::Size().x / Screen::Size().y, 0.9f))
        camera.Enabled(false);
}

void MountContent(const std::string& given)
{
    try {
        Content::MountShipped();
    } catch (const std::runtime_error&) {
        if (given.empty())
            throw;
    }
    if (given.empty())
        return;
    const auto package = Package::Open(given);
    if (!package)
        throw std::runtime_error("there is no content at " + given);
    Content::Mount(package);
}

// The backdrop for windows and messages.
SceneObject& AddBackdrop()
{
    SceneObject& backdrop = World::Current().Create("Backdrop");
    backdrop.Add<Canvas>();
    backdrop.Add<Image>().Sprite(LoadAsset<Picture>("backdrop/space"));
    return backdrop;
}

void OpenWindow(const Template& shown)
{
    SceneObject& object = Instantiate(shown, &AddBackdrop());
    for (Label* label : object.GetInChildren<Label>(true))
        if (label->Text().empty() && !label->Object().Parent()->Get<InputFieldEx>())
            label->Text(label->Object().Name());
    UIGenericWindow* window = object.Get<UIGenericWindow>();
    (window ? *window : object.Add<UIGenericWindow>()).Show(); // A base template has no window component yet.
}

void ShowMessage()
{
    AddBackdrop();
    UIMessage& box = *UIMessage::Instance;
    box.Show2("Grumm wants to drive the ship.\nShall he?", "Never", "He may try");
    box.PopHint("Your crystals are full", 10);
    box.SetVis_Recommand_WIFI(true);
    box.displayProgressive(true);
    box.fillAmountAndShowPullSize(0.4f, 48'000'000);
}

// Does the set-up that the game would do on opening it.
void Open(const Template& shown, SceneObject* parent)
{
    const SceneObject& object = Instantiate(shown, parent);
    for (UILoading* loading : object.GetInChildren<UILoading>(true))
        loading->Show(true);
    for (UIUserPanel* panel : object.GetInChildren<UIUserPanel>())
        panel->ResetContent(true);
    for (UIGuildChat* chat : object.GetInChildren<UIGuildChat>()) {
        chat->OnPageEnter();
        chat->RefreshList(SampleGuildChat(), true);
    }
}

void Show(const Template& shown)
{
    const SceneObject& root = shown.Root();
    const bool isControl = root.Get<RectTransform>() && !root.Get<Canvas>();
    if (root.Get<UIMessage>())
        ShowMessage();
    else if (isControl && !root.Active() && !root.Get<UILoading>()) // Only windows wait to be opened.
        OpenWindow(shown);
    else
        Open(shown, isControl ? &World::Current().Create("Canvas").Add<Canvas>().Object() : nullptr);
}

void Run(const Options& options)
{
    MountContent(options.Content);
    const auto shown = NeedAsset<Template>(options.Name);

    constexpr double Step = 1.0 / 60;
    ManualClock clock;
    World world(clock);
    Screen::Size(options.Size);
    SignInSamplePlayer();
    CreateUI();
    Show(*shown);
    for (double time = Step; time < options.Seconds; time += Step) {
        clock.Advance(Step);
        world.Frame();
    }
    if (world.Get<Stage>().Cameras().empty())
        AddCamera(world);

    // Only the last frame has to be drawn.
    const Display display({.Title = "shot", .Size = options.Size, .Offscreen = true});
    clock.Advance(Step);
    world.Frame();
    if (!Files::Write(options.Output, display.Capture()->EncodePng()))
        throw std::runtime_error(options.Output + " can't be written");
}

} // namespace

int main(int count, char** arguments)
{
    if (count == 2 && std::string_view(arguments[1]) == "--help") {
        std::printf("%s", Usage);
        return 0;
    }
    try {
        Run(Parse(count, arguments));
        return 0;
    } catch (const std::invalid_argument& error) {
        std::fprintf(stderr, "%s\n%s", error.what(), Usage);
        return 2;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}

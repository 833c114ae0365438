#include "tests/app/start_up.h"

REGISTER_COMPONENT(EmptyLobby, "EmptyLobby");

namespace {

// Includes the strings that have no built-in fallback.
std::string TablesWithTexts()
{
    const std::pair<std::int64_t, const char*> texts[] = {
        {1091090, "Cancel"},         {1091120, "Refused code"}, {1091121, "Log in again"}, {1091122, "Kicked"},
        {1091123, "Take {0}, {1}?"}, {1091124, "Suspended"},    {1091125, "Connect {0}?"}, {1091126, "Sure?"}};
    DataSheet sheet;
    for (const std::string_view category : RecordClass::Categories()) {
        DataSheet::Section& section = sheet.Sections.emplace_back();
        section.Schema = RecordClass::Of(category).Declared;
        if (category == "String")
            for (const auto& [id, text] : texts)
                section.Rows.emplace_back(DataSheet::Row{id, {}}).Values.Set(section.Schema, "en_us", text);
    }
    return sheet.Write();
}

} // namespace

std::vector<PackedPackage> StartUp::Version(int version)
{
    const std::string settings = "VersionSuffix: v" + std::to_string(version);
    return {{"default",
             "",
             {},
             {{"settings.yaml", settings},
              {"fonts/common.yaml", "Font: body\nFallbacks: [old@ko_kr, body]"},
              {"fonts/body.yaml", "{}"},
              {"fonts/old@ko_kr.yaml", "{}"},
              {"templates/splash.yaml", "name: Splash"},
              {"templates/window/root.yaml", R"(
name: Windows
Canvas: {}
WindowManager: { Root: Screen, Mask: Mask }
children: [{ name: Screen, Rect: { anchor: stretch }, children: [{ name: Mask, Rect: {}, Image: {} }] }]
)"},
              {"templates/window/message.yaml", R"(
name: Message
Canvas: {}
Message:
  Dialog: Dialog
  Content: Text
  Buttons: [{ Button: First, Caption: First/Caption }, { Button: Second, Caption: Second/Caption }]
  Progress: Progress
  ProgressFill: Fill
  ProgressText: Progress/Caption
children:
  - name: Dialog
    active: false
    Rect: { anchor: stretch }
    Group: { Alpha: 0 }
    FixedWindow: { Frame: Frame }
    children:
      - name: Frame
        Rect: {}
        children:
          - { name: Text, Label: {} }
          - { name: First, Image: {}, Button: {}, children: [{ name: Caption, Label: {} }] }
          - { name: Second, Image: {}, Button: {}, children: [{ name: Caption, Label: {} }] }
  - name: Progress
    active: false
    children: [{ name: Fill, Rect: {} }, { name: Caption, Label: {} }]
)"},
              {"templates/module-panel.yaml", R"(
name: ModulePanel
Canvas: {}
ModulePanel: { Loading: Loading, Root: Modules }
children:
  - { name: Modules, Rect: { anchor: stretch } }
  - name: Loading
    active: false
    Group: { Alpha: 0 }
    Loading: { Group: Loading, Picture: Picture, PlayerID: PlayerID, Policies: Policies, AcceptPolicies: Accept }
    children:
      - { name: Picture, Image: {} }
      - { name: PlayerID, Label: {} }
      - { name: Policies, children: [{ name: Accept, Image: {}, Button: {} }] }
)"}}},
            {"module/alldatasheet", "", {}, {{"data/module/alldatasheet/alldatasheet.bytes", TablesWithTexts()}}},
            {"module/fonts",
             "",
             {},
             {{"data/module/fonts/fonts.yaml",
               "Fonts: [module/fonts/new@ko_kr, module/fonts/plain, module/fonts/new@th_th]"},
              {"fonts/module/fonts/new@ko_kr.yaml", "{}"},
              {"fonts/module/fonts/new@th_th.yaml", "{}"},
              {"fonts/module/fonts/plain.yaml", "{}"}}},
            {"module/contentcollection",
             "",
             {},
             {{"data/module/contentcollection/contentcollection.yaml", "DefaultCard: {}"}}},
            {"resource/mod",
             "",
             {},
             {{"templates/resource/mod/INITIAL.yaml", R"(
Initial:
  InitialTraining: { Finished: true }
  TrainingResumeList: [{ ChestID: 4 }, { ChestID: 12, ResumeTo: { Step: 7, Finished: true } }, { ChestID: 3 }]
)"},
              {"templates/resource/mod/TRACED.yaml", "TracedModule: {}"},
              {"templates/resource/mod/LOBBY.yaml", "EmptyLobby: {}\nNetworkPing: { Duration: 5 }"}}}};
}

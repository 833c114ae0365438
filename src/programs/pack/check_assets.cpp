#include "app/build_settings.h"
#include "app/content/content_collection.h"
#include "app/content/fonts_bundle.h"
#include "app/content_source.h"
#include "app/localized_text.h"
#include "app/web/invitation_links.h"
#include "base/format.h"
#include "base/log.h"
#include "coreobjects/core_object_manager.h"
#include "coreobjects/records/small_tables.h"
#include "engine/animation/animator.h"
#include "engine/audio/sound.h"
#include "engine/core/assets/templates.h"
#include "engine/graphics/material.h"
#include "engine/ui/text/font.h"
#include "guide/machine/guide_statement.h"
#include "programs/pack/packing.h"
#include "social/web_services/social_setting.h"

namespace {

constexpr const char* TextDefaultsFile = "fonts/common.yaml"; // In the fonts folder, but not a font.

// Clips name objects below the one that plays them.
void CheckClips(const SceneObject& object, Packing& packing)
{
    for (const auto& component : object.Components())
        if (const auto* animator = dynamic_cast<const Animator*>(component.get()))
            for (const std::string& fault : animator->Faults())
                packing.Faults.insert(fault);
    for (std::size_t i = 0; i < object.ChildCount(); ++i)
        CheckClips(object.Child(i), packing);
}

void CheckTheme(Packing& packing)
{
    const std::string path = "theme.yaml";
    DataNode content;
    packing.Try(path, [&] {
        const std::string yaml = Content::Read(path).value_or("");
        content = DataNode::FromYaml(yaml, path);
        Theme::Decode(yaml, "theme");
    });
    if (const DataNode* colors = content.Find("colors"))
        for (const DataNode& color : colors->Items())
            packing.Try(path, [&] { Theme::Current()->FindColor(color.Key()); });
    if (const DataNode* styles = content.Find("styles"))
        for (const DataNode& style : styles->Items())
            packing.Try(path, [&] { Template::Decode("style: " + DataNode::MakeText(style.Key()).ToJson(), path); });
}

void CheckTextIDs(const Template& made)
{
    for (const UILocalizationText* text : made.Root().GetInChildren<UILocalizationText>(true))
        if (text->StringID() != 0 && !CoreObjects::String::Resolve(text->StringID()))
            Log::Warning(
                Format("'{0}' shows the text {1}, which doesn't exist", text->Object().Name(), text->StringID()));
}

// Decodes every file of the kind and hands it to `use`.
template <class T> void Check(Packing& packing, void (*use)(const T& asset, Packing& packing) = nullptr)
{
    const std::string folder = std::string(T::Folder) + "/";
    for (auto file = packing.Files.lower_bound(folder); file != packing.Files.end() && file->first.starts_with(folder);
         ++file)
    {
        const std::string& path = file->first;
        if (path == TextDefaultsFile || !path.ends_with(T::Ending))
            continue;
        packing.Try(path, [&] {
            const std::size_t around = folder.size() + T::Ending.size();
            const std::string name = path.substr(folder.size(), path.size() - around);
            Asset<T> asset = LoadAsset<T>(name);
            if (!asset)
                asset = T::Decode(file->second, name); // Throws if it is invalid.
            packing.Loaded.push_back(asset);
            if (use)
                use(*asset, packing);
        });
    }
}

// The same for the one file of a kind, where there is one.
template <class T> void CheckSingle(Packing& packing, const std::string& name)
{
    const std::string path = (T::Folder.empty() ? "" : std::string(T::Folder) + "/") + name + std::string(T::Ending);
    if (const auto bytes = Content::Read(path))
        packing.Try(path, [&] { T::Decode(*bytes, name); });
}

} // namespace

void CheckAssets(Packing& packing)
{
    CheckTheme(packing);
    Check<Picture>(packing);
    Check<Sound>(packing);
    Check<Font>(packing, [](const Font& font, Packing&) { font.Face(true); });
    packing.Try(TextDefaultsFile, [&] {
        TextDefaults defaults;
        ReadValue(defaults, DataNode::FromYaml(Content::Read(TextDefaultsFile).value_or(""), TextDefaultsFile));
    });
    Check<Clip>(packing);
    Check<SharedMaterial>(packing);
    CheckSingle<WLContentCollection>(packing, "module/contentcollection/contentcollection");
    CheckSingle<WLFontsBundle>(packing, "module/fonts/fonts");
    CheckSingle<KSAssetBundleSettings>(packing, "content-source");
    CheckSingle<WLSettings>(packing, "settings");
    CheckSingle<WLLinkSettings>(packing, "links");
    CheckSingle<SocialSetting>(packing, "social");

    CoreObjectManager tables;
    if (const auto sheet = Content::Read(DataSheetFile))
        tables.loadBinary(*sheet);
    const RecordScope scope(tables);
    Check<Guides::Guide>(packing);
    Check<Template>(packing, [](const Template& made, Packing& packing) {
        CheckClips(made.Root(), packing);
        if (packing.Files.contains(DataSheetFile)) // Otherwise the tables have errors of their own.
            CheckTextIDs(made);
    });
}

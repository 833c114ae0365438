// Images that the game's own renderer makes from models, so that no character is drawn twice. Each is cached under a
// hash of its inputs, so only changed images are re-rendered.
#include "base/digest.h"
#include "base/numbers.h"
#include "engine/core/assets/templates.h"
#include "engine/core/world.h"
#include "engine/graphics/framing.h"
#include "engine/graphics/mesh_renderer.h"
#include "engine/render/display.h"
#include "engine/ui/image.h"
#include "kit/tools/scene_tools.h"
#include "programs/pack/table_rows.h"

namespace {

constexpr const char* RenderList = "renders.yaml";
constexpr const char* StudioScene = "renders/studio"; // Camera and light.
constexpr const char* PortraitLayout = "renders/portrait";
constexpr Vec2 FigureSize{384, 384}, IconSize{192, 192}, PortraitSize{312, 456};

// By a card's Race and Rarity: the names of their colours and pictures.
constexpr std::string_view RaceNames[] = {"orc", "human", "devil", "fusion"};
constexpr std::string_view RarityNames[] = {"common", "common", "rare", "epic", "legendary", "constellation"};

std::string NameOf(std::span<const std::string_view> names, const std::string& cell)
{
    const auto index = static_cast<std::size_t>(Numbers::ParseInt64(cell).value_or(0));
    return std::string(names[index < names.size() ? index : 0]);
}

std::string PngPath(const std::string& picture) { return "pictures/" + picture + ".png"; }

template <class... Values> void AppendBytes(std::string& key, const Values&... values)
{
    (key.append(reinterpret_cast<const char*>(&values), sizeof values), ...);
}

// The cache key: everything that affects how a model's shapes look.
std::string LookOf(const SceneObject& model)
{
    std::string key;
    for (const MeshRenderer* part : model.GetInChildren<MeshRenderer>()) {
        AppendBytes(key, part->Object().ToWorld(), part->Shape(), part->Shader, part->Blend, part->Tint, part->Glow,
                    part->Gloss);
        if (part->Picture)
            key += Content::Read(PngPath(part->Picture->Name())).value_or("");
    }
    return key;
}

// The renderer outputs premultiplied alpha; PNG needs straight alpha.
void Unpremultiply(Picture& picture)
{
    std::vector<std::uint8_t>& pixels = picture.ChangePixels();
    for (std::uint8_t* pixel = pixels.data(); pixel != pixels.data() + pixels.size(); pixel += 4)
        for (int channel = 0; channel < 3 && pixel[3] > 0 && pixel[3] < 255; ++channel)
            pixel[channel] = static_cast<std::uint8_t>(std::min(pixel[channel] * 255 / pixel[3], 255));
}

class Studio
{
public:
    Studio(Packing& packing, Files::Path cache) : m_Packing(packing), m_Cache(std::move(cache))
    {
        std::filesystem::create_directories(m_Cache);
    }

    void RemoveUnused() const { RemoveAllBut(m_Used, m_Cache); }

    // The whole model in its first pose, or a close-up of its head. An object "Viewpoint" in it sets the camera angle.
    void RenderModel(const std::string& picture, const std::string& modelName, Vec2 size, bool closeUp = false)
    {
        World world(m_Clock);
        SceneObject& model = Instantiate(*Keep(modelName));
        const SceneObject* viewpoint = KSCoreTools::GetChildByEquals(model, "Viewpoint");
        std::string key = LookOf(model) + Source(StudioScene);
        AppendBytes(key, closeUp, viewpoint ? viewpoint->Euler() : Vec3(0));
        Render(picture, key, size, [&] {
            Camera& camera = *Instantiate(*Keep(StudioScene)).GetInChildren<Camera>().at(0);
            if (viewpoint)
                camera.Object().Euler(viewpoint->Euler());
            const SceneObject* head = closeUp ? KSCoreTools::GetChildByEquals(model, "Head") : nullptr;
            if (!head || !FrameInView(camera, head->GetInChildren<Drawable>(), 1, 0.9f))
                FrameInView(camera, model.GetInChildren<Drawable>(), 1, 0.94f);
        });
    }

    void RenderPortrait(const TableRow& card)
    {
        const std::string race = NameOf(RaceNames, card["Race"]);
        const Color tint = Theme::Current()->FindColor(race).value_or(Color());
        const std::pair<const char*, std::string> layers[] = {
            {"Scene", "cards/scene"},
            {"Emblem", "races/" + race},
            {"Figure", "figures/" + card["Serial"]},
            {"Frame", "cards/" + NameOf(RarityNames, card["Rarity"])},
        };
        std::string key = Source(PortraitLayout);
        AppendBytes(key, tint);
        for (const auto& [object, picture] : layers) {
            const auto png = Content::Read(PngPath(picture));
            if (!png)
                throw std::runtime_error("there is no picture '" + picture + "' for this card's portrait");
            key += *png;
        }
        World world(m_Clock);
        Render("portraits/" + card["Serial"], key, PortraitSize, [&] {
            const SceneObject& layout = Instantiate(*Keep(PortraitLayout));
            for (const auto& [object, picture] : layers)
                layout.Find(object)->Get<Image>()->Sprite(LoadAsset<Picture>(picture));
            layout.Find("Scene")->Get<Image>()->Tint(tint);
        });
    }

private:
    static std::string Source(const std::string& name)
    {
        return Content::Read("templates/" + name + ".yaml").value_or("");
    }

    Asset<Template> Keep(const std::string& name)
    {
        Asset<Template> loaded = NeedAsset<Template>(name);
        m_Packing.Loaded.push_back(loaded);
        return loaded;
    }

    // Only a picture that isn't cached is set up and drawn, in the current world.
    void Render(const std::string& picture, std::string key, Vec2 size, const std::function<void()>& setUp)
    {
        AppendBytes(key, size);
        const Files::Path file = m_Cache / (Digest::Hex(Digest::Sha256(key)) + ".png");
        m_Used.insert(file);
        std::optional<std::string> png = Files::Read(file);
        if (!png) {
            if (!m_Display || m_DisplaySize != size) {
                m_Display.reset();
                m_Display.emplace(Display::Options{.Title = "pack", .Size = size, .Offscreen = true});
                m_DisplaySize = size;
            }
            setUp();
            World::Current().Frame();
            const std::shared_ptr<Picture> taken = m_Display->Capture();
            Unpremultiply(*taken);
            png = taken->EncodePng();
            if (!Files::Write(file, *png))
                throw std::runtime_error(file.string() + " can't be written");
        }
        m_Packing.Files[PngPath(picture)] = std::move(*png);
    }

    Packing& m_Packing;
    Files::Path m_Cache;
    std::set<Files::Path> m_Used;
    ManualClock m_Clock;
    std::optional<Display> m_Display; // Opened for the first picture that needs it.
    Vec2 m_DisplaySize{0, 0};
};

} // namespace

void RenderPictures(Packing& packing, const Files::Path& rendered)
{
    const auto list = packing.Files.extract(RenderList);
    if (!list)
        return;
    Studio studio(packing, rendered);
    packing.Try(RenderList, [&] {
        const DataNode pictures = DataNode::FromYaml(list.mapped(), RenderList);
        for (const DataNode& item : pictures.Items())
            packing.Try(item.Place(), [&] {
                studio.RenderModel(item.Key(), item.Scalar(),
                                   item.Key().starts_with("figures/") ? FigureSize : IconSize);
            });
    });

    std::map<std::string, std::string> models; // By the unit's serial. MakeUnitBodies() has reported invalid ones.
    for (const TableRow& unit : ReadTableRows(packing, "Unit"))
        if (LoadAsset<Template>(unit["Model"])) {
            models[unit["Serial"]] = unit["Model"];
            packing.Try(unit.Place,
                        [&] { studio.RenderModel("common/Face" + unit["Serial"], unit["Model"], IconSize, true); });
        }

    const std::vector<TableRow> cards = ReadTableRows(packing, "Card");
    for (const TableRow& card : cards) {
        const std::string figure = "figures/" + card["Serial"];
        if (models.contains(card["CallID"]) && !packing.Files.contains(PngPath(figure)))
            packing.Try(card.Place, [&] { studio.RenderModel(figure, models[card["CallID"]], FigureSize); });
    }
    for (const TableRow& card : cards)
        packing.Try(card.Place, [&] { studio.RenderPortrait(card); });
    if (packing.Faults.empty()) // A typo in a shared part doesn't empty the cache.
        studio.RemoveUnused();
}

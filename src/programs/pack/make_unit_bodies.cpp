// The simulation and the server load no models. The data they need (radius, points, clip lengths and hit times) is
// baked into the table UnitBody here.
#include "base/format.h"
#include "engine/animation/animator.h"
#include "engine/core/assets/templates.h"
#include "kit/tools/scene_tools.h"
#include "programs/pack/table_rows.h"
#include "ui/unit_model.h"

namespace {

constexpr std::string_view WeaponType = "1", PlayerType = "99"; // In the column UnitType.

struct NeededClip
{
    std::string_view Name;
    std::vector<std::string_view> Events = {}; // Each at least once, before the clip's end.
};

const std::vector<NeededClip> UnitClips = {
    {"READY"},
    {"IDLE1"},
    {"MOVE"},
    {"RUN"},
    {"BIRTH"},
    {"JUMP", {"TakeOff", "Land"}},
    {"HIT"},
    {"HIT2"},
    {"HIT3"},
    {"SpHIT"},
    {"SpHIT2"},
    {"SpHIT3"},
    {"DEATH"},
    {"WIN"},
    {"ATTACK1", {"Strike"}},
    {"ATTACK2", {"Strike"}},
};
const std::vector<NeededClip> GunClips = {{"Gun_BIRTH"}, {"Gun_READY"}, {"Gun_WIN"}, {"Gun_DEATH"}};

const UnitModel& ModelOf(const Template& model)
{
    const UnitModel* found = model.Root().Get<UnitModel>();
    if (!found)
        throw std::runtime_error("the model '" + model.Name() + "' has no UnitModel at its root");
    return *found;
}

void NeedPoints(const Template& model, std::initializer_list<std::string_view> points)
{
    for (const std::string_view point : points)
        if (!ModelOf(model).FindPoint(point))
            throw std::runtime_error(Format("the model '{0}' has no point '{1}'", model.Name(), point));
}

// "ATTACK1=0.9@0.4"
std::string DescribeClip(const Template& model, const NeededClip& needed)
{
    const Animator* animator = model.Root().Get<Animator>();
    const AnimatorState* state = animator ? animator->States().Find(needed.Name) : nullptr;
    if (!state || !state->Source)
        throw std::runtime_error(Format("the model '{0}' has no clip {1}", model.Name(), needed.Name));
    const Clip& clip = *state->Source;
    std::string text = Format("{0}={1:0.###}", needed.Name, clip.Length() / state->Speed);
    const char* separator = "@";
    for (const std::string_view name : needed.Events) {
        const std::size_t before = text.size();
        for (const Clip::Event& event : clip.Events())
            if (event.Call->IsScalar() && event.Call->Scalar() == name && event.Time < clip.Length())
                text += std::exchange(separator, ",") + Format("{0:0.###}", event.Time / state->Speed);
        if (text.size() == before)
            throw std::runtime_error(
                Format("the clip {0} of '{1}' has no event {2} before its end", needed.Name, model.Name(), name));
    }
    return text;
}

std::string DescribeClips(const Template& model, const std::vector<NeededClip>& clips)
{
    std::string text;
    for (const NeededClip& clip : clips)
        text += (text.empty() ? "" : " ") + DescribeClip(model, clip);
    return text;
}

// The cells after the serial.
std::string DescribeBody(const Template& model)
{
    NeedPoints(model, {UnitModel::ProjectPoint, UnitModel::HitPoint, UnitModel::HeadPoint, UnitModel::BarPoint,
                       UnitModel::EffectPoint});
    const UnitModel& body = ModelOf(model);
    std::string cells = Format("{0:0.###}", body.Radius);
    for (const char* name : {"SummonPoint", "SummonPoint2", "SummonPoint3"}) {
        cells += ',';
        if (const SceneObject* point = body.FindPoint(name)) {
            const Vec3 at = point->WorldPosition();
            cells += Format("\"{0:0.###},{1:0.###},{2:0.###}\"", at.x, at.y, at.z);
        }
    }
    return cells + Format(",{0},\"{1}\"", KSCoreTools::GetChildsByEquals(body.Object(), "MountPoint").size(),
                          DescribeClips(model, UnitClips));
}

Asset<Template> LoadModel(const TableRow& unit)
{
    Asset<Template> model = LoadAsset<Template>(unit["Model"]);
    if (!model)
        throw std::runtime_error("the model '" + unit["Model"] + "' isn't there or is faulty");
    return model;
}

} // namespace

void MakeUnitBodies(Packing& packing)
{
    const std::vector<TableRow> units = ReadTableRows(packing, "Unit");
    if (units.empty())
        return;
    const auto holder = std::ranges::find(units, PlayerType, [](const TableRow& unit) { return unit["UnitType"]; });

    std::string table = "Serial,Radius,SummonPoint1,SummonPoint2,SummonPoint3,MountPoints,Clips\n";
    for (const TableRow& unit : units)
        packing.Try(unit.Place, [&] {
            Asset<Template> model = LoadModel(unit);
            packing.Loaded.push_back(model);
            packing.Files["templates/battle/ai/" + unit["Serial"] + ".yaml"] = "template: " + unit["Model"] + "\n";
            if (unit["UnitType"] == PlayerType) {
                NeedPoints(*model, {UnitModel::GunPoint});
                DescribeClips(*model, GunClips);
            } else if (unit["UnitType"] == WeaponType) {
                NeedPoints(*model, {UnitModel::ProjectPoint});
                if (holder == units.end())
                    throw std::runtime_error("there is no player's unit to hold this weapon");
                model = LoadModel(*holder);
            }
            table += unit["Serial"] + "," + DescribeBody(*model) + "\n";
        });
    packing.Files["tables/UnitBody.csv"] = table;
}

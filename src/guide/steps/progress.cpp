// Executions that keep the tutorial's progress: on the device as flags, on the server as numbers of the account.
#include "app/module_manager.h"
#include "base/numbers.h"
#include "base/strings.h"
#include "datacenters/data_center.h"
#include "engine/services/stored_settings.h"
#include "guide/machine/guide_function.h"
#include "guide/steps/together.h"
#include "kit/guide_flags.h"
#include "kit/guide_helper.h"
#include "kit/user_data.h"
#include "lobby/lobby_work.h"
#include "net/client/tutorial.h"

using CoreObjects::ETutorialStepsType;
using DataCenter::Account;

namespace Guides {

namespace {

// Special steps count from 1; 0 is the highest bit, like 32.
std::int32_t BitOf(int specialStep) { return static_cast<std::int32_t>(1u << ((specialStep + 31) & 31)); }

// A request that fails is sent again by the next repair: the flags stay closed. It may be repeated, since the server
// only raises its numbers.
Routine Report(ETutorialStepsType type, std::int32_t value)
{
    // Holds the request back until loading is over.
    co_await Until([] { return !WLModuleManager::Instance->isLoading(); }); // The lobby connects while it loads.
    co_await RequestAnswer(WLClient::TutorialStepsSync, type, value);
}
// Wraps the request in a task of its own, like the daily reward in the lobby's steps, so that a
// refused request ends that task and not the step that awaits it.
Routine ReportApart(ETutorialStepsType type, std::int32_t value)
{
    std::vector<Routine> report;
    report.push_back(Report(type, value));
    return RunTogether(std::move(report));
}

struct GuideInfo
{
    static void Describe(auto& type)
    {
        type.Field("GuideDisabled", &GuideInfo::GuideDisabled);
        type.Field("GuideKey", &GuideInfo::GuideKey);
        type.Field("GuideStep", &GuideInfo::GuideStep);
    }
    // A step of 0 or less isn't usable, so the repair below never hands 0 to BitOf.
    // GuideExecutionSyncPlayerFlag has no such check, and there 0 means the highest bit.
    bool IsUsable() const { return !GuideDisabled && !GuideKey.empty() && GuideStep > 0; }
    bool IsClosed() const { return StoredSettings::Text(GuideFlags::SettingOf(GuideKey)) == "close"; }
    void Forget() const
    {
        // Pays no attention to GuideDisabled: starting again clears the flags of disabled guides
        // too.
        if (!GuideKey.empty())
            StoredSettings::Delete(GuideFlags::SettingOf(GuideKey));
    }

    bool GuideDisabled = false;
    std::string GuideKey;
    int GuideStep = 0;
};

// Closes the flags of steps that the server knows, and tells it of closed ones that it doesn't. A negative number of
// steps there means that the player begins again.
GUIDE_EXECUTION(GuideExecutionFixGuideProgress, ("GuideSteps", "GuideSpecialSteps", "GuideResetKeys"),
                [](std::vector<GuideInfo> steps, std::vector<GuideInfo> specialSteps,
                   std::vector<GuideInfo> resetKeys) -> Routine {
                    // The account begins again, so local flags are deleted and nothing is
                    // reported. The reset keys matter in this case alone.
                    if (Account().Tutorial_Steps() < 0) {
                        for (const auto* const list : {&steps, &specialSteps, &resetKeys})
                            for (const GuideInfo& guide : *list)
                                guide.Forget();
                        // Saved once, after the last deletion.
                        StoredSettings::Save();
                        co_return;
                    }
                    // First all flags, which others are about to read.
                    for (const GuideInfo& guide : steps)
                        if (guide.IsUsable() && guide.GuideStep <= Account().Tutorial_Steps())
                            GuideFlags::Close(guide.GuideKey);
                    for (const GuideInfo& guide : specialSteps)
                        if (guide.IsUsable() && (Account().Tutorial_SpecialSteps() & BitOf(guide.GuideStep)) != 0)
                            GuideFlags::Close(guide.GuideKey);

                    // Goes backwards and reports the first match only. One number covers the lower
                    // steps: with the server at 3 and steps 4 and 6 closed here, 6 is sent and 4
                    // is left out. This relies on the list being in ascending order.
                    for (auto guide = steps.rbegin(); guide != steps.rend(); ++guide)
                        if (guide->IsUsable() && guide->IsClosed() && guide->GuideStep > Account().Tutorial_Steps()) {
                            co_await ReportApart(ETutorialStepsType::Steps, guide->GuideStep);
                            break;
                        }
                    // Starts from the server's bits, so that a report adds to them and drops none.
                    // With 1 on the server and the special steps 1 and 3 closed here, done becomes
                    // 1 | 4 = 5 and is sent; with just step 1 closed it stays 1 and no request is
                    // made.
                    std::int32_t done = Account().Tutorial_SpecialSteps();
                    for (const GuideInfo& guide : specialSteps)
                        if (guide.IsUsable() && guide.IsClosed())
                            done |= BitOf(guide.GuideStep);
                    if (done != Account().Tutorial_SpecialSteps())
                        co_await ReportApart(ETutorialStepsType::SpecialSteps, done);
                });

enum class StepKind
{
    Special_Step,
    Step
};
EnumNames Names(StepKind) { return {"Special_Step", "Step"}; }

// Reports one step that has been reached, unless the account has it already; in that case it
// merely lets a frame pass. It doesn't touch the flags on the device.
struct GuideExecutionSyncPlayerFlag : GuideExecution
{
    static void Describe(auto& type)
    {
        type.Field("Type", &GuideExecutionSyncPlayerFlag::Type);
        type.Field("Value", &GuideExecutionSyncPlayerFlag::Value);
    }
    Routine OnStart() const override
    {
        // A special step is sent together with the bits already set: with done at 1 and Value 3,
        // the bit is 4, 1 & 4 is 0, and 5 is sent. A plain step is sent only if it is higher than
        // the account's number.
        const std::int32_t done = Account().Tutorial_SpecialSteps();
        if (Type == StepKind::Step && Account().Tutorial_Steps() < Value)
            co_await ReportApart(ETutorialStepsType::Steps, Value);
        else if (Type == StepKind::Special_Step && (done & BitOf(Value)) == 0)
            co_await ReportApart(ETutorialStepsType::SpecialSteps, done | BitOf(Value));
        else
            co_await NextFrame();
    }
    StepKind Type = StepKind::Step;
    int Value = 0;
};
GUIDE_CLASS(GuideExecutionSyncPlayerFlag);

enum class CacheType
{
    String,
    Number,
    Integer,
    Boolean
};
EnumNames Names(CacheType) { return {"String", "Number", "Integer", "Boolean"}; }

// Stores a value under the type that the step names, or removes it. Text that can't be read as the
// chosen number type changes nothing and isn't reported.
struct GuideExecutionSetCache : GuideExecution
{
    static void Describe(auto& type)
    {
        using This = GuideExecutionSetCache;
        type.Field("Type", &This::Type);
        type.Field("Key", &This::Key);
        type.Field("Value", &This::Value);
        type.Field("Delete", &This::Delete);
    }
    Routine OnStart() const override
    {
        // Deleting is decided first and needs no value. For the other cases an empty key or value
        // ends the step. For an Integer the text is also tried as a real number, but the type
        // doesn't match there, so the chain goes on to ParseInt32. For a Boolean, "TRUE" counts as
        // true, and any text other than "true" in whatever case is stored as false.
        if (Delete)
            KSGameData.RemoveData(Key);
        else if (Key.empty() || Value.empty())
            co_return;
        else if (Type == CacheType::String)
            KSGameData.SetData(Key, Value);
        else if (Type == CacheType::Boolean)
            KSGameData.SetData(Key, Strings::ToLower(Value) == "true");
        else if (const auto real = Numbers::ParseReal(Value); real && Type == CacheType::Number)
            KSGameData.SetData(Key, *real);
        else if (const auto whole = Numbers::ParseInt32(Value); whole && Type == CacheType::Integer)
            KSGameData.SetData(Key, *whole);
    }
    // Integer applies when the step names no type.
    CacheType Type = CacheType::Integer;
    std::string Key, Value;
    bool Delete = false;
};
GUIDE_CLASS(GuideExecutionSetCache);

enum class BattleKey
{
    BattleWin,
    BattleLose
};
EnumNames Names(BattleKey) { return {"BattleWin", "BattleLose"}; }

// Open a flag that the player closes by winning or losing against an alien, or by completing a mission.
GUIDE_EXECUTION(GuideExecutionBattlePrefsKeySetting, ("Type", "KeyString", "CheckAlienID"),
                [](BattleKey type, std::string key, std::string alien) {
                    using KeyType = GuideHelper::KeyType;
                    // Whatever isn't BattleWin is treated as a loss, so a further BattleKey would
                    // need its own branch here.
                    KSGuideHelper.SetPrefsKey(type == BattleKey::BattleWin ? KeyType::BattleWin : KeyType::BattleLose,
                                              key, alien);
                });
GUIDE_EXECUTION(GuideExecutionMissionPrefsKeySetting, ("KeyString", "CheckMissionID"),
                [](std::string key, std::string mission) {
                    // Takes the same way as the battle flags, with the mission's ID in place of
                    // the alien's.
                    KSGuideHelper.SetPrefsKey(GuideHelper::KeyType::MissionComplete, key, mission);
                });

} // namespace

} // namespace Guides

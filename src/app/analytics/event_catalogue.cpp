/*
 * Builds an event's parameters from a table of names and passes them to the event log. Record
 * walks the names in order, fills in the account's figures itself and takes the others from the
 * caller's arguments, then hands the list to LogEvent. LogEvent checks consent, picks the live or
 * development destination and can echo the event to the debug log. Adding or moving a name in the
 * table requires the same change in the call that records the event.
 */
#include "app/analytics/event_catalogue.h"

#include "app/module_manager.h"
#include "base/strings.h"
#include "datacenters/data_center.h"
#include "engine/services/device.h"

#include <map>

namespace KSDeltaDNAHelper {

// Every event begins with "platform". "playerLevel" is the account's; "remaining" stands for its two currencies.
static const std::map<std::string_view, std::string_view> s_Catalogue{
    {"tutorial", "stepID"},
    {"upgrade", "entityType entityCatagory entityID entityName playerLevel remaining rarity"},
    {"collect", "entityType entityCatagory entityID entityName playerLevel remaining rarity collectSource"},
    {"evolve", "entityType entityID entityCatagory entityName playerLevel remaining rarity"},
    {"levelUp", "levelReached remaining"},
    {"consumablesFlow", "currencyType currencyFlow currencyQuantity currencySource playerLevel remaining"},
    {"changeAvatar", "playerLevel gender bodyType skinTone hair suit tie sunglasses vehicle remaining"},
    {"battleStart", "playerLevel battleType battleSource weaponUsed troopsSent weaponLevel battleID missionID "
                    "allyUsed_ allyLevel_ remaining"},
    {"pvpBattle", "playerLevel opponent famePoints"},
    {"acceptMission", "playerLevel missionID missionSource status"},
    {"completeMission", "playerLevel missionID missionSource status remaining"},
    {"battleEnd", "playerLevel battleType battleResult weaponUsed weaponEnergyUsed weaponLevel allyEnergyUsed "
                  "allyUsed_ allyLevel_ opponentLevel damageDone damageReceived battleDuration battleID missionID "
                  "opponentID fameChange energyBought arEnabled opponent_allyUsed_ opponent_allyLevel_ allyRarity_ "
                  "weaponRarity remaining"},
    {"alienLevelUp", "playerLevel alienLevel alienID remaining rarity"},
    {"friendInviteSent", "inviteSource playerLevel remaining"},
    {"screenChange", "playerLevel screenID remaining"},
    {"viewShopItem", "playerLevel itemID remaining"},
    {"lureActivated", "playerLevel lureID lureName rarity remaining"},
};

// For "levelUp" with the argument 5, the result is platform, levelReached=5, remainingHardCurrency
// and remainingSoftCurrency. The checks run before consent is considered, so a call that doesn't
// fit the table fails even while events are not allowed.
void Record(std::string_view event, const std::vector<Argument>& arguments)
{
    const CoreObjects::Account& account = DataCenter::Account();
    EventLog::Parameters parameters{{"platform", Device::OperatingSystem()}};
    // Counts the arguments used. Names filled from the account don't advance it, so callers must
    // leave those out.
    std::size_t next = 0;
    // An event that isn't in the table makes at() throw std::out_of_range.
    for (const std::string_view name : Strings::Split(s_Catalogue.at(event), ' ')) {
        if (name == "playerLevel") {
            parameters.emplace_back(name, account.Level());
        } else if (name == "remaining") {
            parameters.emplace_back("remainingHardCurrency", account.Diamond());
            parameters.emplace_back("remainingSoftCurrency", account.Gold());
        } else if (name.ends_with('_')) {
            int number = 0;
            // "allyUsed_" becomes allyUsed_1 to allyUsed_4 and uses up one argument. A single
            // value passed here makes std::get throw.
            for (const EventLog::Value& value : std::get<FourValues>(arguments.at(next++)))
                parameters.emplace_back(Format("{0}{1}", name, ++number), value);
        } else {
            // Too few arguments end in an exception from at(), and a group of four where one value
            // is due fails in std::get.
            parameters.emplace_back(name, std::get<EventLog::Value>(arguments.at(next++)));
        }
    }
    // Catches the opposite case, arguments left over after the last name.
    if (next != arguments.size())
        throw std::logic_error(Format("the event {0} has fewer parameters", event));
    LogEvent(event, parameters);
}

void LogEvent(std::string_view event, const EventLog::Parameters& parameters)
{
    // Events raised before consent are dropped here, not queued for later.
    if (!EventLog::IsAllowed())
        return;
    const WLSettings& settings = WLModuleManager::Settings();
    // Any environment other than LIVE goes to the development destination.
    const bool isLive = settings.AnalyticsEnvironment == WLSettings::AnalyticsEnvironmentType::LIVE;
    EventLog::Append("analytics", isLive ? settings.LiveAnalytics : settings.DevAnalytics, event, parameters);
    if (!settings.OutputDebugLog)
        return;
    std::string content;
    // A value can hold one of several types, so std::visit formats whichever it is, one parameter
    // to a line.
    for (const auto& parameter : parameters)
        std::visit([&](const auto& value) { content += Format("[{0}={1}]\n", parameter.first, value); },
                   parameter.second);
    Log::Warning(Format("LogEvent[{0}].....content...\n{1}", event, content));
}

} // namespace KSDeltaDNAHelper

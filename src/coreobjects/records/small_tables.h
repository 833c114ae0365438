// Small lookup tables shared by several features: strings, tips, word filter, resources, schedules, action points.
#pragma once

#include "coreobjects/record_class.h"

#include <string>

namespace CoreObjects {

enum class ETipType
{
    None = 0,
    General = 1,
    TwoVsTwo = 2
};
enum class EGuideScheduleState
{
    open = 0,
    close = 1
};
enum class EResourcesType
{
    Resource = 0,
    Stone = 1,
    Ticket = 2,
    ActionPoint = 3
};

// Max action points per player level.
class ActionPoint : public CoreObject
{
    RECORD(ActionPoint)
    FIELD(int, Level)
    FIELD(int, MaximumActionPoint)
};

// One tip of the loading panel.
class GameTip : public CoreObject
{
    RECORD(GameTip)
    FIELD(int, Arena)          // lowest arena at which it is shown
    FIELD(std::string, Prefab) // picture in the package "resource/loading"; empty: none
    FIELD(int, StringID, "String")
    FIELD(ETipType, Type) // the panel that shows it; None: every panel
};

class GmConfig : public CoreObject
{
    RECORD(GmConfig)
    FIELD(std::string, GmLocaleList)
    FIELD(std::string, GmTutorialChest)
};

// The period in which a scheduled guide runs. Dates are UTC strings; an empty one sets no limit.
class GuideSchedule : public CoreObject
{
    RECORD(GuideSchedule)
    FIELD(std::string, EndDate)
    FIELD(std::string, StartDate)
    FIELD(EGuideScheduleState, State) // close: the guide never runs
};

// One word that is filtered from chat and names.
class RegexFilter : public CoreObject
{
    RECORD(RegexFilter)
    FIELD(std::string, Keyword)
};

// One kind of resource that rewards and mails hand out.
class Resources : public CoreObject
{
    RECORD(Resources)
    FIELD(std::string, Icon) // in the game's sprite set
    FIELD(EResourcesType, Type)
};

// One localized string; its serial is the text id. An empty one falls back to en_us.
class String : public CoreObject
{
    RECORD(String)
    FIELD(std::string, ar_ae)
    FIELD(std::string, de_dd) // German
    FIELD(std::string, en_ca)
    FIELD(std::string, en_sc)
    FIELD(std::string, en_us) // English
    FIELD(std::string, es_bs) // Spanish
    FIELD(std::string, fr_mf) // French
    FIELD(std::string, id_id)
    FIELD(std::string, it_it)
    FIELD(std::string, ja_jp) // Japanese
    FIELD(std::string, ko_kr) // Korean
    FIELD(std::string, pt_pt) // Portuguese
    FIELD(std::string, ru_ru) // Russian
    FIELD(std::string, th_th)
    FIELD(std::string, zh_cn) // Chinese, simplified
    FIELD(std::string, zh_tw) // Chinese, traditional
};

} // namespace CoreObjects

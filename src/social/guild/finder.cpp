#include "social/guild/finder.h"

#include "app/tools/number_text.h"
#include "base/strings.h"
#include "coreobjects/global_string.h"
#include "datacenters/data_center.h"
#include "datacenters/game_config.h"
#include "datacenters/guilds/guild_settings.h"
#include "datacenters/word_filters.h"
#include "kit/localization.h"
#include "lobby/lobby.h"
#include "social/guild/guild.h"
#include "social/guild/guild_requests.h"
#include "social/guild/strings.h"
#include "ui/windows/message_box.h"

using namespace KSGlobalString;

REGISTER_COMPONENT(UIGuildView, "GuildView");
REGISTER_COMPONENT(UIGuildSearch, "GuildSearch");
REGISTER_COMPONENT(UIGuildCreate, "GuildCreate");

static void ShowHint(std::string_view text) { UIMessage::Instance->PopHint(text, 2); }

// Results

void UIGuildView::Assign(const CoreObjects::GuildView& guild)
{
    m_ID = guild.GuildID();
    m_Mark->Assign(guild.IconBackground(), guild.Icon());
    SetText(m_Name, guild.Name());
    SetText(m_Trophies, KSGameTools::NumberText(guild.Trophy()));
    SetText(m_Person, Format("{0}/{1}", guild.MemCount(), guild.MemLimit()));
}

void UIGuildView::OnGUIClick() { Guilds::ShowGuildActivityWindow(m_ID); }

// Search

void UIGuildSearch::OnEnable()
{
    SetActive(m_Tip, !UIGuild::HasGuild());
    m_InputField->text("");
    StartTask(CoRecommend());
}

// The panel is enabled before the page is entered, and again when the player has left a guild.
Routine UIGuildSearch::CoRecommend()
{
    while (!UIGuild::IsShow() || UILobby::Instance->IsWorking())
        co_await NextFrame();
    if (!UIGuild::HasGuild())
        OnGUISearch();
}

void UIGuildSearch::OnGUISearch()
{
    std::string name(Strings::Trim(m_InputField->text()));
    if (UILobby::Instance->IsWorking() && name == m_Name)
        return; // It is on its way.
    m_Name = std::move(name);
    KESTOVA::Coroutines::CoroutineManager::Start(m_Search, CoSearch());
}

// Whoever searches again before the answer has come waits for it, and then gets what he asked for last.
Routine UIGuildSearch::CoSearch()
{
    co_await Until([] { return !UILobby::Instance->IsWorking(); });
    const auto refresh = [search = Ref(this)](const auto& guilds) {
        if (search)
            search->RefreshList(guilds);
    };
    if (!m_Name.empty())
        Guilds::SearchGuild(m_Name, refresh);
    else if (UIGuild::HasGuild())
        ShowHint(WLLocalization::Get(GUILD_OP_GUILD_NAME_IS_EMPTY));
    else
        Guilds::QueryRecommendGuilds(refresh);
}

void UIGuildSearch::RefreshList(const std::vector<WLClient::KSGuildView>& guilds)
{
    std::vector<WLClient::KSGuildView> others = guilds;
    std::erase_if(others, [](const auto& guild) { return guild->GuildID() == UIGuild::GuildID().ID; });
    if (others.size() > GROUP_MAX)
        others.erase(others.begin() + GROUP_MAX, others.end());
    m_List->Fill<UIGuildView>(std::move(others), [](UIGuildView& row, const auto& guild) { row.Assign(*guild); });
    m_List->ScrollTo(0);
}

// Founding

void UIGuildCreate::OnEnable()
{
    m_InputName->characterLimit(GuildSettings::MaxNameLength);
    m_Cost->Show({Currency::Gold, KSGameConfigDataCenter::GConfig().GuildCreateCost()});
}

void UIGuildCreate::OnGUICreate()
{
    const std::string name(Strings::Trim(m_InputName->text()));
    const GuildProfile profile = m_Profile->Edited();
    const int cost = KSGameConfigDataCenter::GConfig().GuildCreateCost();
    if (UIGuild::HasGuild())
        ShowHint(WLLocalization::Get(GUILD_OP_ALREADY_JOINOTHER));
    else if (DataCenter::Account().Gold() < cost)
        ShowHint(Format(WLLocalization::Get(GUILD_OP_STAR_SAND_NOT_ENOUGH), KSGameTools::NumberText(cost)));
    else if (name.empty())
        ShowHint(WLLocalization::Get(GUILD_OP_GUILD_NAME_IS_EMPTY));
    else if (!GuildSettings::IsName(name))
        ShowHint(Format(WLLocalization::Get(GuildStrings::NameLength), GuildSettings::MinNameLength,
                        GuildSettings::MaxNameLength));
    else if (KSFilterWordDataCenter::IsMatch(name) || KSFilterWordDataCenter::IsMatch(profile.Description))
        ShowHint(WLLocalization::Get(REGEX_FILTER_DISABLE));
    else
        Guilds::CreateGuild(name, profile.Icon, profile.IconBackground, profile.Description, profile.AllowWay,
                            profile.TrophyMin, profile.LocationID);
}

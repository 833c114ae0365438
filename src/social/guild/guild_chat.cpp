#include "social/guild/guild_chat.h"

#include "app/tools/number_text.h"
#include "base/dates.h"
#include "base/strings.h"
#include "coreobjects/global_string.h"
#include "datacenters/data_center.h"
#include "datacenters/guilds/guild_settings.h"
#include "engine/core/clock.h"
#include "engine/services/stored_settings.h"
#include "kit/audio/audio_trigger.h"
#include "kit/localization.h"
#include "kit/saved_keys.h"
#include "lobby/lobby_work.h"
#include "net/client/connection.h"
#include "net/client/social/guild_chat.h"
#include "social/guild/donations.h"
#include "social/guild/friendly_matches.h"
#include "social/guild/guild.h"
#include "social/guild/guild_requests.h"
#include "social/guild/strings.h"
#include "ui/windows/message_box.h"

#include <algorithm>

using namespace KSGuildChatCenter;
using KESTOVA::Coroutines::CoroutineManager;
using KSGlobalDefine::SAVEKEY_GUILD_LATEST_CHAT;
using WLClient::EGuildChatOperation;

REGISTER_COMPONENT(UIGuildChat, "GuildChat");

// The server sends rising dates. The marker stands before the entry whose date it has.
static auto OrderOf(const CGuildChatBase& entry)
{
    return std::tuple(entry.Date, entry.Type() != EGuildChatType::LatestNews, entry.Type());
}

static bool IsOwnLine(const CGuildChatBase& entry)
{
    const auto* const line = entry.As<CGuildChatMsg>();
    return line && line->AccID == DataCenter::Account().SerialNumber();
}

static bool IsComplete(const CGuildChatBase& entry)
{
    const auto* const request = entry.As<CGuildChatDonate>();
    return request && request->Number >= request->NumberMax;
}

// Whether it calls a player who may look elsewhere. Who is in a talk needs no sound for each line.
static bool IsFirstOfATalk(const CGuildChatBase& entry, std::int64_t lastDate)
{
    constexpr std::int64_t PauseSeconds = 20;
    return entry.Type() == EGuildChatType::Message && !IsOwnLine(entry) && entry.Date > lastDate + PauseSeconds;
}

void UIGuildChat::OnCreate()
{
    m_InputField->characterLimit(GuildSettings::MaxLineLength);
    m_InputField->onSubmit.Add(*this, [this](const std::string&) { OnGUISaySubmit(); });
}

// The view is also active on a page that isn't shown

void UIGuildChat::OnEnable()
{
    if (UIGuild::IsShow())
        Enter();
}

void UIGuildChat::OnPageEnter()
{
    if (Running())
        Enter();
}

void UIGuildChat::OnPageLeave() { Leave(); }

void UIGuildChat::Enter()
{
    if (std::exchange(m_IsShown, true))
        return;
    m_AddLatestNews = true;
    m_LastNewsDate = Dates::ParseUtc(StoredSettings::Text(SAVEKEY_GUILD_LATEST_CHAT)).value_or(0);
    CoroutineManager::Start(m_Query, CoQuery());
}

void UIGuildChat::Leave()
{
    if (!std::exchange(m_IsShown, false))
        return;
    m_Query.Reset();
    if (m_ChatBaseCache.empty())
        return;
    StoredSettings::SetText(SAVEKEY_GUILD_LATEST_CHAT, Dates::ToText(m_ChatBaseCache.back()->Value.Date));
    StoredSettings::Save();
}

Routine UIGuildChat::CoQuery()
{
    for (co_await RealSeconds(0.25);; co_await RealSeconds(3)) {
        if (!UIGuild::HasGuild() || WLClient::CurrentServer() != WLClient::ConnectionStatus::LOBBY)
            continue;
        const auto chat = co_await RequestAnswer(WLClient::GuildChat, EGuildChatOperation::Query, "");
        if (!chat.isError())
            RefreshList(chat.data().msgs, false);
    }
}

// Saying something

void UIGuildChat::OnGUISaySubmit()
{
    const std::string text(Strings::Trim(m_InputField->text()));
    if (text.empty())
        return;
    m_InputField->text("");
    m_Unsaid.push_back(text);
    if (!m_Say)
        CoroutineManager::Start(m_Say, CoSay());
}

// What the server refuses goes back into the field, before what the player has typed since.
Routine UIGuildChat::CoSay()
{
    for (; !m_Unsaid.empty(); m_Unsaid.erase(m_Unsaid.begin())) {
        const std::string message = ToJsonString(DataCenter::Account(), m_Unsaid.front());
        auto said = co_await RequestAnswerOnce(WLClient::GuildChat, EGuildChatOperation::Say, message);
        while (said.error() == WLClient::ErrorCode::ERROR_WAIT_FOR_MORE) { // Two lines within a second.
            co_await RealSeconds(1);
            said = co_await RequestAnswerOnce(WLClient::GuildChat, EGuildChatOperation::Say, message);
        }
        if (said.isError()) {
            m_Unsaid.push_back(m_InputField->text());
            m_InputField->text(std::string(Strings::Trim(Strings::Join(std::exchange(m_Unsaid, {}), " "))));
            co_await Guilds::EndIfRefused(said);
        }
        m_AddLatestNews = false;
        RefreshList(said.data().msgs, true);
    }
}

// The list

void UIGuildChat::RefreshList(const std::vector<std::string>& msgs, bool isForcedToEnd)
{
    if (!m_IsShown || !UIGuild::HasGuild())
        return;
    std::vector<CGuildChatBase> entries = ToStructure(msgs);
    std::ranges::stable_sort(entries, {}, OrderOf);
    AddMarker(entries);

    const std::int64_t lastDate = m_ChatBaseCache.empty() ? 0 : m_ChatBaseCache.back()->Value.Date;
    const bool follows = IsBottomVisible();
    UpdateList(entries);
    ShowHeader();
    if (m_ChatBaseCache.empty())
        return;
    if (lastDate != 0 && IsFirstOfATalk(m_ChatBaseCache.back()->Value, lastDate))
        Object().Get<AudioTrigger>()->Play();
    if (lastDate == 0)
        m_Controller->ScrollTo(m_Controller->Count() - 1, 1);
    else if (isForcedToEnd || (follows && m_ChatBaseCache.back()->Value.Date > lastDate))
        GotoEnd();
}

void UIGuildChat::AddMarker(std::vector<CGuildChatBase>& entries)
{
    if (!m_AddLatestNews || m_LastNewsDate == 0)
        return;
    const auto firstNew = std::ranges::find_if(entries, [this](const CGuildChatBase& entry) {
        return entry.Date > m_LastNewsDate && !IsComplete(entry); // Which isn't shown.
    });
    if (firstNew != entries.begin() && firstNew != entries.end())
        entries.insert(firstNew, {firstNew->Date, LatestNews{}});
}

// Both lists are in the same order. A request for cards that is already complete when it comes isn't shown.
void UIGuildChat::UpdateList(const std::vector<CGuildChatBase>& entries)
{
    const bool isFirstFill = m_ChatBaseCache.empty();
    std::size_t at = 0;
    for (const CGuildChatBase& entry : entries) {
        while (at < m_ChatBaseCache.size() && OrderOf(m_ChatBaseCache[at]->Value) < OrderOf(entry))
            RemoveAt(at);
        const auto* const request = entry.As<CGuildChatDonate>();
        const bool isComplete = IsComplete(entry);
        if (at < m_ChatBaseCache.size() && OrderOf(m_ChatBaseCache[at]->Value) == OrderOf(entry)) {
            ChatModel& model = *m_ChatBaseCache[at];
            model.Value = entry;
            if (isComplete && !std::exchange(model.IsExpired, true))
                CoroutineManager::Start(*this, CoExpire(m_ChatBaseCache[at]));
        } else if (!isComplete) {
            m_ChatBaseCache.insert(
                m_ChatBaseCache.begin() + static_cast<std::ptrdiff_t>(at),
                std::make_shared<ChatModel>(
                    ChatModel{.Value = entry, .IsNew = !isFirstFill, .LastNumber = request ? request->Number : 0}));
            if (!isFirstFill)
                m_Controller->Insert(static_cast<int>(at));
        } else {
            continue;
        }
        ++at;
    }
    while (at < m_ChatBaseCache.size())
        RemoveAt(at);

    const auto bind = [this](SceneObject& cell, int index) {
        cell.Get<UIGuildChatBase>()->Assign(m_ChatBaseCache[index]);
    };
    if (isFirstFill) {
        m_Controller->Fill(static_cast<int>(m_ChatBaseCache.size()), bind, [this](int index) {
            constexpr int OwnLine = 8;
            const CGuildChatBase& entry = m_ChatBaseCache[index]->Value;
            return IsOwnLine(entry) ? OwnLine : static_cast<int>(entry.Type());
        });
        return;
    }
    for (int i = 0; i < m_Controller->Count(); ++i)
        if (SceneObject* const cell = m_Controller->CellOf(i))
            bind(*cell, i);
}

void UIGuildChat::RemoveAt(std::size_t index)
{
    m_ChatBaseCache.erase(m_ChatBaseCache.begin() + static_cast<std::ptrdiff_t>(index));
    m_Controller->Remove(static_cast<int>(index));
}

void UIGuildChat::ClearAll()
{
    m_ChatBaseCache.clear();
    m_Controller->Clear();
    m_LastNewsDate = 0;
    StoredSettings::Delete(SAVEKEY_GUILD_LATEST_CHAT);
}

int UIGuildChat::IndexOf(const Model& model) const
{
    const auto found = std::ranges::find(m_ChatBaseCache, model);
    return found == m_ChatBaseCache.end() ? -1 : static_cast<int>(found - m_ChatBaseCache.begin());
}

// A complete request counts up and shrinks away.
Routine UIGuildChat::CoExpire(Model request)
{
    co_await RealSeconds(0.3);
    SceneObject* const shown = m_Controller->CellOf(IndexOf(request));
    const float height = shown ? RectTransform::Of(*shown)->Size().y : 0;
    const auto shrink = [this, request, height](float size) {
        const int index = IndexOf(request);
        if (SceneObject* const cell = m_Controller->CellOf(index)) {
            cell->Scale(Vec3(size));
            m_Controller->Resize(index, height * size);
        }
    };
    Tweening shrinking = Tween(*this).Value(1.0f, 0.0f, 0.2f, shrink, Ease::InCirc).Unscaled();
    co_await shrinking;
    if (const int index = IndexOf(request); index >= 0)
        RemoveAt(static_cast<std::size_t>(index));
}

// Scrolling

bool UIGuildChat::IsBottomVisible() const
{
    return m_ChatBaseCache.empty() || m_Controller->CellOf(m_Controller->Count() - 1);
}

// While the list shrinks, as for the chest or a keyboard.
void UIGuildChat::KeepEndInView()
{
    const float height = RectTransform::Of(m_Controller->Object())->Size().y;
    if (std::exchange(m_ViewHeight, height) != height && m_WasAtEnd && !m_ChatBaseCache.empty())
        m_Controller->ScrollTo(m_Controller->Count() - 1, 1);
    m_WasAtEnd = IsBottomVisible();
}

void UIGuildChat::ScrollTo(int index, float place, float seconds)
{
    ScrollView* const view = m_Controller->Object().Get<ScrollView>();
    view->Stop();
    m_Scrolling.Stop();
    m_Scrolling = Tween(*this)
                      .Value(view->Position().y, m_Controller->PositionOf(index, place), seconds,
                             [view](float position) {
                                 view->Position({0, position});
                             })
                      .Unscaled()
                      .OnEnd([this, index, place] { m_Controller->ScrollTo(index, place); });
}

void UIGuildChat::GotoEnd()
{
    if (!m_ChatBaseCache.empty())
        ScrollTo(m_Controller->Count() - 1, 1, 0.25f);
}

bool UIGuildChat::IsOpenRequest(std::size_t index) const
{
    return m_ChatBaseCache[index]->Value.Type() == EGuildChatType::Donate && !m_ChatBaseCache[index]->IsExpired;
}

void UIGuildChat::GotoRequestAbove()
{
    int index = 0;
    while (index < m_Controller->Count() && !m_Controller->CellOf(index))
        ++index;
    while (--index >= 0) {
        if (IsOpenRequest(static_cast<std::size_t>(index)))
            return ScrollTo(index, 0, 0.4f);
    }
}

void UIGuildChat::GotoRequestBelow()
{
    int index = m_Controller->Count() - 1;
    while (index >= 0 && !m_Controller->CellOf(index))
        --index;
    while (++index < m_Controller->Count()) {
        if (IsOpenRequest(static_cast<std::size_t>(index)))
            return ScrollTo(index, 1, 0.4f);
    }
}

void UIGuildChat::ShowTips()
{
    int above = 0, below = 0;
    bool isPastView = false;
    for (int i = 0; i < m_Controller->Count(); ++i) {
        if (m_Controller->CellOf(i))
            isPastView = true;
        else if (IsOpenRequest(static_cast<std::size_t>(i)))
            ++(isPastView ? below : above);
    }
    const auto showTip = [](const Ref<Label>& count, int requests) {
        SetText(count, requests);
        SetActive(Ref(count->Object().Parent()), requests > 0);
    };
    showTip(m_TipAbove, above);
    showTip(m_TipBelow, below);
    SetActive(m_ToEnd, below == 0 && !IsBottomVisible());
}

// The rest of the page

void UIGuildChat::OnLateUpdate()
{
    if (!m_IsShown)
        return;
    if (m_Records.Changed())
        ShowHeader();
    SetActive(m_DonateRequestTimer, DataCenter::Account().GuildDonateRequestRefresh() > Time::UtcSeconds());
    KeepEndInView();
    ShowTips();
}

void UIGuildChat::ShowHeader()
{
    if (const CoreObjects::Guild* const guild = UIGuild::Guild()) {
        m_Mark->Assign(guild->IconBackground(), guild->Icon());
        SetText(m_NameText, guild->Name());
        SetText(m_TrophiesText, KSGameTools::NumberText(guild->Trophy()));
        SetText(m_OnLineText, Format(WLLocalization::Get(GuildStrings::Online), WLClient::GuildOnline()));
    }
    m_DonateRequestTimer->RunUntil(DataCenter::Account().GuildDonateRequestRefresh());
}

void UIGuildChat::PopCoins(int count, int bonus)
{
    for (int i = 0; i < count; ++i)
        StartTask(CoPopCoin(Format("+{0}", bonus), 0.7f * static_cast<float>(i + 1)));
}

Routine UIGuildChat::CoPopCoin(std::string text, float delay)
{
    co_await Seconds(delay);
    const auto isFree = [](const Ref<SceneObject>& coin) { return !coin->Active(); };
    const auto coin = std::ranges::find_if(m_5CoinObjects, isFree);
    if (coin == m_5CoinObjects.end())
        co_return;
    (*coin)->GetInChildren<Label>(true).front()->Text(text);
    (*coin)->Active(true); // It plays its clip and hides itself.
}

void UIGuildChat::OnGUIDonateRequest()
{
    if (DataCenter::Account().GuildDonateRequestRefresh() > Time::UtcSeconds())
        return UIMessage::Instance->PopHint(WLLocalization::Get(KSGlobalString::GUILD_REQUEST_WAITING), 2);
    m_AddLatestNews = false;
    Guilds::ShowCardBackpack();
}

void UIGuildChat::OnGUIGuildActivityWindow() { Guilds::ShowGuildActivityWindow(UIGuild::GuildID().ID); }
void UIGuildChat::OnGUIShowFriendly() { Guilds::ShowGuildFriendlyWindow(); }

#include "social/guild/chat_cells.h"

#include "app/tools/card_labels.h"
#include "app/tools/duration_text.h"
#include "app/tools/number_text.h"
#include "base/dates.h"
#include "base/numbers.h"
#include "coreobjects/global_string.h"
#include "datacenters/arenas.h"
#include "datacenters/data_center.h"
#include "datacenters/game_config.h"
#include "datacenters/guilds/guild_donations.h"
#include "datacenters/guilds/guild_texts.h"
#include "datacenters/word_filters.h"
#include "engine/core/clock.h"
#include "kit/localization.h"
#include "lobby/lobby_links.h"
#include "lobby/settings/settings_window.h"
#include "net/protocol/match_rules.h"
#include "progression/replays/record_player.h"
#include "social/guild/donations.h"
#include "social/guild/friendly_matches.h"
#include "social/guild/guild.h"
#include "social/guild/guild_requests.h"
#include "social/guild/strings.h"
#include "ui/windows/message_box.h"

#include <cmath>

using namespace KSGuildChatCenter;
using namespace KSGlobalString;

REGISTER_COMPONENT(UIGuildChatTalk, "GuildChatTalk");
REGISTER_COMPONENT(UIGuildChatSystem, "GuildChatSystem");
REGISTER_COMPONENT(UIGuildChatNews, "GuildChatNews");
REGISTER_COMPONENT(UIGuildChatJoin, "GuildChatJoin");
REGISTER_COMPONENT(UIGuildChatDonate, "GuildChatDonate");
REGISTER_COMPONENT(UIGuildChatMatch, "GuildChatMatch");
REGISTER_COMPONENT(UIGuildChatShare, "GuildChatShare");

namespace {

bool IsPlayer(std::int64_t accID) { return accID == DataCenter::Account().SerialNumber(); }

} // namespace

// What all of them have

void UIGuildChatBase::Assign(const std::shared_ptr<ChatModel>& model)
{
    const bool isOther = std::exchange(m_Model, model) != model;
    m_AccID = 0;
    SetText(m_Ago, Ago2String(Time::UtcSeconds() - model->Value.Date));
    Refresh();
    if (isOther)
        PlayEntrance();
}

void UIGuildChatBase::ShowSender(std::int64_t accID, std::string_view name)
{
    m_AccID = accID;
    SetText(m_Name, IsPlayer(accID) ? WLLocalization::Get(GUILD_DONATE_YOU) : std::string(name));
}

// What the player finds there grows into view; what comes while he watches slides in from its side.
void UIGuildChatBase::PlayEntrance()
{
    m_Entrance.Stop();
    if (m_Home) // It may still have been sliding in.
        m_Body->AnchoredPosition(*std::exchange(m_Home, std::nullopt));
    Object().Scale(Vec3(1)); // It may have shown a request that shrank away.
    RectTransform::Of(Object())->RebuildNow();
    const Vec2 home = m_Body->AnchoredPosition();
    m_Body->Object().Scale(Vec3(1));
    if (std::exchange(m_Model->HasEntered, true))
        return;
    if (!m_Model->IsNew || m_Alignment == UIGuildChatItemAlignment::Center) {
        m_Body->Object().Scale(Vec3(0.25f));
        m_Entrance = Tween(m_Body).Scale(1, 0.25f, Ease::OutBack).Unscaled();
        return;
    }
    const float from = 0.4f * m_Body->Size().x * (m_Alignment == UIGuildChatItemAlignment::Left ? -1.0f : 1.0f);
    m_Home = home;
    const auto place = [this, home](float offset) { m_Body->AnchoredPosition({home.x + offset, home.y}); };
    place(from);
    m_Entrance = Tween(*this).Value(from, 0.0f, 1, place, Ease::OutElastic).Unscaled();
}

std::string UIGuildChatBase::Ago2String(std::int64_t seconds)
{
    if (seconds < 60)
        return WLLocalization::Get(GUILD_TIME_FORMAT);
    return KSGameTools::TimeSpan2String(seconds, seconds < 3600);
}

void UIGuildChatBase::OnGUIShowUserInfo()
{
    if (m_AccID != 0)
        LobbyLinks::ShowUserInfoWindow(m_AccID);
}

// Lines

void UIGuildChatTalk::Refresh()
{
    const auto& said = Entry<CGuildChatMsg>();
    ShowSender(said.AccID, said.Name);
    SetText(m_Identity, KSGameTools::GuildIdentity2String(said.Identity));
    SetText(m_Text, UISettingWindow::FilterClanChat() ? KSFilterWordDataCenter::Replace(said.Msg, "*") : said.Msg);
}

void UIGuildChatSystem::Refresh()
{
    const auto& line = Entry<CGuildSystem>();
    std::vector<std::string> args = line.Args;
    if (line.StringID == GuildTexts::NewRank && args.size() > 2) {
        const auto rank = Numbers::ParseInt64(args[2]).value_or(0);
        args[2] = KSGameTools::GuildIdentity2String(static_cast<CoreObjects::EGuildIdentity>(rank));
    }
    SetText(m_Text, WLLocalization::WithNames(line.StringID, std::move(args)));
    const std::size_t kind = line.SubType == EGuildSystemType::Type1 ? 0 : 1;
    m_Text->Tint(m_TextColor.at(kind));
    m_BK->Tint(m_ImgColor.at(kind));
}

// A player who asks to join

void UIGuildChatJoin::Refresh()
{
    const auto& request = Entry<CGuildRequest>();
    ShowSender(request.AccID, request.Name);
    for (const Ref<UIChroma>& button : m_Buttons)
        button->chroma(UIGuild::CanAllowJoin());
}

void UIGuildChatJoin::Answer(bool isAccept)
{
    if (UIGuild::CanAllowJoin())
        Guilds::AllowJoinGuild(m_AccID, isAccept);
    else
        UIMessage::Instance->PopHint(WLLocalization::Get(GUILD_OP_DONT_HAVE_THE_ACCESS), 2);
}

// A request for cards

void UIGuildChatDonate::OnCreate()
{
    m_Cooldown->OnEnd.Add(*this, [this] { Refresh(); }); // The player can give again.
}

void UIGuildChatDonate::Refresh()
{
    const auto& request = Entry<CGuildChatDonate>();
    const CoreObjects::Account& account = DataCenter::Account();
    const std::int64_t now = Time::UtcSeconds();
    ShowSender(request.AccID, request.Name);
    SetText(m_What,
            WLLocalization::Get(IsPlayer(request.AccID) ? GuildStrings::AskedForCards : GuildStrings::AsksForCards));
    const HeldCard card(account, request.CardID);
    SetActive(m_Card, static_cast<bool>(card));
    if (card)
        m_Card->Assign(card);

    const auto given = request.Record.find(account.SerialNumber());
    SetText(m_DonateNumber, given == request.Record.end() ? "" : KSGameTools::AmountText(given->second));
    m_Chroma->chroma(GuildDonations::CheckDonate(account, request, m_Model->DonateClickCount + 1, now) ==
                     GuildDonations::Obstacle::None);
    ShowNumber();

    const bool isSpent =
        GuildDonations::ScoreNow(account, now) >= KSArenaConfigDataCenter::GetDonateMax(account.Trophy());
    SetActive(m_Cooldown, isSpent && account.GuildDonateRefresh() > now);
    m_Cooldown->RunUntil(account.GuildDonateRefresh());
}

void UIGuildChatDonate::ShowNumber()
{
    const auto& request = Entry<CGuildChatDonate>();
    const auto show = [this, max = request.NumberMax](float number) {
        m_Model->LastNumber = static_cast<int>(std::lround(number));
        SetText(m_RatioValue, Format("{0}/{1}", m_Model->LastNumber, max));
        m_ImgRatio->AnchorMax({max > 0 ? std::min(number / static_cast<float>(max), 1.0f) : 1.0f, 1});
    };
    m_Counting.Stop();
    const auto from = static_cast<float>(m_Model->LastNumber), to = static_cast<float>(request.Number);
    show(from);
    if (from != to)
        m_Counting = Tween(*this).Value(from, to, 0.2f, show);
}

void UIGuildChatDonate::OnGUIDonate()
{
    Guilds::GiveCard(m_Model);
    Refresh();
}

void UIGuildChatDonate::OnGUIShowDonateRefresh()
{
    const CoreObjects::Account& account = DataCenter::Account();
    const std::int64_t now = Time::UtcSeconds(), left = account.GuildDonateRefresh() - now;
    std::string text = Format(WLLocalization::Get(GUILD_DONATE_ALREADY_TOTAL), GuildDonations::ScoreNow(account, now),
                              KSArenaConfigDataCenter::GetDonateMax(account.Trophy()));
    if (left > 0)
        text += "\n" + Format(WLLocalization::Get(GUILD_DONATE_REFRESH_TIME), KSGameTools::TimeSpan2String(left));
    UIMessage::Instance->PopHint(text, 2, UIMessage::News);
}

// An invitation to a match

void UIGuildChatMatch::Refresh()
{
    const auto& invitation = Entry<CGuildMatchInvite>();
    const auto host = invitation.MemberInfo.find(invitation.RoomID);
    const CGuildMatchInviteInfo info = host == invitation.MemberInfo.end() ? CGuildMatchInviteInfo{} : host->second;
    const bool isOwn = IsPlayer(invitation.RoomID);
    ShowSender(invitation.RoomID, info.Name);
    const bool isFriendly = invitation.GameType == CoreObjects::EGameType::NonMatchGame;
    SetText(m_GameType, WLLocalization::Get(isFriendly ? GUILD_MATCH_STRING_1 : GUILD_MATCH_STRING_2));
    SetText(m_ButtonLabel, WLLocalization::Get(isOwn ? GUILD_MATCH_STRING_4 : GUILD_MATCH_STRING_3));

    SetActive(m_CardDeckRoot, !info.Cards.empty());
    SetSprite(m_Race, SpriteAt(m_RaceSprites, info.Race));
    for (std::size_t i = 0; i < m_Cards.size(); ++i) {
        SetActive(m_Cards[i], i < info.Cards.size());
        if (i < info.Cards.size())
            m_Cards[i]->Assign(std::int64_t{info.Cards[i]}, 0);
    }
}

void UIGuildChatMatch::OnGUIJoin()
{
    const std::int32_t room = Entry<CGuildMatchInvite>().RoomID;
    if (IsPlayer(room))
        Guilds::GuildMatchInviteCancel();
    else
        Guilds::GuildMatchInviteJoin(room);
}

// A member's match

void UIGuildChatShare::Player::Assign(const CGuildLiveAndShareInfo* player) const
{
    SetActive(Row, player != nullptr);
    if (!player)
        return;
    ShowGuildMark(Mark, player->GuildIconBG, player->GuildIcon);
    SetText(Guild, player->GuildName.empty() ? WLLocalization::Get(PLAYER_NO_GUILD) : player->GuildName);
    SetText(Name, player->PlayerName);
}

const CGuildLive& UIGuildChatShare::Match() const
{
    const auto* const share = m_Model->Value.As<CGuildShare>();
    return share ? *share : Entry<CGuildLive>();
}

void UIGuildChatShare::Refresh()
{
    const CGuildLive& match = Match();
    const auto* const share = m_Model->Value.As<CGuildShare>();
    if (!share)
        SetText(m_Title, WLLocalization::Get(GUILD_BATTLE_ING));
    else if (share->SubType == EGuildShareType::Review)
        SetText(m_Title, WLLocalization::WithNames(GUILD_BATTLE_SHARE, {share->Name}));
    else
        SetText(m_Title, WLLocalization::Get(GUILD_BATTLE_RESULT));

    SetActive(m_MemberInfo, share != nullptr);
    SetText(m_ReplayCaption, WLLocalization::Get(share ? GuildStrings::Replay : GuildStrings::Watch));
    const bool isKept = Time::UtcSeconds() - match.SubDate <= KSGameConfigDataCenter::GConfig().GameRecordKeepTime();
    SetInteractable(m_ReplayBtn, !share || isKept);
    const bool isOfFour = MatchRules::Of(static_cast<WLClient::MatchType>(match.GameType)).PlayerCount == 4;
    SetSprite(m_GameType, SpriteAt(m_2V2Sprites, isOfFour));

    const auto showSide = [&match](const std::vector<Player>& slots, std::size_t side) {
        for (std::size_t i = 0; i < slots.size(); ++i) {
            const bool isTaken = side < match.MemberInfo.size() && i < match.MemberInfo[side].size();
            slots[i].Assign(isTaken ? &match.MemberInfo[side][i] : nullptr);
        }
    };
    showSide(m_Left, 0);
    showSide(m_Right, 1);
}

void UIGuildChatShare::OnGUIReplay()
{
    if (m_Model->Value.As<CGuildShare>())
        Guilds::GuildReplay(Match().MatchID);
    else
        Guilds::GuildWatch(Match().MatchID);
}

void UIGuildChatShare::OnGUIRecordInfo() { Guilds::ShowGuildGameRecordWindow(Match().MatchID); }

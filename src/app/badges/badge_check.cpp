/*
 * Keeps the lobby's badges up to date while the component is enabled. CoRun waits for the
 * account's cards, starts the news check and then calls InternalRepeat every 3 seconds, which
 * takes the dirty flags and recounts what they name. Counts from the player's records are computed
 * on the spot, while mail and news run as tasks of their own because they have to wait. Results
 * reach the badges through WLNotification, either stored by Save or sent straight to its
 * listeners.
 */
#include "app/badges/badge_check.h"

#include "app/badges/badge_counts.h"
#include "app/badges/special_offers.h"
#include "app/web/web_view.h"
#include "base/log.h"
#include "coreobjects/records/cards.h"
#include "coreobjects/records/player/player_entities.h"
#include "datacenters/campaign.h"
#include "datacenters/cards/held_card.h"
#include "datacenters/game_config.h"
#include "datacenters/published_news.h"
#include "engine/core/clock.h"
#include "engine/services/http.h"
#include "engine/services/stored_settings.h"
#include "kit/localization.h"
#include "kit/saved_keys.h"
#include "net/client/social/mail.h"

#include <algorithm>

REGISTER_COMPONENT(BadgeCheck, "BadgeCheck");

namespace {

using CoreObjects::EAchievementType;

// The type is a template parameter so that each instance has the plain signature that
// RecordCounters needs. An achievement whose record can't be resolved isn't counted.
template <EAchievementType Type> int CountUnclaimed(const CoreObjects::Account& account)
{
    int count = 0;
    for (const auto* const own : ResolveAll<CoreObjects::AchievementEntity>(account.Achievements())) {
        const auto* const achievement = CoreObjects::Achievement::Resolve(own->Template());
        count += achievement && achievement->Type() == Type && own->HasReward();
    }
    return count;
}

// Each card is compared with all of the account's gold, not with what the others would leave: with
// 100 gold, two cards that cost 80 each count as 2. Evolution() is reached only after CanEvolute()
// has held.
int CountUpgradableCards(const CoreObjects::Account& account)
{
    int count = 0;
    for (const auto* const own : ResolveAll<CoreObjects::CardEntity>(account.CardBackpack())) {
        const HeldCard card(account, own->Template());
        count += card && card.CanEvolute() && account.Gold() >= card.Evolution()->Gold();
    }
    return count;
}

// Gives 0 or 1, not the number of stages left: 4 passes of 10 stages give 1, 10 of 10 give 0.
int CountNextStage(const CoreObjects::Account& account)
{
    return KSGameTools::NumberOfPasses(account) < std::ssize(KSGameTools::CampaignStages());
}

// Serves as the table's ETag. Empty when there are no news.
std::string NewestNewsTitle()
{
    const auto titles = NewestNews(CoreObjects::ENewsType::Title, WLLocalization::LocaleOfTexts(), Time::UtcSeconds());
    return titles.empty() ? "" : titles.front().Row->ID().CombinedID();
}

// The badges that depend only on the player's records.
constexpr std::pair<WLNotification::ENotifyID, int (*)(const CoreObjects::Account&)> RecordCounters[] = {
    {WLNotification::Achievement, CountUnclaimed<EAchievementType::Once>},
    {WLNotification::Daily, CountUnclaimed<EAchievementType::Daily>},
    {WLNotification::LeveUpCard, CountUpgradableCards},
    {WLNotification::Newbie, CountUnclaimed<EAchievementType::Newbie>},
    {WLNotification::NextStage, CountNextStage},
};

} // namespace

// Makes the first pass recount the badges in ZQW_LOGIN. Daily and Newbie aren't among them and
// wait until something else sets their flags.
void BadgeCheck::OnCreate() { WLNotification::Refresh(WLNotification::ZQW_LOGIN); }

void BadgeCheck::OnEnable() { StartTask(CoRun()); }

Routine BadgeCheck::CoRun()
{
    // InternalRepeat clears the flags that it handles. Started before the cards are there, it
    // would use them up and store counts taken from an empty account.
    while (DataCenter::Account().CardBackpack().empty())
        co_await NextFrame();
    // Runs beside the loop, so that a slow answer about the news doesn't hold up the other badges.
    StartTask(DoNews());
    co_await Seconds(2);
    while (true) {
        InternalRepeat();
        co_await Seconds(3);
    }
}

void BadgeCheck::InternalRepeat()
{
    using namespace WLNotification;
    // Reads and clears the flags in one step. A flag set after this line stays pending for the
    // next pass.
    const int dirty = TakeDirty();
    for (const auto& [flag, count] : RecordCounters) {
        if (dirty & flag)
            Save(flag, count(DataCenter::Account()));
    }
    if (dirty & StallCard)
        FixedDoStallCard();
    if (dirty & Mail)
        StartTask(DoMail());
    if (dirty & FriendCoupon)
        OnEVTNotify()(FriendCoupon, 1);
    if (dirty & NewCard)
        Save(NewCard, HasNewCard());
}

Routine BadgeCheck::DoMail()
{
    auto request = WLClient::MailCount();
    co_await request;
    // After an error the old count stays. The flag has been taken by then, so the mail is asked
    // about again only when something sets Mail once more.
    if (!request.isError())
        WLNotification::Save(WLNotification::Mail, request.data().newCount);
}

// The address is passed by value because a coroutine keeps its own copy of such a parameter,
// whereas a reference could dangle after a co_await.
RoutineOf<std::string> BadgeCheck::DoFetchNewsEtag(std::string address)
{
    // HEAD fetches the headers without the page, which is enough for an ETag. The locale fills the
    // placeholder in the address, so each language has its own version.
    HttpExchange page =
        Http::Send({.Url = WebView::Absolute(Format(address, WLLocalization::LocaleOfTexts())), .Method = "HEAD"});
    co_await page;

    if (page.Failed())
        Log::Warning("DoFetchNewsEtag: system error while fetching etag.");
    else if (page.Status() != 200)
        Log::Warning(Format("DoFetchNewsEtag: unexpected http response code: {0} while fetching etag.", page.Status()));
    else if (page.Header("ETag").empty())
        Log::Warning("DoFetchNewsEtag: No etag header present in NewsURL.");
    else
        co_return std::string(page.Header("ETag"));
    co_return std::string();
}

Routine BadgeCheck::DoNews()
{
    using KSGlobalDefine::SAVEKEY_NEWS_NOTICE;
    co_await Seconds(3);
    const std::string address = KSGameConfigDataCenter::GConfig().NewsURL();
    std::string version;
    if (address.empty())
        version = NewestNewsTitle();
    else
        version = co_await DoFetchNewsEtag(address);
    // Either there are no news or the fetch has failed. Going on would replace the stored version
    // with an empty one, and the next successful check would announce old news as new.
    if (version.empty())
        co_return;

    if (version != StoredSettings::Text(SAVEKEY_NEWS_NOTICE)) {
        // Stored together, so that the badge isn't lost if the player leaves the lobby within the next second.
        StoredSettings::SetText(SAVEKEY_NEWS_NOTICE, version);
        // Stores the count without telling the listeners, who hear of FirstNews first and of News
        // a second later.
        WLNotification::Save(WLNotification::News, 1, false);
        WLNotification::OnEVTNotify()(WLNotification::FirstNews, 0);
        co_await Seconds(1);
        // Reads the count again instead of passing 1, so that a Cancel(News) during that second
        // isn't undone.
        WLNotification::OnEVTNotify()(WLNotification::News, WLNotification::Check(WLNotification::News));
    } else if (const int count = WLNotification::Check(WLNotification::News); count >= 0) {
        WLNotification::OnEVTNotify()(WLNotification::News, count);
    }
}

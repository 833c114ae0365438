/*
 * Works out how the player's currencies have changed and reports each change with its direction
 * and source. The session holds a snapshot of the balances and the last grant. A snapshot has to
 * be taken before the balances change; the difference is then split by currency, and the snapshot
 * is moved on by what was reported. Sources are derived from the grant that is awaited or, failing
 * that, from the remembered one.
 */
#include "app/analytics/currency_flow.h"

#include "app/analytics/analytics.h"
#include "app/analytics/event_catalogue.h"
#include "base/log.h"
#include "base/strings.h"
#include "datacenters/data_center.h"
#include "datacenters/shop/shop_config.h"
#include "kit/localization.h"
#include "kit/saved_keys.h"
#include "kit/user_data.h"
#include "net/client/goods/shop.h"

namespace KSDeltaDNAHelper {

namespace {

using Flow = eKS_Log_ConsumableFlow;
using Source = eKS_Log_ConsumableFlowSource;

// Kept in the current session, so a new session starts with zero balances and an empty grant.
// Until a snapshot is taken, the whole balance would look like a change.
struct FlowState
{
    Currencies Snapshot;
    WLClient::OpenChestInfo LastGrant;
};

FlowState& GetFlowState() { return WLClient::Session::Current().Get<FlowState>(); }

const WLClient::OpenChestInfo& CurrentGrant()
{
    const WLClient::OpenChestInfo& awaited = WLClient::mOpenChestInfo();
    // An awaited grant takes precedence over the remembered one, and the type None marks that
    // nothing is awaited.
    return awaited.OpenChestType == WLClient::EOpenChestType::None ? GetFlowState().LastGrant : awaited;
}

Flow GetRealFlow(int change, Flow flow)
{
    // The sign outweighs the caller's flow: -50 is "used" even if "bought" was passed. A gain
    // stays "earn" only if that was asked for, so +50 with "used" becomes "bought".
    return change < 1 ? Flow::used : flow == Flow::earn ? Flow::earn : Flow::bought;
}

// For a Lure or Campaign mission this can change saved data, so calling it twice for one grant may
// give two different answers.
Source GetCapsuleSourceByMission(const CoreID& id)
{
    const CoreObjects::Mission* const mission = GetMission(id);
    if (!mission) {
        Log::Error(Format("GetTypeByMission get unknow missionID={0}", id.CombinedID()));
        return Source::unknown;
    }
    using enum CoreObjects::EMissionType;
    switch (mission->Type()) {
    case Assign:
        return Source::assignment_mission;
    case Permanent:
    case Boss:
    case Bounty:
        return Source::Battle_Bounty;
    case Alien:
        return Source::alien_capture_battle;
    case Daily:
        return Source::DailyMission;
    case Lure:
    case Campaign:
        if (KSGameData.GetData<int>(KSGlobalDefine::BATTLE_CAMPAIGN_FIRST_REWARD) == 0)
            return Source::Battle_Campaign;
        // The flag is cleared as it is read, so only one reward is reported as the first and later
        // ones give Battle_Campaign.
        KSGameData.SetData(KSGlobalDefine::BATTLE_CAMPAIGN_FIRST_REWARD, 0);
        return Source::Battle_First_Campaign;
    default:
        return Source::unknown;
    }
}

Source GetCapsuleSourceByUnlockChestMode(WLClient::EChestUnlockMode mode)
{
    using enum WLClient::EChestUnlockMode;
    return mode == DailyCrownOpen  ? Source::Campaign_capsule
           : mode == DailyFreeOpen ? Source::Free_capsule
                                   : Source::unknown;
}

// Three kinds of mail share the names of ordinary sources; the others are sent under their own
// names.
std::string MailSourceText(WLClient::EMailType type)
{
    switch (type) {
    case WLClient::EMailType::EMT_REDEEM_CODE:
        return NameOf(Source::gift);
    case WLClient::EMailType::EMT_LOGIN_REWARD:
        return NameOf(Source::daily_login);
    case WLClient::EMailType::EMT_NEWBIE_LOGIN_REWARD:
        return NameOf(Source::daily_login_newbie);
    default:
        // The entries "10" and "11" hold the places of numbers without a name, so that 12 still
        // finds EMT_NOTICE.
        return NameInList(
            "EMT_UNKNOWN, EMT_TOURNAMENT, EMT_DAILY_REWARD, EMT_ACTIVITY, EMT_GMTOOL, EMT_GACHA_DELIVERY, "
            "EMT_RAID_REWARD, EMT_REDEEM_CODE, EMT_INVITE_CODE_ENTERED, EMT_INVITE_CODE_SATISFIED, 10, 11, "
            "EMT_NOTICE, EMT_ANNOUNCE, EMT_LOGIN_REWARD, EMT_NEWBIE_LOGIN_REWARD, EMT_DEVICE_REWARD, EMT_MAX",
            static_cast<int>(type));
    }
}

// Some stalls are shown together, under the title of another.
const CoreObjects::ShopConfig* GroupOfStall(CoreObjects::EShopType type)
{
    using enum CoreObjects::EShopType;
    if (type == Card || type == Banner6 || type == Banner7 || type == Alien)
        return KSShopConfigDataCenter::GetShop(Combination);
    // The range test relies on Banner8 to Banner12 being consecutive. A null result means that the
    // stall goes by its own title.
    return type >= Banner8 && type <= Banner12 ? KSShopConfigDataCenter::GetShop(Lures) : nullptr;
}

} // namespace

void RecordAccountResources()
{
    const CoreObjects::Account& account = DataCenter::Account();
    GetFlowState().Snapshot = {account.Gold(), account.Diamond(), account.ActionPoint()};
}

// Only compares and leaves the snapshot alone: 500 gold before and 430 now gives -70.
Currencies ChangesSinceSnapshot()
{
    const CoreObjects::Account& account = DataCenter::Account();
    const Currencies& before = GetFlowState().Snapshot;
    return {account.Gold() - before.Soft, account.Diamond() - before.Hard, account.ActionPoint() - before.ActionPoints};
}

void Log_consumablesFlowResources(Source source, Flow flow)
{
    Log_consumablesFlowResources(source, flow, ChangesSinceSnapshot());
}

void Log_consumablesFlowResources(Source source, Flow flow, Currencies changes)
{
    using enum eKS_Log_ConsumableCurrencyType;
    // Pairs each currency's name with the member that holds it, so one loop body serves the
    // balance, the change and the snapshot.
    for (const auto& [type, currency] : {std::pair(soft_currency, &Currencies::Soft),
                                         {hard_currency, &Currencies::Hard},
                                         {action_points, &Currencies::ActionPoints}})
    {
        if (const int change = changes.*currency; change != 0) {
            // Moves by the reported amount, not to the account's present balance. With a snapshot
            // of 500, reporting a chest of 30 makes it 530; if the account then holds 430, the
            // next comparison still finds the price of -100.
            GetFlowState().Snapshot.*currency += change;
            // The quantity keeps its sign, so spending is sent as a negative number.
            Log_consumablesFlow(type, GetRealFlow(change, flow), change, source);
        }
    }
}

void Log_consumablesFlow(eKS_Log_ConsumableCurrencyType type, Flow flow, int quantity, Source source)
{
    // Mail and shop purchases need details from the current grant, so that grant must still be the
    // one that caused the change.
    const std::string sourceText = source == Source::Mail       ? MailSourceText(CurrentGrant().MailType)
                                   : source == Source::shopItem ? GetShopSourceString()
                                                                : NameOf(source);
    Record("consumablesFlow", {NameOf(type), NameOf(flow), quantity, sourceText});
}

void RememberGrant(const WLClient::OpenChestInfo& grant) { GetFlowState().LastGrant = grant; }

// Two kinds of grant need a closer look at their mission or unlock mode; the rest are looked up in
// the table, and a kind that isn't there gives unknown. It can clear the first campaign reward's
// flag, so call it once for a grant and keep the result.
Source GeteConsumableFlowSource()
{
    using Kind = WLClient::EOpenChestType;
    static const std::map<Kind, Source> s_Sources{
        {Kind::MissionReceive, Source::DailyMission},
        {Kind::SupplyReceive, Source::supply_point},
        {Kind::ShopBuyItem, Source::shopItem},
        {Kind::Tutorial, Source::Tutorial},
        {Kind::LoginReward, Source::daily_login},
        {Kind::LoginReward_newbie, Source::daily_login_newbie},
        {Kind::Achievement, Source::achievement},
        {Kind::ShopBuyResource, Source::hard_currency_conversion},
        {Kind::Redeem_code, Source::gift},
    };
    const WLClient::OpenChestInfo& grant = CurrentGrant();
    // For this kind the grant's ID is the combined id of the mission, and has to be parsed back
    // before the lookup.
    if (grant.OpenChestType == Kind::MissionResolve)
        return GetCapsuleSourceByMission(CoreID::FromCombined(grant.ID));
    if (grant.OpenChestType == Kind::unlockChest)
        return GetCapsuleSourceByUnlockChestMode(grant.unlock_mod);
    const auto found = s_Sources.find(grant.OpenChestType);
    return found == s_Sources.end() ? Source::unknown : found->second;
}

std::string GetShopSourceString()
{
    const WLClient::OpenChestInfo& grant = CurrentGrant();
    const CoreObjects::ShopConfig* shop = GroupOfStall(grant.ShopType);
    const auto list = WLClient::ShopType2Info().find(grant.ShopType);
    // The title of the group wins. The stall's own record is used only if there is no group or the
    // group has no title.
    if ((!shop || shop->TitleID().empty()) && list != WLClient::ShopType2Info().end())
        shop = CoreObjects::ShopConfig::Resolve(list->second.ID);
    const std::string title = shop ? WLLocalization::Get(shop->TitleID().First().ID) : "";
    // White space is removed from the title only: "Daily Deals" with the ID "ShopItem:3012" gives
    // "DailyDeals:ShopItem:3012". Without a shop the text begins with the colon.
    return Format("{0}:{1}", Strings::WithoutWhiteSpace(title), grant.ID);
}

} // namespace KSDeltaDNAHelper

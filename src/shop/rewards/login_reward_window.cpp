#include "shop/rewards/login_reward_window.h"

#include "base/log.h"
#include "coreobjects/global_string.h"
#include "datacenters/data_center.h"
#include "datacenters/game_config.h"
#include "kit/audio/audio_manager.h"
#include "kit/localization.h"
#include "lobby/chest_reveal.h"
#include "lobby/lobby_popups.h"
#include "net/client/goods/rewards.h"
#include "net/client/login.h"
#include "net/client/session.h"
#include "shop/rewards/reward_requests.h"
#include "ui/widgets/child_list.h"
#include "ui/windows/message_box.h"

using CoreObjects::LoginRewardItem;
using KSGameConfigDataCenter::GConfig;

REGISTER_COMPONENT(LoginRewardWindow, "LoginRewardWindow");

namespace {

Routine ShowCalendar(bool newbie, bool justDisplay)
{
    const std::string name = newbie ? "NEWBIE_LOGIN_REWARD_WINDOW" : "MONTHLY_LOGIN_REWARD_WINDOW";
    co_await ShowWindowUntilClosed<LoginRewardWindow>(name, newbie, justDisplay);
}

bool IsGiftDue(bool newbie)
{
    using namespace KSLoginRewardDataCenter;
    const CoreObjects::Account& account = DataCenter::Account();
    return !WLClient::IsInTutorial() &&
           (newbie ? IsCurrentlyHasNewbieLoginReward(account) : IsCurrentlyHasRepeatLoginReward(account));
}

struct GiftsOffered
{
    std::int64_t Day = -1;
};

// Once a day: a player who has closed the calendar isn't asked again after every battle. Its button stays marked.
Routine Do_ShowLoginRewardWindow()
{
    const std::int64_t today = DataCenter::Outside.UtcSeconds() / (24 * 3600);
    if (LoginRewardWindow::IsAnyGiftDue() &&
        std::exchange(WLClient::Session::Current().Get<GiftsOffered>().Day, today) != today)
        co_await LoginRewardWindow::ShowDueGifts();
}
ADD_LOBBY_POPUP(LoginReward, Do_ShowLoginRewardWindow);

} // namespace

bool LoginRewardWindow::IsAnyGiftDue() { return IsGiftDue(true) || IsGiftDue(false); }

Routine LoginRewardWindow::ShowDueGifts()
{
    for (const bool newbie : {true, false})
        if (IsGiftDue(newbie))
            co_await ShowCalendar(newbie, false);
}

Routine LoginRewardWindow::ShowCalendars()
{
    if (DataCenter::Account().LoginRewardCount_newbie() <= GConfig().LoginRewardNewbieCount())
        co_await ShowCalendar(true, true);
    constexpr int NoCalendarText = 1090002;
    if (DataCenter::Account().LoginRewardCount() <= GConfig().LoginRewardRepeatCount())
        co_await ShowCalendar(false, true);
    else
        UIMessage::Instance->Show(WLLocalization::Get(NoCalendarText), WLLocalization::Get(KSGlobalString::CONFIRM));
}

// The page

void LoginRewardWindow::Show(bool isNewbieLoginReward, bool justDisplay)
{
    UIAnimatedWindow::Show();
    Assign(isNewbieLoginReward, justDisplay);
    KESTOVA::Coroutines::CoroutineManager::Start(m_Flow, justDisplay ? IE_Display() : Reactive());
}

const LoginRewardItem* LoginRewardWindow::ItemAt(int index) const
{
    return index >= 0 && index < std::ssize(m_Info.CurrentCycle) ? m_Info.CurrentCycle[index] : nullptr;
}

void LoginRewardWindow::Assign(bool isNewbieLoginReward, bool justDisplay)
{
    m_Info = KSLoginRewardDataCenter::GetCurrentInfo(DataCenter::Account(), m_Places, isNewbieLoginReward, justDisplay);
    const auto gifts = ShowChildren<LoginRewardGift>(*m_GiftsRoot, *m_GiftPrefab, m_Places);
    m_Gifts.assign(gifts.begin(), gifts.end());
    for (int i = 0; i < m_Places; ++i)
        m_Gifts[i]->Assign(ItemAt(i), i, i < m_Info.CurrentIndex);
    if (m_Info.NextItem)
        LoginRewardGift::ShowOn(*m_NextIcon, *m_Info.NextItem);

    // A day without texts of its own uses those of its series' first day.
    const LoginRewardItem* const today = ItemAt(m_Info.CurrentIndex);
    const LoginRewardItem* const first =
        LoginRewardItem::Resolve(isNewbieLoginReward ? GConfig().LoginRewardNewbie() : GConfig().LoginRewardRepeat());
    const int title = today && today->TitleID() != 0 ? today->TitleID() : first ? first->TitleID() : 0;
    const int subTitle = today && today->SubTitleID() != 0 ? today->SubTitleID() : first ? first->SubTitleID() : 0;
    SetText(m_TitleText, WLLocalization::Get(isNewbieLoginReward ? title : KSGlobalString::LOGIN_REWARD_MONTHLY_TITLE));
    SetText(m_SubTitleText, WLLocalization::Get(subTitle));

    SetActive(m_GetAnimation, false);
    SetActive(m_NextObject, false);
    SetActive(m_TabToContinue, false);
    SetActive(m_Btn_ReceiveReward, !justDisplay);
    SetActive(m_CloseButton, true);
}

void LoginRewardWindow::Highlight(int index)
{
    for (int i = 0; i < m_Places; ++i)
        m_Gifts[i]->Highlight(i == index);
    AudioManager::PlaySound(m_ClipOnHighlight);
}

// For a random gift, only its chest is known.
void LoginRewardWindow::PresentToday()
{
    Highlight(m_Info.CurrentIndex);
    if (const LoginRewardItem* const today = ItemAt(m_Info.CurrentIndex)) {
        LoginRewardGift::ShowOn(*m_GetIcon, *today);
        SetActive(m_GetAnimation, true);
    }
}

// The flows

RoutineOf<WLClient::ErrorCode> LoginRewardWindow::CoClaim() const
{
    const auto claim = co_await RequestAnswerOnce(WLClient::LoginRewardSync, m_Info.IsNewbieLoginReward);
    WLClient::mOpenChestInfo() = {}; // Only a chest's message clears it.
    co_return claim.error();
}

Routine LoginRewardWindow::Reactive()
{
    m_ReceiveReward = false;
    AudioManager::PlaySound(m_ClipOnOpen);
    PresentToday();
    co_await Until([this] { return m_ReceiveReward; });

    SetActive(m_Btn_ReceiveReward, false);
    SetActive(m_CloseButton, false);
    const WLClient::ErrorCode error = co_await CoClaim();
    const LoginRewardItem* const today = ItemAt(m_Info.CurrentIndex);
    if (error != WLClient::ErrorCode::SUCCEED || !today) {
        Log::Error(Format("[LoginRewardWindow] got error: {0}", ToString(error)));
        ShowRewardRefused(error);
        Close();
        co_return;
    }
    AudioManager::PlaySound(m_ClipOnStamp);
    m_Gifts[m_Info.CurrentIndex]->Stamp();

    co_await ChestReveal::WaitForEnd(); // A chest's message has come before the answer.
    co_await RealSeconds(0.7);          // The stamp lands.
    if (m_Info.NextItem) {
        Highlight(m_Info.CurrentIndex + 1);
        SetActive(m_GetAnimation, false);
        SetActive(m_NextObject, true);
        SetActive(m_CloseButton, true);
        co_await WaitForTouch();
    }
    Close();
}

Routine LoginRewardWindow::IE_Display()
{
    PresentToday();
    if (ItemAt(m_Info.CurrentIndex))
        m_Gifts[m_Info.CurrentIndex]->Stamp();
    co_await WaitForTouch();
    Close();
}

Routine LoginRewardWindow::WaitForTouch()
{
    co_await RealSeconds(0.5);
    m_Touched = false;
    SetActive(m_TabToContinue, true);
    co_await Until([this] { return m_Touched; });
    SetActive(m_TabToContinue, false);
}

Routine LoginRewardWindow::SwapCycle()
{
    constexpr float Half = 0.3f;
    for (const Ref<LoginRewardGift>& gift : m_Gifts) {
        gift->Highlight(false);
        gift->Stamp();
        Tween(gift).Scale(0, Half, Ease::InBack).OnEnd([gift] {
            gift->ResetStamp(false);
            Tween(gift).Scale(1, Half, Ease::OutBack);
        });
        co_await Seconds(0.05);
    }
    co_await Seconds(2 * Half);
}

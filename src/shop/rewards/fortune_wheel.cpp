#include "shop/rewards/fortune_wheel.h"

#include "app/content/sprite_manager.h"
#include "base/numbers.h"
#include "coreobjects/global_string.h"
#include "datacenters/arenas.h"
#include "datacenters/data_center.h"
#include "kit/audio/audio_manager.h"
#include "kit/localization.h"
#include "shop/rewards/reward_requests.h"
#include "ui/widgets/child_list.h"
#include "ui/windows/message_box.h"

#include <cmath>

using CoreObjects::FortuneWheel;
using WLClient::EFortuneWheelType;

REGISTER_COMPONENT(UIRecommendWheel, "FortuneWheel");

namespace {

constexpr float DegreesEachPlace = 360.0f / FortuneWheel::Places;

int AmountOn(const FortuneWheel::Place& place, const CoreObjects::ChestConfig& chest)
{
    switch (place.Type) {
    case 1:
        return chest.Total();
    case 2:
        return Numbers::ParseInt32(chest.Resource()).value_or(0);
    case 3:
        return Numbers::ParseInt32(chest.StoneNum()).value_or(0);
    case 4:
        return Numbers::ParseInt32(chest.ChipNum()).value_or(0);
    default:
        return 0;
    }
}

// 0-based.
int PlaceOfPrize(const FortuneWheel& wheel, std::int64_t chest)
{
    for (int i = 0; i < FortuneWheel::Places; ++i)
        if (wheel.PlaceAt(i + 1).Reward.ID == chest)
            return i;
    return 0;
}

} // namespace

void UIRecommendWheel::OnCreate()
{
    constexpr int SpinsText = 1500420026;
    LobbyRewards::OnNetFortuneWheelResult().Add(
        *this, [this](const auto& results, EFortuneWheelType type) { OnNetFortuneWheelResult(results, type); });
    for (const EFortuneWheelType type : {EFortuneWheelType::Single, EFortuneWheelType::Multiple})
        SetText(m_TicketLabels.at(static_cast<std::size_t>(type)),
                Format(WLLocalization::Get(SpinsText), SpinsOf(type)));
}

void UIRecommendWheel::OnEnable()
{
    OnGUIReturn();
    if (DataCenter::Outside.Account())
        Assign();
    if (!m_Won.empty()) // The player had left before the wheel stopped.
        ShowWon();
}

void UIRecommendWheel::OnLateUpdate()
{
    if (m_Records.Changed() && m_Record)
        RefreshTickets();
}

void UIRecommendWheel::Assign()
{
    const int arena = KSArenaConfigDataCenter::GetArena(DataCenter::Account().Trophy());
    m_Record = FortuneWheel::Resolve(FortuneWheel::FirstSerial + arena);
    if (!m_Record)
        return Object().Active(false);
    RefreshTickets();
    const auto icons = ShowChildren<UIGoodsIcon>(*m_Wheel, *m_PlacePrefab, FortuneWheel::Places);
    for (int i = 0; i < FortuneWheel::Places; ++i) {
        const FortuneWheel::Place place = m_Record->PlaceAt(i + 1);
        const auto* const chest = ResolveID<CoreObjects::ChestConfig>(place.Reward);
        const int amount = chest ? AmountOn(place, *chest) : 0;
        icons[i]->Object().Euler({0, 0, -DegreesEachPlace * static_cast<float>(i)});
        icons[i]->Show(chest ? KSSpriteManager::GetSprite(place.Icon) : nullptr,
                       amount > 0 ? Format("{0}", amount) : "");
    }
}

Price UIRecommendWheel::PriceOf(EFortuneWheelType type) const
{
    return {Currency::Tickets, std::int64_t{m_Record->TicketNumber()} * SpinsOf(type)};
}

void UIRecommendWheel::RefreshTickets()
{
    SetText(m_HeldText, DataCenter::Account().Tickets());
    m_Ticket1->Show(PriceOf(EFortuneWheelType::Single));
    m_Ticket10->Show(PriceOf(EFortuneWheelType::Multiple));
}

void UIRecommendWheel::Play(EFortuneWheelType type)
{
    if (!m_Record || m_Spin.Running())
        return;
    if (PriceOf(type).IsAffordable())
        LobbyRewards::FortuneWheelExec(type);
    else
        UIMessage::Instance->PopHint(WLLocalization::Get(KSGlobalString::RECOMMEND_ERROR_FORTUNEWHEEL_COST), 2);
}

void UIRecommendWheel::OnNetFortuneWheelResult(const std::vector<WLClient::KSFortuneWheelResult>& results,
                                               EFortuneWheelType type)
{
    constexpr float Turns = 4, SpinSeconds = 3;
    m_Won.clear();
    m_WonBy = type;
    for (const WLClient::KSFortuneWheelResult& result : results)
        std::ranges::copy(UIReward::ListOf(result), std::back_inserter(m_Won));
    if (!Running() || !m_Record)
        return;
    if (m_Won.empty())
        return Object().Active(false);
    AudioManager::PlaySound(m_TicketAudio);

    const float stop = 360 * Turns + DegreesEachPlace * static_cast<float>(PlaceOfPrize(*m_Record, results[0].ChestID));
    const auto turn = [this](float angle) { m_Wheel->Euler({0, 0, m_Angle = angle}); };
    m_Spin.Stop();
    m_Spin = Tween(*this).Value(std::fmod(m_Angle, 360.0f), stop, SpinSeconds, turn, Ease::OutQuart);
    m_Spin.OnEnd([this] { ShowWon(); });
}

void UIRecommendWheel::ShowWon()
{
    SetActive(m_Result, true);
    UIReward::ShowAll(*m_ResultRoot, *m_ResultCell, std::exchange(m_Won, {}));
    AudioManager::PlaySound(m_ResoultAudio.at(static_cast<std::size_t>(m_WonBy)));
}

void UIRecommendWheel::OnGUIShowRewardDetail() { LobbyRewards::ShowRecommendRewardDetail(); }

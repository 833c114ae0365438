#include "gallery/chest_show.h"

#include "base/format.h"
#include "engine/animation/tween.h"
#include "engine/core/clock.h"

#include <cmath>

static const RegisterComponent<ChestShow> registered("ChestShow");

void ChestShow::OnEnable()
{
    ShowGold(m_Gold);
    m_Light->Scale(Vec3(0));
    m_Opener->Interactable(true);
}

void ChestShow::OnUpdate() { m_Rays->Euler({0, 0, m_Rays->Euler().z + 15 * Time::Delta()}); }

void ChestShow::ShowGold(float gold) { SetText(m_Count, Format("{0:#,##0}", std::round(gold))); }

void ChestShow::Open() { StartTask(CoOpen()); }

Routine ChestShow::CoOpen()
{
    constexpr int Coins = 14, Worth = 25;
    m_Opener->Interactable(false);
    for (const float angle : {-6.0f, 7.0f, -9.0f, 10.0f, 0.0f})
        co_await Tween(m_Chest).To("rotation.z", angle, 0.07f, Ease::InOutSine);

    if (m_Voice)
        m_Voice->Play();
    Tween(m_Light).Scale(1, 0.4f, Ease::OutBack);
    Tween(m_Chest).Scale(1.2f, 0.15f).PingPong().Loops(2);
    for (int i = 0; i < Coins; ++i) {
        SceneObject& coin = Instantiate(*m_Coin, m_Coin->Parent());
        coin.Active(true);
        const float angle = static_cast<float>(i) * 2.4f; // Never twice the same way.
        StartTask(CoFlyCoin(coin, m_Coin->Position() + Vec3(std::cos(angle) * 300, 60 + std::sin(angle) * 220, 0)));
        co_await Seconds(0.03);
    }
    co_await Seconds(0.6);

    const float before = m_Gold;
    m_Gold += Coins * Worth;
    Tween(m_Counter).Scale(1.15f, 0.1f).PingPong().Loops(6);
    co_await Tween(*this).Value(before, m_Gold, 0.7f, [this](float gold) { ShowGold(gold); });
    co_await Tween(m_Light).Scale(0, 0.3f, Ease::InBack);
    m_Opener->Interactable(true);
}

Routine ChestShow::CoFlyCoin(Ref<SceneObject> coin, Vec3 out)
{
    co_await Tween(coin).Position(out, 0.35f, Ease::OutCubic);
    co_await Seconds(0.1);
    co_await Tween(coin).Position(m_Counter->Position(), 0.4f, Ease::InCubic);
    Destroy(coin.Get());
}

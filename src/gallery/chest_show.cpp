/*
 * Runs the whole show as one coroutine that starts a small one for each spark. The button's
 * interactable flag doubles as the running flag: CoOpen clears it first and sets it last, so Open
 * does nothing in between. If the page is left midway, OnEnable resets the flag.
 */
#include "gallery/chest_show.h"

#include "base/format.h"
#include "engine/animation/tween.h"

#include <cmath>
#include <utility>

REGISTER_COMPONENT(ChestShow, "ChestShow");

void ChestShow::OnEnable()
{
    // The page may have been left in the middle of the animation.
    for (const Ref<SceneObject>& spark : std::exchange(m_Flying, {}))
        Destroy(spark.Get());
    ShowOwned(m_Owned);
    m_Chest->Euler({0, 0, 0});
    m_Light->Scale(Vec3(0));
    m_Opener->Interactable(true);
}

void ChestShow::ShowOwned(float count) { SetText(m_Count, Format("{0:#,##0}", std::round(count))); }

void ChestShow::Open()
{
    if (m_Opener->Interactable())
        StartTask(CoOpen());
}

Routine ChestShow::CoOpen()
{
    constexpr int Sparks = 14, Worth = 5;
    m_Opener->Interactable(false);
    m_Flying.clear();
    for (const float angle : {-6.0f, 7.0f, -9.0f, 10.0f, 0.0f})
        co_await Tween(m_Chest).To("rotation.z", angle, 0.07f, Ease::InOutSine);

    if (m_Voice)
        m_Voice->Play();
    Tween(m_Light).Scale(1, 0.4f, Ease::OutBack);
    Tween(m_Chest).Scale(1.2f, 0.15f).PingPong().Loops(2);
    for (int i = 0; i < Sparks; ++i) {
        SceneObject& spark = Instantiate(*m_Spark, m_Spark->Parent());
        spark.Active(true);
        m_Flying.push_back(spark);
        // 2.4 radians is about 137 degrees, so consecutive sparks leave in widely different
        // directions.
        const float angle = static_cast<float>(i) * 2.4f; // Each takes a different path.
        StartTask(CoFlySpark(spark, m_Spark->Position() + Vec3(std::cos(angle) * 300, 60 + std::sin(angle) * 220, 0)));
        co_await Seconds(0.03);
    }
    // A flight takes 0.85 s, and counting starts about 1.02 s after the first launch: the first
    // spark has landed, while the last is still on its way.
    co_await Seconds(0.6);

    const float before = m_Owned;
    // Raised before the counting tween, so leaving during it loses nothing: OnEnable shows the
    // full total. One opening adds 14 * 5 = 70.
    m_Owned += Sparks * Worth;
    Tween(m_Counter).Scale(1.15f, 0.1f).PingPong().Loops(6);
    co_await Tween(*this).Value(before, m_Owned, 0.7f, [this](float count) { ShowOwned(count); });
    co_await Tween(m_Light).Scale(0, 0.3f, Ease::InBack);
    m_Opener->Interactable(true);
}

Routine ChestShow::CoFlySpark(Ref<SceneObject> spark, Vec3 out)
{
    co_await Tween(spark).Position(out, 0.35f, Ease::OutCubic);
    co_await Seconds(0.1);
    co_await Tween(spark).Position(m_Counter->Position(), 0.4f, Ease::InCubic);
    Destroy(spark.Get());
}

#include "battle/hud/units/unit_overlays.h"

#include "base/format.h"
#include "battle/hud/hud_lookups.h"
#include "battle/hud/units/status_marks.h"
#include "battle/scene/view_space.h"
#include "coreobjects/global_string.h"
#include "coreobjects/records/battle/buffs.h"
#include "engine/core/input.h"
#include "kit/localization.h"

REGISTER_COMPONENT(UnitOverlays, "UnitOverlays");

void UnitOverlays::IsShowHPValue(bool show)
{
    m_ShowsValues = show;
    for (const Marks& marks : m_Marks)
        marks.Overlay->ShowValues(show);
}

void UnitOverlays::Begin()
{
    Scene().OnUnitShown.Add(*this, [this](UnitView* view) { Add(*view); });
    Scene().OnBuffTooltip.Add(*this, [this](UnitView* view) { ShowBuffTooltip(view); });
    for (UnitView* const view : Scene().UnitViews())
        Add(*view);
}

void UnitOverlays::Refresh()
{
    // The next touch, wherever, ends the note about the unit that was held.
    if (std::ranges::any_of(World::Current().Get<Input>().Pointers(),
                            [](const PointerInput& pointer) { return pointer.What == PointerInput::Phase::Down; }))
        Scene().ShowBuffTooltip(nullptr);
    std::erase_if(m_Marks, [](const Marks& marks) {
        if (marks.Overlay->View() || !marks.FCT->IsIdle())
            return false;
        Destroy(&marks.Overlay->Object());
        Destroy(&marks.FCT->Object());
        return true;
    });
}

void UnitOverlays::Add(UnitView& view)
{
    constexpr int MaxSmallBarSize = 3;
    const int barSize = CoreObjects::Unit::Resolve(view.Unit().Data.Serial)->HPBarSize();
    SceneObject& root = barSize > MaxSmallBarSize ? *m_PointRoot2 : *m_PointRoot;
    UnitOverlay& overlay = *Instantiate(*m_OverlayPrefab, &root).Get<UnitOverlay>();
    overlay.Initial(view, barSize);
    overlay.ShowValues(m_ShowsValues);

    SceneObject& texts = Instantiate(*m_TextsPrefab, m_TextRoot.Get());
    texts.Scale(Vec3(view.TakesTurns() ? 1 : m_RealTimeTextScale));
    texts.Get<WorldMark>()->Follow(view.Point(UnitModel::BarPoint));
    m_Marks.push_back({overlay, texts.Get<KSFloatingCombatText>()});
}

UnitOverlays::Marks* UnitOverlays::Find(const UnitView* view)
{
    const auto found = std::ranges::find(m_Marks, view, [](const Marks& marks) { return marks.Overlay->View(); });
    return view && found != m_Marks.end() ? &*found : nullptr;
}

void UnitOverlays::ShowBuffTooltip(const UnitView* view)
{
    if (const Marks* const marks = Find(view))
        m_BuffTooltip->ShowBuffTooltip(marks->Overlay->Buffs());
    else
        SetActive(m_BuffTooltip, false);
}

void UnitOverlays::OnEvent(const BattleEvent& event)
{
    using enum BattleEvent::Kind;
    if (event.Type == CostGained) {
        SceneObject& pop = Instantiate(*m_PopResource, m_TextRoot.Get());
        pop.Get<WorldMark>()->StayAt(ToVec3(event.Position));
        pop.Get<WLPopResource>()->Show(event.Value);
    }
    Marks* const marks = Find(Scene().ViewOf(event.Unit));
    if (marks)
        marks->Arrange(event);
    if (!marks || !marks->Overlay->IsShown())
        return;
    if (event.Type == Hit)
        marks->Overlay->PulseHP();
    else if (event.Type == ShieldAbsorbed)
        marks->Overlay->PulseShield();
    ShowText(event, *marks->FCT);
}

// A melee attacker stands among its enemies until its turn is over.
void UnitOverlays::Marks::Arrange(const BattleEvent& event)
{
    SceneObject& bars = Overlay->Object();
    if (event.Type == BattleEvent::Kind::Jump && event.Other && !OwnPlace) {
        OwnPlace = bars.SiblingIndex();
        bars.SiblingIndex(bars.Parent()->ChildCount());
    } else if (event.Type == BattleEvent::Kind::TurnEnded && OwnPlace) {
        bars.SiblingIndex(*std::exchange(OwnPlace, std::nullopt));
    }
}

void UnitOverlays::ShowText(const BattleEvent& event, KSFloatingCombatText& texts) const
{
    using enum BattleEvent::Kind;
    const auto text = [](std::int64_t id) { return id > 0 ? WLLocalization::Get(id) : ""; };
    // Real-time units are hit all the time, so they show less.
    const bool isCrowded = !event.Unit->Data.TakesTurns();
    if (event.Text == ETextType::None || (isCrowded && (event.Type == BuffReset || event.Type == BuffAccumulated)))
        return;
    switch (event.Type) {
    case Damaged: {
        if (isCrowded && event.Text == ETextType::Damage)
            return texts.AddDamage(event.Value);
        const int id = event.Text == ETextType::Critical ? KSGlobalString::FCT_CRITICAL
                       : event.Text == ETextType::Dot    ? KSGlobalString::FCT_DOT
                                                         : 0;
        return texts.Show(Format("-{0}", event.Value), text(id), event.Text);
    }
    case Healed:
        if (event.Value == 0) // It was healthy.
            return;
        return texts.Show(Format("+{0}", event.Value), text(event.Serial), event.Text);
    case ShieldAbsorbed:
        return texts.Show(Format("-{0}", event.Value), text(event.Serial), ETextType::Shield);
    case BuffStarted:
    case BuffReset:
    case BuffAccumulated:
        if (const auto* const buff = CoreObjects::Buff::Resolve(event.Serial);
            buff && buff->BuffEffect() != static_cast<int>(BUFF_EFFECT::RECOVERY))
            texts.Show("", HudLookups::Text(buff->FloatingText()), event.Text);
        return;
    case BuffRefused:
        return texts.Show("", text(event.Serial), ETextType::Shield);
    default:
        return;
    }
}

#include "battle/hud/command/turn_markers.h"

#include "app/content/skill_text.h"
#include "battle/hud/hud_lookups.h"
#include "kit/audio/audio_manager.h"
#include "kit/localization.h"

REGISTER_COMPONENT(TurnMarkers, "TurnMarkers");

void TurnMarkers::Refresh()
{
    const UnitView* const actor = Scene().ViewOf(Battle().Units.CommandWait());
    // Over a melee attacker the arrow would cover its target.
    const bool isAtTarget = actor && actor->Unit().IsMeleeCommand && actor->Unit().State() != StateID::WAITING_ATTACK;
    SetActive(m_Mark, actor && actor->IsShown() && !isAtTarget);
    if (actor) {
        m_Mark->Follow(actor->Point(UnitModel::BarPoint));
        m_Arrow->Tint(ColorOf(actor->Unit()));
    }

    const KSWardlineAI* const choosing = ChoosingUnit();
    if (std::exchange(m_Choosing, choosing) != choosing && choosing)
        AudioManager::PlaySound(m_TurnSound);
    ShowWaiting();
}

// Players on auto choose at once, so nobody waits for them.
void TurnMarkers::ShowWaiting()
{
    constexpr int IsChoosingText = 1600010005;
    const KSWardlineAI* const unit = Battle().Units.CommandWait();
    const bool isWaiting = unit && unit->PlayerID != MainID() && unit->State() == StateID::WAITING_ATTACK &&
                           unit->CommandGive == SKILL_TRIGGER::TRIGGER_NONE && !Battle().Player(unit->PlayerID).IsAuto;
    SetActive(m_Waiting, isWaiting);
    if (!isWaiting)
        return;
    m_Waiting->Tint(ColorOf(*unit));
    SetText(m_WaitingText, WLLocalization::WithNames(IsChoosingText, {PlayerAt(HudSlot(unit->PlayerID))->Name}));
}

void TurnMarkers::OnEvent(const BattleEvent& event)
{
    if (event.Type == BattleEvent::Kind::TurnEnded)
        SetActive(m_Banner, false);
    if (event.Type != BattleEvent::Kind::CommandTaken || event.Value != static_cast<int>(SKILL_TRIGGER::TRIGGER_ACTION))
        return;
    SetActive(m_Banner, true);
    m_Banner->Tint(ColorOf(*event.Unit));
    m_BannerIcon->Sprite(HudLookups::SkillIcon(event.Serial));
    SetText(m_BannerName, HudLookups::CardName(event.Unit->Card));
    SetText(m_BannerText, SkillText(event.Serial, event.Unit->Level));
}

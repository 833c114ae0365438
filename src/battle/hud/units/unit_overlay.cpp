#include "battle/hud/units/unit_overlay.h"

#include "app/tools/card_labels.h"
#include "datacenters/cards/type_advantage.h"

REGISTER_COMPONENT(UnitOverlay, "UnitOverlay");

void UnitOverlay::Initial(UnitView& view, int barSize)
{
    const KSWardlineAI& unit = view.Unit();
    m_View = view;
    m_Unit = &unit;
    m_DelpoyTime = unit.DeployTime.ToFloat();
    Object().Name("Unit" + std::to_string(unit.SID));

    const bool takesTurns = view.TakesTurns();
    const bool is2v2 = Module().Session().Is2v2();
    const float scale = m_Scales[std::clamp<int>(barSize, 0, std::ssize(m_Scales) - 1)];
    const float crowdScale = !takesTurns ? m_RealTimeScale : is2v2 ? m_FourTeamsScale : 1;
    Object().Scale(Vec3(scale * crowdScale * (unit.Card ? 1 : m_SummonedScale)));
    m_HitSpeedImg->Object().Parent()->Active(takesTurns);
    m_HPBar->SetColor(BarColor());
    m_HPBar->ChangeValue(unit.HP.Current, unit.HP.Maxmal);
    SetText(m_LVLabel, unit.Level);
    SetActive(m_LVLabel, crowdScale == 1);     // It would be too small to read.
    m_HPBar->EnlargeLabel(1 / crowdScale, 32); // Above the bars, and the shield above that.
    m_ShieldBar->EnlargeLabel(1 / crowdScale, 78);
    SetActive(m_OwnMark, is2v2 && unit.PlayerID == MainID());
    m_SubTypeImg->Sprite(KSGameTools::Property2Sprite(unit.Data.SubType));
    Object().Get<WorldMark>()->Follow(view.Point(UnitModel::BarPoint));
    Refresh();
}

Color UnitOverlay::BarColor() const
{
    const WLBattlePlayerID owner = m_Unit->PlayerID;
    if (!IsOurs(owner))
        return m_TheirColor;
    // A devil player's guards deploy around that player's core, so partners must tell their units apart.
    const auto isDevil = [&](WLBattlePlayerID id) {
        return Battle().Player(id).Race == KSGlobalEnum::RACE_TYPE::DEVIL;
    };
    return owner != MainID() && (isDevil(owner) || isDevil(MainID())) ? m_PartnerColor : m_OurColor;
}

void UnitOverlay::ShowValues(bool show)
{
    show = show || m_Unit->Data.UnitType == KSGlobalEnum::UNIT_TYPE::CORE;
    m_HPBar->SetPointLabelActive(show);
    m_ShieldBar->SetPointLabelActive(show);
}

void UnitOverlay::Refresh()
{
    if (!m_Unit)
        return;
    const KSWardlineAI& unit = *m_Unit;
    m_Content->Active(m_View && m_View->IsShown() && unit.Data.UnitType != KSGlobalEnum::UNIT_TYPE::EMPTY &&
                      !unit.IsPassenger);
    if (!IsShown())
        return;

    const KSWardlineAI* const substitute = unit.Bonds.Substitute();
    m_HPBar->ChangeTarget((substitute ? *substitute : unit).HP);
    if (const float full = unit.FinalHitSpeed().ToFloat(); full > 0 && m_HitSpeedImg->Running())
        m_HitSpeedImg->Amount(unit.HitSpeed.Current.ToFloat() / full);

    const bool isDeploying = m_DelpoyTime > 0 && unit.DeployTime > 0;
    m_DelpoyBar->Object().Parent()->Active(isDeploying);
    if (isDeploying)
        m_DelpoyBar->Amount(unit.DeployTime.ToFloat() / m_DelpoyTime);

    using enum KSGlobalEnum::ETypeAdvantageResult;
    const KSWardlineAI* const chooser = IsOurs(unit.PlayerID) ? nullptr : ChoosingUnit();
    const auto advantage = chooser ? KSGameTools::GetTypeAdvantage(chooser->Data.SubType, unit.Data.SubType) : None;
    SetActive(m_Advantage, advantage == Advantage);
    SetActive(m_Disadvantage, advantage == Disadvantage);

    RefreshShields();
    RefreshBuffs();
}

void UnitOverlay::RefreshShields()
{
    const BuffHost::Shield shield = m_Unit->Buffs.ShieldPoints();
    SetActive(m_ShieldBar, shield.Current > 0);
    if (shield.Current > 0)
        m_ShieldBar->ChangeValue(shield.Current, shield.Maximum);

    const KSWardlineAI* const fused = IsOurs(m_Unit->PlayerID) ? m_Unit->Bonds.FusionSPAI() : nullptr;
    SetActive(m_FusionBar, fused != nullptr);
    if (fused && fused->HP.Maxmal > 0)
        m_FusionBar->ChangeValue(static_cast<float>(fused->Buffs.ShieldPoints().Current) / fused->HP.Maxmal);
}

void UnitOverlay::RefreshBuffs()
{
    ShownBuff::Collect(*m_Unit, m_NewBuffs);
    if (m_NewBuffs == m_Buffs)
        return;
    m_Buffs = m_NewBuffs;
    // The newest ones, when there are more than icons.
    const std::size_t first = m_Buffs.size() - std::min(m_Buffs.size(), m_BuffIconImgs.size());
    for (std::size_t i = 0; i < m_BuffIconImgs.size(); ++i) {
        const bool isUsed = first + i < m_Buffs.size();
        SetActive(m_BuffIconImgs[i], isUsed);
        if (isUsed)
            m_BuffIconImgs[i]->Sprite(m_Buffs[first + i].Icon());
    }
}

/*
 * Derives the agent's values from the weapon's entity, card and unit, with guide settings taking
 * precedence, and then keeps count of the health changes.
 */
#include "capture/actors/capture_avatar.h"

#include "app/tools/card_values.h"
#include "base/numbers.h"
#include "capture/capture_guide.h"

void CaptureAvatar::Assign(std::int64_t weaponEID, int ammoTotal)
{
    using namespace KSGlobalDefine;
    WeaponEID = weaponEID;
    const auto* const entity = CoreObjects::CardEntity::Resolve(weaponEID);
    if (!entity || !(WeaponCardData = CoreObjects::Card::Resolve(entity->Template())))
        return;
    WeaponMapCall = Numbers::ParseInt32(WeaponCardData->MapCall()).value_or(0);
    if (!(UnitData = CoreObjects::Unit::Resolve(WeaponMapCall)))
        return;

    // The guide can lower the ammunition but not raise it: with a total of 20, a guided 5 gives 5
    // and a guided 50 gives 20. The total must not be negative, or the clamp's bounds would cross.
    AmmonTotal =
        std::clamp(CaptureGuide::Value<int>(SAVEKEY_CAPTURE_GUIDE_AGENT_MAX_AMMO).value_or(ammoTotal), 0, ammoTotal);
    Level = entity->Lv();
    const KSGameTools::CardValues values = KSGameTools::GetHPMax(*WeaponCardData, Level);
    ResetHP(values.HP);
    const int guided = CaptureGuide::Value<int>(SAVEKEY_CAPTURE_GUIDE_AGENT_DAMAGE).value_or(-1);
    Damage = guided >= 0 ? guided : values.Damage;
    TotalDamgeReceived = 0;
}

void CaptureAvatar::AddHP(int change)
{
    const int minimum = CaptureGuide::Flag(KSGlobalDefine::SAVEKEY_CAPTURE_GUIDE_AGENT_UNDEAD) ? 1 : 0;
    // Listeners get the full change beside the clamped result: -50 at 30 HP reports 30, -50 and 0,
    // or 1 at the end if undead.
    const int before = std::exchange(HPCurrent, std::max(minimum, std::min(HPCurrent + change, HPMax)));
    EventAddHP(before, change, HPCurrent);
    TotalDamgeReceived += change;
}

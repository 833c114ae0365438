#include "battle/hud/units/unit_buffs.h"

#include "app/content/sprite_manager.h"
#include "base/format.h"
#include "battle/hud/hud_lookups.h"
#include "coreobjects/records/battle/buffs.h"
#include "engine/ui/image.h"
#include "engine/ui/text/label.h"
#include "ui/widgets/child_list.h"
#include "ui/windows/message_box.h"

REGISTER_COMPONENT(KSBattleBuffTooltip, "BuffTooltip");

void ShownBuff::Collect(const KSWardlineAI& unit, std::vector<ShownBuff>& buffs)
{
    buffs.clear();
    for (const KSWLBuff* const buff : unit.Buffs.List()) {
        const auto* const record = CoreObjects::Buff::Resolve(buff->Data.Serial);
        if (!buff->Dissolve() && record && !record->Icon().empty())
            buffs.push_back({buff->Data.Serial, buff->GetAIAction()});
    }
}

Asset<Picture> ShownBuff::Icon() const
{
    return KSSpriteManager::GetSprite(CoreObjects::Buff::Resolve(Serial)->Icon());
}

void KSBattleBuffTooltip::ShowBuffTooltip(const std::vector<ShownBuff>& buffs)
{
    Object().Active(!buffs.empty());
    if (!buffs.empty())
        UIMessage::Instance->HideHint(); // The refusal of the same touch would cover them.
    const auto rows = ShowChildren<RectTransform>(Object(), *m_RowPrefab, buffs.size());
    for (std::size_t i = 0; i < buffs.size(); ++i) {
        const SceneObject& row = rows[i]->Object();
        const CoreObjects::Buff& record = *CoreObjects::Buff::Resolve(buffs[i].Serial);
        const std::string remain = buffs[i].Remain > 0 ? Format(": {0}", buffs[i].Remain) : "";
        row.Find("Icon")->Get<Image>()->Sprite(buffs[i].Icon());
        row.Find("Name")->Get<Label>()->Text(HudLookups::Text(record.Name()) + remain);
        row.Find("Description")->Get<Label>()->Text(HudLookups::Text(record.Description()));
    }
}

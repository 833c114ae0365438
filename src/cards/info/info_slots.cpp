/*
 * Draws the slots and explains them in a tooltip. A skill slot takes its icon from a table row and
 * builds its description on demand from the stored id and card level; a rune slot shows one of
 * three states.
 */
#include "cards/info/info_slots.h"

#include "app/content/skill_text.h"
#include "app/content/sprite_manager.h"
#include "coreobjects/global_string.h"
#include "datacenters/data_center.h"
#include "kit/localization.h"
#include "ui/windows/text_tooltip.h"
#include "ui/windows/window_manager.h"

REGISTER_COMPONENT(UISkillSlotCardInfo, "SkillSlot");
REGISTER_COMPONENT(UIRuneSlotCardInfo, "RuneSlot");

bool UIBaseSlot::Assign(const CoreID& cid)
{
    // A negative id is refused without a lookup. On failure the old icon and id stay, so the
    // caller has to hide the slot.
    const CoreObject* const record = cid.ID < 0 ? nullptr : ResolveID(cid);
    if (!record)
        return false;
    m_CID = cid;
    SetIcon(record->getAttribute("Icon").As<std::string>());
    return true;
}

void UIBaseSlot::SetIcon(std::string_view iconName)
{
    SetActive(m_Icon, !iconName.empty());
    SetSprite(m_Icon, KSSpriteManager::GetSprite(iconName));
}

void UIBaseSlot::Explain(std::string_view text)
{
    if (auto* const popup = UIWindowManager::LoadWindow<UIMessagePopupWindow>("MESSAGE_POPWINDOW"))
        popup->Show(*RectTransform::Of(Object()), text);
}

bool UISkillSlotCardInfo::Assign(const CoreID& skill, bool isActivated, int cardLevel)
{
    // Stops before the lock and the level change, so the stored level still belongs to the stored
    // skill.
    if (!UIBaseSlot::Assign(skill))
        return false;
    SetActive(m_LockObj, !isActivated);
    m_CardLevel = cardLevel;
    return true;
}

std::string UISkillSlotCardInfo::Description() const { return SkillText(CID().ID, m_CardLevel); }

void UISkillSlotCardInfo::OnUIEVTShowDesc()
{
    // A skill without a text opens no tooltip.
    if (const std::string text = Description(); !text.empty())
        Explain(text);
}

void UIRuneSlotCardInfo::Assign(EStatus status, std::string_view iconName)
{
    SetActive(m_LockImg, status == EStatus::LOCK);
    SetActive(m_EmptyImg, status == EStatus::EMPTY);
    // The name counts only in the USE state; in the others an empty one makes SetIcon hide the
    // image.
    SetIcon(status == EStatus::USE ? iconName : "");
}

void UIRuneSlotCardInfo::OnUIEVTClickLock() { Explain(WLLocalization::Get(KSGlobalString::COMING_SOON)); }

// The small square slots of the card info window: skills, and runes, which are all locked.
#pragma once

#include "coreobjects/core_id.h"
#include "engine/ui/image.h"
#include "engine/ui/text/label.h"

class UIBaseSlot : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Icon", &UIBaseSlot::m_Icon);
        type.Field("Text", &UIBaseSlot::m_Text);
    }

    // Shows the Icon of a row of the tables. False, with nothing changed, for any other id.
    bool Assign(const CoreID& cid);
    const CoreID& CID() const { return m_CID; }

    void SetIcon(std::string_view iconName);
    void Label(std::string_view text) { SetText(m_Text, text); }

protected:
    void Explain(std::string_view text); // Shows a tooltip beside the slot.

private:
    Ref<Image> m_Icon;
    Ref<::Label> m_Text;
    CoreID m_CID;
};

class UISkillSlotCardInfo final : public UIBaseSlot
{
public:
    static void Describe(auto& type)
    {
        UIBaseSlot::Describe(type);
        type.Field("Lock", &UISkillSlotCardInfo::m_LockObj);
        type.Method("ShowDescription", &UISkillSlotCardInfo::OnUIEVTShowDesc);
    }

    bool Assign(const CoreID& skill, bool isActivated, int cardLevel);
    std::string Description() const;

private:
    void OnUIEVTShowDesc();

    Ref<SceneObject> m_LockObj;
    int m_CardLevel = 1;
};

class UIRuneSlotCardInfo final : public UIBaseSlot
{
public:
    enum class EStatus
    {
        LOCK,
        EMPTY,
        USE
    };

    static void Describe(auto& type)
    {
        UIBaseSlot::Describe(type);
        type.Field("Lock", &UIRuneSlotCardInfo::m_LockImg);
        type.Field("Empty", &UIRuneSlotCardInfo::m_EmptyImg);
        type.Method("ClickLock", &UIRuneSlotCardInfo::OnUIEVTClickLock);
    }

    void Assign(EStatus status, std::string_view iconName);

    void OnCreate() override { Assign(EStatus::LOCK, {}); }

private:
    void OnUIEVTClickLock();

    Ref<SceneObject> m_LockImg, m_EmptyImg;
};

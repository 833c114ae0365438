// One day in the calendar of login gifts: template shop/rewards/gift.
#pragma once

#include "coreobjects/records/calendar.h"
#include "engine/animation/animator.h"
#include "lobby/goods/goods_icon.h"

class LoginRewardGift final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Icon", &LoginRewardGift::m_Icon);
        type.Field("Day", &LoginRewardGift::m_NumberOfDayText);
        type.Field("Stamp", &LoginRewardGift::m_Stamp);
        type.Field("Highlight", &LoginRewardGift::m_HighlightObject);
    }

    void Assign(const CoreObjects::LoginRewardItem* item, int index, bool stamped); // Null hides it.
    void Stamp();
    void ResetStamp(bool stamped); // Without the animation.
    void Highlight(bool on) { SetActive(m_HighlightObject, on); }

    // The icon, with the count where it is known beforehand.
    static void ShowOn(UIGoodsIcon& icon, const CoreObjects::LoginRewardItem& item);
    static std::string GetCountText(const CoreObjects::LoginRewardItem& item);
    static std::string GetChestRangedItemCountString(std::int64_t chest); // For the first kind of item in it.

private:
    Ref<UIGoodsIcon> m_Icon;
    Ref<Label> m_NumberOfDayText;
    Ref<Animator> m_Stamp;
    Ref<SceneObject> m_HighlightObject;
};

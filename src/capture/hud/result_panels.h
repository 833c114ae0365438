// The two panels that end an encounter. The HUD's clips show them, and being shown reports the result to the server.
#pragma once

#include "engine/audio/sound.h"
#include "lobby/goods/card_view.h"
#include "lobby/goods/goods_icon.h"
#include "net/client/goods/open_chest.h"

// The captured alien and, once the server has granted it, its card.
class KSUIYouWin final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("ModelParent", &KSUIYouWin::m_ModelParent);
        type.Field("Music", &KSUIYouWin::m_BGM);
        type.Field("Name", &KSUIYouWin::m_Name);
        type.Field("Reward", &KSUIYouWin::m_Reward);
        type.Field("Card", &KSUIYouWin::m_Card);
        type.Field("Count", &KSUIYouWin::m_Count);
        type.Field("Progress", &KSUIYouWin::m_Progress);
        type.Field("ExpDelay", &KSUIYouWin::m_ExpDelay);
        type.Field("NewTag", &KSUIYouWin::m_NewTag);
        type.Field("LevelUp", &KSUIYouWin::m_LevelUp);
        type.Field("AbilityHint", &KSUIYouWin::m_AbilityHint);
        type.Field("Extra", &KSUIYouWin::m_Extra);
    }

    void OnEnable() override;

private:
    Routine CoReport();
    void ShowResult(std::optional<int> copiesBefore);
    void ShowExtras(const WLClient::SOpenChestResult& chest);

    Ref<SceneObject> m_ModelParent, m_Reward, m_NewTag, m_LevelUp, m_AbilityHint;
    Asset<Sound> m_BGM;
    Ref<Label> m_Name, m_Count;
    Ref<UICardInfoVisual> m_Card;
    Ref<UIHeldBar> m_Progress;
    float m_ExpDelay = 3;     // Seconds before the copies count up.
    Ref<UIGoodsIcon> m_Extra; // The inactive prototype, cloned for each further reward.
};

// The alien that got away, and a way to the shop.
class KSUIYouLose final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("ModelParent", &KSUIYouLose::m_ModelParent);
        type.Field("Sound", &KSUIYouLose::m_Sound);
        type.Field("Music", &KSUIYouLose::m_Music);
        type.Field("ExitButton", &KSUIYouLose::m_ExitButton);
        type.Method("OnGUIGotoShop", &KSUIYouLose::OnGUIGotoShop);
    }

    void OnEnable() override;

private:
    void OnGUIGotoShop();

    Ref<SceneObject> m_ModelParent, m_ExitButton;
    Asset<Sound> m_Sound, m_Music;
};

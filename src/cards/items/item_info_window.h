// One material or fragment, and what the player can do with it: craft its target, or sell it once that is a limited
// card which is owned already.
#pragma once

#include "engine/audio/sound.h"
#include "lobby/goods/card_view.h"
#include "lobby/goods/count_stepper.h"
#include "lobby/goods/goods_windows.h"
#include "lobby/goods/price.h"
#include "lobby/goods/tag_row.h"
#include "ui/windows/animated_window.h"

class UIItemInfoWindow final : public UIAnimatedWindow, public IItemInfoWindow
{
public:
    static void Describe(auto& type)
    {
        UIAnimatedWindow::Describe(type);
        type.Field("Item", &UIItemInfoWindow::m_MainItem);
        type.Field("Description", &UIItemInfoWindow::m_Description);
        type.Field("Tags", &UIItemInfoWindow::m_Tags);
        type.Field("NoTarget", &UIItemInfoWindow::m_NoTargetFrame);
        type.Field("SynthFrame", &UIItemInfoWindow::m_SynthFrame);
        type.Field("SellFrame", &UIItemInfoWindow::m_SellFrame);
        type.Field("Target", &UIItemInfoWindow::m_SynthItem);
        type.Field("TargetName", &UIItemInfoWindow::m_SynthNameText);
        type.Field("SynthCount", &UIItemInfoWindow::m_SynthCount);
        type.Field("Synth", &UIItemInfoWindow::m_SynthButton);
        type.Field("SellCount", &UIItemInfoWindow::m_SellCount);
        type.Field("Earnings", &UIItemInfoWindow::m_SellEarnText);
        type.Field("Sell", &UIItemInfoWindow::m_SellButton);
        type.Field("Effect", &UIItemInfoWindow::m_SynthVFX);
        type.Field("Sound", &UIItemInfoWindow::m_SfxSynth);
        type.Method("CountChanged", &UIItemInfoWindow::ShowTotals);
        type.Method("Synthesize", &UIItemInfoWindow::OnButtonClicked_Synth);
        type.Method("Sell", &UIItemInfoWindow::OnButtonClicked_Sell);
        type.Method("ShowTarget", &UIItemInfoWindow::OnButtonClicked_SynthTargetInfo);
    }

    void Show(std::int64_t item, IGenericWindowHandler* handler) override;

    void OnAssignForeground() override;
    void OnLateUpdate() override;

private:
    enum class Model
    {
        None,
        Sale,
        Synthesize
    };

    const CoreObjects::Item* Source() const { return CoreObjects::Item::Resolve(m_Item); }
    CoreID Target() const { return CoreID::FromCombined(Source()->SynthesisTarget()); }
    Model SelectModel() const;

    void Assign(std::int64_t item); // With a count of 0.
    void Refresh();
    void ShowTotals();
    void OnButtonClicked_Synth();
    void OnButtonClicked_Sell();
    void OnButtonClicked_SynthTargetInfo();
    template <class Request, class Body> RoutineOf<bool> CoSpend(Request request, Body body);
    Routine DoSynth(CoreID source, int count);
    Routine DoSale(CoreID source, int count);

    Ref<UICardInfoVisual> m_MainItem, m_SynthItem;
    Ref<Label> m_Description, m_SynthNameText, m_SellEarnText;
    Ref<UITagRow> m_Tags;
    Ref<SceneObject> m_NoTargetFrame, m_SynthFrame, m_SellFrame, m_SynthVFX;
    Ref<UICountStepper> m_SynthCount, m_SellCount;
    Ref<UIPayButton> m_SynthButton;
    Ref<Button> m_SellButton;
    Asset<Sound> m_SfxSynth;

    std::int64_t m_Item = 0;
    RecordWatch m_Records;
    KSObjectCoroutine m_Work{*this}; // Its two requests.
};

#include "cards/items/item_info_window.h"

#include "app/content/content_collection.h"
#include "app/tools/number_text.h"
#include "cards/items/crafted_card_window.h"
#include "coreobjects/global_string.h"
#include "datacenters/cards/limited_goods.h"
#include "datacenters/data_center.h"
#include "datacenters/items.h"
#include "kit/localization.h"
#include "lobby/lobby_work.h"
#include "net/client/goods/cards.h"
#include "net/client/goods/shop.h"

using KESTOVA::Coroutines::CoroutineManager;

REGISTER_COMPONENT(UIItemInfoWindow, "ItemInfoWindow");

// The player's entity of an item or a card; the empty id when there is none.
static CoreID EntityIDOf(const CoreID& id)
{
    const CoreObject* entity = KSItemDataCenter::GetHoldItem(DataCenter::Account(), id.ID);
    if (id.Category == CoreObjects::Card::Category)
        entity = OwnCard(id.ID).entityData();
    return entity ? entity->ID() : CoreID();
}

void UIItemInfoWindow::Show(std::int64_t item, IGenericWindowHandler* handler)
{
    if (!CoreObjects::Item::Resolve(item))
        return Log::Error(Format("Item:{0} data not found", item));
    UIAnimatedWindow::Show(handler);
    Assign(item);
}

void UIItemInfoWindow::OnAssignForeground()
{
    SetActive(m_SynthVFX, false);
    UIAnimatedWindow::OnAssignForeground();
}

void UIItemInfoWindow::OnLateUpdate()
{
    if (m_Records.Changed() && Source())
        Refresh();
}

UIItemInfoWindow::Model UIItemInfoWindow::SelectModel() const
{
    if (IsSpareFragment(DataCenter::Account(), *Source()))
        return Source()->Sale() > 0 ? Model::Sale : Model::None;
    return ResolveID<CoreObjects::Card>(Target()) || ResolveID<CoreObjects::Item>(Target()) ? Model::Synthesize
                                                                                            : Model::None;
}

void UIItemInfoWindow::Assign(std::int64_t item)
{
    m_Item = item;
    const WLMaterial& entry = WLAssets::GetMaterial(item);
    m_MainItem->AssignAsItem(item, true);
    SetText(m_TitleText, GoodsLook::Of(Source()->ID()).Name);
    SetText(m_Description, WLLocalization::Get(entry.DescriptionID));
    std::vector<int> tags = entry.TagList;
    tags.insert(tags.begin(), RarityTagID(Source()->MaterialRarity()));
    m_Tags->Show(tags);
    m_SynthCount->Show(0, 0, 0);
    m_SellCount->Show(0, 0, 0);
    Refresh();
}

void UIItemInfoWindow::Refresh()
{
    const Model model = SelectModel();
    SetActive(m_NoTargetFrame, model == Model::None);
    SetActive(m_SynthFrame, model == Model::Synthesize);
    SetActive(m_SellFrame, model == Model::Sale);

    const int held = static_cast<int>(CountHeld(Source()->ID())), each = Source()->SynthesisCount();
    const int maximum = each > 0 ? held / each : 0;
    m_SynthCount->Show(m_SynthCount->Count(), 0, KSLimitDataCenter::IsLimit(Target()) ? std::min(maximum, 1) : maximum);
    m_SellCount->Show(m_SellCount->Count(), 0, held);
    ShowTotals();
    if (model != Model::Synthesize)
        return;
    SetText(m_SynthNameText, GoodsLook::Of(Target()).Name);
    if (Target().Category == CoreObjects::Card::Category)
        m_SynthItem->Assign(OwnCard(Target().ID));
    else
        m_SynthItem->AssignAsItem(Target().ID, true);
}

void UIItemInfoWindow::ShowTotals()
{
    m_SynthButton->Show({Currency::Gold, std::int64_t{m_SynthCount->Count()} * Source()->SynthesisCost()});
    m_SynthButton->Interactable(m_SynthCount->Count() > 0);
    const std::int64_t earnings = std::int64_t{m_SellCount->Count()} * Source()->Sale();
    SetText(m_SellEarnText, Format("+{0}<sprite=0>", KSGameTools::NumberText(earnings)));
    SetInteractable(m_SellButton, m_SellCount->Count() > 0);
}

void UIItemInfoWindow::OnButtonClicked_SynthTargetInfo()
{
    if (m_Work)
        return;
    if (Target().Category == CoreObjects::Card::Category)
        return ShowGoodsInfo(Target());
    Assign(Target().ID);
    SetActive(m_SynthVFX, false);
    StartTask(OnFade(true));
}

void UIItemInfoWindow::OnButtonClicked_Synth()
{
    if (!m_Work)
        CoroutineManager::Start(m_Work, DoSynth(Source()->ID(), m_SynthCount->Count()));
}

void UIItemInfoWindow::OnButtonClicked_Sell()
{
    if (!m_Work)
        CoroutineManager::Start(m_Work, DoSale(Source()->ID(), m_SellCount->Count()));
}

// Sends a request that consumes some of the shown item. Returns whether it succeeded; shows no error.
template <class Request, class Body> RoutineOf<bool> UIItemInfoWindow::CoSpend(Request request, Body body)
{
    SetInteractable(m_CloseButton, false); // The answer is about the shown item.
    const auto answer = co_await RequestAnswerOnce(request, body);
    SetInteractable(m_CloseButton, true);
    Assign(m_Item);
    co_return !answer.isError();
}

Routine UIItemInfoWindow::DoSynth(CoreID source, int count)
{
    const CoreID target = Target();
    const SynthEvent event{{EntityIDOf(source), EntityIDOf(target)}, {{0, 1, count}}};
    if (!co_await CoSpend(WLClient::Synthesis, event))
        co_return;
    if (target.Category == CoreObjects::Card::Category && KSLimitDataCenter::IsLimit(target)) {
        const GoodsLook card = GoodsLook::Of(target);
        const std::string subtitle = WLLocalization::Get(KSGlobalString::CARD_CONSTELLATION_LEGEND);
        if (CountHeld(source) == 0)
            Close();
        co_await ShowWindow<UIShowSynthesizeWindow>("SHOW_SYNTHESIZE_WINDOW", card.Picture, card.Name, subtitle);
    } else {
        SetActive(m_SynthVFX, false);
        SetActive(m_SynthVFX, true);
        AudioManager::PlaySound(m_SfxSynth);
    }
}

Routine UIItemInfoWindow::DoSale(CoreID source, int count)
{
    const std::map<CoreID, std::int32_t> sold{{EntityIDOf(source), count}};
    co_await CoSpend(WLClient::Sale, sold);
    if (CountHeld(source) == 0)
        Close();
}

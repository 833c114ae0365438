#include "shop/chests/chest_popups.h"

#include "app/tools/chest_texts.h"
#include "app/tools/models.h"
#include "app/tools/number_text.h"
#include "datacenters/arenas.h"
#include "datacenters/chests/chest_config.h"
#include "datacenters/data_center.h"
#include "datacenters/game_config.h"
#include "engine/ui/pointer.h"
#include "kit/audio/audio_manager.h"
#include "kit/localization.h"
#include "lobby/goods/goods_icon.h"
#include "lobby/lobby.h"
#include "shop/chests/chest_info.h"
#include "ui/widgets/child_list.h"
#include "ui/windows/animated_tag_window.h"
#include "ui/windows/animated_window.h"

using CoreObjects::ChestConfig;

// The chance of each rarity.
class UIChanceOfChestPopupWindow : public UIAnimatedTagWindow, public OnClick
{
public:
    static void Describe(auto& type)
    {
        UIAnimatedTagWindow::Describe(type);
        type.Field("Percent", &UIChanceOfChestPopupWindow::m_Percent);
    }

    void Show(Ref<RectTransform> tagTo, const ChestConfig* chest)
    {
        constexpr int CommonText = 1091141; // Those of the other rarities follow.
        const auto contents = KSChestConfigDataCenter::GetChestConfig(chest->SerialNumber());
        const float chances[] = {contents.NormalProb, contents.RareProb, contents.EpicProb, contents.LegendaryProb};
        for (int i = 0; i < std::ssize(chances); ++i)
            SetText(m_Percent.at(i), Format(WLLocalization::Get(CommonText + i), chances[i]));
        if (tagTo)
            UIAnimatedTagWindow::Show(*tagTo);
    }

    void Click(PointerEvent&) override { Close(); }

private:
    std::vector<Ref<Label>> m_Percent;
};
REGISTER_COMPONENT(UIChanceOfChestPopupWindow, "ChestOddsPopup");

// The same, below all that the chest holds.
class UIArenaChestPopupWindow final : public UIChanceOfChestPopupWindow
{
public:
    static void Describe(auto& type)
    {
        UIChanceOfChestPopupWindow::Describe(type);
        type.Field("Gold", &UIArenaChestPopupWindow::m_ResourceText);
        type.Field("Stones", &UIArenaChestPopupWindow::m_StonesText);
        type.Field("Cards", &UIArenaChestPopupWindow::m_CardCountText);
        type.Field("Odds", &UIArenaChestPopupWindow::m_Odds);
        type.Field("Rare", &UIArenaChestPopupWindow::m_RareCountText);
        type.Field("Image", &UIArenaChestPopupWindow::m_ChestImage);
        type.Field("GuaranteedCards", &UIArenaChestPopupWindow::m_GuaranteedCardObject);
        type.Field("GuaranteedMaterials", &UIArenaChestPopupWindow::m_GuaranteedMaterialObject);
        type.Field("NothingGuaranteed", &UIArenaChestPopupWindow::m_NoGuaranteedObject);
    }

    void Show(Ref<RectTransform> tagTo, const ChestConfig* chest, Asset<Texture> sprite)
    {
        const auto contents = KSChestConfigDataCenter::GetChestConfig(chest->SerialNumber());
        const bool cards = contents.Rare > 0 || contents.Epic > 0 || contents.Legendary > 0;
        const bool materials =
            contents.Material > 0 || !KSChestConfigDataCenter::GetNewMaterialInfo(chest->ID()).empty();
        SetText(m_TitleText, WLLocalization::Get(chest->NameID()));
        ShowFact(m_ResourceText, contents.ResourceMin > 0, ChestGoldText(chest->SerialNumber()));
        ShowFact(m_StonesText, contents.StoneMin > 0, KSGameTools::RangeText(contents.StoneMin, contents.StoneMax));
        ShowFact(m_CardCountText, contents.Total > 0, KSGameTools::AmountText(contents.Total));
        for (const Ref<SceneObject>& part : m_Odds)
            SetActive(part, contents.Total > 0);
        SetActive(m_GuaranteedCardObject, cards);
        SetActive(m_GuaranteedMaterialObject, materials);
        SetActive(m_NoGuaranteedObject, !cards && !materials && contents.Total > 0);
        SetSprite(m_ChestImage, sprite ? sprite : KSGameTools::Chest2Sprite(chest->Type()));
        SetText(m_RareCountText, KSGameTools::CertainContents(chest->SerialNumber()));
        SetActive(m_RareCountText, cards || materials);
        UIChanceOfChestPopupWindow::Show(tagTo, chest);
    }

private:
    static void ShowFact(const Ref<Label>& value, bool isShown, const std::string& text)
    {
        value->Object().Parent()->Active(isShown);
        value->Text(text);
    }

    Ref<Label> m_ResourceText, m_StonesText, m_CardCountText, m_RareCountText;
    std::vector<Ref<SceneObject>> m_Odds; // Of the cards.
    Ref<Image> m_ChestImage;
    Ref<SceneObject> m_GuaranteedCardObject, m_GuaranteedMaterialObject, m_NoGuaranteedObject;
};
REGISTER_COMPONENT(UIArenaChestPopupWindow, "ChestContentsPopup");

class UIArenaChestInfoWindow final : public UIAnimatedWindow
{
public:
    static void Describe(auto& type)
    {
        UIAnimatedWindow::Describe(type);
        type.Field("Chests", &UIArenaChestInfoWindow::m_ChestRoot);
        type.Field("Cell", &UIArenaChestInfoWindow::m_Cell);
        type.Field("SubTitle", &UIArenaChestInfoWindow::m_SubTitleText);
        type.Field("Gold", &UIArenaChestInfoWindow::m_ResourceText);
        type.Field("DailyCount", &UIArenaChestInfoWindow::m_DailyCountText);
        type.Field("Request", &UIArenaChestInfoWindow::m_RequestCardText);
        type.Field("Donate", &UIArenaChestInfoWindow::m_DonateCardText);
    }

    void Show(std::int64_t serial)
    {
        constexpr int DailyCountText = 1501100003, RequestText = 1501100010, DonateText = 1501100011;
        const auto* const arena = CoreObjects::ArenaConfig::Resolve(serial);
        if (!arena)
            return;
        const CoreObjects::GameConfig& rules = KSGameConfigDataCenter::GConfig();
        std::vector<int> request = KSArenaConfigDataCenter::GetDonateRequest(arena->Trophy());
        std::vector<int> donate = KSArenaConfigDataCenter::GetDonate(arena->Trophy());
        request.resize(2);
        donate.resize(2);
        SetText(m_SubTitleText, WLLocalization::Get(arena->NameID().First().ID));
        SetText(m_ResourceText, KSGameTools::NumberText(arena->Resource()));
        SetText(m_DailyCountText, Format(WLLocalization::Get(DailyCountText), rules.BattleRewardValidTimesMax()));
        SetText(m_RequestCardText, Format(WLLocalization::Get(RequestText), rules.GuildDonateRequestRefresh() / 3600,
                                          request[0], request[1]));
        SetText(m_DonateCardText, Format(WLLocalization::Get(DonateText), donate[0], donate[1]));
        UIAnimatedWindow::Show();
        ShowChests(arena->Arena());
    }

private:
    void ShowChests(int arena)
    {
        std::vector<const ChestConfig*> chests;
        for (const ChestConfig* const chest : SheetRows<ChestConfig>())
            if (chest->BuildIn() && chest->Arena() == arena)
                chests.push_back(chest);
        const auto cells = ShowChildren<UIGoodsIcon>(*m_ChestRoot, *m_Cell, chests.size());
        for (std::size_t i = 0; i < cells.size(); ++i) {
            SceneObject& cell = cells[i]->Object();
            cells[i]->Show(KSGameTools::Chest2Sprite(chests[i]->Type()), KSGameTools::AmountText(chests[i]->Total()), 0,
                           WLLocalization::Get(chests[i]->NameID()));
            Event<>& tap = cell.Get<Button>()->OnClick;
            tap.Remove(*this);
            tap.Add(*this, [&cell, chest = chests[i]] { PopupArenaChestInfo(*RectTransform::Of(cell), *chest); });
        }
    }

    Ref<SceneObject> m_ChestRoot;
    Asset<Template> m_Cell;
    Ref<Label> m_SubTitleText, m_ResourceText, m_DailyCountText, m_RequestCardText, m_DonateCardText;
};
REGISTER_COMPONENT(UIArenaChestInfoWindow, "ArenaChestsWindow");

class UIChestRewardWindow final : public UIAnimatedWindow
{
public:
    static void Describe(auto& type)
    {
        UIAnimatedWindow::Describe(type);
        type.Field("Model", &UIChestRewardWindow::m_ChestRewardImage);
        type.Field("Description", &UIChestRewardWindow::m_DescText);
        type.Field("Sound", &UIChestRewardWindow::m_RewardChip);
    }

    Routine Show(std::int64_t serial, int titleID, int descriptionID)
    {
        const ChestConfig* const chest = ChestConfig::Resolve(serial);
        SetText(m_TitleText, WLLocalization::Get(titleID));
        SetText(m_DescText, WLLocalization::Get(descriptionID));
        UIAnimatedWindow::Show();
        ShowChestModel(chest ? chest->Type() : -1, *m_ChestRewardImage);
        const Asset<Sound> sound = m_RewardChip;
        co_await Seconds(0.5);
        AudioManager::PlaySound(sound);
    }

private:
    Ref<SceneObject> m_ChestRewardImage;
    Ref<Label> m_DescText;
    Asset<Sound> m_RewardChip;
};
REGISTER_COMPONENT(UIChestRewardWindow, "ChestRewardWindow");

static Ref<RectTransform> HandleOf(const RectTransform& rect) { return RectTransform::Of(rect.Object()); }

void PopupArenaChestInfo(const RectTransform& tagTo, const ChestConfig& chest, Asset<Texture> sprite)
{
    UILobby::Instance->DoWork(
        ShowWindow<UIArenaChestPopupWindow>("ARENACHESTINFO_POPWINDOW", HandleOf(tagTo), &chest, sprite));
}

void PopupChanceOfChest(const RectTransform& tagTo, const ChestConfig& chest)
{
    UILobby::Instance->DoWork(
        ShowWindow<UIChanceOfChestPopupWindow>("CHANCE_OF_CHEST_POPWINDOW", HandleOf(tagTo), &chest));
}

void ShowArenaChestInfo(std::int64_t arena)
{
    UILobby::Instance->DoWork(ShowWindow<UIArenaChestInfoWindow>("ARENACHESTINFO_WINDOW", arena));
}

void ShowChestRewardWindow(std::int64_t chest, int titleID, int descriptionID)
{
    UILobby::Instance->DoWork(ShowWindow<UIChestRewardWindow>("CHEST_REWARD_WINDOW", chest, titleID, descriptionID));
}

#include "cards/info/card_info_description.h"

#include "app/content/content_collection.h"
#include "app/tools/number_text.h"
#include "cards/info/link_row.h"
#include "coreobjects/global_string.h"
#include "kit/localization.h"
#include "kit/tools/scene_tools.h"
#include "lobby/goods/goods_look.h"
#include "lobby/goods/stat_line.h"
#include "ui/widgets/child_list.h"

#include <span>

REGISTER_COMPONENT(UICardInfoDescription, "CardDescription");

namespace {

// Indexed by the KSGlobalEnum values; 0: no tag.
constexpr int RaceTags[] = {KSGlobalString::CARD_RACE_ORC, KSGlobalString::CARD_RACE_HUMAN,
                            KSGlobalString::CARD_RACE_DEVIL, KSGlobalString::CARD_RACE_FUSION};
constexpr int TypeTags[] = {KSGlobalString::CARD_TYPE_CORE, KSGlobalString::CARD_TYPE_BUILDING,
                            KSGlobalString::CARD_TYPE_ARMY, KSGlobalString::CARD_TYPE_RACE_SKILL,
                            KSGlobalString::CARD_TYPE_COMMON_SKILL};
constexpr int DeployTags[] = {KSGlobalString::CARD_DEPLOY_RULE_FULL_FEILD, 0,
                              KSGlobalString::CARD_DEPLOY_RULE_DEVIL_ARMY};

int TagAt(std::span<const int> tags, int index) { return index >= 0 && index < std::ssize(tags) ? tags[index] : 0; }

std::string StatText(const CardStat& row, int rarity, int level, bool showGain)
{
    if (row.IsHitSpeed())
        return Format(WLLocalization::Get(row.descriptionId), std::get<int>(row.GetShownValue(rarity, level)));
    float gain = 0;
    std::string text = row.GetNextDifferenceValue(rarity, level, gain);
    const CardStat::Value value = row.GetValue(rarity, level);
    if (const int* const number = std::get_if<int>(&value))
        text = Format(WLLocalization::Get(row.descriptionId), KSGameTools::NumberText(*number));
    if (showGain && gain != 0)
        text += Format(" <color=gain><size=26>{0}{1}", gain > 0 ? "+" : "", row.Attribute2Str(gain));
    return text;
}

} // namespace

bool UICardInfoDescription::HasFixedLevels(WLClient::MatchType match)
{
    return match == WLClient::MatchType::FixedCardLevelGame || match == WLClient::MatchType::NonMatchGame;
}

int UICardInfoDescription::TypeTag(const CoreObjects::Card& card) { return TagAt(TypeTags, card.Type()); }

void UICardInfoDescription::Reset(const HeldCard& card, WLClient::MatchType match)
{
    const CoreObjects::Card& record = card.cardData();
    const bool isFixed = HasFixedLevels(match);
    const int level = isFixed ? CardLevels::GetCompetitionRulesCardLV(&record) : card.level();
    m_CardVisual->Assign(card, level);
    RebuildDetail(record, level, !isFixed && card.CanEvolute());
    if (card.isLimit())
        ShowTags(record, {KSGlobalString::CARD_RARITY_CONSTELLATION_LENGENDS});
    else
        ShowTags(record, {RarityTagID(record.Rarity()), TagAt(RaceTags, record.Race())});
}

void UICardInfoDescription::ResetRAW(const CoreObjects::Card& card, int level)
{
    m_CardVisual->Assign(card, level, false);
    RebuildDetail(card, level, false);
    const bool fitsEveryRace = card.Race() == KSGlobalEnum::CARD_RACE::ORC;
    ShowTags(card, {fitsEveryRace ? KSGlobalString::CARD_RACE_COMMON : TagAt(RaceTags, card.Race())});
}

void UICardInfoDescription::ShowTags(const CoreObjects::Card& card, std::vector<int> tags)
{
    tags.push_back(TypeTag(card));
    tags.push_back(TagAt(DeployTags, card.DeployRule()));
    std::ranges::copy(WLAssets::GetCard(card.SerialNumber()).tagList, std::back_inserter(tags));
    m_Tags->Show(tags);
}

void UICardInfoDescription::RebuildDetail(const CoreObjects::Card& card, int level, bool showGains)
{
    constexpr int DefenceText = 1000008, CriticalText = 1000009;
    for (const Ref<SceneObject>& links : {m_DetailLinkRoot, m_LinkRowRoot}) {
        if (links)
            KSCoreTools::DestroyChildren(*links);
    }
    std::vector<std::pair<std::string, std::string>> stats; // Icons and texts.
    for (const CardStat& row : WLAssets::GetCard(card.SerialNumber()).infoList()) {
        const bool applies =
            row.valueType != CardStat::Formula::CapEffectDamage || card.Type() == KSGlobalEnum::CARD_TYPE::BUILDING;
        if (applies && row.HasPresent(CardStat::Present::Detail))
            stats.emplace_back(row.icon, StatText(row, card.Rarity(), level, showGains));
        if (row.valueType == CardStat::Formula::LevelInterpreted)
            AddLink(row, card.Rarity(), level, showGains);
    }
    if (const auto* const unit = CoreObjects::Unit::Resolve(card.CallID())) {
        stats.emplace_back("powers/shield", Format(WLLocalization::Get(DefenceText), unit->Defence()));
        stats.emplace_back("powers/eye", Format(WLLocalization::Get(CriticalText), unit->Critical()));
    }
    const auto lines = ShowChildren<UIStatLine>(*m_DetailRoot, *m_DetailPrefab, stats.size());
    for (std::size_t i = 0; i < stats.size(); ++i)
        lines[i]->Show(stats[i].first, stats[i].second);
}

void UICardInfoDescription::AddLink(const CardStat& row, int rarity, int level, bool showGains)
{
    const auto* const card = CoreObjects::Card::Resolve(row.linkId);
    if (!m_DetailLinkRoot || !card)
        return;
    SceneObject& block = Instantiate(*m_DetailLinkPrefab, m_DetailLinkRoot.Get());
    block.Get<UICardInfoDescription>()->ResetLink(*card, std::get<int>(row.GetValue(rarity, level)), showGains);
    if (m_LinkRowRoot) {
        UICardInfoDetail& link = *Instantiate(*m_LinkRowPrefab, m_LinkRowRoot.Get()).Get<UICardInfoDetail>();
        link.Show(row.icon, WLAssets::GetCard(card->SerialNumber()).name());
        link.linkedTransform(RectTransform::Of(block));
    }
}

void UICardInfoDescription::ResetLink(const CoreObjects::Card& card, int level, bool showGains)
{
    m_CardVisual->Assign(card.SerialNumber(), level);
    RebuildDetail(card, level, showGains);
    m_Tags->Show(WLAssets::GetCard(card.SerialNumber()).tagList);
}

/*
 * Loads the presentation data and finds entries by ID. Decode sorts both lists once, which the
 * binary search in Find depends on, and an unknown ID gives a default entry instead of an error.
 */
#include "app/content/content_collection.h"

#include "coreobjects/global_define.h"

#include <algorithm>

namespace {

template <class Entry> const Entry& Find(const std::vector<Entry>& entries, std::int64_t id, const Entry& otherwise)
{
    // lower_bound stops at the first ID that isn't smaller, so equality still has to be checked:
    // among 3, 5 and 9, a search for 6 stops at 9 and returns the default.
    const auto found = std::ranges::lower_bound(entries, id, {}, &Entry::ID);
    return found != entries.end() && found->ID == id ? *found : otherwise;
}

} // namespace

std::shared_ptr<WLContentCollection> WLContentCollection::Decode(const std::string& yaml, const std::string& name)
{
    auto collection = DescribedAsset::Decode(yaml, name);
    std::ranges::sort(collection->m_Cards, {}, &WLCard::ID);
    std::ranges::sort(collection->m_Materials, {}, &WLMaterial::ID);
    return collection;
}

const WLCard& WLContentCollection::GetCard(std::int64_t id) const { return Find(m_Cards, id, m_DefaultCard); }

const WLMaterial& WLContentCollection::GetMaterial(std::int64_t id) const
{
    return Find(m_Materials, id, m_DefaultMaterial);
}

const WLCard& WLContentCollection::GetRace(KSGlobalEnum::RACE_TYPE race) const
{
    constexpr int towers[] = {KSGlobalDefine::HUMAN_TOWER_CARD_ID, KSGlobalDefine::DEVIL_TOWER_CARD_ID,
                              KSGlobalDefine::FUSION_TOWER_CARD_ID};
    // The race's value is the index into towers, so the table must keep the enum's order. A value
    // outside it gets the default card.
    const auto index = static_cast<std::size_t>(race);
    return index < std::size(towers) ? GetCard(towers[index]) : m_DefaultCard;
}

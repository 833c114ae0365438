/*
 * Resolves what a guide step names into live scene objects or card views. An ObjectFinder first
 * settles its path, its own or one kept under a key, then queries the scene; a CardFinder settles
 * a card's number and asks the open card page for it. Lookups run anew on each call, and what
 * isn't found is null.
 */
#include "guide/machine/finders.h"

#include "cards/page/card_page.h"
#include "engine/services/stored_settings.h"
#include "kit/tools/object_query.h"
#include "kit/tools/scene_tools.h"
#include "kit/user_data.h"
#include "net/client/goods/open_chest.h"

namespace Guides {

std::string ObjectFinder::Path() const
{
    if (!m_IsReplacePath)
        return m_Path;
    return m_eReplacePathType == ReplacePathType::Cache ? KSGameData.GetData<std::string>(m_KeyOfReplacePath)
                                                        : StoredSettings::Text(m_KeyOfReplacePath);
}

SceneObject* ObjectFinder::FindGameObject() const
{
    const std::string path = Path();
    return path.empty() ? nullptr : ObjectQuery::Find(path);
}

SceneObject* ObjectFinder::Need() const
{
    const std::string path = Path();
    // An empty path gives null without a warning; only a path that leads nowhere is logged.
    return path.empty() ? nullptr : FindOrWarn(ObjectQuery::Find(path), "Guide", path);
}

SceneObject* ObjectFinder::FindInactive() const
{
    const std::string path = Path();
    const std::size_t slash = path.rfind('/');
    SceneObject* const active = FindGameObject();
    // The query finds active objects only, so "PageBar/Shop" is split: "PageBar" is queried and
    // "Shop" sought among its children. A path without a slash has no parent to search.
    SceneObject* const parent = active || slash == path.npos ? nullptr : ObjectQuery::Find(path.substr(0, slash));
    return parent ? KSCoreTools::GetChildByEquals(*parent, std::string_view(path).substr(slash + 1)) : active;
}

// The card that the last chest has brought; 0: none.
static std::int64_t CardOfChest(KSGlobalEnum::CARD_RARITY minRarity)
{
    // Takes the first match in the chest's order, not the rarest; rewards that don't resolve to a
    // card are passed over.
    for (const auto& reward : WLClient::ChestResult().CardInfo) {
        const auto* const held = CoreObjects::CardEntity::Resolve(reward.ID);
        const auto* const card = held ? CoreObjects::Card::Resolve(held->Template()) : nullptr;
        if (card && card->Rarity() >= static_cast<int>(minRarity))
            return card->SerialNumber();
    }
    return 0;
}

UICard* CardFinder::FindCard() const
{
    if (!UICardPage::Instance)
        return nullptr;
    switch (m_Source) {
    case SourceType::Backpack:
        return UICardPage::Instance->FindCard(m_CardID);
    case SourceType::OpenChest:
        return UICardPage::Instance->FindCard(CardOfChest(m_MinRarity));
    case SourceType::Cache:
        return UICardPage::Instance->FindCard(KSGameData.GetData<std::int64_t>(m_CacheKey));
    }
    return nullptr;
}

} // namespace Guides

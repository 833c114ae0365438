// The presentation data of all cards and materials: content/data/module/contentcollection/contentcollection.yaml.
//
//   image.Sprite(WLAssets::GetCard(serial).largeImage);
#pragma once

#include "app/content/card_presentation.h"
#include "app/content/material_presentation.h"
#include "coreobjects/global_enum.h"
#include "engine/core/assets/described_asset.h"
#include "engine/core/assets/templates.h"

class WLContentCollection final : public DescribedAsset<WLContentCollection>
{
public:
    static constexpr std::string_view Folder = "data";
    static std::shared_ptr<WLContentCollection> Decode(const std::string& yaml, const std::string& name);

    static void Describe(auto& type)
    {
        type.Field("DefaultCard", &WLContentCollection::m_DefaultCard);
        type.Field("DefaultMaterial", &WLContentCollection::m_DefaultMaterial);
        type.Field("Cards", &WLContentCollection::m_Cards);
        type.Field("Materials", &WLContentCollection::m_Materials);
    }

    // An unlisted id returns the default entry.
    const WLCard& GetCard(std::int64_t id) const;
    const WLMaterial& GetMaterial(std::int64_t id) const;
    const WLCard& DefaultCard() const { return m_DefaultCard; }
    const WLMaterial& DefaultMaterial() const { return m_DefaultMaterial; }
    bool HasCard(std::int64_t id) const { return &GetCard(id) != &m_DefaultCard; }
    const WLCard& GetRace(KSGlobalEnum::RACE_TYPE race) const; // The card of the race's tower.

private:
    WLCard m_DefaultCard;
    WLMaterial m_DefaultMaterial;
    std::vector<WLCard> m_Cards; // Sorted by id.
    std::vector<WLMaterial> m_Materials;
};

namespace WLAssets {

// The active collection. Start-up sets it; until then every entry is empty.
inline Asset<WLContentCollection> Collection = std::make_shared<WLContentCollection>();

inline const WLCard& GetCard(std::int64_t id) { return Collection->GetCard(id); }
inline const WLMaterial& GetMaterial(std::int64_t id) { return Collection->GetMaterial(id); }

} // namespace WLAssets

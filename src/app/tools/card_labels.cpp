#include "app/tools/card_labels.h"

#include "app/content/sprite_manager.h"
#include "coreobjects/global_define.h"
#include "coreobjects/global_string.h"
#include "coreobjects/records/cards.h"
#include "engine/core/assets/templates.h"
#include "kit/localization.h"

namespace KSGameTools {

namespace {

struct NameAndColor
{
    int TextID = 0;
    std::string_view ThemeColor = {};
    std::string_view Name = {};
};

// From common on.
constexpr NameAndColor Rarities[] = {
    {KSGlobalString::CARD_RARITY_COMMON, "common-text"},
    {KSGlobalString::CARD_RARITY_RARE, "rare"},
    {KSGlobalString::CARD_RARITY_EPIC, "epic"},
    {KSGlobalString::CARD_RARITY_LENGENDARY, "legendary"},
};

constexpr NameAndColor SubTypes[] = {
    {KSGlobalString::CARD_SUBTYPE_GALACTIC, "armored", "Armored"},
    {KSGlobalString::CARD_SUBTYPE_SOLAR, "biter", "Biter"},
    {KSGlobalString::CARD_SUBTYPE_TERRAN, "form-changer", "FormChanger"},
    {KSGlobalString::CARD_SUBTYPE_LUNAR, "energized", "Energized"},
    {KSGlobalString::CARD_SUBTYPE_COSMIC, "spitter", "Spitter"},
};

constexpr std::pair<std::string_view, int> CardClasses[] = {
    {KSGlobalDefine::CARD_CLASS_CC, KSGlobalString::CARD_CLASS_CC},
    {KSGlobalDefine::CARD_CLASS_DD, KSGlobalString::CARD_CLASS_DD},
    {KSGlobalDefine::CARD_CLASS_RAPID, KSGlobalString::CARD_CLASS_RAPID},
    {KSGlobalDefine::CARD_CLASS_HEALER, KSGlobalString::CARD_CLASS_HEALER},
    {KSGlobalDefine::CARD_CLASS_SUPPORT, KSGlobalString::CARD_CLASS_SUPPORT},
    {KSGlobalDefine::CARD_CLASS_TANK, KSGlobalString::CARD_CLASS_TANK},
};

constexpr std::pair<CoreObjects::EGuildIdentity, int> GuildRanks[] = {
    {CoreObjects::EGuildIdentity::Leader, KSGlobalString::GUILD_IDENTITY_LEADER},
    {CoreObjects::EGuildIdentity::CoLeader, KSGlobalString::GUILD_IDENTITY_CO_LEADER},
    {CoreObjects::EGuildIdentity::Officer, KSGlobalString::GUILD_IDENTITY_OFFICER},
    {CoreObjects::EGuildIdentity::Trainee, KSGlobalString::GUILD_IDENTITY_TRAINEE},
};

NameAndColor LookOf(int rarity)
{
    return rarity >= 1 && rarity <= std::ssize(Rarities) ? Rarities[rarity - 1] : NameAndColor{};
}

NameAndColor LookOf(CoreObjects::ESubType subType)
{
    const auto index = static_cast<std::size_t>(subType);
    return index < std::size(SubTypes) ? SubTypes[index] : NameAndColor{};
}

// 0 when the table lacks the key.
int TextIDOf(const auto& table, const auto& key)
{
    for (const auto& [known, textID] : table) {
        if (known == key)
            return textID;
    }
    return 0;
}

Color ThemeColorOrWhite(std::string_view name) { return Theme::Current()->FindColor(name).value_or(Color{1, 1, 1, 1}); }

} // namespace

std::string Rarity2String(int rarity) { return WLLocalization::Get(LookOf(rarity).TextID); }

Color Rarity2Color(int rarity) { return ThemeColorOrWhite(LookOf(rarity).ThemeColor); }

std::string RarityWithColor(int rarity)
{
    const std::string name = Rarity2String(rarity);
    return name.empty() ? "" : Format("<color={0}>{1}</color>", LookOf(rarity).ThemeColor, name);
}

void Rarity2Star(int rarity, SceneObject& parent)
{
    const std::size_t stars = LookOf(rarity).TextID != 0 ? rarity + 1 : 2;
    for (std::size_t i = 0; i < parent.ChildCount(); ++i)
        parent.Child(i).Active(i < stars);
}

std::string SubTypeName(CoreObjects::ESubType subType) { return std::string(LookOf(subType).Name); }

Color PropertyToColor(CoreObjects::ESubType subType, bool dark)
{
    return ThemeColorOrWhite(std::string(LookOf(subType).ThemeColor) + (dark ? "-dark" : ""));
}

Asset<Picture> Property2Sprite(CoreObjects::ESubType subType)
{
    return KSSpriteManager::GetSprite(LookOf(subType).Name);
}

int GetCardSubTypeStringID(std::int64_t card)
{
    const auto* const record = CoreObjects::Card::Resolve(card);
    return record ? LookOf(record->SubType()).TextID : 0;
}

int GetCardClassStringID(std::int64_t card)
{
    const auto* const record = CoreObjects::Card::Resolve(card);
    return record ? TextIDOf(CardClasses, record->Icon()) : 0;
}

std::string GuildIdentity2String(CoreObjects::EGuildIdentity rank)
{
    return WLLocalization::Get(TextIDOf(GuildRanks, rank));
}

} // namespace KSGameTools

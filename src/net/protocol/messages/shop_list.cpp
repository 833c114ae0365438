/*
 * Reads and writes a shop stall whose articles have a format that depends on the stall's type. The
 * type stands before the articles, so Unpack already knows it when ReadItem has to pick the
 * format. Pack writes whichever struct each variant holds.
 */
#include "net/protocol/messages/shop_list.h"

namespace {

// Reads one article in the stall type's format; nothing for types without a list.
void ReadItem(CoreObjects::EShopType type, MessageReader& reader, std::vector<WLShopItem>& items)
{
    using enum CoreObjects::EShopType;
    switch (type) {
    case Card:
        items.push_back(reader.Read<WLShopItemCard>());
        break;
    case Material:
        items.push_back(reader.Read<WLShopItemMaterial>());
        break;
    case Alien:
        items.push_back(reader.Read<WLShopItemAlien>());
        break;
    case ArenaPack:
        items.push_back(reader.Read<WLShopItemArenaPack>());
        break;
    case ChestOffer:
        items.push_back(reader.Read<WLShopItemChestOffer>());
        break;
    case FreeChest:
        items.push_back(reader.Read<WLShopFreeChest>());
        break;
    case OneGrid:
    case TwoGrid:
    case ThreeGrid:
    case Zodiac:
        items.push_back(reader.Read<WLShopItemGrid>());
        break;
    default:
        // Banners are matched as a range, so a type numbered between the two is read as a grid
        // too. Any other type consumes no bytes: its count must be 0, or Refresh is read from the
        // wrong place.
        if (type >= Banner1 && type <= Banner20)
            items.push_back(reader.Read<WLShopItemGrid>());
    }
}

} // namespace

WLShop WLShop::Unpack(MessageReader& reader)
{
    WLShop shop;
    shop.ID = reader.Int64();
    shop.Type = reader.Read<CoreObjects::EShopType>();
    for (std::size_t left = reader.Count(reader.Int32(), 1); left > 0; --left)
        ReadItem(shop.Type, reader, shop.Items);
    shop.Refresh = reader.Int64();
    return shop;
}

void WLShop::Pack(MessageWriter& writer) const
{
    writer.Int64(ID);
    writer.Write(Type);
    writer.Int32(static_cast<std::int32_t>(Items.size()));
    // No tag tells the article's kind, so it must be the one that ReadItem expects for Type. A
    // WLShopItemAlien in a Card stall would leave its IsUnlock unread and shift all that follows.
    for (const WLShopItem& item : Items)
        std::visit([&](const auto& article) { writer.Write(article); }, item);
    writer.Int64(Refresh);
}

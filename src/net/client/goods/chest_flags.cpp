#include "net/client/goods/chest_flags.h"

#include "net/client/session.h"

#include <map>
#include <set>

namespace KSGameTools {

namespace {

struct ChestFlags
{
    std::multiset<std::int64_t> SkipWindow, ShowAPEffect; // one entry per pending chest of the kind
    std::map<std::int64_t, std::string> SetKey;
};

ChestFlags& GetChestFlags() { return WLClient::Session::Current().Get<ChestFlags>(); }

} // namespace

void AddSkipChestWindow(std::int64_t chest, bool showAPEffect)
{
    GetChestFlags().SkipWindow.insert(chest);
    if (showAPEffect)
        GetChestFlags().ShowAPEffect.insert(chest);
}

bool RemoveSkipChestWindow(std::int64_t chest)
{
    GetChestFlags().ShowAPEffect.extract(chest);
    return !GetChestFlags().SkipWindow.extract(chest).empty();
}

bool GetShowChestAPEffect(std::int64_t chest) { return GetChestFlags().ShowAPEffect.contains(chest); }

void AddSetKeyChest(std::int64_t chest, std::string key) { GetChestFlags().SetKey[chest] = std::move(key); }

std::optional<std::string> TryGetSetKeyChest(std::int64_t chest)
{
    const auto found = GetChestFlags().SetKey.find(chest);
    return found == GetChestFlags().SetKey.end() ? std::nullopt : std::optional(found->second);
}

bool RemoveSetKeyChest(std::int64_t chest) { return GetChestFlags().SetKey.erase(chest) > 0; }

} // namespace KSGameTools

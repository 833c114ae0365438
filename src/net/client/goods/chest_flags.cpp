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

ChestFlags& TheChestFlags() { return WLClient::Session::Current().Get<ChestFlags>(); }

} // namespace

void AddSkipChestWindow(std::int64_t chest, bool showAPEffect)
{
    TheChestFlags().SkipWindow.insert(chest);
    if (showAPEffect)
        TheChestFlags().ShowAPEffect.insert(chest);
}

bool RemoveSkipChestWindow(std::int64_t chest)
{
    TheChestFlags().ShowAPEffect.extract(chest);
    return !TheChestFlags().SkipWindow.extract(chest).empty();
}

bool GetShowChestAPEffect(std::int64_t chest) { return TheChestFlags().ShowAPEffect.contains(chest); }

void AddSetKeyChest(std::int64_t chest, std::string key) { TheChestFlags().SetKey[chest] = std::move(key); }

std::optional<std::string> TryGetSetKeyChest(std::int64_t chest)
{
    const auto found = TheChestFlags().SetKey.find(chest);
    return found == TheChestFlags().SetKey.end() ? std::nullopt : std::optional(found->second);
}

bool RemoveSetKeyChest(std::int64_t chest) { return TheChestFlags().SetKey.erase(chest) > 0; }

} // namespace KSGameTools

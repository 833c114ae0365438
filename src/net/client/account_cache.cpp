#include "net/client/account_cache.h"

#include "engine/services/stored_settings.h"
#include "kit/saved_keys.h"
#include "net/client/login.h"

namespace KSGameTools {

Event<> OnBackpackCache;

void AccountCache(bool includeBackpack)
{
    const CoreObjects::Account* const account = WLClient::Account();
    if (!account)
        return;
    StoredSettings::SetInt(KSGlobalDefine::SAVEKEY_CACHE_GOLD, account->Gold());
    StoredSettings::SetInt(KSGlobalDefine::SAVEKEY_CACHE_STONE, account->Diamond());
    StoredSettings::SetInt(KSGlobalDefine::SAVEKEY_CACHE_AP, account->ActionPoint());
    if (includeBackpack)
        OnBackpackCache();
}

} // namespace KSGameTools

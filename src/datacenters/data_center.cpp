/*
 * Holds the inputs that the client sets, and lends out one shared empty account, created on first
 * need, while nobody is signed in.
 */
#include "datacenters/data_center.h"

#include <memory>

namespace DataCenter {

Sources Outside;

const CoreObjects::Account& Account()
{
    if (const CoreObjects::Account* const account = Outside.Account())
        return *account;
    static const std::unique_ptr<CoreObject> s_EmptyAccount =
        CoreObjectManager::Instance().createProxy(CoreObjects::Account::Category);
    return dynamic_cast<const CoreObjects::Account&>(*s_EmptyAccount);
}

} // namespace DataCenter

#include "net/client/login.h"

#include "base/format.h"
#include "base/log.h"
#include "coreobjects/core_object_manager.h"
#include "kit/ks_data_cache.h"

namespace WLClient {

namespace {

struct LoginState : EngineObject
{
    LoginState()
    {
        KSDataCache::OnClear.Add(*this, [this] { Account = 0; });
    }

    std::int64_t Account = 0; // The record's serial; 0: nobody is logged in.
};

LoginState& State() { return Session::Current().Get<LoginState>(); }

} // namespace

CoreObjects::Account* Account()
{
    const std::int64_t serial = State().Account;
    const bool there = CoreObjectManager::Instance().contains({std::string(CoreObjects::Account::Category), serial});
    return there ? CoreObjects::Account::Resolve(serial) : nullptr;
}

std::int64_t AccountSerial() { return State().Account; }

void Receive(NetUniversalRequestAck&& answer)
{
    switch (answer.requestID) {
    case RequestID::Login:
    case RequestID::LoginAI:
        Finish<NetLogin>(std::move(answer));
        break;
    default:
        break;
    }
}

void Receive(NetGetPlayerInfoAck&& answer)
{
    State().Account = answer.AccId;
    Finish<NetGetPlayerInfo>(std::move(answer));
}

} // namespace WLClient

// Links players to their accounts on a platform's games service, by which another device can log them in.
#pragma once

#include "net/protocol/messages/login.h"

#include <functional>

class GameServer;
class ServerPlayer;

struct PlatformAccount
{
    WLClient::SocialIDType Type;
    std::string ID;
};

// A server service. The id alone proves nothing, so it is trusted only once the platform has confirmed it.
class PlatformAccounts
{
public:
    explicit PlatformAccounts(GameServer& server) : m_Server(server) {}

    // Asks the platform whether that account is signed in on the device. Empty on a server that has no way to ask, such
    // as the local one, which then links nobody.
    std::function<bool(const PlatformAccount& account, std::string_view deviceID)> Confirm;

    bool IsConfirmed(const PlatformAccount& account, std::string_view deviceID) const;
    ServerPlayer* FindOwner(const PlatformAccount& account) const;
    void Link(const PlatformAccount& account, ServerPlayer& player);

private:
    GameServer& m_Server;
};

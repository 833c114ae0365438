#include "server/server_accounts.h"

#include "base/digest.h"
#include "base/format.h"
#include "base/log.h"
#include "base/numbers.h"
#include "engine/core/data_node.h"
#include "server/game_server.h"
#include "server/new_player.h"

namespace {

constexpr const char* Ending = ".json";

// Files and records hold no code that logs anybody in.
std::string DigestOf(std::string_view code) { return Digest::Hex(Digest::Sha256(code)); }

CoreValue FromNode(const DataNode& node, const CoreSchemaElement& field)
{
    if (node.GetKind() == DataNode::Kind::List) {
        std::vector<CoreID> ids;
        for (const DataNode& id : node.Items())
            ids.push_back(CoreID::FromCombined(id.Scalar()));
        return CoreIDs(std::move(ids));
    }
    return CoreValue(node.Scalar()).To(field.Type);
}

} // namespace

ServerAccounts::ServerAccounts(GameServer& server, Files::Path folder) : m_Server(server), m_Folder(std::move(folder))
{
    std::error_code notThereYet;
    for (const auto& entry : std::filesystem::directory_iterator(m_Folder, notThereYet)) {
        const Files::Path& file = entry.path();
        const auto number = Numbers::ParseInt64(file.stem().string());
        if (file.extension() != Ending || !number)
            continue;
        m_Server.Records.Reserve(-*number);
        try {
            Load(file);
            Enter(-*number);
        } catch (const std::exception& error) {
            Log::Error(Format("The account in {0} can't be read: {1}", file.string(), error.what()));
        }
    }
}

void ServerAccounts::Load(const Files::Path& file)
{
    const DataNode records = DataNode::FromJson(Files::Read(file).value_or(""), file.string());
    for (const DataNode& node : records.Items()) {
        CoreObject* const record = m_Server.Records.getCoreObject(CoreID::FromCombined(node.Key()));
        if (!record)
            continue;
        m_Server.Records.Reserve(record->SerialNumber());
        for (const DataNode& value : node.Items())
            if (const CoreSchemaElement* const field = record->Schema().getElement(value.Key()))
                record->setAttribute(value.Key(), FromNode(value, *field));
    }
}

ServerPlayer& ServerAccounts::Enter(std::int64_t id)
{
    auto& account = *m_Server.Records.getCoreObject<CoreObjects::Account>(CoreObjects::Account::Category, id);
    account.Status(CoreObjects::EAccountStatus::Offline); // The file may say something else.
    std::unique_ptr<ServerPlayer>& player = m_Players[id];
    player = std::make_unique<ServerPlayer>(m_Server, account, m_Folder / (std::to_string(-id) + Ending));
    return *player;
}

ServerPlayer& ServerAccounts::Create(std::string_view code)
{
    ServerPlayer& player = Enter(m_Server.Records.Make<CoreObjects::Account>().SerialNumber());
    player.Account.RCode(DigestOf(code));
    Equip(player);
    player.Save();
    return player;
}

ServerPlayer* ServerAccounts::Find(std::int64_t id)
{
    const auto found = m_Players.find(id);
    return found == m_Players.end() ? nullptr : found->second.get();
}

ServerPlayer* ServerAccounts::FindByCode(std::string_view code)
{
    const std::string digest = DigestOf(code);
    for (const auto& [id, player] : m_Players)
        if (player->Account.RCode() == digest)
            return player.get();
    return nullptr;
}

/*
 * Turns the Base64 text of a match's players into a WLNetPlayerDataPack, given directly or taken
 * from a game record.
 */
#include "net/protocol/messages/player_data.h"

#include "base/digest.h"

#include <stdexcept>

WLNetPlayerDataPack WLNetPlayerDataPack::Parse(std::string_view b64str)
{
    const std::optional<std::string> bytes = Digest::FromBase64(b64str);
    if (!bytes)
        throw std::runtime_error("the players of a match are no Base64 text");
    return MessageReader(*bytes).Read<WLNetPlayerDataPack>();
}

WLNetPlayerDataPack WLNetPlayerDataPack::ConvertPlayerDataPack(const CoreObjects::GameRecord& record)
{
    // Throws as Parse does if the record's text is corrupt.
    return Parse(record.PlayerData());
}

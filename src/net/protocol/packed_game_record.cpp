/*
 * Packs a stored match into one Base64 text and unpacks it again. ToBase64 decodes the record's
 * player and turn texts and puts their bytes, each behind its length, after four numbers.
 * FromBase64 undoes the outer Base64 and leaves the rest to FromMessage, which must read in the
 * same order.
 */
#include "net/protocol/packed_game_record.h"

#include "base/digest.h"

#include <stdexcept>

namespace {

std::string DecodeRecordText(std::string_view text)
{
    std::optional<std::string> bytes = Digest::FromBase64(text);
    if (!bytes)
        throw std::runtime_error("a game record is no Base64 text");
    // Moved because returning the optional's content by name would copy it.
    return std::move(*bytes);
}

} // namespace

// Four numbers, then the players and the turns as counted blocks.
std::string PackedGameRecord::ToBase64(const CoreObjects::GameRecord& record)
{
    MessageWriter writer;
    for (const int number :
         {record.PlayerCount(), static_cast<int>(record.SerialNumber()), record.GameType(), record.RandomSeed()})
        writer.Int32(number);
    // The blocks are copied without being parsed, so bad content behind valid Base64 shows only in
    // FromMessage.
    for (const std::string& block : {DecodeRecordText(record.PlayerData()), DecodeRecordText(record.TurnData())}) {
        writer.Int32(static_cast<std::int32_t>(block.size()));
        writer.Bytes(block);
    }
    return Digest::Base64(writer.Data());
}

PackedGameRecord PackedGameRecord::FromBase64(std::string_view text) { return FromMessage(DecodeRecordText(text)); }

PackedGameRecord PackedGameRecord::FromMessage(std::string_view bytes)
{
    MessageReader reader(bytes);
    // Each block gets a reader of its own, so bytes left over in the players can't shift the
    // turns.
    const auto block = [&] { return MessageReader(reader.Bytes(reader.Count(reader.Int32(), 1))); };

    PackedGameRecord record;
    const std::int32_t playerCount = reader.Int32();
    record.MatchID = reader.Int32();
    record.GameType = reader.Read<CoreObjects::EGameType>();
    record.RandomSeed = reader.Int32();
    record.Players = block().Read<WLNetPlayerDataPack>().PlayerDatas;
    if (std::ssize(record.Players) != playerCount)
        throw std::runtime_error("a game record has the wrong number of players");
    // Named because UnpackTurnData takes the reader by reference and advances it.
    MessageReader turns = block();
    record.Turns = KSMultiLSActionList::UnpackTurnData(turns);
    return record;
}

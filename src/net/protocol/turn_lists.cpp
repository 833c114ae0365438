#include "net/protocol/turn_lists.h"

#include <stdexcept>

namespace {

// Run-length encoding. Each item starts with a byte: the number of actions in the turn or, with this bit, of
// consecutive empty turns. The bit alone is the end marker.
constexpr std::uint8_t EmptyTurns = 0x80;
constexpr std::uint8_t End = EmptyTurns;
constexpr std::size_t MaxCount = 0x7f;

std::vector<KSLSAction> ReadActions(MessageReader& reader, std::size_t count)
{
    std::vector<KSLSAction> actions;
    for (; count > 0; --count)
        actions.push_back(reader.Read<KSLSAction>());
    return actions;
}

} // namespace

KSLSActionList KSLSActionList::Unpack(MessageReader& reader) { return {ReadActions(reader, reader.UInt8())}; }

void KSLSActionList::Pack(MessageWriter& writer) const
{
    if (ActionList.size() > 0xff)
        throw std::length_error("a turn has too many actions to be sent");
    writer.UInt8(static_cast<std::uint8_t>(ActionList.size()));
    for (const KSLSAction action : ActionList)
        writer.Write(action);
}

KSMultiLSActionList KSMultiLSActionList::Unpack(MessageReader& reader)
{
    const std::int32_t match = reader.Int32();
    return {match, UnpackTurnData(reader)};
}

void KSMultiLSActionList::Pack(MessageWriter& writer) const
{
    writer.Int32(MatchID);
    PackTurnData(writer, MultiActionList);
}

std::vector<KSLSActionList> KSMultiLSActionList::UnpackTurnData(MessageReader& reader)
{
    constexpr std::size_t maxTurns = 0xffff; // Runs of empty turns would expand a frame to hundreds of megabytes.
    reader.UInt16();                         // The count is only a hint: the end mark decides.
    std::vector<KSLSActionList> turns;
    for (std::uint8_t item = reader.UInt8(); item != End; item = reader.UInt8()) {
        if (item & EmptyTurns)
            turns.resize(turns.size() + (item & MaxCount));
        else
            turns.push_back({ReadActions(reader, item)});
        if (turns.size() > maxTurns)
            throw std::runtime_error("there are too many turns");
    }
    return turns;
}

void KSMultiLSActionList::PackTurnData(MessageWriter& writer, const std::vector<KSLSActionList>& turns)
{
    if (turns.size() > 0xffff)
        throw std::length_error("there are too many turns to be sent");
    writer.UInt16(static_cast<std::uint16_t>(turns.size()));
    std::size_t empty = 0;
    const auto writeEmpty = [&] {
        if (empty > 0)
            writer.UInt8(static_cast<std::uint8_t>(EmptyTurns | empty));
        empty = 0;
    };
    for (const KSLSActionList& turn : turns) {
        if (turn.ActionList.empty()) {
            if (++empty == MaxCount)
                writeEmpty();
            continue;
        }
        writeEmpty();
        if (turn.ActionList.size() > MaxCount)
            throw std::length_error("[KSMultiLSActionList.Pack] count of action over limits");
        writer.Write(turn);
    }
    writeEmpty();
    writer.UInt8(End);
}

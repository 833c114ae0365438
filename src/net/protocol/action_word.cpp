/*
 * Turns an action word into the form that goes out, and back. A check byte, derived from the send
 * count and the word's upper half, is put into bits 8-15, and then the whole word is XORed with a
 * mask derived from the same count. Restore goes the opposite way: it takes the mask off first,
 * since the check can only be calculated from the plain word. No state is kept here, so both ends
 * have to track the count themselves and agree on it for each word.
 */
#include "net/protocol/action_word.h"

namespace {

// Bits 8-15, the place of the check byte. The factories in the header leave them zero, since the
// argument ends at bit 7 and the caster starts at bit 16, so the byte can be set and cleared
// without loss.
constexpr std::uint32_t CheckBits = 0xff00;

// Gives the check byte already in its place, bits 8-15, with all other bits zero, so that callers
// can OR it in or compare it without shifting. Sender and receiver must calculate it alike: a
// change of the constants or the order of operations here makes the two ends reject each other's
// words.
std::uint32_t ActionCheck(std::uint32_t word, std::uint32_t count)
{
    // Only the word's upper half goes in, so the result is the same whether or not the check byte
    // has been filled in yet; Restore relies on that. The unsigned arithmetic wraps at 32 bits,
    // and the shift, which comes after the product, moves its bits 24-31 to 8-15. With count 0 and
    // the word 0x00010000, the product is 0x85ebca6b, the shift leaves 0x85eb, and the check is
    // 0x8500.
    return ((count * 0x9e3779b1 + (word >> 16)) * 0x85ebca6b >> 16) & CheckBits;
}

// The mask depends on the count alone and not on the word, so the receiver can form it before it
// knows anything about the content. XOR with the same mask a second time takes it off again.
std::uint32_t ActionMask(std::uint32_t count)
{
    // The product is formed before the XOR, and the count also sets the rotation, 0 to 31 bits.
    // Count 0 gives 0x5bd1e995 unrotated; count 1 gives 0x996347a0, rotated by one bit to
    // 0x32c68f41.
    return std::rotl(count * 0xc2b2ae35 ^ 0x5bd1e995, static_cast<int>(count % 32));
}

} // namespace

// Leaves this object as it is and returns the word to send. The result is no longer a readable
// action: PlayerID, ActionType and the other getters give meaningless values on it until Restore
// has been applied with the same count. A negative count converts to unsigned by wrapping, the
// same way in both directions.
KSLSAction KSLSAction::Transform(int count) const
{
    // Whatever stood in bits 8-15 is dropped before the check goes in; an OR onto leftover bits
    // would spoil the comparison in Restore. The mask comes last and covers the check byte too.
    // For the word 0x00010000 and count 0, the check makes it 0x00018500, and the mask 0x5bd1e995
    // turns that into 0x5bd06c95.
    return {((Value & ~CheckBits) | ActionCheck(Value, count)) ^ ActionMask(count)};
}

// The count must be the one that Transform was given for this word. The object itself isn't
// changed, so a failed attempt leaves the received word intact. Callers have to test the result
// before they use it, as a mismatch is reported only by the empty optional and not by an
// exception.
std::optional<KSLSAction> KSLSAction::Restore(int count) const
{
    // The mask has to come off first, because both the check byte and the upper half that it is
    // calculated from are covered by it. With count 0, 0x5bd06c95 becomes 0x00018500 again.
    const std::uint32_t plain = Value ^ ActionMask(count);
    // The check is calculated anew from the unmasked word and compared with the byte that came
    // along. For 0x00018500 and count 0 both are 0x8500. If the same received word is taken with
    // count 1, the mask 0x32c68f41 yields 0x6916e3d4, whose byte 0xe300 differs from the
    // calculated 0xc900, so the result is nullopt.
    if ((plain & CheckBits) != ActionCheck(plain, count))
        return std::nullopt;
    // The check byte is cleared, so a word built by the header's factories comes back bit for bit
    // and compares equal to the one before Transform: 0x00018500 gives 0x00010000.
    return KSLSAction{plain & ~CheckBits};
}

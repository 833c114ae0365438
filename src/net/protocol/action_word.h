// The action word: everything that a player or the AI does to a battle, in 32 bits.
//
//     bits 0-2 deck position, 3 SP, 4 has card, 5-7 hand slot, 8-15 check byte, 16-25 caster, 26-29 type, 30-31 player
#pragma once

#include "net/protocol/battle_player_id.h"

#include <optional>

struct KSLSAction
{
    enum class Type
    {
        CardDeploy = 0,
        CardCast = 1,
        RaceCast = 2,
        Emote = 3,
        CoreDeath = 4,
        SelectCard = 5,
        TurnCard = 6,
        CardShowDeployHint = 7,
        CardHideDeployHint = 8,
        INVSIG = 9,
        Command = 10,      // the skill for the unit that has the turn
        Control = 11,      // the tapped target, or the auto switch
        GuardianCast = 14, // only from the server
        MatchOver = 15
    };

    // Why an action is reported as invalid.
    enum class InvSig
    {
        InvCostDep = 0,  // It was paid below its cost.
        InvCoordDep = 1, // The position is blocked.
        InvCardDep = 2,  // The card isn't in that slot of the hand.
        InvCardCast = 3  // The same for a spell.
    };

    enum class EmoteClass
    {
        Emoji = 0,
        Text = 256,
        SubscribedEmoji = 512
    };

    enum class ControlKind
    {
        FocusTarget = 0,
        AutoOff = 1,
        AutoOn = 2
    };

    // A card of the player's battle deck.
    struct Card
    {
        int Index = 0;   // 0 to 7
        bool SP = false; // what that card turns into

        bool operator==(const Card&) const = default;
    };

    static constexpr int CasterValues = 1024;

    std::uint32_t Value = 0;

    // The caster is a hand slot, an emote, a reason, a cell or a unit's SID, by type; its low ten bits are kept.
    static constexpr KSLSAction Create(WLBattlePlayerID player, Type type, int caster = 0, int argument = 0)
    {
        return {static_cast<std::uint32_t>(player.Index()) << 30 | static_cast<std::uint32_t>(type) << 26 |
                (static_cast<std::uint32_t>(caster) & 0x3ff) << 16 | (static_cast<std::uint32_t>(argument) & 0xff)};
    }
    // A word that names a cell and, unless it is a race cast without a target, a card.
    static constexpr KSLSAction CreateAt(WLBattlePlayerID player, Type type, int x, int y, std::optional<Card> card,
                                         int slot = 0)
    {
        const int cardBits = card ? (card->Index & 7) | card->SP << 3 | 1 << 4 : 0;
        return Create(player, type, (x & 31) << 5 | (y & 31), cardBits | (slot & 7) << 5);
    }
    static constexpr KSLSAction CreateCommand(WLBattlePlayerID player, int unitSID, int trigger)
    {
        return Create(player, Type::Command, unitSID, trigger);
    }
    static constexpr KSLSAction CreateFocusTarget(WLBattlePlayerID player, int unitSID)
    {
        return Create(player, Type::Control, unitSID, static_cast<int>(ControlKind::FocusTarget));
    }
    static constexpr KSLSAction CreateAuto(WLBattlePlayerID player, bool on)
    {
        return Create(player, Type::Control, 0, static_cast<int>(on ? ControlKind::AutoOn : ControlKind::AutoOff));
    }
    static constexpr KSLSAction CreateCoreDeath(WLBattlePlayerID player, int unitSID)
    {
        return Create(player, Type::CoreDeath, unitSID);
    }
    static constexpr KSLSAction CreateMatchOver() { return Create({}, Type::MatchOver); }

    constexpr WLBattlePlayerID PlayerID() const { return WLBattlePlayerID::FromIndex(Bits(30, 2)); }
    constexpr Type ActionType() const { return static_cast<Type>(Bits(26, 4)); }
    constexpr int Caster() const { return Bits(16, 10); }
    constexpr int GridX() const { return Bits(21, 5); }
    constexpr int GridY() const { return Bits(16, 5); }
    constexpr Card CasterCard() const { return {Bits(0, 3), Bits(3, 1) != 0}; }
    constexpr bool HasCard() const { return Bits(4, 1); }
    constexpr int CardIndex() const { return Bits(5, 3); }
    constexpr int Argument() const { return Bits(0, 8); } // the trigger of a Command, the ControlKind of a Control

    static constexpr int IndexOfEmote(int caster) { return caster & 0xff; }
    static constexpr EmoteClass KlassOfEmote(int caster) { return static_cast<EmoteClass>(caster & 0xff00); }

    // A client sends its words with a checksum and a mask, both derived from its send count. The server reverses that,
    // and gets nullopt for a word that was altered, replayed or reordered.
    KSLSAction Transform(int count) const;
    std::optional<KSLSAction> Restore(int count) const;

    // The word's halves are swapped on the wire.
    static KSLSAction Unpack(MessageReader& reader) { return {std::rotl(reader.UInt32(), 16)}; }
    void Pack(MessageWriter& writer) const { writer.UInt32(std::rotl(Value, 16)); }

    bool operator==(const KSLSAction&) const = default;

private:
    constexpr int Bits(int first, int count) const { return static_cast<int>(Value >> first & ((1u << count) - 1)); }
};

// What the ranks of a guild may do. Lower numbers are higher ranks.
#pragma once

#include "coreobjects/records/player/guilds.h"

#include <optional>

namespace GuildRanks {

using enum CoreObjects::EGuildIdentity;
using CoreObjects::EGuildIdentity;

constexpr bool IsOneOf(EGuildIdentity rank, EGuildIdentity lowest) { return rank != NonGuildMem && rank <= lowest; }

constexpr bool CanAllowJoin(EGuildIdentity rank) { return IsOneOf(rank, Officer); }
constexpr bool CanKick(EGuildIdentity rank) { return CanAllowJoin(rank); }
constexpr bool CanPromote(EGuildIdentity rank) { return IsOneOf(rank, CoLeader); }
constexpr bool CanDemote(EGuildIdentity rank) { return CanPromote(rank); }
constexpr bool CanUseSetting(EGuildIdentity rank) { return rank == Leader; }

// For one member: only those of a lower rank than one's own, who also stay below it.
constexpr bool CanKick(EGuildIdentity own, EGuildIdentity member) { return CanKick(own) && member > own; }
constexpr bool CanChange(EGuildIdentity own, EGuildIdentity member, EGuildIdentity to)
{
    return CanPromote(own) && member > own && to > own && to <= Trainee && to != member;
}

// The rank that one step up or down leads to; nullopt: not allowed. The steps leave out SeniorMember.
constexpr std::optional<EGuildIdentity> Promoted(EGuildIdentity own, EGuildIdentity member)
{
    const EGuildIdentity to = member > Officer ? Officer : CoLeader;
    return to < member && CanChange(own, member, to) ? std::optional(to) : std::nullopt;
}
constexpr std::optional<EGuildIdentity> Demoted(EGuildIdentity own, EGuildIdentity member)
{
    const EGuildIdentity to = member < Officer ? Officer : Trainee;
    return to > member && CanChange(own, member, to) ? std::optional(to) : std::nullopt;
}

} // namespace GuildRanks

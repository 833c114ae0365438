// A new player's starting state.
#pragma once

class ServerPlayer;

void Equip(ServerPlayer& player);

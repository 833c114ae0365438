// What a player begins the game with.
#pragma once

class ServerPlayer;

void Equip(ServerPlayer& player);

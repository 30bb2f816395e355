// How a lord likes to fight. The server lines his heroes up by it, and the game says it before a battle.
#pragma once

enum class Manner { None = -1, Riders, Shields, Bows, Schemers, Champion, Reapers, Count };

#pragma once  // To raise a player's damage until the end of an event: TakeCourage
namespace sandbox {
class Player;

void TakeCourage(Player& player, float more);  // the sum of all bonuses: with 0.2 the player does 20% more damage

}  // namespace sandbox

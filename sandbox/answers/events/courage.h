#pragma once  // To let a player strike harder for as long as he stays in an event: TakeCourage
namespace sandbox {
class Player;

void TakeCourage(Player& player, float more);  // in all: with 0.2 all his blows are stronger by a fifth

}  // namespace sandbox

#pragma once  // To let a player strike harder for as long as he stays in an event: TakeCourage
namespace sandbox {
class Player;

void TakeCourage(Player& player, int times);  // so often in all; each time all his blows are 10 % stronger

}  // namespace sandbox

#pragma once  // To update how many limited goods a player can buy, after a change of the VIP level: ShowShopLimits

namespace sandbox {
class Player;
void ShowShopLimits(Player& p);
}  // namespace sandbox

#pragma once  // To tell a player anew how many limited goods he may buy, when his VIP level has changed: ShowShopLimits

namespace sandbox {
class Player;
void ShowShopLimits(Player& p);
}  // namespace sandbox

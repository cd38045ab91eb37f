#pragma once  // To sell something for season coins in the dialog ItemBuyPanel

// An offer for season coins, which the season's shop passes to the panel that sells it.
struct season_card_shop_rec {
  int id = 0, config = 0, num = 0;
  int capital_value = 0;  // the price of one, in "OrderCoin"
  int sort = 0, limit_type = 0;
  int cur_counts = 0, max_counts = 0;  // how many the player has bought, and the limit
};

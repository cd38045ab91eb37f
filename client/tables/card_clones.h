#pragma once
#include <map>
#include <optional>

#include "base/date_time.h"
#include "core/config/loader_of.h"

// The opening hours of the card dungeon: weeks of the month, days and hours.
struct CardCloneMainCfg {
  FIELD(int, ID);
  NAMES(int, NeedLevel, "level");
  FIELD(std::string, OpenTime);  // "1,6;3,6": the week of the month, from 1 to 5, and the day, from 0 for Sunday to 6
  FIELD(std::string, BeginTime);  // "19:00:00"
  FIELD(std::string, EndTime);
};
class CardCloneMainCfgLoader : public LoaderOf<CardCloneMainCfg, "card_clone_main_cfg"> {
 public:
  struct CardClone {
    int needLevel = 0;
    std::string open_time, close_time;
    std::map<int, std::vector<int>> dic;  // the weeks for each day
    bool IsOpen(DateTime moment) const;
  };
  std::optional<CardClone> GetCardClone() const;  // read from the first row; none if the table is empty
};

// How cards look on a level of the card dungeon, and how the server deals them.
struct CardCloneCfg {
  FIELD(int, ID);  // the level of the dungeon
  FIELD(int, CardType);  // a CARD_TYPE, see records/cards.h
  NAMES(std::string, CardPhoto, "picture");
  NAMES(int, CardEffect, "effect");  // played when the card is turned
  FIELD(int, OpenNeed);  // the hammers needed to turn it
  FIELD(int, CardNum);  // how many of this kind are on the board
  FIELD(std::string, ClearNeedHammer);  // the hammers needed to beat it, from and to: "2,4"
};
class CardCloneCfgLoader : public ConfigLoaderBase {
 public:
  void OnLoad() override { ReadBinary<CardCloneCfg>("card_clone_view_cfg", {this, &CardCloneCfgLoader::ReadRow}); }
  void OnUnload() {
    levels_.clear();
    MaxLevel = 0;
  }
  const CardCloneCfg* Find(int level, int card) const;
  std::string GetPhoto(int level, int card) const;  // "" if there is none
  int GetEffect(int level, int card) const;
  const std::map<int, CardCloneCfg>& OfLevel(int level) const;  // by the type of card
  int MaxLevel = 0;

 private:
  void ReadRow(CardCloneCfg& row);
  std::map<int, std::map<int, CardCloneCfg>> levels_;
};

struct CardPrizeCfg {
  FIELD(int, ID);
  NAMES(std::string, BuyHuoBi, "currency,count");  // a currency and an amount, such as "3,200"; empty: free
  FIELD(int, MorePrizeNum);  // how many the player can buy at once
  NAMES(std::string, MoreHuoBi, "currency,count");  // the price of these together
  FIELD(int, CardType);  // the type of card under which the server puts it
  FIELD(int, Level);
  NAMES(int, RandomPrize, "prize");  // the item
  FIELD(int, MaxDropNum);  // how many of the item
};
class CardPrizeCfgLoader : public LoaderOf<CardPrizeCfg, "card_prize_view_cfg"> {
 public:
  bool GetNeedCapital(int prize, int& currency, int& amount) const;  // false if it is free
};

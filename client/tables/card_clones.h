#pragma once
#include <map>
#include <optional>

#include "base/date_time.h"
#include "core/config/loader_of.h"

// When the card dungeon is open: in some weeks of the month, on some days, at certain hours.
struct CardCloneMainCfg {
  FIELD(int, ID);
  NAMES(int, NeedLevel, "level");
  FIELD(std::string, OpenTime);   // "1,6;3,6": a week from 1 to 5, and a day from 0, Sunday, to 6
  FIELD(std::string, BeginTime);  // "19:00:00"
  FIELD(std::string, EndTime);
};
class CardCloneMainCfgLoader : public LoaderOf<CardCloneMainCfg, "card_clone_main_cfg"> {
 public:
  struct CardClone {
    int needLevel = 0;
    std::string open_time, close_time;
    std::map<int, std::vector<int>> dic;  // weeks by the day
    bool IsOpen(DateTime moment) const;
  };
  std::optional<CardClone> GetCardClone() const;  // of the first row; none without one
};

// What cards look like on a level of the game, and how the server deals them.
struct CardCloneCfg {
  FIELD(int, ID);                       // the level
  FIELD(int, CardType);                 // a CARD_TYPE, see records/cards.h
  NAMES(std::string, CardPhoto, "picture");
  NAMES(int, CardEffect, "effect");     // when it is turned
  FIELD(int, OpenNeed);                 // hammers to turn it
  FIELD(int, CardNum);                  // of this kind on the board
  FIELD(std::string, ClearNeedHammer);  // "2,4": to beat it
};
class CardCloneCfgLoader : public ConfigLoaderBase {
 public:
  void OnLoad() override { ReadBinary<CardCloneCfg>("card_clone_view_cfg", {this, &CardCloneCfgLoader::ReadRow}); }
  void OnUnload() {
    levels_.clear();
    MaxLevel = 0;
  }
  const CardCloneCfg* Find(int level, int card) const;
  std::string GetPhoto(int level, int card) const;  // "" when there is none
  int GetEffect(int level, int card) const;
  const std::map<int, CardCloneCfg>& OfLevel(int level) const;  // by the type of card
  int MaxLevel = 0;

 private:
  void ReadRow(CardCloneCfg& row);
  std::map<int, std::map<int, CardCloneCfg>> levels_;
};

struct CardPrizeCfg {
  FIELD(int, ID);
  NAMES(std::string, BuyHuoBi, "currency,count");   // "3,200": a currency and how much of it; none: it is free
  FIELD(int, MorePrizeNum);                         // several at once,
  NAMES(std::string, MoreHuoBi, "currency,count");  // and what they cost together
  FIELD(int, CardType);                             // the server deals it under cards of that type
  FIELD(int, Level);
  NAMES(int, RandomPrize, "prize");                 // the thing
  FIELD(int, MaxDropNum);                           // and how many
};
class CardPrizeCfgLoader : public LoaderOf<CardPrizeCfg, "card_prize_view_cfg"> {
 public:
  bool GetNeedCapital(int prize, int& currency, int& amount) const;  // false when it has no price
};

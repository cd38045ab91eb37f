#pragma once
#include <map>

#include "base/enum_names.h"
#include "core/config/loader_of.h"


// What VIP players may do more often, or at all. The server counts these in VipLimits.
ENUM(ActionType, VIP_TYPE_ERROR = 0, VIP_TYPE_PRAY_WELFARE_GOLD = 1, VIP_TYPE_TASK_TRANSMIT = 2,
    VIP_TYPE_STORE_ITEM = 3, VIP_TYPE_PRAY_WELFARE_EXP = 4, VIP_TYPE_FORBIDDEN_AREA_COUNT = 5,
    VIP_TYPE_MONSTER_EXP_RATE = 7, VIP_TYPE_TRADE_TAX = 8, VIP_TYPE_CLONE_EXP = 10, VIP_TYPE_SIGN_IN = 11,
    VIP_TYPE_CLONE_GENIE = 12, VIP_TYPE_TASK_GUILD_AUTO = 15, VIP_TYPE_BEAUTY_UP = 18, VIP_TYPE_EQUIP_JEWEL = 22,
    VIP_TYPE_CLONE_SOUL = 23, VIP_TYPE_EXTREME_DART = 24, VIP_TYPE_LOSE_TOWER_COUNT = 25,
    VIP_TYPE_LOSE_TOWER_BOSS_COUNT = 26, VIP_TYPE_FROZEN_SNOW_COUNT = 27, VIP_TYPE_FROZEN_SNOW_BOSS_COUNT = 28,
    VIP_TYPE_MERIDIAN = 29, VIP_TYPE_MAX = 30);

struct VipPrivilegeCfg {
  FIELD(int, ID);  // an ActionType if it is counted
  NAMES(std::string, Language, "text");  // a key; {0} is the level's value
  FIELD(std::string, VIP1);
  FIELD(std::string, VIP2);
  FIELD(std::string, VIP3);  // the values at each VIP level; "": not available
  FIELD(std::string, VIP4);
  FIELD(std::string, VIP5);
  FIELD(std::string, VIP6);
  FIELD(std::string, VIP7);
  FIELD(std::string, VIP8);
  FIELD(std::string, VIP9);
  FIELD(int, VIP1_1);
  FIELD(int, VIP2_1);
  FIELD(int, VIP3_1);  // 1: the main privilege of that level, shown first
  FIELD(int, VIP4_1);
  FIELD(int, VIP5_1);
  FIELD(int, VIP6_1);
  FIELD(int, VIP7_1);
  FIELD(int, VIP8_1);
  FIELD(int, VIP9_1);
  std::map<int, std::string> Privileges;  // VIP1 to VIP9 by level, from 1
  std::map<int, int> PrivilegeShowFlag;   // VIP1_1 to VIP9_1 by level; values below 0 become -1
};
struct VipLevelCfg {
  FIELD(int, ID);
  FIELD(int, VIPLevel);
  FIELD(int, EXP);        // the points for the next level
  FIELD(int, Grow);       // the points added each day while VIP is valid
  FIELD(int, Deduction);  // the points subtracted each day afterwards
};
struct VipCardCfg {
  FIELD(int, ID);         // 1: a month, 2: a season, 3: a year
  FIELD(int, Vipspend);   // the price in gold
};
class VipCfgLoader : public ConfigLoaderBase {
 public:
  void OnLoad() override;
  // in the order of the table, because some rows are found by their position
  const std::deque<VipPrivilegeCfg>& GetAllPrivileges() const;
  Row<VipLevelCfg> GetLevelInfo(int level) const { return LevelInfos_.Find(level); }
  Row<VipCardCfg> GetCardInfo(int card) const;

 private:
  void ReadPrivilege(VipPrivilegeCfg& row);
  void ReadLevel(VipLevelCfg& row) { LevelInfos_.Set(row.VIPLevel, row); }
  void ReadCard(VipCardCfg& row) { CardInfos_.Set(row.ID, row); }
  std::deque<VipPrivilegeCfg> Privileges_;
  TableOf<int, VipLevelCfg> LevelInfos_;
  TableOf<int, VipCardCfg> CardInfos_;
};

struct VipGiftCfg {
  struct AwardItem {
    FIELD(int, ItemID);
    FIELD(int, ItemCount);
  };
  FIELD(int, VipLevel);
  FIELD(int, PriceShow);  // the displayed original price of the bag that players can buy once
  FIELD(int, PriceBuy);   // the actual price
  NAMES(std::vector<AwardItem>, OnceGiftItems, "thing,count;");
  NAMES(std::vector<AwardItem>, DayGiftItems, "thing,count;");
};
using VipGiftCfgLoader = LoaderOf<VipGiftCfg, "vip_gift_cfg", &VipGiftCfg::VipLevel>;

// How often players can buy a product, by VIP level. Products name a row by their VIPType.
struct VipLimitCfg {
  FIELD(int, ID);
  FIELD(int, VIP0);
  FIELD(int, VIP1);
  FIELD(int, VIP2);
  FIELD(int, VIP3);
  FIELD(int, VIP4);
  FIELD(int, VIP5);
  FIELD(int, VIP6);
  FIELD(int, VIP7);
  FIELD(int, VIP8);
  FIELD(int, VIP9);
  FIELD(int, VIP10);
  FIELD(int, VIP11);
  FIELD(int, VIP12);
  FIELD(int, VIP13);
  FIELD(int, VIP14);
  FIELD(int, VIP15);
  std::vector<int> VipLimt;  // the limits by level
};
class VipLimitCfgLoader : public LoaderOf<VipLimitCfg, "vip_limit_cfg"> {
 public:
  Row<VipLimitCfg> GetCfg(int id) const { return GetConfig(id); }
  int GetLimitCount(int id, int vipLevel) const;    // 0 if there is no row or no such level
  int GetNextVIPLevel(int id, int vipLevel) const;  // the next level with a higher limit, or 0

 private:
  void ReadRow(VipLimitCfg& row) override;
};

// Investments: the player pays once and gets rewards day by day.
struct VIPInvestAward {
  FIELD(std::string, VIP_reward);
  FIELD(int, rewardID);
  FIELD(int, rewardNum);
};
struct VIPInvest {
  FIELD(int, ID);           // the day: from 0 for the month card, from 1 for VIPs
  FIELD(int, Card_reward);  // in gold
  FIELD(int, Card_spend);   // the price; only the row of day 0 counts
  FIELD(int, VIP_spend);
  NAMES(std::vector<VIPInvestAward>, VipAwards, "any,thing,count;");
};
using InvestCfgLoader = LoaderOf<VIPInvest, "vip_reward_cfg">;

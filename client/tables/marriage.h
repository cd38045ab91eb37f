#pragma once
#include "core/config/loader_of.h"
#include "tables/things.h"

// The three grades of a wedding: the price and the gifts for the couple.
struct MarryMainCfg {
  FIELD(int, ID);
  FIELD(int, Intimacy);
  NAMES(std::string, Coin, "currency,count");  // the currency and amount: "1,520"
  NAMES(int, Level, "level");
  NAMES(std::string, item, "thing;");          // item IDs: "20310009;20210001"
  ThingCount Price() const;
  Things Gifts() const;  // each partner gets them
};
class MarryMainCfgLoader : public LoaderOf<MarryMainCfg, "marry_main_cfg"> {
 public:
  Row<MarryMainCfg> GetItemInfoByID(int grade) const { return GetConfig(grade); }
};

// The children of a married couple. They grow up one after the other, in the order of the table. That order is a
// child's step.
struct MarryBabyCfg {
  FIELD(int, ID);
  FIELD(std::string, Name);
  FIELD(std::string, Script);
  NAMES(std::string, ModelName, "figure");
  NAMES(std::string, Controller, "movement");
  FIELD(int, color);
  FIELD(int, NeddActive);
  FIELD(int, PropID);
  NAMES(int, ActiveID, "marry_baby_pop_cfg");  // the rows of its levels
  NAMES(std::string, SkillBag, "skill,");      // "1001,1002"
  FIELD(int, Sex);
  NAMES(int, itemID, "thing");
};
class MarryBabyCfgLoader : public LoaderOf<MarryBabyCfg, "marry_baby_cfg"> {
 public:
  Row<MarryBabyCfg> GetItemInfoByID(int id) const { return GetConfig(id); }
  std::vector<int> GetKeys() const;  // lasting
  // The children by sex, in the order of the table.
  std::map<int, std::vector<Row<MarryBabyCfg>>> GetSameSexChild() const;
  int GetThisChildStep(const Row<MarryBabyCfg>& child) const;             // from 1; 0 if the table lacks the child
  Row<MarryBabyCfg> GetCurrentStepChild(int step) const;                  // `step` 0 gives the first child
};

struct MarryBabyPropCfg {
  FIELD(int, ID);                             // the child's ActiveID
  FIELD(int, Level);
  FIELD(int, UpgradeExp);                     // the experience for the next level
  NAMES(std::string, Skill, "skill");         // the skill that the child learns at this level
  FIELD(std::vector<int64_t>, addPropList);
  SOURCE_NAMES(std::string, Prop, "bonus,");  // "10150,105600"
  void Init();
};
class MarryBabyPopCfgLoader : public GroupsOf<MarryBabyPropCfg, "marry_baby_pop_cfg"> {
 public:
  Row<std::deque<MarryBabyPropCfg>> GetBabyLevelsList(int activeId) const { return GetConfig(activeId); }
  // `isMax`: the child is grown up; returns its last row
  Row<MarryBabyPropCfg> GetChildPropByStepAndLevel(int activeId, int level, bool isMax) const;
  Row<MarryBabyPropCfg> GetChildPropCfgByLevel(int level) const;  // lasting: finds a row among all rows, counted from 1
};

// The levels of a heart lock. Ten levels make up a stage.
struct MarryHeartLockCfg {
  FIELD(int, ID);
  FIELD(int, Level);
  FIELD(int, UpgradeExp);
  NAMES(std::string, PropID, "thing");  // the stone needed for the next level
  FIELD(std::string, ShareProp1);
  FIELD(std::vector<int>, PropList);  // the bonuses for the owner
  FIELD(std::vector<int>, SharePropList);  // the bonuses for the partner
  SOURCE_NAMES(std::string, Prop, "bonus,");
  SOURCE_NAMES(std::string, ShareProp, "bonus,");
  void Init();
};
class MarryHeartLockCfgLoader : public LoaderOf<MarryHeartLockCfg, "marry_heartlock_cfg"> {
 public:
  Row<MarryHeartLockCfg> GetItemInfoByID(int level) const { return GetConfig(level); }
};

// The price of a treasure box for the partner, and the items in it every day.
struct MarryLoveCfg {
  FIELD(int, ID);
  NAMES(std::string, Coin, "currency,count");  // the currency and amount: "1,99"
  NAMES(std::string, Item, "prize,count");  // the item and its count: "20210001,5"
};
class MarryLoveCfgLoader : public LoaderOf<MarryLoveCfg, "marry_love_cfg"> {
 public:
  Row<MarryLoveCfg> GetItemInfoByID(int id) const { return GetConfig(id); }
  int GetDateCount() const { return int(GetData().size()); }  // lasting
};

// The times of a day for weddings.
struct MarryOpentimeCfg {
  FIELD(int, ID);
  FIELD(std::string, Time);
  FIELD(std::string, Minute);
  FIELD(std::string, OverTime);
  FIELD(std::string, OverMinute);
  std::string Label() const;  // "20:00 - 20:30"
};
class MarryOpentimeCfgLoader : public LoaderOf<MarryOpentimeCfg, "marry_opentime_cfg"> {
 public:
  std::vector<Row<MarryOpentimeCfg>> GetValue() const;
  // Lasting: returns the length of the time that begins then, in minutes, or 0.
  int GetTotalMarryMinuteInCurTime(int hour, int minute) const;
};

// The wishes and gifts of wedding guests.
struct MarryWishesCfg {
  static constexpr int Gold = 1, Flowers = 2;
  FIELD(int, ID);
  FIELD(int, Type);
  FIELD(int, GoldCoin);  // an amount of gold
  NAMES(int, Rose, "thing");  // or a flower
  NAMES(std::string, Language, "text");  // the text for the log of the wedding
};
class MarryWishesCfgLoader : public GroupsOf<MarryWishesCfg, "marry_wishes_cfg", &MarryWishesCfg::Type> {
 public:
  Row<std::deque<MarryWishesCfg>> GetCfgList(int type) const { return GetConfig(type); }
  Row<MarryWishesCfg> GetCfg(int type, int index) const;  // `index` counts from 0
};

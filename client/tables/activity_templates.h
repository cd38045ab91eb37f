#pragma once  // To give activities a new template: ActivityTable
#include <map>

#include "core/config/parse_util.h"
#include "net/net_object_manager.h"
#include "tables/activities.h"

// The documents of activities. A template consists of a row, whose columns name the letters of attributes, and a
// loader:
//
//   struct LevelRow {
//     ATTRIBUTE(a, int, activityId);
//     ATTRIBUTE(b, ItemList, itemInfoList);
//   };
//   class activity_template_57Loader : public ActivityTable<LevelRow> {};
//
// Register it in a .cpp file: REGISTER(activity_template_57Loader). The menu's 57 then finds the class by its name. An
// Init function of the row can compute fields that aren't attributes.
#define ATTRIBUTE(letter, Type, name, ...)                                                                           \
  Type name =                                                                                                        \
      (Members::listing ? Members::listing->AddField(this, typeid(*this), #letter, fieldType<Type>, &name) : void(), \
          Type{__VA_ARGS__})

struct ItemList : std::vector<ItemInfo> {  // "99_1001_5;1_0_2002_3": sex (99: both), item, count
  using vector::vector;
};
struct CommaList : std::vector<std::string> {  // "1,30"
  using vector::vector;
  int Number(size_t place) const { return place < size() ? ParseInt((*this)[place]) : 0; }
};
ENUM(UIMODEL_SHOWTYPE, NONE = 0, PHOTO, MODEL, EFFECT, PLAYER, NPC, FACTION);
struct ShownModel {  // "2,1_guard;2_singer": the kind, then a model for each sex
  UIMODEL_SHOWTYPE showType = UIMODEL_SHOWTYPE::NONE;
  std::map<int, std::string> showDic;
  ShownModel() {}  // g++ 12 cannot compile the rows without it
};
void Parse(std::string_view text, ItemList& items);
void Parse(std::string_view text, CommaList& texts);
void Parse(std::string_view text, ShownModel& model);

// The items or the model for the player's sex, and those for everybody.
std::vector<ItemInfo> ForPlayer(const ItemList& items);
std::string ForPlayer(const ShownModel& model);

void ReadActivity(const Document& document, const RowClass& rowClass, const std::function<void(void* row)>& add);

template <class T, auto key = &T::activityId>
class ActivityTable : public INewActivityXmlLoader {
 public:
  using activity_row = T;
  void Load(const Document& document) override {
    ReadActivity(document, rowClass<T>, [this](void* row) { Add(*static_cast<T*>(row)); });
  }

  Row<T> GetActivityRow(int id) const {
    auto row = byId_.Find(id);
    return row ? *row : nullptr;
  }
  const std::deque<T>& Rows() const { return rows_; }  // all rows, in the order of the document

  // For rows that have these columns. Empty if there is no such row.
  std::vector<ItemInfo> GetRewardByProf(int id) const { return ColumnForPlayer(id, &T::itemInfoList); }
  std::vector<ItemInfo> GetShowItemList(int id) const { return ColumnForPlayer(id, &T::ShowItemList); }
  std::string GetShowModel(int id) const { return ColumnForPlayer(id, &T::model); }

 protected:
  virtual void Add(T& row) {
    const T& added = rows_.emplace_back(std::move(row));
    byId_.Set(added.*key, &added);
  }
  std::deque<T> rows_;
  TableOf<int, Row<T>> byId_;  // of several rows with the same ID, the last one, at the position of the first

 private:
  template <class Column>
  auto ColumnForPlayer(int id, Column T::* column) const {
    auto row = GetActivityRow(id);
    return row ? ForPlayer((*row).*column) : decltype(ForPlayer(Column()))();
  }
};

// ---- templates of activities with parts; for others see activity_rewards.h, activity_deals.h and activity_shows.h

// 7: conditions to meet, by day or in parts, and the rewards for them.
struct ConditionRow {
  ATTRIBUTE(a, int, activityId);
  ATTRIBUTE(c, ItemList, itemInfoList);
  ATTRIBUTE(n, std::string, activityName);
  ATTRIBUTE(b, std::string, actvityData);      // "3,500": the condition and its target
  ATTRIBUTE(f, int, server_umber);
  ATTRIBUTE(s, ItemList, ShowItemList);
  ATTRIBUTE(t, CommaList, ShowButtonList);     // the text of the button, and the hyperlink that it follows
  ATTRIBUTE(g, std::string, dayTime);          // the day since the server opened from which the row counts
  ATTRIBUTE(e, int, ItemSelect);               // above 0: how many of the rewards the player may choose
  ATTRIBUTE(d, ShownModel, model);
};
class activity_template_7Loader : public ActivityTable<ConditionRow> {
 public:
  using Rows = std::vector<Row<ConditionRow>>;
  std::map<std::string, Rows> GetSevenDic() const;  // rows by dayTime
  // One row for each actvityData: the last, at the position of the first.
  Rows GetActivityStateRows() const;
  std::vector<int> GetSamllActivityType(int activity) const override;
};

// 57: rewards for reaching levels.
struct LevelRewardRow {
  ATTRIBUTE(a, int, activityId);
  ATTRIBUTE(b, ItemList, itemInfoList);
  ATTRIBUTE(n, std::string, activityName);
  ATTRIBUTE(c, std::string, actvityData);  // the level
  ATTRIBUTE(f, int, server_umber);
  ATTRIBUTE(s, ItemList, ShowItemList);
};
class activity_template_57Loader : public ActivityTable<LevelRewardRow> {
 public:
  std::vector<int> GetSamllActivityType(int activity) const override;
};

// 19, in menus 102: the wheel of the fortune cat. A row for each turn at each VIP level.
struct WheelTurn {
  ATTRIBUTE(a, int, activityId);
  ATTRIBUTE(b, int, type);
  ATTRIBUTE(n, std::string, vipCfg);  // "3,1": the VIP level and the turn
  ATTRIBUTE(c, int, needValue);       // the price of the turn
  ATTRIBUTE(t, int, maxValue);        // the highest amount it can give
};
class activity_template_19Loader : public ActivityTable<WheelTurn> {
 public:
  std::vector<Row<WheelTurn>> GetCfgByVIPLevel(int level) const;
  int GetOneWheelTypeActId() const { return rows_.empty() ? 0 : rows_.front().activityId; }
};

#pragma once  // To give activities a new template
#include <map>

#include "core/config/parse_util.h"
#include "net/net_object_manager.h"
#include "tables/activities.h"

// The documents of activities. A template is a row, each column with the letter of its attribute, and a loader:
//
//   struct LevelRow {
//     ATTRIBUTE(a, int, activityId);
//     ATTRIBUTE(b, ItemList, itemInfoList);
//   };
//   class activity_template_57Loader : public ActivityTable<LevelRow> {};
//
// and in a .cpp file: REGISTER(activity_template_57Loader); where the menu says 57, it finds the class by that name.
// A row with an Init works out there what stands in no attribute.
#define ATTRIBUTE(letter, Type, name, ...)                                                                           \
  Type name =                                                                                                        \
      (Members::listing ? Members::listing->AddField(this, typeid(*this), #letter, fieldType<Type>, &name) : void(), \
          Type{__VA_ARGS__})

struct ItemList : std::vector<ItemInfo> {  // "99_1001_5;1_0_2002_3": for whom, what, and how many
  using vector::vector;
};
struct CommaList : std::vector<std::string> {  // "1,30"
  using vector::vector;
  int Number(size_t place) const { return place < size() ? ParseInt((*this)[place]) : 0; }
};
ENUM(UIMODEL_SHOWTYPE, NONE = 0, PHOTO, MODEL, EFFECT, PLAYER, NPC, FACTION);
struct ShownModel {  // "2,1_guard;2_singer": the kind, and for whom which
  UIMODEL_SHOWTYPE showType = UIMODEL_SHOWTYPE::NONE;
  std::map<int, std::string> showDic;
  ShownModel() {}  // g++ 12 cannot compile the rows without it
};
void Parse(std::string_view text, ItemList& items);
void Parse(std::string_view text, CommaList& texts);
void Parse(std::string_view text, ShownModel& model);

// Things and models are for everybody, or for players of one sex.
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
  const std::deque<T>& Rows() const { return rows_; }  // all, in the order of the document

  // For whoever has these columns. Without the row: nothing.
  std::vector<ItemInfo> GetRewardByProf(int id) const { return ColumnForPlayer(id, &T::itemInfoList); }
  std::vector<ItemInfo> GetShowItemList(int id) const { return ColumnForPlayer(id, &T::ShowItemList); }
  std::string GetShowModel(int id) const { return ColumnForPlayer(id, &T::model); }

 protected:
  virtual void Add(T& row) {
    const T& added = rows_.emplace_back(std::move(row));
    byId_.Set(added.*key, &added);
  }
  std::deque<T> rows_;
  TableOf<int, Row<T>> byId_;  // of several with one id the last, in the place of the first

 private:
  template <class Column>
  auto ColumnForPlayer(int id, Column T::* column) const {
    auto row = GetActivityRow(id);
    return row ? ForPlayer((*row).*column) : decltype(ForPlayer(Column()))();
  }
};

// ---- the templates that hubs read: others stand in activity_rewards.h, activity_deals.h and activity_shows.h

// 7: conditions to meet, day by day or in parts, and what meeting them gives.
struct ConditionRow {
  ATTRIBUTE(a, int, activityId);
  ATTRIBUTE(c, ItemList, itemInfoList);
  ATTRIBUTE(n, std::string, activityName);
  ATTRIBUTE(b, std::string, actvityData);      // "3,500": the condition, how much of it
  ATTRIBUTE(f, int, server_umber);
  ATTRIBUTE(s, ItemList, ShowItemList);
  ATTRIBUTE(t, CommaList, ShowButtonList);     // what the button to it says, and the hyperlink that it follows
  ATTRIBUTE(g, std::string, dayTime);          // the day of the server from which on it counts
  ATTRIBUTE(e, int, ItemSelect);               // above 0: the player picks so many of the rewards
  ATTRIBUTE(d, ShownModel, model);
};
class activity_template_7Loader : public ActivityTable<ConditionRow> {
 public:
  using Rows = std::vector<Row<ConditionRow>>;
  std::map<std::string, Rows> GetSevenDic() const;  // by dayTime
  Rows GetActivityStateRows() const;                // one for each actvityData: the last, in the place of the first
  std::vector<int> GetSamllActivityType(int activity) const override;
};

// 57: rewards for levels.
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

// 19, in menus 102: the wheel of the fortune cat, a row for each turn at a VIP level.
struct WheelTurn {
  ATTRIBUTE(a, int, activityId);
  ATTRIBUTE(b, int, type);
  ATTRIBUTE(n, std::string, vipCfg);  // "3,1": the VIP level, the turn
  ATTRIBUTE(c, int, needValue);       // what it costs
  ATTRIBUTE(t, int, maxValue);        // the most that it gives
};
class activity_template_19Loader : public ActivityTable<WheelTurn> {
 public:
  std::vector<Row<WheelTurn>> GetCfgByVIPLevel(int level) const;
  int GetOneWheelTypeActId() const { return rows_.empty() ? 0 : rows_.front().activityId; }
};

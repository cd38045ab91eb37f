#pragma once
#include "tables/items.h"

// What a drop may contain. The server rolls the real drops; the client shows players what they can expect.

struct DropListCfg {  // an entry of a list; the rows with the same ID make up a list
  FIELD(int, ID);
  NAMES(int, GroupID, "any");
  NAMES(std::string, Drop, "prize,count,");  // "item,count,item,count"
  FIELD(int, Prof);
  FIELD(std::vector<DropItem>, dropItems);

  void Init();
};
class DropListCfgLoader : public GroupsOf<DropListCfg, "drop_list_cfg"> {
 public:
  std::optional<std::vector<DropItem>> GetDropItems(int list) const;  // none if there is no such list
  int GetIdByItem(int item) const;  // the first list with `item`, or 0
};

struct DropMainCfg {  // the lists that make up a drop
  FIELD(int, ID);
  NAMES(int, ListID, "drop_list_cfg");
  FIELD(double, ListProp);
  FIELD(int, CyclesNum);
  FIELD(std::string, ActivityID);
  FIELD(std::string, TaskID);
  FIELD(int, TaskFlag);
  FIELD(int, NumberRevise);
};
class DropMainCfgLoader : public GroupsOf<DropMainCfg, "drop_main_cfg"> {
 public:
  std::optional<std::vector<Row<DropListCfg>>> GetDropList(int drop) const;
  // none if there is no such drop; missing lists are skipped
  std::optional<std::vector<DropItem>> GetDropItems(int drop) const;
  int GetIdByItemID(int item) const;  // the first drop with `item`, or 0
};

struct DropShowCfg {  // the drops that the panel of an instance or boss shows
  NAMES(int, ID, "event");
  SOURCE_NAMES(std::string, DropID, "prize,");
  SOURCE_NAMES(std::string, DefeatBoxID, "prize,");
  NAMES(std::string, Language, "text");
  FIELD(std::vector<int>, dropItems);
  FIELD(std::vector<int>, boxItems);

  void Init();
};
class DropShowLoader
    : public LoaderOf<DropShowCfg, "dropshow_cfg", &DropShowCfg::ID, TableFormat::MessagePack, Repeated::EndsTable> {
 public:
  std::vector<int> GetDrops(int id) const { return GetConfig(id) ? GetConfig(id)->dropItems : std::vector<int>(); }
  std::vector<int> GetBoxItem(int id) const { return GetConfig(id) ? GetConfig(id)->boxItems : std::vector<int>(); }
  std::string GetLanguage(int id) const { return GetConfig(id) ? GetConfig(id)->Language : ""; }
};

// The rewards of an event: those of a drop, more items, and currencies as entries below 0.
struct CommonEventDropCfg {
  FIELD(int, ID);
  NAMES(int, DropID, "box");
  FIELD(int, DropMaxCount);
  SOURCE_NAMES(std::string, DropItem, "prize,count,");  // "item,count,item,count"
  SOURCE_NAMES(std::string, DropHuoBi, "currency,count,");
  FIELD(std::vector<std::string>, dropItemList);
  FIELD(std::vector<std::string>, dropHuoBiList);

  void Init();
};
class CommonEventDropCfgLoader : public LoaderOf<CommonEventDropCfg, "common_eventdrop_cfg", &CommonEventDropCfg::ID,
                                     TableFormat::MessagePack, Repeated::EndsTable> {
 public:
  std::optional<std::vector<DropItem>> GetDropItems(int id) const;
};

#pragma once
#include "core/config/loader_of.h"

// An event that is fought alone, and whose first victory teaches a skill.
struct SkillCloneCfg {
  struct ItemInfo {
    FIELD(int, prof);
    FIELD(int, itemID);
  };
  NAMES(int, ID, "PageType=1,2: event");                // of its rule
  FIELD(int, PageType);
  NAMES(std::string, Page, "text");                     // texts by their keys
  NAMES(std::string, Chapter, "text");
  NAMES(std::string, FaBao, "text");
  NAMES(std::string, CloneName, "text");
  NAMES(std::string, CloneView, "text");
  NAMES(std::string, ModelName, "figure");              // in "models/mdl_{0}.bundle"
  NAMES(std::string, language, "text");
  NAMES(std::vector<ItemInfo>, ItemIDs, "any,thing;");  // the thing that teaches it, by profession
  int GetItemByProf(int profession) const;  // 0 when there is none
};
class SkillCloneCfgLoader : public ConfigLoaderBase {
 public:
  void OnLoad() override { ReadBinary<SkillCloneCfg>("skillclone_fight_cfg", {this, &SkillCloneCfgLoader::ReadRow}); }
  Row<SkillCloneCfg> GetConfig(int id) const { return rows_.Find(id); }
  const auto& SkillCloneCfgDic() const { return rows_.Entries(); }

 private:
  // the first of an id counts
  void ReadRow(SkillCloneCfg& row) {
    if (!rows_.Find(row.ID)) rows_.Set(row.ID, std::move(row));
  }
  TableOf<int, SkillCloneCfg> rows_;
};

#pragma once
#include "core/config/loader_of.h"

// An event that is fought alone, and whose first victory teaches a skill.
struct SkillCloneCfg {
  struct ItemInfo {
    FIELD(int, prof);
    FIELD(int, itemID);
  };
  FIELD(int, ID);  // of its rule
  FIELD(int, PageType);
  FIELD(std::string, Page);  // texts by their keys
  FIELD(std::string, Chapter);
  FIELD(std::string, FaBao);
  FIELD(std::string, CloneName);
  FIELD(std::string, CloneView);
  FIELD(std::string, ModelName);  // in "models/mdl_{0}.bundle"
  FIELD(std::string, language);
  FIELD(std::vector<ItemInfo>, ItemIDs);  // the thing that teaches it, by profession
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

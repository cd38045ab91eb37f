#pragma once
#include "core/config/loader_of.h"

// A duel that the player fights alone. The first victory teaches a skill.
struct SkillCloneCfg {
  struct ItemInfo {
    FIELD(int, prof);
    FIELD(int, itemID);
  };
  NAMES(int, ID, "PageType=1,2: event");                // the event's rule
  FIELD(int, PageType);
  NAMES(std::string, Page, "text");                     // a key, as the texts below
  NAMES(std::string, Chapter, "text");
  NAMES(std::string, FaBao, "text");
  NAMES(std::string, CloneName, "text");
  NAMES(std::string, CloneView, "text");
  NAMES(std::string, ModelName, "figure");              // in "models/mdl_{0}.bundle"
  NAMES(std::string, language, "text");
  NAMES(std::vector<ItemInfo>, ItemIDs, "any,thing;");  // the item that teaches the skill, by profession
  int GetItemByProf(int profession) const;  // 0 if there is none
};
class SkillCloneCfgLoader : public ConfigLoaderBase {
 public:
  void OnLoad() override { ReadBinary<SkillCloneCfg>("skillclone_fight_cfg", {this, &SkillCloneCfgLoader::ReadRow}); }
  Row<SkillCloneCfg> GetConfig(int id) const { return rows_.Find(id); }
  const auto& SkillCloneCfgDic() const { return rows_.Entries(); }

 private:
  // the first row with an ID is kept
  void ReadRow(SkillCloneCfg& row) {
    if (!rows_.Find(row.ID)) rows_.Set(row.ID, std::move(row));
  }
  TableOf<int, SkillCloneCfg> rows_;
};

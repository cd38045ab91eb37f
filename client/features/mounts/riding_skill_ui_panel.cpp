#include "kits/companions/taught_skills.h"
#include "features/mounts/mounts.h"
#include "net/network_manager.h"
#include "records/mounts.h"
#include "tables/items.h"
#include "ui/panel.h"

// What mounts can do for their riders: each skill is learned, and raised, with books.
class RidingSkillUIPanel : public TaughtSkillsPanel {
  static std::string NeededMount(int rank) {  // the last one of that rank
    int needed = 0;
    for (auto& [id, mount] : ConfigManager::Get<MountAttributeCfgLoader>()->GetData())
      if (mount.RankLevel == rank) needed = id;
    return needed ? GameItemUtil::GetLanguage("name_" + std::to_string(needed)) + "/" +
            GameItemUtil::GetLanguage("PanelTextTools_201")
                  : "";
  }
  std::vector<TaughtSkill> Skills() const override {
    std::vector<TaughtSkill> skills;
    auto mount = MountRow(CurrentMount());
    for (auto& [line, levels] : ConfigManager::Get<MountSkillCfgLoader>()->GetData()) {
      if (levels.empty()) continue;
      size_t level = levels.size() - 1;
      while (level > 0 && !IsLearned(levels[level].SkillID)) --level;
      const auto& row = levels[level];
      auto& second = levels[std::min<size_t>(1, levels.size() - 1)];
      skills.push_back({.line = line,
          .skill = level ? row.SkillID : row.NextSkillID,
          .next = level ? row.NextSkillID : second.NextSkillID,
          .level = int(level),
          .highest = int(levels.size()) - 1,
          .needs = row.ActiveID.empty() ? "" : NeededMount(row.NeedRank),
          .isClosed = !row.ActiveID.empty() && (!mount || mount->RankLevel < row.NeedRank),
          .price = GameItemUtil::AnalyseItemString(row.ActiveID),
          .hasNews = HasNews("RidingPanel", line - 1)});
    }
    return skills;
  }
  void Learn(const TaughtSkill& skill) const override { Send(TeachMount{skill.skill}); }
};
REGISTER(RidingSkillUIPanel);

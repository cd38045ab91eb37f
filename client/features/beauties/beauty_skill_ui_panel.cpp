#include "kits/companions/companion.h"
#include "kits/companions/taught_skills.h"
#include "net/net_object_manager.h"
#include "net/network_manager.h"
#include "records/companions.h"
#include "ui/panel.h"
#include "ui/red_points/red_points.h"

// What allies can be taught. Each skill needs one of them who has come far enough; it helps the player whoever goes
// with him.
class BeautySkillUIPanel : public TaughtSkillsPanel {
  static int RankOf(int id) {  // 0: nobody whom the player has met
    for (auto box : {VIEW_ID_PET_BAG, VIEW_ID_PET_BOX})
      if (Ref<NetView> view = NetObjectManager::GetView(box))
        if (Ref<NetObject> ally = view->GetViewObjectByID(id)) return Companion(ally).level->JieNum;
    return 0;
  }
  static bool HasNews(int line) {  // the dots of the button that leads here
    for (auto& [id, point] : RedPoints::Instance()->points) {
      auto row = ConfigManager::Get<RedPointCfgLoader>()->GetValue(id);
      if (!row || row->Panel != "BeautyPanel" || row->Button != "m_skillTrigger" || point.redPointStatus <= 0) continue;
      const std::vector<int> lit = point.Parts();
      if (std::ranges::find(lit, line) != lit.end()) return true;
    }
    return false;
  }
  std::vector<TaughtSkill> Skills() const override {
    std::vector<TaughtSkill> skills;
    for (auto& [line, levels] : ConfigManager::Get<CommonGrowthSkillCfgLoader>()->GetData()) {
      if (levels.size() < 2) continue;
      size_t level = levels.size() - 1;
      while (level > 0 && !IsLearned(levels[level].SkillID)) --level;
      const CommonGrowthSkillCfg& row = levels[level];
      const std::string who = GameItemUtil::GetLanguage("name_" + std::to_string(row.NeedPet));
      TaughtSkill skill{.line = line,
          .skill = level ? row.SkillID : row.NextSkillID,
          .next = level ? row.NextSkillID : levels[1].NextSkillID,
          .level = int(level),
          .highest = int(levels.size()) - 1,
          .hasNews = HasNews(int(skills.size()))};
      if (row.HasItem) {
        skill.price = {{row.ItemID, row.ItemCount}};
        skill.needs = who + " " + GameItemUtil::GetLanguageThenFormat("PanelTextTools_44", {row.NeedRank});
        skill.isClosed = RankOf(row.NeedPet) < row.NeedRank;
      }
      skills.push_back(skill);
    }
    return skills;
  }
  void Learn(const TaughtSkill& skill) const override { Send(TeachCompanion::AllAllies(skill.skill)); }
};
REGISTER(BeautySkillUIPanel);

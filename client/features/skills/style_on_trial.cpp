#include "hud/skills/skill_cells.h"
#include "net/network_manager.h"
#include "records/fights.h"
#include "tables/tricks.h"
#include "ui/panel.h"

// The player fights with a style on trial, with the buttons that he knows. Until the server has changed his style,
// what he presses waits, and is done then. He goes back as he changes between his own styles.
class SingleFactionPlayPanel : public UIBase {
  static constexpr int trial = 2000;
  std::vector<Ref<DualTouchSkillCell>> skills;
  Ref<DualTouchNormalSkillCell> attack;

  void OnStart() override {
    Send(TryStyle{.style = trial});
    PooledList cells, normal;
    CallPanel("DualTouchPanel", "GetAllSkillCell", cells);
    CallPanel("DualTouchPanel", "GetNorSkillCell", normal);
    skills.clear();
    for (int i = 0; i < cells->Count(); ++i)
      if (auto cell = cells->GetObject<DualTouchSkillCell>(i)) skills.push_back(cell);
    std::tie(attack) = ArgumentsAs<Ref<DualTouchNormalSkillCell>>(normal);
    for (auto& cell : skills)
      if (auto touches = TouchesOf(cell)) touches->initUse = true;
    if (attack) attack->initUse = true;
    auto rows = ConfigManager::Get<TricksPropCfgLoader>()->GetConfig(trial);
    for (size_t i = 0; rows && i < rows->size() && i < 4 && i < skills.size(); ++i) {
      skills[i]->Reset();
      skills[i]->InitCell((*rows)[i].SkillID, false, trial);
    }
  }
  void Register() override { Listen(MainPlayer(), prop::Faction, {this, &SingleFactionPlayPanel::StartPlaySkill}); }

  static Ref<DualTouchSkillEventCell> TouchesOf(const Ref<DualTouchSkillCell>& cell) {
    return cell->node->GetBelow<DualTouchSkillEventCell>();
  }
  void StartPlaySkill() {
    for (auto& cell : skills) {
      auto touches = TouchesOf(cell);
      if (!touches || !touches->isClick) continue;
      PointerEvent tap;
      touches->OnPointer(PointerKind::Click, tap);
      touches->isClick = false;
    }
    if (attack && std::exchange(attack->isClick, false)) attack->StartAttack();
  }
};
REGISTER(SingleFactionPlayPanel);

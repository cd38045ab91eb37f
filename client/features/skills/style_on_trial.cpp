#include "hud/skills/skill_cells.h"
#include "net/network_manager.h"
#include "records/fights.h"
#include "tables/tricks.h"
#include "ui/panel.h"

// Lets the player fight with a trial style, using the usual buttons. A button that is pressed before the server has
// changed the style works when that is done. To end the trial, the player changes to another style.
class SingleFactionPlayPanel : public UIBase {
  static constexpr int trial = 2000;
  std::vector<Ref<DualTouchSkillCell>> skills_;
  Ref<DualTouchNormalSkillCell> attack_;

  void OnStart() override {
    Send(TryStyle{.style = trial});
    PooledList cells, normal;
    CallPanel("DualTouchPanel", "GetAllSkillCell", cells);
    CallPanel("DualTouchPanel", "GetNorSkillCell", normal);
    skills_.clear();
    for (int i = 0; i < cells->Count(); ++i)
      if (auto cell = cells->GetObject<DualTouchSkillCell>(i)) skills_.push_back(cell);
    std::tie(attack_) = ArgumentsAs<Ref<DualTouchNormalSkillCell>>(normal);
    for (auto& cell : skills_)
      if (auto touches = TouchesOf(cell)) touches->initUse = true;
    if (attack_) attack_->initUse = true;
    auto rows = ConfigManager::Get<TricksPropCfgLoader>()->GetConfig(trial);
    for (size_t i = 0; rows && i < rows->size() && i < 4 && i < skills_.size(); ++i) {
      skills_[i]->Reset();
      skills_[i]->InitCell((*rows)[i].SkillID, false, trial);
    }
  }
  void Register() override { Listen(MainPlayer(), prop::Faction, {this, &SingleFactionPlayPanel::StartPlaySkill}); }

  static Ref<DualTouchSkillEventCell> TouchesOf(const Ref<DualTouchSkillCell>& cell) {
    return cell->node->GetBelow<DualTouchSkillEventCell>();
  }
  void StartPlaySkill() {
    for (auto& cell : skills_) {
      auto touches = TouchesOf(cell);
      if (!touches || !touches->isClick) continue;
      PointerEvent tap;
      touches->OnPointer(PointerKind::Click, tap);
      touches->isClick = false;
    }
    if (attack_ && std::exchange(attack_->isClick, false)) attack_->StartAttack();
  }
};
REGISTER(SingleFactionPlayPanel);

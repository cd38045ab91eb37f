/*
 * Lists the skills that can be taught and shows the chosen one in detail. A subclass supplies them
 * through Skills and carries out the button's click in Learn. Show runs at the start and whenever
 * the container of learned skills or the red points change: it rebuilds skills_, then has the list
 * drawn by ShowInList and the details by ShowChosen. Both read skills_ and chosen_, so these must
 * agree before either runs.
 */
#include "kits/companions/taught_skills.h"

#include "tables/skills.h"
#include "ui/items/consume_helper.h"
#include "ui/red_points/red_points.h"

REGISTER(TaughtSkillCell);

bool TaughtSkillsPanel::IsLearned(int skill) {
  Ref<NetView> learned = NetObjectManager::GetView(VIEW_ID_PET_PASSIVE_CONTAINER);
  return skill > 0 && learned && learned->GetViewObjectByID(skill);
}

void TaughtSkillsPanel::Init() {
  ReadManifest(ui);
  FollowRedPoints(node);
  ui.m_scrollView->SetHandler({this, &TaughtSkillsPanel::ShowInList});
}
void TaughtSkillsPanel::Register() {
  Listen(VIEW_ID_PET_PASSIVE_CONTAINER, {this, [this] { Show(); }});
  Listen(GameEventTypes::RedPointRefresh, {this, &TaughtSkillsPanel::Show});
}

void TaughtSkillsPanel::Show() {
  skills_ = Skills();
  // ShowInList and ShowChosen use the result of FindSkill without a check, so a skill without a
  // row in the table has to go here.
  std::erase_if(skills_, [](const TaughtSkill& each) { return !FindSkill(each.skill); });
  // The list may have shrunk since the last call: with 5 skills left, a choice of 7 becomes 4. For
  // an empty list the inner max keeps the upper bound at 0, since clamp must not get one below the
  // lower bound.
  chosen_ = std::clamp(chosen_, 0, std::max(0, int(skills_.size()) - 1));
  SetTextFormat(ui.skill_Count, "{0}/{1}",
      {int(std::ranges::count_if(skills_, [](const TaughtSkill& each) { return each.level > 0; })),
          int(skills_.size())});
  ui.m_scrollView->ResumeInPlace(int(skills_.size()));
  ShowChosen();
}

void TaughtSkillsPanel::ShowInList(Ref<LoopViewPoolCell> cell, int index) {
  const TaughtSkill& skill = skills_.at(size_t(index));
  auto& its = cell.As<TaughtSkillCell>()->ui;
  SetPhoto(its.skill_icon, FindSkill(skill.skill)->SkillIcon);
  SetGrey(its.skill_icon, skill.level < 1);
  SetText(its.skill_name, GetLanguageText("skill_name_" + std::to_string(skill.skill)));
  SetText(its.describe, skill.needs);
  SetActive(its.bg_light, index == chosen_);
  SetActive(its.skill_lock, HasLock(skill));
  SetActive(its.redPoint, skill.hasNews);
}

void TaughtSkillsPanel::ShowChosen() {
  if (skills_.empty()) {
    SetActive(ui.itemTrans, false);
    return SetActive(ui.learnBtn, false);
  }
  const TaughtSkill& skill = skills_[size_t(chosen_)];
  const std::string id = std::to_string(skill.skill);
  SetPhoto(ui.skill_icon, FindSkill(skill.skill)->SkillIcon);
  SetText(ui.skill_name, GetLanguageText("skill_name_" + id));
  SetTextFormat(ui.skillLevel, "{0}/{1}", {skill.level, skill.highest});
  SetActive(ui.once, skill.level < 1);
  SetText(ui.curSkillDesText, GetLanguageText("skill_description_" + id));
  SetText(ui.nextSkillDesText,
      skill.next > 0 ? GetLanguageText("skill_description_" + std::to_string(skill.next))
                     : GetLanguageText("skill_highest"));
  SetActive(ui.itemTrans, !skill.price.empty());
  SetActive(ui.learnBtn, !skill.price.empty());
  if (!skill.price.empty()) ShowCost(ui.itemTrans, skill.price);
  // The handler holds a copy of the skill, because the next Show replaces skills_ and a reference
  // would dangle.
  ui.learnBtn->AddEventListener(PointerKind::Click, {this, [this, skill](int, Ref<Node>) { Learn(skill); }});
  SetCaption(ui.learnBtn, GetLanguageText(skill.level > 0 ? "skill_raise" : "skill_learn"));
}

void TaughtSkillsPanel::OnClickSkill(int, Ref<Node> cell) {
  const int index = ui.m_scrollView->GetIndex(cell);
  if (index < 0) return;
  chosen_ = index;
  // Draws the cells again so that bg_light moves to the new choice.
  ui.m_scrollView->Refresh();
  ShowChosen();
}

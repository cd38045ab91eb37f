/*
 * Runs a screen on which companions are chosen from a list and raised step by step. Buttons lead
 * through Click to Step, which checks the cost and calls Ask; by default that sends a request
 * through Raise. The result comes back as a property change in OnChange, which redraws the screen
 * and, in automatic mode, takes the next step. `chosen_` is shared by all of this, and ListAgain
 * keeps it valid when the list changes. Subclasses supply the rows, the figure and the extra
 * parts.
 */
#include "kits/companions/growth_panel.h"

#include "core/texts/language.h"
#include "kits/companions/growth_shown.h"
#include "net/network_manager.h"
#include "net/things_in.h"
#include "records/companions.h"
#include "records/equipment.h"
#include "tables/skills.h"
#include "things/things.h"
#include "ui/effects/ui_effect.h"
#include "ui/items/tips_util.h"
#include "ui/motion/on_show.h"
#include "ui/openings/companions.h"
#include "ui/red_points/red_points.h"
#include "ui/widgets/node_looks.h"

void GrowthPanel::Init() {
  ReadManifest(ui);
  FollowRedPoints(node);
  ui.VerticalScrollView->SetHandler({this, [this](Ref<LoopViewPoolCell> cell, int index) {
    if (const Companion whom(listed_.at(size_t(index))); whom) ShowInList(*cell.As<DevelopMainItemCell>(), whom);
  }});
}

// One handler serves the rows and the buttons: whatever has an index in the list is a row. A part
// inside "SkillExample" has a name of its own, so its parent's name is passed on instead.
void GrowthPanel::OnClickEvent(int, Ref<Node> button) {
  if (ui.VerticalScrollView->GetIndex(button) >= 0) OnPetClick(0, button);
  else Click(button->Above()->name == "SkillExample" ? "SkillExample" : button->name);
}
void GrowthPanel::Click(const std::string& button) {
  const Companion whom(chosen_);
  if (!whom) return;
  if (button == "button_automation") {
    // Goes before Step, which switches the mode off again if the highest level is reached or
    // something is missing.
    SetAuto(true);
    Step();
  } else if (button == "button_suspend") {
    SetAuto(false);
  } else if (button == "button_activate" || button == "button_litre") {
    StepOnce();
  } else if (button == "button_combat") {
    Send(BringCompanion{whom.Slot()});
  } else if (button == "button_perfusion") {
    if (!whom.IsActive()) return GameItemUtil::ShowSystemMessageByLanguage("Pet_ui_1");
    OpenPanel(SeeFood{.bag = whom.View(), .slot = whom.Slot()});
  } else if (button == "item_icon" || button == "icon") {
    if (whom.StepItem().configid > 0) TipsUtil::OnlyShowTipsByID(whom.StepItem().configid);
  } else if (button == "skill" || button == "SkillExample") {
    if (FindSkill(curSkillId_)) TipsUtil::OnlyShowTipsByID(curSkillId_);
  }
}

// Changes of the container can add or replace companions, so they rebuild the list; Follow watches
// the properties of each companion.
void GrowthPanel::Register() {
  if (Ref<NetView> box = NetObjectManager::GetView(VIEW_ID_GROWTH_BOX))
    Listen(box, {this, [this](Ref<NetView>, NetViewChangeTypes, int, int, Ref<NetObject>) { ListAgain(); }});
  Follow();
}

void GrowthPanel::Follow() {
  // Drops the old subscriptions first. Otherwise each ListAgain would add another set, and one
  // change would be handled several times.
  followed_.EndAll();
  for (const Whom& whom : All()) {
    followed_.Listen(whom, {this, &GrowthPanel::OnChange});
    followed_.Listen<AddedProperties>(whom, {this, &GrowthPanel::ShowChosen});
  }
}

// Only the chosen companion is handled, and only if the subclass follows it. Power, end time,
// experience and level each have their own reaction; other properties end at the check for Exp and
// Level.
void GrowthPanel::OnChange(Ref<NetObject> whom, const std::string& name, const Variant&, const Variant&) {
  constexpr int step = 30000101, wakes = 8000019, rises = 8000020;
  if (!chosen_ || !Follows(whom)) return;
  if (name == prop::FightPower) {
    if (signs_.power > 0) PlayAudio(signs_.power);
    SetText(ui.fighting, chosen_->Get(prop::FightPower));
  }
  if (name == prop::EnableTime) ListAgain();
  if (name != prop::Exp && name != prop::Level) return;
  // At the highest level this also ends the automatic mode, before the check at the end could take
  // another step.
  TellHighest();
  PlayAudio(name == prop::Level ? signs_.level : step);
  if (name == prop::Level) {
    // `wasActive_` still tells how it was when last shown, which separates waking up from a
    // further rise. ListAgain must come later, as it leads to ShowChosen, which overwrites the
    // flag.
    if (Companion(chosen_).IsActive())
      PlayUIEffect(wasActive_ ? rises : wakes, wasActive_ ? ui.upgradeEffect : ui.effect, SortTypeEnum::FRONT, true);
    return ListAgain();
  }
  ShowChosen();
  // This is the loop of the automatic mode: one step per change of experience, so the next waits
  // for the server's answer to the last.
  if (isAutoPlay_) Step();
}

// ---- the list

std::vector<Ref<NetObject>> GrowthPanel::All() const {
  return ThingsIn(VIEW_ID_GROWTH_BOX, [this](auto& thing) { return Companion(thing).Is(kind_); });
}

void GrowthPanel::ListAgain() {
  // Taken from the old list, before it is replaced. If the last of three (place 2) disappears, two
  // remain and min(2, 1) picks the new last one; from the middle, the one that moved up is picked.
  const auto place = size_t(std::ranges::find(listed_, chosen_) - listed_.begin());
  listed_ = Listed();
  ui.VerticalScrollView->ResumeInPlace(int(listed_.size()));
  // The objects may be new ones, so they have to be followed afresh.
  Follow();
  if (std::ranges::count(listed_, chosen_) > 0) ShowChosen();
  else Choose(listed_.empty() ? nullptr : listed_[std::min(place, listed_.size() - 1)]);
}

void GrowthPanel::OnPetClick(int, Ref<Node> cell) {
  const int index = ui.VerticalScrollView->GetIndex(cell);
  if (index >= 0) TapInList(listed_[size_t(index)]);
}

// With no companion, the list is still refreshed to update its marks, but the right side is left
// alone.
void GrowthPanel::Choose(const Whom& whom) {
  chosen_ = whom;
  ui.VerticalScrollView->Refresh();
  const Companion chosen(whom);
  if (!chosen) return;
  TellHighest();
  ShowChosen();
  // Remembers the ID on the stage, so choosing another object with the same model doesn't build
  // the figure again.
  if (std::exchange(shownFigure_, chosen.model->ID) != chosen.model->ID) ShowFigure(chosen.model->ID);
}

// ---- the chosen companion

void GrowthPanel::TellHighest() {
  if (!Companion(chosen_).IsHighest()) return;
  GameItemUtil::ShowSystemMessageByLanguage(signs_.highest);
  SetAuto(false);
}

// Redraws everything about the chosen one except its figure. Exactly one of the two sides,
// activation or attributes, is visible. ShowMore comes after the common parts, so a subclass can
// adjust them.
void GrowthPanel::ShowChosen() {
  const Companion whom(chosen_);
  if (!whom) return;
  // Kept for OnChange, which compares it with the state after a level change.
  wasActive_ = whom.IsActive();
  SetActive(ui.activate, !wasActive_);
  SetActive(ui.attribute, wasActive_);
  if (wasActive_) ShowAttribute(whom);
  else ShowActivation(whom);
  SetText(ui.ModelName, whom.Name());
  SetLanguageTextFormat(
      ui.stage, "PanelTextTools_44", {GetLanguageText("public_num_" + std::to_string(whom.level->JieNum))});
  SetText(ui.fighting, whom.object->Get(prop::FightPower));
  // Stops at the first ID that the skill table knows; a tap on the skill opens the tips for it.
  for (const std::string& id : whom.model->skillBagArray) {
    curSkillId_ = ParseInt(id);
    if (!FindSkill(curSkillId_)) break;
  }
  ShowMore(whom);
  GameItemUtil::SetPanelAllRedPoint(Ref<Node>(node), whom.model->ID);
}

// Takes the lines by value, since it edits them: "15" becomes "+15", while an empty gain stays
// empty. The arrow for an increase is shown only for an unlocked companion.
void GrowthPanel::ShowLines(const Ref<Rect>& rows, std::vector<GrowthLine> lines) const {
  for (auto& line : lines)
    if (!line.more.empty()) line.more = "+" + line.more;
  ShowCopies(rows->node, ui.gain->node, int(lines.size()));  // one row per line
  ShowGrowth(rows, lines, "increase");
  for (auto& line : rows->node->Children()) SetActive({line, "increase"}, rows == ui.AttributeContent);
}

static void ShowExperience(const Companion& whom, const Ref<Rect>& schedule) {
  ShowProgress(
      {schedule->node, "Slider"}, {schedule->node, "value"}, whom.object->Get(prop::Exp), whom.level->UpgradeExp);
}

// Returns false if there is no skill to show. An ID that the table lacks is logged, but an empty
// list is not.
bool GrowthPanel::ShowFirstSkill(const Companion& whom, const Ref<Rect>& place) {
  const std::string first = whom.model->skillBagArray.empty() ? "" : whom.model->skillBagArray[0];
  const auto skill = FindSkill(ParseInt(first));
  if (skill) SetPhoto({place->node, "icon"}, skill->SkillIcon);
  else if (!first.empty()) LogInfo("找不到该技能ID:" + first);
  return bool(skill);
}

void GrowthPanel::ShowActivation(const Companion& whom) {
  if (!whom.Promise()) return;
  ShowLines(ui.ActiveContent, PromiseOf(whom));
  ShowExperience(whom, ui.activeSchedule);
  if (!ShowFirstSkill(whom, ui.activeSkill)) return;
  SetActive({ui.activeSkill->node, "lock"}, true);
  ShowStepItem(whom.StepItem(), ui.activeItem);
}

void GrowthPanel::ShowAttribute(const Companion& whom) {
  ShowLines(ui.AttributeContent, GrowthOf(whom));
  // Sibling indexes start at 0, so 3 stars light the children 0, 1 and 2.
  for (auto& star : ui.star->node->Children()) SetActive({star, "show"}, star->SiblingIndex() < whom.level->StarNum);
  ShowExperience(whom, ui.schedule);
  ShowStepItem(whom.StepItem(), ui.consume_item);
  SetActive(ui.consume_item, !whom.IsHighest());
  ShowButtons(whom);
}

void GrowthPanel::ShowButtons(const Companion& chosen) {
  SetActive(ui.button_suspend, isAutoPlay_);
  // Timed companions and those at the highest level can't start the automatic mode. While it runs,
  // the button to stop it takes this one's place.
  SetActive(ui.button_automation, !isAutoPlay_ && !chosen.IsTimed() && !chosen.IsHighest());
}

// ---- the steps of its growth

void GrowthPanel::SetAuto(bool on) {
  isAutoPlay_ = on;
  // Needs the check, because ShowButtons reads the model, and there may be no companion chosen.
  if (const Companion chosen(chosen_); chosen) ShowButtons(chosen);
}

void GrowthPanel::Step() {
  const Companion whom(chosen_);
  if (!whom) return;
  if (whom.IsHighest()) return TellHighest();
  const ItemInfo takes = whom.StepItem();
  if (takes.configid == 0) return;
  // BuysMissing is asked only if the bag holds too little: with a cost of 5 and 4 in the bag, the
  // subclass may agree to buy the rest. By default it refuses, which ends the automatic mode and
  // tells the player.
  if (CountOf(takes.configid) >= takes.number || BuysMissing(takes)) return Ask();
  SetAuto(false);
  TellMissing(takes);
}

void GrowthPanel::TellMissing(const ItemInfo&) { GameItemUtil::ShowSystemMessageByLanguage("PanelTextTools_94"); }

// Changes nothing here; the screen follows when the server's new values arrive in OnChange.
void GrowthPanel::Raise() const {
  if (const Companion whom(chosen_); whom) Send(RaiseCompanion{VIEW_ID_GROWTH_BOX, whom.Slot()});
}

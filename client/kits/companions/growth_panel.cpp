#include "kits/companions/growth_panel.h"

#include "core/texts/numbers.h"
#include "kits/companions/companion_figure.h"
#include "records/companions.h"
#include "records/equipment.h"
#include "tables/properties.h"
#include "tables/property_texts.h"
#include "tables/skills.h"
#include "ui/effects/ui_effect.h"
#include "ui/items/consume_helper.h"
#include "ui/items/tips_util.h"
#include "ui/motion/on_show.h"
#include "ui/openings/companions.h"
#include "ui/red_points/red_points.h"
#include "ui/text/time_left.h"
#include "ui/widgets/node_looks.h"

REGISTER(DevelopMainItemCell);

static constexpr int ascends = 3;  // an UpgradeType: the next rank is reached from there

void DevelopMainItemCell::Reset() {
  LoopViewPoolCell::Reset();
  SetPhoto(ui_.equipIcon, "");
  SetText(ui_.nameText, "");
  SetActive(ui_.battle, false);
}

// ---- its life

void GrowthPanel::Init() {
  ReadManifest(ui);
  FollowRedPoints(node);
  for (auto view : views_) changes_.push_back(New<ViewChanges>(view));
  roster_.Use(ui.VerticalScrollView, {this, &GrowthPanel::ShowInList}, {this, &GrowthPanel::ShowChosen});
  steps_ = node->GetOrAdd<GrowthSteps>();
  steps_->Bind(ui.button_litre, ui.button_automation, ui.m_autoBuy, PauseOfSteps());
  food_ = New<FeedingStrip>(ui.food, who_);
  SetBtnClick(ui.button_combat, {this, [this](int, Ref<Node>) {
    if (const Companion whom = Chosen(); whom && whom.IsActive()) TakeAlong(whom);
  }});
}
void GrowthPanel::Register() {
  Listen(VIEW_ID_EQUIP_BAG, {food_.get(), &FeedingStrip::Show});
  Listen<FosterCounts>(MainPlayer(), {food_.get(), &FeedingStrip::Show});
  Listen(MainPlayer(), prop::CutePet, {this, &GrowthPanel::Refresh});
  Listen(MainPlayer(), prop::FightPet, {this, &GrowthPanel::Refresh});
  Listen<AddedProperties>(MainPlayer(), {this, &GrowthPanel::Refresh});
}
void GrowthPanel::OnClose() {
  steps_->Stop();
  shown_ = 0;
  ClearRenderTexture();
}
void GrowthPanel::OnLateUpdate() {
  bool hasChanged = false;
  for (auto& view : changes_) hasChanged |= view->Take();
  if (hasChanged) Refresh();
}

// ---- the list

void GrowthPanel::Choose(int id) {
  const auto all = Roster();
  auto found = std::ranges::find(all, id, [](auto& whom) { return whom->ConfigID(); });
  if (found == all.end()) found = std::ranges::find_if(all, [&](auto& whom) { return GoesAlong(Companion(whom)); });
  if (found == all.end()) found = std::ranges::find_if(all, [&](auto& whom) { return Companion(whom).IsActive(); });
  level_ = 0;
  food_->Show();
  roster_.Open(all, found == all.end() ? 0 : (*found)->ConfigID());
}

void GrowthPanel::ShowInList(Ref<LoopViewPoolCell> cell, const Ref<NetObject>& object) {
  const Companion whom(object);
  auto& its = cell.As<DevelopMainItemCell>()->cellmanifest();
  cell->Reset();
  cell->node->name = std::to_string(whom.model->ID);
  const int color = std::max(1, whom.model->color);
  SetPhoto(its.equipIcon, whom.model->Photo);
  SetPhoto(its.frame, Format("quality_{0}", {color}));
  SetPhoto(its.bg, Format("quality_bg_{0}", {color}));
  SetTextForColor(its.nameText, whom.Name(), color);
  SetText(its.level, whom.RankText());
  SetActive(its.lockTran, !whom.IsActive());
  SetActive(its.battle, GoesAlong(whom));
  const bool isStaying = whom.IsTimed() && whom.IsActive();
  SetActive(its.text, isStaying);
  SetActive(its.level, !isStaying);
  if (isStaying)
    ShowTimeLeft(its.text, whom.object->Get(prop::EnableTime),
        {.form = TimeForm::UnitsAbove0, .onOver = {this, &GrowthPanel::Refresh}});
  ShowRedPoint(cell, whom.model->ID);
}
void GrowthPanel::TapInList(const Ref<Node>& cell) { ChooseAt(ui.VerticalScrollView->GetIndex(cell)); }
void GrowthPanel::ChooseAt(int index) {
  if (index < 0 || index >= roster_.Count()) return;
  steps_->Stop();
  level_ = 0;
  roster_.ChooseAt(index);
}

// ---- the chosen one

void GrowthPanel::ShowChosen() {
  const Companion whom = Chosen();
  steps_->For(whom.object);
  if (!whom) return;
  Celebrate(whom);
  if (std::exchange(shown_, whom.model->ID) != whom.model->ID) ShowFigure(whom);
  SetTextForColor(ui.ModelName, whom.Name(), std::max(1, whom.model->color));
  SetText(ui.stage, whom.RankText());
  if (ui.star)
    for (auto& star : ui.star->node->Children()) SetActive({star, "lit"}, star->SiblingIndex() < whom.level->StarNum);
  const int64_t power = whom.object->Get(prop::FightPower);
  SetText(ui.fighting, power);
  SetActive(ui.fighting->node->Parent(), power > 0);
  const bool goesAlong = GoesAlong(whom);
  SetActive(ui.button_combat, whom.IsActive() && !goesAlong);
  SetActive(ui.combating, goesAlong);
  ShowGains(whom);
  ShowSkills(whom);
  ShowStep(whom);
  ShowMore(whom);
  GameItemUtil::SetPanelAllRedPoint(Ref<Node>(node), whom.model->ID);
}

void GrowthPanel::ShowFigure(const Companion& whom) { ShowCompanion(ui.RawImage, whom.model->ID, uiName); }

// What has changed since it was shown last is seen and heard, and the next step may follow.
void GrowthPanel::Celebrate(const Companion& whom) {
  constexpr int wakes = 8000019, rises = 8000020, levelSound = 30000100, stepSound = 30000101;
  const int before = std::exchange(level_, std::max(1, whom.object->Get(prop::Level)));
  const int64_t had = std::exchange(experience_, whom.object->Get(prop::Exp));
  if (before == 0 || before > level_ || (before == level_ && had == experience_)) return;
  PlayAudio(before == level_ ? stepSound : levelSound);
  if (before != level_) PlayUIEffect(before <= 1 ? wakes : rises, ui.effect, SortTypeEnum::FRONT, true);
  steps_->Answered();
}

void GrowthPanel::ShowGains(const Companion& whom) {
  const std::vector<int64_t> gains = whom.Gains();
  const auto given = whom.IsActive() ? GameItemUtil::GainsOf(whom.object, AddedProperties::Record, 1)
                                     : std::vector<GameItemUtil::Gain>();
  const bool rises = !whom.IsHighest() && !(whom.IsTimed() && whom.IsActive());
  const auto lines = ShowChildren(ui.attribute->node, int(std::max(given.size(), gains.size())));
  for (size_t row = 0; row < lines.size(); ++row) {
    std::string name, has = "0";
    if (row < given.size()) {
      name = given[row].name;
      has = given[row].amount;
    } else name = GameItemUtil::GetPropertyLanguage(gains[row]).value_or("");
    SetText({lines[row], "attribute_name"}, name);
    SetText({lines[row], "value"}, has);
    SetText({lines[row], "increase"}, rises && row < gains.size() ? "+" + GameItemUtil::GetProStr(gains[row]) : "");
  }
  SetActive(ui.nextFight, rises);
  SetText(ui.nextFightAdd, rises ? "+" + std::to_string(GameItemUtil::GetFightPowerByPropList(gains)) : "");
}

void GrowthPanel::ShowSkills(const Companion& whom) {
  std::vector<std::string> skills = whom.model->activeSkillBagArray;
  const size_t active = skills.size(), open = size_t(whom.UnlockedSkills());
  skills.insert(skills.end(), whom.model->skillBagArray.begin(), whom.model->skillBagArray.end());
  const auto icons = ShowChildren(ui.skill->node, int(skills.size()));
  for (size_t i = 0; i < icons.size(); ++i) {
    auto skill = FindSkill(ParseInt(skills[i]));
    const bool isOpen = whom.IsActive() && (i < active || i - active < open);
    icons[i]->name = skills[i];
    SetPhoto({icons[i], "icon"}, skill ? skill->SkillIcon : "");
    SetGrey({icons[i], "icon"}, !isOpen);
    SetActive({icons[i], "lock"}, !isOpen);
  }
}
// From which rank on it can do that.
static void TellOpening(const Companion& whom, const std::string& skill) {
  if (!whom.IsActive()) return;  // who isn't there yet has no rank
  auto& all = whom.model->skillBagArray;
  const auto place = size_t(std::ranges::find(all, skill) - all.begin());
  auto opening = ConfigManager::Get<CommonGrowthUpgradeCfgLoader>()->GetUnLockSkill(whom.model->ActiveID);
  if (opening && place < opening->size())
    GameItemUtil::ShowSystemMessageByLanguage("PetMainPanel_text_20", {(*opening)[place]->JieNum});
}
void GrowthPanel::OnSkillClick(int, Ref<Node> icon) {
  const Companion whom = Chosen();
  const int skill = whom.SkillNow(KeyOf(icon));
  auto row = FindSkill(skill);
  if (!row) return;
  if (IsGrey({icon, "icon"})) TellOpening(whom, icon->name);
  if (row->NextSkill == 0 || IsGrey({icon, "icon"})) return TipsUtil::OnlyShowTipsByID(skill);
  TipsUtil::ShowTipsByOneCallback(skill, BUTTON_CONTENT::Upgrade, {this, [whom, skill] {
    OpenPanel(RaiseCompanionSkill{.bag = whom.View(), .slot = whom.Slot(), .skill = skill});
  }});
}

std::string GrowthPanel::HintFor(const Companion& whom) const {
  if (whom.IsTimed()) return GetLanguageText("companion_timed");
  return whom.IsHighest() ? GetLanguageText("system_92002052") : "";
}
void GrowthPanel::ShowStep(const Companion& whom) {
  const std::string hint = HintFor(whom);
  const ItemInfo cost = whom.StepItem();
  SetActive(ui.schedule, hint.empty());
  SetActive(ui.hint, !hint.empty());
  SetText(ui.hint, hint);
  for (auto& button : {ui.button_litre, ui.button_automation}) SetActive(button, hint.empty());
  if (!hint.empty()) return;
  const int64_t has = whom.object->Get(prop::Exp);
  SetSlider(ui.slider, whom.level->UpgradeExp > 0 ? float(has) / float(whom.level->UpgradeExp) : 0);
  SetTextFormat(ui.experience, "{0}/{1}", {has, whom.level->UpgradeExp});
  if (cost.configid > 0) ShowCost(ui.consume_item, {{cost.configid, cost.number}});
  const bool isAscending = whom.level->UpgradeType == ascends;
  SetCaption(ui.button_litre,
      GetLanguageText(!whom.IsActive() ? "companion_wake"
              : isAscending            ? "BeautyPanel_4"
                                       : "BeautyPanel_2"));
  if (!steps_->Repeats())
    SetCaption(ui.button_automation, GetLanguageText(isAscending ? "BeautyPanel_5" : "BeautyPanel_3"));
}

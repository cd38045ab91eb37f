/*
 * Draws the player's shield on separate screens for its level, its rank, its skills and the
 * breaking up of parts. The helpers at the top read the player's properties and look up the
 * matching table rows, which the panels turn into text, bars and models. Buttons change nothing on
 * screen themselves: they send a request, and the listeners set in each `Register` redraw once the
 * player's data has changed. Experience bars double as the test for a raise, so `SetExp` must have
 * run before a button reads the slider.
 */
#include "figures/show_models.h"
#include "kits/shop/salvage_panel.h"
#include "net/network_manager.h"
#include "records/shield.h"
#include "tables/formula_parser.h"
#include "tables/property_texts.h"
#include "tables/shield.h"
#include "tables/skills.h"
#include "ui/dialogs/text_panels.h"
#include "ui/effects/ui_effect.h"
#include "ui/items/consume_helper.h"
#include "ui/items/quality.h"
#include "ui/items/tips_util.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/panel.h"
#include "ui/red_points/red_points.h"
#include "ui/widgets/node_looks.h"

namespace {
constexpr int glow = 8000069;  // the effect around the selected shield
int Of(const char* property) { return MainPlayer()->GetPropInt(property); }
// The row for the player's present rank, or none if the table lacks it; callers test it before
// use.
Row<ShieldRankCfg> RankRow() { return ConfigManager::Get<ShieldRankCfgLoader>()->GetCfg(Of("ShieldRank")); }
Row<ShieldLevelCfg> LevelRow() { return ConfigManager::Get<ShieldLevelCfgLoader>()->GetCfg(Of("ShieldLevel")); }
// The stage names start at key 200, so rank 3 reads the text "PanelTextTools_203".
std::string StageOf(const ShieldRankCfg& rank) {
  return GameItemUtil::GetLanguage("PanelTextTools_" + std::to_string(rank.Rank + 200));
}
// `share` is a fraction: 0.25 with "F0" becomes "25%".
std::string Percent(float share, const char* form) { return FormatNumber(share * 100, form) + "%"; }
// The level of the skill at `place`. At most the highest level in the table, because a newer server may send more.
int LearnedLevel(int place) {
  // `place` counts from 1, while list views and child nodes count from 0, so their callers add 1.
  const int level = ShieldSkills::Find(MainPlayer(), place)->level;
  const auto levels = ConfigManager::Get<ShieldSkillCfgLoader>()->GetSkillListByPos(place);
  // The list is indexed by level and entry 0 stands for "not learned", so 11 entries mean a top
  // level of 10 and a level of 12 comes back as 10. If the place has no list, the level is
  // returned uncapped, and callers must test the list before they index it.
  return levels ? std::min(level, int(levels->size()) - 1) : level;
}
}  // namespace

struct ShieldMainPanelManifest {
  WIDGET(RenderRotation, render);
  WIDGET(Text, rank);
  WIDGET(Text, level);
  WIDGET(Text, exp);
  WIDGET(Slider, expSlider);
  WIDGET(Rect, propTrans);   // contains the defence, then a text for each property, all with "now_value"
  WIDGET(Rect, skillTrans);  // contains a child for each skill, with "icon" and "lock"
  WIDGET(TriggerListener, rankUp);
  WIDGET(TriggerListener, skill);
  WIDGET(TriggerListener, help);
  WIDGET(TriggerListener, levelUp);
  WIDGET(Rect, effect);
};

// The player's shield: its look, its level and its stats. It gains experience in fights.
class ShieldMainPanel : public UIBase {
  HANDLER(OnSkillIconClick);
  ShieldMainPanelManifest ui;
  // Id of the model now on show, so that a refresh doesn't load the same one again; 0 means none
  // yet.
  int curModelId_ = 0;

  void Init() override {
    ReadManifest(ui);
    FollowRedPoints(node);
    SetBtnClick(ui.rankUp, {this, [] { OpenPanel("ShieldAdvancePanel"); }});
    SetBtnClick(ui.skill, {this, [] { OpenPanel("ShieldSkillUIPanel"); }});
    SetBtnClick(ui.levelUp, {this, [this] { OnLevelUpClick(); }});
    ExplainOnClick(ui.help, "text_shield_tips");
  }
  void OnStart() override {
    // Forgets the last model, so that `ShowRank` loads it again at each opening even if the rank
    // is still the same.
    curModelId_ = 0;
    ShowRank();
    ShowLevel();
    ShowSkill();
    PlayUIEffect(glow, ui.effect, SortTypeEnum::FRONT, true);
  }
  // Must name the same effect and node as the call in `OnStart`, or the glow would not be found.
  void OnClose() override { StopUIEffect(glow, ui.effect); }
  void Register() override {
    Listen(MainPlayer(), "ShieldLevel", {this, &ShieldMainPanel::ShowLevel});
    Listen(MainPlayer(), "ShieldExp", {this, &ShieldMainPanel::SetExp});
    Listen(MainPlayer(), "ShieldRank", {this, &ShieldMainPanel::ShowRank});
    Listen<ShieldSkills>(MainPlayer(), {this, &ShieldMainPanel::ShowSkill});
  }

  // Also redraws the experience, because the amount needed depends on the level.
  void ShowLevel() {
    SetText(ui.level, "Lv." + std::to_string(Of("ShieldLevel")));
    SetExp();
    // Child 0 is the defence line, which belongs to the level; the lines after it belong to the
    // rank and are filled by `ShowRank`. Without a row the old text stays.
    if (const auto row = LevelRow())
      SetText({ui.propTrans->node->Children()[0], "now_value"}, Percent(row->DefRate, "F0"));
  }
  void SetExp() {
    const auto row = LevelRow();
    if (!row) return;
    const int has = Of("ShieldExp");
    // The row holds a formula, not a number; the player's level is passed in as its variable
    // `ShieldLevel`.
    const float needs = FormulaParserManager::CalcFormula({{"ShieldLevel", float(Of("ShieldLevel"))}}, row->Exp);
    SetTextFormat(ui.exp, "{0}/{1}", {has, int(needs)});
    // 150 of 200 fills the bar to 0.75, and 300 of 200 stops at 1. A need of 0 counts as full,
    // which avoids dividing by zero and lets `OnLevelUpClick` go on.
    SetSlider(ui.expSlider, needs == 0 ? 1 : std::min(1.0f, float(has) / needs));
  }
  void ShowRank() {
    const auto rank = RankRow();
    if (!rank) return;
    SetText(ui.rank, StageOf(*rank));
    // `exchange` stores the new id and returns the old one, so the model is loaded only if the two
    // differ.
    if (std::exchange(curModelId_, rank->Show) != rank->Show)
      ShowModel(ui.render, int(ShowKind::Model), std::to_string(rank->Show), uiName, Seen::Whole);
    // The last argument passes over the defence line at child 0. `i` moves on with the lines, so
    // the first line after it gets `props[0]`.
    for (size_t i = 0; auto& line : ShowChildren(ui.propTrans->node, int(rank->props.size()), 1)) {
      // One number carries both the kind of property and its amount; the two calls below each take
      // their part from it.
      const int64_t gain = rank->props[i++];
      SetText(line, GameItemUtil::GetPropertyLanguage(gain).value_or(""));
      SetText({line, "now_value"}, GameItemUtil::GetProStr(gain));
    }
  }
  // Matches icons to skills by their order among the children: the first child is place 1.
  void ShowSkill() {
    for (auto& icon : ui.skillTrans->node->Children()) {
      const int place = icon->SiblingIndex() + 1, level = LearnedLevel(place);
      const auto levels = ConfigManager::Get<ShieldSkillCfgLoader>()->GetSkillListByPos(place);
      icon->SetActive(bool(levels));
      if (!levels) continue;
      // Entry 0 has no skill of its own to show, so an unlearned place previews the one that entry
      // 0 leads to. At level 2 the id is the `SkillID` of entry 2.
      const int id = level > 0 ? levels->at(size_t(level)).SkillID : levels->at(0).NextSkillID;
      SetGrey({icon, "icon"}, level < 1);
      SetActive({icon, "lock"}, level < 1);
      // The node's name carries the skill id to `OnSkillIconClick`, which reads it back with
      // `KeyOf`.
      icon->name = std::to_string(id);
      const auto skill = FindSkill(id);
      // Hides the icon again if the id has no skill row, since there would be no picture to show.
      icon->SetActive(bool(skill));
      if (skill) SetPhoto({icon, "icon"}, skill->SkillIcon);
      else LogError("No SkillCfg:" + std::to_string(id));
    }
  }
  void OnSkillIconClick(int, Ref<Node> icon) {
    if (const int skill = KeyOf(icon); skill > 0) TipsUtil::OnlyShowTipsByID(skill);
  }
  void OnLevelUpClick() {
    // Relies on the bar that `SetExp` last set: a value below 1 means too little experience.
    if (ui.expSlider->value < 1) return GameItemUtil::ShowSystemMessageByLanguage("text_shield_needlevelexp");
    // At the highest level there is no row for the next one, so nothing is sent.
    if (ConfigManager::Get<ShieldLevelCfgLoader>()->GetCfg(Of("ShieldLevel") + 1)) Send(RaiseShield());
  }
};
REGISTER(ShieldMainPanel);

struct ShieldAdvancePanelManifest {
  WIDGET(RenderRotation, render);
  WIDGET(Text, rank);
  WIDGET(Rect, rankstar);
  WIDGET(Text, exp);
  WIDGET(Slider, expSlider);
  WIDGET(Rect, propTrans);  // like in ShieldMainPanel, but also with "afterwards_value" and "bg"
  WIDGET(TriggerListener, rankUp);
  WIDGET(TriggerListener, resolve);
  WIDGET(Rect, effect);
  WIDGET(TriggerListener, exit);
};

// The next rank of the shield, and its stats at that rank.
class ShieldAdvancePanel : public UIBase {
  ShieldAdvancePanelManifest ui;
  int curModelId_ = 0;

 public:
  void OnCloseEvent() override { OnDestroyEvent(); }

 private:
  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.exit, {this, [this] { Close(); }});
    SetBtnClick(ui.resolve, {this, [] { OpenPanel("ShieldDecomposingUIPanel"); }});
    // Tests the bar that `SetExp` fills; the new rank appears only when the `ShieldRank` listener
    // runs.
    SetBtnClick(ui.rankUp, {this, [this] {
      if (ui.expSlider->value < 1) GameItemUtil::ShowSystemMessageByLanguage("text_shield_needrankexp");
      else Send(RaiseShieldRank());
    }});
  }
  void OnStart() override {
    curModelId_ = 0;
    SetRank();
    PlayUIEffect(glow, ui.effect, SortTypeEnum::FRONT, true);
  }
  void OnClose() override { StopUIEffect(glow, ui.effect); }
  void Destroy() override { ClearRenderTexture(); }
  void Register() override {
    Listen(MainPlayer(), "ShieldRank", {this, &ShieldAdvancePanel::SetRank});
    Listen(MainPlayer(), "ShieldRankExp", {this, &ShieldAdvancePanel::SetExp});
  }
  void SetExp() {
    const auto rank = RankRow();
    if (!rank) return;
    const int has = Of("ShieldRankExp");
    SetTextFormat(ui.exp, "{0}/{1}", {has, rank->Exp});
    // A need of 0 leaves the bar empty, unlike the level bar in `ShieldMainPanel`, so the button
    // then shows its message instead of sending a request.
    SetSlider(ui.expSlider, rank->Exp == 0 ? 0 : std::min(1.0f, float(has) / float(rank->Exp)));
  }
  // Calls `SetExp` too, because each rank has its own need; a change of rank therefore redraws the
  // bar even if the experience stays the same.
  void SetRank() {
    const auto rank = RankRow();
    if (!rank) return;
    SetText(ui.rank, StageOf(*rank));
    ShowStars(ui.rankstar, rank->RankLevel);
    SetExp();
    // `Show > 0` is tested first, so a rank without a model leaves both the shown model and
    // `curModelId_` as they are.
    if (rank->Show > 0 && std::exchange(curModelId_, rank->Show) != rank->Show)
      ShowModel(ui.render, int(ShowKind::Model), std::to_string(rank->Show), uiName, Seen::Whole);

    // None at the last rank; the column for the next rank is then emptied and its background
    // hidden.
    const auto next = ConfigManager::Get<ShieldRankCfgLoader>()->GetNextCfg(rank->TotalRank);
    for (auto& line : ShowChildren(ui.propTrans->node, int(rank->props.size()) + 1)) {
      const size_t at = size_t(line->SiblingIndex());
      const auto amount = [at](const ShieldRankCfg& row) {
        if (at == 0) return Percent(row.ShiledAdd, "F1");
        // The next rank may list fewer properties than this one, so the index is checked against
        // the row passed in, and a missing one gives an empty text.
        return at <= row.props.size() ? GameItemUtil::GetProStr(row.props[at - 1]) : "";
      };
      if (at > 0) SetText(line, GameItemUtil::GetPropertyLanguage(rank->props[at - 1]).value_or(""));
      SetText({line, "now_value"}, amount(*rank));
      SetActive({line, "bg"}, bool(next));
      SetText({line, "afterwards_value"}, next ? amount(*next) : "");
    }
  }
};
REGISTER(ShieldAdvancePanel);

// Turns parts of shields into shield lore.
class ShieldDecomposingUIPanel : public SalvagePanel {
  int Kinds() const override { return 3500; }
  void Salvage(const std::vector<ThingsOfAKind>& all) override { Send(ResolveShieldParts{all}); }
};
REGISTER(ShieldDecomposingUIPanel);

struct ShieldSkillCellManifest {
  WIDGET(Text, skill_name);
  WIDGET(Text, describle);
  WIDGET(SImage, skill_icon);
  WIDGET(Image, icon);  // the same picture; grey until the player has learned the skill
  WIDGET(Rect, skill_lock);
  WIDGET(Rect, select);
};
class ShieldSkillCell : public CellOf<ShieldSkillCellManifest> {};
REGISTER(ShieldSkillCell);

struct ShieldSkillUIPanelManifest {
  WIDGET(LoopVerticalScrollView, m_scrollView, ShieldSkillCell);
  WIDGET(SImage, skill_icon);
  WIDGET(Text, skill_name);
  WIDGET(Text, skill_Count);
  WIDGET(Text, skillLevel);
  WIDGET(Text, curSkillDesText);
  WIDGET(Text, nextSkillDesText);
  WIDGET(TriggerListener, learnBtn);
  WIDGET(Rect, itemTrans);  // the price of the next level; contains "icon", "bg" and "number"
  WIDGET(TriggerListener, m_esc);
};

// Skills of the shield. Some need a higher rank.
class ShieldSkillUIPanel : public UIBase {
  HANDLER(OnSkillItemClick);
  HANDLER(OnActiveItemIconClick);
  ShieldSkillUIPanelManifest ui;
  // `curIndex_` is the chosen cell, from 0. The others are the price and rank for its next level:
  // `ShowCurSkillInfo` writes them and the learn button reads them, with 0 for no price.
  int curIndex_ = 0, curItemID_ = 0, curNeedNum_ = 0, curNeedRank_ = 0;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.m_esc, {this, [this] { Close(); }});
    ui.m_scrollView->SetHandler({this, &ShieldSkillUIPanel::OnItemShow});
    SetBtnClick(ui.learnBtn, {this, [this] {
      // The rank is tested before the items, and too few items send nothing. The request counts
      // places from 1, hence the added 1.
      if (Of("ShieldRank") < curNeedRank_) GameItemUtil::ShowSystemMessageByLanguage("text_shield_needrank");
      else if (CountOf(curItemID_) >= curNeedNum_) Send(TeachShield{curIndex_ + 1});
    }});
  }
  void OnStart() override {
    curIndex_ = 0;
    ui.m_scrollView->Resume(Count());
    Show();
  }
  void Register() override {
    Listen<ShieldSkills>(MainPlayer(), {this, &ShieldSkillUIPanel::Show});
    // The bag matters here because the price shows how many of the item the player has.
    Listen(VIEW_ID_EQUIP_BAG, {this, &ShieldSkillUIPanel::Show});
  }
  static const ShieldSkillCfgLoader& Skills() { return *ConfigManager::Get<ShieldSkillCfgLoader>(); }
  // Takes the entries of the table as places 1 to `Count()`, one cell for each.
  static int Count() { return int(Skills().GetData().size()); }

  void Show() {
    int unlockNum = 0;
    // A learned skill adds 1, since the comparison gives true or false.
    for (int place = 1; place <= Count(); ++place) unlockNum += LearnedLevel(place) > 0;
    SetTextFormat(ui.skill_Count, "{0}/{1}", {unlockNum, Count()});
    ui.m_scrollView->Refresh();
    ShowCurSkillInfo();
  }
  // Returns the skill for this level, or none.
  static Row<SkillMainCfg> Find(const ShieldSkillCfg& level) {
    const auto skill = FindSkill(level.SkillID);
    if (!skill) LogError("No SkillCfg:" + std::to_string(level.SkillID));
    return skill;
  }
  void OnItemShow(Ref<LoopViewPoolCell> cell, int index) {
    auto& its = cell.As<ShieldSkillCell>()->ui;
    // Set before the early returns, so that a cell used again for another place doesn't keep an
    // old mark.
    SetActive(its.select, index == curIndex_);
    const auto levels = Skills().GetSkillListByPos(index + 1);
    if (!levels) return;
    const int level = LearnedLevel(index + 1);
    // An unlearned skill is shown as its level 1, because entry 0 is only the state before
    // learning. The list therefore needs at least two entries, as `at` throws beyond the end.
    const ShieldSkillCfg& row = levels->at(size_t(std::max(1, level)));
    SetActive(its.skill_lock, level < 1);
    const auto skill = Find(row);
    if (!skill) return;
    SetPhoto(its.skill_icon, skill->SkillIcon);
    SetGrey(its.icon, level < 1);
    SetText(its.skill_name, GetLanguageText("skill_name_" + std::to_string(skill->ID)));
    // Names the stage the player must reach for this level; empty if the table has no such rank.
    const auto rank = ConfigManager::Get<ShieldRankCfgLoader>()->GetCfg(row.NeedRank);
    SetText(its.describle, rank ? StageOf(*rank) : "");
  }
  void ShowCurSkillInfo() {
    const auto levels = Skills().GetSkillListByPos(curIndex_ + 1);
    if (!levels) return;
    const int level = LearnedLevel(curIndex_ + 1);
    // `row` is what the player sees and `step` holds the price of leaving the present level. At
    // level 0 they are entries 1 and 0; at level 3 both are entry 3.
    const ShieldSkillCfg &row = levels->at(size_t(std::max(1, level))), &step = levels->at(size_t(level));
    const auto skill = Find(row);
    if (!skill) return;
    const auto about = [this](int id) { return GetLanguageText("skill_description_" + std::to_string(id)); };
    SetPhoto(ui.skill_icon, skill->SkillIcon);
    SetText(ui.skill_name, GetLanguageText("skill_name_" + std::to_string(skill->ID)));
    SetText(ui.curSkillDesText, about(skill->ID));
    // Entry 0 isn't a level, so 11 entries show as "0/10" before the skill is learned.
    SetTextFormat(ui.skillLevel, "{0}/{1}", {level, int(levels->size()) - 1});
    SetText(ui.nextSkillDesText, row.NextSkillID < 1 ? "" : about(row.NextSkillID));

    // An entry without an item or an amount can't be raised from; the price and the learn button
    // are then hidden.
    const bool rises = step.ActiveItemID > 0 && step.ActiveItemNum > 0;
    curItemID_ = rises ? step.ActiveItemID : 0;
    curNeedNum_ = rises ? step.ActiveItemNum : 0;
    // Comes from `row`, so an unlearned skill asks for the same rank that its cell names in
    // `describle`.
    curNeedRank_ = rises ? row.NeedRank : 0;
    SetActive(ui.itemTrans, rises);
    SetActive(ui.learnBtn, rises);
    FillSlot({ui.itemTrans->node, "icon", "", "bg", "number"}, curItemID_,
        Format("{0}/{1}", {CountOf(curItemID_), curNeedNum_}));
  }
  void OnSkillItemClick(int, Ref<Node> cell) {
    const int index = ui.m_scrollView->GetIndex(cell);
    // A second tap on the chosen cell, or a node outside the list, changes nothing.
    if (index < 0 || std::exchange(curIndex_, index) == index) return;
    // Redraws the cells so that the mark leaves the old one and appears on the new one.
    ui.m_scrollView->Refresh();
    ShowCurSkillInfo();
  }
  void OnActiveItemIconClick() {
    if (curItemID_ > 0) TipsUtil::OnlyShowTipsByID(curItemID_);
  }
};
REGISTER(ShieldSkillUIPanel);

#include "features/skills/player_styles.h"
#include "net/network_manager.h"
#include "properties/role.h"
#include "records/skills.h"
#include "tables/named.h"
#include "tables/property_texts.h"
#include "tables/skills.h"
#include "ui/items/consume_helper.h"
#include "ui/items/tips_util.h"
#include "ui/panel.h"
#include "ui/red_points/red_points.h"

struct SkillUpgradePanelManifest {
  WIDGET(Rect, skillTrans);  // contains the slots, each with a "redPoint"
  WIDGET(Text, curLevel);
  WIDGET(Text, nextLevel);
  WIDGET(Text, leftCost);      // the price of one level; this one is practice, the next one silver
  WIDGET(Text, rightCost);
  WIDGET(Text, leftTenCost);   // the same for all levels that the player can pay for
  WIDGET(Text, rightTenCost);
  WIDGET(Text, prop);
  WIDGET(Text, curProp);
  WIDGET(Text, NextProp);
  WIDGET(Rect, propTra);       // the second property; some levels don't have it
  WIDGET(Text, prop1);
  WIDGET(Text, curProp1);
  WIDGET(Text, NextProp1);
  WIDGET(Rect, fullLevelTra);
  WIDGET(Rect, head);          // the next level
};

// The levels of the five slots of the skill bar. The first slot is the normal attack. The levels count for every
// fighting style.
class SkillUpgradePanel : public UIBase {
  FIELD(Refs<Node>, m_skillLevelTra);  // the level of each slot, on its button
  FIELD(Ref<Text>, m_posName);
  HANDLER(SetSkill);
  HANDLER(SkillOneUpgradeEvent);
  HANDLER(SkillAllUpgradeEvent);
  HANDLER(OnCurrencyItemCllick1);
  HANDLER(OnCurrencyItemCllick2);

  static constexpr int places = 5;
  SkillUpgradePanelManifest ui;
  Ref<NetObject> player_ = MainPlayer();
  Ref<SkillSlotLevelCfgLoader> table_ = ConfigManager::Get<SkillSlotLevelCfgLoader>();
  std::vector<int> levels_, planned_;
  std::vector<int> goal_;  // the levels that "Train all" leads to, one after another
  int pos_ = 0;  // the selected slot, from 0 on

  void Init() override {
    ReadManifest(ui);
    FollowRedPoints(node);
  }
  void OnStart() override {
    pos_ = 0;
    if (!m_skillLevelTra.empty()) Select(m_skillLevelTra.front()->Parent());
    Show();
  }
  void Register() override {
    Listen<SkillPlaces>(player_,
        NetObject::RecordCallback{
            this, [this](Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes, int row, int, const Variant&) {
      Show();
      ShowLevel(row);
      RaiseToGoal(row);
    }});
    for (const char* money : {"SilverCoin", "Practice"}) Listen(player_, money, {this, &SkillUpgradePanel::Show});
    Listen(GameEventTypes::RedPointRefresh, {this, &SkillUpgradePanel::ShowPlaces});
  }

  void OnDisable() override { goal_.clear(); }  // otherwise it would pay unseen

  void Show() {
    levels_.clear();
    for (int row = 0; row < places; ++row) levels_.push_back(std::max(1, SkillPlaces::Of(player_)[row].level));
    ShowPlaces();
    ShowChosen();
  }

  void ShowLevel(int place) {
    if (place >= 0 && place < std::min(places, int(m_skillLevelTra.size())))
      SetLanguageTextFormat(m_skillLevelTra[size_t(place)], "heart_level_01", {levels_[size_t(place)]});
  }
  void ShowPlaces() {
    auto skills = ConfigManager::Get<TricksPropCfgLoader>()->GetConfig(player_->Get(prop::Faction));
    const auto lit = GameItemUtil::GetRedPointDic(uiName);
    for (int place = 0; place < places; ++place)
      if (place == 0 || (skills && place <= int(skills->size()) && FindSkill((*skills)[size_t(place) - 1].SkillID)))
        ShowLevel(place);
    for (auto& place : ui.skillTrans->node->Children())
      SetActive({place, "redPoint"}, std::ranges::find(lit, place->SiblingIndex() + 1) != lit.end());
  }

  static void ShowProperty(int64_t packed, const Ref<Text>& name, const Ref<Text>& value) {
    SetText(name, GameItemUtil::GetPropertyLanguage(packed).value_or(""));
    SetText(value, GameItemUtil::GetPropertyValue(packed));
  }
  void ShowChosen() {
    const int level = levels_[size_t(pos_)];
    auto now = table_->GetCfg(pos_ + 1, level), next = table_->GetCfg(pos_ + 1, level + 1);
    SetText(m_posName, GetLanguageText(Format("SkillUpgradePanel_{0}", {pos_ + 1})));
    SetText(ui.curLevel, level);
    SetText(ui.nextLevel, level + 1);
    SetActive(ui.fullLevelTra, !next);
    SetActive(ui.head, bool(next));
    if (!now) return;
    const SkillSlotLevelCfg& then = next ? *next : *now;
    ShowProperty(now->upProp1, ui.prop, ui.curProp);
    ShowProperty(then.upProp1, ui.prop, ui.NextProp);
    SetActive(ui.propTra, then.upProp2 > 0);
    if (now->upProp2 > 0) ShowProperty(now->upProp2, ui.prop1, ui.curProp1);
    if (then.upProp2 > 0) ShowProperty(then.upProp2, ui.prop1, ui.NextProp1);

    float silver = 0, practice = 0;
    planned_ = levels_;  // of all slots, also if the selected one can't rise
    table_->GetAllCost(player_->Get(prop::SilverCoin), player_->Get(prop::Practice), planned_, silver, practice);
    ShowCostOf(ui.leftCost, next ? now->ExpendPractice : 0);
    ShowCostOf(ui.rightCost, next ? now->ExpendSilver : 0);
    ShowCostOf(ui.leftTenCost, practice);
    ShowCostOf(ui.rightTenCost, silver);
  }
  static void ShowCostOf(const Ref<Text>& text, float cost) {  // such as "10.1"; large numbers aren't shortened
    SetText(text, NumberText(std::round(double(cost) * 100) / 100));
  }

  static void Select(const Ref<Node>& place) {
    if (auto button = place->GetBelow<TriggerListener>(); button && !button->Selected()) button->DoSelect();
  }
  void SetSkill(int, Ref<Node> place) {
    pos_ = std::clamp(PlaceInRow(ui.skillTrans, place), 0, places - 1);
    Select(ui.skillTrans->node->Child(pos_));
    ShowChosen();
  }
  static void Raise(int place) { Send(TrainSkillPlace{place + 1, 1}); }
  // Asks for one level at a time, because the server takes an equal request before its answer for a second tap.
  void RaiseToGoal(int place) {
    if (place >= 0 && place < int(goal_.size()) && levels_[size_t(place)] < goal_[size_t(place)]) Raise(place);
  }
  void SkillOneUpgradeEvent() {
    goal_.clear();
    Raise(pos_);
  }
  void SkillAllUpgradeEvent() {
    goal_ = planned_;
    for (int place = 0; place < places; ++place) RaiseToGoal(place);
  }
  static void TellOfCurrency(int thing) {  // opens the tips of a currency, with the ways to get it
    TipsUtil::OnlyShowTipsByID(thing);
    CallPanel("ItemTipsPanel", "DoHrefEvent");
  }
  void OnCurrencyItemCllick1() { TellOfCurrency(Named::Silver); }
  void OnCurrencyItemCllick2() { TellOfCurrency(20281012); }
};
REGISTER(SkillUpgradePanel);

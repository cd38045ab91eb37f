/*
 * Keeps a live picture of a defence, drawn mostly from the scene object. OnStart draws each part
 * once, and the listeners of Register draw the kills, progress, alarm and ranking again when their
 * values change. Health takes another way: ShowSculptureHp finds the bar by model name, and
 * OnStart calls it for entities that are already present. Two buttons switch between the view of
 * the guards and the ranking.
 */
#include "core/ask.h"
#include "core/config/system_cfg.h"
#include "entity/registry/entity_manager.h"
#include "kits/instances/clone_text.h"
#include "platform/widgets/slider.h"
#include "properties/trials.h"
#include "records/instances.h"
#include "tables/npcs.h"
#include "tables/rules.h"
#include "ui/effects/ui_effect.h"
#include "ui/lists/list_rows.h"
#include "ui/panel.h"
#include "ui/text/time_left.h"

struct GuildSculptureUIItemCellManifest {
  WIDGET(Text, rankText);
  WIDGET(Text, nameText);
  WIDGET(Text, damageText);
};
class GuildSculptureUIItemCell : public CellOf<GuildSculptureUIItemCellManifest> {};
// The same cell under a second registered name.
class GuildSculptureUICell : public GuildSculptureUIItemCell {};
REGISTER(GuildSculptureUIItemCell);
REGISTER(GuildSculptureUICell);

struct GuildSculptureUIPanelManifest {
  WIDGET(TriggerListener, m_guardBtn);
  WIDGET(TriggerListener, m_rankBtn);
  WIDGET(Rect, m_guardView);
  WIDGET(Rect, m_rankView);
  WIDGET(LoopVerticalScrollView, m_scrollView, GuildSculptureUIItemCell);
  WIDGET(Slider, holyStatueHpSlider);
  WIDGET(Slider, saintFlameHpSlider);
  WIDGET(Slider, sainThunderHpSlider);
  WIDGET(Text, saintFlametText);
  WIDGET(Text, saintThunderText);
  WIDGET(Rect, sculptureDeath, "sculpture/death");
  WIDGET(Rect, guard1Death, "guard1/death");
  WIDGET(Rect, guard2Death, "guard2/death");
  WIDGET(Text, targetText);
  WIDGET(Text, progressText);
  WIDGET(Text, killsText);
  WIDGET(Text, getExpText);
  WIDGET(Text, alarmText);
};

// Shown while players defend the guild's statue: the health of the statue and its guards, the ranking of the defenders,
// and the time until the next attack.
class GuildSculptureUIPanel : public UIBase {
  OPERATION(ShowSculptureHp);
  GuildSculptureUIPanelManifest ui;
  Ref<NetObject> scene_ = NetObjectManager::Scene();
  ListRows<GuardRank> ranks_;
  // Keeps the last state, so that ShowAlarm can tell a new alarm from one that is already
  // counting.
  bool isNear_ = false;  // the next attack is near
  static constexpr size_t most = 40;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.m_guardBtn, {this, [this] { ShowGuards(true); }});
    SetBtnClick(ui.m_rankBtn, {this, [this] { ShowGuards(false); }});
    ranks_.Use(ui.m_scrollView, {this, [](Ref<LoopViewPoolCell> cell, const GuardRank& who, int index) {
      auto& row = cell.As<GuildSculptureUIItemCell>()->ui;
      SetText(row.rankText, index + 1);
      SetText(row.nameText, PlainText(who.name));
      SetText(row.damageText, std::to_string(who.damage));
    }});
  }
  void OnStart() override {
    ui.m_guardBtn->DoSelect();
    ShowGuards(true);
    SetText(ui.targetText, GetLanguageText("GuildSculptureUIPanel_4"));
    for (auto& text : {ui.saintFlametText, ui.saintThunderText}) SetText(text, "");
    // Reset before ShowAlarm, or an alarm left from the last opening would pass for a running one
    // and get no countdown.
    isNear_ = false;
    ShowProgress();
    ShowKills();
    ShowAlarm();
    // HPRatio is a percentage, so 45 becomes a share of 0.45. Only camp 1 counts, and models that
    // are not among the three defended ones have no effect.
    for (auto& [id, entity] : EntityManager::Entities())  // entities that were there before this panel
      if (auto row = FindNpc(entity->netObject->ConfigID()); row && entity->netObject->Get(prop::Camp) == 1)
        ShowSculptureHp(row->ModelName, float(entity->netObject->Get(prop::HPRatio)) / 100);
  }
  void Register() override {
    Listen(scene_, prop::Temp0, {this, &GuildSculptureUIPanel::ShowKills});
    Listen(scene_, prop::Temp1, {this, &GuildSculptureUIPanel::ShowProgress});
    Listen(scene_, prop::Temp3, {this, &GuildSculptureUIPanel::ShowAlarm});
    Listen<GuardRank>(scene_, {this, &GuildSculptureUIPanel::ShowRanks});
  }
  // The experience has no listener here, so it is read in each frame. Without the city panel the
  // bars keep their state.
  void OnUpdate() override {
    SetText(ui.getExpText, GameItemUtil::GetLanguageThenFormat("GuildSculptureUIPanel_3", {GainedExperience()}));
    if (!GetPanel("CityFunctionIconUIPanel")) return;
    // the unfolded icons at the bottom need this space
    const bool isFree = !AskPanel<bool>("CityFunctionIconUIPanel", "IsDownInfoVisible");
    // The parent is switched and not the bar, so that a bar hidden for a fallen defender does not
    // come back when the icons fold up.
    for (auto& bar : {ui.holyStatueHpSlider, ui.saintFlameHpSlider, ui.sainThunderHpSlider})
      SetActive(bar->node->Parent(), isFree);
  }

  void ShowGuards(bool shown) {
    SetActive(ui.m_guardView, shown);
    SetActive(ui.m_rankView, !shown);
    if (!shown) ShowRanks();
  }
  // The share runs from 0 to 1. The entry of the statue has no text, hence its nullptr.
  void ShowSculptureHp(const std::string& model, float share) {
    struct {
      const char* model;
      Ref<Slider> bar;
      Ref<Rect> death;
      Ref<Text> text;
    } const defended[] = {{"312008", ui.holyStatueHpSlider, ui.sculptureDeath, nullptr},
        {"3104137", ui.saintFlameHpSlider, ui.guard1Death, ui.saintFlametText},
        {"3104136", ui.sainThunderHpSlider, ui.guard2Death, ui.saintThunderText}};
    for (auto& [name, bar, death, text] : defended) {
      if (model != name) continue;
      constexpr int underAttack = 8000058;
      SetSlider(bar, share);
      if (share <= 0) {  // it never comes back
        SetActive(bar, false);
        SetActive(text, false);
        SetActive(death, true);
      }
      // Each report below full health plays the effect, the last one at 0 included.
      if (share < 1) PlayUIEffect(underAttack, death->node->Parent(), SortTypeEnum::FRONT, true);
    }
  }
  void ShowProgress() {
    SetText(
        ui.progressText, GameItemUtil::GetLanguageThenFormat("GuildSculptureUIPanel_1", {scene_->Get(prop::Temp1)}));
  }
  void ShowKills() {
    SetText(ui.killsText, GameItemUtil::GetLanguageThenFormat("GuildSculptureUIPanel_2", {scene_->Get(prop::Temp0)}));
  }
  // Only a change matters: from far to near shows the text and starts the countdown, from near to
  // far hides it, and near to near returns early. The wait is counted from the moment when the
  // alarm is noticed here.
  void ShowAlarm() {
    const int wait = ParseInt(SystemValue("HolyDefender", "AttackCountDown"));
    // a running countdown goes on
    if (const bool wasNear = std::exchange(isNear_, scene_->Get(prop::Temp3) >= 1); wasNear && isNear_) return;
    SetActive(ui.alarmText->node->Parent(), isNear_);
    if (isNear_)
      ShowTimeLeft(ui.alarmText, ServerTimeIn(wait),
          {.form = TimeForm::Seconds, .text = "GuildSculptureUIPanel_5", .goesOn = true});
  }
  // Stops at the first defender without damage, so it relies on records ordered from the highest
  // damage down. The rank is simply the row's place plus 1, and at most 40 rows are shown.
  void ShowRanks() {
    std::vector<GuardRank> all;
    for (const GuardRank& who : GuardRank::Of(scene_)) {
      if (who.damage < 1 || all.size() >= most) break;
      all.push_back(who);
    }
    ranks_.Show(all);
  }
};
REGISTER(GuildSculptureUIPanel);

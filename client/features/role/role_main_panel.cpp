/*
 * Shows the player's figure, name, experience, fight power and properties, and leads to the panels
 * for points, grades, titles and achievements. OnStart fills everything once through small Show
 * methods, and Register ties each of them to the properties that it reads, so a change redraws
 * only its own part. The role's row is looked up at the start and kept. One explanation at a time
 * can be open: LongPressProp and HideTip share tip_ and tipHome_, and the tip must be put back
 * before another is taken.
 */
#include "core/config/system_cfg.h"
#include "figures/render_rotation.h"
#include "figures/render_texture_manager.h"
#include "net/cross_controller.h"
#include "properties/role.h"
#include "tables/roles.h"
#include "ui/buttons/locked_functions.h"
#include "ui/motion/digit_view.h"
#include "ui/openings/messages.h"
#include "ui/panel.h"
#include "ui/red_points/red_points.h"

class RoleMainFightPowerCell : public LoopViewPoolCell {};
REGISTER(RoleMainFightPowerCell);

struct RoleMainPanelManifest {
  WIDGET(Text, nameText);
  WIDGET(Rect, topLevelImage);
  WIDGET(SImage, vipImg);
  WIDGET(Text, expValue);
  WIDGET(Slider, expInfo);
  WIDGET(Text, worldLevel);
  WIDGET(LoopHorizontalScrollView, m_fightPowerScrollView, RoleMainFightPowerCell);
  WIDGET(Image, potencyImage);
  WIDGET(Rect, loadPhyAtk);
  WIDGET(Rect, loadMagicAtk);
  WIDGET(RenderRotation, renderRotation);
  WIDGET(Rect, attributeLord);  // contains the properties
};

// The player's character and its properties, with buttons for points, grades, titles and achievements. Holding a
// property shows its explanation.
class RoleMainPanel : public UIBase {
  HANDLER(OnclickEvent);  // for the buttons, told apart by name
  HANDLER(LongPressProp);
  HANDLER(PropUp);

  static constexpr int GradesFrom = 100;  // the level from which players have grades
  RoleMainPanelManifest ui;
  Ref<NetObject> player_ = MainPlayer();
  Row<RoleKeyCfg> role_;
  Ref<Node> tip_, tipHome_;  // the explanation that is shown, and its usual parent

  void Init() override {
    ReadManifest(ui);
    FollowRedPoints(node);
    CrossControllerManager::CheckCrossController(node);
  }
  void OnStart() override {
    ShowLocks(uiName);
    // May be null, which is why each use tests it first; neither attack field is shown then.
    role_ = ConfigManager::Get<RoleKeyCfgLoader>()->GetConfig(player_->Get(prop::RoleKey));
    if (ui.renderRotation)
      ui.renderRotation->SetRenderObject(RenderTextureManager::RenderPlayerEntity(player_, {0, 0.12f, 0}));
    ShowExperience();
    ShowPower();
    ShowName();
    SetPhoto(ui.vipImg, Format("badge_{0}", {player_->Get(prop::VIPLevel)}));
    SetActive(ui.loadPhyAtk, role_ && role_->AttackType == 0);
    SetActive(ui.loadMagicAtk, role_ && role_->AttackType != 0);
    ShowWorldLevel();
  }
  void Register() override {
    Listen(player_, prop::PlayerExp, {this, &RoleMainPanel::ShowExperience});
    Listen(player_, prop::PlayerUpgradeExp, {this, &RoleMainPanel::ShowExperience});
    Listen(player_, prop::FightPower, {this, &RoleMainPanel::ShowPower});
    for (const char* property : {"Level", "Name", "TransferProfessionLevel"})
      Listen(player_, property, {this, &RoleMainPanel::ShowName});
    Listen(player_, prop::Level, {this, [this] { ShowWorldLevel(); }});
    Listen(player_, prop::VIPLevel,
        {this, [this] { SetPhoto(ui.vipImg, Format("badge_{0}", {player_->Get(prop::VIPLevel)})); }});
  }
  // The panel may close while a property is still held, so the tip is put back here as well.
  void OnClose() override { HideTip(); }

  void ShowExperience() {
    const int64_t has = player_->Get(prop::PlayerExp), needs = player_->Get(prop::PlayerUpgradeExp);
    SetTextFormat(ui.expValue, "{0}/{1}", {has, needs});
    // If no experience is needed, the bar is full, which also avoids dividing by zero. With 250 of
    // 1000 it stands at 0.25.
    SetSlider(ui.expInfo, needs > 0 ? float(has) / float(needs) : 1);
  }
  void ShowPower() { ShowInDigits(ui.m_fightPowerScrollView, player_->Get(prop::FightPower)); }
  void ShowName() {
    const int level = player_->Get(prop::Level);
    // Beyond the top level, counting starts again beside a mark: with a top of 300, level 320
    // reads "Lv.20" and level 300 reads "Lv.0". A player whose TransferProfessionLevel is 3 or
    // less keeps the full number.
    const bool beyondTop = role_ && level >= role_->TopLevel && player_->Get(prop::TransferProfessionLevel) > 3;
    SetActive(ui.topLevelImage, beyondTop);
    SetTextFormat(
        ui.nameText, "Lv.{0} {1}", {beyondTop ? level - role_->TopLevel : level, PlainText(player_->Get(prop::Name))});
    // Belongs here because it depends on the level, and ShowName runs when that changes.
    SetGrey(ui.potencyImage, !IsOpenPotency());
  }
  void ShowWorldLevel() {
    constexpr int helpedFrom = 110;
    const int average = player_->Get(prop::WorldAverageLevel);
    // An average below 1 clears the text. Otherwise players below level 110 read the average and
    // that level, and the rest read the average and their extra experience: a rate of 0.5 is
    // written as 50.
    if (average < 1) return SetText(ui.worldLevel, "");
    if (player_->Get(prop::Level) < helpedFrom)
      return SetLanguageTextFormat(ui.worldLevel, "WorldLevel_02", {average, helpedFrom});
    const std::string more = Format("{0:F0}", {player_->Get(prop::WorldLevelExpRateAdd) * 100});
    SetLanguageTextFormat(ui.worldLevel, "WorldLevel_01", {average, more});
  }
  // Both the grey picture and the button ask this, so they agree on the level, which the system
  // table holds as text.
  bool IsOpenPotency() const { return player_->Get(prop::Level) >= ParseInt(SystemValue("prop_point", "need_level")); }

  void OnclickEvent(int, Ref<Node> button) {
    if (button->name == "Potency") {
      if (IsOpenPotency()) OpenPanel("RolePotentialPanel");
      else OpenPanel(Alert{.text = GetLanguageText("system_91000023")}, UILAYER::HIGH);
    } else if (button->name == prop::FightPower) {
      ShowPower();
    } else if (button->name == "grade_button") {
      if (player_->Get(prop::Level) < GradesFrom) GameItemUtil::ShowSystemMessageByLanguage("event_active_80");
      else OpenPanel("GradeMainUIPanel");
    } else if (button->name == "gname_button") {
      OpenPanel("TitleMainUIPanel");
    } else if (button->name == "success_button") {
      OpenPanel("AchievementMainUIPanel");
    }
  }

  // Shows the explanation that is named after the property, above all others.
  void LongPressProp(int, Ref<Node> property) {
    // Puts the previous tip back first. The two fields are about to be overwritten, and its way
    // home would be lost.
    HideTip();
    tip_ = property->FindChild("tips");
    tipHome_ = property;
    if (!tip_) {
      // A tip named after its property, such as "Hit_tips" for "Hit", is moved up to the common
      // parent, keeping its place on the screen. A child called "tips" stays where it is. If
      // neither exists, tip_ is null and HideTip has nothing to do.
      tip_ = property->FindChild(property->name + "_tips");
      if (!tip_) return;
      tip_->SetParent(ui.attributeLord->node, Node::Keep::World);
    }
    SetText({tip_, "tips_value"}, GetLanguageText("describe_" + property->name));
    SetActive(tip_, true);
  }
  void PropUp() { HideTip(); }
  void HideTip() {
    if (!tip_) return;
    SetActive(tip_, false);
    // Without this, FindChild would not find a moved tip under its property at the next press.
    tip_->SetParent(tipHome_, Node::Keep::World);
    // Makes a second call harmless, for example when the panel closes after the finger is lifted.
    tip_ = nullptr;
  }
};
REGISTER(RoleMainPanel);

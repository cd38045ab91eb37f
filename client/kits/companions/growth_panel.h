#pragma once  // To build a screen for pets, wings or others that the player improves step by step: GrowthPanel
#include "figures/render_rotation.h"
#include "kits/companions/companion_cell.h"
#include "kits/companions/growth_shown.h"
#include "net/net_object_manager.h"
#include "net/subscriptions.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/panels/ui_base.h"

struct GrowthPanelManifest {
  WIDGET(LoopVerticalScrollView, VerticalScrollView, DevelopMainItemCell, "VerticalScrollView");
  WIDGET(RenderRotation, RawImage, "RawImage");
  WIDGET(Text, ModelName, "ModelName");
  WIDGET(Text, stage, "stage");
  WIDGET(Text, fighting, "fighting/Value");
  WIDGET(Rect, effect, "effect");
  WIDGET(Rect, upgradeEffect, "upgradeEffect");

  WIDGET(Rect, activate, "activate");  // shown for a companion that isn't unlocked yet
  WIDGET(Rect, gain, "activate/attribute");  // the rows of both contents are copies of it
  WIDGET(Rect, ActiveContent, "activate/ScrollView/Viewport/ActiveContent");
  WIDGET(Rect, activeSkill, "activate/skill");
  WIDGET(Rect, activeSchedule, "activate/schedule");  // has the children "Slider" and "value"
  WIDGET(Rect, activeItem, "activate/consume_item");  // has the children "consume" and "possess"
  WIDGET(Rect, button_activate, "activate/button_activate");

  WIDGET(Rect, attribute, "attribute");  // shown for an unlocked companion
  WIDGET(Rect, AttributeContent, "attribute/ScrollView/Viewport/AttributeContent");
  WIDGET(Rect, star, "attribute/star");
  WIDGET(Rect, schedule, "attribute/schedule");
  WIDGET(Rect, consume_item, "attribute/consume_item");
  WIDGET(Rect, button_automation, "attribute/button_automation");  // repeats steps until the player taps
  WIDGET(Rect, button_suspend, "attribute/button_suspend");  // this, or something is missing
  WIDGET(Rect, button_combat, "attribute/combat_state/button_combat");
};

// Keys of messages for the highest level and for each level, and the sign for more power.
struct GrowthSigns {
  const char* highest;
  int level, power = 0;
};

// Base of the screens for companions in VIEW_ID_GROWTH_BOX. On the left are all of a kind, and the chosen one is on its
// stage. On the right is what unlocks it, or its properties and the cost of the next step.
class GrowthPanel : public UIBase {
 protected:
  using Whom = Ref<NetObject>;
  GrowthPanel(Companion::Kind kind, GrowthSigns signs) : kind_(kind), signs_(signs) {}

  virtual std::vector<Whom> Listed() const { return All(); }
  virtual void ShowInList(DevelopMainItemCell& cell, const Companion& whom) = 0;
  virtual void TapInList(const Whom& whom) = 0;
  virtual void ShowFigure(int id) = 0;
  virtual void ShowMore(const Companion& chosen) = 0;  // called after the common parts
  virtual void ShowButtons(const Companion& chosen);
  virtual bool Follows(const Whom& whom) const = 0;  // returns true if its changes must be shown now
  virtual bool BuysMissing(const ItemInfo&) { return false; }
  virtual void TellMissing(const ItemInfo&);
  virtual void Ask() { Raise(); }  // called for a step that the player can pay

  void Init() override;
  void Register() override;
  std::vector<Whom> All() const;
  void ListAgain();  // refills the list when a companion was added or replaced
  void Choose(const Whom& whom);
  void ShowChosen();
  static bool ShowFirstSkill(const Companion& whom, const Ref<Rect>& place);
  void SetAuto(bool on);
  void Step();
  virtual void StepOnce() { Step(); }
  virtual void Click(const std::string& button);  // `button` is its name
  void Raise() const;

  GrowthPanelManifest ui;
  Ref<NetObject> player_ = MainPlayer();
  std::vector<Whom> listed_;
  Whom chosen_;  // the chosen one
  bool isAutoPlay_ = false;  // steps are repeated automatically
  int curSkillId_ = 0, shownFigure_ = 0;
  Subscriptions followed_;

 private:
  HANDLER(OnPetClick);
  HANDLER(OnClickEvent);  // for all buttons
  void OnPetClick(int, Ref<Node> cell);
  void OnClickEvent(int, Ref<Node> button);

  void Follow();
  void OnChange(Ref<NetObject> whom, const std::string& name, const Variant&, const Variant&);
  void TellHighest();
  void ShowLines(const Ref<Rect>& rows, std::vector<GrowthLine> lines) const;
  void ShowActivation(const Companion& whom);
  void ShowAttribute(const Companion& whom);

  const Companion::Kind kind_;
  const GrowthSigns signs_;
  bool wasActive_ = false;  // when it was last shown
};

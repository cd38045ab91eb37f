#pragma once  // To build a screen about pets, wings or others who are won over and grow step by step: GrowthPanel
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

  WIDGET(Rect, activate, "activate");         // the side of who has to be won over first
  WIDGET(Rect, gain, "activate/attribute");   // the rows of both contents are made like it
  WIDGET(Rect, ActiveContent, "activate/ScrollView/Viewport/ActiveContent");
  WIDGET(Rect, activeSkill, "activate/skill");
  WIDGET(Rect, activeSchedule, "activate/schedule");  // "Slider" and "value"
  WIDGET(Rect, activeItem, "activate/consume_item");  // "consume" and "possess"
  WIDGET(Rect, button_activate, "activate/button_activate");

  WIDGET(Rect, attribute, "attribute");       // the side of who grows
  WIDGET(Rect, AttributeContent, "attribute/ScrollView/Viewport/AttributeContent");
  WIDGET(Rect, star, "attribute/star");
  WIDGET(Rect, schedule, "attribute/schedule");
  WIDGET(Rect, consume_item, "attribute/consume_item");
  WIDGET(Rect, button_automation, "attribute/button_automation");  // one step after the other, until
  WIDGET(Rect, button_suspend, "attribute/button_suspend");        // this, or something is missing
  WIDGET(Rect, button_combat, "attribute/combat_state/button_combat");
};

// What is told and heard: at the highest level, at each level, and of more power.
struct GrowthSigns {
  const char* highest;
  int level, power = 0;
};

// Base of the screens about those who lie in VIEW_ID_GROWTH_BOX: all of a kind at the left, the chosen one on its stage
// and at the right what wins it over, or what it gives and what raises it.
class GrowthPanel : public UIBase {
 protected:
  using Whom = Ref<NetObject>;
  GrowthPanel(Companion::Kind kind, GrowthSigns signs) : kind_(kind), signs_(signs) {}

  virtual std::vector<Whom> Listed() const { return All(); }
  virtual void ShowInList(DevelopMainItemCell& cell, const Companion& whom) = 0;
  virtual void TapInList(const Whom& whom) = 0;
  virtual void ShowFigure(int id) = 0;
  virtual void ShowMore(const Companion& chosen) = 0;  // after what all have in common
  virtual void ShowButtons(const Companion& chosen);
  virtual bool Follows(const Whom& whom) const = 0;  // what becomes of it is shown now
  virtual bool BuysMissing(const ItemInfo&) { return false; }
  virtual void TellMissing(const ItemInfo&);
  virtual void Ask() { Raise(); }  // a step that can be paid

  void Init() override;
  void Register() override;
  std::vector<Whom> All() const;
  void ListAgain();  // somebody has come, or takes the place of his like
  void Choose(const Whom& whom);
  void ShowChosen();
  static bool ShowFirstSkill(const Companion& whom, const Ref<Rect>& place);
  void SetAuto(bool on);
  void Step();
  virtual void StepOnce() { Step(); }
  virtual void Click(const std::string& button);  // by its name
  void Raise() const;

  GrowthPanelManifest ui;
  Ref<NetObject> m_player = MainPlayer();
  std::vector<Whom> listed;
  Whom m_curPetNetObject;  // the chosen one
  bool m_isAutoPlay = false;  // one step after the other
  int m_curSkillId = 0, shownFigure = 0;
  Subscriptions followed;

 private:
  HANDLER(OnPetClick);
  HANDLER(OnClickEvent);  // of all buttons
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
  bool wasActive_ = false;  // as it was shown last
};

#pragma once  // To build a screen about those who grow like mounts, such as wings: GrowthPanel, the part growth_page
#include "kits/companions/feeding.h"
#include "kits/companions/growth_steps.h"
#include "figures/render_rotation.h"
#include "ui/bindings/view_changes.h"
#include "ui/lists/chosen_rows.h"
#include "ui/panels/ui_base.h"

struct DevelopMainItemCellManifest {
  WIDGET(SImage, equipIcon);
  WIDGET(SImage, frame);
  WIDGET(SImage, bg);
  WIDGET(Text, nameText);
  WIDGET(Text, level);
  WIDGET(Text, text);      // how long it stays
  WIDGET(Rect, lockTran);
  WIDGET(Rect, battle);    // it goes with the player now
};
class DevelopMainItemCell : public LoopViewPoolCell {
 public:
  const DevelopMainItemCellManifest& cellmanifest() const { return ui_; }
  void Init() override { ReadManifest(ui_); }
  void Reset() override;

 private:
  DevelopMainItemCellManifest ui_;
};

struct GrowthPanelManifest {
  WIDGET(LoopVerticalScrollView, VerticalScrollView, DevelopMainItemCell);
  WIDGET(RenderRotation, RawImage);
  WIDGET(Text, ModelName);
  WIDGET(Text, stage);
  WIDGET(Rect, star);
  WIDGET(Text, fighting);          // its power
  WIDGET(Rect, attribute);         // lines: what it gives, and what its next level adds
  WIDGET(Text, nextFightAdd);      // the power of that
  WIDGET(Rect, nextFight);
  WIDGET(Rect, skill);             // its skills, those that are not open yet with a lock
  WIDGET(Rect, schedule);          // how far its next level is, and what a step takes
  WIDGET(Slider, slider);
  WIDGET(Text, experience);
  WIDGET(Rect, consume_item);
  WIDGET(AutoBuyItem, m_autoBuy);
  WIDGET(TriggerListener, button_litre);
  WIDGET(TriggerListener, button_automation);
  WIDGET(TriggerListener, button_combat);
  WIDGET(Rect, combating);
  WIDGET(Text, hint);              // instead of all that: why there is no next level
  WIDGET(Rect, food);
  WIDGET(Rect, effect);
};

// Base of the screens about pets, allies and wings: all of them at the left, the chosen one as it lives, and what
// raises it.
class GrowthPanel : public UIBase {
 protected:
  GrowthPanel(std::vector<E_VIEW_ID_DEF> views, Fed who) : views_(std::move(views)), who_(who) {}

  virtual std::vector<Ref<NetObject>> Roster() const = 0;  // in the order of the list
  virtual bool GoesAlong(const Companion& whom) const = 0;
  virtual void TakeAlong(const Companion& whom) = 0;
  virtual void ShowFigure(const Companion& whom);          // on the stage
  virtual void ShowMore(const Companion& /*chosen*/) {}
  virtual std::string HintFor(const Companion& whom) const;
  virtual double PauseOfSteps() const { return 0; }  // seconds, for one after the other

  GrowthPanelManifest ui;
  void Init() override;
  void Register() override;
  void OnClose() override;
  void OnLateUpdate() override;
  void Choose(int id);     // of the list; none: who goes along, or the first active one
  void ChooseAt(int index);
  void ScrollTo(int index) { ui.VerticalScrollView->Resume(roster_.Count(), index); }
  const std::vector<Ref<NetObject>>& Listed() const { return roster_.Rows(); }
  int ChosenAt() const { return roster_.ChosenIndex(); }
  void TapInList(const Ref<Node>& cell);
  Companion Chosen() const { return Companion(roster_.Chosen() ? *roster_.Chosen() : nullptr); }
  void Refresh() { roster_.Show(Roster()); }  // somebody may have come, gone, or taken the place of another one

  HANDLER(OnSkillClick);
  HANDLER(OnImageClick);   // food
  HANDLER(OnPetClick);     // of the list
  void OnSkillClick(int, Ref<Node> skill);
  void OnImageClick(int, Ref<Node> place) { food_->Tap(place); }
  void OnPetClick(int, Ref<Node> cell) { TapInList(cell); }

 private:
  void ShowInList(Ref<LoopViewPoolCell> cell, const Ref<NetObject>& whom);
  void ShowChosen();
  void ShowGains(const Companion& whom);
  void ShowSkills(const Companion& whom);
  void ShowStep(const Companion& whom);
  void Celebrate(const Companion& whom);

  const std::vector<E_VIEW_ID_DEF> views_;
  const Fed who_;
  std::vector<Ref<ViewChanges>> changes_;
  ChosenRows<Ref<NetObject>, &NetObject::ConfigID> roster_;
  Ref<GrowthSteps> steps_;
  Ref<FeedingStrip> food_;
  int shown_ = 0;                  // whose figure stands there
  int level_ = 0;                  // of the chosen one, as it was shown last
  int64_t experience_ = 0;
};

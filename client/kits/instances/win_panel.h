#pragma once  // To show the result of a won instance, in the section for its kind: WinPanel, the part won_section
#include "net/network_manager.h"
#include "records/events.h"
#include "records/instances.h"
#include "records/scenes.h"
#include "tables/rules.h"
#include "tables/scene_kind.h"
#include "tables/things.h"
#include "ui/panel.h"

struct WinPanelManifest {
  WIDGET(Text, exitText);
  WIDGET(Rect, bookEffect);
  WIDGET(TriggerListener, exitBtn);
};

// Shows what the player has won in an instance, until the server moves everyone out. Call Init with the event, the time
// when the instance closes, and the data for its kind. The sections are below the panel, named after their kinds.
class WinPanel : public UIBase {
 protected:
  OPERATION(Init);
  virtual void Init(QuickVarList& args) = 0;
  void Init() override;
  void OnUpdate() override;
  virtual void DoClick();

  // Returns the section, with the time that the fight took. None if the event is of another kind.
  Ref<Node> Begin(const QuickVarList& args, EventDefine kind, std::string_view section);
  Ref<Node> Section(std::string_view name) const { return node->FindBelow(name); }
  int NextEvent() const { return rule_ ? rule_->Int("NextCloneEvent") : 0; }
  bool Is(EventDefine kind) const { return rule_ && EventDefine(rule_->Int("EventDefine")) == kind; }

  // ---- parts for certain kinds of events, in their own panel and in the common one
  void ShowTraining(const Ref<Node>& section, const std::string& experience);
  void FollowRecord(std::string_view section);  // call it in Register, for the training
  void ShowHero(const Ref<Node>& section, const Things& drops, const Ref<Text>& nextText, bool hasFrames);
  void CountToNext(const Ref<Text>& nextText);  // call it every frame after ShowHero
  void ShowRunes(const Ref<Node>& section, const Things& drops, bool hasGrounds);  // shows them one after another
  void GoOnInTower();
  // A skill that the player has learned in a duel, and its teacher.
  void ShowSkill(const Ref<Node>& section, int event);

  // Adds a cell for each drop that is an item, as a copy of the section's "dropTemplate".
  static void BuildDrops(const Ref<Node>& section, const Things& drops, bool hasFrames);

  WinPanelManifest ui;
  int64_t finishTime_ = 0;
  int nextCloneEvent_ = 0;
  Ref<RuleCfg> rule_;

 private:
  bool isNext_ = true;
  float nextTime_ = 5;
};

namespace WonInstance {
int64_t ClearTime(int64_t finishTime);  // in seconds, without the time after the fight
int64_t SecondsTo(int64_t when);  // at least 0
std::string Grade();  // returns the name of its picture
void ClearDrops(const Ref<Node>& row, const Ref<Node>& pattern);  // `pattern` may be one of the children
void ShowDrop(const Ref<Node>& cell, int thing, const std::string& count, bool hasFrame);
}  // namespace WonInstance

#pragma once  // To tell how an instance has been won, in the section of its kind: WinPanel, the part won_section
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

// An instance has been won: what it has brought, until the server leads everybody out. Whoever opens the panel calls
// Init with the event, when its place closes, and what its kind tells. The sections stand below the panel, each under
// the name of its kind.
class WinPanel : public UIBase {
 protected:
  OPERATION(Init);
  virtual void Init(QuickVarList& args) = 0;
  void Init() override;
  void OnUpdate() override;
  virtual void DoClick();

  // The section, with how long it took; none when the event is of another kind.
  Ref<Node> Begin(const QuickVarList& args, EventDefine kind, std::string_view section);
  Ref<Node> Section(std::string_view name) const { return node->FindBelow(name); }
  int NextEvent() const { return rule ? ParseInt(rule->GetProp("NextCloneEvent")) : 0; }
  bool Is(EventDefine kind) const { return rule && EventDefine(ParseInt(rule->GetProp("EventDefine"))) == kind; }

  // ---- what single kinds have, in a panel of their own and in the one for all
  void ShowTraining(const Ref<Node>& section, const std::string& experience);
  void FollowRecord(std::string_view section);  // of the training, for Register
  void ShowHero(const Ref<Node>& section, const Things& drops, const Ref<Text>& nextText, bool hasFrames);
  void CountToNext(const Ref<Text>& nextText);  // every frame, once ShowHero has been
  void ShowRunes(const Ref<Node>& section, const Things& drops, bool hasGrounds);  // one after the other
  void GoOnInTower();
  void ShowSkill(const Ref<Node>& section, int event);  // that a duel has taught, and who has taught it

  // A cell for each that is an item, made like the section's "dropTemplate".
  static void BuildDrops(const Ref<Node>& section, const Things& drops, bool hasFrames);

  WinPanelManifest ui;
  int64_t m_finishTime = 0;
  int m_nextCloneEvent = 0;
  Ref<RuleCfg> rule;

 private:
  bool isNext = true;
  float nextTime = 5;
};

namespace WonInstance {
int64_t ClearTime(int64_t finishTime);  // seconds, without those for which everybody may stay
int64_t SecondsTo(int64_t when);        // none below 0
std::string Grade();                    // its picture
void ClearDrops(const Ref<Node>& row, const Ref<Node>& pattern);  // which may stand among them
void ShowDrop(const Ref<Node>& cell, int thing, const std::string& count, bool hasFrame);
}  // namespace WonInstance

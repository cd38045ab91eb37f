/*
 * Lets a behaviour tree notice game events that happen between two of its runs.
 * SmartConditionEvent registers for one type of event in OnEntry, OnEvent sets a flag if Fits
 * accepts the arguments, and OnExecute merely reports the flag. OnLevel unregisters and clears it.
 * The classes below supply the type and Fits, and three of them also use IsSoAlready for a state
 * that was reached before the tree began.
 */
#include "core/game_event_manager.h"
#include "core/panels.h"
#include "entity/players/smart_base.h"
#include "net/net_object_manager.h"
#include "ui/panels/panel_manager.h"

// Conditions that wait for an event. After the event they are true until the tree ends.

class SmartConditionEvent : public SmartBase {
 public:
  void OnEntry(SmartArgs&) override {
    // Repeated entries register the handler once, which matches the single removal in OnLevel.
    if (!std::exchange(isRegistered_, true))
      GameEventManager::RegisterEvent(event_, {this, &SmartConditionEvent::OnEvent});
    // Can only set the flag, so entering again doesn't lose an event that has already come.
    if (IsSoAlready()) isClose_ = true;
  }
  bool OnExecute(SmartArgs&) override { return isClose_; }
  void OnLevel(SmartArgs&) override {
    // The next start of the tree has to wait for a new event or pass IsSoAlready again.
    isClose_ = false;
    if (std::exchange(isRegistered_, false))
      GameEventManager::UnregisterEvent(event_, {this, &SmartConditionEvent::OnEvent});
  }

 protected:
  explicit SmartConditionEvent(GameEventTypes event) : event_(event) {}
  virtual bool Fits(QuickVarList& args) = 0;
  virtual bool IsSoAlready() { return false; }  // checked when the tree begins

 private:
  void OnEvent(GameEventTypes, QuickVarList& args) {
    // An event that doesn't fit leaves the flag alone, so it can't undo an earlier one that did.
    if (Fits(args)) isClose_ = true;
  }
  // Constant, because the handler must be removed from the same type it was registered for.
  const GameEventTypes event_;
  bool isClose_ = false, isRegistered_ = false;
};

// A panel that exists but whose node is inactive doesn't count as seen.
static bool IsSeen(std::string_view panel) {
  Ref<UIBase> open = PanelManager::GetPanel(panel);
  return open && open->node->IsActive();
}

// T comes from the type of the wanted field, so that field must have the type which the sender of
// the event uses for its first argument: an int for skill_id, a string for panel_name.
template <class T>
static bool FirstIs(const QuickVarList& args, const T& wanted) {
  const auto [first] = ArgumentsAs<T>(args);
  return first == wanted;
}

class SmartConditionBeginSkill : public SmartConditionEvent {
 public:
  SmartConditionBeginSkill() : SmartConditionEvent(GameEventTypes::ReleaseSkill) {}
  NAMES(int, skill_id, "skill");
  bool Fits(QuickVarList& args) override { return FirstIs(args, skill_id); }
};
class SmartConditionClickWidget : public SmartConditionEvent {
 public:
  SmartConditionClickWidget() : SmartConditionEvent(GameEventTypes::ClickWidget) {}
  FIELD(std::string, widget_name);
  bool Fits(QuickVarList& args) override { return FirstIs(args, widget_name); }
};
class SmartConditionClosePanel : public SmartConditionEvent {
 public:
  SmartConditionClosePanel() : SmartConditionEvent(GameEventTypes::ClosePanelEvent) {}
  NAMES(std::string, panel_name, "screen");
  bool Fits(QuickVarList& args) override { return FirstIs(args, panel_name); }
};
class SmartConditionCutSceneEnd : public SmartConditionEvent {
 public:
  SmartConditionCutSceneEnd() : SmartConditionEvent(GameEventTypes::CutsceneEnd) {}
  NAMES(std::string, cut_scene_name, "cutscene");
  bool Fits(QuickVarList& args) override { return FirstIs(args, cut_scene_name); }
};
class SmartConditionKillNpc : public SmartConditionEvent {
 public:
  SmartConditionKillNpc() : SmartConditionEvent(GameEventTypes::KillNpc) {}
  NAMES(int, npc_cfg, "npc");
  bool Fits(QuickVarList& args) override { return FirstIs(args, npc_cfg); }
};
class SmartConditionEnterScene : public SmartConditionEvent {
 public:
  SmartConditionEnterScene() : SmartConditionEvent(GameEventTypes::EnterScene) {}
  NAMES(std::string, scene_id, "scene,");
  FIELD(int, is_check_current);
  // The arguments aren't used: the scene at this moment is compared with the list, so "12,15" fits
  // in scene 12 and in scene 15. This is why IsSoAlready can pass an empty list.
  bool Fits(QuickVarList&) override {
    const int here = NetObjectManager::Scene()->ConfigID();
    return std::ranges::any_of(Split(scene_id, ','), [&](auto id) { return ParseInt(id) == here; });
  }
  // The check at the start has to be switched on here, whereas SmartConditionOpenPanel makes it
  // unless no_check_current is set.
  bool IsSoAlready() override { return is_check_current > 0 && Fits(*New<QuickVarList>()); }
};
class SmartConditionOpenPanel : public SmartConditionEvent {
 public:
  SmartConditionOpenPanel() : SmartConditionEvent(GameEventTypes::OpenPanelEvent) {}
  NAMES(std::string, panel_name, "screen");
  FIELD(int, no_check_current);
  bool Fits(QuickVarList& args) override { return FirstIs(args, panel_name); }
  bool IsSoAlready() override { return no_check_current < 1 && IsSeen(panel_name); }
};
class SmartConditionOpenOneChildPanel : public SmartConditionEvent {
 public:
  SmartConditionOpenOneChildPanel() : SmartConditionEvent(GameEventTypes::OpenPanelEvent) {}
  NAMES(std::string, panel_name, "screen,");
  bool Fits(QuickVarList& args) override {
    const auto [panel] = ArgumentsAs<std::string>(args);
    // Whole names are compared, so a name that is only part of a listed one doesn't fit.
    return std::ranges::count(Split(panel_name, ','), panel) > 0;
  }
  // One visible panel of the list is enough, and no setting turns this check off.
  bool IsSoAlready() override { return std::ranges::any_of(Split(panel_name, ','), IsSeen); }
};
REGISTER(SmartConditionBeginSkill);
REGISTER(SmartConditionClickWidget);
REGISTER(SmartConditionClosePanel);
REGISTER(SmartConditionCutSceneEnd);
REGISTER(SmartConditionKillNpc);
REGISTER(SmartConditionEnterScene);
REGISTER(SmartConditionOpenPanel);
REGISTER(SmartConditionOpenOneChildPanel);

#pragma once
#include "base/enum_names.h"
#include "net/subscriptions.h"
#include "tables/hyperlinks.h"

// The kinds of links. Some are only actions at the end of an automatic path. These have no class.
ENUM(HEventEnum, OTHER, PURE_PATHFINDING, TARGET_PATHFINDING, OPEN_PANEL, SLIDER_BAR, CUT_SCENE = 6, RULE_EVENT,
    RUN_SMART = 10, PLAY_MOVIE = 12, TRANSMIT = 14, PRO_RESET = 16, AUTO_OPEN_PANEL, OPEN_DIA, PLAY_AUDIO, MAX);

// The action for a kind of link. HyperlinkManager makes an object of each registered class, and starts it with a row.
// Only one runs at a time. It ends with Done, which starts the next link, or when the player does something else.
//
//   class RuleEvent : public IHEventBase {
//     RuleEvent() : IHEventBase(HEventEnum::RULE_EVENT, 1) {}  // the row needs at least one argument
//     void Begin() override { Send(JoinEvent{.event = Number(0)}); }
//   };
//   REGISTER(RuleEvent);
class IHEventBase : public Object {
 public:
  using Family = IHEventBase;
  IHEventBase(HEventEnum kind, size_t least, size_t most = 100) : kind(kind), least_(least), most_(most) {}
  const HEventEnum kind;

  void Init(Row<HyperlinkEventCfg> row);
  void Shut();

 protected:
  virtual void Begin() = 0;
  virtual void End() {}  // called after Done as well
  void Done();

  const std::string& Word(size_t index) const { return args_.at(index); }
  int Number(size_t index) const;  // 0 if there is no such argument
  Vec3 Place(size_t index) const;  // reads three numbers, and moves the point to the ground

  Row<HyperlinkEventCfg> cfg_;  // none while it doesn't run
  std::vector<std::string> args_;
  Subscriptions events_;         // for this run

 private:
  const size_t least_, most_;
};

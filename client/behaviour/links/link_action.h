#pragma once
#include "base/enum_names.h"
#include "net/subscriptions.h"
#include "tables/hyperlinks.h"

// The kinds of links. Some are also what a player does at the end of an automatic path; those have no action here.
ENUM(HEventEnum, OTHER, PURE_PATHFINDING, TARGET_PATHFINDING, OPEN_PANEL, SLIDER_BAR, CUT_SCENE = 6, RULE_EVENT,
    RUN_SMART = 10, PLAY_MOVIE = 12, TRANSMIT = 14, PRO_RESET = 16, AUTO_OPEN_PANEL, OPEN_DIA, PLAY_AUDIO, MAX);

// What links of one kind do. HyperlinkManager makes one object of each registered class and begins it with a row;
// only one runs at a time. It ends with Done, which goes on to the next link, or when the player wants something else.
//
//   class RuleEvent : public IHEventBase {
//     RuleEvent() : IHEventBase(HEventEnum::RULE_EVENT, 1) {}  // its arguments in the row: one at least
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
  virtual void End() {}  // also after Done
  void Done();

  const std::string& Word(size_t index) const { return args_.at(index); }
  int Number(size_t index) const;  // 0: it is not given
  Vec3 Place(size_t index) const;  // of three numbers, on the ground there

  Row<HyperlinkEventCfg> m_cfg;  // none while it rests
  std::vector<std::string> args_;
  Subscriptions events_;         // of this one run

 private:
  const size_t least_, most_;
};

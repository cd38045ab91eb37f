/*
 * Plays a rule by walking its tree of nodes, with timers between the steps. RuleFlow enters the
 * "raise" node whose index it keeps in the run's RuleArgs; that container enters its stages, which
 * start a timer and return at once. When the timer fires, OnTime waits again or calls FinishFlow,
 * which climbs to the whole rule and calls OnNext for the next "raise". After the last one, or
 * when OnLevel stops the rule, FakeRuleComplete is raised.
 */
#include "combat/rules/rule_protocol_processor.h"
#include "core/timers/object_timer.h"

// The nodes of a rule that runs without the server. The rule enters its "raise" nodes one after another, each time a
// stage has finished. Stages only wait, and enter their child nodes.

namespace {
using Host = Ref<BaseEntity>;
using Args = Ref<RuleArgs>;

// ---- whole rules

struct RuleBase : RuleCfg {
  virtual bool OnStart(Host, int, Args) { return true; }
  virtual void OnNext(Host, int, Args) {}  // called when a stage has finished
  bool OnEntry(Host host, int rule, Args args) override { return OnStart(host, rule, args); }
  void OnLevel(Host host, int rule, Args args) override {
    RuleCfg::OnLevel(host, rule, args);
    OnStop(host, rule);
  }
  // Only reports the end; it cancels no timer. The constant true lets RuleActivity use the call
  // inside its return expression.
  static bool OnStop(Host host, int rule) {
    PooledList over{host, rule};
    GameEventManager::RaiseEvent(GameEventTypes::FakeRuleComplete, over);
    return true;
  }
};

class RuleFlow : public RuleBase {
  bool OnStart(Host host, int rule, Args args) override {
    DoEntry("start", host, rule, args);
    return Raise(0, host, rule, args);
  }
  void OnNext(Host host, int rule, Args args) override { Raise(args->indexes[Serial] + 1, host, rule, args); }
  bool Raise(int index, Host host, int rule, Args args) {
    const RuleList raises = FindChildByExecute("raise");
    // Stored before the node is entered, because OnNext counts on from it. With two "raise" nodes
    // the rule enters 0 and 1; index 2 is past the end, so OnStop is called.
    args->indexes[Serial] = index;
    if (index < int(raises.size()) && raises[size_t(index)]->OnEntry(host, rule, args)) return true;
    OnStop(host, rule);
    return false;
  }
};

class RuleActivity : public RuleBase {  // ends when it is stopped
  bool OnStart(Host host, int rule, Args args) override {
    for (int twice = 0; twice < 2; ++twice) DoEntry("start", host, rule, args);
    // With a "start" child this is true and no event is raised, so the rule keeps running. Without
    // one, OnStop reports the end at once and the result is false.
    return !FindChildByExecute("start").empty() || !OnStop(host, rule);
  }
};

// ---- containers

struct NodeBase : RuleCfg {
  // True whatever the children return, so a child that refuses doesn't make RuleFlow end the rule.
  bool OnEntry(Host host, int rule, Args args) override {
    for (auto& child : Childs()) child->OnEntry(host, rule, args);
    return true;
  }
};
// These differ only in type, so that each can be registered under its own name. FinishFlow
// recognises a container by the common base.
struct Start : NodeBase {};
struct Finish : NodeBase {};
struct Output : NodeBase {};
struct Raise : NodeBase {};


class FlowBase : public RuleCfg {
 public:
  // By default ("flow_time" and "op_timer") it waits until the rule is stopped.
  bool OnEntry(Host, int, Args) override { return true; }
  void OnLevel(Host host, int rule, Args args) override {
    RuleCfg::OnLevel(host, rule, args);
    // Without this the timer would still fire and move a stopped rule on.
    if (Ref<Node> timer = Scene::Find(TimerName(host, rule))) Scene::DestroyNow(timer);
  }

 protected:
  float Seconds(std::string_view attribute) const { return float(ParseDouble(GetProp(attribute))) / 1000; }
  void AddEffects(std::vector<int>& effects) {
    for (int effect : GetPropInts("effects", ';')) effects.push_back(effect);
    // The qualified call is needed: a plain GetEffects would reach the override that called this
    // method, without end. AddTime does the same.
    RuleCfg::GetEffects(effects);
  }
  void AddTime(std::vector<float>& seconds, float time) {
    seconds.push_back(time);
    RuleCfg::GetActionTime(seconds);
  }

  // Calls OnTime with `step` after `seconds`, in the next frame at the earliest.
  void Wait(float seconds, int step, Host host, int rule, Args args) {
    constexpr float atOnce = 0.001f;
    // The name is the only link to the timer; OnLevel finds it by that. The list's order must
    // match what TimerFinish unpacks.
    ObjectTimer::CreateTimer(TimerName(host, rule))
        ->Run(0, std::max(seconds, atOnce), {this, &FlowBase::TimerFinish}, {}, false,
            New<QuickVarList>(host, rule, args, step));
  }
  virtual void OnTime(int, Host host, int rule, Args args) { FinishFlow(host, rule, args); }

  void FinishFlow(Host host, int rule, Args args) {
    DoEntry("finish", host, rule, args);
    // A stage in a "raise" container has its rule two levels up. A stage nested in another stage's
    // "output" finds that stage instead, so it ends without moving the rule on.
    RuleCfg* above = Parent;
    if (dynamic_cast<NodeBase*>(above) && above->Parent) above = above->Parent;
    if (auto* whole = dynamic_cast<RuleBase*>(above)) whole->OnNext(host, rule, args);
  }

 private:
  virtual const char* TimerKind() const { return "FlowAction"; }
  std::string TimerName(const Host& host, int rule) const {
    return Format("{0}-{1}-{2}", {TimerKind(), host->ID(), rule});
  }
  void TimerFinish(QuickVarList& args) {
    const auto [host, rule, ruleArgs, time] = ArgumentsAs<Host, int, Ref<RuleArgs>, int>(args);
    if (host) OnTime(time, host, rule, ruleArgs);
  }
};
struct FlowTime : FlowBase {};
struct OpTimer : FlowBase {};

struct FlowAction : FlowBase {
  bool OnEntry(Host host, int rule, Args args) override {
    DoEntry("start", host, rule, args);
    const float time = Seconds("time");
    Wait(time > 0 ? time : Seconds("action_time"), 0, host, rule, args);
    return true;
  }
  void GetEffects(std::vector<int>& effects) override { AddEffects(effects); }
  void GetActionTime(std::vector<float>& seconds) override { AddTime(seconds, Seconds("action_time")); }
};

struct FlowRush : FlowBase {
  bool OnEntry(Host host, int rule, Args args) override {
    DoEntry("start", host, rule, args);
    Wait(Seconds("time"), 0, host, rule, args);
    return true;
  }
  void GetActionTime(std::vector<float>& seconds) override { AddTime(seconds, Seconds("time")); }
};

// Enters its "output" nodes, each at its time.
class FlowHit : public FlowBase {
  const char* TimerKind() const override { return "FlowHit"; }
  bool OnEntry(Host host, int rule, Args args) override {
    DoEntry("start", host, rule, args);
    if (intervals_.empty()) Wait(Seconds("action_time"), theEnd, host, rule, args);
    else Wait(intervals_[0], 0, host, rule, args);
    return true;
  }
  void OnTime(int step, Host host, int rule, Args args) override {
    if (step == theEnd) return FinishFlow(host, rule, args);
    DoMultiRaise(host, rule, args, step);
    if (const int next = step + 1; next < int(intervals_.size()))
      return Wait(intervals_[size_t(next)], next, host, rule, args);
    // With "times" 200;500;500 and "action_time" 900 the waits are 0.2, 0.3 and 0 seconds, then a
    // rest of 0.4 before the end. A rest of 0.1 or less is skipped.
    if (const float rest = Seconds("action_time") - totalTime_; rest > 0.1f) Wait(rest, theEnd, host, rule, args);
    else FinishFlow(host, rule, args);
  }
  void OnLoad() override {
    // Turns times since the start into waits between hits. Times out of order don't go back:
    // 300;200 gives waits of 0.3 and 0, and totalTime_ stays 0.3.
    for (int milliseconds : GetPropInts("times", ';')) {
      const float time = float(milliseconds) / 1000;
      intervals_.push_back(std::max(0.0f, time - totalTime_));  // 0: together with the one before
      totalTime_ = std::max(totalTime_, time);
    }
  }
  void GetEffects(std::vector<int>& effects) override { AddEffects(effects); }
  void GetActionTime(std::vector<float>& seconds) override { AddTime(seconds, Seconds("action_time")); }

  static constexpr int theEnd = -1;
  std::vector<float> intervals_;  // in seconds
  float totalTime_ = 0;
};

// Enters its "raise" nodes repeatedly.
class FlowLead : public FlowBase {
  const char* TimerKind() const override { return "FlowLead"; }
  bool OnEntry(Host host, int rule, Args args) override {
    DoEntry("start", host, rule, args);
    Wait(Seconds("raise_time"), 0, host, rule, args);
    return true;
  }
  void OnTime(int step, Host host, int rule, Args args) override {
    DoEntry("raise", host, rule, args);
    const double every = ParseDouble(GetProp("raise_time")), end = ParseDouble(GetProp("time"));  // in milliseconds
    // With "raise_time" 300 and "time" 1000 the limit is int(3.33) = 3, so steps 0 to 2 raise at
    // about 300, 600 and 900 milliseconds, and the stage finishes right after the last. Testing
    // `every` first avoids a division by zero; the stage then raises once.
    if (every > 0 && step + 1 < int(end / every)) Wait(Seconds("raise_time"), step + 1, host, rule, args);
    else FinishFlow(host, rule, args);
  }
  void GetEffects(std::vector<int>& effects) override { AddEffects(effects); }
  void GetActionTime(std::vector<float>& seconds) override { AddTime(seconds, Seconds("time")); }
};
}  // namespace

REGISTER_AS(RuleFlow, "rule_flow");
REGISTER_AS(RuleActivity, "rule_activity");
REGISTER_AS(Start, "start");
REGISTER_AS(Finish, "finish");
REGISTER_AS(Output, "output");
REGISTER_AS(Raise, "raise");
REGISTER_AS(FlowAction, "flow_action");
REGISTER_AS(FlowHit, "flow_hit");
REGISTER_AS(FlowLead, "flow_lead");
REGISTER_AS(FlowRush, "flow_rush");
REGISTER_AS(FlowTime, "flow_time");
REGISTER_AS(OpTimer, "op_timer");

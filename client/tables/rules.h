#pragma once  // To know the rule of a skill, buff or event: FindRule
#include <functional>
#include <map>

#include "core/config/loader_of.h"
#include "tables/rule_times.h"

class BaseEntity;
class RuleCfg;

// What belongs to one play of a rule: several entities may play the same one at once.
struct RuleArgs : Object {
  std::map<int, int> indexes;  // which of its "raise" nodes plays, by the Serial of the rule
};
using RuleList = std::vector<Ref<RuleCfg>>;

// A node of the rules that the server runs and the client knows too: skills, events of scenes, buffs,
// things. Its attributes and children are as in its document; they stay the same for the whole run.
//
// Some kinds of nodes do something when a rule is played. Their classes are registered under the
// element's name: REGISTER_AS(FlowAction, "flow_action"). Within a rule without a "Script" they do not count.
class RuleCfg : public Object {
 public:
  using Family = RuleCfg;

  int ID = 0;  // of a rule, or the number by which messages name a node in it
  std::string Script, SkillIcon;  // of the whole rule alone
  int SkillStyle = 0;
  std::string NodeName;
  RuleCfg* Parent = nullptr;  // none for a whole rule
  int Serial = 0;             // another one for every node there is

  // ---- attributes
  const std::string& GetProp(std::string_view key) const;  // "" when it is not there
  std::string GetProp(std::string_view key, std::string_view defaultVal) const;  // also when it is empty
  std::vector<int> GetPropInts(std::string_view key, char split) const;
  void SetProp(std::string_view key, std::string_view value);  // unless it is there already
  const RuleTimes& Times() const;  // when it is open

  // ---- children; "below" means at any depth, in the order of the document
  const RuleList& Childs() const { return childs_; }
  int GetChildCount() const { return int(childs_.size()); }
  void AppandChild(const RuleList& nodes) { childs_.insert(childs_.end(), nodes.begin(), nodes.end()); }
  RuleList FindChildByExecute(std::string_view name) const;
  Ref<RuleCfg> FindChildByIndex(int index) const;
  Ref<RuleCfg> RecursiveFindChildByExecute(int id) const;  // the first below with that ID; none for 0
  RuleList RecursiveFindChildByExecute(std::string_view name) const;
  bool RecursiveFindChildByExecute(const std::function<bool(const std::string& name)>& fits) const;  // this one too
  RuleCfg* GetRule();  // the whole rule

  // ---- what its kind does, and by itself only its children
  virtual void OnLoad() {}  // once its attributes are there
  virtual bool OnEntry(Ref<BaseEntity>, int /*rule*/, Ref<RuleArgs>) { return true; }
  virtual void OnLevel(Ref<BaseEntity> host, int rule, Ref<RuleArgs> args);
  virtual void GetEffects(std::vector<int>& effects);
  virtual void GetActionTime(std::vector<float>& seconds);
  virtual void RunningOnService(int64_t /*host*/, int64_t /*target*/, QuickVarList&) {}  // for a message of the server

  void DoEntry(std::string_view name, Ref<BaseEntity> host, int rule, Ref<RuleArgs> args);
  void DoMultiRaise(Ref<BaseEntity> host, int rule, Ref<RuleArgs> args, int index);  // enters that one of its "output"s

 private:
  friend class RuleConfigCfgLoader;
  std::map<std::string, std::string, std::less<>> props_;
  std::unique_ptr<const RuleTimes> times_;  // none: without a schedule
  RuleList childs_;
};

// All rules of the game, by their ids.
class RuleConfigCfgLoader : public ConfigLoaderBase {
 public:
  void OnLoad() override;
  void OnUnload() {
    rules_.clear();
    scripts_.clear();
  }
  bool IsLast() const override { return true; }  // its nodes read other tables

  Ref<RuleCfg> GetRuleCfgByID(int id) const;  // the first that was loaded
  Ref<RuleCfg> GetRuleCfgByName(std::string_view clientName) const;  // any node
  const RuleList& GetRuleCfgsByScript(std::string_view script) const;
  RuleList GetRuleEventByScene(int scene) const;
  // gives the things that rules define to the table of things; whoever wants them asks for it
  void SetRuleItems() const;  // lasting
  bool IsEventOutOfTime(int event) const;  // closed now, or unknown
  Ref<RuleCfg> GetRuleExecute(int rule, int execute) const;
  // lasting; `fallback` when there is no such node
  std::string GetExecutePropertyValue(int rule, int execute, std::string_view key, std::string_view fallback) const;
  std::vector<int> GetExecutePropertyValueList(int rule, int execute, std::string_view key) const;  // lasting

  void Read(const std::string& document, const std::string& bundle);

 private:
  std::map<int, Ref<RuleCfg>> rules_;
  std::map<std::string, RuleList, std::less<>> scripts_;
  std::map<std::string, Ref<RuleCfg>, std::less<>> clientNames_;
};
inline Ref<RuleCfg> FindRule(int id) { return ConfigManager::Get<RuleConfigCfgLoader>()->GetRuleCfgByID(id); }

#pragma once  // To know the rule of a skill, buff or event: FindRule
#include <functional>
#include <map>

#include "core/config/loader_of.h"
#include "tables/rule_times.h"

class BaseEntity;
class RuleCfg;

// The state of a rule while it runs. Several entities can run the same rule at once.
struct RuleArgs : Object {
  std::map<int, int> indexes;  // for each Serial of a rule: the index of the "raise" node that runs
};
using RuleList = std::vector<Ref<RuleCfg>>;

// A node of the rules, which the server runs and the client knows too: skills, events of scenes, buffs, items. Its
// attributes and children are those of the document and don't change while the game runs.
//
// Some kinds of nodes act when a rule runs. Register their classes under the name of the element:
// REGISTER_AS(FlowAction, "flow_action"). Rules without a "Script" don't use them.
class RuleCfg : public Object {
 public:
  using Family = RuleCfg;

  int ID = 0;  // the ID of a rule, or the number of a node in it that messages name
  std::string Script, SkillIcon;  // only set for whole rules
  int SkillStyle = 0;
  std::string NodeName;
  RuleCfg* Parent = nullptr;  // none for a whole rule
  int Serial = 0;             // unique for each node

  // ---- attributes
  const std::string& GetProp(std::string_view key) const;  // returns "" if there is none
  int Int(std::string_view key, int fallback = 0) const { return ParseInt(GetProp(key), fallback); }
  // Also returns `defaultVal` if the attribute is empty.
  std::string GetProp(std::string_view key, std::string_view defaultVal) const;
  std::vector<int> GetPropInts(std::string_view key, char split) const;
  void SetProp(std::string_view key, std::string_view value);  // does nothing if the attribute exists
  const RuleTimes& Times() const;  // the times when it is open

  // ---- children; "Recursive" functions search all levels below, in the order of the document
  const RuleList& Childs() const { return childs_; }
  int GetChildCount() const { return int(childs_.size()); }
  void AppandChild(const RuleList& nodes) { childs_.insert(childs_.end(), nodes.begin(), nodes.end()); }
  RuleList FindChildByExecute(std::string_view name) const;
  Ref<RuleCfg> FindChildByIndex(int index) const;
  Ref<RuleCfg> RecursiveFindChildByExecute(int id) const;  // the first node with that ID; none for 0
  RuleList RecursiveFindChildByExecute(std::string_view name) const;
  // Tests this node as well.
  bool RecursiveFindChildByExecute(const std::function<bool(const std::string& name)>& fits) const;
  RuleCfg* GetRule();  // returns the whole rule

  // ---- actions of the node; by default only its children act
  virtual void OnLoad() {}  // called when the attributes have been read
  virtual bool OnEntry(Ref<BaseEntity>, int /*rule*/, Ref<RuleArgs>) { return true; }
  virtual void OnLevel(Ref<BaseEntity> host, int rule, Ref<RuleArgs> args);
  virtual void GetEffects(std::vector<int>& effects);
  virtual void GetActionTime(std::vector<float>& seconds);
  // Runs the node when the server sends a message for it.
  virtual void RunningOnService(int64_t /*host*/, int64_t /*target*/, QuickVarList&) {}

  void DoEntry(std::string_view name, Ref<BaseEntity> host, int rule, Ref<RuleArgs> args);
  void DoMultiRaise(Ref<BaseEntity> host, int rule, Ref<RuleArgs> args, int index);  // enters the "output" at `index`

 private:
  friend class RuleConfigCfgLoader;
  std::map<std::string, std::string, std::less<>> props_;
  std::unique_ptr<const RuleTimes> times_;  // none if there is no schedule
  RuleList childs_;
};

// All rules of the game by ID.
class RuleConfigCfgLoader : public ConfigLoaderBase {
 public:
  void OnLoad() override;
  void OnUnload() {
    rules_.clear();
    scripts_.clear();
  }
  bool IsLast() const override { return true; }  // because its nodes read other tables

  Ref<RuleCfg> GetRuleCfgByID(int id) const;  // the first one loaded with that ID
  Ref<RuleCfg> GetRuleCfgByName(std::string_view clientName) const;  // searches all nodes
  const RuleList& GetRuleCfgsByScript(std::string_view script) const;
  RuleList GetRuleEventByScene(int scene) const;
  // Adds the items that rules define to the table of items. It isn't called automatically.
  void SetRuleItems() const;  // lasting
  bool IsEventOutOfTime(int event) const;  // true if the event is closed now or unknown
  Ref<RuleCfg> GetRuleExecute(int rule, int execute) const;
  // lasting: returns `fallback` if there is no such node
  std::string GetExecutePropertyValue(int rule, int execute, std::string_view key, std::string_view fallback) const;
  std::vector<int> GetExecutePropertyValueList(int rule, int execute, std::string_view key) const;  // lasting

  void Read(const std::string& document, const std::string& bundle);

 private:
  std::map<int, Ref<RuleCfg>> rules_;
  std::map<std::string, RuleList, std::less<>> scripts_;
  std::map<std::string, Ref<RuleCfg>, std::less<>> clientNames_;
};
inline Ref<RuleCfg> FindRule(int id) { return ConfigManager::Get<RuleConfigCfgLoader>()->GetRuleCfgByID(id); }

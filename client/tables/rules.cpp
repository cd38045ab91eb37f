/*
 * Loads the rule documents into trees of RuleCfg nodes and finds rules by ID, client name or
 * script. OnLoad passes each document to Read, which lets ReadNode build a tree from the top down
 * and indexes the result. While a node is built, the callback from Read attaches its schedule and
 * records its client name. When a rule runs, a node hands the calls on to its children unless its
 * class overrides them. The lookups at the end combine these indexes with searches in the tree.
 */
#include "tables/rules.h"

#include <algorithm>
#include <atomic>

#include "core/config/document.h"
#include "net/server_time_manager.h"
#include "tables/items.h"

REGISTER(RuleConfigCfgLoader);


const std::string& RuleCfg::GetProp(std::string_view key) const {
  // A static text, because callers get a reference. They can't tell a missing attribute from an
  // empty one.
  static const std::string none;
  auto found = props_.find(key);
  return found == props_.end() ? none : found->second;
}
std::string RuleCfg::GetProp(std::string_view key, std::string_view defaultVal) const {
  const std::string& text = GetProp(key);
  return text.empty() ? std::string(defaultVal) : text;
}
std::vector<int> RuleCfg::GetPropInts(std::string_view key, char split) const {
  std::vector<int> numbers;
  // An empty attribute gives no numbers at all, rather than one made from an empty part.
  if (const std::string& text = GetProp(key); !text.empty())
    for (std::string_view part : Split(text, split)) numbers.push_back(ParseInt(part));
  return numbers;
}
void RuleCfg::SetProp(std::string_view key, std::string_view value) { props_.emplace(key, value); }

const RuleTimes& RuleCfg::Times() const {
  // A default RuleTimes is daily and has no windows, so a node without a schedule counts as open.
  static const RuleTimes always;
  return times_ ? *times_ : always;
}


RuleList RuleCfg::FindChildByExecute(std::string_view name) const {
  RuleList found;
  for (auto& child : childs_)
    if (child->NodeName == name) found.push_back(child);
  return found;
}
Ref<RuleCfg> RuleCfg::FindChildByIndex(int index) const {
  return index >= 0 && index < GetChildCount() ? childs_[size_t(index)] : nullptr;
}
Ref<RuleCfg> RuleCfg::RecursiveFindChildByExecute(int id) const {
  // Nodes without an ID have 0, so a search for 0 would stop at an arbitrary one of them.
  if (id <= 0) return nullptr;
  for (auto& child : childs_) {
    // A child is tested before the nodes below it, and those before its next sibling. The node
    // that starts the search isn't tested.
    if (child->ID == id) return child;
    if (Ref<RuleCfg> below = child->RecursiveFindChildByExecute(id)) return below;
  }
  return nullptr;
}
RuleList RuleCfg::RecursiveFindChildByExecute(std::string_view name) const {
  RuleList found;
  for (auto& child : childs_) {
    if (child->NodeName == name) found.push_back(child);
    for (auto& below : child->RecursiveFindChildByExecute(name)) found.push_back(below);
  }
  return found;
}
bool RuleCfg::RecursiveFindChildByExecute(const std::function<bool(const std::string&)>& fits) const {
  return fits(NodeName) ||
      std::ranges::any_of(childs_, [&](auto& child) { return child->RecursiveFindChildByExecute(fits); });
}
// Climbs to the node without a parent. Parent is a plain pointer, so holding a node doesn't keep
// its rule alive.
RuleCfg* RuleCfg::GetRule() { return Parent ? Parent->GetRule() : this; }

// ---- running a rule

void RuleCfg::OnLevel(Ref<BaseEntity> host, int rule, Ref<RuleArgs> args) {
  for (auto& child : childs_) child->OnLevel(host, rule, args);
}
void RuleCfg::GetEffects(std::vector<int>& effects) {
  for (auto& child : childs_) child->GetEffects(effects);
}
void RuleCfg::GetActionTime(std::vector<float>& seconds) {
  for (auto& child : childs_) child->GetActionTime(seconds);
}
void RuleCfg::DoEntry(std::string_view name, Ref<BaseEntity> host, int rule, Ref<RuleArgs> args) {
  for (auto& child : FindChildByExecute(name)) child->OnEntry(host, rule, args);
}
void RuleCfg::DoMultiRaise(Ref<BaseEntity> host, int rule, Ref<RuleArgs> args, int index) {
  // The index counts only the "output" children: with children "a", "output", "output", index 1 is
  // the third child. An index out of range enters nothing.
  const RuleList outputs = FindChildByExecute("output");
  if (index >= 0 && index < int(outputs.size())) outputs[size_t(index)]->OnEntry(host, rule, args);
}

// ---- reading the documents

void RuleConfigCfgLoader::OnLoad() {
  if (IsAsked()) return;
  // Scenes are read before the others, so if both have a rule with the same ID, lookups by ID find
  // the scene's.
  for (auto& scene : ConfigManager::GetRuleList(RuleListType::SCENE_RULE))
    for (auto& document : scene.RuleList) Read(document, "rule/scene/" + scene.Name + ".bundle");
  for (auto& others : ConfigManager::GetRuleList(RuleListType::OTHERS_RULE))
    for (auto& document : others.RuleList) Read(document, "rule/others.bundle");
}

namespace {
// Reads a number that a rule must have.
int ReadID(std::string_view text, std::string_view element) {
  // A missing ID is normal for inner nodes and gives 0 without a warning.
  if (text.empty()) return 0;
  if (auto number = ToNumber<int>(text)) return *number;
  LogWarning(Format("the ID \"{0}\" of a {1} is no number", {text, element}));
  return 0;
}

Ref<RuleCfg> ReadNode(pugi::xml_node element, RuleCfg* parent, const std::function<void(const Ref<RuleCfg>&)>& tell) {
  static std::atomic<int> serial = 0;  // atomic, because a server in the same process reads its rules at the same time
  // The top node has no parent and is always looked up by its element name. Below it, a rule
  // without a script gets plain nodes, even for registered names.
  const bool plain = parent && parent->GetRule()->Script.empty();
  Ref<RuleCfg> node = plain ? nullptr : MakeByName<RuleCfg>(element.name());
  if (!node) node = New<RuleCfg>();
  // Must be set before the children are read, because they climb through it to find the script of
  // the rule.
  node->Parent = parent;
  node->NodeName = element.name();
  node->Serial = ++serial;
  node->ID = ReadID(element.attribute("ID").value(), element.name());
  for (pugi::xml_attribute attribute : element.attributes()) node->SetProp(attribute.name(), attribute.value());
  // Has to come before the children are read too: with Script still empty, they would all become
  // plain nodes.
  if (!parent) {
    node->Script = node->GetProp("Script");
    node->SkillIcon = node->GetProp("SkillIcon");
    node->SkillStyle = node->Int("SkillStyle");
  }
  // The schedule is attached here, so OnLoad can already use Times().
  tell(node);
  // At this point the node has its attributes and its ancestors but no children yet. Siblings
  // can't be reached through the parent either, as it receives its children together at the end.
  node->OnLoad();
  RuleList childs;
  // Skips comments and text between the elements.
  for (pugi::xml_node child : element.children())
    if (child.type() == pugi::node_element) childs.push_back(ReadNode(child, node.get(), tell));
  node->AppandChild(childs);
  return node;
}
}  // namespace

void RuleConfigCfgLoader::Read(const std::string& document, const std::string& bundle) {
  // "rule/scene/a.b.xml" becomes "a.b": the folders and the last extension go. Without a slash,
  // npos + 1 is 0 and the whole text stays.
  std::string name = document.substr(document.find_last_of("/\\") + 1);
  name = name.substr(0, name.rfind('.'));
  Ref<Document> read = ConfigManager::GetDocument(name, bundle);
  if (!read) return;
  // Called for inner nodes as well as whole rules, so both can have a schedule and a client name.
  // It sets times_ because ReadNode has no access to that private field.
  auto remember = [&](const Ref<RuleCfg>& node) {
    const std::string& clientName = node->GetProp("client_name");
    if (const std::string& schedule = node->GetProp("TimeSchedule"); !schedule.empty())
      node->times_ = std::make_unique<RuleTimes>(schedule);
    // The emplace in this condition is what records the name; if it is taken, the earlier node
    // keeps it.
    if (!clientName.empty() && !clientNames_.emplace(clientName, node).second)
      LogWarning(Format("the client_name {0} in {1} is taken already", {clientName, name}));
  };
  for (pugi::xml_node element : read->xml.child("root").children()) {
    if (element.type() != pugi::node_element) continue;
    Ref<RuleCfg> rule = ReadNode(element, nullptr, remember);
    // The first rule keeps the number. A later one is still listed under its script below, so
    // GetRuleCfgsByScript can return rules that GetRuleCfgByID doesn't.
    if (!rules_.emplace(rule->ID, rule).second)
      LogError(Format("two rules have the number {0}, one in {1}", {rule->ID, name}));
    if (!rule->Script.empty()) scripts_[rule->Script].push_back(rule);
  }
}

void RuleConfigCfgLoader::SetRuleItems() const {
  for (auto& rule : GetRuleCfgsByScript("RuleItem")) ConfigManager::Get<ItemMainCfgLoader>()->AddConfigByConfig(*rule);
}

// ---- lookups

Ref<RuleCfg> RuleConfigCfgLoader::GetRuleCfgByID(int id) const {
  auto found = rules_.find(id);
  return found == rules_.end() ? nullptr : found->second;
}
Ref<RuleCfg> RuleConfigCfgLoader::GetRuleCfgByName(std::string_view clientName) const {
  auto found = clientNames_.find(clientName);
  return found == clientNames_.end() ? nullptr : found->second;
}
const RuleList& RuleConfigCfgLoader::GetRuleCfgsByScript(std::string_view script) const {
  static const RuleList none;
  auto found = scripts_.find(script);
  return found == scripts_.end() ? none : found->second;
}
RuleList RuleConfigCfgLoader::GetRuleEventByScene(int scene) const {
  RuleList events;
  for (auto& rule : GetRuleCfgsByScript("Event"))
    if (ToNumber<int>(rule->GetProp("scene")) == scene) events.push_back(rule);
  return events;
}
bool RuleConfigCfgLoader::IsEventOutOfTime(int event) const {
  Ref<RuleCfg> rule = GetRuleCfgByID(event);
  return !rule || !rule->Times().IsOpen(ServerTimeManager::GetCurrDateTime());
}
Ref<RuleCfg> RuleConfigCfgLoader::GetRuleExecute(int rule, int execute) const {
  Ref<RuleCfg> found = GetRuleCfgByID(rule);
  return found ? found->RecursiveFindChildByExecute(execute) : nullptr;
}
std::string RuleConfigCfgLoader::GetExecutePropertyValue(
    int rule, int execute, std::string_view key, std::string_view fallback) const {
  Ref<RuleCfg> node = GetRuleExecute(rule, execute);
  // The fallback replaces a missing node only; a node without the attribute gives "".
  return node ? node->GetProp(key) : std::string(fallback);
}
std::vector<int> RuleConfigCfgLoader::GetExecutePropertyValueList(int rule, int execute, std::string_view key) const {
  Ref<RuleCfg> node = GetRuleExecute(rule, execute);
  // Expects numbers separated by ";", so "3;5" gives 3 and 5.
  return node ? node->GetPropInts(key, ';') : std::vector<int>();
}

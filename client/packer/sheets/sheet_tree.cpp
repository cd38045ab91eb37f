/*
 * Builds a tree of nodes from the lines of a sheet and expands the parts of the look in it. For a
 * part, the values of the line are collected in a Use, the part's root line is read with them, and
 * the result is then changed by the line's own place, fields, name and children. This repeats
 * until a root line is a plain node or a cell. Nodes that ask for a place which isn't there wait
 * in `homeless_` and are offered to each node further out. The tree points to the lines, so these
 * must outlive it.
 */
#include "packer/sheets/sheet_tree.h"

#include <algorithm>

#include "base/text.h"
#include "packer/sheets/placing.h"
#include "packer/sheets/samples.h"

// An exact class wins over a derived one, even if the derived one comes first. The pointer is only
// valid until a component is added to the node.
SheetComponent* SheetNode::Find(std::string_view kind) {
  for (SheetComponent& component : components)
    if (component.kind == kind) return &component;
  for (SheetComponent& component : components)
    if (IsA(FindClass(component.kind), kind)) return &component;
  return nullptr;
}

void SheetNode::Add(std::unique_ptr<SheetNode> node) {
  node->above = this;
  below.push_back(std::move(node));
}

// Describes the position by indexes from the top: the first child of the top's third child is
// "#2/0", and the top itself is ".".
std::string SheetNode::Place() const {
  if (!above) return ".";
  auto self = std::ranges::find(above->below, this, &std::unique_ptr<SheetNode>::get);
  const std::string number = std::to_string(self - above->below.begin()), before = above->Place();
  return before == "." ? "#" + number : before + "/" + number;
}

// A value that isn't set and one that is empty look the same to the caller.
const std::string& SheetNode::Get(std::string_view value) const {
  static const std::string none;
  auto found = place.find(value);
  return found == place.end() ? none : found->second.text;
}

// ---- values

namespace {
// Replaces the values of a part in `text`. Returns none if one of them isn't set: `sprite={icon}` is left out without
// an icon.
std::optional<Given> Fill(const std::string& text, const SheetLine& line, const Givens* scope) {
  // With name=gold, "icon_{name}" becomes "icon_gold". A brace is copied as it is if there is no
  // scope, no lower-case letter after it or no closing brace. Inserted text isn't searched again.
  Given filled{"", &line};
  for (size_t at = 0; at < text.size();) {
    size_t end =
        text[at] == '{' && scope && at + 1 < text.size() && std::islower(text[at + 1]) ? text.find('}', at) : text.npos;
    if (end == text.npos) {
      filled.text += text[at++];
      continue;
    }
    auto value = scope->find(text.substr(at + 1, end - at - 1));
    if (value == scope->end()) line.Fail("the part has no value " + text.substr(at, end + 1 - at));
    if (value->second.text.empty()) return std::nullopt;
    filled.text += value->second.text;
    // The result takes over the line where the value was written, so that later errors point there
    // and not into the part.
    filled.line = value->second.line;
    at = end + 1;
  }
  return filled;
}

// With `joins`, to=1 to=2 on one component becomes "1;2". Otherwise the later value replaces the
// earlier one.
void SetField(SheetComponent& component, const std::string& name, Given value, bool joins) {
  auto known = std::ranges::find(component.fields, name, [](auto& field) { return field.first; });
  if (known == component.fields.end()) component.fields.push_back({name, std::move(value)});
  else if (joins) known->second.text += ";" + value.text;
  else known->second = std::move(value);
}
}  // namespace

template <class Has>
bool SheetReader::IsInBase(const Part* part, const Has& has) const {
  // Starts at the part that this one is made from, so the part itself isn't tested. The chain ends
  // at a root such as "node", which is no part.
  while (part && (part = look_.FindPart(part->root.part)))
    if (has(*part)) return true;
  return false;
}

// The order of the tests decides what a name means. A part's own value hides a place value of the
// same name, and a dot marks a component's field, as in TweenAlpha.to=1. Values of a base are only
// stored here; ReadUse hands them on when the root line is read.
void SheetReader::Take(Use& use, const std::string& name, Given value, const SheetLine& line, const Part* part) const {
  if (part && part->Takes(name)) {
    use.values[name] = std::move(value);
  } else if (IsPlaceValue(name)) {
    use.place[name] = std::move(value);
  } else if (name.find('.') != name.npos) {
    use.fields.push_back({name, std::move(value)});
  } else if (IsInBase(part, [&](const Part& base) { return base.Takes(name); })) {
    use.baseValues[name] = std::move(value);
  } else {
    std::vector<std::string> names;
    for (const Part* each = part; each; each = look_.FindPart(each->root.part))
      for (auto& known : each->parameters) names.push_back(known.name);
    line.Fail((part ? "a " + line.part + " takes no " : "nodes take no ") + name +
        (names.empty() ? "" : "; its own values are " + ListOf(names)));
  }
}

void SheetReader::TakeStyle(
    Use& use, const std::string& word, const SheetLine& line, const Part* part, bool narrow) const {
  auto style = part ? part->styles.find(word) : decltype(part->styles.end()){};
  if (part && style != part->styles.end()) {
    // "narrow." has seven letters, which are cut off. Each pass takes only its own kind of values.
    for (auto& value : style->second)
      if (value.name.starts_with("narrow.") == narrow)
        Take(use, value.name.substr(narrow ? 7 : 0), {value.text, &line}, line, part);
  } else if (word == "hidden" || word == "grow" || word == "main") {
    use.place[word] = {"1", &line};
  } else if (IsInBase(part, [&](const Part& base) { return base.styles.contains(word); })) {
    // Stored once only, since ReadUse runs both passes over the stored styles again for the base.
    if (!narrow) use.baseStyles.push_back(word);
  } else {
    std::vector<std::string> styles{"hidden", "grow"};
    for (const Part* each = part; each; each = look_.FindPart(each->root.part))
      for (auto& [name, values] : each->styles) styles.push_back(name);
    line.Fail("a " + line.part + " has no style " + word + "; there are " + ListOf(styles));
  }
}

// Later values replace earlier ones, so the order is the priority: styles, then values of the
// line, then styles from outside. The narrow pass repeats this and so wins over the normal one.
// Values from outside come after both.
void SheetReader::ReadUse(
    Use& use, const SheetLine& line, const Part* part, const Givens* scope, const Use* outer) const {
  for (bool narrow : {false, true}) {
    if (narrow && !narrow_) break;
    for (const std::string& word : line.words) TakeStyle(use, word, line, part, narrow);
    // A value that Fill leaves out isn't taken at all, so a default or a style's value remains.
    for (auto& value : line.values)
      if (value.name.starts_with("narrow.") == narrow)
        if (std::optional<Given> given = Fill(value.text, line, scope))
          Take(use, value.name.substr(narrow ? 7 : 0), std::move(*given), line, part);
    if (outer)
      for (const std::string& word : outer->baseStyles) TakeStyle(use, word, line, part, narrow);
  }
  if (outer)
    for (auto& [name, value] : outer->baseValues) Take(use, name, value, line, part);
  if (std::optional<Given> caption = Fill(line.caption, line, scope); caption && !caption->text.empty()) {
    if (!part) line.Fail("a node can't show a text itself. Put a text inside it");
    // Stored without asking whether the part takes it. Lines of the part can use it as {caption}.
    use.values["caption"] = std::move(*caption);
  }
}

void SheetReader::Apply(SheetNode& node, Use use) const {
  for (auto& [name, value] : use.place) node.place[name] = std::move(value);
  for (auto& [name, value] : use.fields) {
    const size_t dot = name.find('.');
    // The component must already be there. Those of a part are, because its root was read before;
    // one that the line itself adds below comes too late.
    SheetComponent* component = node.Find(name.substr(0, dot));
    if (!component) value.line->Fail("there is no " + name.substr(0, dot) + " on this node");
    SetField(*component, name.substr(dot + 1), std::move(value), false);
  }
}

// Changes a node that exists already, so there is no part: only place values and fields of
// components are allowed.
void SheetReader::Apply(SheetNode& node, const SheetLine& line, const Givens* scope) {
  Use use;
  ReadUse(use, line, nullptr, scope, nullptr);
  Apply(node, std::move(use));
  ReadBelow(node, line.below, scope);
}

// ---- nodes

std::unique_ptr<SheetNode> SheetReader::Read(const SheetLine& line, const Givens* scope, const Use* outer) {
  std::unique_ptr<SheetNode> node;
  const Part* part = look_.FindPart(line.part);
  Use use;
  if (part) {
    // Defaults go in first, so that ReadUse can replace them.
    for (auto& value : part->parameters) use.values[value.name] = {value.text, &part->root};
    ReadUse(use, line, part, scope, outer);
    if (auto cell = use.values.find("cell"); cell != use.values.end() && cell->second.text.empty())
      line.Fail("name the class of the cells, as in cell=GiftCell");
    // The inner call reads its braces from `use.values`, so `use` may only be moved after it
    // returns.
    node = Read(part->root, &use.values, &use);
  } else if (line.part == "cell") {
    ReadUse(use, line, nullptr, scope, nullptr);
    auto kind = use.place.find("of");
    if (kind == use.place.end()) line.Fail("name the class of the cell, as in of=GiftCell");
    node = makeCell_(kind->second.text, *kind->second.line);
  } else if (line.part == "node") {
    node = std::make_unique<SheetNode>();
    ReadUse(use, line, nullptr, scope, nullptr);
  } else {
    std::vector<std::string> names{"node", "cell"};
    for (auto& [name, known] : look_.Parts()) names.push_back(name);
    const std::string nearest = OrNearest(line.part, names);
    line.Fail("there is no part " + line.part + (nearest.empty() ? "; there are " + ListOf(names) : nearest));
  }
  // Set after the inner call, so the line in the sheet replaces the part's root line. In the same
  // way a name given here replaces the one in the part, which stays if there is none.
  node->line = &line;
  if (const std::optional<Given> name = Fill(line.name, line, scope); name && !name->text.empty())
    node->name = name->text;
  Apply(*node, std::move(use));
  // The children were written beside this line, so they see its scope and not the values of the
  // part.
  ReadBelow(*node, line.below, scope);
  return node;
}

// Returns none if its class is a value of the part that isn't set.
std::optional<SheetComponent> SheetReader::ReadComponent(const SheetLine& line, const Givens* scope) const {
  if (line.words.empty()) line.Fail("write a component as: + CLASS FIELD=VALUE");
  std::optional<Given> kind = Fill(line.words[0], line, scope);
  if (!kind) return std::nullopt;
  SheetComponent component{kind->text, kind->line};
  for (size_t i = 1; i < line.words.size(); ++i) {
    if (line.words[i] != "off") line.Fail("write \"off\" or nothing here, not " + line.words[i]);
    component.on = false;
  }
  for (auto& value : line.values)
    if (!value.name.starts_with("narrow.") && value.name != "if")
      if (std::optional<Given> given = Fill(value.text, line, scope))
        SetField(component, value.name, std::move(*given), true);
  // Read after all normal values and without joining: to=1 to=2 narrow.to=3 gives "3" on narrow
  // screens.
  for (auto& value : line.values)
    if (value.name.starts_with("narrow.") && narrow_)
      if (std::optional<Given> given = Fill(value.text, line, scope))
        SetField(component, value.name.substr(7), std::move(*given), false);
  return component;
}

// If a place exists twice, emplace keeps the first, counted from the outside in and from top to
// bottom.
static void FindSlots(SheetNode& node, std::map<std::string, SheetNode*>& slots) {
  if (const std::string& slot = node.Get("slot"); !slot.empty()) slots.emplace(slot, &node);
  for (auto& below : node.below) FindSlots(*below, slots);
}

static SheetNode* FindNode(SheetNode& node, std::string_view name) {
  for (auto& below : node.below) {
    if (below->name == name) return below.get();
    if (SheetNode* found = FindNode(*below, name)) return found;
  }
  return nullptr;
}

void SheetReader::ReadBelow(SheetNode& node, const std::vector<SheetLine>& lines, const Givens* scope) {
  if (lines.empty()) return;
  std::map<std::string, SheetNode*> slots;
  // Found before any line is read, so nodes from these lines don't offer their places to each
  // other. The pointers stay valid when nodes are added, because each node is held by its own
  // unique_ptr.
  FindSlots(node, slots);
  for (const SheetLine& line : lines) {
    if (const std::string* condition = line.Find("if"); condition && scope) {
      const bool wanted = !condition->starts_with('!');
      auto value = scope->find(condition->substr(wanted ? 0 : 1));
      if (value == scope->end()) line.Fail("the part has no value " + *condition);
      // With if=icon the line is skipped when icon is empty, with if=!icon when it is set.
      if (value->second.text.empty() == wanted) continue;
    }
    if (line.part == "+") {
      if (std::optional<SheetComponent> component = ReadComponent(line, scope))
        node.components.push_back(std::move(*component));
    } else if (line.part.empty()) {
      // Finds only nodes made so far, those inside parts included, so a line that changes a node
      // must come after it.
      SheetNode* known = FindNode(node, line.name);
      if (!known)
        line.Fail(
            "no node is called " + line.name + " yet. To add one, name its part, as in \"" + line.name + ": text\"");
      Apply(*known, line, scope);
    } else {
      // The list is emptied for the call, so that afterwards it holds just the nodes that found no
      // place within `made`. The older ones must be back before Put, which may add to the list.
      std::vector<std::unique_ptr<SheetNode>> outer = std::exchange(homeless_, {});
      std::unique_ptr<SheetNode> made = Read(line, scope);
      std::vector<std::unique_ptr<SheetNode>> homeless = std::exchange(homeless_, std::move(outer));
      Put(node, slots, std::move(made));
      for (auto& each : homeless) Put(node, slots, std::move(each));
    }
  }
}

void SheetReader::ReadAll(SheetNode& top, const std::vector<SheetLine>& lines) {
  ReadBelow(top, lines, nullptr);
  // Nothing lies further out than the top, so a node still waiting here can't be placed.
  if (!homeless_.empty())
    homeless_.front()->line->Fail("no part around this has the place " + homeless_.front()->Get("into"));
}

// Without into= a node goes to the place "content" if there is one, else directly into the node. A
// named place that is missing is no error yet, since a node further out may have it.
void SheetReader::Put(SheetNode& node, std::map<std::string, SheetNode*>& slots, std::unique_ptr<SheetNode> made) {
  const std::string& into = made->Get("into");
  auto slot = slots.find(into.empty() ? "content" : into);
  if (slot != slots.end()) slot->second->Add(std::move(made));
  else if (into.empty()) node.Add(std::move(made));
  else homeless_.push_back(std::move(made));
}

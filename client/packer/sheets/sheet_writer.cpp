/*
 * Turns a tree of sheet nodes into NodeData and folds in what differs in a second tree for narrow
 * screens. Write walks both trees side by side: WriteNode makes the data of one node and sends its
 * fields through FieldText, then Compare notes the differences between the two results. These end
 * up in a NarrowLayout component on the top node or on a cell. A mistake goes to Complain and the
 * work goes on where it can, so one run reports many of them; IsRight tells afterwards whether
 * there were any.
 */
#include "packer/sheets/sheet_writer.h"

#include <algorithm>

#include "base/text.h"
#include "packer/sheets/binding.h"
#include "packer/sheets/samples.h"
#include "platform/assets/asset.h"
#include "platform/scene/layers.h"
#include "platform/widgets/event_trigger.h"

// Searches depth first and looks through nodes without a name as if their children stood in their
// place. If "A" holds an unnamed node that holds "B", then "A/B" finds it. When the first "A" has
// no "B", the next "A" beside it is tried, so the first full match wins.
SheetNode* FindPath(SheetNode& from, std::string_view path) {
  const size_t slash = path.find('/');
  for (auto& below : from.below) {
    if (below->name.empty()) {
      if (SheetNode* found = FindPath(*below, path)) return found;
    } else if (below->name == path.substr(0, slash)) {
      if (slash == path.npos) return below.get();
      if (SheetNode* found = FindPath(*below, path.substr(slash + 1))) return found;
    }
  }
  return nullptr;
}

// The wide and the narrow tree share most of their lines, so the same mistake usually turns up
// twice. The set keeps the second one quiet, and IsRight reads the same set.
void SheetWriter::Complain(const SheetLine& line, const std::string& sentence) {
  if (told_.insert(line.file + std::to_string(line.number) + sentence).second)
    bundle_.Complain(line.file, line.number, sentence);
}

// ---- the texts of fields

std::string SheetWriter::Plain(
    const FieldValue& wanted, std::string text, const std::string& name, const SheetLine& line) {
  auto is = [&](auto... kinds) { return ((*wanted.type == *kinds) || ...); };
  auto expect = [&](bool right, const char* what) {
    if (!right) Complain(line, name + ": \"" + text + "\" is " + what);
  };
  // A name from the look is replaced by its colour here, so the template holds only the colour
  // itself.
  if (is(&typeid(Color))) {
    if (const std::string* color = look_.FindColor(text)) return *color;
    expect(text.starts_with('#') && (text.size() == 7 || text.size() == 9),
        "not a colour of content/look, or one such as #A83325");
  } else if (is(&typeid(bool))) {
    const bool yes = text == "true" || text == "yes" || text == "1";
    expect(yes || text == "false" || text == "no" || text == "0", "not yes or no");
    return yes ? "true" : "false";
  } else if (is(&typeid(int), &typeid(int64_t), &typeid(uint32_t), &typeid(uint64_t))) {
    expect(bool(ToNumber<int64_t>(text)), "not a whole number");
  } else if (is(&typeid(float), &typeid(double))) {
    expect(bool(ToNumber<double>(text)), "not a number");
  } else if (is(&typeid(Vec2), &typeid(Vec3), &typeid(Vec4), &typeid(Quat))) {
    std::ranges::replace(text, ',', ' ');
    auto numbers = Split(text, ' ');
    // A Quat is written as three numbers, like a Vec3. The commas are already spaces by now, so
    // "1,2" for a Vec2 is returned as "1 2".
    const size_t count = is(&typeid(Vec2)) ? 2 : is(&typeid(Vec4)) ? 4 : 3;
    expect(numbers.size() == count &&
            std::ranges::all_of(numbers, [](auto number) { return bool(ToNumber<float>(number)); }),
        count == 2       ? "not two numbers"
            : count == 3 ? "not three numbers"
                         : "not four numbers");
  } else if (is(&typeid(std::vector<Vec2>), &typeid(std::vector<Vec3>))) {
    std::ranges::replace(text, ',', ' ');
  } else if (wanted.names && !text.empty()) {
    std::vector<std::string_view> names;
    for (auto& entry : wanted.names()->All()) names.push_back(entry.name);
    expect(bool(wanted.names()->ValueOf(text)), ("not one of " + ListOf(names)).c_str());
  }
  return text;
}

// Assets are looked up by name in the bundle; anything else is taken as a path to a node and
// becomes that node's place. Returns "" after a complaint if no node fits.
std::string SheetWriter::Reference(
    SheetNode& node, const FieldValue& wanted, std::string_view name, const SheetLine& line) {
  const ClassInfo* kind = FindClass(wanted.refers());
  if (kind && *kind->family == typeid(Asset)) {
    std::string found = bundle_.Find(kind->name, name);
    if (found.empty())
      Complain(
          line, Format("there is no {0} \"{1}\"{2}", {kind->name, name, OrNearest(name, bundle_.Assets(kind->name))}));
    return found;
  }
  // A field for a Node takes any node. Other fields need a component on it whose class passes the
  // field's own test, which is tried on a sample of that class.
  auto fits = [&](SheetNode& found) {
    return wanted.refers() == typeid(Node) || std::ranges::any_of(found.components, [&](SheetComponent& component) {
      const ClassInfo* info = FindClass(component.kind);
      return info && wanted.fits(SampleOf(*info));
    });
  };
  // The nearest node with the right name but no fitting component. The search still goes on
  // upwards, since a node further up may fit; this one only makes the message clearer.
  SheetNode* misfit = nullptr;
  for (SheetNode* at = &node; at; at = at->above) {  // searches from here upwards, to find the nearest one
    // With "." the node itself is tried first and then each one above it, so it finds the nearest
    // that has the wanted component.
    SheetNode* found = name == "." ? at : FindPath(*at, name);
    if (found && fits(*found)) return found->Place();
    if (found && !misfit) misfit = found;
  }
  Complain(line,
      misfit
          ? "\"" + std::string(name) + "\" has no " + (kind ? std::string(kind->name) : "component") + " that fits here"
          : "no node is called \"" + std::string(name) + "\"");
  return "";
}

// Returns the text for a listener. A sheet writes "OnClickTake", "Top/List:OnClickTake", ".:OnClickTake" for the
// panel's own, or "OnClickTab(2)".
std::string SheetWriter::Listener(SheetNode& node, std::string_view text, const SheetLine& line, bool isTap) {
  // Only a colon before the bracket separates a path, so an argument may contain one.
  // "Top/List:OnClickTab(2)" gives the path "Top/List", the call "OnClickTab(2)" and the handler
  // "OnClickTab".
  const size_t colon = text.substr(0, text.find('(')).rfind(':');
  std::string_view call = Trim(colon == text.npos ? text : text.substr(colon + 1)),
                   handler = Trim(call.substr(0, call.find('(')));
  std::string target;
  SheetNode* from = &node;
  if (colon != text.npos) {
    const std::string_view path = Trim(text.substr(0, colon));
    from = nullptr;
    // For "." the climb goes on to the node that has nothing above it. Other paths stop at the
    // nearest node from which they can be followed.
    for (SheetNode* at = &node; at && !from; at = at->above)
      from = path == "." && !at->above ? at : FindPath(*at, path);
    if (!from) return Complain(line, "no node is called \"" + std::string(path) + "\""), "";
    target = from->Place() + ":";
  }
  std::vector<std::string_view> known;
  // Without a path, the handler may belong to any node from here up to the top, and the nearest
  // wins. With a path, only the named node is asked.
  for (SheetNode* at = from; at; at = colon == text.npos ? at->above : nullptr)
    for (SheetComponent& component : at->components)
      if (const ClassInfo* info = bundle_.Class(component.kind))
        for (const Handler& each : info->Declared().handlers) {
          if (each.name == handler) {
            // Noted even if the call turns out to be mistaken, because the handler itself exists.
            called.emplace(handler);
            if (const std::string mistake = MistakeOfCall(each, call, isTap); !mistake.empty()) Complain(line, mistake);
            return target + std::string(call);
          }
          known.push_back(each.name);
        }
  Complain(line, "no class here has the handler " + std::string(handler) + "; there are " + ListOf(known));
  return "";
}

// References, listeners and pointer actions are lists with ";" between the entries, and each entry
// is translated on its own. An empty reference stays empty, so the entries after it keep their
// positions.
std::string SheetWriter::FieldText(SheetNode& node, const Field& field, const Given& given) {
  const FieldValue& wanted = *field.type->value;
  const bool listens = *wanted.type == typeid(std::vector<SheetListener>),
             acts = *wanted.type == typeid(std::vector<PointerAction>);
  if (!wanted.refers && !listens && !acts) return Plain(wanted, given.text, std::string(field.name), *given.line);
  std::string all;
  for (std::string_view entry : Split(given.text, ';')) {
    entry = Trim(entry);
    std::string text;
    if (wanted.refers && !entry.empty()) text = Reference(node, wanted, entry, *given.line);
    if (listens) text = Listener(node, entry, *given.line, field.name == "onClick");
    if (acts) {
      // An action is the kind of event, a space and then a listener, so only the rest after the
      // first word goes to Listener.
      const std::string_view kind = entry.substr(0, entry.find(' '));
      if (!ValueOf<PointerKind>(kind)) Complain(*given.line, "there is no event \"" + std::string(kind) + "\"");
      text = std::string(kind) + " " + Listener(node, Trim(entry.substr(kind.size())), *given.line, true);
    }
    all += (all.empty() ? "" : ";") + text;
  }
  return all;
}

// ---- nodes

NodeData SheetWriter::WriteNode(SheetNode& node) {
  NodeData data{
      .Name = node.name, .Tag = node.Get("tag"), .Layer = node.Get("layer"), .Active = node.Get("hidden").empty()};
  if (!data.Layer.empty() && LayerNumber(data.Layer) < 0) Complain(*node.line, "there is no layer " + data.Layer);
  // A value that isn't set leaves the list empty. A single number is spread over three: a turn of
  // 90 becomes 0, 0, 90 and a scale of 2 becomes 2, 2, 2.
  auto numbers = [&](const char* name, std::vector<float>& three, auto&& fromOne) {
    if (node.Get(name).empty()) return;
    for (std::string_view part : Split(node.Get(name), ',')) three.push_back(float(ParseDouble(part)));
    if (three.size() == 1) three = fromOne(three[0]);
    if (three.size() != 3) Complain(*node.place[name].line, std::string(name) + " is one number or three");
  };
  numbers("turn", data.Turn, [](float z) { return std::vector<float>{0, 0, z}; });
  numbers("scale", data.Scale, [](float all) { return std::vector<float>{all, all, all}; });

  // Puts Rect first and leaves the others in their order. This reorders the node's own list, too.
  std::ranges::stable_partition(node.components, [](auto& component) { return component.kind == "Rect"; });
  for (const SheetComponent& component : node.components) {
    const ClassInfo* info = bundle_.Class(component.kind);
    if (!IsA<Component>(info)) {
      Complain(*component.line, "there is no component " + component.kind);
      continue;
    }
    ComponentData& made = data.Components.emplace_back(ComponentData{.Class = component.kind, .Enabled = component.on});
    for (auto& [name, given] : component.fields) {
      const Field* field = info->Declared().FindField(name);
      if (!field) {
        std::vector<std::string_view> names;
        for (const Field& each : info->Declared().declared) names.push_back(each.name);
        Complain(*given.line, component.kind + " has no field " + name + "; it has " + ListOf(names));
        continue;
      }
      // Names and texts take turns in Fields, a name at each even index. Compare steps through
      // them in twos and relies on this.
      made.Fields.push_back(name);
      made.Fields.push_back(FieldText(node, *field, given));
    }
  }
  return data;
}

// Notes the differences on narrow screens. NarrowLayout applies them while the game runs.
void SheetWriter::Compare(const SheetNode& node, NodeData& wide, NodeData& narrow, std::vector<Change>& changes) {
  const std::string place = node.Place();
  auto differ = [&](const std::string& what, const std::string& one, const std::string& other) {
    if (one == other) return;
    // WriteTree joins the changes with ";", so a text that contains one would shift all entries
    // after it.
    if ((one + other).find(';') != std::string::npos)
      return Complain(*node.line, what + " is a list, so small screens can't have another one");
    changes.push_back({place, what, one, other});
  };
  auto text = [](bool value) { return std::string(value ? "true" : "false"); };
  // "." stands for the node itself, "Image." for whether that component is on, and "Image.color"
  // for one of its fields.
  differ(".", text(wide.Active), text(narrow.Active));
  auto find = [](NodeData& data, const std::string& kind) {
    auto found = std::ranges::find(data.Components, kind, &ComponentData::Class);
    return found == data.Components.end() ? nullptr : &*found;
  };
  // A component that only narrow screens have is added to the wide data, but turned off. The loop
  // below then notes the change from "false" to "true", so it only has to be switched on.
  for (ComponentData& component : narrow.Components)
    if (!find(wide, component.Class)) {
      wide.Components.push_back(component);
      wide.Components.back().Enabled = false;
    }
  for (ComponentData& component : wide.Components) {
    // A change names just the class, so only the first component of each class can be addressed.
    if (&component != find(wide, component.Class)) continue;  // another component of the same class
    ComponentData* other = find(narrow, component.Class);
    // A component that is missing on narrow screens counts as turned off there.
    differ(component.Class + ".", text(component.Enabled), text(other && other->Enabled));
    if (!other) continue;
    for (size_t i = 0; i + 1 < component.Fields.size(); i += 2) {
      auto same = std::ranges::find(other->Fields, component.Fields[i]);
      if (same == other->Fields.end()) continue;
      const ClassInfo* info = FindClass(component.Class);
      const Field* field = info ? info->Declared().FindField(component.Fields[i]) : nullptr;
      if (field && field->type->value->refers && component.Fields[i + 1] != *(same + 1))
        Complain(*node.line, component.Fields[i] + " refers to something, so small screens can't have another one");
      else differ(component.Class + "." + component.Fields[i], component.Fields[i + 1], *(same + 1));
    }
    // A change needs a text for both widths, and such a field has none for wide screens.
    for (size_t i = 0; i + 1 < other->Fields.size(); i += 2)
      if (std::ranges::find(component.Fields, other->Fields[i]) == component.Fields.end())
        Complain(*node.line,
            component.Class + "." + other->Fields[i] + " is set for small screens only. Set it for others, too");
  }
}

void SheetWriter::WriteTree(SheetNode& node, SheetNode& narrow, NodeData& data, std::vector<Change>& changes) {
  data = WriteNode(node);
  NodeData other = WriteNode(narrow);
  std::vector<Change> own;  // each cell has its own NarrowLayout, because it checks its own width
  // The top node and each cell start a list of their own; other nodes add to the list of their
  // caller. After the recursion, `own` therefore covers everything below except what belongs to
  // cells further down.
  std::vector<Change>& noted = node.cell || !node.above ? own : changes;
  Compare(node, data, other, noted);
  // Children are paired by their index, so both trees need the same number of them at each node.
  if (node.below.size() != narrow.below.size())
    return Complain(*node.line, "small screens can't have other nodes. Hide these instead");
  for (size_t i = 0; i < node.below.size(); ++i)
    WriteTree(*node.below[i], *narrow.below[i], data.Children.emplace_back(), noted);
  if (own.empty()) return;
  // Each change adds one entry to `nodes` and three to `texts`. A change at "#2/0" that turns off
  // an Image gives "#2/0" and "Image.;true;false".
  std::string nodes, texts;
  for (const Change& change : own) {
    nodes += (nodes.empty() ? "" : ";") + change.node;
    texts += (texts.empty() ? "" : ";") + change.what + ";" + change.wide + ";" + change.narrow;
  }
  // Added only after Compare has run, so it is never compared itself.
  data.Components.push_back({.Class = "NarrowLayout", .Fields = {"nodes", nodes, "changes", texts}});
}

// Expects the top of a tree or a cell. For another node the changes would land in `none` and be
// lost.
NodeData SheetWriter::Write(SheetNode& node, SheetNode& narrow) {
  NodeData data;
  std::vector<Change> none;
  WriteTree(node, narrow, data, none);
  return data;
}

#include "packer/sheets/binding.h"

#include <algorithm>
#include <nlohmann/json.hpp>
#include <ranges>

#include "base/text.h"
#include "figures/figure_widget.h"
#include "packer/sheets/samples.h"
#include "ui/pictures/simage.h"

using Json = nlohmann::ordered_json;

// A widget's declaration may name the class of its cells, the path of its node in quotes, or both.
std::string_view CellIn(const Widget& widget) { return Trim(widget.cell.substr(0, widget.cell.find_first_of(",\""))); }
std::string_view PathOf(const Widget& widget) {
  const size_t from = widget.cell.find('"'), to = widget.cell.rfind('"');
  return from == to ? std::string_view() : widget.cell.substr(from + 1, to - from - 1);
}

namespace {
using Nodes = std::vector<SheetNode*>;

bool Names(std::string_view list, std::string_view name) {
  auto names = Split(list, ',');
  return std::ranges::find(names, name) != names.end();
}

// Visits all nodes below a node, but not those inside the patterns of cells. With `withCells`, includes the top nodes
// of these patterns.
template <class Visit>
void ForEachBelow(SheetNode& node, const Visit& visit, bool withCells = false) {
  for (auto& below : node.below) {
    if (!below->cell || withCells) visit(*below);
    if (!below->cell) ForEachBelow(*below, visit, withCells);
  }
}

SheetNode* WithKind(SheetNode& node, std::string_view kind) {
  if (kind == "Rect") return &node;  // every node will have one
  SheetNode* found = nullptr;
  ForEachBelow(node, [&](SheetNode& below) {
    if (!found && !below.Get("main").empty() && below.Find(kind)) found = &below;
  });
  if (found || node.Find(kind)) return found ? found : &node;
  ForEachBelow(node, [&](SheetNode& below) {
    if (!found && below.Find(kind)) found = &below;
  });
  return found;
}

// Adds components that sheets may leave out: those that make a node a button, and those that show pictures by name or
// characters.
void AddUnsaid(SheetNode& node, std::string_view kind) {
  if (kind == "TriggerListener" && !WithKind(node, kind))
    for (const char* part : {"TouchArea", "TriggerListener"})  // its picture may ignore pointers
      if (!node.Find(part)) node.components.push_back({part, node.line});
  const std::string_view beside = IsA<SImage>(FindClass(kind))                ? "Image"
      : IsA<SRawImage>(FindClass(kind)) || IsA<FigureWidget>(FindClass(kind)) ? "RawImage"
                                                                              : "";
  SheetNode* picture = beside.empty() || WithKind(node, kind) ? nullptr : WithKind(node, beside);
  if (picture) picture->components.push_back({std::string(kind), node.line});
}

// Returns the nodes that a widget may mean, the best first: nodes written in the sheet `file`, then those from its
// parts, then those already used for something else. Of each, the outermost comes first.
Nodes Candidates(SheetNode& top, const Widget& widget, std::string_view file) {
  Nodes byName, said;
  ForEachBelow(top, [&](SheetNode& node) {
    if (Names(node.Get("as"), widget.name)) said.push_back(&node);
    if (node.name == widget.name) byName.push_back(&node);
  }, true);
  if (!said.empty()) return said;
  const auto distance = [&](const SheetNode* node) {
    int depth = 0;
    for (const SheetNode* at = node->above; at; at = at->above) depth += !at->name.empty();
    return std::pair(node->taken || !node->Get("as").empty() ? 2 : node->line->file == file ? 0 : 1, depth);
  };
  std::ranges::stable_sort(byName, {}, distance);
  if (!PathOf(widget).empty()) {
    if (SheetNode* there = FindPath(top, PathOf(widget))) return {there};
    if (Names(top.Get("without"), widget.name)) return {};
  }
  if (!widget.many || byName.size() != 1) return byName;
  Nodes within;
  // direct children without this kind of component only arrange others
  auto collect = [&](auto& self, SheetNode& node) -> void {
    for (auto& below : node.below) {
      if (below->cell) continue;
      if (widget.kind == "Rect" || below->Find(widget.kind)) within.push_back(below.get());
      else if (below->name.empty()) self(self, *below);
    }
  };
  collect(collect, *byName[0]);
  return within.empty() ? byName : within;
}

std::string PathOf(const SheetNode& node, const SheetNode& top) {
  std::string path;
  for (const SheetNode* at = &node; at != &top; at = at->above)
    if (!at->name.empty()) path = path.empty() ? at->name : at->name + "/" + path;
  return path;
}

bool IsAround(const SheetNode& node, const SheetNode& inner) {
  const SheetNode* at = inner.above;
  while (at && at != &node) at = at->above;
  return at;
}

class Binder {
 public:
  Binder(SheetNode& top, const ClassInfo& info, SheetWriter& writer) : top_(top), info_(info), writer_(writer) {}

  // Binds fields before the widgets of the class, because fields only look below their own node. Added components come
  // first, from the innermost outwards. The class itself is the first component of the top node.
  void Bind() {
    std::vector<SheetNode*> nodes{&top_};
    ForEachBelow(top_, [&](SheetNode& node) { nodes.push_back(&node); });
    for (SheetNode* node : nodes | std::views::reverse)
      for (size_t i = node == &top_; i < node->components.size(); ++i)
        if (node->components[i].line->file == top_.line->file) FindReferences(*node, i);
    const bool hasWidgets = info_.Declared().FindField("panelData");
    if (hasWidgets) {
      for (const Widget& widget : info_.Declared().widgets) Find(widget);
      FindReferences(top_, 0);
    }
    for (Bound& bound : all_) GiveName(bound);
    Json text = Json::object();
    for (Bound& bound : all_) Write(bound, text);
    if (hasWidgets) top_.components[0].fields.push_back({"panelData", {text.dump(), top_.line}});
  }

 private:
  struct Bound {
    const Widget widget;
    SheetNode* node;
    std::string name;  // given to the node if it has none
    SheetNode* from = nullptr;  // where paths to it start
    std::optional<size_t> component;  // the component of `from` with this field; none: a widget of the class
    const SheetNode* named = nullptr;  // the node that the sheet gives this name, which may be around the widget
  };

  void Tell(const SheetNode& node, const std::string& sentence) { writer_.Complain(*node.line, sentence); }

  void Write(const Bound& bound, Json& widgets) {
    const std::string path = PathOf(*bound.node, *bound.from), name(bound.widget.name);
    if (FindPath(*bound.from, path) != bound.node)
      Tell(*bound.node, "two nodes are called \"" + path + "\"; one of them needs another name");
    Json place{{"path", path}, {"name", bound.widget.kind}};
    if (bound.component) {
      SheetComponent& component = bound.from->components[*bound.component];
      component.fields.push_back({name, {path, component.line}});
    } else if (bound.widget.many) {
      widgets[name].push_back(place);
    } else {
      int steps = 0;
      for (const SheetNode* at = bound.node; at != bound.named; at = at->above) ++steps;
      if (steps > 0) place["inside"] = std::to_string(steps);
      widgets[name] = place;
    }
  }

  void Find(const Widget& widget) {
    const std::string name(widget.name), kind(widget.kind);
    const Nodes nodes = Candidates(top_, widget, top_.line->file);
    if (nodes.empty() && !Names(top_.Get("without"), name) && !HasPlaceOfTab(widget)) TellMissing(widget, name, kind);
    for (size_t i = 0; i < (widget.many ? nodes.size() : std::min<size_t>(1, nodes.size())); ++i) {
      AddUnsaid(*nodes[i], kind);
      SheetNode* node = WithKind(*nodes[i], kind);
      if (!node) Tell(*nodes[i], "\"" + name + "\" must be a " + kind + ", but this has none");
      else all_.push_back({widget, node, widget.many ? name + std::to_string(i + 1) : name, &top_, {}, nodes[i]});
    }
  }

  // Returns true for a tab with a panel inside a node declared with TABS(Rect, …). Such tabs are found by their order,
  // not by name.
  bool HasPlaceOfTab(const Widget& widget) const {
    const Widget& first = info_.Declared().widgets.front();
    return widget.kind == "TriggerListener" && !CellIn(widget).empty() && first.kind == "Rect" &&
        std::ranges::count(all_, first.name, [](const Bound& bound) { return bound.widget.name; }) > 0;
  }

  // Binds fields that refer to a single node: if the sheet doesn't set such a field, it gets the node with its name.
  void FindReferences(SheetNode& from, size_t component) {
    const ClassInfo* info = FindClass(from.components[component].kind);
    if (!info) return;
    for (const Field& field : info->Declared().fields) {
      const FieldValue& wanted = *field.type->value;
      const ClassInfo* kind = wanted.refers ? FindClass(wanted.refers()) : nullptr;
      const bool isNode = wanted.refers && wanted.refers() == typeid(Node);
      if (wanted.isList || !(isNode || IsA<Component>(kind)) ||
          std::ranges::count(from.components[component].fields, field.name, &std::pair<std::string, Given>::first))
        continue;
      const Widget widget{.name = field.name, .kind = isNode ? "Rect" : kind->name};
      const Nodes nodes = Candidates(from, widget, top_.line->file);
      if (nodes.empty()) continue;
      AddUnsaid(*nodes[0], widget.kind);
      SheetNode* node = WithKind(*nodes[0], widget.kind);
      if (!node) continue;
      nodes[0]->taken = true;
      all_.push_back({widget, node, std::string(widget.name), &from, component});
    }
  }

  // Reports a missing widget, at the line of the node with the most similar name. Nodes of the sheet come before those
  // of its parts.
  void TellMissing(const Widget& widget, const std::string& name, const std::string& kind) {
    const std::string mayLack = Format(". If it isn't needed, add \"without={0}\"", {name});
    if (!PathOf(widget).empty())
      return Tell(top_,
          Format(
              "{0} needs the {1} {2} at \"{3}\", but there is no such node", {info_.name, kind, name, PathOf(widget)}) +
              mayLack);
    std::map<std::string, SheetNode*, std::less<>> called;
    ForEachBelow(top_, [&](SheetNode& node) {
      if (!node.name.empty()) called.emplace(node.name, &node);
    });
    std::set<std::string, std::less<>> own, ofParts;
    for (auto& [each, node] : called)
      if (std::ranges::count(info_.Declared().widgets, each, &Widget::name) == 0)
        (node->line->file == top_.line->file ? own : ofParts).insert(each);
    const std::string nearOwn = Nearest(name, own), nearest = nearOwn.empty() ? Nearest(name, ofParts) : nearOwn;
    Tell(nearOwn.empty() ? top_ : *called.at(nearOwn),
        Format("{0} needs the {1} {2}, but no node has this name", {info_.name, kind, name}) +
            (nearest.empty() ? mayLack : "; the nearest is \"" + nearest + "\""));
  }

  // Makes sure that a path leads to the node. If a part is used several times, its names are ambiguous. Then a node
  // around this one or around the other gets a name, but none that is around both.
  void GiveName(const Bound& bound) {
    SheetNode& node = *bound.node;
    if (node.name.empty()) node.name = bound.name;
    const auto met = [&] { return FindPath(*bound.from, PathOf(node, *bound.from)); };
    for (SheetNode* at = node.above; met() != &node && !IsAround(*at, *met()); at = at->above)
      if (at->name.empty()) at->name = node.name == bound.name ? bound.name + "Place" : bound.name;
    SheetNode* other = met();
    if (other != &node && other->above->name.empty() && !IsAround(*other->above, node))
      other->above->name = bound.name + "Other";
  }

  SheetNode& top_;
  const ClassInfo& info_;
  SheetWriter& writer_;
  std::vector<Bound> all_;
};
}  // namespace

void BindWidgets(SheetNode& top, const ClassInfo& info, SheetWriter& writer) { Binder(top, info, writer).Bind(); }

template <class... Args>
static bool Takes(const Handler& handler) {
  return std::any_cast<void (Object::*)(Args...)>(&handler.method);
}

static std::optional<SheetEvent> EventOf(const Handler& handler) {
  if (Takes<int, Ref<Node>>(handler) || Takes<>(handler)) return SheetEvent::Click;
  if (Takes<float>(handler)) return SheetEvent::Number;
  if (Takes<bool>(handler)) return SheetEvent::Switch;
  if (Takes<std::string>(handler) || Takes<const std::string&>(handler)) return SheetEvent::Text;
  return Takes<int>(handler) ? std::optional(SheetEvent::Argument) : std::nullopt;
}

std::string MistakeOfCall(const Handler& handler, std::string_view call, bool isTap) {
  const std::string name(handler.name);
  const bool isWhole = Takes<int>(handler), isSwitch = Takes<bool>(handler);
  const std::string_view reads = isWhole ? "a whole number"
      : Takes<float>(handler)            ? "a number"
      : isSwitch                         ? "true or false"
      : Takes<std::string>(handler)      ? "a text"
                                         : "";
  const size_t open = call.find('(');
  if (open == call.npos)
    return !isTap || EventOf(handler) == SheetEvent::Click ? ""
        : reads.empty()
        ? Format("a tap can only call {0}() or {0}(int, Ref<Node> button), but its arguments are others", {name})
        : Format("{0} needs {1} in brackets", {name, reads});
  const std::string_view value = Trim(call.substr(open + 1, call.rfind(')') - open - 1));
  if (reads.empty()) return Format("{0} takes no value. Remove \"{1}\"", {name, value});
  const bool fits = isWhole ? bool(ToNumber<int>(value))
      : isSwitch            ? value == "true" || value == "false" || value == "1" || value == "0"
                            : Takes<std::string>(handler) || ToNumber<float>(value);
  return fits ? "" : Format("{0} needs {1}, not \"{2}\"", {name, reads, value});
}

std::vector<SheetHandler> HandlersForSheet(const ClassInfo& info) {
  const auto& ofEveryPanel = FindClass("UIBase")->Declared().handlers;
  std::vector<SheetHandler> handlers;
  for (const Handler& handler : info.Declared().handlers)
    if (std::optional<SheetEvent> event = EventOf(handler);
        event && std::ranges::count(ofEveryPanel, handler.name, &Handler::name) == 0)
      handlers.push_back({std::string(handler.name), *event});
  return handlers;
}

void CheckHandlers(const SheetNode& top, const ClassInfo& info, SheetWriter& writer) {
  for (auto& [handler, event] : HandlersForSheet(info))
    if (!writer.called.contains(handler) && !Names(top.Get("without"), handler))
      writer.Complain(
          *top.line, std::string(info.name) + " has the handler " + handler + ", but nothing here calls it");
}

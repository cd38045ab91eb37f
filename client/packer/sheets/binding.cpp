#include "packer/sheets/binding.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "base/text.h"
#include "figures/figure_widget.h"
#include "packer/sheets/samples.h"
#include "ui/pictures/simage.h"

using Json = nlohmann::ordered_json;

// A widget is declared with the class of its cells, the place of its node in quotes, or both.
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

// Everything below a node that is not in the pattern of a cell.
template <class Visit>
void ForEachBelow(SheetNode& node, const Visit& visit) {
  for (auto& below : node.below) {
    if (below->cell) continue;
    visit(*below);
    ForEachBelow(*below, visit);
  }
}

SheetNode* WithKind(SheetNode& node, std::string_view kind) {
  if (kind == "Rect") return &node;  // every node has one in the end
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

// Sheets need not mention what makes a button of a node, and what shows pictures by name, or figures, beside a picture.
void AddUnsaid(SheetNode& node, std::string_view kind) {
  if (kind == "TriggerListener" && !WithKind(node, kind))
    for (const char* part : {"TouchArea", "TriggerListener"})  // its picture may let pointers through
      if (!node.Find(part)) node.components.push_back({part, node.line});
  const std::string_view beside = IsA<SImage>(FindClass(kind))                ? "Image"
      : IsA<SRawImage>(FindClass(kind)) || IsA<FigureWidget>(FindClass(kind)) ? "RawImage"
                                                                              : "";
  SheetNode* picture = beside.empty() || WithKind(node, kind) ? nullptr : WithKind(node, beside);
  if (picture) picture->components.push_back({std::string(kind), node.line});
}

Nodes Candidates(SheetNode& top, const Widget& widget) {
  Nodes byName, said;
  ForEachBelow(top, [&](SheetNode& node) {
    if (Names(node.Get("as"), widget.name)) said.push_back(&node);
    if (node.name == widget.name) byName.push_back(&node);
  });
  if (!said.empty()) return said;
  if (!PathOf(widget).empty()) {
    if (SheetNode* there = FindPath(top, PathOf(widget))) return {there};
    if (Names(top.Get("without"), widget.name)) return {};
  }
  if (!widget.many || byName.size() != 1) return byName;
  Nodes within;
  // of the nodes right below, those without the kind only arrange others
  auto collect = [&](auto& self, SheetNode& node) -> void {
    for (auto& below : node.below) {
      if (below->cell) continue;
      if (below->Find(widget.kind)) within.push_back(below.get());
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

class Binder {
 public:
  Binder(SheetNode& top, const ClassInfo& info, SheetWriter& writer) : top_(top), info_(info), writer_(writer) {}

  void Bind(SheetComponent& panel) {
    for (const Widget& widget : info_.Declared().widgets) Find(widget);
    FindReferences(panel);
    for (Bound& bound : all_) GiveName(bound);
    Json text = Json::object();
    for (Bound& bound : all_) {
      const std::string path = PathOf(*bound.node, top_);
      if (FindPath(top_, path) != bound.node)
        Tell(*bound.node, "two nodes are called \"" + path + "\"; one of them needs another name");
      const Json place{{"path", path}, {"name", bound.widget.kind}};
      if (bound.isField) panel.fields.push_back({std::string(bound.widget.name), {path, top_.line}});
      else if (bound.widget.many) text[std::string(bound.widget.name)].push_back(place);
      else text[std::string(bound.widget.name)] = place;
    }
    panel.fields.push_back({"panelData", {text.dump(), top_.line}});
  }

 private:
  struct Bound {
    const Widget widget;
    SheetNode* node;
    std::string name;  // for a node without one
    bool isField = false;
  };

  void Tell(const SheetNode& node, const std::string& sentence) { writer_.Complain(*node.line, sentence); }

  void Find(const Widget& widget) {
    const std::string name(widget.name), kind(widget.kind);
    const Nodes nodes = Candidates(top_, widget);
    if (nodes.empty() && !Names(top_.Get("without"), name)) TellMissing(widget, name, kind);
    for (size_t i = 0; i < (widget.many ? nodes.size() : std::min<size_t>(1, nodes.size())); ++i) {
      AddUnsaid(*nodes[i], kind);
      SheetNode* node = WithKind(*nodes[i], kind);
      if (!node) Tell(*nodes[i], "\"" + name + "\" is to be a " + kind + ", and there is none");
      else all_.push_back({widget, node, widget.many ? name + std::to_string(i + 1) : name});
    }
  }

  // A field that refers to one node, and of which the sheet says nothing, takes that of its name, where there is one.
  void FindReferences(const SheetComponent& panel) {
    for (const Field& field : info_.Declared().fields) {
      const FieldValue& wanted = *field.type->value;
      const ClassInfo* kind = wanted.refers ? FindClass(wanted.refers()) : nullptr;
      const bool isNode = wanted.refers && wanted.refers() == typeid(Node);
      if (wanted.isList || !(isNode || IsA<Component>(kind)) ||
          std::ranges::count(panel.fields, field.name, &std::pair<std::string, Given>::first))
        continue;
      const Widget widget{.name = field.name, .kind = isNode ? "Rect" : kind->name};
      const Nodes nodes = Candidates(top_, widget);
      if (nodes.empty()) continue;
      AddUnsaid(*nodes[0], widget.kind);
      if (SheetNode* node = WithKind(*nodes[0], widget.kind))
        all_.push_back({widget, node, std::string(widget.name), true});
    }
  }

  // At the line of the node that is called nearly so: one of the sheet itself, before those that its parts have made.
  void TellMissing(const Widget& widget, const std::string& name, const std::string& kind) {
    const std::string mayLack = Format("; \"without={0}\" leaves it out", {name});
    if (!PathOf(widget).empty())
      return Tell(top_,
          Format("{0} looks for the {1} {2} at \"{3}\", and there is no such node",
              {info_.name, kind, name, PathOf(widget)}) +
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
        Format("{0} has the {1} {2}, and nothing here is called so", {info_.name, kind, name}) +
            (nearest.empty() ? mayLack : "; the nearest is \"" + nearest + "\""));
  }

  // A path has to lead to it. What is named by a part may be there several times: then what is around it gets a name.
  void GiveName(const Bound& bound) {
    if (bound.node->name.empty()) bound.node->name = bound.name;
    for (SheetNode* at = bound.node->above;
        at && at != &top_ && FindPath(top_, PathOf(*bound.node, top_)) != bound.node; at = at->above)
      if (at->name.empty()) at->name = bound.node->name == bound.name ? bound.name + "Place" : bound.name;
    SheetNode* other = FindPath(top_, PathOf(*bound.node, top_));
    if (other != bound.node && other->above && other->above->name.empty()) other->above->name = bound.name + "Other";
  }

  SheetNode& top_;
  const ClassInfo& info_;
  SheetWriter& writer_;
  std::vector<Bound> all_;
};
}  // namespace

void BindWidgets(SheetNode& top, const ClassInfo& info, SheetWriter& writer) {
  if (!info.Declared().FindField("panelData")) return;  // it is no panel
  Binder(top, info, writer).Bind(*top.Find(info.name));
}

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
        : reads.empty() ? Format("a tap calls {0}() or {0}(int, Ref<Node> button), and it takes something else", {name})
                        : Format("{0} reads {1}, which stands behind it in brackets", {name, reads});
  const std::string_view value = Trim(call.substr(open + 1, call.rfind(')') - open - 1));
  if (reads.empty()) return Format("{0} takes no value: \"{1}\" would be for nothing", {name, value});
  const bool fits = isWhole ? bool(ToNumber<int>(value))
      : isSwitch            ? value == "true" || value == "false" || value == "1" || value == "0"
                            : Takes<std::string>(handler) || ToNumber<float>(value);
  return fits ? "" : Format("{0} reads {1}, and \"{2}\" is none", {name, reads, value});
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
          *top.line, std::string(info.name) + " has the handler " + handler + ", and nothing here calls it");
}

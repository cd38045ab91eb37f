#include "packer/sheets/binding.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "base/text.h"
#include "packer/sheets/samples.h"
#include "ui/pictures/simage.h"

using Json = nlohmann::ordered_json;

namespace {
using Nodes = std::vector<SheetNode*>;

bool Names(std::string_view list, std::string_view name) {
  auto names = Split(list, ',');
  return std::ranges::find(names, name) != names.end();
}

// Everything below a node that is not in the pattern of a cell.
template <class Visit> void ForEachBelow(SheetNode& node, const Visit& visit) {
  for (auto& below : node.below) {
    if (below->cell) continue;
    visit(*below);
    ForEachBelow(*below, visit);
  }
}

SheetNode* WithKind(SheetNode& node, std::string_view kind) {
  if (kind == "Rect") return &node;  // every node has one in the end
  SheetNode* found = nullptr;
  ForEachBelow(node, [&](SheetNode& below) { if (!found && !below.Get("main").empty() && below.Find(kind)) found = &below; });
  if (found || node.Find(kind)) return found ? found : &node;
  ForEachBelow(node, [&](SheetNode& below) { if (!found && below.Find(kind)) found = &below; });
  return found;
}

// What shows pictures by name stands beside a picture: sheets need not mention it.
void AddPictureByName(SheetNode& node, std::string_view kind) {
  const std::string_view beside = IsA<SImage>(FindClass(kind)) ? "Image" : IsA<SRawImage>(FindClass(kind)) ? "RawImage" : "";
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
  if (!widget.many || byName.size() != 1) return byName;
  Nodes within;
  auto collect = [&](auto& self, SheetNode& node) -> void {  // of the nodes right below, those without the kind only arrange others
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

struct Binder {
  SheetNode& top;
  const ClassInfo& info;
  SheetWriter& writer;

  void Tell(const SheetNode& node, const std::string& sentence) { writer.Complain(*node.line, sentence); }

  Json Bind(SheetNode& candidate, const Widget& widget, size_t number) {
    AddPictureByName(candidate, widget.kind);
    SheetNode* node = WithKind(candidate, widget.kind);
    if (!node) return Tell(candidate, "\"" + candidate.name + "\" is to be a " + std::string(widget.kind) + ", and has none"), Json();
    if (node->name.empty()) node->name = std::string(widget.name) + (number ? std::to_string(number) : "");
    const std::string path = PathOf(*node, top);
    if (FindPath(top, path) != node) Tell(*node, "two nodes are called \"" + path + "\"; one of them needs another name");
    return {{"path", path}, {"name", widget.kind}};
  }

  std::string Text() {
    Json all = Json::object();
    for (const Widget& widget : info.Declared().widgets) {
      const std::string name(widget.name);
      const Nodes nodes = Candidates(top, widget);
      if (nodes.empty()) {
        if (!Names(top.Get("without"), widget.name))
          Tell(top, std::string(info.name) + " has the " + std::string(widget.kind) + " " + name + ", and nothing here is called so");
      } else if (widget.many) {
        size_t number = 0;
        for (SheetNode* node : nodes) all[name].push_back(Bind(*node, widget, ++number));
      } else {
        all[name] = Bind(*nodes[0], widget, 0);
      }
    }
    return all.dump();
  }
};
}  // namespace

void BindWidgets(SheetNode& top, const ClassInfo& info, SheetWriter& writer) {
  SheetComponent* component = top.Find(info.name);
  component->fields.push_back({"panelData", {Binder{top, info, writer}.Text(), top.line}});
}

template <class... Args> static bool Takes(const Handler& handler) { return std::any_cast<void (Object::*)(Args...)>(&handler.method); }

std::vector<std::string> HandlersForSheet(const ClassInfo& info) {
  const auto& ofEveryPanel = FindClass("UIBase")->Declared().handlers;
  std::vector<std::string> names;
  for (const Handler& handler : info.Declared().handlers)
    if ((Takes<int, Ref<Node>>(handler) || Takes<>(handler) || Takes<int>(handler) || Takes<float>(handler) || Takes<bool>(handler) ||
         Takes<std::string>(handler)) && std::ranges::count(ofEveryPanel, handler.name, &Handler::name) == 0)
      names.emplace_back(handler.name);
  return names;
}

void CheckHandlers(const SheetNode& top, const ClassInfo& info, SheetWriter& writer) {
  for (const std::string& handler : HandlersForSheet(info))
    if (!writer.called.contains(handler) && !Names(top.Get("without"), handler))
      writer.Complain(*top.line, std::string(info.name) + " has the handler " + handler + ", and nothing here calls it");
}

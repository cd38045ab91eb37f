#include "ui/manifest.h"

#include <map>
#include <nlohmann/json.hpp>

#include "base/text.h"
#include "ui/widgets/named_node.h"

using Json = nlohmann::json;

REGISTER(NamedNode);

namespace {
struct WidgetPlace {
  std::string path, kind;
  int inside = 0;  // how many steps up the hierarchy the node is that the sheet calls by this name
};
struct Entry {
  std::vector<WidgetPlace> places;
  bool many = false;
};
using Entries = std::map<std::string, Entry, std::less<>>;

// By manifest text, because several panels may use the same class of cells.
std::unordered_map<std::string, Entries> known;
const Entries* current = nullptr;  // the manifest that is being filled
const Node* root = nullptr;

std::string Word(const Json& place, const char* name) {
  auto word = place.is_object() ? place.find(name) : place.end();
  return word != place.end() && word->is_string() ? word->get<std::string>() : "";
}
WidgetPlace PlaceIn(const Json& place) {
  return {Word(place, "path"), Word(place, "name"), ParseInt(Word(place, "inside"))};
}

Entries Parse(std::string_view source, const Node& node) {
  if (source.empty()) return {};  // the class itself names the nodes
  Json json = Json::parse(source, nullptr, false);
  if (!json.is_object()) throw std::runtime_error("the widgets of " + node.name + " are not listed as a JSON object");
  Entries entries;
  for (auto& [name, places] : json.items()) {
    Entry& entry = entries[name];
    entry.many = places.is_array();
    if (!entry.many) entry.places = {PlaceIn(places)};
    else
      for (const Json& place : places) entry.places.push_back(PlaceIn(place));
  }
  return entries;
}

Ref<Component> Below(const Ref<Node>& node, std::string_view kind) {
  Ref<Component> found = node->GetByName(kind);
  for (int i = 0; !found && i < node->ChildCount(); ++i) found = Below(node->Child(i), kind);
  return found;
}

void KeepNamed(const Ref<Node>& node, int steps) {
  Ref<Node> named = node;
  while (steps-- > 0 && named) named = named->Parent();
  if (named) node->GetOrAdd<NamedNode>()->named = named;
}

// Returns the component of the declared type `declared`, if the node or one below it has one. Otherwise returns the
// component that the text names.
Ref<Component> Find(const WidgetPlace& place, std::string_view declared) {
  if (place.path.empty() || place.kind.empty()) return nullptr;
  const Ref<Node> node = root->Find(place.path);
  if (!node) return nullptr;
  if (place.inside > 0) KeepNamed(node, place.inside);
  const Ref<Component> own = place.kind == declared ? nullptr : Below(node, declared);
  return own ? own : node->GetByName(place.kind);
}

// The underscore is dropped because some names are taken in C++: WIDGET(Slider, Slider_) is "Slider" in sheets.
const Entry* EntryOf(Widget widget) {
  if (widget.name.ends_with('_')) widget.name.remove_suffix(1);
  if (Members::listing) Members::listing->widgets.push_back(widget);
  if (!current) return nullptr;
  auto entry = current->find(widget.name);
  return entry != current->end() && entry->second.many == widget.many ? &entry->second : nullptr;
}
}  // namespace

ManifestScope::ManifestScope(const std::string& source, const Node& node) {
  auto entries = known.find(source);
  if (entries == known.end()) entries = known.emplace(source, Parse(source, node)).first;
  current = &entries->second;
  root = &node;
}
ManifestScope::~ManifestScope() { current = nullptr; }
void ManifestScope::Forget() { known.clear(); }

Ref<Component> BoundWidget(const Widget& widget) {
  const Entry* entry = EntryOf(widget);
  if (const Ref<Component> listed = entry ? Find(entry->places.front(), widget.kind) : nullptr) return listed;
  // if the text doesn't list it or its path is wrong, use the path in its declaration
  const size_t from = widget.cell.find('"'), to = widget.cell.rfind('"');
  if (!current || from == to) return nullptr;
  return Find({std::string(widget.cell.substr(from + 1, to - from - 1)), std::string(widget.kind)}, widget.kind);
}

std::vector<Ref<Component>> BoundWidgets(const Widget& widget) {
  std::vector<Ref<Component>> widgets;
  if (const Entry* entry = EntryOf(widget))
    for (const WidgetPlace& place : entry->places) widgets.push_back(Find(place, widget.kind));
  return widgets;
}

/*
 * Works out positions and sizes from the place values of a sheet, and writes them as fields of
 * components such as Rect and LayoutElement. PlaceNodes goes from the top node down; the way a
 * node arranges its children decides whether a child is placed freely, in a line, as a cell or by
 * a grid. Fields are written through Set, which keeps a field that is already there, so the
 * sheet's own fields win and, within this code, the first value written wins. Anchors and
 * positions count upwards, while "y" and "area" in a sheet mostly count from the top.
 */
#include "packer/sheets/placing.h"

#include <algorithm>
#include <array>

#include "base/text.h"
#include "packer/sheets/samples.h"
#include "platform/widgets/layout_groups.h"

// PanelSheet puts values with these names into `place`, and others into the fields of the class. A
// field of a panel that has one of these names can't be set on its top line.
bool IsPlaceValue(std::string_view name) {
  constexpr std::string_view names[] = {"width", "height", "size", "grow", "at", "x", "y", "margin", "most", "hidden",
      "tag", "layer", "turn", "scale", "as", "into", "slot", "if", "of", "without", "pad", "gap", "least", "main",
      "area", "opens"};
  return std::ranges::find(names, name) != std::end(names);
}

namespace {
// Returns nothing if the value is missing or empty, so callers check the count. "10, 20" gives 10
// and 20.
std::vector<float> Numbers(const SheetNode& node, std::string_view name) {
  std::vector<float> numbers;
  auto given = node.place.find(name);
  if (given == node.place.end() || given->second.text.empty()) return numbers;
  for (std::string_view part : Split(given->second.text, ',')) {
    std::optional<float> number = ToNumber<float>(Trim(part));
    if (!number) given->second.line->Fail(std::string(name) + ": \"" + std::string(part) + "\" is not a number");
    numbers.push_back(*number);
  }
  return numbers;
}
std::optional<float> Number(const SheetNode& node, std::string_view name) {
  auto numbers = Numbers(node, name);
  return numbers.empty() ? std::nullopt : std::optional(numbers[0]);
}
std::vector<float> Sides(const SheetNode& node, std::string_view name) {  // top, right, bottom, left
  std::vector<float> sides = Numbers(node, name);
  // "10" means 10 on all sides. "10,20" means 10 at the top and bottom, and 20 at the right and
  // left.
  if (sides.size() == 1) sides.assign(4, sides[0]);
  if (sides.size() == 2) sides = {sides[0], sides[1], sides[0], sides[1]};
  if (!sides.empty() && sides.size() != 4)
    node.place.find(name)->second.line->Fail(std::string(name) + " is one number, two or four");
  return sides;
}
std::array<std::optional<float>, 2> SizeOf(const SheetNode& node) {
  // narrow screens may change only one of them
  std::array<std::optional<float>, 2> size{Number(node, "width"), Number(node, "height")};
  // "size=100,50" with "width=80" gives 80 by 50, because the single values win.
  if (auto both = Numbers(node, "size"); both.size() == 2)
    size = {size[0].value_or(both[0]), size[1].value_or(both[1])};
  return size;
}

std::string Pair(float x, float y) { return NumberText(x) + " " + NumberText(y); }
std::string Pair(const std::array<float, 2>& values) { return Pair(values[0], values[1]); }

// Use the reference before the next Ensure on the same node, since adding a component may move the
// others.
SheetComponent& Ensure(SheetNode& node, std::string kind) {
  if (SheetComponent* known = node.Find(kind)) return *known;
  return node.components.emplace_back(std::move(kind), node.line);
}
// Sets a field unless the sheet has set it.
void Set(SheetComponent& component, const char* field, std::string text) {
  if (std::ranges::none_of(component.fields, [&](auto& known) { return known.first == field; }))
    component.fields.push_back({field, {std::move(text), component.line}});
}

void SetLeast(SheetNode& node) {
  if (auto least = Numbers(node, "least"); least.size() == 2)
    Set(Ensure(node, "LayoutElement"), "least", Pair(least[0], least[1]));
}

// Places the node in a part of its parent, given in percent.
void PlaceInArea(SheetNode& node, const std::vector<float>& area) {
  SheetComponent& rect = Ensure(node, "Rect");
  // `area` is left, top, width and height. "10,20,50,30" gives the anchors 0.1 0.5 and 0.6 0.8.
  // Position and sizeDelta are zero, so the node fills exactly the room between them.
  const float left = area[0] / 100, top = 1 - area[1] / 100;
  Set(rect, "anchorMin", Pair(left, top - area[3] / 100));
  Set(rect, "anchorMax", Pair(left + area[2] / 100, top));
  Set(rect, "anchoredPosition", "0 0");
  Set(rect, "sizeDelta", "0 0");
}

// Places a node relative to the edges of its parent.
void PlaceFree(SheetNode& node) {
  if (auto given = node.place.find("grow"); given != node.place.end())
    given->second.line->Fail(
        "grow works only in a row or column. Without others beside it, this fills its room anyway");
  // With an area, the side, size, margin and offset have no effect.
  if (auto area = Numbers(node, "area"); area.size() == 4) return PlaceInArea(node, area);
  const std::string& at = node.Get("at");
  // "topleft" sets both top and left. "left" alone leaves the vertical side open, and "fill" and
  // "center" set no side.
  const bool left = at.ends_with("left"), right = at.ends_with("right"), top = at.starts_with("top"),
             bottom = at.starts_with("bottom");
  constexpr std::string_view known[] = {
      "", "fill", "center", "left", "right", "top", "bottom", "topleft", "topright", "bottomleft", "bottomright"};
  // The empty text is known, so a failing `at` was given in the sheet and has a line.
  if (std::ranges::find(known, at) == std::end(known)) node.place["at"].line->Fail("there is no side \"" + at + "\"");

  std::vector<float> margin = Sides(node, "margin");
  // Without a margin this makes four zeros.
  margin.resize(4);

  const std::array<std::optional<float>, 2> size = SizeOf(node), offset{Number(node, "x"), Number(node, "y")};
  // Index 0 is across and 1 is up. -1 stands for left or bottom, 1 for right or top, and 0 for no
  // side.
  const std::array<int, 2> side{left ? -1 : right ? 1 : 0, bottom ? -1 : top ? 1 : 0};
  // Sides returns top, right, bottom, left, so `before` is left and bottom, and `after` is right
  // and top.
  const std::array<float, 2> before{margin[3], margin[2]}, after{margin[1], margin[0]};
  std::array<float, 2> low{}, high{}, pivot{}, position{}, delta{};
  std::array<bool, 2> fits{};
  for (int axis : {0, 1}) {
    float moved = offset[axis].value_or(0);
    // Without a side or a size the node stretches over its parent, less the margins. Margins of 10
    // at the left and 30 at the right give a delta of -40 and a position of -10. "center" is left
    // out, because such a node is as large as its content.
    if (side[axis] == 0 && !size[axis] && at != "center") {
      high[axis] = 1;
      pivot[axis] = 0.5f;
      delta[axis] = -before[axis] - after[axis];
      position[axis] = (before[axis] - after[axis]) / 2 + (axis == 0 ? moved : -moved);
      continue;
    }
    low[axis] = high[axis] = pivot[axis] = side[axis] == 0 ? 0.5f : side[axis] < 0 ? 0 : 1;
    // Offsets lead away from the side, into the parent. With "at=topright x=5 margin=10" the
    // horizontal position is -5 - 10 = -15. Without a side, x leads right and y down.
    float inwards = side[axis] == 0 ? (axis == 0 ? 1 : -1) : -side[axis];
    position[axis] = moved * inwards + (side[axis] < 0 ? before[axis] : side[axis] > 0 ? -after[axis] : 0);
    delta[axis] = size[axis].value_or(0);
    // Without a size the delta is 0, and the SizeFitter below takes the size from the content.
    fits[axis] = !size[axis];
  }
  SheetComponent& rect = Ensure(node, "Rect");
  Set(rect, "anchorMin", Pair(low));
  Set(rect, "anchorMax", Pair(high));
  Set(rect, "pivot", Pair(pivot));
  Set(rect, "anchoredPosition", Pair(position));
  Set(rect, "sizeDelta", Pair(delta));
  SetLeast(node);
  if (fits[0] || fits[1]) {
    SheetComponent& fitter = Ensure(node, "SizeFitter");
    if (fits[0]) Set(fitter, "width", "Preferred");
    if (fits[1]) Set(fitter, "height", "Preferred");
  }
  if (std::optional<float> most = Number(node, "most")) {
    SheetComponent& limit = Ensure(node, "WidthLimit");
    Set(limit, "most", NumberText(*most));
    // For a stretched node this is the sum of its left and right margins, 40 for 10 and 30.
    Set(limit, "room", NumberText(-delta[0]));
  }
}

struct Arrangement {  // how a node arranges its children
  enum Kind { None, Across, Down, Cells, Other } kind = None;
  SheetComponent* layout = nullptr;
};
// The first layout among the components counts. LayoutGroup is tested last, to catch those that
// are neither row, column nor grid. The pointer leads into the node's components, so don't keep it
// while adding others to the same node.
Arrangement ArrangementOf(SheetNode& node) {
  for (SheetComponent& component : node.components) {
    const ClassInfo* info = FindClass(component.kind);
    if (IsA<HorizontalLayout>(info)) return {Arrangement::Across, &component};
    if (IsA<VerticalLayout>(info)) return {Arrangement::Down, &component};
    if (IsA<GridLayout>(info)) return {Arrangement::Cells, &component};
    if (IsA<LayoutGroup>(info)) return {Arrangement::Other, &component};
  }
  return {};
}

void PlaceInLine(SheetNode& node, int along, bool allFillAcross) {
  for (const char* value : {"x", "y", "margin", "most"})
    if (auto given = node.place.find(value); given != node.place.end())
      given->second.line->Fail(std::string(value) + " doesn't work in a row or column, which places its nodes itself");
  const std::array<std::optional<float>, 2> size = SizeOf(node);
  SheetComponent& rect = Ensure(node, "Rect");
  Set(rect, "sizeDelta", Pair(size[0].value_or(0), size[1].value_or(0)));
  // -1 means that nothing is set. `along` is 0 in a row and 1 in a column, so 1 - along is the
  // direction across.
  std::array<float, 2> flexible{-1, -1};
  // Comes before the size is written below, so that "least" wins over the least size that a fixed
  // width or height would set.
  SetLeast(node);
  // Ignores what layouts inside it would like to have.
  if (std::optional<float> share = Number(node, "grow")) flexible[along] = *share;
  else if (ArrangementOf(node).kind != Arrangement::None) flexible[along] = 0;
  // If one node of a row has a height, the row doesn't stretch its nodes. That node gets 0 here,
  // and those without a height get 1 to fill the row themselves.
  if (size[1 - along]) flexible[1 - along] = 0;
  else if (!allFillAcross) flexible[1 - along] = 1;
  const std::string wanted = Pair(size[0].value_or(-1), size[1].value_or(-1));
  // Nothing differs from what the layout does anyway, so no LayoutElement is needed.
  if (wanted == "-1 -1" && flexible[0] < 0 && flexible[1] < 0) return;
  SheetComponent& element = Ensure(node, "LayoutElement");
  if (wanted != "-1 -1") {
    // The same value as least and preferred keeps the layout from making the node smaller.
    // "width=100" alone gives "100 -1", which leaves the height open.
    Set(element, "least", wanted);
    Set(element, "preferred", wanted);
  }
  if (flexible[0] >= 0 || flexible[1] >= 0) Set(element, "flexible", Pair(flexible));
}
// Places the pattern of a list's cells. The list sets its width. Without a height it is as high as its content.
void PlaceCell(SheetNode& node) {
  std::array<std::optional<float>, 2> size = SizeOf(node);
  // Without a layout, the highest node directly below gives the height: 40 and 60 make 60. If none
  // of them has a height, 132 is used. With a layout, the height stays open and comes from the
  // content.
  if (!size[1] && ArrangementOf(node).kind == Arrangement::None) {
    for (auto& below : node.below) size[1] = std::max(size[1].value_or(0), SizeOf(*below)[1].value_or(0));
    if (size[1].value_or(0) <= 0) size[1] = 132;
  }
  SheetComponent& rect = Ensure(node, "Rect");
  Set(rect, "anchorMin", "0 1");
  Set(rect, "anchorMax", "0 1");
  Set(rect, "sizeDelta", Pair(size[0].value_or(0), size[1].value_or(0)));
  if (size[0] || size[1])
    Set(Ensure(node, "LayoutElement"), "preferred", Pair(size[0].value_or(-1), size[1].value_or(-1)));
}
}  // namespace

void PlaceNodes(SheetNode& node) {
  // The other nodes are placed by the call for their parent. This must come before ArrangementOf,
  // because it may add components and the arrangement points to one of them.
  if (!node.above) PlaceFree(node);
  const Arrangement arrangement = ArrangementOf(node);
  const int along = arrangement.kind == Arrangement::Down ? 1 : 0;
  // A node with "at" is free even inside a row, column or grid.
  auto isFree = [&](const SheetNode& below) {
    return arrangement.kind == Arrangement::None || !below.Get("at").empty();
  };

  if (SheetComponent* layout = arrangement.layout) {
    const std::string& gap = node.Get("gap");
    // The padding is written as left, bottom, right, top: "pad=10,20,30,40" becomes "40 30 20 10".
    if (auto pad = Sides(node, "pad"); !pad.empty())
      Set(*layout, "padding", Pair(pad[3], pad[2]) + " " + Pair(pad[1], pad[0]));
    // A grid needs a gap for both directions, so "8" becomes "8,8".
    if (!gap.empty())
      Set(*layout, "spacing",
          arrangement.kind == Arrangement::Cells && gap.find(',') == gap.npos ? gap + "," + gap : gap);
  } else {
    for (const char* value : {"gap", "pad"})
      if (auto given = node.place.find(value); given != node.place.end())
        given->second.line->Fail(
            std::string(value) + " works only in a node that arranges others, such as a row or column");
  }
  const bool isLine = arrangement.kind == Arrangement::Across || arrangement.kind == Arrangement::Down;
  // True if no node in the line has a size across it; free nodes don't count. Then the layout can
  // stretch them all, otherwise PlaceInLine decides for each node.
  const bool allFillAcross = isLine &&
      std::ranges::all_of(node.below, [&](auto& below) { return isFree(*below) || !SizeOf(*below)[1 - along]; });
  if (isLine) {
    Set(*arrangement.layout, "controlWidth", "true");
    Set(*arrangement.layout, "controlHeight", "true");
    if (allFillAcross) Set(*arrangement.layout, along == 0 ? "expandHeight" : "expandWidth", "true");
  }
  for (auto& below : node.below) {
    // Tested before isFree, because a cell in a node without a layout would otherwise be placed as
    // a free node and stretched.
    if (below->cell && below->Get("at").empty()) {
      PlaceCell(*below);
    } else if (isFree(*below)) {
      PlaceFree(*below);
      // Takes the node out of the row, column or grid, which would otherwise move it from the
      // place just set.
      if (arrangement.kind != Arrangement::None) Set(Ensure(*below, "LayoutElement"), "ignored", "true");
    } else if (arrangement.kind != Arrangement::Cells) {
      // Layouts of other kinds count as filling across, so that their nodes get no stretch of
      // their own.
      PlaceInLine(*below, along, !isLine || allFillAcross);
    } else {
      // A grid sets the size of its nodes itself, so their own size isn't used.
      Ensure(*below, "Rect");
    }
    PlaceNodes(*below);
  }
}

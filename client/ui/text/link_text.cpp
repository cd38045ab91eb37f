/*
 * Turns marked-up text into displayed text and a list of links, then draws and hit-tests those
 * links. Shown calls the subclass's Read and keeps its result; Links goes through Shown, so taps
 * see links that match the current text. Boxes gives the areas that both underlines and taps use.
 */
#include "ui/text/link_text.h"

#include <cmath>

#include "platform/draw/mesh.h"
#include "platform/widgets/canvas.h"
#include "ui/text/parse_rich_string.h"

std::string_view LinkText::Shown() {
  // A new font size also causes a new reading, even if the text is the same.
  if (source_ != text.Get() || readSize_ != fontSize) {
    source_ = text;
    readSize_ = fontSize;
    hrefList_.clear();
    shown_ = Read(source_);
  }
  return shown_;
}

std::string LinkText::Caption() const { return WithoutMarkup(const_cast<LinkText*>(this)->Shown()); }

std::vector<Box2> LinkText::Boxes(const RHref& link) {
  float unit = PixelsPerUnit();
  std::vector<Box2> boxes = Arranged().Boxes(link.first, link.end);
  for (Box2& box : boxes) box = {box.x / unit, box.y / unit, box.width / unit, box.height / unit};
  return boxes;
}

void LinkText::Build(GraphicMesh& mesh) {
  Text::Build(mesh);
  float unit = mesh.pixelsPerUnit;
  // At least one whole pixel: size 20 at 2 pixels per unit gives 2.4, rounded to 2 pixels, which
  // is 1 unit.
  float height = std::max(1.0f, std::round(fontSize * unit * 0.06f)) / unit;
  for (const RHref& link : hrefList_) {
    if (!link.underlined) continue;
    mesh.Use(nullptr);
    const Color underline = link.color.size() < 8 ? Color{} : ParseRichString::ParseColor32(link.color);
    for (const Box2& box : Boxes(link)) {  // letters are centred in the line
      float y = std::round((box.y + box.height / 2 - fontSize * 0.55f) * unit) / unit;
      mesh.AddQuad({box.x, y, box.width, height}, {}, underline);
    }
  }
}

static bool Holds(const std::vector<Box2>& boxes, Vec2 point) {
  return std::ranges::any_of(boxes, [&](const Box2& box) { return box.Contains(point); });
}
bool LinkText::Meets(Vec2 point) {
  // An onClick handler makes the whole text take taps, so the links are tested only without one.
  return onClick || (onHrefClick && std::ranges::any_of(Links(), [&](const RHref& link) {
    return link.clickable && Holds(Boxes(link), point);
  }));
}

PointerKinds LinkText::Receives() const {
  if (onHrefClick || onClick) return {PointerKind::Click};
  return {};  // a node behind the text may need the tap
}

void LinkText::OnPointer(PointerKind, PointerEvent& event) {
  std::optional<Vec2> point =
      event.pressCamera ? ScreenToLocal(*node, event.position, *event.pressCamera) : std::nullopt;
  // Without a point no link can match, and the tap goes to onClick.
  for (const RHref& link : Links())
    if (point && link.clickable && Holds(Boxes(link), *point)) return onHrefClick(std::string(link.content));
  onClick();
}

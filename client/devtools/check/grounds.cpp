/*
 * Finds which background each part of a panel belongs to, and tells when something sticks out of
 * it or comes close to its sides. The constructor walks the tree once and fills a map from the
 * node that holds the content to its background. LeftBy and FilledBy then climb from a node to the
 * nearest entry and compare screen areas. The map isn't updated later, so nodes that are shown or
 * swapped afterwards need a new object.
 */
#include "devtools/check/grounds.h"

#include <algorithm>
#include <set>

#include "platform/widgets/canvas.h"
#include "platform/widgets/image.h"
#include "platform/widgets/layout_groups.h"
#include "ui/look/book_frame.h"

static const std::set<std::string> grounds{"row", "row_chosen", "inset", "plate", "page", "field", "slip"};
// decoration of a background, which isn't its content
static const std::set<std::string> finish{
    "page", "cloth", "shade", "fibre", "fold", "weave", "hills_paper", "hills_cloth", "binding", "stitch"};

std::string Grounds::SpriteOf(const Node& node) {
  constexpr float pale = 0.1f;
  const Ref<Image> image = node.Get<Image>();
  const Ref<Sprite> shown = image && image->IsRunning() && image->color->a > pale ? image->Shown() : nullptr;
  return shown ? shown->name : "";
}

bool Grounds::LiesOnPages(const Node& node) {
  return std::ranges::any_of(node.GetAllBelow<Image>(false), [](const Ref<Image>& image) {
    const std::string sprite = SpriteOf(*image->node);
    return sprite == "shade" || sprite == "cloth" || sprite == "page";
  });
}

Grounds::Grounds(const Ref<Node>& panel, float unit) : panel_(panel), unit_(unit) { Find(panel); }

// Visits parents before children, so where two backgrounds lead to the same owner, the later one
// replaces the earlier. An inactive node ends its whole branch.
void Grounds::Find(const Ref<Node>& node) {
  if (!node->IsActiveSelf()) return;
  // a page inside another book lies on that book's paper
  if (Ref<BookFrame> book = node->Get<BookFrame>(); book && book->paper)
    grounds_[book->paper->Parent().get()] = book->paper;
  else if (const std::string sprite = SpriteOf(*node);
      node->GetRect() && (grounds.contains(sprite) || sprite.starts_with("quality_bg")))
    if (Ref<Node> owner = OwnerOf(node)) grounds_[owner.get()] = node;
  for (const Ref<Node>& child : node->Children()) Find(child);
}

// Returns the node whose content is on this background. In sheets, a background is on the node itself, or its first
// child that fills it.
Ref<Node> Grounds::OwnerOf(const Ref<Node>& ground) const {
  for (const Ref<Node>& child : ground->Children())
    if (child->IsActiveSelf()) return ground;
  const Box2 area = ScreenArea(*ground->GetRect());
  const float edge = 64 * unit_;
  for (Ref<Node> at = ground; at != panel_ && at->Parent()->GetRect(); at = at->Parent()) {
    const Ref<Node> above = at->Parent();
    const Box2 around = ScreenArea(*above->GetRect());
    // With a unit of 1 pixel, a background 600 wide accepts a parent up to 664 wide. A larger
    // parent isn't filled by it, so the search gives up and the background isn't entered.
    if (around.width > area.width + edge || around.height > area.height + edge) return nullptr;
    const auto& children = above->Children();
    // Only later siblings count, since they are drawn over the background. Decoration alone
    // doesn't make a node the owner.
    const bool hasMore = std::any_of(children.begin() + at->SiblingIndex() + 1, children.end(),
        [](const Ref<Node>& child) { return child->IsActiveSelf() && !finish.contains(SpriteOf(*child)); });
    if (hasMore) return above;
  }
  return nullptr;
}

static bool Leaves(const Box2& area, const Box2& frame, float room) {
  return area.x < frame.x - room || area.y < frame.y - room || area.Right() > frame.Right() + room ||
      area.Top() > frame.Top() + room;
}

// Skips an entry whose background is the node itself, so a card is measured against what lies
// under it. The panel's own entry is the last one tried.
Grounds::Ground Grounds::Under(const Ref<Node>& node) const {
  for (Ref<Node> at = node; at && at != panel_->Parent(); at = at->Parent())
    if (const auto found = grounds_.find(at.get()); found != grounds_.end() && found->second != node)
      return {found->second, at};
  return {};
}

Ref<Node> Grounds::LeftBy(const Ref<Node>& node, const Box2& area) const {
  constexpr float slack = 8;
  const auto [ground, owner] = Under(node);
  if (!ground) return nullptr;
  const Box2 frame = ScreenArea(*ground->GetRect());
  return Leaves(area, frame, slack * unit_) && !StandsBeside(node, owner, frame) ? ground : nullptr;
}

Ref<Node> Grounds::FilledBy(const Ref<Node>& node, const Box2& area) const {
  constexpr float rim = 6;
  const auto [ground, owner] = Under(node);
  if (!ground) return nullptr;
  const Box2 frame = ScreenArea(*ground->GetRect());
  // Top and bottom aren't looked at. With a unit of 2 pixels and a frame from 100 to 500, a text
  // that starts at 111 counts, and one that starts at 112 doesn't.
  const bool isAtSide = area.x < frame.x + rim * unit_ || area.Right() > frame.Right() - rim * unit_;
  return isAtSide && !StandsBeside(node, owner, frame) ? ground : nullptr;
}

// Returns true if the sheet has placed the node next to its background on purpose, and not a row or column that is too
// long.
bool Grounds::StandsBeside(const Ref<Node>& node, const Ref<Node>& owner, const Box2& ground) {
  constexpr float little = 0.1f;
  Ref<Node> outermost;
  for (Ref<Node> at = node; at && at != owner; at = at->Parent()) {
    const Box2 area = ScreenArea(*at->GetRect()), both = Common(area, ground);
    // Each later find replaces the one before, so the highest node that has at most a tenth of its
    // area on the background remains. A node of 100 by 40 with a strip of 8 by 40 on it counts:
    // 320 against a limit of 400.
    if (both.width * both.height <= little * area.width * area.height) outermost = at;
  }
  if (!outermost) return false;
  const Ref<LayoutElement> wish = outermost->Get<LayoutElement>();
  return !outermost->Parent()->Get<LayoutGroup>() || (wish && wish->ignored);
}

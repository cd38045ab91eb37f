/*
 * Finds what list cells keep from rows they showed before. LeftByOtherRows fills a new cell for a
 * row, then compares it with the list's own cell and with cells that showed another row first.
 * Compare walks through two cells side by side, and LookOf puts the look of each widget into
 * words.
 */
#include "devtools/check/used_rows.h"

#include "base/text.h"
#include "devtools/script/on_screen.h"
#include "platform/scene/scene.h"
#include "platform/text/text.h"
#include "platform/widgets/selectable.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/panel.h"
#include "ui/pictures/simage.h"
#include "ui/widgets/shortcuts.h"

namespace {
using Lines = std::vector<std::string>;

// The first match decides: a text, then a picture, and greyness only for nodes with neither.
// Numbers are dropped, so a changed count isn't a difference.
std::string LookOf(const Ref<Node>& node) {
  if (Ref<Text> text = node->Get<Text>()) return "says \"" + WithoutNumbers(text->Caption()) + '"';
  if (Ref<PictureByName> picture = node->Get<PictureByName>()) return "shows \"" + picture->Name() + '"';
  return node->Get<Selectable>() && IsGrey(node) ? "is grey" : "";
}

// Only compares widgets that are there at once. A row may add others later, such as a character or an effect.
void Compare(const Ref<Node>& used, const Ref<Node>& fresh, const std::string& path, Lines& found) {
  if (used->IsActiveSelf() != fresh->IsActiveSelf())
    found.push_back(path + (used->IsActiveSelf() ? " is seen, and not" : " isn't seen, and is"));
  // Stops at a hidden node, so a difference in visibility gives one line and not one for each node
  // below it.
  if (!used->IsActiveSelf() || !fresh->IsActiveSelf()) return;
  if (const std::string now = LookOf(used), meant = LookOf(fresh); now != meant)
    found.push_back(
        Format("{0} {1}, and {2}", {path, now.empty() ? "is coloured" : now, meant.empty() ? "isn't" : meant}));
  for (int i = 0; i < used->ChildCount() && i < fresh->ChildCount(); ++i) {
    // Children are paired by position. Once the names differ, the cells are built differently and
    // later pairs would mean nothing.
    if (used->Child(i)->name != fresh->Child(i)->name) return;
    Compare(used->Child(i), fresh->Child(i), path + "/" + used->Child(i)->name, found);
  }
}

// Climbs to the panel's node, so `node` must be that node or lie below it. Nodes without a name
// add nothing to the path.
std::string PathWithin(const UIBase& panel, const Node& node) {
  if (&node == panel.node) return panel.uiName;
  return PathWithin(panel, *node.Parent()) + (node.name.empty() ? "" : "/" + node.name);
}

bool SaysAny(const Node& cell) {
  return std::ranges::any_of(cell.GetAllBelow<Text>(false), [](auto& text) { return !text->Caption().empty(); });
}

// Owns a cell made from the list's template and destroys its node at the end. It can't be copied,
// because two owners would destroy the same node.
class NewCell {
 public:
  NewCell(const LoopScrollView& list, int row) : list_(list), cell_(list.templatePool->MakeItem()) { Fill(row); }
  ~NewCell() {
    if (cell_) Scene::Destroy(cell_->node);
  }
  NewCell(const NewCell&) = delete;
  void Fill(int row) {
    if (cell_) Guarded(*cell_, [&] { list_.ItemShowHandler(cell_, row); });
  }
  // What survives Reset, OnStart and the new filling is what the row function failed to set.
  void UseAgain(int row) {
    cell_->Reset();
    cell_->OnStart();
    Fill(row);
  }
  const Ref<LoopViewPoolCell>& Get() const { return cell_; }

 private:
  const LoopScrollView& list_;
  const Ref<LoopViewPoolCell> cell_;
};
}  // namespace

Lines LeftByOtherRows(const UIBase& panel) {
  constexpr int most = 4;  // rows to compare; the others are alike
  Lines found;
  for (const Ref<LoopScrollView>& list : panel.node->GetAllBelow<LoopScrollView>(false)) {
    if (!list->templatePool || !list->templatePool->cell) continue;
    // If rows 5 to 20 are loaded, rows 5 to 8 are compared, each with three reused cells besides
    // the list's own.
    const int first = list->itemTypeStart, end = std::min(list->itemTypeEnd, first + most);
    for (int row = first; row < end; ++row) {
      const NewCell fresh(*list, row);
      if (!fresh.Get() || !SaysAny(*fresh.Get()->node)) break;  // the row is gone, and so is its screen
      const std::string path = PathWithin(panel, *list->node) + "/" + fresh.Get()->node->name;
      list->Change(row);  // it may be out of date, which ScreenWatch reports
      if (auto used = list->GetLoopCell(row)) Compare(used->node, fresh.Get()->node, path, found);
      // Row 5 is shown in cells that held 6, 7 and 8, since what stays behind can depend on the
      // earlier row.
      for (int other = first; other < end; ++other) {
        if (other == row) continue;
        NewCell used(*list, other);
        used.UseAgain(row);
        Compare(used.Get()->node, fresh.Get()->node, path, found);
      }
    }
  }
  return found;
}

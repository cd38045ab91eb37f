/*
 * Blanks the texts of all rows first, so that a shorter list leaves no old names behind, then
 * fills the numbered rows in the order of the entries.
 */
#include "features/contests/best_five.h"

void ShowBestFive(const Ref<Rect>& rows, const std::vector<BestFive::Entry>& best) {
  for (auto& row : rows->node->Children())
    for (const char* text : {"rank", "name", "point"}) SetText({row, text}, "");
  int next = 1;
  for (const BestFive::Entry& each : best) {
    const Ref<Node> row = rows->node->Find(std::to_string(next));
    if (!row) continue;
    SetText({row, "rank"}, each.place);
    SetText({row, "name"}, PlainText(each.name));
    SetText({row, "point"}, each.score);
    ++next;
  }
}

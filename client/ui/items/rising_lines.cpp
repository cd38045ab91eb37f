/*
 * Sets the bonuses of one level beside those of the next, as texts first and then in the rows of a
 * sheet.
 */
#include "ui/items/rising_lines.h"

#include "tables/property_texts.h"
#include "ui/widgets/node_looks.h"
#include "ui/widgets/shortcuts.h"

// Pairs them by position, and `now` decides how many lines there are: with two in `now` and one in
// `next`, the second line has an empty `next`.
RisingLines RisingOf(const std::vector<int64_t>& now, const std::vector<int64_t>& next) {
  RisingLines lines;
  for (size_t i = 0; i < now.size(); ++i)
    lines.push_back({GameItemUtil::GetPropertyLanguage(now[i]).value_or(""), GameItemUtil::GetProStr(now[i]),
        i < next.size() ? GameItemUtil::GetProStr(next[i]) : ""});
  return lines;
}
void ShowRising(const Ref<Node>& rows, const RisingLines& lines) {
  const auto places = ShowChildren(rows, int(lines.size()));
  for (size_t i = 0; i < lines.size(); ++i) {
    SetText({places[i], "name"}, lines[i].name);
    SetText({places[i], "now"}, lines[i].now);
    SetText({places[i], "next"}, lines[i].next);
    // Set both ways, since a row may have been hidden for an earlier line.
    for (const char* part : {"arrow", "next"}) SetActive({places[i], part}, !lines[i].next.empty());
  }
}

/*
 * Gives row i the icon and texts of link i, so a link that isn't in the table skips its row
 * instead of moving the later ones up.
 */
#include "ui/lists/ways.h"

#include "tables/hyperlinks.h"
#include "ui/widgets/node_looks.h"

void ListWays(WidgetOf<Node> rows, const std::vector<int>& links) {
  const auto shown = ShowChildren(rows, int(links.size()));
  for (size_t i = 0; i < links.size(); ++i) {
    const auto way = FindLink(links[i]);
    if (!way) continue;
    SetPhoto({shown[i], "icon"}, way->PhotoIcon);
    SetText({shown[i], "photo_text"}, GameItemUtil::GetLanguage(way->PhotoDescribe));
    SetText({shown[i], "avenue_text"}, GameItemUtil::GetLanguage(way->AvenueDescribe));
  }
}

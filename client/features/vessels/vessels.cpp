#include "features/vessels/vessels.h"

#include "ui/panel.h"
#include "ui/widgets/node_looks.h"

void ShowWriting(const Ref<Node>& lines, const Vessel& vessel) {
  using namespace GameItemUtil;
  if (!vessel.row) return;
  constexpr int thousandths = 1000;
  const int64_t whole[] = {0, vessel.row->RProp2, vessel.row->RProp3, vessel.row->RProp4};
  const auto rows = ShowChildren(lines, 4);
  for (size_t i = 0; i < rows.size(); ++i) {
    const size_t line = (i + 1) % 4;  // what all of them gain comes last
    const int value = vessel.own.value[line], least = vessel.row->RPropInitial, shown = std::max(value, least);
    const bool isAwake = value >= least;
    SetText({rows[i], "name"},
        line == 0 ? GetLanguage("text_ui_horcrux_1") : GetPropertyLanguage(whole[line]).value_or(""));
    SetText({rows[i], "now"},
        "+" +
            (line == 0 ? FormatNumber(float(shown) / 10, "F1") + "%"
                       : GetPropValueContent(GetPropertyType(whole[line]),
                             int(int64_t(GetPropertyValue(whole[line])) * shown / thousandths), 1)));
    const int most = line == 0 ? vessel.row->RProp1 : thousandths, share = most > 0 ? value * thousandths / most : 0;
    SetText({rows[i], "next"}, isAwake ? std::to_string(share / 10) + "%" : GetLanguage("text_ui_horcrux_2"));
    for (const char* text : {"name", "now", "next"}) {
      Color colour;
      Parse(isAwake ? "#1F6647" : "#62584A", colour);
      SetTextColor({rows[i], text}, colour);
    }
  }
}

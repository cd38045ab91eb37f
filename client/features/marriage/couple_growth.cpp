#include "features/marriage/couple_growth.h"

#include "tables/property_texts.h"
#include "ui/motion/digit_view.h"
#include "ui/widgets/node_looks.h"
#include "ui/widgets/shortcuts.h"

REGISTER(CouplePowerCell);

void ShowGainSteps(const Ref<Node>& rows, const GainSteps& gains) {
  using namespace GameItemUtil;
  const bool hasBegun = !gains.now.empty();
  const PackedGains& named = hasBegun ? gains.now : gains.next;
  const auto lines = ShowChildren(rows, int(named.size()));
  for (size_t i = 0; i < lines.size(); ++i) {
    const int type = GetPropertyType(named[i]), has = hasBegun ? GetPropertyValue(named[i]) : 0;
    const bool rises = i < gains.next.size();
    SetText({lines[i], "name"}, GetPropertyLanguage(named[i]).value_or(""));
    SetText({lines[i], "num"}, hasBegun ? GetPropValueContent(type, has, 1) : gains.isPart ? "0%" : "0");
    SetActive({lines[i], "add_icon"}, rises);
    SetText({lines[i], "add_num"}, rises ? GetPropValueContent(type, GetPropertyValue(gains.next[i]) - has, 1) : "");
  }
}

void ShowCouplePower(const Ref<LoopHorizontalScrollView>& digits, const PackedGains& gains) {
  ShowInDigits(digits, GameItemUtil::GetFightPowerByPropList(gains));
}

void LightUp(const Ref<Node>& row, int count) {
  constexpr int all = 10;
  for (auto& place : ShowChildren(row, all)) SetActive({place, "lit"}, count-- > 0);
}

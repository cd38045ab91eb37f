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

// Attack counts by its first value, life by the second, defence by the fourth.
int64_t PowerOfGains(const PackedGains& gains) {
  constexpr double forLife = 0.5, forAttack = 10.15;
  constexpr float forDefence = 10;
  auto value = [&](size_t i) { return i < gains.size() ? float(GameItemUtil::GetPropertyValue(gains[i])) : 0.0f; };
  const float attack = MainPlayer()->GetPropFloat("TotalAtkMul"), life = MainPlayer()->GetPropFloat("TotalMaxHPMul");
  return int64_t(forLife * double(life * value(1))) + int64_t(forAttack * double((attack + 1) * value(0))) +
      int64_t((life + 1) * value(3) * forDefence);
}
void ShowCouplePower(const Ref<LoopHorizontalScrollView>& digits, int64_t power) {
  auto number = digits->node->GetOrAdd<NewNumberTrunViewParent>();
  number->ScrollView = digits;
  number->PlayMoveNumber(power, true);
}

void LightUp(const Ref<Node>& row, int count) {
  constexpr int all = 10;
  for (auto& place : ShowChildren(row, all)) SetActive({place, "lit"}, count-- > 0);
}

/*
 * Fills the widgets that the pages of heart locks and children have in common, and decides whether
 * a step may be requested. The functions keep no state: the caller passes the rows, the packed
 * gains and its AutoRaise. MayRaise() is meant to run right before a request, because it also ends
 * auto-raise when the answer is no.
 */
#include "features/marriage/couple_growth.h"

#include "net/net_object_manager.h"
#include "tables/property_texts.h"
#include "things/things.h"
#include "ui/items/tips_util.h"
#include "ui/motion/digit_view.h"

using namespace GameItemUtil;

void ShowGain(
    const Ref<Node>& row, WidgetOf<Text> name, WidgetOf<Node> rises, int64_t now, std::optional<int64_t> next) {
  const int type = GetPropertyType(now), value = GetPropertyValue(now);
  SetText(name, GetPropertyLanguage(now).value_or(""));
  SetText({row, "num"}, GetPropValueContent(type, value, 1));
  SetActive(rises, next.has_value());
  // The difference between the two levels: 120 now and 150 next shows 30. Without a next level the
  // old text is cleared.
  SetText({row, "add_num"}, next ? GetPropValueContent(type, GetPropertyValue(*next) - value, 1) : "");
}
void ShowFirstGain(const Ref<Node>& row, WidgetOf<Text> name, int64_t gain, bool isShared) {
  SetText(name, GetPropertyLanguage(gain).value_or(""));
  // Nothing is gained yet, so the present value is zero and the whole gain of the first level
  // appears as the increase.
  SetText({row, "num"}, isShared ? "0%" : "0");
  SetText({row, "add_num"},
      isShared ? GetPropValueContent(GetPropertyType(gain), GetPropertyValue(gain), 1) : GetProStr(gain));
}

void ShowProgress(const Ref<Slider>& bar, const Ref<Text>& text, int has, int need) {
  // The maximum goes first, so that the value is set against the new range.
  bar->maxValue = float(need);
  SetSlider(bar, float(has));
  SetTextFormat(text, "{0}/{1}", {has, need});
}

// The fight power of attack, health and defence, which are the first, second and fourth gain. Without gains it is 0.
static int64_t PowerOf(const std::vector<int64_t>& gains) {
  constexpr size_t attack = 0, health = 1, defence = 3;
  // A list that is too short counts as zero in the missing places, so the caller may pass fewer
  // than four gains.
  const auto value = [&](size_t place) { return place < gains.size() ? float(GetPropertyValue(gains[place])) : 0.0f; };
  const float atk = MainPlayer()->GetPropFloat("TotalAtkMul"), hp = MainPlayer()->GetPropFloat("TotalMaxHPMul");
  return int64_t(0.5 * double(hp * value(health))) + int64_t(10.15 * double((atk + 1) * value(attack))) +
      int64_t((hp + 1) * value(defence) * 10);
}
void ShowCouplePower(const Ref<LoopHorizontalScrollView>& digits, const std::vector<int64_t>& gains) {
  ShowInDigits(digits, std::to_string(PowerOf(gains)));
}

void LightUp(const Ref<Node>& row, int level) {
  // Level 30 turns all lights off, since a new stage starts empty. Places without a child are
  // skipped, as front() needs one.
  for (auto& place : row->Children())
    if (!place->Children().empty()) place->Children().front()->SetActive(place->SiblingIndex() < level % 10);
}
std::string StageText(int stage) {
  // The stage is part of the text's key: stage 3 looks up "public_num_3", so each stage that is
  // shown needs such a text.
  return GetLanguageThenFormat("PanelTextTools_44", {GetLanguage("public_num_" + std::to_string(stage))});
}

bool MayRaise(AutoRaise& raises, bool isHighest, int thing) {
  // The highest level is tested along with the stock, so the tips of the item open only when the
  // item is what is missing.
  if (!isHighest && CountOf(thing) > 0) return true;
  raises.Turn(false);
  if (!isHighest) TipsUtil::OnlyShowTipsByID(thing);
  GameItemUtil::ShowSystemMessageByLanguage(isHighest ? "GradeMainUIPanel_2" : "BeautyPanel_7");
  return false;
}

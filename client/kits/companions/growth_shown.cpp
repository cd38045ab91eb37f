/*
 * Builds lines of name and amount for what a companion gives, and writes them, with its progress
 * and the cost of a step, into widgets. GrowthOf starts from the properties its object has now and
 * takes the increases from PromiseOf; ShowGrowth then puts the lines into rows. Nothing is kept
 * between calls, so a caller has to build and show the lines again after a change.
 */
#include "kits/companions/growth_shown.h"

#include "core/texts/language.h"
#include "records/equipment.h"
#include "tables/property_texts.h"
#include "ui/items/consume_helper.h"
#include "ui/widgets/node_looks.h"

std::vector<GrowthLine> GrowthOf(const Companion& whom) {
  std::vector<GrowthLine> lines;
  for (const auto& given : GameItemUtil::GainsOf(whom.object, AddedProperties::Record, 1))
    lines.push_back({given.name, given.amount, ""});
  const std::vector<GrowthLine> next = PromiseOf(whom);
  // Pairs the lists by position, not by name, so both sources must give the properties in the same
  // order. Lines beyond the shorter list keep an empty `more`, and ShowGrowth hides their "rise".
  for (size_t i = 0; i < std::min(lines.size(), next.size()); ++i) lines[i].more = next[i].value;
  return lines;
}

std::vector<GrowthLine> PromiseOf(const Companion& whom) {
  std::vector<GrowthLine> lines;
  for (const int64_t gain : whom.Gains())
    lines.push_back({GameItemUtil::GetPropertyLanguage(gain).value_or(""), GameItemUtil::GetProStr(gain), ""});
  return lines;
}

void ShowGrowth(const Ref<Rect>& rows, const std::vector<GrowthLine>& lines, const std::string& more) {
  for (size_t at = 0; auto& row : ShowChildren(rows->node, int(lines.size()))) {
    const GrowthLine& line = lines[at++];
    SetText({row, "attribute_name"}, line.name);
    SetText({row, "value"}, line.value);
    SetText({row, more}, line.more);
    SetActive({row, more + "/rise"}, !line.more.empty());
  }
}

void ShowProgress(WidgetOf<Slider> slider, WidgetOf<Text> text, int64_t has, int64_t needs) {
  // With needs at 0 the maximum becomes 1 and the slider stands at 0, while the text still gives
  // the plain numbers, such as "5/0".
  if (slider) slider->maxValue = float(std::max(int64_t(1), needs));
  SetSlider(slider, needs > 0 ? float(has) : 0);
  SetTextFormat(text, "{0}/{1}", {has, needs});
}

void ShowStepItem(const ItemInfo& step, const Ref<Rect>& place) {
  const auto item = GameItemUtil::GetItemMainCfg(step.configid);
  if (!item) return;
  for (auto& [part, count] : {std::pair("consume", int64_t(step.number)), {"possess", CountOf(step.configid)}}) {
    for (const char* icon : {"/icon", "/item_icon"})
      SetPhoto({place->node, std::string(part) + icon}, item->SmallPhoto);
    SetTextFormat({place->node, std::string(part) + "/value"}, "X{0}", {count});
  }
}

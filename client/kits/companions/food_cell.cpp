/*
 * Shows one food with the amount the player has and how often it has been used, and handles taps
 * on its picture. SetItem and SetFosterExp fill separate parts, so a panel that wants both calls
 * both.
 */
#include "kits/companions/food_cell.h"

#include "core/texts/language.h"
#include "net/network_manager.h"
#include "records/companions.h"
#include "ui/items/quality.h"
#include "ui/items/tips_util.h"

REGISTER(PerfusionMainItemCell);

void PerfusionMainItemCell::Reset() {
  LoopViewPoolCell::Reset();
  const auto& its = manifest_;
  FillSlot({its.equipIcon, its.equipBg, its.equipFrame, its.numberText}, nullptr);
  SetText(its.sliderText, "");
  SetSlider(its.slider, 0);
}

void PerfusionMainItemCell::SetItem(const CommonGrowthFosterCfg& food, const std::string& countFormat) {
  fosterId_ = food.ID;
  if (!GameItemUtil::GetItemMainCfg(food.ConsumeItem)) return;
  ItemID_ = food.ConsumeItem;
  const int64_t has = CountOf(ItemID_);
  // With the format "{0}/1", five pieces read "5/1"; with none, the 0 alone gets the warning
  // colour.
  const std::string count = has < 1
      ? Format("<color={0}>{1}</color>", {GameItemUtil::GetLanguage("words_color_2"), has})
      : std::to_string(has);
  const auto& its = manifest_;
  FillSlot({its.equipIcon, its.equipBg, its.equipFrame, its.numberText}, ItemID_, Format(countFormat, {count}));
}

void PerfusionMainItemCell::SetFosterExp(const CommonGrowthFosterCfg& food) {
  const int fed = Feeding::GetFosterLevel(food.ID);
  SetTextFormat(manifest_.sliderText, "{0}/{1}", {fed, food.MaxCount});
  // Used 3 times out of 12 fills a quarter. A limit of 0 shows a full bar instead of dividing by
  // zero.
  SetSlider(manifest_.slider, food.MaxCount > 0 ? float(fed) / float(food.MaxCount) : 1);
}

void PerfusionMainItemCell::OnImageClick() {
  // Must run first: it gives the panel the chance to set `curNum`, which decides between the tips
  // and the request.
  gamChange();
  if (curNum < 1) TipsUtil::OnlyShowTipsByID(ItemID_);
  else Send(FosterCompanions{fosterId_});
}

#include "kits/companions/food_cell.h"

#include "core/texts/language.h"
#include "net/network_manager.h"
#include "records/companions.h"
#include "ui/items/quality.h"
#include "ui/items/tips_util.h"

REGISTER(PerfusionMainItemCell);

void PerfusionMainItemCell::Reset() {
  LoopViewPoolCell::Reset();
  SetPhoto(m_manifest.equipFrame, "quality_frame");
  SetPhoto(m_manifest.equipBg, "quality_bg");
  SetPhoto(m_manifest.equipIcon, "");
  for (auto& text : {m_manifest.sliderText, m_manifest.numberText}) SetText(text, "");
  SetSlider(m_manifest.slider, 0);
}

void PerfusionMainItemCell::SetItem(const CommonGrowthFosterCfg& food, const std::string& countFormat) {
  fosterId = food.ID;
  const auto item = GameItemUtil::GetItemMainCfg(food.ConsumeItem);
  if (!item) return;
  ItemID = food.ConsumeItem;
  const int64_t has = CountOf(ItemID);
  SetPhoto(m_manifest.equipIcon, item->Photo);
  ShowQuality(m_manifest.equipBg, m_manifest.equipFrame, item->Color);
  SetTextFormat(m_manifest.numberText, countFormat,
      {has < 1 ? Format("<color={0}>{1}</color>", {GameItemUtil::GetLanguage("words_color_2"), has})
               : std::to_string(has)});
}

void PerfusionMainItemCell::SetFosterExp(const CommonGrowthFosterCfg& food) {
  const int fed = Feeding::GetFosterLevel(food.ID);
  SetTextFormat(m_manifest.sliderText, "{0}/{1}", {fed, food.MaxCount});
  SetSlider(m_manifest.slider, food.MaxCount > 0 ? float(fed) / float(food.MaxCount) : 1);
}

void PerfusionMainItemCell::OnImageClick(int, Ref<Node> image) {
  gamChange(image->Parent());
  if (curNum < 1) TipsUtil::OnlyShowTipsByID(ItemID);
  else Send(FosterCompanions{fosterId});
}

#include "hud/prompts/offer_card.h"

#include "core/texts/language.h"

void OfferCard::Clear() {
  for (const Ref<Rect>& mark : {up, m_equipStar, backpackIcon}) SetActive(mark, false);
  SetActive(itemIcon, true);
  for (const Ref<Text>& text : {topText, nameText, numberText}) SetText(text, "");
  SetEquipRankNum(rankText, 0);
  SetPhoto(itemBg, "quality_bg");
}
void OfferCard::Say(std::string_view line, std::string_view answer) {
  SetText(topText, line.empty() ? "" : GameItemUtil::GetLanguage(line));
  if (answer.empty()) return;
  yes = GameItemUtil::GetLanguage(answer);
  SetText(confirmButtonText, yes);
}
void OfferCard::ShowLook(const ItemLook& look) {
  SetPhoto(itemIcon, look.photo);
  SetPhoto(itemFrame, Format("quality_{0}", {std::max(1, look.color)}));
  SetPhoto(itemBg, Format("quality_bg_{0}", {std::max(1, look.color)}));
}
void OfferCard::ShowName(int thing, int color) {
  SetTextForColor(nameText, GameItemUtil::GetLanguage(Format("name_{0}", {thing})), color);
}
void OfferCard::ShowSign(const std::string& photo) {
  SetPhoto(itemFrame, "quality_1");
  SetPhoto(itemBg, "quality_bg_1");
  SetPhoto(itemIcon, photo);
}

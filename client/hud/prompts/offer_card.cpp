/*
 * Fills and checks the card of one offer. Clear empties it, the offer's kind then writes words and
 * a picture, and Lacks tells what is still missing. hasPicture_ links them: Clear resets it,
 * ShowPicture sets it and Lacks reads it.
 */
#include "hud/prompts/offer_card.h"

#include "core/texts/language.h"

void OfferCard::Clear() {
  for (const Ref<Rect>& mark : {up, m_equipStar, backpackIcon}) SetActive(mark, false);
  SetActive(itemIcon, true);
  for (const Ref<Text>& text : {topText, nameText, numberText, confirmButtonText}) SetText(text, "");
  yes.clear();
  hasPicture_ = false;
  SetEquipRankNum(rankText, 0);
  SetPhoto(itemBg, "quality_bg");
}
std::string_view OfferCard::Lacks() const {
  // A text widget that isn't there doesn't count as empty, so it is never reported.
  const auto isEmpty = [](const Ref<Text>& text) { return text && text->Caption().empty(); };
  if (isEmpty(confirmButtonText)) return "nothing on its button: card.Say(\"wish_offer\", \"stringui_13\") does";
  if (isEmpty(topText) && isEmpty(nameText)) return "no words: card.Say(\"wish_offer\", \"stringui_13\") does";
  const bool showsBag = backpackIcon && backpackIcon->node->IsActiveSelf();
  return hasPicture_ || showsBag ? "" : "no picture: card.ShowSign(\"well\") or ShowLook does";
}
void OfferCard::Say(std::string_view line, std::string_view answer) {
  SetText(topText, line.empty() ? "" : GameItemUtil::GetLanguage(line));
  yes = answer.empty() ? "" : GameItemUtil::GetLanguage(answer);
  SetText(confirmButtonText, yes);
}
void OfferCard::ShowLook(const ItemLook& look) {
  ShowPicture(look.photo);
  // A color below 1 is raised to 1: color 0 gives quality_1, color 4 gives quality_4.
  SetPhoto(itemFrame, Format("quality_{0}", {std::max(1, look.color)}));
  SetPhoto(itemBg, Format("quality_bg_{0}", {std::max(1, look.color)}));
}
void OfferCard::ShowName(int thing, int color) {
  SetTextForColor(nameText, GameItemUtil::GetLanguage(Format("name_{0}", {thing})), color);
}
void OfferCard::ShowSign(const std::string& photo) {
  SetPhoto(itemFrame, "quality_1");
  SetPhoto(itemBg, "quality_bg_1");
  ShowPicture(photo);
}
void OfferCard::ShowPicture(const std::string& photo) {
  SetPhoto(itemIcon, photo);
  // An empty name counts as no picture, so Lacks reports it unless the bag icon is shown.
  hasPicture_ = !photo.empty();
}

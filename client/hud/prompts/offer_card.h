#pragma once
#include "platform/text/text.h"
#include "things/things.h"
#include "ui/manifest.h"
#include "ui/widgets/shortcuts.h"

// The card on which an offer stands. Its kind fills what it has; the rest is empty.
struct OfferCard {
  WIDGET(Rect, promitTransform);  // the frame
  WIDGET(TriggerListener, confirmButton);
  WIDGET(TriggerListener, closeButton);
  WIDGET(Text, confirmButtonText);
  WIDGET(Text, topText);
  WIDGET(Rect, backpackIcon);
  WIDGET(SImage, itemIcon);
  WIDGET(SImage, itemFrame);
  WIDGET(SImage, itemBg);
  WIDGET(Text, nameText);
  WIDGET(Text, numberText);
  WIDGET(Rect, up);           // better than what he wears
  WIDGET(Rect, m_equipStar);  // a child for each star
  WIDGET(Text, rankText);

  std::string yes;  // what its button says

  void Clear();
  std::string_view Lacks() const;  // what its kind has forgotten to show; "" when all is there
  // Keys of texts: the small line, "" for none, and what its button says.
  void Say(std::string_view line, std::string_view answer);
  void ShowLook(const ItemLook& look);
  void ShowName(int thing, int color);
  void ShowSign(const std::string& photo);  // signs are light: they need a dark ground

 private:
  void ShowPicture(const std::string& photo);
  bool hasPicture_ = false;
};

#pragma once
#include "core/opening.h"

ENUM(FASHION_BUTTON_TYPE, None = 0, Normal = 1, Buy = 2);  // what the player can do with the piece

struct TellAboutFashion {
  std::optional<int> piece;
  FASHION_BUTTON_TYPE buttons = FASHION_BUTTON_TYPE::None;
  OPENS("FashionTipsPanel", piece, buttons);
};

struct ActivateFashion {
  std::optional<int> piece;
  OPENS("FashionActivationPanel", piece);
};

struct SeeFashion {
  std::optional<std::string> place;  // the property with the worn piece of that place
  OPENS("FashionSeePanel", place);
};

#pragma once
#include "core/panels.h"

// Within the bag the one takes the place of the other.
inline void ExchangePages(const std::string& page, const std::string& with) {
  PooledList args{page, with};
  if (CallPanel("BackSelectPanel", "Exchange", args) && args->GetBool(2)) return;
  ClosePanel(page);
  OpenPanel(with);
}

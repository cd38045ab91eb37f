#pragma once
#include "core/panels.h"

// Within the bag the one takes the place of the other.
inline void ExchangePages(const std::string& page, const std::string& with) {
  PooledList args{page, with};
  CallPanel("BackSelectPanel", "Exchange", args);
  if (const auto [before, after, isDone] = ArgumentsAs<std::string, std::string, bool>(args); isDone) return;
  ClosePanel(page);
  OpenPanel(with);
}

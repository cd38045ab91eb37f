#pragma once
#include "core/panels.h"

// Replaces a page of the bag's window by another.
inline void ExchangePages(const std::string& page, const std::string& with) {
  PooledList args{page, with};
  CallPanel("BackSelectPanel", "Exchange", args);
  if (const auto [before, after, isDone] = ArgumentsAs<std::string, std::string, bool>(args); isDone) return;
  ClosePanel(page);
  OpenPanel(with);
}

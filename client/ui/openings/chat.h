/*
 * Ties two panels to their arguments; the channel may stay unset.
 */
#pragma once
#include "core/opening.h"

struct SeeChat {
  std::optional<int> channel;
  OPENS("ChatUIPanel", channel);
};

struct SendByTrumpet {
  std::string line;
  OPENS("TrumpetTittlePanel", line);
};

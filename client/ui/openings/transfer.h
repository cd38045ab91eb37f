/*
 * Ties two panels to a stage and a step.
 */
#pragma once
#include "core/opening.h"

struct TellTransfer {
  int stage = 0;
  OPENS("TransferSucceedPanel", stage);
};

struct TellTransferStep {
  int step = 0;
  OPENS("TransferTipsPanel", step);
};

#pragma once  // To go on with a transfer of the profession, and to know that it is done: FinishTransfer, TransferFinished
#include "net/wire/said.h"

struct BeginTransferPart {
  COMMAND(CLIENT_CUSTOMMSG_TRANSFER_PROFESSION_NEXT_TASK);
};  // the next one of a stage
struct FinishTransfer {
  COMMAND(CLIENT_CUSTOMMSG_TRANSFER_PROFESSION_COMPLETE);
};
struct BuyTransfer {
  COMMAND(CLIENT_CUSTOMMSG_THREE_TRANSFER_PROFESSION_COMPLETE);
};  // without its tasks, for gold

// The fourth stage wakes the soul, step by step.
struct WakeSoulStep {
  COMMAND(CLIENT_CUSTOMMSG_FOUR_TRANSFER_SOUL_ACTIVE);
};
struct FinishSoulTransfer {
  COMMAND(CLIENT_CUSTOMMSG_REQ_OPEN_FOUR_TRANSFER);
};

struct TransferFinished {
  MESSAGE(SERVER_CLIENT_TRANSFER_PROFESSION_COMPLETE);
};
struct TransferOffered {
  MESSAGE(SERVER_CLIENT_OPEN_TRANSFER_PROFESSION_PANEL);
};  // the player may choose one

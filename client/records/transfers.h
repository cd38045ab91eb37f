#pragma once  // To continue a transfer of the profession: FinishTransfer, TransferFinished
#include "net/wire/said.h"

struct BeginTransferPart {
  COMMAND(CLIENT_CUSTOMMSG_TRANSFER_PROFESSION_NEXT_TASK);
};  // starts the next quest of the stage
struct FinishTransfer {
  COMMAND(CLIENT_CUSTOMMSG_TRANSFER_PROFESSION_COMPLETE);
};
struct BuyTransfer {
  COMMAND(CLIENT_CUSTOMMSG_THREE_TRANSFER_PROFESSION_COMPLETE);
};  // skips the quests, for gold

// The fourth stage awakens the soul, step by step.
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
};  // the player can begin a transfer

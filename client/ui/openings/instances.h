#pragma once
#include "core/opening.h"
#include "tables/vip.h"

struct SeeInstances {
  std::string page;
  OPENS("AllCopiesPanel", page);
};

struct OfferSweep {
  int event = 0;
  bool hasGoldBosses = false;
  bool buysMissing = false;  // the player lets the shop sell missing tickets
  OPENS("MopUpNeedItemPanel", event, hasGoldBosses, buysMissing);
};

struct SeeSwept {
  std::string prizes;
  int event = 0, goldBosses = 0, level = 0;  // `level` is the player's level at the start
  OPENS("MopUpMainPanel", prizes, event, goldBosses, level);
};

struct SeeEscort {
  int task = 0;
  int64_t npc = 0;
  OPENS("EscortMainPanel", task, npc);
};

struct SeeCartPrizes {
  int level = -1;
  OPENS("EscortRawardPreviewPanel", level);
};

struct SeeGuildCartPrizes {
  int drop = 0;
  OPENS("FactionEscortRawardPreviewPanel", drop);
};

struct BuyEntries {  // further entries that VIP gives
  ActionType kind{};
  int event = 0;
  OPENS("VIPPromptUIPanel", kind, event);
};

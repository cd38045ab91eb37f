/*
 * Ties each panel around fights to the values it is opened with. Most are plain numbers that start
 * at 0, while an optional one lets the caller leave a value open, which differs from passing 0 or
 * false.
 */
#pragma once
#include "core/opening.h"
#include "tables/scene_kind.h"

struct EnterTeamBoss {
  int event = 0;
  OPENS("BossFightEnterPanel", event);
};

struct EnterLair {
  Ref<Object> boss;  // a BossInfo
  OPENS("XWJDMessagePanel", boss);
};

struct FreeCaptive {
  int keeper = 0;  // the boss
  int64_t until = 0;
  OPENS("DefeatBuyPanel", keeper, until);
};

struct SeeDuelAdvice {
  int duel = 0;
  OPENS("FightRecommendPanel", duel);
};

struct SeeWorldBossRank {
  int64_t until = 0;  // when all players have to leave
  OPENS("PersonalSettlementPanel", until);
};

struct TellDefeat {
  // Starts as the enum's zero value, so the caller has to set it.
  EventDefine kind{};
  int64_t until = 0;
  std::optional<int> event;
  OPENS("FightLostPanel", kind, until, event);
};

struct TellBattleEnd {
  // An int here, but a bool in SeeBattleRanks.
  std::optional<int> hasWon;
  OPENS("MakinoSettlePanel", hasWon);
};

struct SeeBattleRanks {
  std::optional<bool> hasWon;
  OPENS("MakinoRecordMainPanel", hasWon);
};

struct WaitForBattle {
  int event = 0;
  OPENS("MaknioMatchPanel", event);
};

struct SeeArenas {
  std::string page;
  OPENS("SportsHallPanel", page);
};

struct TellWarResults {
  std::vector<Variant> results;  // as the server sends them
  OPENS("TerritoryWarSettlementPanel", results);
};

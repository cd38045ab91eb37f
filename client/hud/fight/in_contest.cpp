#include "hud/fight/in_contest.h"

#include "tables/scene_kind.h"
#include "ui/panels/turns.h"

bool IsInContest() {
  using enum EventDefine;
  constexpr EventDefine contests[] = {SheiYuPVP, PVP_ARENA, GangsLeague, RankArena, MakinoBattle, CrossServer, FairyMagicBattlefield, FourCityWar};
  return std::ranges::count(contests, GameItemUtil::GetCloneCommon()) > 0;
}

// Offers can wait for the end of it.
struct FightingInAContest : Occupation {
  bool Keeps(Turn kind) override { return kind == Turn::Offer && IsInContest(); }
};
REGISTER(FightingInAContest);

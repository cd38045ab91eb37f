#pragma once  // To know the skills of the bar and the fighting styles that somebody has: SkillBar, KnownStyles, StylesInUse
#include "records/rows.h"

// The skills in the player's bar, in one row; 0 is an empty place.
struct SkillBar : RecordOf<SkillBar> {
  std::array<int32_t, 10> skill{};
  RECORD("ShortcutRec", skill);

  static int At(auto&& owner, int place) {
    const SkillBar bar = Of(owner)[0];
    return place >= 0 && place < int(bar.skill.size()) ? bar.skill[size_t(place)] : 0;
  }
};

// The fighting styles that he has.
struct KnownStyles : RecordOf<KnownStyles> {
  int32_t style = 0, fightPower = 0;
  RECORD("faction_active_rec", style, fightPower);
};

// Those that he changes between while he fights.
struct StylesInUse : RecordOf<StylesInUse> {
  int32_t style = 0;
  RECORD("faction_set_rec", style);
};

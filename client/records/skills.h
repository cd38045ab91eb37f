#pragma once  // To know a player's skill bar and fighting styles: SkillBar, KnownStyles, StylesInUse, StyleSkills
// To change a player's skills and fighting styles: PutOnSkillBar, LearnStyle, UseHeartMethod, LearnTalent
#include "net/wire/said.h"
#include "records/rows.h"

// The skills on the player's bar, in one row. 0 is an empty place.
struct SkillBar : RecordOf<SkillBar> {
  std::array<int32_t, 10> skill{};
  RECORD("ShortcutRec", skill);

  static int At(auto&& owner, int place) {
    const SkillBar bar = Of(owner)[0];
    return place >= 0 && place < int(bar.skill.size()) ? bar.skill[size_t(place)] : 0;
  }
  // The skills that auto-fight uses: all on the bar except the last.
  static std::vector<int32_t> ToChooseFrom(const Ref<NetObject>& owner) {
    const SkillBar bar = Of(owner)[0];
    const int places = std::clamp(owner->GetRecordColumnNum(Record) - 1, 0, int(bar.skill.size()));
    return {bar.skill.begin(), bar.skill.begin() + places};
  }
};

// The fighting styles that the player has learned.
struct KnownStyles : RecordOf<KnownStyles> {
  int32_t style = 0, fightPower = 0;
  RECORD("faction_active_rec", style, fightPower);
};

// The styles between which the player can change during a fight.
struct StylesInUse : RecordOf<StylesInUse> {
  int32_t style = 0;
  RECORD("faction_set_rec", style);
};

struct StyleSkills : RecordOf<StyleSkills> {  // the skills of all known styles
  int32_t style = 0, skill = 0, level = 0;
  int32_t progress = 0, most = 0;  // the progress towards the next level
  std::string name;
  RECORD("faction_skill_rec", style, skill, level, progress, most, name);
};

// The levels of the places of the bar. Row 0 is place 1.
struct SkillPlaces : RecordOf<SkillPlaces> {
  int32_t unused = 0, level = 0;
  RECORD("skill_slot_rec", unused, level);
};

struct KnownHeartMethods : RecordOf<KnownHeartMethods> {
  int32_t method = 0;
  RECORD("faction_combination_active_rec", method);
};
struct HeartMethodsInUse : RecordOf<HeartMethodsInUse> {
  int32_t method = 0;
  RECORD("faction_combination_set_rec", method);
};

struct Talents : RecordOf<Talents> {
  int32_t talent = 0;
  RECORD("GiftRec", talent);
};

struct CoolDowns : RecordOf<CoolDowns> {
  static constexpr int OfAll = 0;  // the category that blocks all skills
  int32_t category = 0;
  int64_t start = 0, end = 0;  // in the server's time
  RECORD("cooldown_rec", category, start, end);
};

struct PutOnSkillBar {
  int32_t place = 0;
  int32_t skill = 0;  // 0 empties the place
  COMMAND(CLIENT_CUSTOMMSG_SET_SHORTCUT, place, skill);
};
struct TrainSkillPlace {
  int32_t place = 0;  // from 1
  int32_t levels = 1;
  COMMAND(CLIENT_CUSTOMMSG_SKILL_SLOT_UPGRADE, place, levels);
};

struct LearnStyle {
  int32_t style = 0;
  COMMAND(CLIENT_CUSTOMMSG_FACTION_ACTIVE, style);
};
struct ChooseStyle {  // puts a style among those in use
  int32_t place = 0;  // from 1
  int32_t style = 0;
  COMMAND(CLIENT_CUSTOMMSG_FACTION_SET, place, style);
};
struct RaiseStyleSkill {
  int32_t skill = 0;
  COMMAND(CLIENT_CUSTOMMSG_FACTION_SKILL_UPGRADE, skill);
};
struct ResetStyle {  // sets all its skills back to the beginning
  int32_t style = 0;
  COMMAND(CLIENT_CUSTOMMSG_FACTION_RECOVERY, style);
};
struct HideStyleHint {  // hides the hint that its skills can be raised
  int32_t style = 0;
  COMMAND(CLIENT_CUSTOMMSG_FACTION_UPGRADE_REDPOINT_MASK, style);
};

struct UseHeartMethod {
  bool isUsed = false;
  int32_t method = 0;
  COMMAND(CLIENT_CUSTOMMSG_FACTION_COMBINATION_SET, isUsed, method);
};
struct TakeOfferedStyle {
  COMMAND(CLIENT_CUSTOMMSG_FACTION_SET_SWITCH);
};  // takes the better style that the server offers
struct UseMoreHeartMethods {
  COMMAND(CLIENT_CUSTOMMSG_FACTION_COMBINATION_NUM_UPGRADE);
};  // allows one more passive

struct LearnTalent {
  int32_t talent = 0;
  COMMAND(CLIENT_CUSTOMMSG_GIFT, talent);
};
struct TalentLearned {
  int32_t talent = 0;
  MESSAGE(SERVER_CUSTOMMSG_GIFT, talent);
};

/*
 * Answers from the player's current properties and the settings, and keeps no state of its own.
 */
#include "services/team.h"

#include "core/config/system_cfg.h"
#include "records/player_records.h"
#include "tables/named.h"

bool Team::Leads() {
  const int64_t leader = MainPlayer()->Get(prop::LeaderID);
  // Without the test for 0, two unset IDs would match and make the player a leader.
  return leader != 0 && leader == MainPlayer()->Get(prop::RGuid);
}
int Team::Target() {
  const int target = MainPlayer()->Get(prop::TeamTarget);
  return target == Named::BridgeForTwo ? 0 : target;
}
std::string Team::Bonus(int members) {
  if (members < 2 || members > 4) return "0";
  // The setting is a fraction: 0.5 for "team3" gives "50".
  return std::to_string(int(float(ParseDouble(SystemValue("exp", "team" + std::to_string(members)))) * 100));
}

Team::Place Team::PlaceOf(const TeamMembers& member) { return member.role < 1 ? Here : Place(member.distance); }
void Team::ShowPlace(WidgetOf<Text> text, Place place, int state) {
  if (place < Here || place > Away) return;
  // Here, Elsewhere and Away use the texts public_10 to public_12; any other place leaves the
  // widget as it was.
  SetText(text,
      Format("<color={0}>{1}</color>",
          {SystemValue("teamplayer", Format("line_state{0}", {state})),
              GameItemUtil::GetLanguage(Format("public_{0}", {9 + place}))}));
}
void Team::ShowLevel(WidgetOf<Text> text, WidgetOf<Node> star, int level, const std::string& format) {
  const int top = ParseInt(SystemValue("teamplayer", "levelicon"), 370);
  // With a top of 370, level 375 is shown as 5 with a star, while 370 itself stays 370.
  SetActive(star, level > top);
  SetTextFormat(text, format, {level > top ? level - top : level});
}
std::string Team::Profession(int profession, int stage) {
  return GameItemUtil::GetLanguage(Format("profession_{0}_{1}", {profession, stage}));
}

#include "services/team.h"

#include "core/config/system_cfg.h"
#include "records/player_records.h"
#include "tables/named.h"

bool Team::Leads() {
  const int64_t leader = MainPlayer()->Get(prop::LeaderID);
  return leader != 0 && leader == MainPlayer()->Get(prop::RGuid);
}
int Team::Target() {
  const int target = MainPlayer()->Get(prop::TeamTarget);
  return target == Named::BridgeForTwo ? 0 : target;
}
int Team::Players() {
  int players = 0;
  for (const TeamMembers& member : TeamMembers::Of(MainPlayer())) players += member.role > 0;
  return players;
}
bool Team::MayJoin() { return !Exists() || Players() <= 1; }
std::string Team::Bonus(int members) {
  const std::string share = members >= 2 ? SystemValue("exp", "team" + std::to_string(members)) : "";
  return std::to_string(int(ParseDouble(share) * 100 + 0.5));
}

Team::Place Team::PlaceOf(const TeamMembers& member) { return member.role < 1 ? Here : Place(member.distance); }
void Team::ShowPlace(WidgetOf<Text> text, Place place) {
  if (place < Here || place > Away) return;
  SetText(text, GameItemUtil::GetLanguage(Format("public_{0}", {9 + place})));
  Color color;
  Parse(SystemValue("teamplayer", Format("line_state{0}", {int(place)})), color);
  SetTextColor(text, color);
}
void Team::ShowLevel(WidgetOf<Text> text, WidgetOf<Node> star, int level) {
  const int top = ParseInt(SystemValue("teamplayer", "levelicon"));
  SetActive(star, level > top);
  SetText(text, Format("Lv.{0}", {level > top ? level - top : level}));
}
std::string Team::Profession(int profession, int stage) {
  return GameItemUtil::GetLanguage(Format("profession_{0}_{1}", {profession, stage}));
}

#include "services/team.h"

#include "core/config/system_cfg.h"
#include "records/player_records.h"
#include "tables/named.h"

bool Team::Leads() {
  const int64_t leader = MainPlayer()->GetPropLong("LeaderID");
  return leader != 0 && leader == MainPlayer()->GetPropLong("RGuid");
}
int Team::Target() {
  const int target = MainPlayer()->GetPropInt("TeamTarget");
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

Team::Place Team::PlaceOf(const TeamMembers& member) {
  if (member.role < 1) return Here;  // he goes with the team wherever it goes
  if (member.distance != Here) return member.distance == Elsewhere ? Elsewhere : Away;
  return member.scene == 0 || member.scene == GameItemUtil::GetSceneId() ? Here : Elsewhere;
}
void Team::ShowPlace(WidgetOf<Text> text, Place place) {
  SetText(text,
      GameItemUtil::GetLanguage(place == Here ? "public_10"
              : place == Elsewhere            ? "public_11"
                                              : "public_12"));
  Color color;
  Parse(SystemValue("teamplayer",
            place == Here       ? "line_state1"
                : place == Away ? "line_state2"
                                : "line_state3"),
      color);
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

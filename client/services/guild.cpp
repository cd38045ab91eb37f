/*
 * Turns guild positions, grades and ranks into texts or medals, with the words looked up by
 * number.
 */
#include "services/guild.h"

#include "core/texts/language.h"

std::string Guild::PositionText(int position) {
  return std::string(Trim(GameItemUtil::GetLanguage("FactionMember_" + std::to_string(position))));
}
std::string Guild::GradeText(int grade) {
  if (grade == guild_grade_unknow) return GameItemUtil::GetLanguage("NoPeople");
  return grade >= guild_grade_a && grade <= guild_grade_d
      ? std::string(Trim(GameItemUtil::GetLanguage("LeagueGrade_" + std::to_string(grade))))
      : "";
}

// Rank 2 clears the text and shows "ranking_list_2"; rank 4 shows "4" and hides the medal.
void Guild::ShowRank(WidgetOf<Text> text, WidgetOf<SImage> medal, int rank) {
  const bool hasMedal = rank <= 3;
  SetText(text, hasMedal ? "" : std::to_string(rank));
  if (medal) medal->node->SetActive(hasMedal);
  if (hasMedal) SetPhoto(medal, "ranking_list_" + std::to_string(rank));
}

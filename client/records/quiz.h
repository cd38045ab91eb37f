#pragma once  // To know the players of a quiz and their points: QuizRanks
// To ask and answer the questions of a quiz: QuestionAsked
#include "net/wire/said.h"
#include "records/rows.h"

struct QuizRanks : RecordOf<QuizRanks> {  // a record of the scene, the best player first
  int64_t role = 0;
  std::string name;
  int32_t score = 0, unused = 0;
  int64_t exp = 0;
  RECORD("question_rank_personal", role, name, score, unused, exp);
};
struct Drinkers : RecordOf<Drinkers> {  // a record of the scene: the drinks of each player at the banquet
  int64_t role = 0;
  int32_t drinks = 0;
  int64_t exp = 0;
  RECORD("question_drinking_rec", role, drinks, exp);
};

struct EnterQuiz {
  COMMAND(CLIENT_CUSTOMMSG_QUESTION_CLONE_APPLY);
};  // enters the quiz for everybody
struct EnterBanquet {
  COMMAND(CLIENT_CUSTOMMSG_QUESTION_GUILD_APPLY);
};  // enters the quiz of the player's guild
struct LeaveQuiz {
  COMMAND(CLIENT_CUSTOMMSG_QUESTION_QUIT);
};
struct DrinkAtBanquet {
  COMMAND(CLIENT_CUSTOMMSG_QUESTION_GUILD_DRINKING);
};
struct QuizBegins {
  int32_t seconds = 0;  // the time until it begins
  MESSAGE(SERVER_QUESTION_START, seconds);
};
struct QuestionAsked {
  int32_t number = 0, question = 0;
  int32_t left = 0, right = 0;  // the answers at the two places
  MESSAGE(SERVER_QUESTION_REFRESH, number, question, left, right);
};
struct AnswerQuestion {
  int32_t question = 0;
  int32_t answer = 0;  // 1 to 4; 0: the player withdraws the answer
  COMMAND(CLIENT_CUSTOMMSG_QUESTION_ANSWERED, question, answer);
};
struct QuestionAnswered {
  int32_t answer = 0;  // the right answer; at a banquet, the player's answer
  std::optional<int32_t> isRight;  // at a banquet: not 0 if it was right
  MESSAGE(SERVER_QUESTION_RESULT, answer, isRight);
};
struct QuizPrize {
  int32_t place = 0;
  std::string things;
  MESSAGE(SERVER_QUESTION_PRIZE, place, things);
};
struct QuizOver {
  MESSAGE(SERVER_QUESTION_FINISH);
};

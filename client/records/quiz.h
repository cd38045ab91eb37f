#pragma once  // Who is in a quiz, how well he does, and who has drunk at the banquet; what is asked and answered there: QuestionAsked
#include "net/wire/said.h"
#include "records/rows.h"

struct QuizRanks : RecordOf<QuizRanks> {  // of the scene, the best first
  int64_t role = 0;
  std::string name;
  int32_t score = 0, unused = 0;
  int64_t exp = 0;
  RECORD("question_rank_personal", role, name, score, unused, exp);
};
struct Drinkers : RecordOf<Drinkers> {  // of the scene
  int64_t role = 0;
  int32_t drinks = 0;
  int64_t exp = 0;
  RECORD("question_drinking_rec", role, drinks, exp);
};

struct EnterQuiz {
  COMMAND(CLIENT_CUSTOMMSG_QUESTION_CLONE_APPLY);
};  // for everybody,
struct EnterBanquet {
  COMMAND(CLIENT_CUSTOMMSG_QUESTION_GUILD_APPLY);
};  // and that of a guild
struct LeaveQuiz {
  COMMAND(CLIENT_CUSTOMMSG_QUESTION_QUIT);
};
struct DrinkAtBanquet {
  COMMAND(CLIENT_CUSTOMMSG_QUESTION_GUILD_DRINKING);
};
struct QuizBegins {
  int32_t seconds = 0;  // until then
  MESSAGE(SERVER_QUESTION_START, seconds);
};
struct QuestionAsked {
  int32_t number = 0, question = 0;
  int32_t left = 0, right = 0;  // which answers stand there
  MESSAGE(SERVER_QUESTION_REFRESH, number, question, left, right);
};
struct AnswerQuestion {
  int32_t question = 0;
  int32_t answer = 0;  // 1 to 4; 0: none any more
  COMMAND(CLIENT_CUSTOMMSG_QUESTION_ANSWERED, question, answer);
};
struct QuestionAnswered {
  int32_t answer = 0;  // the right one; at a banquet, what the player has said,
  std::optional<int32_t> isRight;  // and whether it is: any number but 0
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

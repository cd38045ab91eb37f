#pragma once  // To know the questions of a quiz, and its rules: QuestionBankCfgLoader, QuestionRuleCfgLoader
#include "core/config/loader_of.h"

struct QuestionBankCfg {
  FIELD(int, ID);
  NAMES(int, Type, "common_question_rule_cfg");  // the quiz that asks it
  NAMES(std::string, QuestionText, "text");
  NAMES(std::string, AnswerA, "text");
  NAMES(std::string, AnswerB, "text");
  NAMES(std::string, AnswerC, "text");
  NAMES(std::string, AnswerD, "text");
  NAMES(int, RightAnswer, "one of 1 2 3 4");     // 1 for A
};
using QuestionBankCfgLoader = LoaderOf<QuestionBankCfg, "common_question_bank_cfg">;

struct QuestionRuleCfg {
  FIELD(int, ID);                                   // 1 the quiz for everybody, 2 the guild's banquet
  FIELD(int, AskTime);                              // milliseconds to answer
  FIELD(int, IntervalTime);                         // milliseconds between two questions
  FIELD(int, QuestionNum);
  FIELD(std::string, LocationA);                    // where players stand to answer A: "42,1.2,48"
  FIELD(std::string, LocationB);
  FIELD(float, LocationRange);
  NAMES(int, SceneID, "scene");
  FIELD(std::string, EnterTime);
  FIELD(int, OpenTime);                             // seconds from the first player's entry to the first question
  NAMES(int, EventID, "event");
  FIELD(int, Score);                                // points for a right answer
  FIELD(int, YesExpPrize);                          // experience for a right answer, multiplied by the level
  FIELD(int, NoExpPrize);                           // experience for a wrong answer, multiplied by the level
  FIELD(int, RankPrize);                            // how many of the best players get ItemPrize
  NAMES(std::string, ItemPrize, "prize,count;");    // "20210041,1;20210003,5"
  NAMES(std::string, NoItemPrize, "prize,count;");  // for all other players
  NAMES(std::string, DrinkingItem, "prize,count;");
  FIELD(std::string, FinishTime);
  FIELD(std::string, GameFinish);
};
using QuestionRuleCfgLoader = LoaderOf<QuestionRuleCfg, "common_question_rule_cfg">;

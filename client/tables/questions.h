#pragma once  // The questions of a quiz, and its rules: QuestionBankCfgLoader, QuestionRuleCfgLoader
#include "core/config/loader_of.h"

struct QuestionBankCfg {
  FIELD(int, ID);
  FIELD(int, Type);                // of "common_question_rule_cfg": who asks it
  FIELD(std::string, QuestionText);
  FIELD(std::string, AnswerA);
  FIELD(std::string, AnswerB);
  FIELD(std::string, AnswerC);
  FIELD(std::string, AnswerD);
  FIELD(int, RightAnswer);  // 1 for A
};
using QuestionBankCfgLoader = LoaderOf<QuestionBankCfg, "common_question_bank_cfg">;

struct QuestionRuleCfg {
  FIELD(int, ID);                  // 1 the quiz for everybody, 2 the guild's banquet
  FIELD(int, AskTime);             // milliseconds
  FIELD(int, IntervalTime);        // between two questions
  FIELD(int, QuestionNum);
  FIELD(std::string, LocationA);   // "42,1.2,48": one stands there to answer
  FIELD(std::string, LocationB);
  FIELD(float, LocationRange);
  FIELD(int, SceneID);
  FIELD(std::string, EnterTime);
  FIELD(int, OpenTime);            // seconds from the first player to the first question
  FIELD(int, EventID);
  FIELD(int, Score);               // for a right answer
  FIELD(int, YesExpPrize);         // experience for it, times the level,
  FIELD(int, NoExpPrize);          // and for a wrong one
  FIELD(int, RankPrize);           // so many places get the things of ItemPrize,
  FIELD(std::string, ItemPrize);   // "20210041,1;20210003,5"
  FIELD(std::string, NoItemPrize); // the others those
  FIELD(std::string, DrinkingItem);
  FIELD(std::string, FinishTime);
  FIELD(std::string, GameFinish);
};
using QuestionRuleCfgLoader = LoaderOf<QuestionRuleCfg, "common_question_rule_cfg">;

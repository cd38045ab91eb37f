/*
 * Registers the loaders for quiz questions and for quiz rules.
 */
#include "tables/questions.h"

REGISTER(QuestionBankCfgLoader);
REGISTER(QuestionRuleCfgLoader);

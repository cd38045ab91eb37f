#include "tables/guild.h"

#include "tables/formula_parser.h"

REGISTER(GuildCfgLoader);
REGISTER(GuildLevelCfgLoader);
REGISTER(GuildPropCfgLoader);

int GuildPropCfg::CostAt(int level) const { return int(FormulaParserManager::CalcFormula({{"Level", float(level)}}, UpgradeExp)); }

#include "tables/formulas.h"

REGISTER(FormulaCfgLoader);

Row<FormulaCfg> FormulaCfgLoader::GetConfig(int id, int level) const {
  auto found = rows_.find(id);
  if (found == rows_.end()) return nullptr;
  int before = 0;
  for (const FormulaCfg& row : found->second) {
    if (before <= level && level <= row.Level) return &row;
    before = row.Level;
  }
  return nullptr;
}

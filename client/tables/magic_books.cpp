/*
 * Finds a level of a book by searching the rows grouped under that book.
 */
#include "tables/magic_books.h"

REGISTER(MagicBookMainCfgLoader);
REGISTER(MagicBookSkillCfgLoader);
REGISTER(MagicBookLevelCfgLoader);

Row<MagicBookLevel> MagicBookLevelCfgLoader::GetMagicBookLevelByIdAndLevel(int book, int level) const {
  if (auto levels = GetConfig(book))
    for (const MagicBookLevel& row : *levels)
      if (row.Level == level) return &row;
  return nullptr;
}
int MagicBookLevelCfgLoader::GetMaxMagicBookLevelByID(int book) const {
  auto levels = GetConfig(book);
  // Levels start at 0 without gaps, so 11 rows mean that the highest is 10.
  return levels ? int(levels->size()) - 1 : 0;
}

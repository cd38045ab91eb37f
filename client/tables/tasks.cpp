/*
 * Splits the chapter texts of a quest and pads them to exactly three, so that they can be read by
 * index.
 */
#include "tables/tasks.h"

#include "base/text.h"

REGISTER(TaskMainCfgLoader);
REGISTER(RingMainCfgLoader);

void TaskMainCfgLoader::ReadRow(TaskMainCfg& row) {
  constexpr size_t texts = 3;
  if (row.chapterInfo.size() > texts) throw std::runtime_error("a chapter with more than three texts");
  row.chapterInfo.resize(texts);
  LoaderOf::ReadRow(row);
}

void TaskMainCfg::Init() {
  const auto parts = SplitList(showchapter, ',');
  if (parts.size() > 2) chapterInfo.assign(parts.begin(), parts.begin() + 3);
}

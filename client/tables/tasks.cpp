#include "tables/tasks.h"

#include "base/text.h"

REGISTER(TaskMainCfgLoader);
REGISTER(RingMainCfgLoader);

void TaskMainCfg::Init() {
  const auto parts = SplitList(showchapter, ',');
  if (parts.size() > 2) chapterInfo.assign(parts.begin(), parts.begin() + 3);
}

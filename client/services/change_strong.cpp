/*
 * Finds the ways to become stronger whose red point is lit, and opens the panels of the one that
 * is clicked. Each way is a table row with a list of words per panel: the panel's name, then its
 * arguments.
 */
#include "services/change_strong.h"

#include "core/panels.h"
#include "net/things_in.h"
#include "records/red_points.h"

REGISTER(ChangeStrongManager);

static bool IsLit(int point) { return RedPointStates::Find(MainPlayer(), point)->lit > 0; }

std::vector<int> ChangeStrongManager::CheckChangeStrong() {
  std::vector<int> ways;
  for (auto& [id, way] : ConfigManager::Get<ChangeStrongLoader>()->GetChangeStrongCfgs())
    if (IsLit(way.RedPointID)) ways.push_back(id);
  return ways;
}

Ref<NetObject> ChangeStrongManager::GetCurBeauty() {
  const auto all = ThingsIn({VIEW_ID_PET_BOX, VIEW_ID_PET_BAG});
  return all.empty() ? nullptr : all.front();
}

void ChangeStrongManager::ClickChangeStrong(int id) {
  if (Row<ChangeStrong> way = ConfigManager::Get<ChangeStrongLoader>()->GetConfig(id))
    Instance()->StartRoutine(Instance()->Open(way));
}
Routine ChangeStrongManager::Open(Row<ChangeStrong> way) {
  // The smaller count wins: with a panelsLength of 3 but two lists of words, only two are read.
  for (int i = 0; i < std::min(way->panelsLength, int(way->panelArgss.size())); ++i) {
    const auto& words = way->panelArgss[size_t(i)];
    if (words.empty()) continue;
    co_await NextFrame();
    PooledList args;
    // This panel is given the companion as an object; its other words are ignored.
    if (words[0] == "BeautyPrimordialUIPanel") args->AddObject(GetCurBeauty());
    else
      for (size_t word = 1; word < words.size(); ++word) args->AddString(words[word]);
    OpenPanel(words[0], UILAYER::NORMAL, args);
  }
}

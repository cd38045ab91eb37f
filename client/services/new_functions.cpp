#include "services/new_functions.h"

#include "net/net_object_manager.h"
#include "tables/functions.h"

namespace {
constexpr const char *ofNews = "NewFunctionRecord", *ofButtons = "ButtonControlRecord";

// The rows of two numbers of a record, until one is taken.
template <class Take> bool AnyRow(const char* record, Take take) {
  Ref<NetObject> player = MainPlayer();
  for (int row = 0; player && row < player->GetRecordRowNum(record); ++row)
    if (take(player->GetRecordValue(record, row, 0).GetInt(), player->GetRecordValue(record, row, 1).GetInt())) return true;
  return false;
}
Row<ButtonControl> RowOf(int function) { return ConfigManager::Get<ButtonControlCfgLoader>()->GetValue(function); }
}  // namespace

std::vector<int> NewFunctions::Pending() {
  std::vector<int> pending;
  AnyRow(ofNews, [&](int function, int shown) {
    if (function > 0 && shown == 0) pending.push_back(function);
    return false;
  });
  return pending;
}
bool NewFunctions::WasShown(int function) {
  return AnyRow(ofNews, [&](int id, int shown) { return id == function && shown == 1; });
}
int NewFunctions::Next() {
  int next = 0;
  AnyRow(ofButtons, [&](int function, int status) {
    Row<ButtonControl> row = status != int(ButtonStatus::ButtonStatus_OK) ? RowOf(function) : nullptr;
    if (row && row->RightTips == 1) next = function;
    return next != 0;
  });
  return next;
}
bool NewFunctions::IsAnyFlying() {
  return AnyRow(ofButtons, [](int, int status) { return status == int(ButtonStatus::ButtonStatus_Fly); });
}
bool NewFunctions::IsAnnounced(int function) {
  Row<ButtonControl> row = RowOf(function);
  return row && row->NewFunID > 1;
}

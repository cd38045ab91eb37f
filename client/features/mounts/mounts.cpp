/*
 * Finds the player's mount and its table row, reads its stats for display, and adjusts a figure's
 * camera. MountRow passes a missing mount on as a missing row, so callers can test the row alone
 * before they build MountValues.
 */
#include "features/mounts/mounts.h"

#include "core/helpers/convert.h"
#include "records/equipment.h"
#include "tables/bosses.h"
#include "tables/property_texts.h"
#include "ui/red_points/red_points.h"

Ref<NetObject> CurrentMount() { return NetObjectManager::GetNetObject(VIEW_ID_MOUNT_BOX, 1); }
Row<MountAttributeCfg> MountRow(const Ref<NetObject>& mount) {
  return mount ? ConfigManager::Get<MountAttributeCfgLoader>()->GetConfig(mount->ConfigID()) : nullptr;
}
bool HasNews(std::string_view panel, int part) {
  const std::vector<int> lit = GameItemUtil::GetRedPointDic(panel);
  return std::ranges::find(lit, part) != lit.end();
}

// Needs a mount, since speed is read from it without a test.
MountValues::MountValues(const Ref<NetObject>& mount) {
  auto value = [&](int row) { return AddedProperties::Of(mount)[row].value; };
  health = value(0);
  attack = value(1);
  defence = value(2);
  speed = float(GameItemUtil::GetPropertyValue(mount->Get(prop::AddProp3)));
}

void FigureFrame::Fit(const Ref<UIModel>& stage, int figure) {
  if (!stage) return;
  // The sheet's own camera is stored once, before the first change overwrites it.
  if (!std::exchange(isKnown_, true)) {
    size_ = stage->cameraOrthographicSize();
    place_ = stage->cameraPos();
  }
  auto row = ConfigManager::Get<BossCloneLoader>()->GetConfigForModel(figure);
  if (!row) return;
  stage->cameraOrthographicSize(row->Size > 0 ? row->Size : size_);
  stage->cameraPos(row->Position.empty() ? place_ : GameConvert::Vector3Convert(row->Position, ','));
}

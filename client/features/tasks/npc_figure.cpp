/*
 * Chooses by an NPC's table row between an object of its own config and a player's role dressed in
 * separate parts.
 */
#include "features/tasks/npc_figure.h"

#include "net/net_object_manager.h"
#include "tables/npcs.h"
#include "tables/roles.h"

Ref<NetObject> MakeNpcFigure(int npc) {
  auto row = FindNpc(npc);
  if (!row) return nullptr;
  if (row->WingModel <= 0 && row->EquipModel <= 0) return NetObjectManager::CreateClientObject(npc);
  // With "hero,12", "hero" finds the role and 12 becomes the head, which may be left out.
  const auto parts = Split(row->ModelName, ',');
  Row<RoleKeyCfg> role =
      parts.empty() ? nullptr : ConfigManager::Get<RoleKeyCfgLoader>()->GetConfigByShowBone(parts[0]);
  if (!role) return nullptr;
  // TaskCameraPanel tells dressed figures by config ID 0.
  Ref<NetObject> figure = NetObjectManager::CreateClientObject(0);
  figure->Set(prop::RoleKey, role->ID);
  figure->Set(prop::Prof, role->Prof);
  figure->Set(prop::Wing, row->WingModel);
  figure->Set(prop::Body, row->EquipModel);
  if (parts.size() > 1) figure->Set(prop::Head, ParseInt(parts[1]));
  return figure;
}

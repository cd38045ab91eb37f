#include "kits/companions/companion_figure.h"

#include "entity/registry/entity_default_prop_manager.h"
#include "figures/render_texture_manager.h"
#include "net/net_object_manager.h"
#include "tables/bosses.h"

void ShowCompanion(const Ref<RenderRotation>& widget, int id, const std::string& panel) {
  if (!widget) return;
  const Vec3 place = ConfigManager::Get<BossCloneLoader>()->GetRenderPos(id);
  const bool fits = place == Vec3(0);  // without a position in the table, the camera fits the whole model
  const bool isPerson = EntityDefaultPropManager::GetDefaultIntProperty(id, "NPCType") == 1;
  const Vec3 turned(isPerson ? 0.2f : 0.7f, 0, 0);  // animals are shown from the side
  RenderTextureManager::ClearMultiRender(panel);
  widget->SetRenderObject(
      RenderTextureManager::RenderMultiEntity(NetObjectManager::CreateClientObject(id), place, turned, panel, fits));
}

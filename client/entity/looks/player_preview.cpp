#include "entity/looks/player_preview.h"

#include "core/helpers/layer.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "net/net_object_manager.h"
#include "records/skills.h"
#include "scenes/main_view.h"
#include "tables/tricks.h"

// Removed last, because until then no code may take the preview's gear for the player's own.
static constexpr const char* Dressed = "FacadePlayerClone";

static void PutOnLayer(int layer) {
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  if (!player) return;
  player->SetLayer(layer);
  player->RefreshShadowSettings();  // also updates the player's weapons
}

PlayerPreview::PlayerPreview(bool alone) : player_(MainPlayer()), isAlone_(alone) {
  if (!alone) return;
  if (player_) Wear(Dressed, true);
  MainViewLayers::Show(MainView::Stage);
  PutOnLayer(Layer::FacadeLayer);  // the only layer that is drawn
}

PlayerPreview::~PlayerPreview() {
  if (!NetObjectManager::Existing() || !EntityManager::Existing()) return;  // the game is closing
  if (isAlone_) MainViewLayers::End(MainView::Stage);
  if (!player_) return;
  for (auto& [property, value] : before_)
    if (property != Dressed) Restore(property, value);
  if (isAlone_) Restore(Dressed, before_[Dressed]);
  SkillBar::Of(player_).Clear();  // removes the client's bar, which hid the server's
  if (isAlone_) PutOnLayer(Layer::Player);
}
void PlayerPreview::Keep() {
  std::erase_if(before_, [](auto& worn) { return worn.first != Dressed; });
}

void PlayerPreview::Restore(const std::string& property, const Variant& value) {
  if (value.IsEmpty()) player_->RemoveProperty(property);
  else player_->SetProperty(property, value);
}
void PlayerPreview::Wear(const std::string& property, Variant value) {
  before_.try_emplace(property, player_->GetProperty(property));
  player_->SetProperty(property, std::move(value));
}

void PlayerPreview::Show(int style) {
  if (!player_) return;
  auto row = ConfigManager::Get<TricksMainCfgLoader>()->GetConfig(style);
  Wear("Faction", style);
  Wear("Weapon", row ? row->GiveWeapon : 0);
  Wear("Controller", std::to_string(style) + "_boy");  // replaced by the controller for the player's sex
  SkillBar bar;
  for (size_t place = 0; int position : {0, 1, 2, 3, 5})
    if (int skill = ConfigManager::Get<TricksPropCfgLoader>()->GetSkillIdByPos(style, position))
      bar.skill[place++] = skill;
  SkillBar::Of(player_).Clear();
  SkillBar::Of(player_).Add(bar);
}

#include "entity/looks/player_preview.h"

#include "core/helpers/layer.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "net/net_object_manager.h"
#include "records/skills.h"
#include "scenes/main_view.h"
#include "tables/tricks.h"

// last of all: until then nobody takes what he wears for his own
static constexpr const char* Dressed = "FacadePlayerClone";

static void PutOnLayer(int layer) {
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  if (!player) return;
  player->SetLayer(layer);
  player->RefreshShadowSettings();  // also of what it carries
}

PlayerPreview::PlayerPreview(bool alone) : player_(MainPlayer()), isAlone_(alone) {
  if (!alone) return;
  if (player_) Wear(Dressed, true);
  MainViewLayers::Show(MainView::Stage);
  PutOnLayer(Layer::FacadeLayer);  // which is all that is seen
}

PlayerPreview::~PlayerPreview() {
  if (!NetObjectManager::Existing() || !EntityManager::Existing()) return;  // the game ends
  if (isAlone_) MainViewLayers::End(MainView::Stage);
  if (!player_) return;
  for (auto& [property, value] : before_)
    if (property != Dressed) Restore(property, value);
  if (isAlone_) Restore(Dressed, before_[Dressed]);
  SkillBar::Of(player_).Clear();  // the client's own, which lay over the server's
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
  Wear("Controller", std::to_string(style) + "_boy");  // figures take the one of their own sex
  SkillBar bar;
  for (size_t place = 0; int position : {0, 1, 2, 3, 5})
    if (int skill = ConfigManager::Get<TricksPropCfgLoader>()->GetSkillIdByPos(style, position))
      bar.skill[place++] = skill;
  SkillBar::Of(player_).Clear();
  SkillBar::Of(player_).Add(bar);
}

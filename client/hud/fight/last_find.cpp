#include "core/panels.h"
#include "core/texts/language.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "services/finds_today.h"
#include "tables/boss_areas.h"

// Whoever fights by himself doesn't go on once the great beasts around him leave him nothing more today: the one that
// he has just felled will be back, and wait for him. To strike it all the same takes a tap.
class LastFind : public ManagerTemplate<LastFind> {
  static constexpr double counted = 0.5;  // seconds, until the server has told what a victory was worth

  void OnUpdate() override {
    const Ref<PlayerEntity> player = EntityManager::MainPlayer();
    if (!player) return;
    if (foe_ && foe_->IsDead()) {
      fallen_ = BossAreas::PageOf(foe_->ConfigID());
      fellAt_ = FrameClock::Now();
      foe_ = nullptr;
    }
    if (const Ref<BaseEntity> target = player->Target(); target && !target->IsDead()) foe_ = target;
    if (fallen_ == 0 || FrameClock::Now() - fellAt_ < counted) return;
    if (!FindsToday::AreOver(std::exchange(fallen_, 0)) || !player->DoesAlone().tree) return;
    CallPanel("DualTouchPanel", "EndAutoFight");
    GameItemUtil::ShowSystemMessageByLanguage("fight_auto_for_nothing");
  }

  Ref<BaseEntity> foe_;
  int fallen_ = 0;  // the page that lists it; 0: none
  double fellAt_ = 0;
};
REGISTER(LastFind);

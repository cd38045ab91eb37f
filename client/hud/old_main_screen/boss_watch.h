#pragma once  // Old main screen: the game opens CityRoleUIPanel and those beside it, see client/hud/README.md
#include "entity/base/base_entity.h"
#include "hud/role/boss_bar.h"
#include "net/subscriptions.h"
#include "ui/manifest.h"

// Shows the health of the boss near the player, even if it isn't the player's target.
class BossWatch : public Component {
 public:
  struct Manifest {
    WIDGET(Rect, bloodParent);
    WIDGET(Image, frontBlood);
    WIDGET(Image, backBlood);
    WIDGET(Image, tailBlood);
  };
  void SetUp(const Manifest& widgets);
  void Begin();  // lists the bosses that are already there
  const Ref<BaseEntity>& Target() const { return target_; }  // none: no boss is shown

 protected:
  void OnUpdate() override;

 private:
  void OnEntityCreated(GameEventTypes, QuickVarList& args) {
    const auto [entity] = ArgumentsAs<Ref<BaseEntity>>(args);
    Add(entity);
  }
  void Add(const Ref<BaseEntity>& entity);
  void Show(const Ref<BaseEntity>& boss);
  void Hide();
  void HPChanged(Ref<NetObject>, const std::string& name, const Variant& before, const Variant& now);

  Manifest ui;
  Ref<BossBar> bar_;
  std::vector<Ref<BaseEntity>> cloneBoss_;  // the last one is the newest, and shown first
  Ref<BaseEntity> target_;
  BossSections sections_;
  int left_ = 0;  // the number of sections left
  bool isShown_ = false;
  Subscriptions entities_, health_;
};

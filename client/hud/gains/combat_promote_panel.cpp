#include "play/state/scene_data_manager.h"
#include "ui/effects/ui_effect.h"
#include "ui/motion/simple_tween.h"
#include "ui/panel.h"

struct CombatPromotePanelManifest {
  WIDGET(Rect, m_mainView);
  WIDGET(Rect, m_effect);
  WIDGET(Text, m_fightPower);
};

// "+400", for a moment, when the player has become stronger.
class CombatPromotePanel : public UIBase {
  CombatPromotePanelManifest ui;
  Ref<NetObject> m_player = MainPlayer();

  void Init() override {
    ReadManifest(ui);
    SetActive(ui.m_mainView, false);
  }
  void Register() override { Listen(m_player, {this, &CombatPromotePanel::PlayerPropChange}); }
  void OnDisable() override { SetActive(ui.m_mainView, false); }

  void PlayerPropChange(Ref<NetObject>, const std::string& name, const Variant& before, const Variant& now) {
    const int64_t rise = now.GetInt64() - before.GetInt64();
    if (name != prop::FightPower || rise <= 0 || !node->IsActive() || SceneDataManager::IsCreateRole()) return;
    SetActive(ui.m_mainView, true);
    SetTextFormat(ui.m_fightPower, "+{0}", {rise});
    if (ui.m_mainView)
      SetSimpleTweenResetPlay(Ref<Node>(ui.m_mainView->node), {this, &CombatPromotePanel::OnAnimationFinish});
    PlayEffect();
  }
  OPERATION(PlayEffect);  // for clips that call them at their marks
  OPERATION(OnAnimationFinish);
  void PlayEffect() { PlayUIEffect(8000044, ui.m_effect, SortTypeEnum::FRONT, true); }
  void OnAnimationFinish() { SetActive(ui.m_mainView, false); }
};
REGISTER(CombatPromotePanel);

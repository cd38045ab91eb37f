/*
 * Watches the player's properties and shows by how much FightPower has risen. Where the node has
 * an Animator, its clip moves the pop-up and calls the handlers; otherwise a tween does, and the
 * effect is started here. Either way OnAnimationFinish hides the pop-up, and OnDisable does so if
 * the panel goes away before that.
 */
#include "platform/anim/animator.h"
#include "play/state/scene_data_manager.h"
#include "ui/effects/ui_effect.h"
#include "ui/motion/simple_tween.h"
#include "ui/panel.h"

struct CombatPromotePanelManifest {
  WIDGET(Rect, m_mainView);
  WIDGET(Rect, m_effect);
  WIDGET(Text, m_fightPower);
};

// Shows "+400" for a moment when the player has become stronger.
class CombatPromotePanel : public UIBase {
  CombatPromotePanelManifest ui;
  Ref<NetObject> player_ = MainPlayer();
  Ref<Animator> fightAnimator_;  // none: a tween moves the pop-up

  void Init() override {
    ReadManifest(ui);
    fightAnimator_ = node->Get<Animator>();
    SetActive(ui.m_mainView, false);
  }
  void Register() override { Listen(player_, {this, &CombatPromotePanel::PlayerPropChange}); }
  void OnDisable() override { SetActive(ui.m_mainView, false); }

  void PlayerPropChange(Ref<NetObject>, const std::string& name, const Variant& before, const Variant& now) {
    const int64_t rise = now.GetInt64() - before.GetInt64();
    if (name != prop::FightPower || rise <= 0 || !node->IsActive() || SceneDataManager::IsCreateRole()) return;
    if (!ui.m_mainView) return;
    const Ref<Node> popUp(ui.m_mainView->node);
    // Must be read before the pop-up is switched on, or a new one couldn't be told from one that
    // is still running.
    const bool isShown = popUp->IsActiveSelf();
    popUp->SetActive(true);
    SetTextFormat(ui.m_fightPower, "+{0}", {rise});
    if (!fightAnimator_) {
      SetSimpleTweenResetPlay(popUp, {this, [this] { OnAnimationFinish(0); }});
      PlayEffect(0);
    } else if (isShown) {
      // Plays the running state again from its beginning, with the new number: "+400" followed by
      // a rise of 50 becomes "+50", not a sum.
      fightAnimator_->Play(fightAnimator_->Current().state, 0, 0);
    } else {
      fightAnimator_->SetTrigger("play");
    }
  }
  HANDLER(PlayEffect);  // the clip calls both at its marks
  HANDLER(OnAnimationFinish);
  void PlayEffect(int) { PlayUIEffect(8000044, ui.m_effect, SortTypeEnum::FRONT, true); }
  void OnAnimationFinish(int) { SetActive(ui.m_mainView, false); }
};
REGISTER(CombatPromotePanel);

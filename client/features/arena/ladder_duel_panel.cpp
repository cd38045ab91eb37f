// A duel of the ladder: the health of both players, and the results of the rounds.
#include "entity/registry/entity_manager.h"
#include "entity/base/base_entity.h"
#include "hud/role/vitals.h"
#include "records/events.h"
#include "records/sides.h"
#include "ui/panel.h"

struct CrossServerCombatPanelManifest {
  WIDGET(Rect, roundSettleMent);
  WIDGET(Rect, victory);
  WIDGET(Rect, fail);
  WIDGET(SImage, countDownNum);  // the number of the next round
  WIDGET(Text, round);
};

class CrossServerCombatPanel : public UIBase {
  OPERATION(TimeEnd);  // to be called when one of the scene's timers ends

 public:
  FIELD(Refs<Node>, m_roundBg);    // the background of each round, in order
  FIELD(Refs<Text>, m_roundText);  // the result of each round
  FIELD(Ref<Slider>, m_hpSliderSelf);
  FIELD(Ref<Text>, m_hpSliderTextSelf);
  FIELD(Ref<Slider>, m_mpSliderSelf);
  FIELD(Ref<Text>, m_mpSliderTextSelf);
  FIELD(Ref<Node>, m_roleNameSelf);
  FIELD(Ref<Node>, m_roleLevelSelf);
  FIELD(Ref<SImage>, m_roleIconSelf);
  FIELD(Ref<Slider>, m_hpSlider);  // these are for the player's target
  FIELD(Ref<Text>, m_hpSliderText);
  FIELD(Ref<Slider>, m_mpSlider);
  FIELD(Ref<Text>, m_mpSliderText);
  FIELD(Ref<Node>, m_roleName);
  FIELD(Ref<Node>, m_roleLevel);
  FIELD(Ref<SImage>, m_roleIcon);

 private:
  CrossServerCombatPanelManifest ui;
  Ref<NetObject> scene_ = NetObjectManager::Scene(), player_ = MainPlayer();
  int nextRound_ = 0;  // the next round whose result comes

  void Init() override {
    ReadManifest(ui);
    SetActive({node, "target"}, false);  // until the player has a target
  }
  void OnStart() override { CallPanel("CloneCommonPanel", "SetTimeEnd", {uiName, "TimeEnd"}); }
  void Register() override {
    Listen(scene_, prop::Temp1, {this, [this] { Settle(RedSide); }});
    Listen(scene_, prop::Temp2, {this, [this] { Settle(BlueSide); }});
  }

  void OnUpdate() override {
    Show(*player_, m_hpSliderSelf, m_hpSliderTextSelf, m_mpSliderSelf, m_mpSliderTextSelf, m_roleNameSelf,
        m_roleLevelSelf, m_roleIconSelf);
    Ref<BaseEntity> target = EntityManager::GetEntity(player_->Get(prop::Target));
    if (!target) return;  // the last target stays shown
    SetActive({node, "target"}, true);
    Show(*target->netObject, m_hpSlider, m_hpSliderText, m_mpSlider, m_mpSliderText, m_roleName, m_roleLevel,
        m_roleIcon);
  }
  static void Show(NetObject& who, const Ref<Slider>& health, const Ref<Text>& healthText, const Ref<Slider>& strength,
      const Ref<Text>& strengthText, const Ref<Node>& name, const Ref<Node>& level, const Ref<SImage>& face) {
    ShowHealth(health, healthText, who);
    ShowStrength(strength, strengthText, who);
    SetText(name, PlainText(who.Get(prop::Name)));
    SetText(level, who.Get(prop::Level));
    SetPhoto(face, who.Get(prop::Sex) != 0 ? "icon_role_2" : "icon_role_1");
  }

  bool HasWon(int camp) const { return (player_->Get(prop::Camp) == RedSide) == (camp == RedSide); }
  // Shows a round's result. One of the two sides has won it.
  void Settle(int camp) {
    const bool hasWon = HasWon(camp);
    const auto round = size_t(nextRound_++);
    SetActive(ui.roundSettleMent, true);
    SetActive(ui.victory, hasWon);
    SetActive(ui.fail, !hasWon);
    for (size_t i = 0; i < m_roundBg.size(); ++i) SetActive(m_roundBg[i], i == round);
    if (round < 2) {
      SetText(ui.round, GetLanguageText(Format("cross_server_ui_0{0}", {int(round) + 2})));
      SetPhoto(ui.countDownNum, Format("makino_num_0{0}", {int(round) + 2}));
    }
    if (round < m_roundText.size()) {
      SetActive(m_roundText[round], true);
      SetText(m_roundText[round], GetLanguageText(hasWon ? "system_ui_auto_469" : "system_ui_auto_470"));
    }
  }
  void TimeEnd() { SetActive(ui.roundSettleMent, false); }
};
REGISTER(CrossServerCombatPanel);

// A duel of the ladder: both with what is left of them, and how the rounds have ended.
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
  WIDGET(SImage, countDownNum);  // the coming round
  WIDGET(Text, round);
};

class CrossServerCombatPanel : public UIBase {
  OPERATION(TimeEnd);  // a timer of the place is over

 public:
  FIELD(Refs<Node>, m_roundBg);    // of each round, in their order
  FIELD(Refs<Text>, m_roundText);  // how it has ended
  FIELD(Ref<Slider>, m_hpSliderSelf);
  FIELD(Ref<Text>, m_hpSliderTextSelf);
  FIELD(Ref<Slider>, m_mpSliderSelf);
  FIELD(Ref<Text>, m_mpSliderTextSelf);
  FIELD(Ref<Node>, m_roleNameSelf);
  FIELD(Ref<Node>, m_roleLevelSelf);
  FIELD(Ref<SImage>, m_roleIconSelf);
  FIELD(Ref<Slider>, m_hpSlider);  // of whom he looks at
  FIELD(Ref<Text>, m_hpSliderText);
  FIELD(Ref<Slider>, m_mpSlider);
  FIELD(Ref<Text>, m_mpSliderText);
  FIELD(Ref<Node>, m_roleName);
  FIELD(Ref<Node>, m_roleLevel);
  FIELD(Ref<SImage>, m_roleIcon);

 private:
  CrossServerCombatPanelManifest ui;
  Ref<NetObject> m_scene = NetObjectManager::Scene(), m_player = MainPlayer();
  int m_curIndex = 0;  // the next round to be decided

  void Init() override {
    ReadManifest(ui);
    SetActive({node, "target"}, false);  // as long as there is none
  }
  void OnStart() override { CallPanel("CloneCommonPanel", "SetTimeEnd", {uiName, "TimeEnd"}); }
  void Register() override {
    Listen(m_scene, prop::Temp1, {this, [this] { Settle(RedSide); }});
    Listen(m_scene, prop::Temp2, {this, [this] { Settle(BlueSide); }});
  }

  void OnUpdate() override {
    Show(*m_player, m_hpSliderSelf, m_hpSliderTextSelf, m_mpSliderSelf, m_mpSliderTextSelf, m_roleNameSelf,
        m_roleLevelSelf, m_roleIconSelf);
    Ref<BaseEntity> target = EntityManager::GetEntity(m_player->Get(prop::Target));
    if (!target) return;  // who was there last stays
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

  bool HasWon(int camp) const { return (m_player->Get(prop::Camp) == RedSide) == (camp == RedSide); }
  // A round is won by one of the camps.
  void Settle(int camp) {
    const bool hasWon = HasWon(camp);
    const auto round = size_t(m_curIndex++);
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

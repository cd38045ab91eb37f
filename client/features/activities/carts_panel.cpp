/*
 * Shows the hours of three carts, highlights the one that is waiting now, and sends the player on
 * the way to a cart through a hyperlink. The hours are checked against the server's time once,
 * when the panel opens, so the highlight doesn't move on while it stays open.
 */
#include "behaviour/links/hyperlink_manager.h"
#include "net/server_time_manager.h"
#include "tables/scene_kind.h"
#include "ui/bindings/player_label.h"
#include "ui/dialogs/text_panels.h"
#include "ui/motion/simple_tween.h"

struct ExpressTaskPanelManifest {
  WIDGET(TriggerListener, m_exit);
  WIDGET(TriggerListener, m_left);
  WIDGET(TriggerListener, m_right);
  WIDGET(TriggerListener, m_des);
  WIDGET(SimpleTween, tween_1);
  WIDGET(SimpleTween, tween_2);
  WIDGET(SimpleTween, tween_3);
  WIDGET(UILabelParse, parse_1);  // has the key of the cart's hours, "10:00-10:30"
  WIDGET(UILabelParse, parse_2);
  WIDGET(UILabelParse, parse_3);
  WIDGET(Text, text_1);
  WIDGET(Text, text_2);
  WIDGET(Text, text_3);
};

// The carts: when they wait for players, and the way to them.
class ExpressTaskPanel : public UIBase {
  ExpressTaskPanelManifest ui;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.m_exit, {this, [this] { Close(); }});
    SetBtnClick(ui.m_left, {this, [this] { SetOut(16011294); }});
    SetBtnClick(ui.m_right, {this, [this] { SetOut(16011584); }});
    ExplainOnClick(ui.m_des, "Escort_rule");
  }
  void OnStart() override {
    // The times are compared as text, which works because both parts have two digits: "09:05"
    // comes before "10:00". The hours in the language table need the same format.
    const std::string now = ServerTimeManager::GetCurrDateTime().ToString("HH:mm");
    const std::tuple<Ref<UILabelParse>, Ref<Text>, Ref<SimpleTween>> windows[] = {
        {ui.parse_1, ui.text_1, ui.tween_1}, {ui.parse_2, ui.text_2, ui.tween_2}, {ui.parse_3, ui.text_3, ui.tween_3}};
    // All texts are written plainly first, which removes a highlight left from an earlier opening.
    for (auto& [parse, text, tween] : windows) SetText(text, parse ? GetLanguageText(parse->language) : "");
    for (auto& [parse, text, tween] : windows) {
      const std::string hours = parse ? GetLanguageText(parse->language) : "";
      const auto ends = Split(hours, '-');
      // The start belongs to the window and the end doesn't: "10:00-10:30" matches at 10:00 but no
      // longer at 10:30. Text that isn't two parts around a dash is skipped.
      if (ends.size() != 2 || now < ends[0] || now >= ends[1]) continue;
      SetText(text, Format("<color=#009900>{0}</color>", {hours}));
      if (tween) tween->Play();
      // Only the first window that matches is highlighted.
      return;
    }
  }
  void OnDisable() override {
    for (const Ref<SimpleTween>& tween : {ui.tween_1, ui.tween_2, ui.tween_3})
      if (tween) tween->Reset();
  }
  void SetOut(int link) {
    // In such a scene the click has no effect, and the panel stays open.
    if (IsFBScene()) return;
    HyperlinkManager::BeginHyperlink(link);
    Close();
  }
};
REGISTER(ExpressTaskPanel);

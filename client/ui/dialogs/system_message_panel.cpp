#include <deque>

#include "core/texts/markup.h"
#include "platform/text/markup.h"
#include "platform/widgets/canvas.h"
#include "platform/widgets/layout.h"
#include "records/notices.h"
#include "ui/openings/runes.h"
#include "ui/panel.h"
#include "ui/panels/panel_manager.h"

struct SystemMessagePanelManifest {
  WIDGET(Rect, lines);  // holds three of them, each with its text in "Text"
  WIDGET(Rect, tipBox);
  WIDGET(Text, tip);    // scrolls through it
};

// Lies above everything in every scene: short notices that float for a moment, and tips of the server that
// scroll by, one after the other.
class SystemMessagePanel : public UIBase {
  static constexpr float kTipSpeed = 500;  // canvas units a second
  SystemMessagePanelManifest ui;
  std::map<const Node*, float> shownFor_;  // seconds, by line
  std::deque<std::string> tips_;
  float tipTime_ = -1;  // since it began to scroll; below 0: none does

  void Init() override {
    ReadManifest(ui);
    if (ui.lines)
      for (auto& line : ui.lines->node->Children()) line->SetActive(false);
    SetActive(ui.tipBox, false);
  }
  void Register() override { Listen<SystemNotice>({this, &SystemMessagePanel::ShowSysMessage}); }
  void OnUpdate() override {
    UpdateLines();
    UpdateTip();
  }

  OPERATION(ShowSystemMessage);
  void ShowSystemMessage(const std::string& text) { ShowLine(text); }

  // The new line is the last one. When all are shown, the oldest makes room.
  void ShowLine(const std::string& text) {
    if (!ui.lines || ui.lines->node->ChildCount() == 0) return;
    Ref<Node> line = ui.lines->node->Child(0);
    for (auto& other : ui.lines->node->Children())
      if (!other->IsActiveSelf()) line = other;
    shownFor_[&*line] = 0;
    SetText({line, "Text"}, text);
    Wrap({line, "Text"});
    line->SetAsLast();
    line->SetActive(true);
  }
  // What is too long for the screen has two lines, about as long as one another.
  void Wrap(WidgetOf<Text> text) const {
    constexpr float beside = 160, share = 0.6f;
    if (!text) return;
    const float most = ui.lines->node->Parent()->GetRect()->Width() - beside, whole = text->PreferredWidth();
    text->wraps = whole > most;
    text->node->GetOrAdd<LayoutElement>()->preferred = Vec2(whole > most ? std::min(most, whole * share) : -1, -1);
  }
  void UpdateLines() {
    constexpr float shown = 2;  // seconds
    if (!ui.lines) return;
    for (auto& line : ui.lines->node->Children())
      if (line->IsActiveSelf() && (shownFor_[&*line] += FrameClock::FrameTime()) >= shown) line->SetActive(false);
  }

  void UpdateTip() {
    if (!ui.tip || !ui.tipBox || (tipTime_ < 0 && tips_.empty())) return;
    if (tipTime_ < 0) {
      SetText(ui.tip, tips_.front());
      tips_.pop_front();
      tipTime_ = 0;
      SetActive(ui.tipBox, true);
    }
    const float way = tipTime_ * kTipSpeed, width = ui.tip->PreferredWidth();
    Rect& rect = *ui.tip->node->GetRect();
    rect.SetAnchoredPosition({width - way, rect.AnchoredPosition().y});  // its first word comes in from the right
    tipTime_ += FrameClock::FrameTime();
    if (way <= width + ui.tipBox->Width()) return;
    tipTime_ = -1;
    if (tips_.empty()) SetActive(ui.tipBox, false);
  }

  // Kind 1 scrolls, kind 2 floats; others are not for players. The arguments may be keys too.
  void ShowSysMessage(const SystemNotice& notice) {
    const bool scrolls = notice.kind == SystemNotice::Scrolls;
    if (!scrolls && notice.kind != SystemNotice::Floats) return;
    const std::string& key = notice.key;
    std::vector<Variant> values;
    for (const Variant& each : notice.values) {
      const std::string value = each.ToString(), text = GetLanguageText(value);
      values.push_back(text.empty() ? value : text);
    }
    std::string text = GameItemUtil::FormatStringByLanguage(GetLanguageText(key), values);
    if (text.empty() && scrolls && !values.empty()) return;
    if (text.empty() && !scrolls) LogError("not found language:" + key);
    if (text.empty()) text = key;
    if (scrolls) return tips_.push_back(text);
    ShowLine(text);
    // this message says that the bag of runes is full: there is the place to make room
    if (key == "system_92001053" && values.empty()) OpenPanel(SeeRunes{.page = "RuneDecomposePanel"});
  }
};
REGISTER(SystemMessagePanel);

#include <deque>

#include "core/texts/markup.h"
#include "net/server_answers.h"
#include "platform/widgets/layout.h"
#include "ui/look/open_window.h"
#include "ui/panel.h"
#include "ui/widgets/keeps_clear.h"

struct SystemMessagePanelManifest {
  WIDGET(Rect, lines);  // holds three of them, each with its text in "Text"
  WIDGET(Rect, tipBox);
  WIDGET(Text, tip);    // scrolls through it
  WIDGET(Rect, waits);  // while the server has not answered yet
};

// Lies above everything in every scene: short notices that float for a moment, and tips of the server that
// scroll by, one after the other. On a slow line it says that an answer is on its way.
class SystemMessagePanel : public UIBase {
  static constexpr float kShown = 2, kTipSpeed = 500;  // seconds; canvas units a second

  SystemMessagePanelManifest ui;
  std::map<const Node*, float> shownFor_;  // seconds, by line
  std::map<const Node*, std::string> words_;
  std::deque<std::string> tips_;
  float tipTime_ = -1;  // since it began to scroll; below 0: none does

  float under_ = 0;  // where the lines stand below what the main screen has at the top
  bool overWindow_ = false;
  const WindowTitle* title_ = nullptr;  // that they were placed over; only to compare
  std::deque<std::string> unread_;  // made room at once, and come again

  void Init() override {
    ReadManifest(ui);
    if (ui.lines) under_ = ui.lines->AnchoredPosition().y;
    if (ui.lines) for (auto& line : ui.lines->node->Children()) line->SetActive(false);
    SetActive(ui.tipBox, false);
  }
  void Register() override { Listen(SERVER_CUSTOMMSG_SYSINFO, {this, &SystemMessagePanel::ShowSysMessage}); }
  void OnUpdate() override {
    constexpr double slow = 0.7;  // seconds
    SetActive(ui.waits, ServerAnswers::Waiting() > slow);
    UpdateLines();
    UpdateTip();
  }

  OPERATION(ShowSystemMessage);
  void ShowSystemMessage(const std::string& text) { ShowLine(text); }

  // The new line is the last one. When all are shown, the oldest makes room, and always the one that says the same.
  void ShowLine(const std::string& text) {
    if (!ui.lines || ui.lines->node->ChildCount() == 0) return;
    if (text.find_first_not_of(" \n") == std::string::npos) return LogWarning("a notice without words");
    std::erase(unread_, text);
    for (auto& other : ui.lines->node->Children())
      if (other->IsActiveSelf() && words_[&*other] == text) other->SetActive(false);
    const bool isFirst =
        std::ranges::none_of(ui.lines->node->Children(), [](auto& other) { return other->IsActiveSelf(); });
    const std::vector<Box2> taken = KeepsClear::Taken();
    Ref<Node> line = ui.lines->node->Child(0);
    for (auto& other : ui.lines->node->Children()) if (!other->IsActiveSelf()) line = other;
    shownFor_[&*line] = 0;
    words_[&*line] = text;
    SetText({line, "Text"}, text);
    line->SetAsLast();
    line->SetActive(true);
    if (overWindow_) GoOverWindow();
    else if (isFirst) PlaceLines(taken);
  }
  // Between the title of a book and its cross there is room for one, and mostly above a dialog. Of two that come
  // together
  // the first one follows the other: "1 Page bought" must not hide that the bag is full.
  void GoOverWindow() {
    constexpr float read = 0.5;  // seconds
    constexpr size_t most = 3;
    Ref<Node> last;
    for (auto& line : ui.lines->node->Children()) if (line->IsActiveSelf()) last = line;
    for (auto& line : ui.lines->node->Children()) {
      if (line->IsActiveSelf() && line != last && shownFor_[&*line] < read && unread_.size() < most)
        unread_.push_back(words_[&*line]);
      line->SetActive(line == last);
    }
    PlaceOverWindow();
  }
  // In the middle where that leaves the title readable: above that of a dialog, else beside it, as far as the cross. A
  // narrow
  // book has its purses there, but nothing at its foot.
  void PlaceOverWindow() {
    constexpr float band = -60, edge = -8, gap = 24, cross = 160, narrow = 1700;
    title_ = WindowTitle::Uppermost();
    if (title_) Layouts::Now(title_->node->Parent());  // the window may have just opened
    const Box2 title = title_ ? KeepsClear::AreaOf(*title_->node) : Box2{}, top = PutLines({0, band});
    const Vec2 whole = ui.lines->node->Parent()->GetRect()->Size();
    if (whole.x < narrow && title.y < top.Top() && top.y < title.Top()) {
      PutLines({0, Layouts::Preferred(*ui.lines->node, 1) - whole.y});
      return;
    }
    for (float y : {band, edge}) if (!Overlap(PutLines({0, y}), title)) return;
    const Node& screen = *ui.lines->node->Parent();
    const Box2 room = screen.GetRect()->Area();
    const float half = Layouts::Preferred(*ui.lines->node, 0) / 2, middle = room.x + room.width / 2;
    const float beside = screen.ToLocal({title.Right(), title.y, 0}).x + gap + half - middle;
    PutLines({std::clamp(beside, 0.0f, std::max(0.0f, room.width / 2 - cross - half)), band});
  }
  // Where they are then, in the world of the interface.
  Box2 PutLines(Vec2 place) {
    Rect& lines = *ui.lines;
    lines.SetAnchoredPosition(place);
    Layouts::Now(lines.node);
    const Box2 room = lines.Area();
    const float width = Layouts::Preferred(*lines.node, 0);
    return WorldAreaOf(*lines.node, {room.x + (room.width - width) / 2, room.y, width, room.height});
  }
  // At the very top where that is free, and nobody's name is below them; else under the clock and the score of a
  // contest.
  void PlaceLines(const std::vector<Box2>& taken) {
    constexpr float edge = -24, step = 20, lowest = -640;
    auto isFreeAt = [&](float y) {
      const Box2 there = PutLines({0, y});
      return std::ranges::none_of(taken, [&](const Box2& other) { return Overlap(other, there); });
    };
    if (isFreeAt(edge)) return;
    for (float y = under_; y >= lowest; y -= step) if (isFreeAt(y)) return;
    ui.lines->SetAnchoredPosition({0, under_});
  }
  void UpdateLines() {
    if (!ui.lines) return;
    if (std::exchange(overWindow_, OpenWindow::Any()) != overWindow_ && overWindow_) GoOverWindow();
    if (overWindow_ && title_ != WindowTitle::Uppermost()) PlaceOverWindow();
    for (auto& line : std::vector(ui.lines->node->Children()))
      if (line->IsActiveSelf() && (shownFor_[&*line] += FrameClock::FrameTime()) >= kShown) line->SetActive(false);
    if (unread_.empty() ||
        std::ranges::any_of(ui.lines->node->Children(), [](auto& line) { return line->IsActiveSelf(); }))
      return;
    const std::string next = unread_.front();
    unread_.pop_front();
    ShowLine(next);
  }

  void UpdateTip() {
    if (!ui.tip || !ui.tipBox || (tipTime_ < 0 && tips_.empty())) return;
    if (tipTime_ < 0) {
      SetText(ui.tip, tips_.front());
      tips_.pop_front();
      tipTime_ = 0;
      SetActive(ui.tipBox, true);
    }
    const float way = tipTime_ * kTipSpeed;
    Rect& rect = *ui.tip->node->GetRect();
    rect.SetAnchoredPosition({-way, rect.AnchoredPosition().y});
    tipTime_ += FrameClock::FrameTime();
    if (way <= ui.tip->PreferredWidth() + ui.tipBox->Width()) return;
    tipTime_ = -1;
    if (tips_.empty()) SetActive(ui.tipBox, false);
  }

  // Kind 1 scrolls, kind 2 floats; others are not for players. The arguments may be keys too.
  void ShowSysMessage(SERVER_CUSTOM_MESSAGE_ENUM, QuickVarList& args) {
    const int kind = args.GetInt(0);
    if (kind != 1 && kind != 2) return;
    const std::string key = args.GetValueToString(1);
    std::vector<Variant> values;
    for (int i = 2; i < args.Count(); ++i) {
      const std::string value = args.GetValueToString(i), text = GetLanguageText(value);
      values.push_back(text.empty() ? Variant(value) : Markup(text));
    }
    std::string text = GameItemUtil::FormatStringByLanguage(GetLanguageText(key), values);
    if (text.empty() && kind == 1 && !values.empty()) return;
    if (text.empty() && kind == 2) LogError("not found language:" + key);
    if (text.empty()) text = key;
    if (kind == 1) return tips_.push_back(text);
    ShowLine(text);
    // the bag of runes is full
    if (key == "system_92001053" && values.empty())
      OpenPanel("RunestonesSelectPanel", UILAYER::NORMAL, {"RuneDecomposePanel"});
  }
};
REGISTER(SystemMessagePanel);

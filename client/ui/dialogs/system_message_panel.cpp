#include <deque>

#include "core/texts/markup.h"
#include "net/server_answers.h"
#include "platform/text/markup.h"
#include "platform/widgets/canvas.h"
#include "platform/widgets/layout.h"
#include "records/notices.h"
#include "ui/dialogs/notice_room.h"
#include "ui/look/open_window.h"
#include "ui/panel.h"
#include "ui/panels/panel_manager.h"
#include "ui/widgets/hero_in_sight.h"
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
  static constexpr float kTipSpeed = 500;  // canvas units a second
  static constexpr float kButton = 130;                // higher ones are cards

  SystemMessagePanelManifest ui;
  std::map<const Node*, float> shownFor_;  // seconds, by line
  std::map<const Node*, std::string> words_;
  std::deque<std::string> tips_;
  float tipTime_ = -1;  // since it began to scroll; below 0: none does

  bool overWindow_ = false;
  const WindowTitle* title_ = nullptr;  // that they were placed over; only to compare
  Vec2 titleAt_{0};                     // a window grows and moves as it opens
  std::deque<std::string> unread_;  // made room at once, and come again

  void Init() override {
    ReadManifest(ui);
    if (ui.lines) for (auto& line : ui.lines->node->Children()) line->SetActive(false);
    SetActive(ui.tipBox, false);
  }
  void Register() override { Listen<SystemNotice>({this, &SystemMessagePanel::ShowSysMessage}); }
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
    Ref<Node> line = ui.lines->node->Child(0);
    for (auto& other : ui.lines->node->Children()) if (!other->IsActiveSelf()) line = other;
    shownFor_[&*line] = 0;
    words_[&*line] = text;
    SetText({line, "Text"}, text);
    Wrap({line, "Text"});
    line->SetAsLast();
    line->SetActive(true);
    Place();
  }
  // What is too long for the screen has two lines, about as long as one another.
  void Wrap(WidgetOf<Text> text) const {
    constexpr float beside = 160, share = 0.6f;
    if (!text) return;
    const float most = ui.lines->node->Parent()->GetRect()->Width() - beside, whole = text->PreferredWidth();
    text->wraps = whole > most;
    text->node->GetOrAdd<LayoutElement>()->preferred = Vec2(whole > most ? std::min(most, whole * share) : -1, -1);
  }
  std::vector<Ref<Node>> Shown() const {
    std::vector<Ref<Node>> shown;
    for (auto& line : ui.lines->node->Children())
      if (line->IsActiveSelf()) shown.push_back(line);
    return shown;
  }
  // Of two that come together the first one follows the other: "1 Page bought" must not hide that the bag is full.
  void ShowOnly(size_t last) {
    constexpr float read = 0.5;  // seconds
    constexpr size_t most = 3;
    const std::vector<Ref<Node>> shown = Shown();
    for (size_t i = 0; i + last < shown.size(); ++i) {
      if (shownFor_[&*shown[i]] < read && unread_.size() < most) unread_.push_back(words_[&*shown[i]]);
      shown[i]->SetActive(false);
    }
  }
  // Between the title of a book and its cross there is room for one, and mostly above a dialog.
  void Place() {
    overWindow_ = OpenWindow::Any();
    if (!overWindow_) return PlaceOverWorld();
    ShowOnly(1);
    PlaceOverWindow();
  }
  // In the middle where that leaves the title readable: above that of a dialog, else beside it, as far as the purses or
  // the cross. Where a book has no room for them there, they lie at its foot.
  void PlaceOverWindow() {
    constexpr float band = -60, edge = -8, gap = 24;
    title_ = WindowTitle::Uppermost();
    if (title_) Layouts::Now(title_->node->Parent());  // the window may have just opened
    const Box2 title = title_ ? KeepsClear::AreaOf(*title_->node) : Box2{}, top = PutLines({0, band});
    titleAt_ = {title.x, title.y};
    const Node& screen = *ui.lines->node->Parent();
    const Box2 room = screen.GetRect()->Area();
    const float half = Layouts::Preferred(*ui.lines->node, 0) / 2, middle = room.x + room.width / 2;
    const float first = screen.ToLocal({title.Right(), title.y, 0}).x + gap + half - middle,
                last = EndOfRoom(screen, title, top) - half - middle;
    const bool isBeside = title.y < top.Top() && top.y < title.Top();
    if (isBeside && first > last) {
      PutLines({0, Layouts::Preferred(*ui.lines->node, 1) - room.height});
      return;
    }
    if (isBeside) {
      PutLines({std::clamp(0.0f, first, last), band});
      return;
    }
    for (float y : {band, edge}) if (!Overlap(PutLines({0, y}), title)) return;
    PutLines({std::max(0.0f, last), band});
  }
  // Up to the purses, and whatever else can be read or pressed in that band: in the window, its pages and its corners.
  float EndOfRoom(const Node& screen, const Box2& title, const Box2& band) const {
    constexpr float cross = 160, gap = 24;
    float end = screen.GetRect()->Area().Right() - cross;
    auto spare = [&](const Box2& area) {
      if (area.x > title.Right() && area.y < band.Top() && band.y < area.Top())
        end = std::min(end, screen.ToLocal({area.x, 0, 0}).x - gap);
    };
    if (const WindowPurses* purses = WindowPurses::Uppermost())
      for (auto& purse : purses->node->Children())
        if (purse->IsActive()) spare(WorldAreaOf(*purse, purse->GetRect()->Area()));
    Ref<Node> window;
    for (Ref<Node> at = title_ ? Ref<Node>(title_->node) : nullptr; at; at = at->Parent())
      if (at->Get<UIBase>()) window = at;
    if (!window) return end;
    const auto& panels = window->Parent()->Children();
    for (auto panel = panels.begin() + window->SiblingIndex(); panel != panels.end(); ++panel) {
      if (*panel == node || !(*panel)->IsActiveSelf()) continue;
      for (const Ref<Text>& text : (*panel)->GetAllBelow<Text>(false)) {
        if (text->Caption().empty() || IsClear(*text->node)) continue;
        const Ref<TriggerListener> button = text->node->GetAbove<TriggerListener>();
        spare(KeepsClear::AreaOf(*(button && button->node->GetRect()->Height() < kButton ? button->node : text->node)));
      }
    }
    return end;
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
  // As many as have room where they cover neither the hero nor anything that is read there.
  void PlaceOverWorld() {
    Rect& lines = *ui.lines;
    const NoticeRoom room = RoomOver(*lines.node->Parent());
    const Vec2 top(room.screen.x + room.screen.width / 2, room.screen.Top()), now = top + lines.AnchoredPosition();
    const bool isNew = Shown().size() == 1 && shownFor_[&*Shown().front()] <= 0;
    for (size_t count = Shown().size(); count > 0; ShowOnly(--count)) {
      const Vec2 size(Layouts::Preferred(*lines.node, 0), Layouts::Preferred(*lines.node, 1));
      const Box2 present{now.x - size.x / 2, now.y - size.y, size.x, size.y};
      const Box2 place = FindNoticePlace(size, isNew ? std::nullopt : std::optional(present), room);
      if (count > 1 && !room.IsFree(place)) continue;
      lines.SetAnchoredPosition(Vec2(place.x + size.x / 2, place.Top()) - top);
      return;
    }
  }
  NoticeRoom RoomOver(const Node& screen) const {
    auto inside = [&](const Box2& area) {
      const Vec3 low = screen.ToLocal({area.x, area.y, 0}), high = screen.ToLocal({area.Right(), area.Top(), 0});
      return Box2{low.x, low.y, high.x - low.x, high.y - low.y};
    };
    NoticeRoom room{.screen = screen.GetRect()->Area()};
    for (const Box2& area : KeepsClear::TakenBeside(&*ui.lines->node)) room.taken.push_back(inside(area));
    const Ref<Camera> camera = PanelManager::uiCamera();
    const std::optional<Box2> hero = camera ? HeroInSight::Place() : std::nullopt;
    if (!hero) return room;
    auto onScreen = [&](const Box2& pixels) {
      const auto low = ScreenToLocal(screen, {pixels.x, pixels.y}, *camera),
                 high = ScreenToLocal(screen, {pixels.Right(), pixels.Top()}, *camera);
      return low && high ? std::optional(Box2{low->x, low->y, high->x - low->x, high->y - low->y}) : std::nullopt;
    };
    room.hero = onScreen(*hero);
    const std::optional<Box2> name = HeroInSight::Name(), read = name ? onScreen(*name) : std::nullopt;
    if (read) room.taken.push_back(*read);
    return room;
  }
  bool HasTitleMoved() const {
    if (!title_) return false;
    const Box2 now = KeepsClear::AreaOf(*title_->node);
    return glm::distance(titleAt_, Vec2(now.x, now.y)) > now.height / 10;
  }
  // Long ones are there until they can have been read.
  static float SecondsFor(const std::string& words) {
    constexpr float least = 2, letters = 20;  // a second
    return std::max(least, float(WithoutMarkup(words).size()) / letters);
  }
  void UpdateLines() {
    if (!ui.lines) return;
    for (auto& line : Shown())
      if ((shownFor_[&*line] += FrameClock::FrameTime()) >= SecondsFor(words_[&*line])) line->SetActive(false);
    if (!Shown().empty()) {
      if (!overWindow_ || !OpenWindow::Any() || title_ != WindowTitle::Uppermost() || HasTitleMoved()) Place();
    } else if (!unread_.empty()) {
      const std::string next = unread_.front();
      unread_.pop_front();
      ShowLine(next);
    }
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
      values.push_back(text.empty() ? Variant(value) : Markup(text));
    }
    std::string text = GameItemUtil::FormatStringByLanguage(GetLanguageText(key), values);
    if (text.empty() && scrolls && !values.empty()) return;
    if (text.empty() && !scrolls) LogError("not found language:" + key);
    if (text.empty()) text = key;
    if (scrolls) return tips_.push_back(text);
    ShowLine(text);
    // this message says that the bag of runes is full: there is the place to make room
    if (key == "system_92001053" && values.empty())
      OpenPanel("RunestonesSelectPanel", UILAYER::NORMAL, {"RuneDecomposePanel"});
  }
};
REGISTER(SystemMessagePanel);

#include "core/timers/object_life.h"
#include "effects/sounds/audio_manager.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "tables/tasks.h"
#include "ui/motion/simple_tween.h"
#include "ui/openings/tasks.h"
#include "ui/panel.h"

struct TaskSectionPanelManifest {
  WIDGET(Rect, bg);  // `bg` to `bg3` disappear first
  WIDGET(Rect, bg1);
  WIDGET(Rect, image);
  WIDGET(Rect, content);
  WIDGET(Rect, bg2);
  WIDGET(Rect, bg3);
  WIDGET(Rect, mask);  // `mask` to `line1` fold
  WIDGET(Rect, mask1);
  WIDGET(Rect, line);
  WIDGET(Rect, line1);
  WIDGET(Rect, left);  // `left` and `right` slide to the middle
  WIDGET(Rect, right);
  WIDGET(Text, title);
  WIDGET(Text, leftContent);
  WIDGET(Text, rightContent);
};

// Shows the title of a new chapter for two seconds, then folds up and closes. Opened with the quest that begins the
// chapter.
class TaskSectionPanel : public UIBase {
  HANDLER(DestroyPanle);
  FIELD(Ref<SimpleTween>, m_tween);  // the closing animation, which calls DestroyPanle
  static constexpr float shown = 2, folds = 1;  // in seconds
  TaskSectionPanelManifest ui;
  float time_ = 0;
  std::map<Rect*, Vec2> sizes_, places_;

  std::array<Ref<Rect>, 4> Folding() const { return {ui.mask, ui.mask1, ui.line, ui.line1}; }
  std::array<Ref<Rect>, 2> Sliding() const { return {ui.left, ui.right}; }

  void Init() override {
    ReadManifest(ui);
    for (auto& rect : Folding())
      if (rect) sizes_[rect.get()] = rect->Size();
    for (auto& rect : Sliding())
      if (rect) places_[rect.get()] = rect->AnchoredPosition();
  }
  void OnStart() override {
    time_ = 0;
    Row<TaskMainCfg> task = FindTask(Given<BeginChapter>().task);
    if (!task || task->chapterInfo.size() < 3) return;
    SetText(ui.title, GetLanguageText(task->chapterInfo[0]));
    SetText(ui.leftContent, GetLanguageText(task->chapterInfo[1]));
    SetText(ui.rightContent, GetLanguageText(task->chapterInfo[2]));
  }
  void OnUpdate() override {
    if (time_ >= shown + folds) return;
    const float before = std::exchange(time_, time_ + FrameClock::FrameTime());
    if (time_ < shown) return;
    if (before < shown) Begin();
    const float share = std::min(1.0f, (time_ - shown) / folds);
    for (auto& rect : Folding())
      if (rect) rect->SetSize({sizes_[rect.get()].x * (1 - share), sizes_[rect.get()].y});
    for (auto& rect : Sliding())
      if (rect) rect->SetAnchoredPosition({places_[rect.get()].x * (1 - share), places_[rect.get()].y});
    if (share >= 1) {
      if (m_tween) {
        m_tween->Play();
      } else {
        DestroyPanle();
      }
    }
  }
  void Begin() {
    for (auto& part : {ui.bg, ui.bg1, ui.image, ui.content, ui.bg2, ui.bg3}) SetActive(part, false);
    SetActive(ui.mask, true);
    SetActive(ui.mask1, true);
  }
  void DestroyPanle() { DestroyPanel("TaskSectionPanel"); }
};
REGISTER(TaskSectionPanel);

struct StartTaskPanelManifest {
  WIDGET(TriggerListener, confirmBtn);
  WIDGET(TriggerListener, cancelBtn);
  WIDGET(TriggerListener, bg);
  WIDGET(Rect, photo);
  WIDGET(Text, tests);
};

// The beginning of a story. A scroll opens, and the text appears letter by letter. ASCII letters outside of coloured
// parts are left out.
class StartTaskPanel : public UIBase {
  FIELD(float, startWidth, 53.0f);
  FIELD(float, endWidth, 1503.0f);
  FIELD(float, speed, 10.0f);  // the speed of the scroll
  FIELD(float, timer, 0.3f);   // seconds per letter
  FIELD(std::string, textName, "start_task_text_1");
  StartTaskPanelManifest ui;
  std::vector<std::string> pieces_;
  float width_ = 0;
  bool isWriting_ = false;
  GameItemUtil::Action confirm_;

  OPERATION(InitBtnEvent);  // takes a Box<Callback<void()>>, which is called when the player agrees
  void InitBtnEvent(const Ref<Box<GameItemUtil::Action>>& action) {
    confirm_ = action ? action->value : GameItemUtil::Action();
  }

  void Init() override {
    ReadManifest(ui);
    for (auto& button : {ui.confirmBtn, ui.bg}) SetBtnClick(button, {this, [this] { Confirm(); }});
    SetBtnClick(ui.cancelBtn, {this, [this] { Close(); }});
    HandleString(GetLanguageText(textName));
  }
  void Confirm() {
    confirm_();
    Close();
  }
  void OnStart() override {
    width_ = startWidth;
    isWriting_ = false;
    if (ui.photo) ui.photo->SetWidth(width_);
    SetText(ui.tests, "");
  }
  void OnUpdate() override {
    if (isWriting_) return;
    width_ = std::min(endWidth, width_ + FrameClock::FrameTime() * speed);
    if (ui.photo) ui.photo->SetWidth(width_);
    if (width_ < endWidth) return;
    isWriting_ = true;
    AudioManager::PlayAudio(20000123,
        EntityManager::MainPlayer() ? Ref<Node>(EntityManager::MainPlayer()->node)
                                    : PanelManager::cachePanelMgrTransform());
    StartRoutine(Write(), "writing");
  }
  Routine Write() {
    std::string text;
    for (const std::string& piece : std::vector(pieces_)) {
      SetText(ui.tests, text += piece);
      co_await Seconds(timer);
    }
  }
  void OnClose() override { StopRoutine("writing"); }

  // Splits the text into letters. Each gets the tag that surrounds it in the text, which is mostly a colour.
  void HandleString(const std::string& text) {
    std::string open;  // the current opening tag, such as "<color=#...>"
    for (size_t at = 0; at < text.size();) {
      if (text[at] == '<') {
        const size_t end = std::min(text.find('>', at), text.size() - 1);
        open = text[at + 1] == '/' ? "" : text.substr(at, end - at + 1);
        at = end + 1;
        continue;
      }
      size_t end = at + 1;
      while (end < text.size() && (uint8_t(text[end]) & 0xC0) == 0x80) ++end;
      const bool isWide = uint8_t(text[at]) > 127 || text[at] == ',' || text[at] == '-';
      const std::string letter = text.substr(at, end - at);
      if (!open.empty()) pieces_.push_back(open + letter + "</" + open.substr(1, open.find_first_of("=>") - 1) + ">");
      else if (isWide) pieces_.push_back(letter);
      at = end;
    }
  }
};
REGISTER(StartTaskPanel);

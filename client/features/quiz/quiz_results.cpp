#include "net/network_manager.h"
#include "records/events.h"
#include "records/quiz.h"
#include "records/scenes.h"
#include "ui/items/item_slot.h"
#include "ui/panel.h"
#include "ui/text/time_left.h"

struct QuizResultManifest {
  WIDGET(Text, rankText);
  WIDGET(Text, scoreText);
  WIDGET(Rect, dropParent);
  WIDGET(Text, sceneFinishCounter);  // until everybody leaves
};

// What a quiz has brought: the place, the experience and the things.
class QuizResult : public UIBase {
  OPERATION(Init);
  HANDLER(OnExit);

 public:
  using UIBase::Init;
  void Init(QuickVarList& args) {
    const auto [place, exp, things] = ArgumentsAs<int, int64_t, std::string>(args);
    SetText(ui.rankText, GameItemUtil::GetLanguageThenFormat("QuestionPanel_3", {place}));
    SetText(ui.scoreText, GameItemUtil::GetLanguageThenFormat("QuestionPanel_4", {exp}));
    std::vector<DropItem> drops;
    GameItemUtil::SerializeItemString(things, drops);
    std::erase_if(drops, [](const DropItem& drop) { return !GameItemUtil::GetItemMainCfg(drop.ItemID); });
    ShowItems(ui.dropParent, drops);
  }

 protected:
  explicit QuizResult(void (*leave)()) : leave_(leave) {}
  void Init() override { ReadManifest(ui); }
  void OnStart() override { SetText(ui.sceneFinishCounter, ""); }
  void Register() override {
    Listen<EventOver>({this, [this](const EventOver& end) {
      ShowTimeLeft(ui.sceneFinishCounter, end.finishTime, {.form = TimeForm::Seconds, .text = "SyzfWinPanel_1"});
    }});
  }
  void OnExit(int, Ref<Node>) {
    leave_();
    Close();
  }

 private:
  void (*const leave_)();
  QuizResultManifest ui;
};

class ZhiDoujiesuanPanel : public QuizResult {
 public:
  ZhiDoujiesuanPanel() : QuizResult([] { Send(LeaveInstance{}); }) {}
};
REGISTER(ZhiDoujiesuanPanel);

class CommonjiesuanPanel : public QuizResult {
 public:
  CommonjiesuanPanel() : QuizResult([] { Send(LeaveQuiz{}); }) {}
};
REGISTER(CommonjiesuanPanel);

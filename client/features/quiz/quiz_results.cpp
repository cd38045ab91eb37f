#include "net/network_manager.h"
#include "records/events.h"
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
    SetText(ui.rankText, GameItemUtil::GetLanguageThenFormat("QuestionPanel_3", {args.GetInt(0)}));
    SetText(ui.scoreText, GameItemUtil::GetLanguageThenFormat("QuestionPanel_4", {args.GetLong(1)}));
    std::vector<DropItem> drops;
    GameItemUtil::SerializeItemString(args.GetString(2), drops);
    std::erase_if(drops, [](const DropItem& drop) { return !GameItemUtil::GetItemMainCfg(drop.ItemID); });
    ShowItems(ui.dropParent, drops);
  }

 protected:
  explicit QuizResult(CLIENT_CUSTOM_MESSAGE_ENUM leaves) : leaves_(leaves) {}
  void Init() override { ReadManifest(ui); }
  void OnStart() override { SetText(ui.sceneFinishCounter, ""); }
  void Register() override {
    Listen<EventOver>({this, [this](const EventOver& end) {
      ShowTimeLeft(ui.sceneFinishCounter, end.finishTime, {.form = TimeForm::Seconds, .text = "SyzfWinPanel_1"});
    }});
  }
  void OnExit(int, Ref<Node>) {
    NetworkManager::SendCustom(leaves_);
    Close();
  }

 private:
  const CLIENT_CUSTOM_MESSAGE_ENUM leaves_;
  QuizResultManifest ui;
};

class ZhiDoujiesuanPanel : public QuizResult {
 public:
  ZhiDoujiesuanPanel() : QuizResult(CLIENT_CUSTOMMSG_CLONE_QUIT) {}
};
REGISTER(ZhiDoujiesuanPanel);

class CommonjiesuanPanel : public QuizResult {
 public:
  CommonjiesuanPanel() : QuizResult(CLIENT_CUSTOMMSG_QUESTION_QUIT) {}
};
REGISTER(CommonjiesuanPanel);

#include "net/network_manager.h"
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
    SetText(ui.rankText, GameItemUtil::GetLanguageThenFormat("QuestionPanel_3", {args.GetInt(0)}));
    SetText(ui.scoreText, GameItemUtil::GetLanguageThenFormat("QuestionPanel_4", {args.GetLong(1)}));
    std::vector<DropItem> drops;
    GameItemUtil::SerializeItemString(args.GetString(2), drops);
    std::erase_if(drops, [](const DropItem& drop) { return !GameItemUtil::GetItemMainCfg(drop.ItemID); });
    ShowItems(ui.dropParent, drops);
  }

 protected:
  virtual void Leave() = 0;
  void Init() override { ReadManifest(ui); }
  void OnStart() override { SetText(ui.sceneFinishCounter, ""); }
  void Register() override {
    Listen(SERVER_CUSTOMMSG_CLONE_END, {this, [this](SERVER_CUSTOM_MESSAGE_ENUM, QuickVarList& args) {
             constexpr int time = 2;
             ShowTimeLeft(
                 ui.sceneFinishCounter, args.GetLong(time), {.form = TimeForm::Seconds, .text = "SyzfWinPanel_1"});
           }});
  }
  void OnExit(int, Ref<Node>) {
    Leave();
    Close();
  }

 private:
  QuizResultManifest ui;
};

class ZhiDoujiesuanPanel : public QuizResult {
  void Leave() override { Send(LeaveInstance{}); }
};
REGISTER(ZhiDoujiesuanPanel);

class CommonjiesuanPanel : public QuizResult {
  void Leave() override { NetworkManager::SendCustom(CLIENT_CUSTOMMSG_QUESTION_QUIT); }
};
REGISTER(CommonjiesuanPanel);

#pragma once
#include <deque>

#include "platform/text/text.h"
#include "records/friends.h"
#include "records/notices.h"
#include "records/weddings.h"
#include "ui/panel.h"
#include "ui/text/ugui_rich_text.h"

struct SystemMessagePanelManifest {
  WIDGET(Rect, lines);  // holds three of them, each with its text in "Text"
  WIDGET(Rect, tipBox);
  WIDGET(Text, tip);  // scrolls through it

  WIDGET(Rect, marquee);  // lines that somebody has paid for
  WIDGET(Rect, namePlate);
  WIDGET(Text, sender);
  WIDGET(Rect, strip);
  WIDGET(UGUIRichText, message);
  WIDGET(Rect, endMark);  // as far as the plate and the strip go

  WIDGET(TriggerListener, invitations);
  WIDGET(TriggerListener, requests);
  WIDGET(TriggerListener, redPacket);
  WIDGET(Rect, marrySuccessEffect);  // where the effects of both play
  WIDGET(Rect, flowers);
};

// Lies above everything in every scene: short notices that float for a moment, tips of the server and paid lines that
// run by one after the other, and buttons that tell of invitations, of requests, and of a new red packet. It also
// answers what the server asks of couples.
//
// Files: system_message_panel.cpp has what the game says, news.cpp what comes from other players.
class SystemMessagePanel : public UIBase {
  OPERATION(ShowSystemMessage);

 public:
  FIELD(float, left_Add);   // how much faster the plate gets on its way,
  FIELD(float, right_Add);  // and the strip

 private:
  void Init() override;
  void Register() override;
  void OnUpdate() override {
    UpdateLines();
    UpdateTip();
    UpdatePaid();
  }

  void ShowSystemMessage(const std::string& text);
  void Wrap(WidgetOf<Text> text) const;
  void UpdateLines();
  void UpdateTip();
  void ShowSysMessage(const SystemNotice& notice);

  void FollowNews();
  void ShowCount(const Ref<TriggerListener>& button, int count);
  void UpdatePaid();
  void BeGiveGiftSuccessed(const FlowersArrived& flowers);
  void ShowNewRedPack();

  enum class Step { Idle, Name, Pause, Line, End };  // of a paid line
  void Begin(Step step) {
    step_ = step;
    stepTime_ = 0;
  }

  SystemMessagePanelManifest ui;
  std::map<const Node*, float> shownFor_;  // seconds, by line
  std::deque<std::string> tips_;
  float tipTime_ = -1;  // since it began to scroll; below 0: none does
  Step step_ = Step::Idle;
  float stepTime_ = 0;
};

#pragma once
#include <deque>

#include "platform/text/text.h"
#include "records/friends.h"
#include "records/notices.h"
#include "records/weddings.h"
#include "ui/panel.h"
#include "ui/text/ugui_rich_text.h"

struct SystemMessagePanelManifest {
  WIDGET(Rect, lines);  // holds three lines, each with its text in "Text"
  WIDGET(Rect, tipBox);
  WIDGET(Text, tip);  // scrolls through the box

  WIDGET(Rect, marquee);  // paid messages
  WIDGET(Rect, namePlate);
  WIDGET(Text, sender);
  WIDGET(Rect, strip);
  WIDGET(UGUIRichText, message);
  WIDGET(Rect, endMark);  // where the plate and the message stop

  WIDGET(TriggerListener, invitations);
  WIDGET(TriggerListener, requests);
  WIDGET(TriggerListener, redPacket);
  WIDGET(Rect, marrySuccessEffect);  // the effects play in `marrySuccessEffect` and `flowers`
  WIDGET(Rect, flowers);
};

// Lies above everything in every scene. It shows short floating notices, the server's tips and paid messages, which
// scroll past one by one, and buttons for invitations, requests and new red packets. It also answers the server's
// questions to couples.
//
// Files: system_message_panel.cpp shows the game's messages, news.cpp those of other players.
class SystemMessagePanel : public UIBase {
  OPERATION(ShowSystemMessage);

 public:
  FIELD(float, left_Add);   // acceleration of the plate
  FIELD(float, right_Add);  // acceleration of the message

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

  enum class Step { Idle, Name, Pause, Line, End };  // the stages of showing a paid message
  void Begin(Step step) {
    step_ = step;
    stepTime_ = 0;
  }

  SystemMessagePanelManifest ui;
  std::map<const Node*, float> shownFor_;  // seconds, for each line
  std::deque<std::string> tips_;
  float tipTime_ = -1;  // seconds since it began to scroll; below 0: no tip is shown
  Step step_ = Step::Idle;
  float stepTime_ = 0;
};

#pragma once
#include "net/subscriptions.h"
#include "platform/text/text.h"
#include "ui/buttons/trigger_listener.h"
#include "ui/text/ugui_rich_text.h"

struct FlowersArrived;
struct ProposalComes;
struct ProposalWaits;

// In the bar of system messages: lines that somebody has paid for run through it one after the other, and buttons tell
// of invitations, of requests, and of a new red packet. It also answers what the server asks of couples.
class NewsBar : public Component {
 public:
  FIELD(Ref<Rect>, marquee);        // what runs through it is cut off at its sides
  FIELD(Ref<Text>, sender);
  FIELD(Ref<Rect>, strip);          // the room that the name leaves, at the right
  FIELD(Ref<UGUIRichText>, message);
  FIELD(float, left_Add);           // how much faster the name gets on its way,
  FIELD(float, right_Add);          // and the line
  FIELD(Ref<TriggerListener>, invitations);
  FIELD(Ref<TriggerListener>, requests);
  FIELD(Ref<TriggerListener>, redPacket);
  FIELD(Ref<Rect>, effects);              // of a marriage, and of flowers

 private:
  enum class Step { Idle, Name, Pause, Line };  // of the line that is shown
  void OnCreate() override;
  void OnUpdate() override;
  void ShowCount(const Ref<TriggerListener>& button, const char* record);
  void OnProposal(const ProposalComes& proposal);
  void OnOwnProposal(const ProposalWaits& proposal);
  void OnMarried();
  void BeGiveGiftSuccessed(const FlowersArrived& flowers);
  void ShowNewRedPack();
  Routine ShowFlowers();
  void Begin(Step step) {
    step_ = step;
    time_ = 0;
  }

  Step step_ = Step::Idle;
  float time_ = 0;  // since that step began
  Subscriptions changes_;
};

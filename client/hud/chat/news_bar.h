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
  FIELD(Ref<UGUIRichText>, message);
  FIELD(Ref<TriggerListener>, invitations);
  FIELD(Ref<TriggerListener>, requests);
  FIELD(Ref<TriggerListener>, redPacket);
  FIELD(Ref<Rect>, effects);              // of a marriage, and of flowers

 private:
  void OnCreate() override;
  void OnUpdate() override;
  void ShowCount(const Ref<TriggerListener>& button, const char* record);
  void OnProposal(const ProposalComes& proposal);
  void OnOwnProposal(const ProposalWaits& proposal);
  void OnMarried();
  void BeGiveGiftSuccessed(const FlowersArrived& flowers);
  void ShowNewRedPack();

  float time_ = -1;  // since the line began to run; below 0: none does
  Subscriptions changes_;
};

#pragma once
#include "net/subscriptions.h"
#include "records/rankings.h"
#include "ui/buttons/one_request.h"
#include "ui/widgets/shortcuts.h"

// The game has always one panel open, the icon bar; on it stands who answers what the server asks and tells at any
// time: questions of couples, rankings, other players, a task that takes a moment, achievements. It also passes on to
// the prompts what happens in the bags, and feeds the companion with what no longer fits there.
class IconBarReplies : public Component {
 public:
  void Follow(WidgetOf<Node> privateChat) {
    privateChat_ = privateChat;
    SetWhisper();
  }
  void SetWhisper();  // the button of the private chat: while there is something to read

 private:
  using Message = SERVER_CUSTOM_MESSAGE_ENUM;
  using Change = NetObjectRecordChangeTypes;
  void OnCreate() override;
  void OnUpdate() override { CheckBeautyAutoEatEquip(); }

  void OnPlayerInfo(Message, QuickVarList& args);
  void OnRankTopInfo(const EmptyRankings& empty);
  void ShowDivorcePanel(Message, QuickVarList& args);
  void ShowAskCoupleBuyCountPanel(Message, QuickVarList&);
  void OnBeginCurse(Message, QuickVarList& args);
  void OnEndCurse(Message, QuickVarList&);

  void OnAchievementRecChange(Ref<NetObject>, const std::string&, Change change, int row, int, const Variant&);
  void OnRecentRecChange(Ref<NetObject>, const std::string&, Change, int, int, const Variant&) { SetWhisper(); }
  void OnFactionActiveRecordChange(Ref<NetObject>, const std::string&, Change change, int row, int, const Variant&);
  void OnActiveTimeChange(
      Ref<NetObject>, const std::string&, Change change, int row, int column, const Variant& before);

  void OnNetViewAdd(GameEventTypes, QuickVarList&);
  void SurplusBagViewChange(Ref<NetView>, NetViewChangeTypes change, int slot, int other, Ref<NetObject> thing);
  void EquipBagViewChange(Ref<NetView>, NetViewChangeTypes change, int slot, int other, Ref<NetObject> thing);
  void OnopenDrug(GameEventTypes, QuickVarList& args);
  void CheckBeautyAutoEatEquip();

  Ref<NetObject> player_ = MainPlayer();
  Ref<NetView> equipBag_;
  Ref<Node> privateChat_;
  double nextMeal_ = 0;  // the bag is looked through again then
  OneRequest meal_;
  Subscriptions changes_, bags_;
};

// The player changes his profession: what the server opens for it, and how it tells that it is done.
class TransferMessages : public Component {
 private:
  void OnCreate() override;
  void OnClientOpenTransferPanel(SERVER_CUSTOM_MESSAGE_ENUM, QuickVarList&) { OpenPanel("TransferSelectPanel"); }
  void OnClientTransferComplete(SERVER_CUSTOM_MESSAGE_ENUM, QuickVarList&);
  Subscriptions messages_;
};

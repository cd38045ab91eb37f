#pragma once
#include "net/subscriptions.h"
#include "records/rankings.h"
#include "ui/widgets/shortcuts.h"

struct CurseBegins;
struct PartnerWantsToPart;
struct PlayerLooks;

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
  using Change = NetObjectRecordChangeTypes;
  void OnCreate() override;
  void OnUpdate() override { CheckBeautyAutoEatEquip(); }

  void OnPlayerInfo(const PlayerLooks& looks);
  void OnRankTopInfo(const EmptyRankings& empty);
  void ShowDivorcePanel(const PartnerWantsToPart& asked);
  void ShowAskCoupleBuyCountPanel();
  void OnBeginCurse(const CurseBegins& curse);
  void OnEndCurse();

  void OnAchievementRecChange(Ref<NetObject>, const std::string&, Change change, int row, int, const Variant&);
  void OnRecentRecChange(Ref<NetObject>, const std::string&, Change, int, int, const Variant&) { SetWhisper(); }
  void OnFactionActiveRecordChange(Ref<NetObject>, const std::string&, Change change, int row, int, const Variant&);
  void OnTeamChange(Ref<NetObject>, const std::string&, Change change, int, int, const Variant&);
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
  bool isFed_ = false;  // his companion, with what lies in the bag now
  Subscriptions changes_, bags_;
};

// The player changes his profession: what the server opens for it, and how it tells that it is done.
class TransferMessages : public Component {
 private:
  void OnCreate() override;
  void OnClientOpenTransferPanel() { OpenPanel("TransferSelectPanel"); }
  void OnClientTransferComplete();
  Subscriptions messages_;
};

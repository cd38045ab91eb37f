#pragma once
#include "net/subscriptions.h"
#include "records/rankings.h"
#include "ui/widgets/shortcuts.h"

struct CurseBegins;
struct PartnerWantsToPart;
struct PlayerLooks;

// Answers what the server sends at any time: questions to couples, rankings, data of other players, quests that take a
// moment, achievements. Added to the icon bar, because that panel is always open. Also tells the suggestions about
// changes in the bags, and feeds the companion with equipment when the bag is nearly full.
class IconBarReplies : public Component {
 public:
  void Follow(WidgetOf<Node> privateChat) {
    privateChat_ = privateChat;
    SetWhisper();
  }
  void SetWhisper();  // shows the button of the private chat while there are unread messages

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
  bool isFed_ = false;  // the companion has been fed since the bag last changed
  Subscriptions changes_, bags_;
};

// Messages about a change of profession: opens the panels for it, and shows when it is done.
class TransferMessages : public Component {
 private:
  void OnCreate() override;
  void OnClientOpenTransferPanel() { OpenPanel("TransferSelectPanel"); }
  void OnClientTransferComplete();
  Subscriptions messages_;
};

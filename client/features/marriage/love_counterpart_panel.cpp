#include "features/marriage/couple.h"
#include "net/network_manager.h"
#include "records/events.h"
#include "records/weddings.h"
#include "services/team.h"
#include "tables/drops.h"
#include "tables/named.h"
#include "tables/roles.h"
#include "ui/items/consume_helper.h"
#include "ui/items/item_slot.h"
#include "ui/panel.h"

struct LoveCounterpartPanelManifest {
  WIDGET(Rect, itemContentTrans);        // what it may bring
  WIDGET(Text, cloneRestCountsText);
  WIDGET(Text, coupleCanBuyCountText);
  WIDGET(TriggerListener, startChallengeBtn);
  WIDGET(TriggerListener, buyCloneCountBtn);
  WIDGET(TriggerListener, askCoupleBuyCloneCountBtn);
  WIDGET(TriggerListener, inviteCoupleBtn);
  WIDGET(TriggerListener, inviteOppositeSexFriendBtn);
};

// A trial for two, a woman and a man: what it brings, the ways to find somebody, and one more entry a day for gold.
class LoveCounterpartPanel : public UIBase {
  LoveCounterpartPanelManifest ui;
  static constexpr int prizes = 101001, price = BuyTrialEntry::price;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.startChallengeBtn, {this, [this](int, Ref<Node>) { ClickForStartChallenge(); }});
    SetBtnClick(ui.buyCloneCountBtn, {this, [this](int, Ref<Node>) {
      if (CanBuy()) AskToBuy();
    }});
    SetBtnClick(ui.askCoupleBuyCloneCountBtn, {this, [this](int, Ref<Node>) {
      if (CanBuy()) Send(BuyTrialEntry{.byPartner = true});
    }});
    SetBtnClick(ui.inviteCoupleBtn, {this, [this](int, Ref<Node>) { InviteCoupleJoinTeam(); }});
    SetBtnClick(ui.inviteOppositeSexFriendBtn, {this, [](int, Ref<Node>) { OpenPanel("FriendSelectPanel"); }});
  }
  void OnStart() override {
    if (auto drops = ConfigManager::Get<DropMainCfgLoader>()->GetDropItems(prizes))
      ShowItems(ui.itemContentTrans, *drops);
    ShowEntries();
  }
  void Register() override {
    for (const char* property : {"clone_total", "clone_self"})
      Listen(MainPlayer(), property, {this, &LoveCounterpartPanel::ShowEntries});
  }
  void ShowEntries() {
    const bool isBought = Couple::Own("clone_self") != 0;
    SetLanguageTextFormat(ui.cloneRestCountsText, "system_91000210", {Couple::Own("clone_total")});
    SetLanguageTextFormat(ui.coupleCanBuyCountText, "system_91000219", {isBought ? 0 : 1});
    SetGrey(ui.buyCloneCountBtn, isBought);
    SetGrey(ui.askCoupleBuyCloneCountBtn, isBought);
  }
  void AskToBuy() {
    GameItemUtil::CommonMessage(
        {this, [] { Send(BuyTrialEntry()); }}, GameItemUtil::GetLanguageThenFormat("system_91000209", {price}));
  }
  bool CanBuy() const {
    if (!Couple::IsMarried()) {
      GameItemUtil::ShowSystemMessageByLanguage("matchmakerPanel_11");
      return false;
    }
    if (Couple::Own("clone_self") != 0) {
      GameItemUtil::ShowSystemMessageByLanguage("system_91000212");
      return false;
    }
    return true;
  }
  void InviteCoupleJoinTeam() {
    if (!Couple::IsMarried()) return GameItemUtil::ShowSystemMessageByLanguage("matchmakerPanel_6");
    const auto partner = Couple::Partner();
    Send(InviteMate{partner ? partner->name : ""});
  }
  void ClickForStartChallenge() {
    const auto isOther = [](const TeamMembers& mate) {
      return ConfigManager::Get<RoleKeyCfgLoader>()->GetSexByRoleKey(mate.roleKey) != Couple::Own("Sex");
    };
    const auto team = TeamMembers::Of(MainPlayer());
    if (!Team::Exists() || team.Count() != 2) return GameItemUtil::ShowSystemMessageByLanguage("matchmakerPanel_12");
    if (!Team::Leads()) return GameItemUtil::ShowSystemMessageByLanguage("public_35");
    if (!isOther(team[0]) && !isOther(team[1])) return GameItemUtil::ShowSystemMessageByLanguage("matchmakerPanel_12");
    Send(JoinEvent{.event = Named::BridgeForTwo, .company = JoinEvent::AsTeam});
  }
};
REGISTER(LoveCounterpartPanel);

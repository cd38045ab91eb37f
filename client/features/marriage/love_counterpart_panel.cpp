/*
 * Shows the rewards of a trial for two, the entries left and the one extra purchase, and sends the
 * requests to buy, to invite a partner and to start. OnStart draws all three parts; after that,
 * changes to clone_total and clone_self on the main player redraw the two entry texts and the buy
 * buttons. The click handlers check their conditions here, show a message if one fails, and
 * otherwise send a request. They change no counts themselves, so the panel follows the properties
 * and not the clicks.
 */
#include "features/marriage/couple.h"
#include "net/network_manager.h"
#include "properties/marriage.h"
#include "records/events.h"
#include "records/weddings.h"
#include "services/team.h"
#include "tables/drops.h"
#include "tables/items.h"
#include "tables/named.h"
#include "tables/roles.h"
#include "ui/items/quality.h"
#include "ui/items/tips_util.h"
#include "ui/panel.h"
#include "ui/widgets/node_looks.h"

struct LoveCounterpartPanelManifest {
  WIDGET(Rect, itemContentTrans);     // contains a slot for each possible reward
  WIDGET(Text, cloneRestCountsText);  // the entries left
  WIDGET(Text, cloneRestCountsText1);
  WIDGET(Text, coupleCanBuyCountText);
  WIDGET(TriggerListener, startChallengeBtn);
  WIDGET(TriggerListener, buyCloneCountBtn);
  WIDGET(TriggerListener, askCoupleBuyCloneCountBtn);
  WIDGET(TriggerListener, inviteCoupleBtn);
  WIDGET(TriggerListener, inviteOppositeSexFriendBtn);
};

// A trial for a woman and a man: its rewards, ways to find a partner, and one more entry per day for gold.
class LoveCounterpartPanel : public UIBase {
  HANDLER(ClickShowDropItemInfo);
  LoveCounterpartPanelManifest ui;
  // Kept after drawing because a clicked slot is matched to its prize by its place in this list.
  std::vector<DropItem> prizes_;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.startChallengeBtn, {this, [this] { ClickForStartChallenge(); }});
    SetBtnClick(ui.buyCloneCountBtn, {this, [this] { ClickForBuyCloneCount(); }});
    // Passes the same CanBuy check as the player's own purchase, but sends at once, without a
    // confirmation dialog.
    SetBtnClick(ui.askCoupleBuyCloneCountBtn, {this, [this] {
      if (CanBuy()) Send(BuyTrialEntry{.byPartner = true});
    }});
    SetBtnClick(ui.inviteCoupleBtn, {this, [this] { InviteCoupleJoinTeam(); }});
    SetBtnClick(ui.inviteOppositeSexFriendBtn, {this, [] { OpenPanel("FriendSelectPanel"); }});
  }
  void OnStart() override {
    ShowPrizes();
    ShowEntries();
    ShowMoreEntries();
  }
  void Register() override {
    Listen(MainPlayer(), prop::clone_total, {this, &LoveCounterpartPanel::ShowEntries});
    Listen(MainPlayer(), prop::clone_self, {this, &LoveCounterpartPanel::ShowMoreEntries});
  }

  void ShowPrizes() {
    constexpr int drop = 101001;
    // A drop without a table entry becomes an empty list, so no slots are requested and clicks
    // find no prize.
    prizes_ = ConfigManager::Get<DropMainCfgLoader>()->GetDropItems(drop).value_or(std::vector<DropItem>());
    for (size_t i = 0; auto& slot : ShowChildren(ui.itemContentTrans->node, int(prizes_.size()))) {
      const DropItem& prize = prizes_[i++];
      FillSlot({slot, "icon", "bg", "frame", "value"}, prize.ItemID, prize.Count);
    }
  }
  void ClickShowDropItemInfo(int, Ref<Node> slot) {
    // The cast turns a negative place into a huge number, so the single comparison with size()
    // rejects it too.
    const auto index = size_t(PlaceInRow(ui.itemContentTrans, slot));
    if (index < prizes_.size() && GameItemUtil::GetItemMainCfg(prizes_[index].ItemID))
      TipsUtil::OnlyShowTipsByID(prizes_[index].ItemID);
  }

  // ---- entries

  void ShowEntries() {
    for (auto& text : {ui.cloneRestCountsText, ui.cloneRestCountsText1})
      SetLanguageTextFormat(text, "system_91000210", {Couple::Own("clone_total")});
  }
  // Handles 0 and 1 purchases: 0 shows 1 left with normal buttons, 1 shows 0 left with grey ones.
  // Other values leave the widgets as they are.
  void ShowMoreEntries() {
    const int bought = Couple::Own("clone_self");
    if (bought != 0 && bought != 1) return;
    SetLanguageTextFormat(ui.coupleCanBuyCountText, "system_91000219", {1 - bought});
    SetGrey(ui.buyCloneCountBtn, bought == 1);
    SetGrey(ui.askCoupleBuyCloneCountBtn, bought == 1);
  }
  // Marriage is tested first, so an unmarried player gets that message whatever clone_self holds.
  // A value other than 0 or 1 gives false without a message.
  static bool CanBuy() {  // tells the player if not
    const int bought = Couple::Own("clone_self");
    if (!Couple::IsMarried()) GameItemUtil::ShowSystemMessageByLanguage("matchmakerPanel_11");
    else if (bought == 1) GameItemUtil::ShowSystemMessageByLanguage("system_91000212");
    else return bought == 0;
    return false;
  }
  void ClickForBuyCloneCount() {
    if (CanBuy())
      GameItemUtil::CommonMessage({this, [] { Send(BuyTrialEntry()); }},
          GameItemUtil::GetLanguageThenFormat("system_91000209", {BuyTrialEntry::price}));
  }

  // ---- finding a partner

  void InviteCoupleJoinTeam() {
    if (!Couple::IsMarried()) return GameItemUtil::ShowSystemMessageByLanguage("matchmakerPanel_6");
    const auto partner = Couple::Partner();
    Send(InviteMate{partner ? partner->name : ""});
  }
  void ClickForStartChallenge() {
    // The sex of a team member comes from the role table, by role key, and is compared with the
    // player's own.
    const auto isOther = [](const TeamMembers& mate) {
      return ConfigManager::Get<RoleKeyCfgLoader>()->GetSexByRoleKey(mate.roleKey) != Couple::Own("Sex");
    };
    const auto team = TeamMembers::Of(MainPlayer());
    // This has to come before team[0] and team[1] are read below: exactly two members make both
    // places valid.
    if (!Team::Exists() || team.Count() != 2) return GameItemUtil::ShowSystemMessageByLanguage("matchmakerPanel_12");
    if (!Team::Leads()) return GameItemUtil::ShowSystemMessageByLanguage("public_35");
    // The player may stand in either place, so both are tested. For a woman in a team of woman and
    // man the tests give false and true, and the trial starts; with two women both are false and
    // the message appears.
    if (!isOther(team[0]) && !isOther(team[1])) return GameItemUtil::ShowSystemMessageByLanguage("matchmakerPanel_12");
    Send(JoinEvent{.event = Named::BridgeForTwo, .company = JoinEvent::AsTeam});
  }
};
REGISTER(LoveCounterpartPanel);

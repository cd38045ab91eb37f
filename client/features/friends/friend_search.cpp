// New friends: players that the server recommends or finds, and players who have asked the player.
#include "net/network_manager.h"
#include "platform/text/input_field.h"
#include "records/friends.h"
#include "services/team.h"
#include "tables/roles.h"
#include "ui/lists/list_rows.h"
#include "ui/panel.h"

// Ask switches between `addBtn` and `sent`, so a row shows one of them at a time: the button
// before the request, the mark after it.
struct SearchFriendCellManifest {
  WIDGET(Text, name);
  WIDGET(Text, level);
  WIDGET(SImage, photo);
  WIDGET(TriggerListener, addBtn);
  WIDGET(Rect, sent);
};
class SearchFriendCell : public CellOf<SearchFriendCellManifest> {};
REGISTER(SearchFriendCell);

struct FriendIncreasePanelManifest {
  WIDGET(InputField, input);
  WIDGET(Rect, recommended);
  WIDGET(LoopVerticalScrollView, list, SearchFriendCell);
  WIDGET(Rect, found);
  WIDGET(Text, foundName);
  WIDGET(Text, foundLevel);
  WIDGET(Rect, add);  // the button's text before the request; `sent`: after it
  WIDGET(Rect, sent);
};
// Requests and answers are separate here: Recommend and Search only send, and the listeners in
// Register fill the list or the box for one player when the server's message arrives.
class FriendIncreasePanel : public UIBase {
  HANDLER(Recommend);
  HANDLER(Search);
  HANDLER(Ask);
  HANDLER(AskFound);

  FriendIncreasePanelManifest ui;
  ListRows<FriendsToMake::Card, &FriendsToMake::Card::name> recommended_;
  // The name from the last search that found a player. It is empty until then, and AskFound
  // answers with a message instead of a request.
  std::string found_;

  void Init() override {
    ReadManifest(ui);
    recommended_.Use(ui.list, {this, &FriendIncreasePanel::ShowRow});
  }
  void OnStart() override { Recommend(); }
  void Register() override {
    Listen<FriendsToMake>({this, [this](const FriendsToMake& answer) { recommended_.Open(answer.players); }});
    Listen<PlayerFound>({this, &FriendIncreasePanel::OnFound});
  }
  // The list keeps its former rows until FriendsToMake arrives, because nothing is cleared here.
  void Recommend() {
    Send(SeeNewFriends());
    SetActive(ui.recommended, true);
    SetActive(ui.found, false);
  }
  // Cells come from a pool, so the button and the mark are both set again. Otherwise a cell that
  // Ask has changed would show its mark beside another player.
  void ShowRow(Ref<LoopViewPoolCell> cell, const FriendsToMake::Card& who) {
    auto& row = cell.As<SearchFriendCell>()->ui;
    SetText(row.name, PlainText(who.name));
    SetTextFormat(row.level, "LV.{0}", {who.level});
    if (const auto role = ConfigManager::Get<RoleKeyCfgLoader>()->GetConfig(who.roleKey))
      SetPhoto(row.photo, role->ProfPhoto);
    SetActive(row.addBtn, true);
    SetActive(row.sent, false);
  }
  // The button lies inside the cell, so the row's data is looked up from it and its widgets are
  // reached through GetAbove. The mark appears at once, without waiting for an answer from the
  // server.
  void Ask(int, Ref<Node> button) {
    const FriendsToMake::Card* who = recommended_.At(button);
    if (!who) return;
    Send(AskForFriend{who->name});
    auto& row = button->GetAbove<SearchFriendCell>()->ui;
    SetActive(row.addBtn, false);
    SetActive(row.sent, true);
    GameItemUtil::ShowSystemMessageByLanguage("FriendChat_01");
  }

  void Search() {
    if (ui.input->text->empty()) return GameItemUtil::ShowSystemMessageByLanguage("FriendChat_06");
    Send(SearchPlayer{ui.input->text.Get()});
  }
  // An answer without a player hides the box and ends here, so `found_` and its texts are not
  // touched. With a player, the box takes the place of the recommendations, and ShowAsked(false)
  // removes the mark that an earlier AskFound left.
  void OnFound(const PlayerFound& result) {
    SetActive(ui.found, bool(result.player));
    if (!result.player) return;
    SetActive(ui.recommended, false);
    ShowAsked(false);
    found_ = result.player->name;
    SetText(ui.foundName, PlainText(found_));
    SetTextFormat(ui.foundLevel, "LV.{0}", {result.player->level});
  }
  void ShowAsked(bool isAsked) {
    SetActive(ui.add, !isAsked);
    SetActive(ui.sent, isAsked);
  }
  void AskFound() {
    if (found_.empty()) return GameItemUtil::ShowSystemMessageByLanguage("FriendChat_07");
    Send(AskForFriend{found_});
    ShowAsked(true);
    GameItemUtil::ShowSystemMessageByLanguage("FriendChat_01");
  }
};
REGISTER(FriendIncreasePanel);

struct RequestFriendCellManifest {
  WIDGET(Text, name);
  WIDGET(Text, level);
  WIDGET(Rect, beyondTop);
  WIDGET(Text, power);
};
class RequestFriendCell : public CellOf<RequestFriendCellManifest> {};
REGISTER(RequestFriendCell);

struct FriendInvitePanelManifest {
  WIDGET(LoopVerticalScrollView, list, RequestFriendCell);
};
// The rows mirror the player's FriendRequests records. Accept leaves the list alone; a row
// disappears when the records change and the listener reads them again.
class FriendInvitePanel : public UIBase {
  HANDLER(Accept);
  HANDLER(AcceptAll);
  HANDLER(RefuseAll);

  FriendInvitePanelManifest ui;
  ListRows<FriendRequests, &FriendRequests::name> people_;

  void Init() override {
    ReadManifest(ui);
    people_.Use(ui.list, {this, &FriendInvitePanel::ShowRow});
  }
  void OnStart() override { people_.Open(All()); }
  void Register() override {
    Listen<FriendRequests>(MainPlayer(), {this, [this] {
      people_.Show(All());
      // Closes the panel once no request is left, for example after the last one was accepted
      // singly.
      if (people_.Count() < 1) Close();
    }});
  }
  // Returns copies, so the rows that the list holds do not point into records that a later message
  // may change.
  static std::vector<FriendRequests> All() {
    std::vector<FriendRequests> all;
    for (const FriendRequests& who : FriendRequests::Of(MainPlayer())) all.push_back(who);
    return all;
  }
  void ShowRow(Ref<LoopViewPoolCell> cell, const FriendRequests& who) {
    auto& row = cell.As<RequestFriendCell>()->ui;
    SetText(row.name, PlainText(who.name));
    Team::ShowLevel(row.level, row.beyondTop, who.level);
    SetText(row.power, who.fightPower);
  }
  void Accept(int, Ref<Node> button) {
    if (const FriendRequests* who = people_.At(button)) Send(AcceptFriends{who->name});
  }
  // One message with `all` set covers the whole list without names, and the panel closes without
  // waiting for the records to change.
  void AcceptAll() {
    Send(AcceptFriends{.all = true});
    Close();
  }
  void RefuseAll() {
    Send(RefuseFriends{.all = true});
    Close();
  }
};
REGISTER(FriendInvitePanel);

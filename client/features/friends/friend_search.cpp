// New friends: players whom the server recommends or finds, and those who have asked.
#include "features/friends/contacts.h"
#include "net/network_manager.h"
#include "platform/text/input_field.h"
#include "records/friends.h"
#include "services/chat/social.h"
#include "tables/roles.h"
#include "ui/lists/list_rows.h"
#include "ui/panel.h"

struct SearchFriendCellManifest {
  WIDGET(Text, name);
  WIDGET(Text, level);
  WIDGET(SImage, photo);
  WIDGET(TriggerListener, addBtn);
  WIDGET(Text, sent);
  WIDGET(Text, accepted);
};
class SearchFriendCell : public CellOf<SearchFriendCellManifest> {};
REGISTER(SearchFriendCell);

struct FriendIncreasePanelManifest {
  WIDGET(LoopVerticalScrollView, list, SearchFriendCell);
  WIDGET(InputField, input);
};
class FriendIncreasePanel : public UIBase {
  HANDLER(Recommend);
  HANDLER(Search);
  HANDLER(Ask);

  FriendIncreasePanelManifest ui;
  ListRows<Friend_Info> found_;
  std::map<std::string, int> roles_;  // of those whom the server has recommended: a search doesn't tell their faces
  std::map<std::string, double> askedAt_;
  static constexpr double patience = 30;  // seconds, until he may ask again: nobody says that he is refused

  void Init() override {
    ReadManifest(ui);
    found_.Use(ui.list, {this, &FriendIncreasePanel::ShowRow});
    ui.input->submit.Add({this, [this](const std::string&) { Search(); }});
  }
  void OnStart() override { Recommend(); }
  void Register() override {
    Listen<FriendsToMake>({this, &FriendIncreasePanel::OnRecommended});
    Listen<PlayerFound>({this, &FriendIncreasePanel::OnFound});
    Listen<Friends>(MainPlayer(), {this, [this] { found_.Show(); }});
  }
  void Recommend() { Send(SeeNewFriends()); }
  void Search() {
    if (ui.input->text->empty()) return GameItemUtil::ShowSystemMessageByLanguage("FriendChat_06");
    Send(SearchPlayer{ui.input->text.Get()});
  }
  void OnRecommended(const FriendsToMake& recommended) {
    std::vector<Friend_Info> found;
    for (const FriendsToMake::Card& card : recommended.players) {
      Friend_Info& who = found.emplace_back();
      who.m_name = card.name;
      who.m_level = card.level;
      who.m_roleKey = roles_[card.name] = card.roleKey;
    }
    found_.Open(found);
  }
  void OnFound(const PlayerFound& result) {
    std::vector<Friend_Info> found;
    if (result.player) {
      found.emplace_back();
      found[0].m_name = result.player->name;
      found[0].m_level = result.player->level;
      const auto known = Friends::Find(MainPlayer(), result.player->name);
      found[0].m_roleKey = known ? known->roleKey : roles_[result.player->name];
    }
    found_.Open(found);
  }
  void ShowRow(Ref<LoopViewPoolCell> cell, const Friend_Info& who) {
    auto& row = cell.As<SearchFriendCell>()->ui;
    SetText(row.name, PlainText(who.m_name));
    SetText(row.level, Format("Lv.{0}", {who.m_level}));
    auto role = ConfigManager::Get<RoleKeyCfgLoader>()->GetConfig(who.m_roleKey);
    SetPhoto(row.photo, role ? role->ProfPhoto : "");
    SetActive(row.photo->node->Parent(), bool(role));
    const auto asked = askedAt_.find(who.m_name);
    const bool waits = asked != askedAt_.end() && FrameClock::Now() - asked->second < patience,
               isFriend = Friends::Has(MainPlayer(), who.m_name);
    SetActive(row.addBtn, !waits && !isFriend);
    SetActive(row.sent, waits && !isFriend);
    SetActive(row.accepted, isFriend);
  }
  void Ask(int, Ref<Node> button) {
    auto who = found_.At(button);
    if (!who) return;
    Social::Befriend(who->m_name);
    askedAt_[who->m_name] = FrameClock::Now();
    found_.Show();
    CallLater(patience, {this, [this] { found_.Show(); }});
  }
};
REGISTER(FriendIncreasePanel);

struct RequestFriendCellManifest {
  WIDGET(Text, name);
  WIDGET(Text, level);
  WIDGET(Text, power);
};
class RequestFriendCell : public CellOf<RequestFriendCellManifest> {};
REGISTER(RequestFriendCell);

struct FriendInvitePanelManifest {
  WIDGET(LoopVerticalScrollView, list, RequestFriendCell);
  WIDGET(TriggerListener, acceptAll);
  WIDGET(TriggerListener, refuseAll);
};
class FriendInvitePanel : public UIBase {
  HANDLER(Accept);
  HANDLER(AcceptAll);
  HANDLER(RefuseAll);

  FriendInvitePanelManifest ui;

  void Init() override {
    ReadManifest(ui);
    ui.list->SetHandler({this, &FriendInvitePanel::ShowRow});
  }
  void OnStart() override {
    ui.list->Resume(0);
    ShowRequests();
  }
  void ShowRequests() { ui.list->ResumeInPlace(FriendRequests::Of(MainPlayer()).Count()); }
  void Register() override {
    Listen<FriendRequests>(MainPlayer(), {this, [this] {
      if (FriendRequests::Of(MainPlayer()).Count() > 0) {
        ShowRequests();
      } else {
        Close();
      }
    }});
  }
  void ShowRow(Ref<LoopViewPoolCell> cell, int index) {
    constexpr int topLevel = 370;
    const FriendRequests who = FriendRequests::Of(MainPlayer())[index];
    auto& row = cell.As<RequestFriendCell>()->ui;
    SetText(row.name, PlainText(who.name));
    SetText(row.level,
        Format(
            who.level > topLevel ? "★ Lv.{0}" : "Lv.{0}", {who.level > topLevel ? who.level - topLevel : who.level}));
    SetText(row.power, who.fightPower);
  }
  void Accept(int, Ref<Node> button) {
    Send(AcceptFriends{FriendRequests::Of(MainPlayer())[ui.list->GetIndex(button)].name});
  }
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

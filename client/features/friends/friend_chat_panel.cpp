#include "kits/talk/chat_content_cell.h"
#include "kits/talk/chat_line.h"
#include "features/friends/contacts.h"
#include "hud/chat/chat_control.h"
#include "net/network_manager.h"
#include "platform/widgets/layout.h"
#include "records/friends.h"
#include "records/guild.h"
#include "records/letters.h"
#include "records/notices.h"
#include "services/chat/social.h"
#include "tables/chat.h"
#include "tables/friends.h"
#include "tables/roles.h"
#include "ui/lists/chosen_rows.h"
#include "ui/openings/friends.h"
#include "ui/pages/tab_host.h"
#include "ui/panel.h"

// Friends, and the letters of the game.
class FriendSelectPanel : public TabHost {
  PAGE(chat_tab, FriendChatPanel);
  PAGE(mail_tab, MailMainUIPanel);
  OPERATION(SelectMailBtn);
  void SelectMailBtn() { ShowPage("MailMainUIPanel"); }

  void Register() override {
    Listen<RecentContacts>(MainPlayer(), {this, &FriendSelectPanel::ShowUnread});
    Listen<Letters>(MainPlayer(), {this, &FriendSelectPanel::ShowUnread});
  }
  void ShowUnread() {
    SetActive({chat_tab.tab->node, "redPoint"}, HasUnread());
    SetActive({mail_tab.tab->node, "redPoint"}, Letters::Has(MainPlayer(), &Letters::read, 0));
  }
  void OnStart() override {
    ShowUnread();
    const bool givesFlowers = std::get<0>(Given<std::string>()) == "GiveHua";
    if (givesFlowers) Data().Clear();
    TabHost::OnStart();
    if (givesFlowers) CallPanel("FriendChatPanel", "OpenGiveHuaPanel");
  }
};
REGISTER(FriendSelectPanel);

struct FriendListCellManifest {
  WIDGET(Text, name);
  WIDGET(Text, level);
  WIDGET(Text, intimacy);
  WIDGET(SImage, photo);
  WIDGET(Rect, away);
  WIDGET(Rect, unread);
  WIDGET(Rect, chosen);
};
class FriendListCell : public CellOf<FriendListCellManifest> {};
REGISTER(FriendListCell);

struct FriendChatPanelManifest {
  WIDGET(TriggerListener, recentTab);
  WIDGET(TriggerListener, friendsTab);
  WIDGET(TriggerListener, blockedTab);
  WIDGET(TriggerListener, requests);
  WIDGET(LoopVerticalScrollView, list, FriendListCell);

  WIDGET(Rect, detailImg);
  WIDGET(Text, PromptImg);  // while nobody is chosen
  WIDGET(Text, title);
  WIDGET(ChatControl, chatView);
  WIDGET(InputField, input);
  WIDGET(LoopVerticalScrollView, facescrollview, FaceCell);  // to put into the line

  WIDGET(Rect, function);  // what one can do with somebody
  WIDGET(Text, targetName);
  WIDGET(Text, targetLevel);
  WIDGET(TriggerListener, deleteBtn);
  WIDGET(TriggerListener, guildBtn);
  WIDGET(TriggerListener, heartBtn);
  WIDGET(TriggerListener, forgetBtn);
};

// Whom the player knows, in three lists, and what he and one of them have written to each other.
class FriendChatPanel : public UIBase {
  HANDLER(ShowGroup);
  HANDLER(ClickContact);
  HANDLER(OpenMenu);
  HANDLER(CloseMenu);
  HANDLER(OnSend);
  HANDLER(ToggleFaces);
  HANDLER(OpenGiveHuaPanel);
  HANDLER(ShowIntimacy);
  HANDLER(LookAt);
  HANDLER(Whisper);
  HANDLER(Invite);
  HANDLER(InviteToGuild);
  HANDLER(Befriend);
  HANDLER(DeleteFriend);
  HANDLER(Block);
  HANDLER(Unblock);
  HANDLER(Forget);
  OPERATION(DoChatFromTarget);
  OPERATION(OpenGiveHuaPanel);

  FriendChatPanelManifest ui;
  SELECT_TYPE select_type = SELECT_TYPE::recent_contacts;
  ChosenRows<Friend_Info, &Friend_Info::m_name> contacts_;
  std::string partner_;
  Friend_Info friend_info;  // of the menu

  void Init() override {
    ReadManifest(ui);
    contacts_.Use(ui.list, {this, &FriendChatPanel::ShowContact});
    ui.chatView->SetHandler({this, &FriendChatPanel::ShowLine});
    ui.input->changed.Add({this, [this](const std::string& typed) {
      if (CharCount(typed) >= ui.input->limit) GameItemUtil::ShowSystemMessageByLanguage("system_92002121");
    }});
    ui.input->submit.Add({this, [this](const std::string&) {
      OnSend();
      ui.input->Focus();
    }});
  }
  void OnStart() override {
    SetActive(ui.function, false);
    SetActive(ui.facescrollview, false);
    ShowPartner("");
    ShowRequests();
    ui.recentTab->DoSelect();
    ShowGroup(int(SELECT_TYPE::recent_contacts));
  }
  void Register() override {
    Listen<Friends>(MainPlayer(), {this, &FriendChatPanel::ReadContacts});
    Listen<Blacklist>(MainPlayer(), {this, &FriendChatPanel::ReadContacts});
    Listen<RecentContacts>(MainPlayer(), {this, &FriendChatPanel::ReadContacts});
    Listen<FriendRequests>(MainPlayer(), {this, &FriendChatPanel::ShowRequests});
    Listen(GameEventTypes::ChatData, {this, &FriendChatPanel::OnChatData});
  }

  // ---- the lists

  void ShowGroup(int group) {
    select_type = SELECT_TYPE(group);
    contacts_.Open(Contacts(select_type));
    ShowCounts();
  }
  void ReadContacts() {
    contacts_.Show(Contacts(select_type));
    ShowCounts();
  }
  void ShowCounts() {
    const std::tuple<Ref<TriggerListener>, SELECT_TYPE, const char*> groups[] = {
        {ui.recentTab, SELECT_TYPE::recent_contacts, "FriendChatPanel_text_4"},
        {ui.friendsTab, SELECT_TYPE::friends, "FriendChatPanel_text_5"},
        {ui.blockedTab, SELECT_TYPE::blacklist, "FriendChatPanel_text_7"}};
    for (auto& [tab, kind, key] : groups) {
      const auto all = Contacts(kind);
      SetCaption(tab,
          GameItemUtil::GetLanguageThenFormat(
              key, {int(std::ranges::count(all, 1, &Friend_Info::m_isOnline)), int(all.size())}));
    }
    SetActive({ui.recentTab->node, "redPoint"}, HasUnread());
  }
  void ShowRequests() { SetActive({ui.requests->node, "redPoint"}, FriendRequests::Of(MainPlayer()).Count() > 0); }
  void ShowContact(Ref<LoopViewPoolCell> cell, const Friend_Info& who) {
    auto& row = cell.As<FriendListCell>()->ui;
    SetText(row.name, PlainText(who.m_name));
    const ShownLevel level(who.m_level, ConfigManager::Get<RoleKeyCfgLoader>()->GetConfig(who.m_roleKey));
    SetTextFormat(row.level, "LV.{0}", {level.level});
    SetActive({row.level->node, "Image"}, level.isBeyondTop);
    SetActive(row.intimacy, who.intimacy >= 0);
    auto closeness = ConfigManager::Get<FriendlinessPropertyCfgLoader>()->GetCfgByFriendliness(who.intimacy);
    SetText(row.intimacy, Format("♥{0} · {1}", {closeness ? closeness->Level : 0, who.intimacy}));
    if (auto role = ConfigManager::Get<RoleKeyCfgLoader>()->GetConfig(who.m_roleKey))
      SetPhoto(row.photo, role->ProfPhoto);
    SetActive(row.away, select_type == SELECT_TYPE::friends && who.m_isOnline != 1);
    SetActive(row.unread, who.m_whirsper > 0);
    SetActive(row.chosen, who.m_name == partner_);  // who may be in another group, or nobody
  }
  Friend_Info At(const Ref<Node>& button) const { return contacts_.At(button) ? *contacts_.At(button) : Friend_Info(); }

  // ---- the talk

  void ClickContact(int, Ref<Node> row) {
    ShowPartner(At(row).m_name);
    ui.list->Refresh();
  }
  void ShowPartner(const std::string& name) {
    if (name != partner_) {  // what he has begun to write is for that one alone
      begun_[partner_] = ui.input->text.Get();
      ui.input->text = std::exchange(begun_[name], {});
    }
    partner_ = name;
    SetActive(ui.detailImg, !name.empty());
    SetActive(ui.PromptImg, name.empty());
    if (name.empty()) return;
    SetText(ui.title, GameItemUtil::GetLanguageThenFormat("FriendChatPanel_text_1", {PlainText(name)}));
    Layouts::Now(ui.detailImg->node);  // the view must know how many lines it has room for
    ui.chatView->Resume(int(ChatModuleManager::GetSecretChatData(name).size()));
    Send(ReadWhispers{name});  // he has read it
  }
  void ShowLine(Ref<LoopViewPoolCell> cell, int index) {
    auto& lines = ChatModuleManager::GetSecretChatData(partner_);
    if (index < 0 || index >= int(lines.size())) return cell->node->SetActive(false);
    cell.As<ChatContentCell>()->Show(lines[size_t(index)]);
    cell->node->SetActive(true);  // whoever opens an old talk reads it, also with somebody whom he has blocked since
  }
  void OnChatData(GameEventTypes, QuickVarList& args) {
    const auto [channel, speaker] = ArgumentsAs<CHAT_CHANNEL, std::string>(args);
    if (channel != CHAT_CHANNEL::Secret || partner_.empty()) return;
    if (speaker == partner_) {
      ui.chatView->Add();
      Send(ReadWhispers{partner_});
    } else if (speaker == MainPlayer()->Get(prop::Name)) {  // perhaps to somebody else, whom he has left since
      ui.chatView->Resume(int(ChatModuleManager::GetSecretChatData(partner_).size()));
    }
  }
  // With nobody's name: whoever has written last, and waits for an answer.
  void DoChatFromTarget(const std::string& name) {
    const auto recent = Contacts(SELECT_TYPE::recent_contacts);
    std::string wanted = name;
    if (wanted.empty() && !recent.empty()) {
      auto waiting = std::ranges::find_if(recent, [](auto& who) { return who.m_whirsper > 0; });
      wanted = waiting == recent.end() ? recent.front().m_name : waiting->m_name;
    }
    ui.recentTab->DoSelect();
    ShowGroup(int(SELECT_TYPE::recent_contacts));
    ShowPartner(wanted);
    ui.list->Refresh();
    SetActive(ui.function, false);
  }
  void OnSend() {
    const std::string text(Trim(ui.input->text.Get()));
    if (text.empty()) return GameItemUtil::ShowSystemMessageByLanguage("FriendChat_05");
    if (partner_.empty()) return GameItemUtil::ShowSystemMessageByLanguage("FriendChat_08");
    if (Social::IsBlocked(partner_)) return GameItemUtil::ShowSystemMessageByLanguage("FriendChat_03");
    Send(SpeakInChat{.channel = int(CHAT_CHANNEL::Secret), .text = text, .to = partner_});
    ui.input->text = "";
  }
  std::map<std::string, std::string> begun_;  // lines that have not gone yet, by their readers

  void ToggleFaces() {
    const bool isShown = ui.facescrollview->node->IsActiveSelf();
    SetActive(ui.facescrollview, !isShown);
    if (!isShown) ShowFaces(ui.facescrollview, ui.input);
  }

  // ---- what one can do with somebody

  void OpenMenu(int, Ref<Node> button) {
    friend_info = At(button);
    Social::ShowWays(ui.function->node, friend_info.m_name);
    SetActive(ui.deleteBtn, Friends::Has(MainPlayer(), friend_info.m_name));
    SetActive(ui.heartBtn, friend_info.intimacy >= 0);
    SetActive(ui.forgetBtn, select_type == SELECT_TYPE::recent_contacts);
    SetActive(ui.guildBtn, MainPlayer()->Get(prop::GuildGuid) >= 1 && friend_info.m_guildName.empty());
    SetText(ui.targetName, PlainText(friend_info.m_name));
    SetTextFormat(ui.targetLevel, "LV.{0}", {friend_info.m_level});
    SetActive(ui.function, true);
  }
  void CloseMenu() { SetActive(ui.function, false); }
  bool IsThere() const {
    // only the list of friends tells it; of others the server knows
    const auto known = Friends::Find(MainPlayer(), friend_info.m_name);
    if (!known || known->online == 1) return true;
    GameItemUtil::ShowSystemMessageByLanguage("FriendChat_04");
    return false;
  }
  void LookAt() {
    Social::LookAt(friend_info.m_name);
    CloseMenu();
  }
  void Whisper() {
    ShowPartner(friend_info.m_name);
    ui.list->Refresh();
    CloseMenu();
  }
  void Invite() {
    if (IsThere()) {
      Social::Invite(friend_info.m_name);
      CloseMenu();
    }
  }
  void InviteToGuild() {
    if (IsThere()) {
      Send(InviteToJoinGuild{friend_info.m_name});
      CloseMenu();
    }
  }
  void Befriend() {
    Social::Befriend(friend_info.m_name);
    CloseMenu();
  }
  void Block() {
    Social::Block(friend_info.m_name);
    CloseMenu();
  }
  void Unblock() {
    Social::Unblock(friend_info.m_name);
    CloseMenu();
  }
  void DeleteFriend() {
    GameItemUtil::CommonMessage({this,
                                    [this, name = friend_info.m_name] {
      Send(DropFriend{name});
      CloseMenu();
    }},
        {}, GameItemUtil::GetLanguageThenFormat("system_92002112", {PlainText(friend_info.m_name)}));
  }
  void Forget() {  // he leaves the list of those the player has talked to
    Send(ForgetContact{friend_info.m_name});
    if (friend_info.m_name == partner_) {  // the next one, first who has written
      auto others = Contacts(SELECT_TYPE::recent_contacts);
      std::erase_if(others, [this](auto& who) { return who.m_name == friend_info.m_name; });
      auto next = std::ranges::find_if(others, [](auto& who) { return who.m_whirsper > 0; });
      ShowPartner(others.empty() ? "" : next == others.end() ? others.front().m_name : next->m_name);
    }
    CloseMenu();
  }

  // ---- other screens

  void OpenGiveHuaPanel() {
    const auto partner = Friends::Find(MainPlayer(), partner_);
    const bool isThere = partner && partner->online == 1;
    OpenPanel(ChooseFlowers{.to = isThere ? std::optional(partner->role) : std::nullopt});
  }
  void ShowIntimacy() {
    OpenPanel(SeeIntimacy{.points = std::max(0, friend_info.intimacy)});
    CloseMenu();
  }
};
REGISTER(FriendChatPanel);

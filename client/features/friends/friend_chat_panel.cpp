/*
 * Runs the window with the tabs for friends and mail, and the friends' tab itself: contact groups,
 * a private chat and a menu for one player. Contacts are loaded per group from the player's
 * records and loaded again when those records change. Choosing a contact copies it to chat_info_,
 * and its name is then the key for the chat lines, the read reports and the highlighted row. Taps
 * on rows are looked up in the list that select_type_ names, so it must change whenever another
 * group opens. Menu actions only send commands; their results come back through the records.
 */
#include "features/friends/contacts.h"
#include "hud/chat/chat_view.h"
#include "kits/talk/chat_content_cell.h"
#include "kits/talk/chat_line.h"
#include "net/network_manager.h"
#include "platform/widgets/layout.h"
#include "records/friends.h"
#include "records/guild.h"
#include "services/chat/social.h"
#include "tables/chat.h"
#include "tables/friends.h"
#include "tables/roles.h"
#include "ui/lists/list_rows.h"
#include "ui/openings/friends.h"
#include "ui/pages/tab_host.h"
#include "ui/panel.h"
#include "ui/widgets/node_looks.h"

// The window of friends and mail. If it is opened with "GiveHua", it also opens the gift of flowers.
class FriendSelectPanel : public TabHost {
  TABS(TriggerListenerGroup, tabGroup);
  PAGE(chat_tab, FriendChatPanel);
  PAGE(mail_tab, MailMainUIPanel);
  WAY_OUT(closeBtn);
  OPERATION(SelectMailBtn);
  void SelectMailBtn() { ShowPage("MailMainUIPanel"); }

  void OnStart() override {
    // Has to be read before the data is cleared. Only a single argument that equals "GiveHua"
    // counts.
    const bool givesFlowers = Data().Count() == 1 && Data().GetString(0) == "GiveHua";
    Data().Clear();
    TabHost::OnStart();
    // Goes through the chat page and not straight to the flowers, because that page knows the chat
    // partner and can pass on who gets them.
    if (givesFlowers) CallPanel("FriendChatPanel", "OpenGiveHuaPanel");
  }
};
REGISTER(FriendSelectPanel);

struct FriendListCellManifest {
  WIDGET(Text, name);
  WIDGET(Text, level);
  WIDGET(SImage, photo);
  WIDGET(Text, status);
  WIDGET(Text, intimacyValue);
  WIDGET(Rect, intimacy);
  WIDGET(Rect, hearts);  // contains a heart for each level of intimacy
  WIDGET(TriggerListener, deleteBtn);
  WIDGET(Rect, redPoint, "redPoint");
};
class FriendListCell : public LoopViewPoolCell {
 public:
  FriendListCellManifest ui;
  void Init() override { ReadManifest(ui); }
  // Cells are reused for other contacts, so what the last one left must go. ShowRow calls this
  // first and then shows the hearts again only for a contact with a known intimacy.
  void Reset() override {
    LoopViewPoolCell::Reset();
    SetText(ui.status, "");
    SetActive(ui.intimacy, false);
  }
};
REGISTER(FriendListCell);

// A message in a private chat, and its content.
class FriendChatChildCell : public ChatContentChildCell {};
REGISTER(FriendChatChildCell);
class FriendChatContentCell : public ChatContentCell {};
REGISTER(FriendChatContentCell);

struct FriendChatPanelManifest {
  WIDGET(LoopVerticalScrollView, recentView, FriendListCell);
  WIDGET(LoopVerticalScrollView, friendsView, FriendListCell);
  WIDGET(LoopVerticalScrollView, blacklistView, FriendListCell);

  WIDGET(Rect, detailImg);
  WIDGET(Rect, PromptImg);  // shown while no chat is open
  WIDGET(Text, title);
  WIDGET(Rect, viewPort);
  WIDGET(ChatView, chatView);
  WIDGET(InputField, input);
  WIDGET(TriggerListener, sendBtn);
  WIDGET(TriggerListener, faces);
  WIDGET(LoopVerticalScrollView, facescrollview, FaceCell);  // faces to add to the message

  WIDGET(Rect, function);  // the menu for a player
  WIDGET(Text, targetName);
  WIDGET(Text, targetLevel);
  WIDGET(TriggerListener, viewInfoBtn);
  WIDGET(TriggerListener, privateChatBtn);
  WIDGET(TriggerListener, inviteTeamBtn);
  WIDGET(TriggerListener, addFriendBtn);
  WIDGET(TriggerListener, deleteFriendBtn);
  WIDGET(TriggerListener, inviteGuildBtn);
  WIDGET(TriggerListener, addBlackBtn);
  WIDGET(TriggerListener, removeBlackBtn);
  WIDGET(TriggerListener, closeMenuBtn);
};

// The player's contacts in groups, one of which is open, and the private chat with one of them.
class FriendChatPanel : public UIBase {
  // The relation between the player and the one in the menu.
  enum class FRIEND_TYPE { FRIEND, STRANGER, ENEMY, BLACKLIST };
  // One list of contacts under its header. The rows are identified by the player's name, since
  // recent contacts carry no id.
  struct Group {
    SELECT_TYPE kind;
    const char* header;  // a language key
    Ref<LoopVerticalScrollView> view;
    ListRows<Friend_Info, &Friend_Info::m_name> rows = {};
  };
  // The first three are also the keys of groups_. The fourth has a header but no Group, so code
  // that can meet it must use find, as Turn does; at() would throw.
  static constexpr int recent = 1, friends = 2, blocked = 3,
                       strangers = 4;  // numbers in the names of the groups' headers

  FriendChatPanelManifest ui;
  std::map<int, Group> groups_;
  // Both are copies, so they outlive a reload of the lists. Their level, online state and unread
  // count are those of the moment of copying.
  Friend_Info chat_info_, inMenu_;  // the player in the chat, and the one in the menu
  // Names the list that Used and At search. It keeps its value when the group is closed.
  SELECT_TYPE select_type_ = SELECT_TYPE::recent_contacts;
  // Set when the group of friends or of blocked players opens. For recent contacts, who can be
  // either or neither, OpenMenu works it out for each player.
  FRIEND_TYPE friend_type_ = FRIEND_TYPE::FRIEND;
  // Starts at 0, which is no group's number, so the first tap on a header always counts as a
  // change of group.
  int lastGroup_ = 0;  // the last tapped header
  bool isGroupOpen_ = false;  // whether its group is open

  void Init() override {
    ReadManifest(ui);
    groups_.try_emplace(recent, SELECT_TYPE::recent_contacts, "FriendChatPanel_text_4", ui.recentView);
    groups_.try_emplace(friends, SELECT_TYPE::friends, "FriendChatPanel_text_5", ui.friendsView);
    groups_.try_emplace(blocked, SELECT_TYPE::blacklist, "FriendChatPanel_text_7", ui.blacklistView);
    // The kind is captured by copy, so each list draws its rows for its own kind, whatever
    // select_type_ says at that time.
    for (auto& [number, group] : groups_)
      group.rows.Use(group.view, {this, [this, kind = group.kind](Ref<LoopViewPoolCell> cell, const Friend_Info& who) {
        ShowRow(cell.As<FriendListCell>(), kind, who);
      }});
    ui.chatView->SetHandler({this, &FriendChatPanel::ShowLine});
    // Runs up to strangers, so that the fourth header reacts to taps, too, although it has no
    // list.
    for (int group = recent; group <= strangers; ++group)
      SetBtnClick(HeaderOf(group), {this, [this, group] { ClickGroup(group); }});
    using Self = FriendChatPanel;
    const std::pair<Ref<TriggerListener>, void (Self::*)()> buttons[] = {{ui.sendBtn, &Self::OnSend},
        {ui.faces, &Self::ToggleFaces}, {ui.viewInfoBtn, &Self::ViewInfo}, {ui.privateChatBtn, &Self::PrivateChat},
        {ui.inviteTeamBtn, &Self::InviteTeam}, {ui.inviteGuildBtn, &Self::InviteGuild},
        {ui.addFriendBtn, &Self::AddFriend}, {ui.deleteFriendBtn, &Self::DeleteFriend},
        {ui.addBlackBtn, &Self::AddBlack}, {ui.removeBlackBtn, &Self::RemoveBlack},
        {ui.closeMenuBtn, &Self::CloseMenu}};
    // `act = act` copies the member pointer into the handler, because the array of buttons is gone
    // when Init returns.
    for (const auto& [button, act] : buttons) SetBtnClick(button, {this, [this, act = act] { (this->*act)(); }});
    // Submitting from the input does the same as the send button, then takes the focus back so
    // that the player can go on typing.
    ui.input->submit.Add({this, [this](const std::string&) {
      OnSend();
      ui.input->Focus();
    }});
  }
  void OnStart() override {
    for (int group : {friends, blocked, recent}) Load(group);
    ShowTalk(false);
  }
  // Recent contacts depend on two records: the contacts themselves and the friends, from whom
  // Contacts takes the level. That is why a change of friends loads both groups.
  void Register() override {
    Listen<Friends>(MainPlayer(), {this, [this] {
      Load(friends);
      Load(recent);  // shows the intimacy with friends, too
    }});
    Listen<Blacklist>(MainPlayer(), {this, [this] { Load(blocked); }});
    Listen<RecentContacts>(MainPlayer(), {this, [this] { Load(recent); }});
    Listen(GameEventTypes::ChatData, {this, &FriendChatPanel::OnChatData});
  }

  // ---- the groups

  Ref<Node> HeaderOf(int group) const {
    // The group's number is part of the node's name: group 2 has the header "2_select".
    return node->Find(Format("insignificance/Period_View/Viewport/Content/{0}_select", {group}));
  }
  void ShowArrows(int group, bool open) {
    SetActive({HeaderOf(group), "up"}, open);
    SetActive({HeaderOf(group), "down"}, !open);
  }
  // Takes only the groups 1 to 3. For another number, at() throws.
  void Load(int number) { Show(number, Contacts(groups_.at(number).kind)); }
  // Replaces a group's rows and updates the header with two numbers: 8 friends, 3 of them online,
  // give {3, 8}. Recent contacts and blocked players carry no online state, so their first number
  // is 0. Both numbers are taken before `all` is moved into the rows.
  void Show(int number, std::vector<Friend_Info> all) {
    Group& group = groups_.at(number);
    const int there = int(std::ranges::count(all, 1, &Friend_Info::m_isOnline)), count = int(all.size());
    SetText(HeaderOf(number), GameItemUtil::GetLanguageThenFormat(group.header, {there, count}));
    group.rows.Show(std::move(all));
    if (count > 0) return;
    // A group that has become empty closes itself, so no open arrow stays above an empty list.
    SetActive(group.view, false);
    ShowArrows(number, false);
    if (lastGroup_ == number) isGroupOpen_ = false;  // the next tap opens it again
  }

  // Keeps at most one group open. If group 1 is open and 2 is tapped, Turn closes 1, and then 2
  // opens. A second tap on 2 closes it again.
  void ClickGroup(int group) {
    if (lastGroup_ == group) {
      isGroupOpen_ = !isGroupOpen_;
    } else {
      if (isGroupOpen_) Turn(lastGroup_, false);
      // Must follow the closing of the old group: Turn sets this to false if that group turns out
      // to be empty.
      isGroupOpen_ = true;
    }
    // Set before Turn, because Show compares its group with lastGroup_ when it finds the list
    // empty.
    lastGroup_ = group;
    Turn(group, isGroupOpen_);
  }
  void Turn(int number, bool open) {
    if (const WidgetOf<TriggerListener> header{HeaderOf(number)}) header->DoSelect();
    const auto found = groups_.find(number);
    if (found == groups_.end()) return ShowArrows(number, open);  // the fourth group is always empty
    Group& group = found->second;
    // Loads the recent contacts before they are counted, so that the check below sees the current
    // list.
    if (number == recent) Load(recent);
    // An empty group can't open. Marking it as closed makes the next tap try to open it, not close
    // it. The check also protects front() further down.
    if (group.rows.Count() == 0) {
      isGroupOpen_ = false;
      return;
    }
    SetActive(group.view, open);
    ShowArrows(number, open);
    if (!open) return;
    // Must be set before ShowConversation, which redraws the list that select_type_ names.
    select_type_ = group.kind;
    if (number == friends) friend_type_ = FRIEND_TYPE::FRIEND;
    if (number == blocked) friend_type_ = FRIEND_TYPE::BLACKLIST;
    // Opening a group also makes its first contact the chat partner. If the chat is hidden, this
    // doesn't mark any messages as read.
    ShowConversation(group.rows.Rows().front());
    Load(number);
  }

  // Kinds other than friends and blacklist fall back to the recent contacts, so there is a valid
  // group for each value.
  Group& Used() {
    return groups_.at(select_type_ == SELECT_TYPE::friends ? friends
            : select_type_ == SELECT_TYPE::blacklist       ? blocked
                                                           : recent);
  }
  // Gives a pointer into the rows, or null if the node isn't in the list in use. Copy what you
  // need before the rows are replaced.
  const Friend_Info* At(const Ref<Node>& inRow) { return Used().rows.At(inRow); }

  void ShowRow(const Ref<FriendListCell>& cell, SELECT_TYPE kind, const Friend_Info& who) {
    const bool isRecent = kind == SELECT_TYPE::recent_contacts, isFriend = kind == SELECT_TYPE::friends;
    auto& row = cell->ui;
    cell->Reset();
    if (isRecent) cell->node->name = who.m_name;
    SetText(row.name, PlainText(who.m_name));
    SetActive(row.level, !isRecent);
    // The config of the role serves twice: for the photo and for ShownLevel, which gives the
    // number to show and whether the mark for a level beyond the top appears. Without a config,
    // the photo isn't set.
    const auto role = ConfigManager::Get<RoleKeyCfgLoader>()->GetConfig(who.m_roleKey);
    const ShownLevel level(who.m_level, role);
    SetTextFormat(row.level, "LV.{0}", {level.level});
    SetActive({row.level->node, "Image"}, level.isBeyondTop);
    if (role) SetPhoto(row.photo, role->ProfPhoto);
    // Only friends turn grey when offline, because for the other kinds the online state isn't
    // known.
    SetGrey(row.photo, isFriend && who.m_isOnline != 1);
    // An intimacy of 0 belongs to a friend and shows the hearts' area; -1 means no friend and
    // leaves it hidden after the reset.
    if (kind != SELECT_TYPE::blacklist && who.intimacy >= 0) ShowHearts(row, who.intimacy);
    SetText(row.intimacyValue, isFriend ? std::to_string(who.intimacy) : "");
    SetActive(row.deleteBtn, isRecent);
    SetActive(row.redPoint, isRecent && who.m_whirsper > 0);
    // Compares by name, so the highlight survives a reload. It moves only when the rows are
    // redrawn, which is why a change of partner ends with Show().
    SetSelected(cell->node->GetBelow<TriggerListener>(), who.m_name == chat_info_.m_name);
  }
  static void ShowHearts(FriendListCellManifest& row, int intimacy) {
    const auto reached = ConfigManager::Get<FriendlinessPropertyCfgLoader>()->GetCfgByFriendliness(intimacy);
    SetActive(row.intimacy, true);
    // Lights as many hearts as the level: at level 3 of 5 hearts, places 0 to 2 are on, and 3 and
    // 4 are off. With no level reached, all are off.
    for (int place = 0; row.hearts && place < row.hearts->node->ChildCount(); ++place)
      row.hearts->node->Child(place)->SetActive(place < (reached ? reached->Level : 0));
  }

  HANDLER(ClickRow);
  void ClickRow(int, Ref<Node> row) {
    const Friend_Info* who = At(row);
    if (!who) return;
    // A tap on a blocked player doesn't open the chat. For the others, ShowTalk must come before
    // ShowConversation, which reports messages as read only if the chat is visible.
    if (select_type_ != SELECT_TYPE::blacklist) {
      SetActive(ui.function, false);
      ShowTalk(true);
    }
    ShowConversation(*who);
  }
  HANDLER(ClickHeart);
  void ClickHeart(int, Ref<Node> heart) {
    // Blocked players show no hearts, so the lookup is skipped for them. A contact who isn't a
    // friend has an intimacy below 0 and opens nothing.
    const Friend_Info* who = select_type_ == SELECT_TYPE::blacklist ? nullptr : At(heart);
    if (who && who->intimacy >= 0) OpenPanel(SeeIntimacy{.points = who->intimacy});
  }
  HANDLER(ClickDelete);
  void ClickDelete(int, Ref<Node> button) {
    const Friend_Info* who = At(button);
    if (!who) return;
    // Copied because Show below replaces the rows that `who` points into.
    const std::string name = who->m_name;
    Send(ForgetContact{name});
    // Takes the contact out of the shown list at once, without waiting for the records. Going
    // through Show also updates the header's numbers and closes the group if this was the last
    // contact.
    std::vector<Friend_Info> rest = groups_.at(recent).rows.Rows();
    std::erase_if(rest, [&](const Friend_Info& one) { return one.m_name == name; });
    Show(recent, std::move(rest));
    // The deleted contact was the chat partner, so the chat moves to another contact, or closes if
    // none is left.
    if (name == chat_info_.m_name) DoChatFromTarget("");
  }

  // ---- the private chat

  void ShowTalk(bool open) {
    SetActive(ui.detailImg, open);
    SetActive(ui.viewPort, open);
    SetActive(ui.PromptImg, !open);
    if (!open) return;
    Layouts::Now(ui.detailImg->node);  // the view must know its height to show the right number of messages
    ShowLines();
  }
  const ChatModuleManager::Lines& Lines() const { return ChatModuleManager::GetSecretChatData(chat_info_.m_name); }
  void ShowLines() { ui.chatView->Resume(int(Lines().size())); }
  void ShowTitle(const std::string& name) {
    SetText(ui.title, GameItemUtil::GetLanguageThenFormat("FriendChatPanel_text_1", {PlainText(name)}));
  }
  // chat_info_ is replaced first, because the title, the lines, the read report and the highlight
  // all go by its name. The last step redraws the list to move the highlight.
  void ShowConversation(const Friend_Info& partner) {
    chat_info_ = Friend_Info(partner);
    ShowTitle(chat_info_.m_name);
    ShowLines();
    ReadIfShown();
    Used().rows.Show();
  }
  void ReadIfShown() {  // tells the server that the player has read the partner's messages
    // The partner can change while the chat is hidden, for example when a group opens. Those
    // messages stay unread until the player sees them.
    if (ui.detailImg->node->IsActiveSelf()) Send(ReadWhispers{chat_info_.m_name});
  }
  void ShowLine(Ref<LoopViewPoolCell> cell, int index) {
    // The view can ask for an index without a message. Such a cell is hidden, so it doesn't go on
    // showing an old line.
    const bool isThere = index >= 0 && index < int(Lines().size());
    if (isThere) cell.As<ChatContentCell>()->Show(Lines()[size_t(index)]);
    cell->node->SetActive(isThere);
  }
  void OnChatData(GameEventTypes, QuickVarList& args) {
    const auto [channel, speaker] = ArgumentsAs<CHAT_CHANNEL, std::string>(args);
    if (channel != CHAT_CHANNEL::Secret || !node->IsActive()) return;
    const bool isPartner = speaker == chat_info_.m_name;
    // Only tells the view that there is one more line. ShowLine then fetches the text from the
    // stored lines of the chat.
    if (isPartner || speaker == MainPlayer()->Get(prop::Name)) ui.chatView->AddItem();
    // The chat is in view, so a new message from the partner is reported as read right away; the
    // player's own lines need no report.
    if (isPartner) ReadIfShown();
  }

  // Opens the chat with `name`. If that is empty, with a contact whose messages the player hasn't read yet.
  OPERATION(DoChatFromTarget);
  void DoChatFromTarget(const std::string& name) {
    const auto& all = groups_.at(recent).rows.Rows();
    std::string wanted = name;
    if (wanted.empty() && !all.empty()) {
      if (isGroupOpen_ && lastGroup_ != recent) Turn(lastGroup_, false);
      lastGroup_ = recent;
      isGroupOpen_ = true;
      // Takes the first contact with unread messages, not the one with the most: unread counts of
      // 0, 2 and 5 choose the second contact. If nobody is waiting, it takes the first in the
      // list.
      const auto waiting = std::ranges::find_if(all, [](auto& who) { return who.m_whirsper > 0; });
      chat_info_ = waiting == all.end() ? all.front() : *waiting;
      wanted = chat_info_.m_name;
    }
    Send(ReadWhispers{wanted});
    if (wanted.empty()) {  // there are no contacts
      chat_info_ = {};
      return ShowTalk(false);
    }
    ShowTitle(wanted);
    const auto found = std::ranges::find(all, wanted, &Friend_Info::m_name);
    if (found == all.end()) return;
    const Friend_Info partner = *found;  // a copy, because the tap rebuilds the list
    select_type_ = SELECT_TYPE::recent_contacts;
    SetActive(ui.detailImg, false);  // the tap chooses the first contact, whose messages the player doesn't see
    ClickGroup(recent);
    // Puts the wanted partner back, because opening the group can have replaced it with the first
    // contact. ShowTalk must come after this, as it draws the lines stored under this name.
    chat_info_ = partner;
    ShowTitle(wanted);
    SetActive(ui.function, false);
    ShowTalk(true);
    groups_.at(recent).rows.Show();
  }

  // Serves the button and the submit of the input. Each refusal shows its own message and leaves
  // the text in the input, so the player doesn't have to type it again.
  void OnSend() {
    const std::string& text = ui.input->text.Get();
    if (text.empty()) return GameItemUtil::ShowSystemMessageByLanguage("FriendChat_05");
    if (chat_info_.m_name.empty()) return GameItemUtil::ShowSystemMessageByLanguage("FriendChat_08");
    if (Social::IsBlocked(chat_info_.m_name) &&
        (select_type_ == SELECT_TYPE::blacklist || friend_type_ == FRIEND_TYPE::BLACKLIST))
      return GameItemUtil::ShowSystemMessageByLanguage("FriendChat_03");
    Send(SpeakInChat{.channel = int(CHAT_CHANNEL::Secret),
        .text = std::string(Trim(text)),
        .to = std::string(Trim(chat_info_.m_name))});
    // Cleared only after the message is built, because `text` can refer to the input's own string.
    ui.input->text = "";
  }
  void ToggleFaces() {
    const bool isShown = ui.facescrollview->node->IsActiveSelf();
    SetActive(ui.facescrollview, !isShown);
    // The faces are filled in only when their list opens. They get the input, to which a chosen
    // face is added.
    if (!isShown) ShowFaces(ui.facescrollview, ui.input);
  }

  // ---- the menu for a player

  HANDLER(OpenMenu);
  void OpenMenu(int, Ref<Node> button) {
    const Friend_Info* who = At(button);
    if (!who) return;
    // A copy, so that the menu's commands still reach the same player if the list is reloaded
    // while the menu is open.
    inMenu_ = *who;
    // In the other groups the relation is known from the group itself. Here friendship is checked
    // first, so a player who is both a friend and blocked counts as a friend.
    if (select_type_ == SELECT_TYPE::recent_contacts)
      friend_type_ = Friends::Has(MainPlayer(), who->m_name) ? FRIEND_TYPE::FRIEND
          : Social::IsBlocked(who->m_name)                   ? FRIEND_TYPE::BLACKLIST
                                                             : FRIEND_TYPE::STRANGER;
    // A friend can be deleted or blocked, a stranger added or blocked, and a blocked player only
    // unblocked.
    SetActive(ui.deleteFriendBtn, friend_type_ == FRIEND_TYPE::FRIEND);
    SetActive(ui.addFriendBtn, friend_type_ == FRIEND_TYPE::STRANGER);
    SetActive(ui.addBlackBtn, friend_type_ != FRIEND_TYPE::BLACKLIST);
    SetActive(ui.removeBlackBtn, friend_type_ == FRIEND_TYPE::BLACKLIST);
    // Needs a guild of the player's own and no known guild of the other. Recent contacts carry no
    // guild name, so for them only the first condition decides.
    SetActive(ui.inviteGuildBtn, MainPlayer()->Get(prop::GuildGuid) >= 1 && inMenu_.m_guildName.empty());
    SetText(ui.targetName, PlainText(inMenu_.m_name));
    SetTextFormat(ui.targetLevel, "LV.{0}", {inMenu_.m_level});
    SetActive(ui.function, true);
  }
  HANDLER(CloseMenu);  // called by a tap beside the menu
  void CloseMenu() { SetActive(ui.function, false); }
  template <class Command>
  void Say(const Command& command) {
    Send(command);
    CloseMenu();
  }
  bool IsThere() const {  // False if a friend is offline. For other players the server checks it.
    // Asks the records and not inMenu_, whose online state can be out of date and is missing for
    // recent contacts.
    const auto known = Friends::Find(MainPlayer(), inMenu_.m_name);
    if (!known || known->online == 1) return true;
    GameItemUtil::ShowSystemMessageByLanguage("FriendChat_04");
    return false;
  }
  void ViewInfo() {
    if (!inMenu_.m_name.empty()) Send(SeePlayer{inMenu_.m_name});
    CloseMenu();
  }
  // The chat is shown first, so that ShowConversation finds it visible and reports the messages as
  // read.
  void PrivateChat() {
    ShowTalk(true);
    ShowConversation(inMenu_);
    CloseMenu();
  }
  void InviteTeam() {
    if (IsThere()) Say(InviteMate{inMenu_.m_name});
  }
  void InviteGuild() {
    if (IsThere()) Say(InviteToJoinGuild{inMenu_.m_name});
  }
  // None of these commands changes the lists. The groups are loaded again by the listeners in
  // Register once the records have changed.
  void AddFriend() { Say(AskForFriend{inMenu_.m_name}); }
  void AddBlack() { Say(BlockPlayer{inMenu_.m_name}); }
  void RemoveBlack() { Say(UnblockPlayer{inMenu_.m_name}); }
  void DeleteFriend() {
    // Nothing is sent until the player confirms. The name is captured by copy, because inMenu_ can
    // hold another player by then.
    GameItemUtil::CommonMessage({this, [this, name = inMenu_.m_name] { Say(DropFriend{name}); }}, {},
        GameItemUtil::GetLanguageThenFormat("system_92002112", {PlainText(inMenu_.m_name)}));
  }

  HANDLER(OpenGiveHuaPanel);
  OPERATION(OpenGiveHuaPanel);
  void OpenGiveHuaPanel() {
    // Passes the partner on only if the copied contact was online, which can be the case only for
    // one from the friends' group. For anyone else, the panel opens without a chosen friend.
    if (chat_info_.m_isOnline == 1) OpenPanel(ChooseFlowers{.flower = 1, .to = chat_info_.m_RGuid});
    else OpenPanel("GiveHuaPanel");
  }
};
REGISTER(FriendChatPanel);

// The guests of a wedding: the card where players ask for an invitation, and the couple's guest list.
#include "core/config/system_cfg.h"
#include "login/announcements/announcement_item_cell.h"
#include "net/network_manager.h"
#include "net/server_time_manager.h"
#include "platform/widgets/pointer.h"
#include "play/state/scene_data_manager.h"
#include "records/friends.h"
#include "records/weddings.h"
#include "services/guild.h"
#include "things/things.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/panel.h"

struct InvitationCardPanelManifest {
  WIDGET(Text, leftName);
  WIDGET(Text, rightName);
  WIDGET(Text, introText1);
  WIDGET(Text, introText2);        // the time
  WIDGET(Rect, invitedRedPoint);   // shown if the player is invited
};

// Shows which couple is marrying now, and since when. Players ask for an invitation here. Invited players go to the
// feast.
class InvitationCardPanel : public UIBase {
  HANDLER(OnRequireItemCilck);
  HANDLER(OnEnterSceneCilck);
  OPERATION(ShowOrHideInvitedHint);
  InvitationCardPanelManifest ui;

  void Init() override { ReadManifest(ui); }
  void OnStart() override {
    const Wedding& wedding = SceneDataManager::CurrentWedding();
    const DateTime start = ServerTimeManager::ConvertDoubleToDateTime(wedding.startTime);
    const std::string left = PlainText(wedding.person1Name), right = PlainText(wedding.person2Name);
    SetText(ui.leftName, left);
    SetText(ui.rightName, right);
    SetText(ui.introText1, GameItemUtil::GetLanguageThenFormat("wedding_invitation", {left, right}));
    SetTextFormat(ui.introText2, "{0}{1}{2}{3}{4:D2}:{5:D2}",
        {start.Month(), GetLanguageText("text_ui_month"), start.Day(), GetLanguageText("text_ui_day"), start.Hour(),
            start.Minute()});
    ShowOrHideInvitedHint();
  }
  void ShowOrHideInvitedHint() { SetActive(ui.invitedRedPoint, SceneDataManager::CurrentWedding().isInvited); }
  void OnRequireItemCilck() { Send(AskForInvitation()); }
  void OnEnterSceneCilck() { Send(EnterWedding()); }
};
REGISTER(InvitationCardPanel);

struct MarriageInvitePanelManifest {
  WIDGET(LoopVerticalScrollView, friendList, AnnouncementItemCell);  // players that the couple can invite
  WIDGET(LoopVerticalScrollView, inviteList, AnnouncementItemCell);  // invited players
  WIDGET(Text, num);                                                 // the number of cards left
  WIDGET(TriggerListener, friendBtn);
  WIDGET(Rect, newToInviteRedPoint);
  WIDGET(Rect, buy_invitation);
  WIDGET(Rect, keyBoardTrans);
  WIDGET(Text, buyCountText);
  WIDGET(Text, buyTotalCost);
};

// The couple's guest list. The couple invites friends, guild members and players who have asked. Each invitation costs
// a card.
class MarriageInvitePanel : public UIBase {
  HANDLER(OnFriendEvent);
  HANDLER(OnGuildEvent);
  HANDLER(OnStrangerEvent);
  HANDLER(OnInviteEvent);
  HANDLER(OnBuyInvitationBtnsClick);
  OPERATION(SetNewInviteRedPoint);
  using Names = std::vector<std::string>;
  static constexpr int maxInvitationBuyCount = 99999;

  MarriageInvitePanelManifest ui;
  int64_t m_selfRguid = 0, m_loveRguid = 0;
  // Friends or guild members; invited players; players who have asked.
  Names m_friendList, m_invitAcceptList, m_invitNoAccrptList;
  bool m_Stranger = false;                                     // shows the players who have asked
  bool m_asksGuild = false;                                    // the guild members will soon arrive
  int m_curAmount = 1;
  std::string m_inputNumStr;

  void Init() override {
    ReadManifest(ui);
    m_selfRguid = MainPlayer()->Get(prop::RGuid);
    m_loveRguid = MainPlayer()->Get(prop::lover_id);
    ui.friendList->SetHandler(
        {this, [this](Ref<LoopViewPoolCell> cell, int index) { ShowName(cell, Offered(), index, true); }});
    ui.inviteList->SetHandler(
        {this, [this](Ref<LoopViewPoolCell> cell, int index) { ShowName(cell, m_invitAcceptList, index, false); }});
  }
  void OnStart() override {
    Send(SeeGuests());
    SetNewInviteRedPoint();
    SetActive(ui.buy_invitation, false);
  }
  void Register() override {
    const auto showLeft = [this](const auto& bought) { SetText(ui.num, bought.cards); };
    Listen<GuestAsks>({this, &MarriageInvitePanel::OnAsking});
    Listen<GuestInvited>({this, &MarriageInvitePanel::OnInvited});
    Listen<GuestList>({this, &MarriageInvitePanel::OnGuests});
    Listen<InvitationsBought>({this, showLeft});
    Listen<InvitationsLeft>({this, showLeft});
    Listen<GuildInfo>({this, &MarriageInvitePanel::OnGuild});
  }

  // ---- players to invite

  static bool Has(const Names& names, const std::string& name) { return std::ranges::count(names, name) > 0; }
  const Names& Offered() const { return m_Stranger ? m_invitNoAccrptList : m_friendList; }
  void ShowOffered() { ui.friendList->Resume(int(Offered().size())); }
  void ShowName(const Ref<LoopViewPoolCell>& cell, const Names& names, int index, bool canBeInvited) {
    if (index >= int(names.size())) return;  // the player may drag the list before the guild members arrive
    cell->node->name = std::to_string(index);
    if (Ref<TriggerListener> button = cell->node->GetBelow<TriggerListener>()) button->disabled = !canBeInvited;
    SetActive({cell->node, "invite"}, canBeInvited);
    SetText(cell.As<AnnouncementItemCell>()->ui.headLine, PlainText(names[size_t(index)]));
  }
  void OnFriendEvent() {
    m_Stranger = m_asksGuild = false;
    m_friendList.clear();
    for (const Friends& who : Friends::Of(MainPlayer()))
      if (who.role != m_loveRguid && who.online > 0 && !Has(m_invitAcceptList, who.name))
        m_friendList.push_back(who.name);
    ShowOffered();
  }
  void OnGuildEvent() {
    m_Stranger = false;
    m_friendList.clear();
    m_asksGuild = Guild::Exists();
    if (m_asksGuild) Send(SeeGuild{Guild::Own()});
    else ShowOffered();
  }
  void OnGuild(const GuildInfo& guild) {
    if (!std::exchange(m_asksGuild, false)) return;  // the player has gone on to the friends
    for (const GuildMemItemInfo& who : guild.members)
      if (who.m_roleGUID != m_selfRguid && who.m_roleGUID != m_loveRguid && who.m_roleOnline > 0 &&
          !Has(m_invitAcceptList, who.m_roleName) && !Has(m_friendList, who.m_roleName))
        m_friendList.push_back(who.m_roleName);
    ShowOffered();
  }
  void OnStrangerEvent() {
    SceneDataManager::CurrentWedding().newToInvite = false;
    SetNewInviteRedPoint();
    m_Stranger = true;
    ShowOffered();
  }
  void SetNewInviteRedPoint() { SetActive(ui.newToInviteRedPoint, SceneDataManager::CurrentWedding().newToInvite); }
  void OnInviteEvent(int, Ref<Node> row) {
    const int index = KeyOf(row);
    if (index >= 0 && index < int(Offered().size())) Send(InviteGuest{Offered()[size_t(index)]});
  }

  // ---- changes of the guest list

  void OnGuests(const GuestList& all) {
    m_invitAcceptList.clear();
    m_invitNoAccrptList.clear();
    for (const GuestList::Entry& guest : all.guests)
      (guest.invited > 0 ? m_invitAcceptList : m_invitNoAccrptList).push_back(guest.name);
    ui.inviteList->Resume(int(m_invitAcceptList.size()));
    Pointers::Click(ui.friendBtn->node);
  }
  bool IsAnother(const WeddingGuest& guest) {
    SetText(ui.num, guest.cards);
    return guest.isNew && guest.role != m_selfRguid;
  }
  void OnAsking(const GuestAsks& news) {
    if (!IsAnother(news.guest)) return;
    // After a reconnect the server sends all of them again.
    if (!Has(m_invitNoAccrptList, news.guest.name)) m_invitNoAccrptList.push_back(news.guest.name);
    ShowOffered();
  }
  void OnInvited(const GuestInvited& news) {
    if (!IsAnother(news.guest)) return;
    m_invitAcceptList.push_back(news.guest.name);
    const auto asker = std::ranges::find(m_invitNoAccrptList, news.guest.name);
    if (asker != m_invitNoAccrptList.end()) m_invitNoAccrptList.erase(asker);
    ui.inviteList->Resume(int(m_invitAcceptList.size()));
    if (m_Stranger) ShowOffered();
  }

  // ---- buying cards

  static int64_t Price() { return ParseInt(SystemValue("MarryClone", "InvitationPrice")); }
  void OnBuyInvitationBtnsClick(int, Ref<Node> button) {
    const std::string& name = button->name;
    if (name == "add_population" || name == "exit") {
      SetActive(ui.buy_invitation, name != "exit");
      SetActive(ui.keyBoardTrans, false);
      m_inputNumStr.clear();
      m_curAmount = 1;
    } else if (name == "InputField" || name == "close_button") {
      SetActive(ui.keyBoardTrans, name == "InputField");
    } else if (name == "OK") {
      SetActive(ui.keyBoardTrans, false);
      m_inputNumStr.clear();
    } else if (name == "C") {
      m_inputNumStr.clear();
      m_curAmount = 1;
    } else if (name == "reduce_button") {
      if (m_curAmount > 1) --m_curAmount;
    } else if (name == "increase_button") {
      if (m_curAmount < maxInvitationBuyCount) ++m_curAmount;
    } else if (name == "max") {
      m_curAmount = Price() > 0 ? int(CountOf(CapitalType::Gold) / Price()) : 0;
    } else if (name == "Buy") {
      Send(BuyInvitations{m_curAmount});
    } else if (ToNumber<int>(name)) {
      m_inputNumStr += name;
      m_curAmount = std::min(ParseInt(m_inputNumStr), maxInvitationBuyCount);
    }
    ShowPrice();
  }
  void ShowPrice() {
    const int64_t total = Price() * m_curAmount;
    SetText(ui.buyCountText, m_curAmount);
    SetTextFormat(
        ui.buyTotalCost, "<color={0}>{1}</color>", {CountOf(CapitalType::Gold) < total ? "#FF0000" : "#00FF00", total});
  }
};
REGISTER(MarriageInvitePanel);

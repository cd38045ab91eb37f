// The guests of a wedding: the card on which one reads of it and asks for an invitation, and the couple's list.
#include "core/config/system_cfg.h"
#include "features/marriage/couple.h"
#include "net/server_time_manager.h"
#include "play/state/scene_data_manager.h"
#include "records/weddings.h"
#include "services/guild.h"
#include "ui/buttons/keypad.h"
#include "ui/items/consume_helper.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/panel.h"

struct InvitationCardPanelManifest {
  WIDGET(Text, leftName);
  WIDGET(Text, rightName);
  WIDGET(Text, introText1);
  WIDGET(Text, introText2);        // when
  WIDGET(Rect, invitedRedPoint);   // the player may come
};

// Who marries now, and when it has begun. Whoever would like to come asks here; those who are invited go there.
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
    SetText(ui.introText2,
        GameItemUtil::GetLanguageThenFormat("wedding_time", {start.Month(), start.Day(), start.ToString("HH:mm")}));
    ShowOrHideInvitedHint();
  }
  void Register() override {  // the next wedding has a card of its own
    Listen<WeddingEnds>({this, [this] { Close(); }});
  }
  void ShowOrHideInvitedHint() { SetActive(ui.invitedRedPoint, SceneDataManager::CurrentWedding().isInvited); }
  void OnRequireItemCilck() { Send(AskForInvitation()); }
  void OnEnterSceneCilck() { Send(EnterWedding()); }
};
REGISTER(InvitationCardPanel);

struct WeddingGuestCellManifest {
  WIDGET(Text, headLine);
  WIDGET(TriggerListener, invite);
};
class WeddingGuestCell : public CellOf<WeddingGuestCellManifest> {};
REGISTER(WeddingGuestCell);

struct MarriageInvitePanelManifest {
  WIDGET(LoopVerticalScrollView, friendList, WeddingGuestCell);  // who could be invited
  WIDGET(LoopVerticalScrollView, inviteList, WeddingGuestCell);  // who is
  WIDGET(Text, num);                                             // cards that are left
  WIDGET(TriggerListener, friendBtn);
  WIDGET(Rect, newToInviteRedPoint);
  WIDGET(Rect, buy_invitation);
  WIDGET(Keypad, keyBoardTrans);
  WIDGET(Text, buyCountText);
  WIDGET(Text, buyTotalCost);
  WIDGET(TriggerListener, buyCards);
};

// The couple's guests: friends, the guild and those who have asked are invited one by one, as long as there are cards.
class MarriageInvitePanel : public UIBase {
  HANDLER(OnFriendEvent);
  HANDLER(OnGuildEvent);
  HANDLER(OnStrangerEvent);
  HANDLER(OnInviteEvent);
  HANDLER(ShowPurchase);
  HANDLER(HidePurchase);
  HANDLER(TypeCount);
  HANDLER(ChangeCount);
  HANDLER(BuyMost);
  OPERATION(SetNewInviteRedPoint);
  enum class Source { Friends, Guild, Askers };
  using Names = std::vector<std::string>;
  static constexpr int maxInvitationBuyCount = 99999;

  MarriageInvitePanelManifest ui;
  Source source = Source::Friends;
  Names members, askers, invited;
  int m_curAmount = 1;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.buyCards, {this, [this](int, Ref<Node>) { Send(BuyInvitations{m_curAmount}); }});
    ui.friendList->SetHandler(
        {this, [this](Ref<LoopViewPoolCell> cell, int index) { ShowName(cell, Offered(), index, true); }});
    ui.inviteList->SetHandler(
        {this, [this](Ref<LoopViewPoolCell> cell, int index) { ShowName(cell, invited, index, false); }});
  }
  void OnStart() override {
    SetNewInviteRedPoint();
    HidePurchase();
    ui.friendBtn->DoSelect();
    Send(SeeGuests());
  }
  void Register() override {
    const auto showLeft = [this](const auto& bought) { SetText(ui.num, bought.cards); };
    Listen<GuestAsks>({this, &MarriageInvitePanel::OnAsking});
    Listen<GuestInvited>({this, &MarriageInvitePanel::OnInvited});
    Listen<GuestList>({this, &MarriageInvitePanel::OnGuests});
    Listen<InvitationsBought>({this, showLeft});
    Listen<InvitationsLeft>({this, showLeft});
    Listen<GuildInfo>({this, &MarriageInvitePanel::OnGuild});
    Listen<Friends>(MainPlayer(), {this, &MarriageInvitePanel::ShowLists});
  }

  // ---- who could be invited

  bool IsInvited(const std::string& name) const { return std::ranges::count(invited, name) > 0; }
  Names Offered() const {
    if (source == Source::Askers) return askers;
    Names names = source == Source::Guild ? members : Names();
    if (source == Source::Friends)
      for (const Friends& who : Friends::Of(MainPlayer()))
        if (who.online > 0 && who.role != Couple::PartnerId()) names.push_back(who.name);
    std::erase_if(names, [this](auto& name) { return IsInvited(name); });
    return names;
  }
  void ShowLists() {
    ui.friendList->ResumeInPlace(int(Offered().size()));
    ui.inviteList->ResumeInPlace(int(invited.size()));
  }
  void ShowName(const Ref<LoopViewPoolCell>& cell, const Names& names, int index, bool canBeInvited) {
    if (index >= int(names.size())) return;
    auto& its = cell.As<WeddingGuestCell>()->ui;
    SetText(its.headLine, PlainText(names[size_t(index)]));
    SetActive(its.invite, canBeInvited);
  }
  void Show(Source which) {
    source = which;
    ShowLists();
  }
  void OnFriendEvent() { Show(Source::Friends); }
  void OnGuildEvent() {
    members.clear();
    Show(Source::Guild);
    if (Guild::Exists()) Send(SeeGuild{Guild::Own()});
  }
  void OnStrangerEvent() {
    SceneDataManager::CurrentWedding().newToInvite = false;
    SetNewInviteRedPoint();
    Show(Source::Askers);
  }
  void SetNewInviteRedPoint() { SetActive(ui.newToInviteRedPoint, SceneDataManager::CurrentWedding().newToInvite); }

  void OnGuild(const GuildInfo& guild) {
    members.clear();
    for (const GuildMemItemInfo& who : guild.members)
      if (who.m_roleOnline > 0 && who.m_roleGUID != MainPlayer()->Get(prop::RGuid) &&
          who.m_roleGUID != Couple::PartnerId())
        members.push_back(who.m_roleName);
    ShowLists();
  }
  void OnInviteEvent(int, Ref<Node> button) {
    const Names names = Offered();
    const int index = ui.friendList->GetIndex(button);
    if (index >= 0 && index < int(names.size())) Send(InviteGuest{names[size_t(index)]});
  }

  // ---- what the server says of the guests

  void OnGuests(const GuestList& all) {
    askers.clear();
    invited.clear();
    for (const GuestList::Entry& guest : all.guests) (guest.isInvited ? invited : askers).push_back(guest.name);
    ui.friendBtn->DoSelect();
  }
  bool IsAnother(const WeddingGuest& guest) {  // the other one of the couple may have invited him
    SetText(ui.num, guest.cards);
    return guest.isNew && guest.role != MainPlayer()->Get(prop::RGuid);
  }
  void OnAsking(const GuestAsks& news) {
    if (!IsAnother(news.guest)) return;
    if (!std::ranges::count(askers, news.guest.name)) askers.push_back(news.guest.name);
    ShowLists();
  }
  void OnInvited(const GuestInvited& news) {
    if (!IsAnother(news.guest)) return;
    if (auto asker = std::ranges::find(askers, news.guest.name); asker != askers.end()) askers.erase(asker);
    invited.push_back(news.guest.name);
    ShowLists();
  }

  // ---- more cards

  static int64_t Price() { return ParseInt(SystemValue("MarryClone", "InvitationPrice")); }
  void SetCount(int count) {
    m_curAmount = std::clamp(count, 0, maxInvitationBuyCount);
    const int64_t total = Price() * m_curAmount;
    SetText(ui.buyCountText, m_curAmount);
    ShowCost(ui.buyTotalCost, {{CapitalType::Gold, total}});
  }
  void ShowPurchase() {
    ui.keyBoardTrans->Close();
    SetActive(ui.buy_invitation, true);
    SetCount(1);
  }
  void HidePurchase() {
    ui.keyBoardTrans->Close();
    SetActive(ui.buy_invitation, false);
  }
  void TypeCount() { ui.keyBoardTrans->Open({this, &MarriageInvitePanel::SetCount}, maxInvitationBuyCount); }
  void ChangeCount(int by) {
    if (m_curAmount + by >= 1) SetCount(m_curAmount + by);
  }
  void BuyMost() {
    SetCount(Price() > 0 ? int(std::min<int64_t>(maxInvitationBuyCount, CountOf(CapitalType::Gold) / Price())) : 0);
  }
};
REGISTER(MarriageInvitePanel);

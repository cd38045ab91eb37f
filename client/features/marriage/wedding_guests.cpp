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
    // D2 pads the hour and minute to two digits, but not the month and day: 9:05 is written as
    // 09:05.
    SetTextFormat(ui.introText2, "{0}{1}{2}{3}{4:D2}:{5:D2}",
        {start.Month(), GetLanguageText("text_ui_month"), start.Day(), GetLanguageText("text_ui_day"), start.Hour(),
            start.Minute()});
    ShowOrHideInvitedHint();
  }
  // Reads the flag anew on each call, so it can be called again after the wedding's data has
  // changed.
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
  // Limits typed numbers and the increase button.
  static constexpr int maxInvitationBuyCount = 99999;

  MarriageInvitePanelManifest ui;
  // Needed to keep the couple out of their own offers. Both are read once, in Init.
  int64_t own_ = 0, partner_ = 0;
  // Friends or guild members; invited players; players who have asked.
  Names known_, invited_, asking_;
  // Decides what Offered returns, and so what a row index in friendList refers to.
  bool showsAsking_ = false;                                     // shows the players who have asked
  // True from the request in OnGuildEvent until the first answer, or until the player opens the
  // friends.
  bool asksGuild_ = false;                                    // the guild members will soon arrive
  int cards_ = 1;
  std::string inputNumStr_;

  void Init() override {
    ReadManifest(ui);
    own_ = MainPlayer()->Get(prop::RGuid);
    partner_ = MainPlayer()->Get(prop::lover_id);
    // Offered is called for each cell as it is drawn, so changing between the lists needs no new
    // handler, just a Resume with the new size.
    ui.friendList->SetHandler(
        {this, [this](Ref<LoopViewPoolCell> cell, int index) { ShowName(cell, Offered(), index, true); }});
    ui.inviteList->SetHandler(
        {this, [this](Ref<LoopViewPoolCell> cell, int index) { ShowName(cell, invited_, index, false); }});
  }
  void OnStart() override {
    // The answer arrives in OnGuests, which fills both guest lists and then opens the friends.
    Send(SeeGuests());
    SetNewInviteRedPoint();
    SetActive(ui.buy_invitation, false);
  }
  void Register() override {
    // Generic, because two different messages carry the number of cards and need the same display.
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
  const Names& Offered() const { return showsAsking_ ? asking_ : known_; }
  void ShowOffered() { ui.friendList->Resume(int(Offered().size())); }
  void ShowName(const Ref<LoopViewPoolCell>& cell, const Names& names, int index, bool canBeInvited) {
    if (index >= int(names.size())) return;  // the player may drag the list before the guild members arrive
    // The index serves as the row's name, from which OnInviteEvent reads it back.
    cell->node->name = std::to_string(index);
    // Both lists use the same kind of cell, so the button must be set each time: on for offered
    // players, off for invited ones.
    if (Ref<TriggerListener> button = cell->node->GetBelow<TriggerListener>()) button->disabled = !canBeInvited;
    SetActive({cell->node, "invite"}, canBeInvited);
    SetText(cell.As<AnnouncementItemCell>()->ui.headLine, PlainText(names[size_t(index)]));
  }
  void OnFriendEvent() {
    // Clearing asksGuild_ makes OnGuild drop an answer that is still on its way. Otherwise guild
    // members would be added to the friends.
    showsAsking_ = asksGuild_ = false;
    known_.clear();
    // Offers friends who are online, aren't the partner and aren't invited yet. This relies on
    // invited_ being up to date.
    for (const Friends& who : Friends::Of(MainPlayer()))
      if (who.role != partner_ && who.online > 0 && !Has(invited_, who.name)) known_.push_back(who.name);
    ShowOffered();
  }
  void OnGuildEvent() {
    showsAsking_ = false;
    known_.clear();
    // Without a guild no answer will come, so the empty list is shown at once. With one, OnGuild
    // redraws the list when the members arrive.
    asksGuild_ = Guild::Exists();
    if (asksGuild_) Send(SeeGuild{Guild::Own()});
    else ShowOffered();
  }
  void OnGuild(const GuildInfo& guild) {
    if (!std::exchange(asksGuild_, false)) return;  // the player has gone on to the friends
    for (const GuildMemItemInfo& who : guild.members)
      if (who.m_roleGUID != own_ && who.m_roleGUID != partner_ && who.m_roleOnline > 0 &&
          !Has(invited_, who.m_roleName) && !Has(known_, who.m_roleName))
        known_.push_back(who.m_roleName);
    // If the player has turned to those who asked in the meantime, this redraws their list, and
    // the members just stay in known_.
    ShowOffered();
  }
  void OnStrangerEvent() {
    // Opening this list counts as having seen the news. The flag must be cleared before the dot is
    // refreshed from it.
    SceneDataManager::CurrentWedding().newToInvite = false;
    SetNewInviteRedPoint();
    showsAsking_ = true;
    ShowOffered();
  }
  void SetNewInviteRedPoint() { SetActive(ui.newToInviteRedPoint, SceneDataManager::CurrentWedding().newToInvite); }
  void OnInviteEvent(int, Ref<Node> row) {
    const int index = KeyOf(row);
    // The list may have become shorter since the row was drawn, so the index is checked again. The
    // guest lists don't change here but in OnInvited, when the server reports the invitation.
    if (index >= 0 && index < int(Offered().size())) Send(InviteGuest{Offered()[size_t(index)]});
  }

  // ---- changes of the guest list

  void OnGuests(const GuestList& all) {
    // The message holds the whole list, so the old names are dropped first. Keeping them would
    // show guests twice.
    invited_.clear();
    asking_.clear();
    for (const GuestList::Entry& guest : all.guests) (guest.invited > 0 ? invited_ : asking_).push_back(guest.name);
    ui.inviteList->Resume(int(invited_.size()));
    // Acts as a tap on the friends button. It must come after invited_ is filled, because
    // OnFriendEvent leaves out the names found there.
    Pointers::Click(ui.friendBtn->node);
  }
  // Also shows the number of cards left, even when it returns false, so callers must run it before
  // anything else. It returns true just for a new entry that isn't the player's own.
  bool IsAnother(const WeddingGuest& guest) {
    SetText(ui.num, guest.cards);
    return guest.isNew && guest.role != own_;
  }
  void OnAsking(const GuestAsks& news) {
    if (!IsAnother(news.guest)) return;
    // After a reconnect the server sends all of them again.
    if (!Has(asking_, news.guest.name)) asking_.push_back(news.guest.name);
    ShowOffered();
  }
  void OnInvited(const GuestInvited& news) {
    if (!IsAnother(news.guest)) return;
    invited_.push_back(news.guest.name);
    // An invited player may have asked before and must then leave that list. One whom the couple
    // chose from friends or guild isn't in it, so a missing name is normal.
    const auto asker = std::ranges::find(asking_, news.guest.name);
    if (asker != asking_.end()) asking_.erase(asker);
    ui.inviteList->Resume(int(invited_.size()));
    // known_ hasn't changed here, so a redraw is needed only while the askers are shown.
    if (showsAsking_) ShowOffered();
  }

  // ---- buying cards

  static int64_t Price() { return ParseInt(SystemValue("MarryClone", "InvitationPrice")); }
  // Serves all buttons of the box for buying cards and tells them apart by node name. Digit keys
  // are named by their digit and are recognized last. Every branch ends in ShowPrice, so the
  // number and the total stay in step with cards_.
  void OnBuyInvitationBtnsClick(int, Ref<Node> button) {
    const std::string& name = button->name;
    // Opening and closing both start over with one card and no typed digits.
    if (name == "add_population" || name == "exit") {
      SetActive(ui.buy_invitation, name != "exit");
      SetActive(ui.keyBoardTrans, false);
      inputNumStr_.clear();
      cards_ = 1;
    } else if (name == "InputField" || name == "close_button") {
      SetActive(ui.keyBoardTrans, name == "InputField");
    } else if (name == "OK") {
      SetActive(ui.keyBoardTrans, false);
      // Keeps cards_ but forgets the digits, so the next typing begins a new number instead of
      // extending this one.
      inputNumStr_.clear();
    } else if (name == "C") {
      inputNumStr_.clear();
      cards_ = 1;
    } else if (name == "reduce_button") {
      if (cards_ > 1) --cards_;
    } else if (name == "increase_button") {
      if (cards_ < maxInvitationBuyCount) ++cards_;
    } else if (name == "max") {
      // Takes as many cards as the gold pays for, rounded down: 1000 gold at a price of 30 gives
      // 33. A price of 0 is caught before the division.
      cards_ = Price() > 0 ? int(CountOf(CapitalType::Gold) / Price()) : 0;
    } else if (name == "Buy") {
      Send(BuyInvitations{cards_});
    } else if (ToNumber<int>(name)) {
      inputNumStr_ += name;
      // Typing 1 and then 2 gives "12" and so 12 cards. Typing 100000 is cut to 99999.
      cards_ = std::min(ParseInt(inputNumStr_), maxInvitationBuyCount);
    }
    ShowPrice();
  }
  void ShowPrice() {
    // Price returns 64 bits, so the product is computed in 64 bits too. At a price of 100000,
    // 99999 cards cost 9999900000, too much for an int.
    const int64_t total = Price() * cards_;
    SetText(ui.buyCountText, cards_);
    // Red means that the gold doesn't suffice. Gold equal to the total still gives green.
    SetTextFormat(
        ui.buyTotalCost, "<color={0}>{1}</color>", {CountOf(CapitalType::Gold) < total ? "#FF0000" : "#00FF00", total});
  }
};
REGISTER(MarriageInvitePanel);

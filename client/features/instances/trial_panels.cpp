// Pages of the window of trials: trials with levels to choose from, and trials with a single event.
#include "core/helpers/convert.h"
#include "kits/instances/single_trial.h"
#include "net/patience.h"
#include "platform/scene/manager.h"
#include "records/daily.h"
#include "records/events.h"
#include "records/team.h"
#include "records/vip.h"
#include "tables/drops.h"
#include "tables/event_prizes.h"
#include "tables/finds.h"
#include "ui/buttons/auto_buy_item.h"
#include "ui/items/consume_helper.h"
#include "ui/items/drop_cell.h"
#include "ui/items/quality.h"
#include "ui/items/tips_util.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/openings/teams.h"
#include "ui/widgets/node_looks.h"
#include "world/instance_entry.h"

// ---- trials with levels

struct MonengfFeiXuCellManifest {
  WIDGET(Text, badge_Value);
  WIDGET(Text, condition);
  WIDGET(Rect, lockGo);
  WIDGET(Rect, selectGo);
};
class MonengfFeiXuCell : public CellOf<MonengfFeiXuCellManifest> {};
REGISTER(MonengfFeiXuCell);

struct LevelTrialManifest {
  WIDGET(LoopVerticalScrollView, eventScrollView, MonengfFeiXuCell);
  WIDGET(LoopScrollView, dropView, BossHomeDropCell);
  WIDGET(Text, limitLevelText);
  WIDGET(Text, limitCount);  // today's entries for all levels together
};

// Selects the level that fits the player's level at first.
class LevelTrial : public TrialWays {
  FIELD(Ref<Node>, m_tar);  // visible: a missing ticket is bought automatically
  HANDLER(DoSelect);
  HANDLER(DoBtnClick);
  HANDLER(OnclickEvent);
  LevelTrialManifest ui;
  std::vector<int> dropItems_;
  // Place of the selected level in `events_`. Negative if no level fits, so it can't be used as an
  // index without a check.
  int lastIndex_ = -1;

 protected:
  int levelsBelow_ = 0;  // how many levels below the player's own the first selection is
  // If false, ShowLevel disables the buttons of levels that are still closed. If true, they can be
  // tapped, but DoBtnClick doesn't select them.
  bool mayTapClosed_ = true;

  void Init() override {
    ReadManifest(ui);
    ui.eventScrollView->SetHandler({this, &LevelTrial::ShowLevel});
    ui.dropView->SetHandler({this, [this](Ref<LoopViewPoolCell> cell, int index) {
      cell->Reset();
      SetDropItem(cell, dropItems_.at(size_t(index)));
    }});
  }
  void OnStart() override {
    // The event set before the opening, which stays selected if the calculation below finds no
    // level.
    const Ref<RuleCfg> before = event_;
    TrialWays::OnStart();
    // A new entry every 40 levels from 100 on, capped by the list. Level 230 gives 130 / 40 = 3;
    // with three events the cap makes it 2, and a `levelsBelow_` of 1 makes it 1. Division rounds
    // toward zero, so level 70 gives 0 before the subtraction. An empty list gives -1 or less.
    lastIndex_ = std::min((MainPlayer()->Get(prop::Level) - 100) / 40, int(events_.size()) - 1) - levelsBelow_;
    event_ = lastIndex_ < 0 ? before : events_[size_t(lastIndex_)];
    if (!events_.empty())
      SetLanguageTextFormat(
          ui.limitLevelText, "EmoshenyuanPanel_11", {RuleUtils::GetEventLevelLimit(*events_.front())});
    ShowLeft();
    ui.eventScrollView->Resume(int(events_.size()), std::max(0, lastIndex_));
    ShowDrops();
  }
  void Register() override {
    Listen(MainPlayer(), prop::Level, {this, [this] { ui.eventScrollView->Refresh(); }});
    // One list serves both kinds of page: the derived pages below draw on different records of
    // these in Left().
    for (const char* count : {VipLimits::Record, "StageTempleCount", "FactionCloneCount"})
      Listen(MainPlayer(), count, {this, &LevelTrial::ShowLeft});
  }
  void Start() {
    if (!event_ || !RuleUtils::EventChallenge(*event_)) return;
    Send(JoinEvent{.event = event_->ID});
    Close();
  }
  void Sweep() { DoSweep(m_tar && m_tar->IsActiveSelf()); }

 private:
  static bool IsOpen(const Ref<RuleCfg>& level) {
    return MainPlayer()->Get(prop::Level) >= RuleUtils::GetEventLevelLimit(*level);
  }
  void ShowLevel(Ref<LoopViewPoolCell> cell, int index) {
    auto& its = cell.As<MonengfFeiXuCell>()->ui;
    const Ref<RuleCfg>& level = events_.at(size_t(index));
    cell->node->name = std::to_string(index);
    SetActive(its.lockGo, !IsOpen(level));
    SetActive(its.selectGo, IsOpen(level));
    SetLanguageTextFormat(its.condition, "public_17", {RuleUtils::GetEventLevelLimit(*level)});
    SetSelected(Ref<Node>(cell->node), index == lastIndex_);
    SetText(its.badge_Value, index + 1);
    // Set both ways, because a cell may have shown a level with another state before.
    if (!mayTapClosed_) ButtonOn(cell->node)->disabled = !IsOpen(level);
  }
  void ShowLeft() { SetText(ui.limitCount, Left().Text()); }
  // Follows `event_`, so it has to run after each change of it. Without an event the list is
  // empty.
  void ShowDrops() {
    dropItems_ = event_ ? ConfigManager::Get<DropShowLoader>()->GetDrops(event_->ID) : std::vector<int>();
    ui.dropView->Resume(int(dropItems_.size()));
  }
  // A tap on a closed level leaves the selection and the drops as they are. The refresh at the end
  // moves the selected look, which ShowLevel derives from `lastIndex_`.
  void DoBtnClick(int, Ref<Node> cell) {
    const int index = ui.eventScrollView->GetIndex(cell);
    if (index >= 0 && index < int(events_.size()) && IsOpen(events_[size_t(index)])) {
      lastIndex_ = index;
      event_ = events_[size_t(index)];
      ShowDrops();
    }
    ui.eventScrollView->Refresh();
  }
  void DoSelect() { SetActive(m_tar, !m_tar->IsActiveSelf()); }
  void OnclickEvent(int, Ref<Node> cell) {
    const int index = ui.dropView->GetIndex(cell);
    if (index >= 0 && size_t(index) < dropItems_.size()) TipsUtil::OnlyShowTipsByID(dropItems_[size_t(index)]);
  }
};

struct MonengfFeiXuPanelManifest {
  WIDGET(Rect, m_startBtn, "Btns/Start");
  WIDGET(Rect, m_plusBtn, "Btns/Detailed/Detailed_button");  // buys one more entry
  WIDGET(Rect, m_sweepBtn, "Btns/Sweep");
  WIDGET(Rect, m_exitBtn, "Btns/Esc");
};
class MonengfFeiXuPanel : public LevelTrial {
  MonengfFeiXuPanelManifest ways_;
  void Init() override {
    LevelTrial::Init();
    ReadManifest(ways_);
    Bind(ways_.m_startBtn, &MonengfFeiXuPanel::Start);
    Bind(ways_.m_plusBtn, &MonengfFeiXuPanel::OnBuyEvent);
    Bind(ways_.m_sweepBtn, &MonengfFeiXuPanel::Sweep);
    Bind(ways_.m_exitBtn, &MonengfFeiXuPanel::Close);
  }
  // Takes a pointer to a method, so inherited ones fit too. They are named through
  // MonengfFeiXuPanel because C++ allows pointers to protected members of a base only through the
  // derived class.
  void Bind(const Ref<Rect>& place, void (MonengfFeiXuPanel::*way)()) {  // any node can be a button
    SetBtnClick(place, {this, [this, way] { (this->*way)(); }});
  }
  // The same type as in Left(), so that an entry bought with the plus button raises today's total.
  ActionType MoreEntries() const override { return ActionType::VIP_TYPE_CLONE_GENIE; }
  RuleUtils::Entries Left() const override {
    return {MainPlayer()->Get(prop::StageTempleCount),
        RuleUtils::BoughtEntries(ActionType::VIP_TYPE_CLONE_GENIE) + RuleUtils::GetActivityCount(8001007) +
            RuleUtils::EntriesOfDay()};
  }
};
REGISTER(MonengfFeiXuPanel);

struct SectCarbonPanelManifest {
  WIDGET(TriggerListener, startBtn);
  WIDGET(TriggerListener, sweepBtn);
  WIDGET(Rect, scrollView);  // contains slots in a row
};

// Above the buttons, manual pages that the player can find there move past.
class SectCarbonPanel : public LevelTrial {
 public:
  // Set before the page opens, since OnStart and ShowLevel read these values. At level 230 the
  // first selection is entry 2 instead of 3 if the list is long enough.
  SectCarbonPanel() {
    levelsBelow_ = 1;
    mayTapClosed_ = false;
  }

 private:
  // Bought entries aren't part of the total, and this page has no button to buy any.
  RuleUtils::Entries Left() const override {
    return {
        MainPlayer()->Get(prop::FactionCloneCount), RuleUtils::GetActivityCount(8001020) + RuleUtils::EntriesOfDay()};
  }
  SectCarbonPanelManifest books_;
  // Item IDs of the pages still to come. Fill takes from the front and loads the list again when
  // it is empty, so the pages go round without end.
  std::deque<int> coming_;

  void Init() override {
    LevelTrial::Init();
    ReadManifest(books_);
    SetBtnClick(books_.startBtn, {this, [this] { Start(); }});
    SetBtnClick(books_.sweepBtn, {this, [this] { Sweep(); }});
  }
  void OnStart() override {
    LevelTrial::OnStart();
    coming_.clear();
    // The slots are filled by the number in their name, which need not be their order in the
    // layout; numbers without a slot are passed over.
    for (int i = 0; i < books_.scrollView->node->ChildCount(); ++i)
      if (Ref<Node> place = books_.scrollView->node->FindChild("item_" + std::to_string(i))) Fill(place);
  }
  void OnUpdate() override {
    constexpr float step = 0.8f, end = -900, start = 900;
    for (auto& place : books_.scrollView->node->Children()) {
      Vec3 at = place->LocalPosition();
      // The step is per update, not per second. From 900 to -900, a slot needs 1800 / 0.8 = 2250
      // updates.
      at.x -= step;
      if (at.x <= end) {
        // The page changes at the left end, together with the jump back to the right, and not on
        // the way.
        Fill(place);
        at.x = start;
      }
      place->SetLocalPosition(at);
    }
  }
  void Fill(const Ref<Node>& place) {
    if (coming_.empty())
      for (auto& page : ConfigManager::Get<TreasureCfgLoader>()->GetSkills()) coming_.push_back(page.ItemID);
    const auto item = coming_.empty() ? nullptr : GameItemUtil::GetItemMainCfg(coming_.front());
    if (!item) return;
    FillSlot({place->FindBelow("skill_icon"), place->FindBelow("skill_bg"), place->FindBelow("skill_frame")}, item->ID);
    SetTextForColor(
        place->FindBelow("skill_name"), GetLanguageText("name_" + std::to_string(item->ID)), std::max(1, item->Color));
    SetActive(place, true);
    coming_.pop_front();
  }
};
REGISTER(SectCarbonPanel);

// ---- trials with a single event

struct PaidTrialManifest {
  WIDGET(Text, costItemCountText);
  WIDGET(TriggerListener, sweepItem);
};

// The latest automatic order. Several trials cost the same item, so a page also waits for what another one has ordered.
class TrialOrder : public ManagerTemplate<TrialOrder> {
 public:
  Patience arrives{1};
};
REGISTER(TrialOrder);

// A trial whose entries cost an item. If the player allows it and can pay, missing items are bought automatically.
class PaidTrial : public SingleTrial {
  // False after an order that failed. Otherwise OnUpdate would try again at each update. A change
  // of either kind of gold sets it back.
  bool autoBuyResult_ = true;
  bool isBought_ = false;  // an item was ordered and hasn't arrived yet

 protected:
  PaidTrialManifest price_;

  virtual bool Buys() const = 0;
  // Only the first item of the cost counts. Without an event or a cost the result is an empty
  // ThingCount, which OnUpdate recognises by the ID 0.
  ThingCount Cost() const {
    const auto all = event_ ? RuleUtils::GetItemCost(*event_) : RuleUtils::Drops();
    return all.empty() ? ThingCount() : ThingCount(all.front().ItemID, all.front().Count);
  }
  void Init() override {
    SingleTrial::Init();
    ReadManifest(price_);
    SetBtnClick(price_.sweepItem, {this, [this] { TipsUtil::OnlyShowTipsByID(Cost().thing); }});
  }
  void OnStart() override {
    autoBuyResult_ = true;
    isBought_ = false;
    SingleTrial::OnStart();
    ShowCost();
  }
  void OnUpdate() override {
    const int thing = Cost().thing;
    // The arrival of an item ends the wait, so the next order can follow once it is used up.
    if (CountOf(thing) > 0) isBought_ = false;
    else if (Buys() && autoBuyResult_ && !isBought_ && thing != 0 && !TrialOrder::Instance()->arrives.Lasts()) {
      // Success sets both flags, and `isBought_` then holds back further orders until the item is
      // in the bag. Failure clears both, and `autoBuyResult_` holds them back until the player's
      // gold changes or the page opens again.
      autoBuyResult_ = isBought_ = GameItemUtil::TryAutoBuyItem(thing, 1);
      // Shared with the other pages, so none of them orders the same item in the meantime.
      if (isBought_) TrialOrder::Instance()->arrives.Begin();
    }
  }
  void Register() override {
    for (const char* money : {"GoldCoin", "BindGoldCoin"})
      Listen(MainPlayer(), money, {this, [this] { autoBuyResult_ = true; }});
    Listen(VIEW_ID_EQUIP_BAG, {this, &PaidTrial::ShowCost});
  }
  void ShowCost() {
    const auto [thing, needed] = Cost();
    const int64_t has = CountOf(thing);
    const std::string count = Format("{0}/{1}", {has, needed});
    SetText(price_.costItemCountText,
        has > 0 ? count : Format("<color={0}>{1}</color>", {GetLanguageText("words_color_2"), count}));
  }
};

// Adds the player's mark for automatic purchases to the paid trial; the same mark decides whether
// a sweep may buy what is missing.
class MonsterClonePanel : public PaidTrial {
  FIELD(Ref<Node>, m_tar);  // visible: missing items are bought automatically
  HANDLER(DoStart);
  HANDLER(DoSweep);
  HANDLER(DoPlus);
  HANDLER(DoSelect);
  HANDLER(DoExit);
  HANDLER(OnClickEvent);

  bool Buys() const override { return m_tar && m_tar->IsActiveSelf(); }
  void Register() override {
    // Without this call, the listeners for gold and the bag would be lost, as this method replaces
    // the base's.
    PaidTrial::Register();
    Listen(MainPlayer(), EventCounts::Record, {this, [this] { ShowLeft(); }});
  }
  void DoStart() {  // the server checks whether the player may enter
    if (event_) Send(JoinEvent{.event = event_->ID});
    Close();
  }
  // The qualified name is needed: this handler hides the inherited DoSweep, which takes an
  // argument.
  void DoSweep() { PaidTrial::DoSweep(Buys()); }
  void DoPlus() {}  // more entries are not for sale here
  void DoSelect() { SetActive(m_tar, !m_tar->IsActiveSelf()); }
  void DoExit() { Close(); }
};
REGISTER(MonsterClonePanel);

struct EmoshenyuanPanelManifest {
  WIDGET(Text, completeCountText);  // today's entries
  WIDGET(TriggerListener, m_buyEvent);
  WIDGET(SImage, item_photo, "needitem/icon");
  WIDGET(SImage, item_frame, "needitem/frame");
  WIDGET(SImage, item_bg, "needitem/needitem_bg1");
};
// The sheet contains the possible rewards: slots named after item IDs.
class EmoshenyuanPanel : public PaidTrial {
  FIELD(Ref<AutoBuyItem>, autoBuy);
  HANDLER(DoSingle);
  HANDLER(DoTeam);
  HANDLER(DoAutoMatch);
  HANDLER(DoExit);
  HANDLER(OnClickEvent);
  EmoshenyuanPanelManifest ui;

  void Init() override {
    PaidTrial::Init();
    ReadManifest(ui);
    SetBtnClick(ui.m_buyEvent, {this, [this] { OnBuyEvent(); }});
  }
  void OnStart() override {
    PaidTrial::OnStart();
    if (event_) SetLanguageTextFormat(its_.level, "EmoshenyuanPanel_11", {RuleUtils::GetEventLevelLimit(*event_)});
    FillSlot({ui.item_photo, ui.item_bg, ui.item_frame}, Cost().thing);
  }
  void Register() override {
    PaidTrial::Register();
    for (const char* count : {VipLimits::Record, MissedActivities::Record})
      Listen(MainPlayer(), count, {this, [this] { ShowLeft(); }});
    // DoSingle leaves the page open, so it is closed when the player leaves the scene.
    Listen(GameEventTypes::ExitScene, {this, [this](GameEventTypes, QuickVarList&) { Close(); }});
  }
  bool Buys() const override { return autoBuy && autoBuy->state != 0; }
  // Left() dereferences `event_`, so it may only be called when there is an event.
  void ShowLeft() override { SetText(ui.completeCountText, event_ ? Left().Text() : ""); }
  RuleUtils::Entries Left() const override {
    // With 5 allowed and 2 finished, the result is 3 of 5. If more were finished than are allowed
    // now, what is left stays at 0.
    const int allowed = RuleUtils::GetActivityCount(8001002) + RuleUtils::GetEeventTotalCount(event_->ID) +
        RuleUtils::BoughtEntries(ActionType::VIP_TYPE_CLONE_EXP) + RuleUtils::EntriesOfItems();
    return {std::max(0, allowed - RuleUtils::GetEventFinishCount(event_->ID)), allowed};
  }
  ActionType MoreEntries() const override { return ActionType::VIP_TYPE_CLONE_EXP; }
  void DoSingle() {
    if (event_ && RuleUtils::EventChallenge(*event_)) Send(JoinEvent{.event = event_->ID});
  }
  void DoExit() { Close(); }
  void OnClickEvent(int, Ref<Node> thing) { TipsUtil::OnlyShowTipsByID(KeyOf(thing)); }
};
REGISTER(EmoshenyuanPanel);

// A trial for teams only. Players without entries can still help others.
class HeroFightPanel : public SingleTrial {
 public:
  HeroFightPanel() { takesFirst_ = true; }

 private:
  FIELD(Ref<Text>, m_moreStart);  // the text of the button for teams
  FIELD(Ref<Text>, m_perTimes);  // the reward for helping
  HANDLER(DoTeam);
  HANDLER(DoAutoMatch);
  HANDLER(OnBuyEvent);
  HANDLER(DoExit);
  HANDLER(OnClickEvent);

  void Register() override {
    for (const char* count : {VipLimits::Record, MissedActivities::Record})
      Listen(MainPlayer(), count, {this, [this] { ShowLeft(); }});
  }
  void ShowLeft() override {
    SingleTrial::ShowLeft();
    // The offer to help appears once no entries are left. The test of `event_` must come first, as
    // Left() uses it unchecked.
    ShowHelp(event_ && Left().left <= 0, m_moreStart, m_perTimes);
  }
  ActionType MoreEntries() const override { return ActionType::VIP_TYPE_MERIDIAN; }
  RuleUtils::Entries Left() const override {
    return RuleUtils::EntriesOf(*event_, RuleUtils::BoughtEntries(ActionType::VIP_TYPE_MERIDIAN));
  }
  void DoExit() { Close(); }
};
REGISTER(HeroFightPanel);

struct ModuocloneCellManifest {
  WIDGET(SImage, icon);
  WIDGET(SImage, frame);
  WIDGET(SImage, bg);
};
class ModuocloneCell : public CellOf<ModuocloneCellManifest> {};
REGISTER(ModuocloneCell);

struct ModuoclonePanelManifest {
  WIDGET(LoopHorizontalScrollView, m_horizontalScrollView, ModuocloneCell, "HorizontalScrollView");
};
// A trial on some evenings. Its events share their entries, which are counted for the group.
class ModuoclonePanel : public SingleTrial {
  HANDLER(DoSingle);
  HANDLER(DoTeam);
  HANDLER(DoAutoMatch);
  HANDLER(DoExit);
  HANDLER(OnClickEvent);
  ModuoclonePanelManifest ui;

  void Init() override {
    SingleTrial::Init();
    ReadManifest(ui);
    ui.m_horizontalScrollView->SetHandler({this, [this](Ref<LoopViewPoolCell> cell, int index) {
      auto& drop = cell.As<ModuocloneCell>()->ui;
      // The count given to Resume in OnStart keeps `index` within `DropArr_`; `at` throws if the
      // two ever disagree.
      FillSlot({drop.icon, drop.bg, drop.frame}, DropArr_.at(size_t(index)));
    }});
  }
  void OnStart() override {
    SingleTrial::OnStart();
    ui.m_horizontalScrollView->Resume(int(DropArr_.size()));
  }
  // The number under which this event's entries are counted. Joining, matching and the list of
  // teams use it in place of the event's own ID; without an event it is 0.
  int Counted() const override { return event_ ? RuleUtils::CountedAs(*event_) : 0; }
  void DoSingle() {
    if (event_) Send(JoinEvent{.event = Counted()});
    Close();
  }
  void DoAutoMatch() override {
    Ref<NetObject> player = MainPlayer();
    if (!event_ || player->Get(prop::TeamID) > 0) return;
    // The button works as a switch: a running search is stopped, otherwise one begins. The list of
    // teams opens either way.
    if (player->Get(prop::TeamAutoMatch) > 0) Send(StopLookingForTeam{Counted()});
    else Send(LookForTeam{Counted()});
    OpenPanel(SeeTeamsFor{.event = -1, .other = Counted()});
  }
  void DoExit() { Close(); }
  void OnClickEvent(int, Ref<Node> cell) {
    const int index = ui.m_horizontalScrollView->GetIndex(cell);
    if (index >= 0 && size_t(index) < DropArr_.size()) TipsUtil::OnlyShowTipsByID(DropArr_[size_t(index)]);
  }
};
REGISTER(ModuoclonePanel);

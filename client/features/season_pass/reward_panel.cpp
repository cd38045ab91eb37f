/*
 * Shows the rewards of the season's levels in pages and sends the player's claims. ShowReward cuts
 * the season's rows into pages, and the list then fills its cells from the player's level records.
 * Each filled cell's node is named after its level, and other methods depend on these names:
 * GetStatus reads them to set the page buttons and the next milestone, and OnLevelChange finds the
 * cell to redraw by them. The progress has to be read before ShowReward, which uses its rows and
 * level.
 */
#include "features/season_pass/season_pass.h"
#include "things/things.h"
#include "ui/lists/loop_scroll_view.h"

struct TongxingzhengRewardPanelCellManifest {
  WIDGET(Text, text);                // the level
  WIDGET(TriggerListener, button1);
  WIDGET(TriggerListener, button2);
  WIDGET(Rect, item);                // the reward for all players
  WIDGET(Rect, item1);               // `item1` and `item2` are for players with the premium pass
  WIDGET(Rect, item2);
};
class TongxingzhengRewardUIPanelItem : public CellOf<TongxingzhengRewardPanelCellManifest> {
 public:
  FIELD(Ref<Node>, ok);   // shown if the reward for all players has been claimed
  FIELD(Ref<Node>, ok1);  // shown if the rewards of the premium pass have been claimed

  // Cells are used again for other levels. ShowLevel returns early for a level that isn't reached,
  // so without this the marks and buttons of the earlier level would stay.
  void Reset() override {
    LoopViewPoolCell::Reset();
    for (Ref<Node> each : {ok, ok1, Ref<Node>(ui.button1->node), Ref<Node>(ui.button2->node)}) SetActive(each, false);
  }
};
REGISTER(TongxingzhengRewardUIPanelItem);

// The rewards of the next milestone.
class TongxingzhengRewardItem : public Component {
 public:
  FIELD(Ref<Text>, text);
  FIELD(Ref<Node>, item);
  FIELD(Ref<Node>, item1);
  FIELD(Ref<Node>, item2);
};
REGISTER(TongxingzhengRewardItem);

struct TongxingzhengRewardUIPanelManifest {
  WIDGET(LoopHorizontalScrollView, itemsLHSV, TongxingzhengRewardUIPanelItem);
  WIDGET(Rect, rect);  // contains the cells
  WIDGET(TriggerListener, NextButton);
  WIDGET(TriggerListener, BackNextButton);
  WIDGET(TriggerListener, button1);
  WIDGET(TriggerListener, button2);
  WIDGET(TriggerListener, button3);
  WIDGET(TriggerListener, button4);
  WIDGET(TriggerListener, button5);
  WIDGET(TriggerListener, button6);
  WIDGET(TriggerListener, button7);
  WIDGET(Text, text);
  WIDGET(Text, text1);
  WIDGET(Text, text2);
  WIDGET(Slider, Slider_);
  WIDGET(SImage, Image);
  WIDGET(SImage, Image1);
  WIDGET(SImage, Image2);
  WIDGET(SImage, Image3);
  WIDGET(SImage, Image4);
  WIDGET(TongxingzhengRewardItem, showRectTransform);
  WIDGET(SImage, Item);  // the tapped reward
  WIDGET(Text, ItemName);
  WIDGET(Text, ItemInfo);
  WIDGET(Rect, bg);  // shown until the player has tapped a reward
};

// The rewards of all levels, in pages. All players get one reward per level, players with the premium pass get more.
class TongxingzhengRewardUIPanel : public UIBase {
  FIELD(Ref<Node>, Lock);  // covers the premium pass until the player has bought it
  FIELD(Ref<Node>, Lock2);

  TongxingzhengRewardUIPanelManifest ui;
  SeasonPass::Progress progress_;
  // Holds one more entry than there are pages. With {0, 60, 100}, the first page has the 60 levels
  // from index 0 and the second the 40 from index 60.
  std::vector<int> pages_;  // the index of each page's first level, and the number of levels
  // `showIndex_` is the current page, counted from 0. `templivel_` is the highest level for which
  // the milestone was last chosen, so that it isn't chosen again in each frame.
  int showIndex_ = 0, templivel_ = 0;
  // Allows one automatic jump to the second page after each start. It is used up only when the
  // jump happens.
  bool first_open_ = true;

  void Init() override {
    ReadManifest(ui);
    ui.itemsLHSV->SetHandler({this, &TongxingzhengRewardUIPanel::OnItemShowHandle});
    const auto opens = [this](const Ref<TriggerListener>& button, const char* panel) {
      SetBtnClick(button, {this, [panel] { OpenPanel(panel); }});
    };
    SetBtnClick(ui.button1,
        {this, [] { OpenPanel("TongxingzhengSelectUIPanel", UILAYER::NORMAL, {"TongxingzhengTaskUIPanel"}); }});
    opens(ui.button2, "TongxingzhengGetLevelUIPanel");
    opens(ui.button4, "TongxingzhengBuyUIPanel");
    for (auto& button : {ui.button3, ui.button5, ui.button6, ui.button7}) opens(button, "TongxingzhengPreviewUIPanel");
    SetBtnClick(ui.NextButton, {this, &TongxingzhengRewardUIPanel::OnClickNext});
    SetBtnClick(ui.BackNextButton, {this, &TongxingzhengRewardUIPanel::OnClickBackNext});
  }
  void OnStart() override {
    // This also runs when the premium pass is bought, so the panel then goes back to its first
    // state, including the page and the tapped reward.
    first_open_ = true;
    progress_.Read();
    showIndex_ = 0;
    for (auto& button : {ui.NextButton, ui.BackNextButton}) SetActive(button, false);
    ShowReward();
    ShowProgress();
    SetText(ui.text1, SeasonPass::SeasonText(progress_.Season));
    SetText(ui.text2, SeasonPass::EndTime(1));
    GetStatus();
    SetActive(ui.bg, true);
    SetActive(ui.Item, false);
    for (auto& text : {ui.ItemName, ui.ItemInfo}) SetText(text, "");
    const bool isSenior = SeasonPass::IsSenior();
    SeasonPass::SetUsable(ui.button4, !isSenior);
    for (auto& lock : {Lock, Lock2}) SetActive(lock, !isSenior);
  }
  void Register() override {
    // A changed level record redraws one cell, while a new level of the player fills the whole
    // list again, since it changes which rewards are grey.
    Listen<SeasonLevels>(MainPlayer(), {this, &TongxingzhengRewardUIPanel::OnLevelChange});
    Listen(MainPlayer(), prop::SeasonCardLevel, {this, [this] {
      progress_.Read();
      ShowReward();
      ShowProgress();
    }});
    for (const char* property : {"SeasonCardExp", "Season"})
      Listen(MainPlayer(), property, {this, [this] {
        progress_.Read();
        ShowProgress();
      }});
    Listen(MainPlayer(), prop::SeasonCardBuyState, {this, &TongxingzhengRewardUIPanel::OnStart});
  }
  // Scrolling changes which levels have cells, so the borders are checked in each frame.
  void OnUpdate() override { GetStatus(); }

  void ShowProgress() {
    progress_.Show(ui.text, ui.Slider_, std::to_string(progress_.Exp));
    SeasonPass::SetLivel(progress_.Level, ui);
  }

  // ---- pages

  int OnPage() const { return pages_[size_t(showIndex_) + 1] - pages_[size_t(showIndex_)]; }
  static constexpr int seen = 4;  // visible levels
  // The index from which the last four levels fill the view: 56 on a page of 60 levels, and 0 on a
  // page of three.
  int LastStart() const { return std::max(0, OnPage() - seen); }
  void ShowFrom(int start) {
    ui.itemsLHSV->Resume(OnPage(), start);
    if (start == LastStart()) ui.itemsLHSV->Movement(OnPage() - 1);  // a narrow screen shows fewer levels
  }
  // Builds the pages, chooses one and scrolls to the level after the player's. The scrolling
  // counts on a first page of 60 levels.
  void ShowReward() {
    constexpr int firstPage = 60;
    const int count = int(progress_.seasonCardMainCfgs.size());
    pages_ = {0};
    // A row with a division is the last of its page: a division at level 60 adds 60, the index of
    // level 61. The last row is left out, because the end is added below and a second entry for it
    // would make an empty page.
    for (int i = 0; i + 1 < count; ++i)
      if (progress_.seasonCardMainCfgs[size_t(i)]->IsDivision == 1) pages_.push_back(i + 1);
    pages_.push_back(count);
    // Keeps the page within the new list if there are fewer pages now. Without any rows the list
    // is {0, 0}, which is one empty page.
    showIndex_ = std::min(showIndex_, int(pages_.size()) - 2);
    // A player above level 60 starts on the second page. Later level changes don't pull a player
    // who has gone back to the first page forward again.
    if (showIndex_ == 0 && progress_.Level > firstPage && pages_.size() > 2 && std::exchange(first_open_, false))
      showIndex_ = 1;
    // An index on the page: level 75 gives 15, which is level 76 on the second page. Near the end
    // the limit below applies, so with 40 levels on that page, level 98 gives 36 instead of 38.
    const int start = progress_.Level > firstPage ? progress_.Level - firstPage : progress_.Level;
    ShowFrom(std::clamp(start, 0, std::min(firstPage - seen, LastStart())));
  }
  void OnClickNext() {
    // The last entry is an end and not a page: with three entries, page 1 is the last.
    if (showIndex_ + 2 >= int(pages_.size())) return;
    ++showIndex_;
    ui.itemsLHSV->Resume(OnPage());
  }
  void OnClickBackNext() {
    if (showIndex_ == 0) return;
    --showIndex_;
    // Going back opens the end of the earlier page, next to the levels the player came from.
    ShowFrom(LastStart());
  }

  // Shows the buttons for other pages at the borders of this one, and the next milestone.
  void GetStatus() {
    // These start values match no border, so both buttons are hidden while no cell has a level as
    // its name.
    int highest = 0, lowest = std::numeric_limits<int>::max();
    for (const Ref<Node>& cell : ui.rect->node->Children())
      if (const int level = ParseInt(cell->name); level > 0) {
        highest = std::max(highest, level);
        lowest = std::min(lowest, level);
      }
    const auto isBorder = [this](int level) {
      return std::find(pages_.begin() + 1, pages_.end() - 1, level) != pages_.end() - 1;
    };
    // Only the inner entries count as borders. With {0, 60, 100}, a highest level of 60 shows the
    // next button and a lowest level of 61 the other one; level 100 shows none. The list needs at
    // least its first and last entry, so ShowReward has to run earlier.
    SetActive(ui.NextButton, isBorder(highest));
    SetActive(ui.BackNextButton, isBorder(lowest - 1));
    if (highest != templivel_) SetStatus(highest);
  }
  void SetStatus(int highest) {
    templivel_ = highest;
    const auto& rows = progress_.seasonCardMainCfgs;
    // Takes the first match in the table's order. If the highest level ends a page, it is the
    // milestone itself, so the box doesn't run ahead to the next page. Otherwise a later row with
    // the status is taken: from level 12, with such rows at 20 and 30, it is 20.
    auto next = std::ranges::find_if(rows, [&](auto& row) {
      return (row->Level == highest && row->IsDivision == 1) || (row->Level > highest && row->IsStatus == 1);
    });
    const bool isThere = next != rows.end() && !(*next)->GoldPrize.empty();
    SetActive(ui.showRectTransform, isThere);
    if (!isThere) return;
    const TongxingzhengRewardItem& box = *ui.showRectTransform;
    SetText(box.text, GameItemUtil::GetLanguageThenFormat("TongxingzhengJiangliUIPanel_4", {(*next)->Level}));
    ShowItem(box.item, (*next)->SilverPrize, 0, false);
    ShowItem(box.item1, (*next)->GoldPrize, 0, false);
    ShowItem(box.item2, (*next)->GoldPrize, 1, false);
  }

  // ---- a level

  void OnItemShowHandle(Ref<LoopViewPoolCell> cell, int index) {
    // Levels count from 1 and indices from 0: on a page that starts at 60, index 0 is level 61.
    // Without a record the cell isn't changed.
    const auto level = SeasonLevels::Find(MainPlayer(), pages_[size_t(showIndex_)] + index + 1);
    if (level) ShowLevel(*cell.As<TongxingzhengRewardUIPanelItem>(), *level);
  }
  void ShowLevel(TongxingzhengRewardUIPanelItem& cell, const SeasonLevels& its) {
    const bool isReached = progress_.Level >= its.level, isSenior = SeasonPass::IsSenior();
    cell.Reset();
    cell.node->name = std::to_string(its.level);
    SetText(cell.ui.text, GameItemUtil::GetLanguageThenFormat("TongxingzhengJiangliUIPanel_5", {its.level}));
    // Rewards are grey until their level is reached, and those of the premium pass also while the
    // player doesn't have it.
    ShowItem(cell.ui.item->node, its.prize, 0, !isReached);
    ShowItem(cell.ui.item1->node, its.seniorPrize, 0, !isReached || !isSenior);
    ShowItem(cell.ui.item2->node, its.seniorPrize, 1, !isReached || !isSenior);
    if (!isReached) return;
    const bool isClaimed = its.claimed == 1, isSeniorClaimed = its.seniorClaimed == 1;
    SetActive(cell.ok, !its.prize.empty() && isClaimed);
    SetActive(cell.ui.button1, !its.prize.empty() && !isClaimed);
    SetActive(cell.ok1, its.seniorPrize.empty() || isSeniorClaimed);
    SetActive(cell.ui.button2, !its.seniorPrize.empty() && !isSeniorClaimed && isSenior);
    // A claim only sends a request. The cell changes when the record does, through OnLevelChange.
    const auto claims = [this, level = its.level](const Ref<TriggerListener>& button, bool ofSenior) {
      button->AddEventListener(
          PointerKind::Click, {this, [=] { Send(ClaimSeasonLevel{.level = level, .isSenior = ofSenior}); }});
    };
    claims(cell.ui.button1, false);
    claims(cell.ui.button2, true);
  }
  // Shows one reward of a text that can hold several: for "20210001,5;20210006,1", place 1 is the
  // second, and place 2 hides the slot. The function that draws it is called with `::`, because
  // this class has a method of the same name.
  void ShowItem(const Ref<Node>& slot, const std::string& text, size_t place, bool isGrey) {
    const auto prizes = SeasonPass::PrizesIn(text);
    if (place >= prizes.size()) return slot->SetActive(false);
    ::ShowReward(slot, prizes[place].thing, prizes[place].count);
    SetGrey({slot, "bj"}, isGrey);
    TriggerListener::Get(slot)->AddEventListener(
        PointerKind::Click, {this, [this, thing = prizes[place].thing] { TellAbout(thing); }});
  }
  void TellAbout(int thing) {
    SetActive(ui.bg, false);
    SetActive(ui.Item, true);
    SetPhoto(ui.Item, FindLook(thing).photo);
    SetText(ui.ItemName, SeasonPass::NameOf(thing));
    SetText(ui.ItemInfo, SeasonPass::TextAbout(thing));
    // The description before this one may have been scrolled down.
    SeasonPass::ToFirstLine(ui.ItemInfo);
  }
  void OnLevelChange(
      Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes change, int row, int column, const Variant&) {
    // These are the columns of the two claims; other changes are ignored. Rows count from 0, so
    // row 11 belongs to the cell named 12. A level without a cell needs nothing here, because its
    // record is read when the list shows it.
    constexpr int claimed = 1, seniorClaimed = 3;
    if (change != NetObjectRecordChangeTypes::SetValue || (column != claimed && column != seniorClaimed)) return;
    for (const Ref<Node>& cell : ui.rect->node->Children())
      if (cell->name == std::to_string(row + 1))
        ShowLevel(*cell->Get<TongxingzhengRewardUIPanelItem>(), *SeasonLevels::Find(MainPlayer(), row + 1));
  }
};
REGISTER(TongxingzhengRewardUIPanel);

#include "features/season_pass/season_pass.h"
#include "platform/widgets/scroll_rect.h"
#include "records/season_pass.h"
#include "tables/equipment.h"
#include "tables/runes.h"

struct TongxingzhengRewardPanelCellManifest {
  WIDGET(Text, text);                // the level
  WIDGET(Rect, item);                // for everybody
  WIDGET(TriggerListener, button1);
  WIDGET(Rect, ok);
  WIDGET(Rect, items);               // for those who have the golden row
  WIDGET(TriggerListener, button2);
  WIDGET(Rect, ok1);
  WIDGET(Rect, Lock);                // the golden row isn't his
};
class TongxingzhengRewardUIPanelItem : public CellOf<TongxingzhengRewardPanelCellManifest> {};
REGISTER(TongxingzhengRewardUIPanelItem);

struct TongxingzhengRewardUIPanelManifest {
  WIDGET(LoopHorizontalScrollView, itemsLHSV, TongxingzhengRewardUIPanelItem);
  WIDGET(TriggerListener, NextButton);
  WIDGET(TriggerListener, BackNextButton);
  WIDGET(TriggerListener, button4);   // the golden row; grey once it is there
  WIDGET(Rect, showRectTransform);    // the next milestone
  WIDGET(Text, milestone);
  WIDGET(Rect, milestonePrizes);
  WIDGET(Rect, about);                // the prize that has been tapped
  WIDGET(Rect, Item);
  WIDGET(Text, ItemName);
  WIDGET(ScrollRect, aboutMore);
  WIDGET(Text, ItemInfo);
  WIDGET(Rect, bg);                   // as long as none has
};

// The prizes of all levels, in pages: one for everybody, and more for whoever has bought the golden row.
class TongxingzhengRewardUIPanel : public UIBase {
  HANDLER(ClaimNormal);
  HANDLER(ClaimSenior);
  HANDLER(OnClickNext);
  HANDLER(OnClickBackNext);
  HANDLER(TellAbout);

  TongxingzhengRewardUIPanelManifest ui;
  std::vector<Row<SeasonCardMainCfg>> seasonCardMainCfgs;
  std::vector<int> pages;  // where each begins among the levels, and the end
  int showIndex = 0, templivel = -1;

  void Init() override {
    ReadManifest(ui);
    ui.itemsLHSV->SetHandler({this, &TongxingzhengRewardUIPanel::OnItemShowHandle});
  }
  void OnStart() override {
    seasonCardMainCfgs = SeasonPass::Levels();
    pages = {0};
    const int count = int(seasonCardMainCfgs.size());
    for (int i = 0; i + 1 < count; ++i)
      if (seasonCardMainCfgs[size_t(i)]->IsDivision == 1) pages.push_back(i + 1);
    pages.push_back(count);
    showIndex = 0;
    templivel = -1;
    while (showIndex + 2 < int(pages.size()) && SeasonPass::Level() > pages[size_t(showIndex) + 1]) ++showIndex;
    for (int page = 0; page < showIndex && !FirstWaiting(showIndex); ++page)
      if (FirstWaiting(page)) showIndex = page;
    ShowReward(FirstWaiting(showIndex).value_or(SeasonPass::Level() - pages[size_t(showIndex)]));
    ShowCard();
    SetActive(ui.about, false);
    SetActive(ui.bg, true);
  }
  void Register() override {
    Listen<SeasonLevels>(MainPlayer(), {this, [this] {
      ui.itemsLHSV->Refresh();
      ShowNews();
    }});
    for (const char* property : {"SeasonCardLevel", "SeasonCardBuyState", "Season"})
      Listen(MainPlayer(), property, {this, &TongxingzhengRewardUIPanel::OnStart});
  }
  void OnLateUpdate() override {
    const int highest = pages.empty() ? 0 : pages[size_t(showIndex)] + ui.itemsLHSV->itemTypeEnd;
    if (std::exchange(templivel, highest) != highest) ShowMilestone(highest);
  }

  // Where a prize waits on a page.
  std::optional<int> FirstWaiting(int page) const {
    const int first = pages[size_t(page)], last = std::min(pages[size_t(page) + 1], SeasonPass::Level());
    for (const SeasonLevels& row : SeasonLevels::Of(MainPlayer())) {
      const bool waits = (row.claimed != 1 && !row.prize.empty()) ||
          (SeasonPass::IsSenior() && row.seniorClaimed != 1 && !row.seniorPrize.empty());
      if (waits && row.level > first && row.level <= last) return row.level - first - 1;
    }
    return std::nullopt;
  }
  int OnPage() const { return pages[size_t(showIndex) + 1] - pages[size_t(showIndex)]; }
  void ShowReward(int start) {
    constexpr int seen = 4;
    ui.itemsLHSV->Resume(OnPage(), std::clamp(start, 0, std::max(0, OnPage() - seen)));
    SetActive(ui.BackNextButton, showIndex > 0);
    SetActive(ui.NextButton, showIndex + 2 < int(pages.size()));
    auto caption = [&](const Ref<TriggerListener>& button, int page) {
      if (page >= 0 && page + 1 < int(pages.size()))
        SetCaption(button,
            GameItemUtil::GetLanguageThenFormat("season_levels", {pages[size_t(page)] + 1, pages[size_t(page) + 1]}));
    };
    caption(ui.BackNextButton, showIndex - 1);
    caption(ui.NextButton, showIndex + 1);
    ShowNews();
  }
  void ShowNews() const {  // on other pages
    for (auto [button, page] : {std::pair(ui.BackNextButton, showIndex - 1), {ui.NextButton, showIndex + 1}})
      SetActive({button->node, "redPoint"}, page >= 0 && page + 1 < int(pages.size()) && FirstWaiting(page));
  }
  void OnClickNext(int, Ref<Node>) {
    ++showIndex;
    ShowReward(0);
  }
  void OnClickBackNext(int, Ref<Node>) {
    --showIndex;
    ShowReward(OnPage());
  }

  void ShowCard() {
    SetGrey(ui.button4, SeasonPass::IsSenior());
    ui.button4->interactable = !SeasonPass::IsSenior();
  }
  // The next one, or the end of the page that the player has come to.
  void ShowMilestone(int highest) {
    auto next = std::ranges::find_if(seasonCardMainCfgs, [&](auto& row) {
      return (row->Level > highest && row->IsStatus == 1) || (row->Level == highest && row->IsDivision == 1);
    });
    const bool isThere = next != seasonCardMainCfgs.end() && !(*next)->GoldPrize.empty();
    SetActive(ui.showRectTransform, isThere);
    if (!isThere) return;
    SetText(ui.milestone, GameItemUtil::GetLanguageThenFormat("TongxingzhengJiangliUIPanel_4", {(*next)->Level}));
    Things prizes = SeasonPass::PrizeOf((*next)->SilverPrize);
    for (const ThingCount& prize : SeasonPass::PrizeOf((*next)->GoldPrize)) prizes.push_back(prize);
    ShowItems(ui.milestonePrizes, prizes);
  }

  // ---- a level

  int LevelAt(int index) const { return pages[size_t(showIndex)] + index + 1; }
  void OnItemShowHandle(Ref<LoopViewPoolCell> cell, int index) {
    auto& its = cell.As<TongxingzhengRewardUIPanelItem>()->ui;
    const SeasonLevels level = *SeasonLevels::Find(MainPlayer(), LevelAt(index));
    const bool isReached = SeasonPass::Level() >= level.level, isSenior = SeasonPass::IsSenior();
    SetText(its.text, GameItemUtil::GetLanguageThenFormat("TongxingzhengJiangliUIPanel_5", {level.level}));
    ShowTrack(its.item, its.button1, its.ok, level.prize, isReached, level.claimed == 1);
    ShowTrack(its.items, its.button2, its.ok1, level.seniorPrize, isReached && isSenior, level.seniorClaimed == 1);
    if (level.seniorPrize.empty()) SetActive(its.ok1, isReached);  // there is nothing left to take
    SetActive(its.Lock, !isSenior && !level.seniorPrize.empty());
  }
  static void ShowTrack(const Ref<Rect>& slots, const Ref<TriggerListener>& button, const Ref<Rect>& mark,
      const std::string& prize, bool isReached, bool isClaimed) {
    const Things prizes = SeasonPass::PrizeOf(prize);
    ShowItems(slots, prizes);
    for (size_t i = 0; i < prizes.size(); ++i) slots->node->Child(int(i))->name = std::to_string(prizes[i].thing);
    for (auto& slot : slots->node->Children()) SetGrey(slot, !isReached);
    SetActive(button, isReached && !prize.empty() && !isClaimed);
    SetActive(mark, isReached && isClaimed);
  }
  void TellAbout(int, Ref<Node> slot) {
    const int thing = ParseInt(slot->name);
    SetActive(ui.about, true);
    SetActive(ui.bg, false);
    ShowItem(ui.Item, thing);
    SetText(ui.ItemName, GameItemUtil::GetItemName(thing));
    SetText(ui.ItemInfo, GetLanguageText(TextAbout(thing)));
    ui.aboutMore->SetNormalizedPosition(1, 1);  // from its first line on
  }
  static std::string TextAbout(int thing) {
    if (thing < 0) thing = ConfigManager::Get<ItemMainCfgLoader>()->GetCapitalIdByType(-thing);
    if (auto item = GameItemUtil::GetItemMainCfg(thing)) return item->ItemFunctionTips;
    if (auto piece = FindPiece(thing)) return piece->ItemFunctionTips;
    auto rune = ConfigManager::Get<RuneMainCfgLoader>()->GetConfig(thing);
    return rune ? rune->ItemFunctionTips : "";
  }
  void Claim(const Ref<Node>& button, bool isSenior) {
    const int index = ui.itemsLHSV->GetIndex(button);
    if (index >= 0) Send(ClaimSeasonLevel{.level = LevelAt(index), .isSenior = isSenior});
  }
  void ClaimNormal(int, Ref<Node> button) { Claim(button, false); }
  void ClaimSenior(int, Ref<Node> button) { Claim(button, true); }
};
REGISTER(TongxingzhengRewardUIPanel);

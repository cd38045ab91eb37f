/*
 * Lets the player browse categories, search goods by kind or name, narrow and sort the result, and
 * buy. Every new search, filter or sort order goes through Search, which empties the list and
 * calls Ask for the first page; OnAnswer collects the pages, and OnGoodsShow asks for the next one
 * when the last row comes into view. The filter fields, sortType_ and searchType_ hold the current
 * search, so that each request can repeat it. BuyGood opens the tips, whose button leads through
 * SetCallback, and a code if needed, to Buy, which reloads the list in place.
 */
#include "core/open_with.h"
#include "core/texts/numbers.h"
#include "features/market/listing_cell.h"
#include "kits/shop/text_and_photo_cell.h"
#include "net/net_object_manager.h"
#include "net/network_manager.h"
#include "platform/text/input_field.h"
#include "records/market.h"
#include "tables/equipment.h"
#include "tables/market.h"
#include "ui/effects/play_effect_by_color.h"
#include "ui/items/consume_helper.h"
#include "ui/items/tips_util.h"
#include "ui/panel.h"
#include "ui/widgets/node_looks.h"

class ExchangesItemInMarketCell : public ListingCell {};
REGISTER(ExchangesItemInMarketCell);

// All its texts show the same name; one may belong to the selected look.
class ExchangesOnlyTextCell : public LoopViewPoolCell {};
REGISTER(ExchangesOnlyTextCell);

// A choice in a filter.
struct ExchangesFilterCellManifest {
  WIDGET(Text, name);
};
class ExchangesFilterCell : public CellOf<ExchangesFilterCellManifest> {};
class ExchangesClsssCell : public ExchangesFilterCell {};
class ExchangesQualityCell : public ExchangesFilterCell {};
class ExchangesStarCell : public ExchangesFilterCell {};
class ExchangesPasswordCell : public ExchangesFilterCell {};
REGISTER(ExchangesClsssCell);
REGISTER(ExchangesQualityCell);
REGISTER(ExchangesStarCell);
REGISTER(ExchangesPasswordCell);

struct ExchangesMainUIPanelManifest {
  WIDGET(LoopVerticalScrollView, m_pandectScroll, ExchangesOnlyTextCell);
  WIDGET(Rect, type, "insignificance/type");  // the kinds of goods in a category
  WIDGET(Text, headline, "insignificance/type/headline");
  WIDGET(LoopVerticalScrollView, m_preViewScroll, ExchangesTextAndPhotoCell);
  WIDGET(Rect, content, "insignificance/content");  // replaces them by the goods for sale
  WIDGET(LoopVerticalScrollView, m_goodsScroll, ExchangesItemInMarketCell);
  WIDGET(LoopVerticalScrollView, m_classScroll, ExchangesClsssCell);
  WIDGET(LoopVerticalScrollView, m_qualityScroll, ExchangesQualityCell);
  WIDGET(LoopVerticalScrollView, m_equipStarScroll, ExchangesStarCell);
  WIDGET(LoopVerticalScrollView, m_passwordScroll, ExchangesPasswordCell);
  WIDGET(TriggerListener, danjia, "insignificance/content/danjia");  // sorts by price per piece; contains "1" and "2"
  WIDGET(TriggerListener, zongjia, "insignificance/content/zongjia");  // sorts by the total price
  WIDGET(InputField, input, "insignificance/InputField");
  WIDGET(Text, money, "insignificance/currency/value");
};

// The market, where players buy from each other. It lists goods by kind or name, page by page. The player buys in the
// tips of an item.
class ExchangesMainUIPanel : public UIBase {
  HANDLER(ChooseProf);
  HANDLER(ChooseItemType);
  HANDLER(SortGoodsByLanguage);
  HANDLER(SelectClass);
  HANDLER(SelectQuality);
  HANDLER(SelectEquipStarLevel);
  HANDLER(SelectPassword);
  HANDLER(BuyGood);

  // Decides what Ask sends. Nothing means that the kinds of a category are on view rather than
  // goods.
  enum class By { Nothing, Kind, Name };
  static constexpr int professions = 3;  // categories up to this number are equipment
  ExchangesMainUIPanelManifest ui;
  Ref<MarketMainCfgLoader> loader_ = ConfigManager::Get<MarketMainCfgLoader>();
  int selectPos_ = 0;  // the index of the selected category
  By searchType_ = By::Nothing;
  int item_prof_ = 0, item_type_ = 0, item_rank_ = 0, item_color_ = 0, item_star_ = 0;  // the search filters; 0: any
  bool need_password_ = false;
  // Kept after SearchName, because later pages, sorting and the password filter repeat the search.
  std::string sortItemName_;
  // The goods that are shown, and those received since the search began.
  std::vector<GoodsFound> selfItemList_, arriving_;
  size_t seen_ = 0;  // while updating the list, wait for this many goods, so that it doesn't jump
  // Also the start of the next page, by which OnAnswer knows whether an answer continues the list.
  int told_ = 0;  // the number of goods that the server has sent
  bool isLast_ = true, isAsking_ = false;  // isLast: there are no more pages; isAsking: the next page is requested
  Sort_Type sortType_ = Unit_Asc;
  bool unitDescends_ = false, totalDescends_ = false;  // descending order

  void Init() override {
    ReadManifest(ui);
    ui.m_pandectScroll->SetHandler({this, &ExchangesMainUIPanel::OnProfSoft});
    ui.m_preViewScroll->SetHandler({this, &ExchangesMainUIPanel::OnEquipType});
    ui.m_goodsScroll->SetHandler({this, &ExchangesMainUIPanel::OnGoodsShow});
    constexpr int highestClass = 13;
    ranks_ = {"class", ui.m_classScroll, {GetLanguageText("stringui_59")}};
    qualities_ = {"quality", ui.m_qualityScroll, {GetLanguageText("stringui_58")}};
    stars_ = {"equipstar", ui.m_equipStarScroll, {GetLanguageText("stringui_57")}};
    locks_ = {"password", ui.m_passwordScroll, {GetLanguageText("stringui_56")}};
    // The index of an entry is the rank itself, since entry 0 means any; SelectClass uses it
    // without conversion. The colors below work the same way.
    for (int rank = 1; rank <= highestClass; ++rank)
      ranks_.entries.push_back(
          GameItemUtil::GetLanguageThenFormat("PanelTextTools_44", {GameItemUtil::NumberInWords(rank)}));
    for (int color = 1; color <= 6; ++color)
      qualities_.entries.push_back(GetLanguageText("equip_color_" + std::to_string(color)));
    // Seven texts after the first make eight entries, one for each pair in SelectEquipStarLevel.
    // Both must keep the same order and number.
    for (int text = 63; text <= 69; ++text)
      stars_.entries.push_back(GetLanguageText("stringui_" + std::to_string(text)));
    for (int text = 60; text <= 61; ++text)
      locks_.entries.push_back(GetLanguageText("stringui_" + std::to_string(text)));
    // Needs the names and lists from above. The handlers keep references to the Filter members, so
    // these must stay where they are.
    for (Filter* filter : Filters()) UseFilter(*filter);
    SetBtnClick(ui.danjia, {this, [this] { Order(ui.danjia->node, unitDescends_, Unit_Asc, Unit_Desc); }});
    SetBtnClick(ui.zongjia, {this, [this] { Order(ui.zongjia->node, totalDescends_, Total_Asc, Total_Desc); }});
  }
  void OnStart() override {
    ShowMoney();
    // ShowCategory reads the category at index 0, and at() would throw on an empty table.
    if (loader_->GetIDValue().empty()) return;
    ShowCategory(0);
    ui.m_pandectScroll->Resume(int(loader_->GetIDValue().size()));
  }
  void Register() override {
    Listen<FoundOnMarket>({this, &ExchangesMainUIPanel::OnAnswer});
    Listen(MainPlayer(), prop::GoldCoin, {this, &ExchangesMainUIPanel::ShowMoney});
  }
  void ShowMoney() { SetText(ui.money, MainPlayer()->Get(prop::GoldCoin)); }

  // ---- the kinds of goods

  int Category() const { return loader_->GetIDValue().at(size_t(selectPos_)); }
  Row<std::deque<MarketMainCfg>> Kinds() const { return loader_->GetConfig(Category()); }
  void OnProfSoft(Ref<LoopViewPoolCell> cell, int index) {
    for (const auto& text : cell->node->GetAllBelow<Text>())
      SetText(text, loader_->GetConfig(loader_->GetIDValue().at(size_t(index)))->front().Name);
    SetSelected(cell->node->GetBelow<TriggerListener>(), index == selectPos_);
  }
  void OnEquipType(Ref<LoopViewPoolCell> cell, int index) {
    auto& its = cell.As<ExchangesTextAndPhotoCell>()->ui;
    const MarketMainCfg& kind = Kinds()->at(size_t(index));
    SetPhoto(its.photo, kind.Photo);
    SetText(its.name, kind.TypeName);
    constexpr int storied = 4;
    TransformUtil::PlayEffectByColor(its.effect->node, storied);
  }
  void ShowCategory(int position) {
    selectPos_ = position;
    searchType_ = By::Nothing;
    SetActive(ui.type, true);
    SetActive(ui.content, false);
    const std::string name =
        Format("<color={1}>{0}</color>", {Kinds()->front().Name, GetLanguageText("words_color_5")});
    SetText(ui.headline, GameItemUtil::GetLanguageThenFormat("stringui_55", {name}));
    ui.m_preViewScroll->Resume(int(Kinds()->size()));
  }
  void ChooseProf(int, Ref<Node> cell) {
    ShowCategory(ui.m_pandectScroll->GetIndex(cell));
    ui.m_pandectScroll->Refresh();
    // A category with a single kind offers no choice, so its goods are searched at once.
    if (Kinds()->size() == 1) SearchKind(0);
  }
  void ChooseItemType(int, Ref<Node> cell) { SearchKind(ui.m_preViewScroll->GetIndex(cell)); }

  // ---- searching

  void SearchKind(int kind) {
    const bool isEquipment = Category() <= professions;
    // Must come before the buttons are set below, because it shows all of them. The first kind of
    // an equipment category gets the star filter, the other kinds the quality filter, and goods
    // that aren't equipment neither.
    ResetSort();
    item_prof_ = isEquipment ? Category() : 0;
    // The parameter is a position in Kinds, while the server gets the Type of that row.
    item_type_ = Kinds()->at(size_t(kind)).Type;
    SetActive(ranks_.button, isEquipment);
    SetActive(qualities_.button, isEquipment && kind != 0);
    SetActive(stars_.button, isEquipment && kind == 0);
    Search(By::Kind);
  }
  void SortGoodsByLanguage() {
    const std::string name(ui.input->text);
    if (name.empty()) LogInfo("null");
    else SearchName(name);
  }
  void SearchName(const std::string& name) {
    sortItemName_ = name;
    ResetSort();
    // SearchMarketByName carries no rank, color or star, so only the password filter stays.
    for (const Filter* filter : {&ranks_, &qualities_, &stars_}) SetActive(filter->button, false);
    Search(By::Name);
  }
  void ResetSort() {
    for (const Filter* filter : Filters()) {
      SetActive(filter->button, true);
      SetText({filter->button, "Text"}, filter->entries.front());
    }
    CloseFilters();
    item_rank_ = item_color_ = item_star_ = 0;
    need_password_ = false;
    sortType_ = Unit_Asc;
    unitDescends_ = totalDescends_ = false;
    for (auto& button : {ui.danjia, ui.zongjia}) ShowOrder(button->node, true);
  }
  void Order(const Ref<Node>& button, bool& falls, Sort_Type rising, Sort_Type falling) {
    // The flag still holds the old direction here. The first tap after a reset passes false, which
    // shows "2", and then turns to descending order; the second shows "1" and returns to
    // ascending. Each button remembers its own direction, but sortType_ follows the last one
    // tapped.
    ShowOrder(button, falls);
    falls = !falls;
    sortType_ = falls ? falling : rising;
    Search(searchType_);
  }
  static void ShowOrder(const Ref<Node>& button, bool first) {
    SetActive({button, "1"}, first);
    SetActive({button, "2"}, !first);
  }
  void Search(By by) {
    searchType_ = by;
    SetActive(ui.type, by == By::Nothing);
    SetActive(ui.content, by != By::Nothing);
    if (by != By::Nothing) {
      selfItemList_.clear();
      ui.m_goodsScroll->Resume(0);
      // Otherwise the new list would keep the old scroll position.
      ui.m_goodsScroll->content->SetAnchoredPosition(Vec2(0));
      // There is no list to keep, so OnAnswer shows the first page as soon as it comes.
      seen_ = 0;
      Ask(0);
    }
  }
  void Ask(int start) {
    const PageOfGoods page{.isLocked = need_password_, .order = sortType_, .most = market::PageSize, .start = start};
    // Keeps OnGoodsShow from asking for the same page twice while the answer is on its way.
    isAsking_ = true;
    if (searchType_ == By::Name) return Send(SearchMarketByName{.page = page, .name = sortItemName_});
    Send(SearchMarketByKind{.profession = item_prof_,
        .kind = item_type_,
        .star = item_star_,
        .rank = item_rank_,
        .color = item_color_,
        .page = page});
  }
  void OnAnswer(const FoundOnMarket& found) {
    if (found.start != 0 && found.start != told_) return;  // the answer belongs to an earlier search
    std::vector<GoodsFound> page = found.goods;
    if (found.start == 0) arriving_.clear();
    told_ = found.start + int(page.size());
    // A page that isn't full is the last. With pages of 20, answers of 20 and 7 goods bring told_
    // to 20 and then 27, and the 7 end the list.
    isLast_ = int(page.size()) < market::PageSize;
    isAsking_ = false;
    arriving_.insert(arriving_.end(), page.begin(), page.end());
    // After a purchase, pages are collected until they cover what was listed before. With 45 goods
    // seen and pages of 20, it asks again at 20 and 40, and shows the list after the third answer.
    if (!isLast_ && (page.empty() || arriving_.size() < seen_)) return Ask(told_);
    selfItemList_ = arriving_;
    // In a plain search, a further page resumes five rows before its start, at 15 for a start of
    // 20, so the player goes on near the old end. The first page resumes at 0.
    const int count = int(selfItemList_.size());
    if (seen_ > 0) ui.m_goodsScroll->ResumeInPlace(count);  // the player has bought something from the list
    else ui.m_goodsScroll->Resume(count, std::max(0, found.start - 5));
  }
  void OnGoodsShow(Ref<LoopViewPoolCell> cell, int index) {
    if (index >= int(selfItemList_.size())) return;
    const GoodsFound& goods = selfItemList_[size_t(index)];
    cell.As<ExchangesItemInMarketCell>()->ShowForSale(goods);
    // Showing the last row fetches the next page, unless there is none or one is on its way.
    if (index + 1 == int(selfItemList_.size()) && !isLast_ && !isAsking_) Ask(told_);
  }

  // ---- filters: each button opens a list, and shows the selected entry

  struct Filter {
    std::string name;
    Ref<LoopVerticalScrollView> list;
    std::vector<std::string> entries;  // the first entry means any
    Ref<Node> button, view;
  };
  Filter ranks_, qualities_, stars_, locks_;
  std::array<Filter*, 4> Filters() { return {&ranks_, &qualities_, &stars_, &locks_}; }
  void UseFilter(Filter& filter) {
    filter.button = ui.content->node->Find(Format("screen/{0}_button", {filter.name}));
    filter.view = ui.content->node->FindBelow(filter.name + "_View");
    filter.list->SetHandler({this, [&filter](Ref<LoopViewPoolCell> cell, int index) {
      SetText(cell.As<ExchangesFilterCell>()->ui.name, filter.entries.at(size_t(index)));
    }});
    SetBtnClick(filter.button, {this, [this, &filter] {
      // Read before CloseFilters, which hides every list; read afterwards, a tap on an open list
      // would open it again.
      const bool opens = !filter.view->IsActiveSelf();
      CloseFilters();
      if (!opens) return;
      filter.view->SetActive(true);
      filter.list->Resume(int(filter.entries.size()));
    }});
  }
  void CloseFilters() {
    for (const Filter* filter : Filters()) SetActive(filter->view, false);
  }
  int Choose(const Filter& filter, const Ref<Node>& cell) {
    const int index = filter.list->GetIndex(cell);
    SetText({filter.button, "Text"}, filter.entries.at(size_t(index)));
    CloseFilters();
    return index;
  }
  void SelectClass(int, Ref<Node> cell) {
    item_rank_ = Choose(ranks_, cell);
    Search(By::Kind);
  }
  void SelectQuality(int, Ref<Node> cell) {
    item_color_ = Choose(qualities_, cell);
    Search(By::Kind);
  }
  void SelectEquipStarLevel(int, Ref<Node> cell) {
    // Pairs of star and color by entry: entry 3 asks for star 2 in color 4, entry 7 for color 6
    // with any star. This overwrites the color filter without conflict, because SearchKind never
    // shows the star and quality buttons together.
    static constexpr std::pair<int, int> starred[] = {{0, 0}, {1, 3}, {1, 4}, {2, 4}, {1, 5}, {2, 5}, {3, 5}, {0, 6}};
    std::tie(item_star_, item_color_) = starred[Choose(stars_, cell)];
    Search(By::Kind);
  }
  void SelectPassword(int, Ref<Node> cell) {
    // True for entry 1 only. The filter works in searches by name as well, so it repeats the
    // current type of search.
    need_password_ = Choose(locks_, cell) == 1;
    Search(searchType_);
  }

  // ---- buying

  void BuyGood(int, Ref<Node> cell) {
    // A copy, because a later answer can replace selfItemList_ while the tips are open.
    const GoodsFound goods = selfItemList_.at(size_t(ui.m_goodsScroll->GetIndex(cell)));
    const TipsCallBack buy{this, [this, goods] { SetCallback(goods); }};
    const Row<EquipMainCfg> piece = FindPiece(goods.item);
    if (piece && piece->EquipType == "Wing") {
      // ClickWing takes an object rather than an item number, so one is created on the client. Own
      // goods get no button to buy.
      const Ref<NetObject> wing = NetObjectManager::CreateClientObject(goods.item);
      if (goods.isOwn) TipsUtil::ClickWing(wing, {}, {}, goods.pieceData);
      else TipsUtil::ClickWing(wing, {BUTTON_CONTENT::Buy}, {buy}, goods.pieceData);
    } else if (goods.isOwn) ShowListingTips(goods);
    else TipsUtil::ShowTipsByOneCallback(goods.item, BUTTON_CONTENT::Buy, buy, goods.pieceData);
  }
  void SetCallback(const GoodsFound& goods) {
    // Runs on the tap on Buy, so it checks the gold at that moment; a price equal to the gold
    // passes.
    if (MainPlayer()->Get(prop::GoldCoin) < goods.price) return GameItemUtil::ShowSystemMessageByLanguage("market_13");
    if (!goods.needsCode) return Buy(goods, "");
    AskForCode(goods);
  }
  void AskForCode(const GoodsFound& goods) {
    OpenWith("ExchangesLockUIPanel", "Ask",
        {New<Box<Callback<void(const std::string&)>>>(
             Callback<void(const std::string&)>{this, [this, goods](const std::string& code) { Buy(goods, code); }}),
            ""});
  }
  void Buy(const GoodsFound& goods, const std::string& code) {
    Send(BuyOnMarket{.serial = goods.serial, .price = goods.price, .code = code});
    // Must precede the answer to Ask: a positive seen_ makes OnAnswer reload as many goods as were
    // listed and resume in place. Unlike Search, this leaves the old list on view meanwhile.
    seen_ = selfItemList_.size();
    Ask(0);  // loads the remaining goods
  }
};
REGISTER(ExchangesMainUIPanel);

#include <set>

#include "core/open_with.h"
#include "features/market/listing_cell.h"
#include "net/network_manager.h"
#include "platform/text/dropdown.h"
#include "platform/text/input_field.h"
#include "records/market.h"
#include "records/notices.h"
#include "tables/equipment.h"
#include "tables/market.h"
#include "ui/effects/play_effect_by_color.h"
#include "ui/items/consume_helper.h"
#include "ui/panel.h"

class ExchangesItemInMarketCell : public ListingCell {};
REGISTER(ExchangesItemInMarketCell);

struct ExchangesOnlyTextCellManifest {
  WIDGET(Text, name);
  WIDGET(Rect, chosen);
};
class ExchangesOnlyTextCell : public CellOf<ExchangesOnlyTextCellManifest> {};
REGISTER(ExchangesOnlyTextCell);

struct ExchangesTextAndPhotoCellManifest {
  WIDGET(SImage, photo);
  WIDGET(Rect, effect);
  WIDGET(Text, name);
};
class ExchangesTextAndPhotoCell : public CellOf<ExchangesTextAndPhotoCellManifest> {};
REGISTER(ExchangesTextAndPhotoCell);

struct ExchangesMainUIPanelManifest {
  WIDGET(LoopVerticalScrollView, m_pandectScroll, ExchangesOnlyTextCell);
  WIDGET(Rect, type);                  // the kinds of a category,
  WIDGET(Text, headline);
  WIDGET(LoopVerticalScrollView, m_preViewScroll, ExchangesTextAndPhotoCell);
  WIDGET(Rect, content);               // or what is sold
  WIDGET(LoopVerticalScrollView, m_goodsScroll, ExchangesItemInMarketCell);
  WIDGET(Dropdown, class_button);
  WIDGET(Dropdown, quality_button);
  WIDGET(Dropdown, equipstar_button);
  WIDGET(Dropdown, password_button);
  WIDGET(Dropdown, order);
  WIDGET(InputField, input);
};

// What others sell: by its kind or by its name, a page after the other, and bought out of its tips.
class ExchangesMainUIPanel : public UIBase {
  HANDLER(ChooseProf);
  HANDLER(ChooseItemType);
  HANDLER(SortGoodsByLanguage);
  HANDLER(OnFilter);
  HANDLER(BuyGood);

  enum class By { Nothing, Kind, Name };
  static constexpr int professions = 3;  // categories up to it are equipment
  ExchangesMainUIPanelManifest ui;
  Ref<MarketMainCfgLoader> loader = ConfigManager::Get<MarketMainCfgLoader>();
  std::vector<std::pair<int, int>> starred;  // quality and stars: what the choice of stars has
  int m_selectPos = 0;  // category
  By m_searchType = By::Nothing;
  int sought = 0, item_prof = 0, item_type = 0;  // of the kinds of the category, and what the server calls it
  std::string m_sortItemName;
  std::vector<GoodsFound> m_selfItemList, arriving;  // what is shown, and what the server has told since the search
  size_t seen = 0;  // so many are shown at once, or the list would jump
  int told = 0;     // how many the server has told of
  bool isLast = true, isAsking = false;  // whether there are further pages, and the next one is on its way
  GoodsFound locked;  // for which he was asked for the code last

  void Init() override {
    ReadManifest(ui);
    ui.m_pandectScroll->SetHandler({this, &ExchangesMainUIPanel::OnProfSoft});
    ui.m_preViewScroll->SetHandler({this, &ExchangesMainUIPanel::OnEquipType});
    ui.m_goodsScroll->SetHandler({this, &ExchangesMainUIPanel::OnGoodsShow});
    std::vector<std::string> ranks{GetLanguageText("stringui_59")}, qualities{GetLanguageText("stringui_58")},
        stars{GetLanguageText("stringui_57")}, orders;
    for (int rank = 1; rank <= HighestRank(); ++rank)
      ranks.push_back(GameItemUtil::GetLanguageThenFormat("PanelTextTools_44", {rank}));
    for (int color = 1; color <= 6; ++color)
      qualities.push_back(GetLanguageText("equip_color_" + std::to_string(color)));
    starred = StarsOfGoods();
    for (const auto& [quality, star] : starred)
      stars.push_back(GameItemUtil::GetLanguageThenFormat(star == 1 ? "market_one_star" : "market_stars",
          {GetLanguageText("equip_color_" + std::to_string(quality)), star}));
    for (int order = Unit_Asc; order <= Total_Desc; ++order)
      orders.push_back(GetLanguageText("market_order_" + std::to_string(order)));
    ui.class_button->options = ranks;
    ui.quality_button->options = qualities;
    ui.equipstar_button->options = stars;
    ui.order->options = orders;
    ui.password_button->options =
        std::vector{GetLanguageText("stringui_56"), GetLanguageText("stringui_60"), GetLanguageText("stringui_61")};
  }
  static std::vector<std::pair<int, int>> StarsOfGoods() {
    constexpr int rare = 3;
    std::set<std::pair<int, int>> found;
    for (auto& [id, piece] : ConfigManager::Get<EquipMainCfgLoader>()->GetData())
      if (piece.CanTrade == 1 && piece.Color >= rare && piece.Star > 0) found.emplace(piece.Color, piece.Star);
    return {found.begin(), found.end()};
  }
  static int HighestRank() {
    int highest = 0;
    for (auto& [id, piece] : ConfigManager::Get<EquipMainCfgLoader>()->GetData())
      if (piece.CanTrade == 1) highest = std::max(highest, int(piece.Rank));
    return std::min(highest, 13);
  }
  void OnStart() override {
    if (!loader->GetIDValue().empty()) ShowCategory(0);
  }
  void Register() override {
    Listen<FoundOnMarket>({this, &ExchangesMainUIPanel::OnAnswer});
    Listen<SystemNotice>({this, [this](const SystemNotice& told) {
      if (told.key == "market_wrong_code") AskForCode(locked);
    }});
  }

  // ---- what kind of goods

  int Category() const { return loader->GetIDValue().at(size_t(m_selectPos)); }
  Row<std::deque<MarketMainCfg>> Kinds() const { return loader->GetConfig(Category()); }
  void OnProfSoft(Ref<LoopViewPoolCell> cell, int index) {
    auto& its = cell.As<ExchangesOnlyTextCell>()->ui;
    SetText(its.name, loader->GetConfig(loader->GetIDValue().at(size_t(index)))->front().Name);
    SetActive(its.chosen, index == m_selectPos);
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
    m_selectPos = position;
    m_searchType = By::Nothing;
    SetActive(ui.type, true);
    SetActive(ui.content, false);
    ui.m_pandectScroll->Resume(int(loader->GetIDValue().size()), 0);
    SetText(ui.headline, GameItemUtil::GetLanguageThenFormat("stringui_55", {Kinds()->front().Name}));
    ui.m_preViewScroll->Resume(int(Kinds()->size()));
  }
  void ChooseProf(int, Ref<Node> cell) {
    ShowCategory(ui.m_pandectScroll->GetIndex(cell));
    if (Kinds()->size() == 1) SearchKind(0);
  }
  void ChooseItemType(int, Ref<Node> cell) { SearchKind(ui.m_preViewScroll->GetIndex(cell)); }

  // ---- searching

  void SearchKind(int kind) {
    sought = kind;
    const bool isEquipment = Category() <= professions;
    item_prof = isEquipment ? Category() : 0;
    item_type = Kinds()->at(size_t(kind)).Type;
    ResetSort();
    SetActive(ui.class_button, isEquipment);
    SetActive(ui.quality_button, isEquipment && kind != 0);
    SetActive(ui.equipstar_button, isEquipment && kind == 0);
    Search(By::Kind);
  }
  void SortGoodsByLanguage(int, Ref<Node>) {
    const std::string name(Trim(std::string(ui.input->text)));
    if (!name.empty()) SearchName(name);
  }
  void SearchName(const std::string& name) {
    m_sortItemName = name;
    ResetSort();
    for (auto& filter : {ui.class_button, ui.quality_button, ui.equipstar_button}) SetActive(filter, false);
    Search(By::Name);
  }
  std::array<Ref<Dropdown>, 5> Choices() const {
    return {ui.class_button, ui.quality_button, ui.equipstar_button, ui.password_button, ui.order};
  }
  void ResetSort() {
    for (auto& choice : Choices()) choice->SetSilently(0);
  }
  void OnFilter(int) { Search(m_searchType); }
  void Search(By by) {
    m_searchType = by;
    SetActive(ui.type, by == By::Nothing);
    SetActive(ui.content, by != By::Nothing);
    if (by != By::Nothing) {
      m_selfItemList.clear();
      ui.m_goodsScroll->Resume(0);
      seen = 0;
      Ask(0);
    }
  }
  LockFilter Locks() const { return LockFilter(int(ui.password_button->value)); }
  void Ask(int start) {
    const int entry = ui.equipstar_button->value;  // the first one asks for none
    const auto [quality, star] = entry > 0 ? starred.at(size_t(entry) - 1) : std::pair(0, 0);
    const PageOfGoods page{.isLocked = Locks() == LockFilter::Locked,
        .order = Sort_Type(ui.order->value + Unit_Asc),
        .most = market::PageSize,
        .start = start};
    isAsking = true;
    if (m_searchType == By::Name) return Send(SearchMarketByName{.page = page, .name = m_sortItemName});
    Send(SearchMarketByKind{.profession = item_prof,
        .kind = item_type,
        .star = star,
        .rank = int(ui.class_button->value),
        .color = std::max(quality, int(ui.quality_button->value)),
        .page = page});
  }
  void OnAnswer(const FoundOnMarket& found) {
    if (found.start != 0 && found.start != told) return;  // of a search before
    std::vector<GoodsFound> page = found.goods;
    if (found.start == 0) arriving.clear();
    told = found.start + int(page.size());
    isLast = int(page.size()) < market::PageSize;
    isAsking = false;
    if (Locks() == LockFilter::Open)  // the server only leaves out those without a code
      std::erase_if(page, &GoodsFound::needsCode);
    arriving.insert(arriving.end(), page.begin(), page.end());
    if (!isLast && (page.empty() || arriving.size() < seen)) return Ask(told);
    m_selfItemList = arriving;
    ui.m_goodsScroll->ResumeInPlace(int(m_selfItemList.size()));  // a new search has emptied it, a purchase hasn't
  }
  void OnGoodsShow(Ref<LoopViewPoolCell> cell, int index) {
    if (index >= int(m_selfItemList.size())) return;
    const GoodsFound& goods = m_selfItemList[size_t(index)];
    cell.As<ExchangesItemInMarketCell>()->Show(goods, goods.isOwn, goods.needsCode);
    if (index + 1 == int(m_selfItemList.size()) && !isLast && !isAsking) Ask(told);
  }

  // ---- buying

  void BuyGood(int, Ref<Node> cell) {
    const GoodsFound goods = m_selfItemList.at(size_t(ui.m_goodsScroll->GetIndex(cell)));
    ShowListingTips(
        goods, goods.isOwn ? Callback<void()>() : Callback<void()>{this, [this, goods] { SetCallback(goods); }});
  }
  void SetCallback(const GoodsFound& goods) {
    if (MainPlayer()->Get(prop::GoldCoin) < goods.price) return GameItemUtil::ShowSystemMessageByLanguage("market_13");
    if (!goods.needsCode) return Buy(goods, "");
    AskForCode(goods);
  }
  void AskForCode(const GoodsFound& goods) {
    locked = goods;
    OpenWith("ExchangesLockUIPanel", "Ask",
        {New<Box<Callback<void(const std::string&)>>>(
             Callback<void(const std::string&)>{this, [this, goods](const std::string& code) { Buy(goods, code); }}),
            "",
            GameItemUtil::GetLanguageThenFormat(
                "market_code_for", {GameItemUtil::GetItemName(goods.item), goods.price})});
  }
  void Buy(const GoodsFound& goods, const std::string& code) {
    Send(BuyOnMarket{.serial = goods.serial, .price = goods.price, .code = code});
    for (auto tips : {"EquipContrastPanel", "ItemTipsPanel"}) ClosePanel(tips);
    seen = m_selfItemList.size();
    Ask(0);  // what is left
  }
};
REGISTER(ExchangesMainUIPanel);

// To offer a cart to escort: EscortMainPanel(task, npc). To show a cart's rewards: EscortRawardPreviewPanel(level)
#include "behaviour/links/hyperlink_manager.h"
#include "core/texts/markup.h"
#include "core/texts/numbers.h"
#include "entity/registry/entity_manager.h"
#include "net/patience.h"
#include "properties/trials.h"
#include "records/shop.h"
#include "entity/players/player_entity.h"
#include "kits/instances/cart_prizes.h"
#include "platform/device/random.h"
#include "platform/widgets/toggle.h"
#include "play/state/scene_data_manager.h"
#include "records/tasks.h"
#include "tables/daily_activities.h"
#include "tables/drops.h"
#include "tables/escort.h"
#include "tables/vip.h"
#include "ui/items/consume_helper.h"
#include "ui/items/tips_util.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/openings/instances.h"
#include "ui/panel.h"
#include "ui/widgets/node_looks.h"

namespace {
// The language keys come from the row itself: a cart with Level 0 and NPC 7 takes its color from
// "color_1" and its name from "name_7". The level is counted from 0 and the color keys from 1.
std::string NameOf(const EscortLevelCfg& cart) {
  return Format("<color={0}>{1}</color>",
      {GameItemUtil::GetLanguage("color_" + std::to_string(cart.Level + 1)),
          GameItemUtil::GetLanguage("name_" + std::to_string(cart.NPC))});
}
// A prize without drops in the table becomes an empty list, so the callers can hand its size to a
// scroll view without a check of their own.
std::vector<DropItem> PrizesOf(const EscortLevelCfg& cart) {
  return ConfigManager::Get<CommonEventDropCfgLoader>()
      ->GetDropItems(cart.CompletePrize)
      .value_or(std::vector<DropItem>());
}
// The row is empty when the table has no such level. Whoever calls this must test the row before
// reading it.
Row<EscortLevelCfg> CartOf(int level) { return ConfigManager::Get<EscortLevelCfgLoader>()->GetConfig(level); }
}  // namespace

struct EscortCellManifest {
  WIDGET(Text, DartCarName);
  WIDGET(SImage, DartCarImage);
  WIDGET(Rect, guildPrizeIcon);
};
class EscortCell : public CellOf<EscortCellManifest> {};
REGISTER(EscortCell);

class EscortPrizeCell : public CellOf<CartPrizeManifest> {};
REGISTER(EscortPrizeCell);

struct EscortMainPanelManifest {
  WIDGET(LoopHorizontalScrollView, escortView, EscortCell);
  WIDGET(LoopHorizontalScrollView, prizeView, EscortPrizeCell);
  WIDGET(Text, refreshPrize);
  WIDGET(SImage, coinImage);  // the item that a new search costs
  WIDGET(TriggerListener, refreshBtn);
  WIDGET(TriggerListener, extremeBtn);
  WIDGET(Text, extremeCost);
  WIDGET(Toggle, autoBuyToggleBtn);
  WIDGET(Text, desposit);
  WIDGET(SImage, icon);  // the currency of the deposit
  WIDGET(TriggerListener, starBtn);
  WIDGET(TriggerListener, exit);
};

// The carts, the player's current one, and a wheel that finds a better one. The server chooses the cart, and the wheel
// stops there.
class EscortMainPanel : public UIBase {
  HANDLER(OnDartCarClick);
  HANDLER(OnGuildPrizeClick);
  HANDLER(OnItemClick);
  HANDLER(OnFlagClick);
  FIELD(float, time, 0.2f);  // seconds for a step of the wheel
  EscortMainPanelManifest ui;
  enum Refresh { Normal, VIP };
  using enum CapitalType;

  Ref<NetObject> player_ = MainPlayer();
  // The handler of prizeView indexes this list by cell, so it must be filled before Resume is
  // given its size.
  std::vector<DropItem> prizeList_;
  // While it is set, the prizes are hidden, a change of the level does not move the mark, and both
  // setting out and a new search are refused.
  bool isChoosing_ = false;  // the wheel is turning
  Patience buysToTurn_{1};   // while the missing items may still arrive; then the wheel turns
  Patience search_{1};      // while the server's choice may still arrive
  // Index of the cart that is drawn as selected. It equals Level() at rest and runs on its own
  // while the wheel turns.
  int marked_ = 0;
  SeeEscort escort_;  // the quest, and the person who gives it

  static Ref<EscortRefreshCfgLoader> Prices() { return ConfigManager::Get<EscortRefreshCfgLoader>(); }
  static std::string PhotoOfCost() {  // empty if no table has the item
    const int item = Prices()->ItemCost();
    return item > 0 ? FindLook(item).photo : "";
  }
  int Level() const { return player_->Get(prop::EscortLevel); }
  int Need() const { return Prices()->GetNeedCost(player_->Get(prop::EscortCount)); }
  // Levels serve as cell indices as well, so with 5 rows they run from 0 to 4.
  static int Carts() { return int(ConfigManager::Get<EscortLevelCfgLoader>()->GetData().size()); }

  // The button for a sure search needs three things: a privilege list of at least 25 entries, an
  // entry there for the player's VIP level, and a value in it that is not empty. If one is missing
  // the answer is no.
  bool MayBeSure() const {
    constexpr size_t extremeDart = 24;  // its place among the VIP privileges
    const auto& privileges = ConfigManager::Get<VipCfgLoader>()->GetAllPrivileges();
    if (privileges.size() <= extremeDart) return false;
    const auto& levels = privileges[extremeDart].Privileges;
    const auto value = levels.find(player_->Get(prop::VIPLevel));
    return value != levels.end() && !value->second.empty();
  }

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.exit, {this, [this] { Close(); }});
    ui.escortView->SetHandler({this, &EscortMainPanel::ShowCart});
    ui.prizeView->SetHandler({this, [this](Ref<LoopViewPoolCell> cell, int index) {
      ShowCartPrize(cell.As<EscortPrizeCell>()->ui, prizeList_[size_t(index)]);
    }});
    SetBtnClick(ui.refreshBtn, {this, [this] { RefreshDartCar(); }});
    SetBtnClick(ui.extremeBtn, {this, [this] { ExtremeRefresh(); }});
    SetBtnClick(ui.starBtn, {this, &EscortMainPanel::Start});
  }
  // marked_ is set before Resume, because ShowCart compares each cell with it as it draws.
  void OnStart() override {
    isChoosing_ = false;
    marked_ = Level();
    ui.escortView->Resume(Carts());
    // Without both the task and the NPC only the carts are filled in; escort_, the price and the
    // prizes are left as they are.
    if (Data().Count() != 2) return;
    escort_ = Given<SeeEscort>();
    SetActive(ui.extremeBtn, MayBeSure());
    SetText(ui.extremeCost, ConfigManager::Get<EscortMainCfgLoader>()->GetVIPRefreshCost());
    ShowPrice();
    ShowPrizes();
  }
  void Register() override {
    // A change of the count is taken as the server's answer to a search, which allows the wheel to
    // stop. The price depends on the count too, so it is drawn again.
    Listen(player_, prop::EscortCount, {this, [this] {
      search_.End();
      ShowPrice();
    }});
    Listen(player_, prop::EscortLevel, {this, [this] {  // a lost cart changes it while the wheel stands still
      // During a turn nothing needs to be done here: the wheel reads Level() at each step and runs
      // on until the mark is there.
      if (!isChoosing_) ShowOwnCart();
    }});
    Listen<BoughtFromStore>({this, [this](const BoughtFromStore& bought) {
      // Purchases of other things, and those for which nobody waits any longer, must not start a
      // search. The wait ends before the turn, so one order starts the wheel once. MayTurn is
      // asked again because the cart or the escort may have changed since the click.
      if (bought.thing != Prices()->ItemCost() || !buysToTurn_.Lasts()) return;
      buysToTurn_.End();
      if (MayTurn()) Turn(Normal);
    }});
  }
  void OnDisable() override {
    isChoosing_ = false;  // this stops the wheel
    // A purchase that arrives after the panel is gone must not start a search.
    buysToTurn_.End();
  }

  // The cell's index is the cart's level. The highlight comes from marked_, so a new mark is seen
  // only when the view draws its cells again.
  void ShowCart(Ref<LoopViewPoolCell> cell, int index) {
    auto& its = cell.As<EscortCell>()->ui;
    auto cart = CartOf(index);
    if (!cart) return;
    SetText(its.DartCarName, NameOf(*cart));
    SetPhoto(its.DartCarImage, cart->Picture);
    SetActive(its.guildPrizeIcon, cart->GuildPrize > 0);
    SetSelected(Ref<Node>(cell->node), index == marked_);
  }
  // A search that costs nothing shows a text in place of the number, and no coin. If the item has
  // no photo the old text stays, and RefreshDartCar refuses to search for the same reason.
  void ShowPrice() {
    const int need = Need();
    SetActive(ui.coinImage, need > 0);
    if (need < 1) return SetText(ui.refreshPrize, GetLanguageText("Escort_9"));
    const std::string photo = PhotoOfCost();
    if (photo.empty()) return;
    SetText(ui.refreshPrize, need);
    SetPhoto(ui.coinImage, photo);
  }
  // The list is emptied while the wheel turns, so isChoosing_ must have its new value before this
  // is called. With an empty list the deposit keeps its former text.
  void ShowPrizes() {
    auto cart = CartOf(Level());
    prizeList_ = cart && !isChoosing_ ? PrizesOf(*cart) : std::vector<DropItem>();
    ui.prizeView->Resume(int(prizeList_.size()));
    if (prizeList_.empty()) return;
    SetText(ui.desposit, cart->Deposit);
    if (const auto currency = GameItemUtil::GetCapitalCfg(cart->DepositType)) SetPhoto(ui.icon, currency->Photo);
  }
  void ShowOwnCart() {
    marked_ = Level();
    ui.escortView->Refresh();
    ShowPrizes();
  }
  // The deposit is checked last, after the wheel and a running escort. A missing cart, or a
  // deposit type outside 0 to BoundGold, leaves no currency to count, and the player sets out at
  // once.
  void Start() {
    if (isChoosing_) return Say("Escort_6");
    if (player_->Get(prop::EscortState) >= 1) return Say("system_92000865");
    auto cart = CartOf(Level());
    if (!cart || cart->DepositType < 0 || cart->DepositType > int(BoundGold)) return SetOut();
    const CapitalType asked = CapitalType(int(cart->DepositType));  // 0 means silver here
    const int64_t has = int(asked) == 0 ? player_->Get(prop::SilverCoin) : CountOf(asked);
    if (has >= cart->Deposit) return SetOut();
    if (asked != BoundGold) return Say(asked == Gold ? "Escort_13" : "Escort_5");
    // Only bound gold can be replaced, and gold must then cover the whole deposit. For a deposit
    // of 100, a player with 60 bound gold and 100 gold gets the message that leads to SetOut; with
    // 99 gold he is refused, although only 40 are lacking.
    if (CountOf(Gold) < cart->Deposit) return Say("Escort_14");
    GameItemUtil::CommonMessage({this, &EscortMainPanel::SetOut}, GetLanguageText("system_91000179"));
  }

  // ---- searching another cart

  static void Say(const char* why) { GameItemUtil::ShowSystemMessageByLanguage(why); }
  // Tells the player the first reason that applies, so call it on an action and not merely to
  // look. With 5 carts, level 4 is the best and ends the search.
  bool MayTurn() const {
    const char* why = isChoosing_ || search_.Lasts() ? "Escort_6"
        : Level() >= Carts() - 1                     ? "system_92000862"
        : player_->Get(prop::EscortState) >= 1       ? "system_92000865"
                                                     : nullptr;
    if (why) Say(why);
    return !why;
  }
  void RefreshDartCar() {
    // With 3 needed and 1 owned, 2 are lacking. A surplus makes the number negative, which counts
    // as enough.
    const int item = Prices()->ItemCost(), lacking = int(Need() - CountOf(item));
    if (!MayTurn() || PhotoOfCost().empty()) return;
    if (lacking <= 0) return Turn(Normal);
    if (ui.autoBuyToggleBtn->isOn) {
      // The bought items are not here yet. The wheel is started by the BoughtFromStore listener,
      // provided they arrive while buysToTurn_ lasts.
      if (GameItemUtil::BuyItem(item, lacking)) buysToTurn_.Begin();
      return;
    }
    GameItemUtil::CommonMessage({this, [] { HyperlinkManager::BeginHyperlink(17000051); }}, {},
        GameItemUtil::GetLanguageThenFormat("system_92001055", {GameItemUtil::GetItemName(item)}));
  }
  // The state and the gold are checked when the message is answered, since both may change while
  // it is open. The price is the one that was shown.
  void ExtremeRefresh() {
    const int price = ConfigManager::Get<EscortMainCfgLoader>()->GetVIPRefreshCost();
    GameItemUtil::CommonMessage({this,
                                    [this, price] {
      if (!MayTurn()) return;
      if (CountOf(Gold) >= price) Turn(VIP);
      else Say("Escort_4");
    }},
        {}, GameItemUtil::GetLanguageThenFormat("system_92000861", {price}));
  }
  // isChoosing_ comes first, so that ShowPrizes clears the list. An old wheel is stopped because
  // two of them would both move marked_. search_ begins along with the request and keeps the wheel
  // turning until the answer comes or patience ends.
  void Turn(Refresh how) {
    isChoosing_ = true;
    ShowPrizes();
    StopRoutine("wheel");
    Send(LookForCart{.isSure = how == VIP});
    search_.Begin();
    StartRoutine(Wheel(), "wheel");
  }
  Routine Wheel() {  // The wheel becomes slower with each turn, and stops at the server's choice.
    // It goes on while turns are left, while the answer is awaited, or while the mark is not yet
    // on the player's cart. The last condition asks for a row as well: a level without one might
    // never be reached, and the wheel would not stop.
    for (int turns = Random::Game().Int(2, 4);
        turns >= 1 || search_.Lasts() || (marked_ != Level() && CartOf(Level()));) {
      // With time at 0.2, a step takes 0.04 seconds at 4 turns left, 0.16 at 1, and 0.2 at 0. If
      // the answer is late, turns falls below 0 and the steps grow longer still.
      co_await Seconds(time * float(5 - turns) / 5);
      // A turn is counted when the mark passes the end, so the first one may be short: from cart 3
      // of 5 it is over after two steps.
      if (++marked_ >= Carts()) {
        marked_ = 0;
        --turns;
      }
      ui.escortView->Refresh();
    }
    // Must come before ShowPrizes, which shows nothing while the wheel turns.
    isChoosing_ = false;
    ShowPrice();
    ShowPrizes();
  }

  // The request is sent in any case. Only the run to the start depends on the player's entity and
  // the rules being there, and the panel closes either way.
  void SetOut() {
    Send(AcceptTaskFrom{.task = escort_.task, .npc = escort_.npc});
    auto rules = ConfigManager::Get<EscortMainCfgLoader>()->GetValue(1);
    constexpr int withTheCart = 100002;  // an event that follows the cart, once the player is at its start
    SceneDataManager::SetEnterSceneSmart(EscortScene, withTheCart, player_->Get(prop::MountFacadeState) > 0, 1);
    if (Ref<PlayerEntity> self = EntityManager::MainPlayer(); self && rules) self->RunningSmart(rules->PlayerSmartID);
    Close();
  }
  void OnItemClick(int, Ref<Node> cell) {
    // A negative index means that the node is no cell of this view; it must not reach prizeList_.
    if (const int index = ui.prizeView->GetIndex(cell); index >= 0)
      TipsUtil::OnlyShowTipsByID(prizeList_[size_t(index)].ItemID);
  }
  void OnFlagClick() { TipsUtil::OnlyShowTipsByID(Prices()->ItemCost()); }
  // The index goes out unchecked, because the preview looks up the row itself and shows nothing if
  // there is none.
  void OnDartCarClick(int, Ref<Node> cell) { OpenPanel(SeeCartPrizes{.level = ui.escortView->GetIndex(cell)}); }
  void OnGuildPrizeClick(int, Ref<Node> icon) {
    if (auto cart = CartOf(ui.escortView->GetIndex(icon)); cart && cart->GuildPrize > 0)
      OpenPanel(SeeGuildCartPrizes{.drop = cart->GuildPrize});
  }
};
REGISTER(EscortMainPanel);

struct EscortRawardPreviewPanelManifest {
  WIDGET(LoopVerticalScrollView, m_scrollView, EscortRawardCell);
  WIDGET(Text, m_dartCarName);
};
class EscortRawardPreviewPanel : public UIBase {
  HANDLER(OnItemClick);
  HANDLER(OnClosePanle);
  EscortRawardPreviewPanelManifest ui;
  std::vector<DropItem> prizeList_;

  void Init() override {
    ReadManifest(ui);
    ui.m_scrollView->SetHandler({this, [this](Ref<LoopViewPoolCell> cell, int index) {
      ShowCartPrize(cell.As<EscortRawardCell>()->ui, prizeList_[size_t(index)]);
    }});
  }
  // For a level without a cart the panel stays empty. Otherwise the list is filled before Resume,
  // whose handler reads it.
  void OnStart() override {
    auto cart = CartOf(Given<SeeCartPrizes>().level);
    if (!cart) return;
    SetText(ui.m_dartCarName, NameOf(*cart));
    prizeList_ = PrizesOf(*cart);
    ui.m_scrollView->Resume(int(prizeList_.size()));
  }
  void OnClosePanle() { Close(); }
  void OnItemClick(int, Ref<Node> cell) {
    if (const int index = ui.m_scrollView->GetIndex(cell); index >= 0)
      TipsUtil::OnlyShowTipsByID(prizeList_[size_t(index)].ItemID);
  }
};
REGISTER(EscortRawardPreviewPanel);

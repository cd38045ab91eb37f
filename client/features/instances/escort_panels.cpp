// Carts that wait for company: EscortMainPanel(task, who gives it), and what a cart pays:
// EscortRawardPreviewPanel(level)
#include "entity/registry/entity_manager.h"
#include "entity/players/player_entity.h"
#include "net/server_answers.h"
#include "net/server_time_manager.h"
#include "platform/device/random.h"
#include "platform/widgets/toggle.h"
#include "play/state/scene_data_manager.h"
#include "records/tasks.h"
#include "services/vip.h"
#include "tables/daily_activities.h"
#include "tables/drops.h"
#include "tables/escort.h"
#include "ui/items/offers.h"
#include "ui/items/pay_asking.h"
#include "ui/items/spend_on_click.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/panel.h"

namespace {
std::string NameOf(const EscortLevelCfg& cart) {
  return Format("<color={0}>{1}</color>",
      {GameItemUtil::GetLanguage("color_" + std::to_string(cart.Level + 1)),
          GameItemUtil::GetLanguage("name_" + std::to_string(cart.NPC))});
}
Things PrizesOf(const EscortLevelCfg& cart) {
  return ConfigManager::Get<CommonEventDropCfgLoader>()->GetDropItems(cart.CompletePrize);
}
Row<EscortLevelCfg> CartOf(int level) { return ConfigManager::Get<EscortLevelCfgLoader>()->GetConfig(level); }
}  // namespace

struct EscortCellManifest {
  WIDGET(Text, DartCarName);
  WIDGET(SImage, DartCarImage);
  WIDGET(Rect, guildPrizeIcon);
  WIDGET(Rect, chosen);
};
class EscortCell : public CellOf<EscortCellManifest> {};
REGISTER(EscortCell);

struct EscortMainPanelManifest {
  WIDGET(LoopHorizontalScrollView, escortView, EscortCell);
  WIDGET(Rect, prizeView);
  WIDGET(Rect, refreshPrize);
  WIDGET(Text, freeText);
  WIDGET(TriggerListener, refreshBtn);
  WIDGET(TriggerListener, extremeBtn);
  WIDGET(Toggle, autoBuyToggleBtn);
  WIDGET(SImage, buyCoin);  // what it buys costs so much each
  WIDGET(Text, buyPrice);
  WIDGET(Rect, desposit);
  WIDGET(TriggerListener, starBtn);
};

// The carts, the one that would go with the player, and a wheel that finds him another. The server chooses; the wheel
// stops there.
class EscortMainPanel : public UIBase {
  HANDLER(OnDartCarClick);
  HANDLER(OnGuildPrizeClick);
  HANDLER(ExtremeRefresh);
  HANDLER(RefreshDartCar);
  EscortMainPanelManifest ui;
  enum Refresh { Normal, VIP };
  using enum CapitalType;

  Ref<NetObject> player = MainPlayer();
  bool isChoosing = false, isBuying = false;  // what the wheel takes; it turns once that has come
  int marked = 0;

  static Ref<EscortRefreshCfgLoader> Prices() { return ConfigManager::Get<EscortRefreshCfgLoader>(); }
  int Level() const { return player->GetPropInt("EscortLevel"); }
  int Need() const { return Prices()->GetNeedCost(player->GetPropInt("EscortCount")); }
  static int Carts() { return int(ConfigManager::Get<EscortLevelCfgLoader>()->GetData().size()); }

  void Init() override {
    ReadManifest(ui);
    ui.escortView->SetHandler({this, &EscortMainPanel::ShowCart});
    ui.autoBuyToggleBtn->changed.Add({this, [this](bool) { ShowPrice(); }});
  }
  void OnStart() override {
    isChoosing = isBuying = false;
    ui.escortView->Resume(Carts());
    SetActive(ui.extremeBtn, VipInfoManager::Allowed(ActionType::VIP_TYPE_EXTREME_DART) > 0);
    SetCaption(ui.extremeBtn,
        GameItemUtil::GetLanguageThenFormat(
            "cart_for_gold", {ConfigManager::Get<EscortMainCfgLoader>()->GetVIPRefreshCost()}));
    ShowChosen();
  }
  void Register() override {
    for (const char* money : {"GoldCoin", "BindGoldCoin"})
      Listen(MainPlayer(), money, {this, &EscortMainPanel::ShowPrice});
    Listen(player, "EscortCount", {this, &EscortMainPanel::ShowPrice});
    Listen(VIEW_ID_EQUIP_BAG, Prices()->ItemCost(), {this, [this] {
      ShowPrice();
      if (isBuying && CountOf(Prices()->ItemCost()) >= Need()) {
        isBuying = false;
        Turn(Normal);
      }
    }});
  }
  void OnDisable() override { isChoosing = isBuying = false; }  // the wheel stops there, too

  void ShowChosen() {
    marked = Level();
    ui.escortView->Refresh();
    ShowPrice();
    ShowPrizes();
  }

  void ShowCart(Ref<LoopViewPoolCell> cell, int index) {
    auto& its = cell.As<EscortCell>()->ui;
    auto cart = CartOf(index);
    if (!cart) return;
    SetText(its.DartCarName, NameOf(*cart));
    SetPhoto(its.DartCarImage, cart->Picture);
    SetActive(its.guildPrizeIcon, cart->GuildPrize > 0);
    SetActive(its.chosen, index == marked);
  }
  // What a better cart takes: words, and money for those that are missing, when he has them bought.
  Things Taken() const {
    const int item = Prices()->ItemCost();
    Things taken;
    if (Need() > 0) taken = {{item, Need()}};
    if (!ui.autoBuyToggleBtn->isOn || ConsumeHelper::Has(taken)) return taken;
    const Things offer = OfferFor(item, Need());
    if (offer.empty()) return taken;
    taken = offer;
    if (CountOf(item) > 0) taken.emplace_back(item, CountOf(item));
    return taken;
  }
  void ShowPrice() {
    SetActive(ui.refreshPrize, Need() > 0);
    SetActive(ui.freeText, Need() < 1);
    SetText(ui.freeText, Need() > 0 ? "" : GetLanguageText("Escort_9"));
    const bool isBest = Level() >= Carts() - 1;  // then there is nothing to look for
    const Things cost = Need() > 0 ? Things{{Prices()->ItemCost(), Need()}} : Things();
    ShowCost(ui.refreshPrize, cost);
    PricedAt(ui.refreshBtn, sameAgain, Taken());
    SetGrey(ui.refreshBtn, isBest || !ConsumeHelper::Has(Taken()));
    SetGrey(ui.extremeBtn, isBest || CountOf(Gold) < ConfigManager::Get<EscortMainCfgLoader>()->GetVIPRefreshCost());
    ShowOffer(ui.buyCoin, ui.buyPrice, Need() > 0 ? Prices()->ItemCost() : 0, Need());
  }
  static CapitalType PurseOf(const EscortLevelCfg& cart) {  // that the deposit is asked from
    return cart.DepositType == 0 ? Silver : CapitalType(cart.DepositType);
  }
  Things Deposit() const {  // from the purse that would pay it now
    auto cart = CartOf(Level());
    if (!cart) return {};
    const CapitalType asked = PurseOf(*cart);
    const bool paysGold = asked == BoundGold && CountOf(BoundGold) < cart->Deposit && CountOf(Gold) >= cart->Deposit;
    return {{paysGold ? Gold : asked, cart->Deposit}};
  }
  void ShowPrizes() {
    auto cart = CartOf(Level());
    ShowItems(ui.prizeView, cart && !isChoosing ? PrizesOf(*cart) : Things());
    if (!cart) return;
    SpendOnClick(ui.starBtn, ui.desposit, Level(), Deposit(), {this, [this, asked = PurseOf(*cart)] {
      if (!MayGo()) return;
      if (asked != BoundGold) return SetOut();
      PayAsking(this, [this] { return isChoosing ? Things() : Deposit(); }, [this] { SetOut(); });
    }}, isChoosing ? GetLanguageText("Escort_6") : "");
  }

  // ---- another cart

  static bool No(const char* why) {
    GameItemUtil::ShowSystemMessageByLanguage(why);
    return false;
  }
  bool MayGo() const {
    if (isChoosing) return No("Escort_6");
    if (player->GetPropInt("EscortState") >= 1) return No("system_92000865");
    return IsTheirHour() || No("cart_gone");
  }
  static bool IsTheirHour() {  // it may end while he chooses
    constexpr int carts = 15;
    const auto event = ConfigManager::Get<ActiveTimeCfgLoader>()->GetConfig(carts);
    const std::string now = ServerTimeManager::GetCurrDateTime().ToString("HH:mm");
    return !event || std::ranges::any_of(event->Windows(), [&](auto& window) {
      return window.first <= now && now < window.second;
    });
  }
  bool MayTurn() const {
    return isChoosing ? No("Escort_6") : Level() >= Carts() - 1 ? No("system_92000862") : MayGo();
  }

  void RefreshDartCar() {
    const int item = Prices()->ItemCost();
    if (!MayTurn() || item <= 0 || isBuying) return;
    if (CountOf(item) >= Need()) return Turn(Normal);
    if (!ConsumeHelper::Has(Taken())) {
      ConsumeHelper::AskFor({{item, Need()}});
      return;
    }
    isBuying = true;
    GameItemUtil::BuyMissing(item, Need());
    StartRoutine(GiveUpBuying(), "buying");
  }
  Routine GiveUpBuying() {  // what comes later was bought for something else
    co_await Seconds(5);
    isBuying = false;
  }
  void ExtremeRefresh() {
    if (!MayTurn()) return;
    const int price = ConfigManager::Get<EscortMainCfgLoader>()->GetVIPRefreshCost();
    GameItemUtil::CommonMessage({this, [this, price] {
      if (MayTurn() && (CountOf(Gold) >= price || No("Escort_4"))) Turn(VIP);
    }}, {}, {this, [this, price, cart = Level()] {
      const bool isWanted = !isChoosing && Level() == cart && player->GetPropInt("EscortState") < 1 && IsTheirHour();
      return isWanted ? GameItemUtil::GetLanguageThenFormat("system_92000861", {price}) : "";
    }});
  }
  void Turn(Refresh how) {
    if (!MayTurn()) return;
    isChoosing = true;
    ShowPrizes();
    StopRoutine("wheel");
    Send(LookForCart{.isSure = how == VIP});
    StartRoutine(Wheel(ServerAnswers::Expect()), "wheel");
  }
  Routine Wheel(int request) {  // slower with each turn, until the server has chosen
    constexpr float step = 0.2f;
    for (int turns = Random::Game().Int(2, 4);
        turns >= 1 || !ServerAnswers::HaveCome(request) || (marked != Level() && CartOf(Level()));) {
      co_await Seconds(step * float(5 - std::max(turns, 0)) / 5);
      if (++marked >= Carts()) {
        marked = 0;
        --turns;
      }
      ui.escortView->Refresh();
    }
    isChoosing = false;
    ShowPrice();
    ShowPrizes();
  }

  void SetOut() {
    const auto [task, npc] = Given<int, int64_t>();
    Send(AcceptTaskFrom{.task = task, .npc = npc});
    auto escort = ConfigManager::Get<EscortMainCfgLoader>()->GetValue(1);
    if (Ref<PlayerEntity> self = EntityManager::MainPlayer(); self && escort) {
      // he may be sent to where carts set out
      if (NetObjectManager::Scene()->GetPropInt("SceneID") != EscortScene)
        SceneDataManager::SetEnterSceneSmart(EscortScene, escort->PlayerSmartID, self->isRiding(), 1);
      self->RunningSmart(escort->PlayerSmartID);
    }
    Close();
  }
  void OnDartCarClick(int, Ref<Node> cell) {
    OpenPanel("EscortRawardPreviewPanel", UILAYER::NORMAL, {ui.escortView->GetIndex(cell)});
  }
  void OnGuildPrizeClick(int, Ref<Node> icon) {
    if (auto cart = CartOf(ui.escortView->GetIndex(icon)); cart && cart->GuildPrize > 0)
      OpenPanel("FactionEscortRawardPreviewPanel", UILAYER::NORMAL, {cart->GuildPrize});
  }
};
REGISTER(EscortMainPanel);

struct EscortRawardPreviewPanelManifest {
  WIDGET(Text, m_dartCarName);
  WIDGET(Rect, prizes);
};
class EscortRawardPreviewPanel : public UIBase {
  EscortRawardPreviewPanelManifest ui;

  void Init() override { ReadManifest(ui); }
  void OnStart() override {
    const auto [level] = Given<int>();
    auto cart = CartOf(level);
    if (!cart) return;
    SetText(ui.m_dartCarName, NameOf(*cart));
    ShowItems(ui.prizes, PrizesOf(*cart));
  }
};
REGISTER(EscortRawardPreviewPanel);

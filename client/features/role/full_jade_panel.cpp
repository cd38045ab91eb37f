/*
 * Lists the ways to use one jade, each with its experience and price, and sends the chosen one.
 * OnStart finds the jade by its slot, and Ways reads the options from the configuration whenever
 * they are needed, so an index means the same way in each function. A click on a way stores its
 * index and redraws. The get button checks the gold, sends the index with the jade and closes.
 * Without a jade the list is empty and nothing can be sent.
 */
#include "net/network_manager.h"
#include "records/role.h"
#include "tables/items.h"
#include "ui/openings/bag.h"
#include "ui/panel.h"
#include "ui/widgets/node_looks.h"

struct ExprienceTimesPamelManifest {
  WIDGET(Rect, expTrans);  // contains the ways to use the jade; missing children are copied from the first
  WIDGET(TriggerListener, getBtn);
  WIDGET(Text, btnText);
  WIDGET(TriggerListener, exitBtn);
};

// Lets the player use a full experience jade. The player can multiply its experience for a price. Opened with the
// jade's slot in the bag.
class ExprienceTimesPamel : public UIBase {
  HANDLER(OnExpSelectClick);

  ExprienceTimesPamelManifest ui;
  Ref<NetObject> jade_;
  int chosen_ = 0;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.exitBtn, {this, [this] { Close(); }});
    SetBtnClick(ui.getBtn, {this, &ExprienceTimesPamel::OnGetBtnClick});
  }
  void OnStart() override {
    Ref<NetView> bag = NetObjectManager::GetView(VIEW_ID_EQUIP_BAG);
    const int slot = Given<SpendFullJade>().slot;
    // A slot below 1 or a missing bag gives null, which Ways turns into an empty list.
    jade_ = bag && slot > 0 ? bag->GetViewObject(slot) : nullptr;
    constexpr int third = 2;
    // Preselects the third way, or the last one if there are fewer: two ways give index 1. An
    // empty list also gives 0, so the list must be tested before chosen_ is used as an index. The
    // cast comes before the subtraction because an unsigned 0 - 1 would wrap.
    chosen_ = std::clamp(int(Ways().size()) - 1, 0, third);
    Show();
  }

  std::vector<ExpJadeInfo> Ways() const {
    auto row = jade_ ? GameItemUtil::GetItemMainCfg(jade_->ConfigID()) : nullptr;
    return row ? row->ExpJadeInfoList : std::vector<ExpJadeInfo>();
  }
  void Show() {
    const auto ways = Ways();
    if (!ui.expTrans) return;
    const auto places = ShowChildren(ui.expTrans->node, int(ways.size()));
    for (size_t i = 0; i < ways.size(); ++i) {
      const ExpJadeInfo& way = ways[i];
      const std::string free = GetLanguageText("Escort_9");
      std::string price = way.cost < 1 ? free : GameItemUtil::GetLanguageThenFormat("buy_god_ui_01", {way.cost});
      // A way with a price can still be free from a certain VIP level on, and then the price names
      // that level.
      if (way.cost >= 1 && way.VIPLevel > 0) price += Format("(VIP{0}{1})", {way.VIPLevel, free});
      SetActive({places[i], "select"}, int(i) == chosen_);
      // The experience is the jade's MaxExp times the factor of the way: 1000 with a factor of 3
      // gives 3000 before formatting.
      SetText({places[i], "exp_text"},
          GameItemUtil::FormatMoneyToString(jade_->Get(prop::MaxExp) * way.several, 2) + GetLanguageText("KillExp"));
      SetText({places[i], "Text"}, price);
    }
    // The button text depends on whether the chosen way costs anything, so it changes with each
    // selection.
    if (!ways.empty())
      SetText(ui.btnText, GetLanguageText(ways[size_t(chosen_)].cost < 1 ? "MailMainUIPanel_text_2" : "market_7"));
  }

  void OnGetBtnClick() {
    const auto ways = Ways();
    if (ways.empty()) return;
    const ExpJadeInfo& way = ways[size_t(chosen_)];
    // A VIPLevel of 0 means that no level makes this way free, so it must not count as reached by
    // everyone.
    const bool isFreeForHim = way.VIPLevel > 0 && MainPlayer()->Get(prop::VIPLevel) >= way.VIPLevel;
    // Gold equal to the price is enough. Otherwise the player is sent to the recharge prompt, and
    // this panel stays open with the selection kept.
    if (way.cost > 0 && MainPlayer()->Get(prop::GoldCoin) < way.cost && !isFreeForHim) {
      OpenPanel("RechargePromptUIPanel");
      return;
    }
    Send(UseFullJade{jade_, chosen_});
    Close();
  }
  void OnExpSelectClick(int, Ref<Node> way) {
    // A place below 0 becomes the first way, so chosen_ can't be negative when it is used as an
    // index.
    chosen_ = std::max(0, PlaceInRow(ui.expTrans, way));
    Show();
  }
};
REGISTER(ExprienceTimesPamel);

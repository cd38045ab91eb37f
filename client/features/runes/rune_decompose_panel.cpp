/*
 * Lists the things in the rune bag that have a row in the rune table, keeps a selection of them,
 * and asks the server to turn that selection into coins. GetData rebuilds both from the bag, the
 * colour toggles and the player's own deselections. From a request until Rest, canResolve_ is
 * false and bag changes are ignored, so that the effect can still run over the old cells. Rest
 * follows the end of the effect, or OnUpdate calls it when no answer has come in time.
 */
#include "features/runes/runes.h"
#include "net/network_manager.h"
#include "net/patience.h"
#include "net/things_in.h"
#include "platform/widgets/toggle.h"
#include "records/runes.h"
#include "ui/effects/ui_effect.h"
#include "ui/items/quality.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/panel.h"
#include "ui/widgets/node_looks.h"

struct RuneBagCellManifest {
  WIDGET(SImage, m_bg);
  WIDGET(SImage, m_frame);
  WIDGET(SImage, m_icon);
  WIDGET(Text, m_name);
  WIDGET(Rect, m_line);  // shown before every fourth cell
  WIDGET(Rect, ResolveEffect);
  WIDGET(Text, m_amount);
};
class RuneBagCell : public CellOf<RuneBagCellManifest> {
 public:
  FIELD(Ref<Node>, showObj);  // contains everything except the effect
};
REGISTER(RuneBagCell);

struct RuneDecomposePanelManifest {
  WIDGET(TriggerListener, resolve_all_btn);
  WIDGET(Text, m_capital_value);
  WIDGET(Text, m_capital_value_increase);
  WIDGET(LoopVerticalScrollView, m_VerticalScrollView, RuneBagCell);
  WIDGET(Toggle, m_quality1);
  WIDGET(Toggle, m_quality2);
  WIDGET(Toggle, m_quality3);
  WIDGET(Toggle, m_quality4);
  WIDGET(Rect, effect);
};

// Turns runes into coins, which other runes need to grow. Essences are always selected. The player selects runes by
// colour, or one by one.
class RuneDecomposePanel : public UIBase {
  HANDLER(TriggerSelected);
  RuneDecomposePanelManifest ui;
  std::array<Ref<Toggle>, 4> qualities_;
  std::vector<Ref<NetObject>> runes_;            // in the list's order
  std::vector<Ref<NetObject>> selected_, spared_;  // spared: the player has deselected them
  bool canResolve_ = true;                       // false from a request until its effect has ended
  Patience asked_{1};                            // while the server may still answer it
  bool isGoing_ = false;                         // the effect is playing

  void Init() override {
    ReadManifest(ui);
    qualities_ = {ui.m_quality1, ui.m_quality2, ui.m_quality3, ui.m_quality4};
    for (auto& quality : qualities_) quality->changed.Add({this, [this](bool) { ChooseAnew(); }});
    ui.m_VerticalScrollView->SetHandler({this, &RuneDecomposePanel::ItemShowHandler});
    SetBtnClick(ui.resolve_all_btn, {this, [this] { SendResolveAll(); }});
  }
  void OnStart() override {
    constexpr int begins = 8000045;
    // The first two colours start on and the other two off. They are set silently because a change
    // would call ChooseAnew for that toggle; the call below does it once for all four.
    for (size_t i = 0; i < qualities_.size(); ++i) qualities_[i]->SetSilently(i < 2);
    ChooseAnew();
    ShowCoins();
    PlayUIEffect(begins, ui.effect, SortTypeEnum::FRONT, true);
  }
  void Register() override {
    if (Ref<NetView> bag = NetObjectManager::GetView(VIEW_ID_STAMP_BAG))
      Listen(bag, NetView::ViewCallback{this, [this](Ref<NetView>, NetViewChangeTypes, int, int, Ref<NetObject>) {
        if (canResolve_) GetData();
      }});
    Listen<RunesResolved>({this, [this] {
      if (!node->IsActive()) return;
      // Set before the routine starts, so that OnUpdate doesn't call Rest in the middle of an
      // effect that outlasts asked_.
      isGoing_ = true;
      StartRoutine(ShowResolveEffect(), "ShowResolveEffect");
    }});
    Listen(MainPlayer(), prop::MSCoin, {this, &RuneDecomposePanel::ShowCoins});
  }
  void OnDisable() override {
    // If isGoing_ stayed true without a running effect, OnUpdate could no longer release
    // canResolve_, and SendResolveAll would go on refusing.
    canResolve_ = true;
    isGoing_ = false;
  }
  void OnUpdate() override {  // the server has refused the request
    if (!canResolve_ && !isGoing_ && !asked_.Lasts()) Rest();
  }
  // Ends a request, whether answered or not. GetData catches up with the bag changes that were
  // ignored meanwhile.
  void Rest() {
    canResolve_ = true;
    isGoing_ = false;
    GetData();
  }
  void ShowCoins() { SetText(ui.m_capital_value, std::to_string(MainPlayer()->Get(prop::MSCoin))); }

  // ---- the list of runes

  void ChooseAnew() {
    // GetData alone keeps these runes deselected when the bag changes. A new choice of colours
    // forgets them.
    spared_.clear();
    GetData();
  }
  void GetData() {
    runes_ = ThingsIn(VIEW_ID_STAMP_BAG, [](const Ref<NetObject>& thing) { return bool(RuneOf(thing)); });
    selected_ = runes_;
    std::erase_if(selected_, [this](const Ref<NetObject>& thing) {
      const auto row = RuneOf(thing);
      // A rune of colour 3 follows qualities_[2], which is off at the start, so it isn't selected.
      // The range check keeps the index within the four toggles.
      const bool isMeant =
          row->Type != stampedRune || (row->Color >= 1 && row->Color <= 4 && qualities_[size_t(row->Color - 1)]->isOn);
      return !isMeant || std::ranges::count(spared_, thing) > 0;
    });
    // The keys are negated, so the highest type, colour, id and level come first.
    std::ranges::stable_sort(runes_, {}, [](const Ref<NetObject>& rune) {
      return std::tuple(-RuneOf(rune)->Type, -rune->Get(prop::Color), -rune->ConfigID(), -rune->Get(prop::Level));
    });
    ui.m_VerticalScrollView->Resume(int(runes_.size()));
    RefreshAddCoin();
  }
  void RefreshAddCoin() {
    // UpgradeCoin counts once for a stack, DecomposeValue once for each piece: 50 and 10 with an
    // amount of 3 give 50 + 10 * 3 = 80. The product is taken in 64 bits, so a large stack doesn't
    // overflow an int.
    int64_t coins = 0;
    for (const Ref<NetObject>& thing : selected_)
      coins += thing->Get(prop::UpgradeCoin) + int64_t(RuneOf(thing)->DecomposeValue) * thing->Get(prop::Amount);
    SetText(ui.m_capital_value_increase, "+ " + std::to_string(coins));
  }

  void ItemShowHandler(Ref<LoopViewPoolCell> cell, int index) {
    constexpr int aRow = 4;
    auto& its = cell.As<RuneBagCell>()->ui;
    auto part = [&cell](const char* name, size_t line) {
      return WidgetOf<Text>(cell->node, Format("Showobj/{0}{1}", {name, int(line)}));
    };
    const Ref<NetObject>& rune = runes_.at(size_t(index));
    const auto row = RuneOf(rune);
    const int color = std::max(1, row->Color), amount = rune->Get(prop::Amount);
    // ShowResolveEffect hides this part, so it must be shown again when the cell gets its next
    // rune.
    SetActive(cell.As<RuneBagCell>()->showObj, true);
    SetActive(its.m_line, index >= 1 && index % aRow == 0);
    FillSlot({its.m_icon, its.m_bg, its.m_frame, its.m_amount}, row->ID, amount >= 2 ? std::to_string(amount) : "");
    SetActive(its.m_amount, amount >= 2);
    const std::string name = GetLanguageText("name_" + std::to_string(row->ID));
    SetTextForColor(
        its.m_name, row->Type == stampedRune ? Format("{0} Lv.{1}", {name, rune->Get(prop::Level)}) : name, color);
    const auto gains = RuneGains(rune);
    // A cell has room for two stats. Lines without a gain are emptied, or they could keep the text
    // of the rune shown there before.
    for (size_t i = 0; i < 2; ++i) {
      SetText(part("value_name", i + 1), i < gains.size() ? gains[i].name : "");
      SetText(part("value", i + 1), i < gains.size() ? "+" + gains[i].amount : "");
    }
    SetSelected(Ref<Node>(cell->node), std::ranges::count(selected_, rune) > 0);
  }
  void TriggerSelected(int, Ref<Node> cell) {
    const int index = ui.m_VerticalScrollView->GetIndex(cell);
    if (index < 0 || index >= int(runes_.size())) return;
    const Ref<NetObject>& rune = runes_[size_t(index)];
    // The result of erase tells whether the rune was selected. If so, it moves to spared_;
    // otherwise it leaves spared_ and joins selected_, so it is never in both.
    const bool spares = std::erase(selected_, rune) > 0;
    if (!spares) std::erase(spared_, rune);
    (spares ? spared_ : selected_).push_back(rune);
    ui.m_VerticalScrollView->Refresh();
    RefreshAddCoin();
  }

  // ---- salvaging the selected runes

  void SendResolveAll() {
    if (!canResolve_ || selected_.empty()) return;
    // Set before sending, so that bag changes caused by the answer don't rebuild the list ahead of
    // the effect.
    canResolve_ = false;
    Send(ResolveRunes{.things = {selected_.begin(), selected_.end()}});
    asked_.Begin();
  }
  // Plays an effect on each visible selected rune, one per frame, then rebuilds the list. The runes have already left
  // the bag, so only the cells still show them.
  Routine ShowResolveEffect() {
    constexpr int goes = 8000049, resolved = 8000050;
    // Bag changes haven't touched runes_ since the request, so i still matches the cells on
    // screen. Runes without a visible cell are skipped.
    for (int i = 0; i < int(runes_.size()); ++i) {
      const Ref<Node> cell = ui.m_VerticalScrollView->GetRect(i);
      if (!cell || !cell->IsActive() || !cell->GetBelow<TriggerListener>()->Selected()) continue;
      const Ref<RuneBagCell> going = cell->Get<RuneBagCell>();
      PlayUIEffect(goes, going->ui.ResolveEffect, SortTypeEnum::FRONT, true);
      SetActive(going->showObj, false);
      co_await NextFrame();
    }
    selected_.clear();
    co_await NextFrame();
    PlayUIEffect(resolved, {node, "ResolveEffect"}, SortTypeEnum::FRONT, true);
    Rest();
  }
};
REGISTER(RuneDecomposePanel);

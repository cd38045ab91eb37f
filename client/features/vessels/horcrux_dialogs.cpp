/*
 * Three dialogs for the player's charms. The ones for enchanting and raising keep the ID of the
 * charm they were opened with, and their Show reads everything else anew, both at the start and
 * when a watched record, currency or bag changes. Their buttons only send a request, so the new
 * state appears once the player's data has changed. The one for salvaging works differently: it
 * collects its things once, at the start, then sends that collection and closes.
 */
#include "features/vessels/vessels.h"
#include "net/network_manager.h"
#include "things/things.h"
#include "ui/items/back_item_cell.h"
#include "ui/items/quality.h"
#include "ui/items/tips_util.h"
#include "ui/openings/vessels.h"
#include "ui/panel.h"

// Turns red only when the player has too little: 4 of 5 is red, 5 of 5 is white. The colour is set
// in both cases, so a red price can turn white again.
static void ShowPrice(WidgetOf<Text> text, int64_t has, int64_t needs) {
  SetText(text, Format("{0}/{1}", {has, needs}));
  SetTextColor(text, has < needs ? Color(1, 0, 0) : Color(1, 1, 1));
}

struct HorcruxEnchantmentPanelManifest {
  WIDGET(TriggerListener, m_Exit);
  WIDGET(Text, m_scoreText);
  WIDGET(Rect, m_prop);
  WIDGET(Rect, m_enchantment_need);  // the item that it costs
  WIDGET(TriggerListener, m_button_enchantment);
};

// Enchants a charm, which raises a random stat.
class HorcruxEnchantmentPanel : public UIBase {
  HANDLER(ShowTips);
  HorcruxEnchantmentPanelManifest ui;
  int curHorcruxId_ = 0, item_id_ = 0;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.m_Exit, {this, [this] { OnDestroyEvent(); }});
    // The handler captures the panel and not the ID, so a click uses the charm that OnStart has
    // stored by then.
    SetBtnClick(ui.m_button_enchantment, {this, [this] { Send(WriteOnVessel{curHorcruxId_}); }});
  }
  void OnStart() override {
    curHorcruxId_ = Given<WriteOnChosenVessel>().vessel;
    Show();
  }
  void Register() override {
    Listen<Vessels>(MainPlayer(), {this, &HorcruxEnchantmentPanel::Show});
    Listen<VesselWritten>({this, &HorcruxEnchantmentPanel::Show});
    // The cost item lies in this bag, so the count in the price must follow it.
    Listen(VIEW_ID_EQUIP_BAG, {this, &HorcruxEnchantmentPanel::Show});
  }
  void Show() {
    const Vessel vessel(curHorcruxId_);
    if (!vessel.row) return;
    SetText(ui.m_scoreText, vessel.Power());
    if (!vessel.row->EnchantmentItems.empty()) {
      const EnchantmentItem& cost = vessel.row->EnchantmentItems.front();
      const Ref<Node> need = ui.m_enchantment_need->node;
      // The assignment has to come first, because the count on the next line and ShowTips use the
      // new item.
      FillSlot({need, "photo", "tupianbeijing", "bg"}, item_id_ = cost.ItemID);
      ShowPrice({need, "value"}, CountOf(item_id_, VIEW_ID_EQUIP_BAG), cost.ItemCount);
    }
    ShowWriting(ui.m_prop->node, "", vessel, Color(0, 0, 0), Color(0, 143 / 255.0f, 0));
  }
  void ShowTips() { TipsUtil::OnlyShowTipsByID(item_id_); }
};
REGISTER(HorcruxEnchantmentPanel);

struct HorcruxIntensifyPanelManifest {
  WIDGET(TriggerListener, m_Exit);
  WIDGET(Text, m_levelText);
  WIDGET(Text, m_nameText);
  WIDGET(Rect, m_prop);
  WIDGET(TriggerListener, m_button_intensify);
  WIDGET(Rect, m_intensify_need);
};

// Raises a charm to its next level.
class HorcruxIntensifyPanel : public UIBase {
  HorcruxIntensifyPanelManifest ui;
  int curHorcruxId_ = 0;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.m_Exit, {this, [this] { OnDestroyEvent(); }});
    SetBtnClick(ui.m_button_intensify, {this, [this] { Send(RaiseVessel{curHorcruxId_}); }});
  }
  void OnStart() override {
    curHorcruxId_ = Given<RaiseChosenVessel>().vessel;
    Show();
  }
  void Register() override {
    Listen<Vessels>(MainPlayer(), {this, &HorcruxIntensifyPanel::Show});
    for (const char* coin : {"HorcruxFirst", "HorcruxSecond", "HorcruxThird", "HorcruxFourth"})
      Listen(MainPlayer(), coin, {this, &HorcruxIntensifyPanel::Show});
  }
  void Show() {
    const Vessel vessel(curHorcruxId_);
    if (!vessel.row) return;
    const int level = vessel.own.level;
    SetText(ui.m_nameText, GetLanguageText(vessel.row->Name));
    SetText(ui.m_levelText, Format("Lv.{0}", {level}));
    // Without a row for the levels, the name and level are still updated, but the price and the
    // stats are left as they are.
    auto levels = vessel.Levels();
    if (!levels) return;
    const Ref<Node> need = ui.m_intensify_need->node;
    SetPhoto({need, "photo"}, GameItemUtil::GetCapitalPhoto(levels->CapitalType));
    ShowPrice({need, "value"}, GameItemUtil::GetCapitalNum(levels->CapitalType), levels->Cost(level));
    // Points to the formulas inside the table row instead of copying them, so `levels` must
    // outlive this array.
    const std::pair<int64_t, const std::string*> gains[] = {{levels->Prop1, &levels->PropValue1},
        {levels->Prop2, &levels->PropValue2}, {levels->Prop3, &levels->PropValue3}};
    // With a maximum of 10, a charm at level 9 shows its value for 10 as well, while one at level
    // 10 hides the next value and the arrows.
    const bool rises = level < vessel.row->MaxLevel;
    for (int i = 0; i < 3; ++i) {
      const Ref<Node> line = ui.m_prop->node->Find("Attribute_" + std::to_string(i));
      SetText(line, GameItemUtil::GetPropertyLanguage(gains[i].first).value_or(""));
      SetText({line, "prop_value"}, AtLevel(*gains[i].second, level));
      if (rises) SetText({line, "prop_value_next"}, AtLevel(*gains[i].second, level + 1));
      for (const char* next : {"prop_value_next", "arrows"}) SetActive({line, next}, rises);
    }
  }
};
REGISTER(HorcruxIntensifyPanel);

struct HorcruxResolvePanelManifest {
  WIDGET(TriggerListener, m_Exit);
  WIDGET(TriggerListener, m_button_resolve);
  WIDGET(Rect, m_resolve_content);  // contains the four currencies, with the amounts that the player will get
  WIDGET(LoopVerticalScrollView, m_resolveScrollView, BackItemCell);
};

// Salvages shards into currencies for charms. Shards that can still unlock a charm are kept.
class HorcruxResolvePanel : public UIBase {
  static constexpr int first = 20;  // the ID of the first of their currencies
  HorcruxResolvePanelManifest ui;
  std::vector<Ref<NetObject>> resolveList_;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.m_Exit, {this, [this] { Close(); }});
    SetBtnClick(ui.m_button_resolve, {this, [this] { DoResolve(); }});
    ui.m_resolveScrollView->SetHandler({this, &HorcruxResolvePanel::OnItemShow});
  }
  void OnStart() override {
    // Item IDs to leave out. Once a charm is awake it no longer adds its item here, so spare
    // copies of that item can be salvaged.
    std::set<int> kept;
    for (auto& [id, row] : ConfigManager::Get<HorcruxCfgLoader>()->GetData())
      if (const HorcruxUnlock unlock(row); unlock.kind == HorcruxUnlock::Gift && !Vessel(id).IsAwake())
        kept.insert(unlock.what);
    resolveList_.clear();
    std::array<int64_t, 4> sums{};
    if (Ref<NetView> bag = NetObjectManager::GetView(VIEW_ID_EQUIP_BAG))
      bag->EnumerateOcuppied([&](int, const Ref<NetObject>& thing) {
        auto item = kept.contains(thing->ConfigID()) ? nullptr : GameItemUtil::GetItemMainCfg(thing->ConfigID());
        // The position among the four currencies: type 22 gives 2, which is the third. A kept
        // item, an item without a config row and a currency outside 20 to 23 all fail the range
        // check below.
        const int coin = item ? item->DecomposeCapitalType - first : -1;
        if (coin >= 0 && coin < 4) {
          resolveList_.push_back(thing);
          // The size of the stack times the yield of one piece, such as 3 * 5 = 15. It is widened
          // before the multiplication, so that large stacks don't overflow an int.
          sums[size_t(coin)] += int64_t(thing->Get(prop::Amount)) * item->DecomposeCapitalNum;
        }
        return true;
      });
    // The list must be complete before this, because each cell is looked up in it by index.
    ui.m_resolveScrollView->Resume(int(resolveList_.size()));
    constexpr const char* coins[] = {"HorcruxFirst", "HorcruxSecond", "HorcruxThird", "HorcruxFourth"};
    for (int i = 0; i < 4; ++i) {
      const Ref<Node> coin = ui.m_resolve_content->node->Find(coins[i]);
      SetPhoto({coin, "photo"}, GameItemUtil::GetCapitalPhoto(first + i));
      SetText({coin, "value"}, std::to_string(sums[size_t(i)]));
    }
  }
  void OnItemShow(Ref<LoopViewPoolCell> view, int index) {
    view.As<BackItemCell>()->Show(resolveList_.at(size_t(index)));
  }
  // An empty list sends nothing and leaves the dialog open. The bag isn't read again here, so the
  // request names the things that were collected for the list.
  void DoResolve() {
    if (resolveList_.empty()) return;
    ResolveShards all;
    for (auto& thing : resolveList_) all.things.emplace_back(thing);
    Send(all);
    Close();
  }
};
REGISTER(HorcruxResolvePanel);

#include "features/bag/bag_actions.h"
#include "net/network_manager.h"
#include "records/tasks.h"
#include "records/things.h"
#include "tables/task_steps.h"
#include "ui/items/back_item_cell.h"
#include "ui/openings/bag.h"
#include "ui/panel.h"

struct BackpackPanelManifest {
  WIDGET(LoopVerticalScrollView, VerticalScrollView, BackItemCell, "VerticalScrollView");
  WIDGET(TriggerListener, m_sell);
  WIDGET(TriggerListener, m_resolve);
  WIDGET(TriggerListener, wareHouseBtn);
  WIDGET(Text, silverCoinText);
  WIDGET(Text, num_value, "num/num_value");  // "37/300"
};

// The bag: its slots, and what the player can do with the item in each.
class BackpackPanel : public UIBase {
  HANDLER(DoShowInfoPanel);
  HANDLER(ShowPropertyAddValue);    // sorts or closes the bag, depending on the button's name
  OPERATION(DoShowEquipInfoPanel);  // for an item that another screen shows
  OPERATION(DoSeiriAfterSell);

  // Actions for the item whose tips were opened last. Buttons of the sheet can call them, too.
  HANDLER(SellCallBack);
  HANDLER(UseCallbcak);
  HANDLER(DoWearEquip);
  HANDLER(ResolveEquipCallBack);
  HANDLER(KungfuResolveCallBack);
  HANDLER(GuildDonateCallBack);
  HANDLER(BeautyEatCallBack);
  HANDLER(PutOnSellCallback);
  HANDLER(DoRefineWing);
  void SellCallBack() { Do(&BagActions::SellCallBack); }
  void UseCallbcak() { Do(&BagActions::UseCallbcak); }
  void DoWearEquip() { Do(&BagActions::DoWearEquip); }
  void ResolveEquipCallBack() { Do(&BagActions::ResolveEquipCallBack); }
  void KungfuResolveCallBack() { Do(&BagActions::KungfuResolveCallBack); }
  void GuildDonateCallBack() { Do(&BagActions::GuildDonateCallBack); }
  void BeautyEatCallBack() { Do(&BagActions::BeautyEatCallBack); }
  void PutOnSellCallback() { Do(&BagActions::PutOnSellCallback); }
  void DoRefineWing() { Do(&BagActions::DoRefineWing); }
  void Do(void (BagActions::*action)()) {
    if (curEquip_) (Ref(curEquip_).get()->*action)();
  }

  BackpackPanelManifest ui;
  Ref<BagActions> curEquip_;  // the item whose tips were opened last
  bool mustWait_ = false;
  double arrangedAt_ = 0;

  void Init() override {
    ReadManifest(ui);
    static constexpr int sells = 1, resolves = 2;
    SetBtnClick(ui.m_sell, {this, [] { OpenPanel(SellGear{.tab = sells}); }});
    SetBtnClick(ui.m_resolve, {this, [] { OpenPanel(SellGear{.tab = resolves}); }});
    SetBtnClick(ui.wareHouseBtn, {this, [] { OpenPanel("WareHousePanel"); }});
    ui.VerticalScrollView->SetHandler({this, &BackpackPanel::ShowPlace});
    ui.VerticalScrollView->Resume(Capacity());
  }
  void OnStart() override {
    ShowSilver();
    ShowBag();
    ShowAskedFor();
  }
  void Register() override {
    Listen(MainPlayer(), prop::SilverCoin, {this, &BackpackPanel::ShowSilver});
    // The player may be able to wear more pieces now.
    Listen(MainPlayer(), prop::Level, {this, &BackpackPanel::ShowBag});
    for (E_VIEW_ID_DEF things : {VIEW_ID_EQUIP_BAG, VIEW_ID_EQUIP}) Listen(things, {this, &BackpackPanel::ShowBag});
  }
  void OnClose() override { EndWait(); }

  static Ref<NetView> Bag() { return NetObjectManager::GetView(VIEW_ID_EQUIP_BAG); }
  static int Capacity() { return Bag() ? Bag()->Capacity() : 0; }
  void ShowBag() {
    ui.VerticalScrollView->ResumeInPlace(Capacity());
    SetText(ui.num_value, Format("{0}/{1}", {Bag() ? Bag()->ChildCount() : 0, Capacity()}));
  }
  void ShowAskedFor() {  // scrolls to the item that a quest asks the player to use
    constexpr int uses = 24;
    for (const TaskSteps& step : TaskSteps::Of(MainPlayer())) {
      const auto row = ConfigManager::Get<TaskDefineCfgLoader>()->GetConfig(step.task);
      if (!row || row->DefineType != uses || step.count >= step.required) continue;
      const auto thing = Bag() ? Bag()->GetViewObjectByID(ParseInt(Split(row->Argments, ',')[0])) : nullptr;
      if (thing) ui.VerticalScrollView->Movement(Bag()->IndexOf(thing) - 1);
    }
  }
  void ShowSilver() {
    SetText(ui.silverCoinText, GameItemUtil::FormatMoneyToString(MainPlayer()->Get(prop::SilverCoin), 1));
  }

  void ShowPlace(Ref<LoopViewPoolCell> cell, int index) {
    Ref<NetObject> thing = NetObjectManager::GetNetObject(VIEW_ID_EQUIP_BAG, index + 1);
    auto place = cell.As<BackItemCell>();
    place->Show(thing);
    // The tutorial points at some items by this name.
    cell->node->name = thing ? std::to_string(thing->ConfigID()) : "BackItemCell";
    if (thing) place->ShowWorth(thing);
  }

  void DoShowInfoPanel(int, Ref<Node> button) {
    Ref<NetObject> thing =
        NetObjectManager::GetNetObject(VIEW_ID_EQUIP_BAG, ui.VerticalScrollView->GetIndex(button) + 1);
    if (!thing) return;
    curEquip_ = New<BagActions>(thing);
    curEquip_->ShowTips();
  }
  void DoShowEquipInfoPanel(Ref<NetObject> thing) {
    curEquip_ = New<BagActions>(thing);
    curEquip_->ShowEquipTips();
  }

  void ShowPropertyAddValue(int, Ref<Node> button) {
    if (button->name == "seiri") Arrange();
    if (button->name == "button_quit") {
      ClosePanel("BackpackPanel");
      ClosePanel("RoleBackpackPanel");
    }
  }

  // ---- sorting the bag, at most every five seconds

  Ref<Node> WaitCover() const {  // covers the button while the player must wait
    const Ref<Node> button = node->FindBelow("seiri");
    return button ? button->Find("Image") : nullptr;
  }
  void Arrange() {
    if (std::exchange(mustWait_, true)) return;
    SetActive(WaitCover(), true);
    SetGrey(WaitCover(), true);
    arrangedAt_ = FrameClock::Now();
    DoSeiriAfterSell();
  }
  void OnUpdate() override {  // also runs while another tab is open
    if (!mustWait_) return;
    constexpr double rest = 5;
    const int left = int(std::ceil(arrangedAt_ + rest - FrameClock::Now()));
    if (left > 0) SetLanguageTextFormat({WaitCover(), "Text"}, "BackpackPanel_text_1", {left});
    else EndWait();
  }
  void EndWait() {
    if (!std::exchange(mustWait_, false)) return;
    SetText({WaitCover(), "Text"}, GetLanguageText("BackpackPanel_text_2"));
    SetActive(WaitCover(), false);
  }
  void DoSeiriAfterSell() { Send(TidyBag{.bag = VIEW_ID_EQUIP_BAG, .last = Capacity()}); }
};
REGISTER(BackpackPanel);

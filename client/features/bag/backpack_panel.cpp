#include "features/bag/bag_actions.h"
#include "net/network_manager.h"
#include "records/things.h"
#include "services/tasks/task_book.h"
#include "tables/task_steps.h"
#include "ui/bindings/view_changes.h"
#include "ui/items/back_item_cell.h"
#include "ui/panel.h"
#include "ui/red_points/red_points.h"
#include "ui/text/time_left.h"

struct BackpackPanelManifest {
  WIDGET(LoopVerticalScrollView, VerticalScrollView, BackItemCell);
  WIDGET(Text, silverCoinText);
  WIDGET(Text, num_value);   // "37/300"
  WIDGET(TriggerListener, seiri);            // tidies up
  WIDGET(TriggerListener, wareHouseBtn);
  WIDGET(Rect, leftOver);  // while something waits that had no room
};

// The bag: its places, and what a player can do with the thing in each.
class BackpackPanel : public UIBase {
  HANDLER(DoShowInfoPanel);
  HANDLER(ShowPropertyAddValue);    // by the name of its button
  OPERATION(DoShowEquipInfoPanel);  // for a thing that another screen shows
  OPERATION(DoSeiriAfterSell);

  // What can be done with the thing whose tips were opened last, for buttons of the sheet, too.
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
    if (m_curEquip) (Ref(m_curEquip).get()->*action)();
  }

  BackpackPanelManifest ui;
  Ref<BagActions> m_curEquip;  // the thing whose tips were opened last
  std::set<int> wanted;  // by a task that asks to use or to wear them
  Ref<ViewChanges> bag, worn, weapons, surplus;
  bool mayWearOthers = false;  // the player has changed, perhaps while another page was open

  void Init() override {
    ReadManifest(ui);
    FollowRedPoints(node);
    bag = New<ViewChanges>(VIEW_ID_EQUIP_BAG);
    worn = New<ViewChanges>(VIEW_ID_EQUIP);
    weapons = New<ViewChanges>(VIEW_ID_WEAPON_BOX);
    surplus = New<ViewChanges>(VIEW_ID_SURPLUS_BAG);
    ui.VerticalScrollView->SetHandler({this, &BackpackPanel::ShowPlace});
    SetBtnClick(ui.wareHouseBtn, {this, &BackpackPanel::OpenWareHouse});
  }
  void OnStart() override {
    ShowSilver();
    ShowBag();
    ShowFromStart();
  }
  void Register() override {
    Listen(MainPlayer(), prop::SilverCoin, {this, &BackpackPanel::ShowSilver});
    Listen(GameEventTypes::ClosePanelEvent, {this, &BackpackPanel::OnPanelClosed});
    for (const char* property : {"Level", "Prof", "TransferProfessionLevel", "PropPoint"})
      Listen(MainPlayer(), property, {this, [this] { mayWearOthers = true; }});
  }
  void OnClose() override { EndArranging(); }

  void OnLateUpdate() override {
    const bool changes[] = {
        bag->Take(), worn->Take(), weapons->Take(), surplus->Take(), std::exchange(mayWearOthers, false)};
    if (std::ranges::count(changes, true)) ShowBag();
  }
  void ShowBag() {
    Ref<NetView> view = bag->View();
    const int capacity = view ? view->Capacity() : 0;
    wanted = WantedByTasks();
    ui.VerticalScrollView->ResumeInPlace(capacity);  // where the player left it
    SetActive(ui.leftOver, surplus->View() && surplus->View()->ChildCount() > 0);
    SetText(ui.num_value, std::to_string(view ? view->ChildCount() : 0) + "/" + std::to_string(capacity));
  }
  static std::set<int> WantedByTasks() {
    constexpr int uses = 24, wears = 32;
    std::set<int> things;
    for (auto& [id, task] : TaskBook::All()) {
      const int kind = task.taskTarget && !task.IsDone() ? task.taskTarget->taskSubType : 0;
      auto step = kind == uses || kind == wears ? ConfigManager::Get<TaskDefineCfgLoader>()->GetConfig(id) : nullptr;
      if (step) things.insert(ParseInt(Split(step->Argments, ',')[0]));
    }
    return things;
  }
  void ShowFromStart() {  // or from what a task wants
    constexpr int seenAtOnce = 20, before = 8;
    Ref<NetView> view = bag->View();
    const int places = view ? view->Capacity() : 0;
    const auto isWanted = [&](int place) {
      const Ref<NetObject> thing = view->GetViewObject(place + 1);
      return thing && wanted.contains(thing->ConfigID());
    };
    int place = wanted.empty() ? places : 0;
    while (place < places && !isWanted(place)) ++place;
    const bool isSeen = place < seenAtOnce || place == places;
    ui.VerticalScrollView->Resume(places, isSeen ? 0 : std::min(place - before, places - seenAtOnce));
  }
  void ShowSilver() {
    SetText(ui.silverCoinText, GameItemUtil::FormatMoneyToString(MainPlayer()->Get(prop::SilverCoin), 1));
  }

  void ShowPlace(Ref<LoopViewPoolCell> cell, int index) {
    Ref<NetObject> thing = bag->View()->GetViewObject(index + 1);
    auto place = cell.As<BackItemCell>();
    place->Show(thing);
    cell->node->name = thing ? std::to_string(thing->ConfigID()) : "BackItemCell";  // the tutorial points at some
    if (thing) place->ShowWorth(thing);
    const bool isOpen = thing && m_curEquip && m_curEquip->thing == thing && AreTipsOpen();
    SetActive(place->cellmanifest().chosen, isOpen || (thing && !AreTipsOpen() && wanted.contains(thing->ConfigID())));
  }

  static bool AreTipsOpen() {
    return PanelManager::IsOpen("ItemTipsPanel") || PanelManager::IsOpen("EquipContrastPanel");
  }
  void DoShowInfoPanel(int, Ref<Node> button) {
    Ref<NetObject> thing = bag->View()->GetViewObject(ui.VerticalScrollView->GetIndex(button) + 1);
    if (!thing) return;
    m_curEquip = New<BagActions>(thing);
    m_curEquip->ShowTips();
    ShowBag();
  }
  void OnPanelClosed(GameEventTypes, QuickVarList&) {
    if (m_curEquip) ShowBag();
  }
  void DoShowEquipInfoPanel(Ref<NetObject> thing) {
    m_curEquip = New<BagActions>(thing);
    m_curEquip->ShowEquipTips();
  }
  void OpenWareHouse(int, Ref<Node>) {
    if (!CallPanel("BackSelectPanel", "OnClickWareBtn")) OpenPanel("WareHousePanel");
  }

  void ShowPropertyAddValue(int, Ref<Node> button) {
    if (button->name == "seiri") Arrange();
    if (button->name == "button_quit") {
      ClosePanel("BackpackPanel");
      ClosePanel("RoleBackpackPanel");
    }
  }

  // ---- tidying up, every five seconds at most

  void Arrange() {
    if (IsGrey(ui.seiri)) return;
    SetGrey(ui.seiri, true);
    ShowTimeLeft({ui.seiri->node, "Text"}, ServerTimeIn(5),
        {.form = TimeForm::Seconds,
            .text = "BackpackPanel_text_1",
            .ticks = true,
            .onOver = {this, &BackpackPanel::EndArranging}});
    DoSeiriAfterSell();
  }
  void EndArranging() {
    StopTime({ui.seiri->node, "Text"});
    SetGrey(ui.seiri, false);
    SetCaption(ui.seiri, GetLanguageText("BackpackPanel_text_2"));
  }
  void DoSeiriAfterSell() {
    Send(TidyBag{.bag = VIEW_ID_EQUIP_BAG, .last = bag->View()->Capacity()});
    ui.VerticalScrollView->Resume(bag->View()->Capacity());  // from its beginning
  }
};
REGISTER(BackpackPanel);

// To show what the player has just received, or what is in a gift: BoxOpenUIPanel, BoxPreviewPanel, called by name
#include "things/bag_requests.h"
#include "ui/items/drop_cell.h"
#include "ui/items/item_slot.h"
#include "ui/items/quality.h"
#include "ui/items/tips_util.h"
#include "ui/lists/list_rows.h"
#include "ui/panel.h"
#include "ui/widgets/node_looks.h"

struct BoxOpenUIPanelManifest {
  WIDGET(SImage, boxImage);
  WIDGET(Text, value);  // how many boxes are left
  WIDGET(LoopVerticalScrollView, dropView, BossHomeDropCell);
  WIDGET(TriggerListener, ensureBtn);
  WIDGET(TriggerListener, exitBtn);
  WIDGET(TriggerListener, exitBtn2);
  WIDGET(Rect, open_box, "open_box");            // for the contents of a box
  WIDGET(Rect, rune_treasure, "rune_treasure");  // for the result of a draw: its points, and buttons to draw again
  WIDGET(Text, integral_num, "rune_treasure/integral/integral_num");
};

// Shows the items that the player has just received. The caller gives them as "id,count;id,count":
//
//   OpenPanel("BoxOpenUIPanel");
//   CallPanel("BoxOpenUIPanel", "SetGetItems", {box, "20210001,5;20210021,6"});  // `box` is the opened box, or 0
class BoxOpenUIPanel : public UIBase {
  OPERATION(Init);  // arguments: a picture, the items
  OPERATION(SetGetItems);
  OPERATION(SetGetBossDefeatItems);
  OPERATION(ShowMasterworkTreasureItems);
  OPERATION(ShowRuneTreasureItems);
  OPERATION(ShowSkillTreasureItems);
  HANDLER(OnAgainClick);
  HANDLER(OnAgainTenClick);

  struct Draw {
    const char *panel, *once, *tenTimes;
  };
  BoxOpenUIPanelManifest ui;
  std::vector<DropItem> dropItems_;
  int useItemID_ = 0, remainCount_ = 0;
  Draw draw_{};

  void Init() override {
    ReadManifest(ui);
    for (auto& exit : {ui.exitBtn, ui.exitBtn2}) SetBtnClick(exit, {this, [this] { Close(); }});
    ui.dropView->SetHandler({this, &BoxOpenUIPanel::SetItem});
  }
  void SetItem(Ref<LoopViewPoolCell> cell, int index) {
    const DropItem& item = dropItems_.at(size_t(index));
    const auto drop = cell.As<BossHomeDropCell>();
    drop->Reset();
    SetDropItem(cell, item.ItemID);
    drop->SetItemID(item.ItemID);  // also if the item has no picture
    drop->SetItemValue(item.Count > 1 ? std::to_string(item.Count) : "");
  }
  void Show(const std::string& things, bool isBox, bool isDraw) {
    dropItems_.clear();
    GameItemUtil::SerializeItemString(things, dropItems_);
    ui.dropView->Resume(int(dropItems_.size()));
    SetActive(ui.open_box, isBox);
    SetActive(ui.rune_treasure, isDraw);
  }

  // ---- items from a box

  void Init(QuickVarList& args) {
    const auto [picture, things] = ArgumentsAs<std::string, std::string>(args);
    Show(things, true, false);
    SetPhoto(ui.boxImage, picture);
    SetRemaining(0, 0);
    SetText(ui.value, "");
  }
  void SetGetItems(int box, const std::string& things) {
    Show(things, box > 0, false);
    SetActive(ui.exitBtn2, box < 1);
    SetRemaining(box, box > 0 ? int(CountOf(box, VIEW_ID_EQUIP_BAG)) : 0);
    if (box < 1) return;
    auto row = GameItemUtil::GetItemMainCfg(box);
    SetPhoto(ui.boxImage, row ? row->Photo : "");
    SetText(ui.value, remainCount_);
  }
  void SetGetBossDefeatItems(const std::string& things) {
    Show(things, false, false);
    SetRemaining(0, 0);  // the last box no longer matters
  }
  void SetRemaining(int box, int count) {
    useItemID_ = box;
    remainCount_ = count;
    SetCaption(ui.ensureBtn, GetLanguageText(count < 1 ? "BoxOpenUIPanel_1" : "BoxOpenUIPanel_2"));
    SetBtnClick(ui.ensureBtn, {this, &BoxOpenUIPanel::Continue});
  }
  void Continue() {
    if (remainCount_ < 1) return Close();
    Ref<NetView> bag = NetObjectManager::GetView(VIEW_ID_EQUIP_BAG);
    if (Ref<NetObject> next = bag ? bag->GetViewObjectByID(useItemID_) : nullptr; next) BagRequests::Use(next, 1);
  }

  // ---- items from a draw

  void ShowDraw(const std::string& things, int points, const Draw& from) {
    draw_ = from;
    Show(things, false, true);
    SetRemaining(0, 0);  // the last box no longer matters
    SetText(ui.integral_num, points);
  }
  void ShowMasterworkTreasureItems(const std::string& things, int points) {
    ShowDraw(things, points, {"MasterworkTreasureUIPanel", "Play", "PlayWithTen"});
  }
  void ShowRuneTreasureItems(const std::string& things, int points) {
    ShowDraw(things, points, {"RuneTreasureUIPanel", "Play", "PlayWithTen"});
  }
  void ShowSkillTreasureItems(const std::string& things, int points) {
    ShowDraw(things, points, {"SkillTreasureHuntPanel", "ClickOneBtn", "ClickTenBtn"});
  }
  void DrawAgain(const char* operation) {
    const Draw from = draw_;
    Close();
    CallPanel(from.panel, operation);
  }
  void OnAgainClick() { DrawAgain(draw_.once); }
  void OnAgainTenClick() { DrawAgain(draw_.tenTimes); }
};
REGISTER(BoxOpenUIPanel);

struct BoxPreviewItemCellManifest {
  WIDGET(SImage, Icon);
  WIDGET(SImage, Frame);
  WIDGET(SImage, Bg);
  WIDGET(Text, CountText);
  WIDGET(Rect, star);
  WIDGET(Text, rankText);
};
class BoxPreviewItemCell : public CellOf<BoxPreviewItemCellManifest> {
 public:
  void Show(const ThingCount& thing) {
    const ItemLook look = FindLook(thing.thing);
    FillSlot({ui.Icon, ui.Bg, ui.Frame, ui.CountText, ui.rankText, ui.star}, look, thing.count);
    SetActive(ui.star, look.star > 0);
  }
};
REGISTER(BoxPreviewItemCell);

struct BoxPreviewPanelManifest {
  WIDGET(Text, BoxName);
  WIDGET(Text, BoxPromit);
  WIDGET(Text, ConfirmButtonText);
  WIDGET(LoopVerticalScrollView, ItemsScroll, BoxPreviewItemCell);
};

// Shows the contents of a gift before the player buys or claims it:
//
//   CallPanel("BoxPreviewPanel", "Init", {name, caption, "id,count;id,count", New<Box<GameItemUtil::Action>>(take),
//       note});
class BoxPreviewPanel : public UIBase {
  OPERATION(Init);  // arguments: name, caption, items, the action of "Yes", note
  HANDLER(OnItemClick);
  HANDLER(Confirm);
  BoxPreviewPanelManifest ui;
  GameItemUtil::Action confirm_;
  Ref<Object> owner_;  // keeps the action's object alive, since nobody else may refer to it
  ListRows<ThingCount> items_;

  void Init() override {
    ReadManifest(ui);
    items_.Use(ui.ItemsScroll,
        {this, [](Ref<LoopViewPoolCell> cell, const ThingCount& item) { cell.As<BoxPreviewItemCell>()->Show(item); }});
  }
  void Init(QuickVarList& args) {
    const auto [name, caption, things, action, below] =
        ArgumentsAs<std::string, std::string, std::string, Ref<Box<GameItemUtil::Action>>, std::string>(args);
    SetText(ui.BoxName, name);
    SetText(ui.ConfirmButtonText, caption);
    std::vector<DropItem> list;
    GameItemUtil::SerializeItemString(things, list);
    items_.Open(Things(list));
    confirm_ = action ? action->value : GameItemUtil::Action();
    owner_ = confirm_.Target();
    SetText(ui.BoxPromit, below);
  }
  void OnItemClick(int, Ref<Node> button) {
    if (auto item = items_.At(button)) TipsUtil::OnlyShowTipsByID(item->thing, {false});
  }
  void Confirm() {
    const GameItemUtil::Action action = std::exchange(confirm_, {});
    const Ref<Object> kept = std::exchange(owner_, nullptr);
    Close();
    action();
  }
};
REGISTER(BoxPreviewPanel);

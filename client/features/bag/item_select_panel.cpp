#include <set>

#include "net/network_manager.h"
#include "records/things.h"
#include "services/activities/new_activity_manage.h"
#include "tables/activities.h"
#include "things/bag_requests.h"
#include "ui/items/quality.h"
#include "ui/items/reward_slot.h"
#include "ui/openings/bag.h"
#include "ui/panel.h"
#include "ui/widgets/node_looks.h"

struct ItemSelectPanelManifest {
  WIDGET(TriggerListener, m_Exit);
  WIDGET(TriggerListener, m_yes_button);   // takes one item from a gift in the bag
  WIDGET(TriggerListener, m_yes2_button);  // takes several rewards of an activity
  WIDGET(Rect, m_equip);  // the choices "equip_0" and so on; the last child isn't one
  WIDGET(Text, selectText, "TipsRoot/selectText");
};

// Lets the player choose an item from a gift, given by its slot in the bag and its config ID, or several rewards of an
// activity, given by its row in a Box.
class ItemSelectPanel : public UIBase {
  HANDLER(ClickSelectItem);
  ItemSelectPanelManifest ui;
  Ref<NetObject> gift_;
  Row<ConditionRow> activity_;
  std::vector<ItemInfo> itemInfo_;  // the choices
  std::set<int> chosen_;  // indices into itemInfo

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.m_Exit, {this, [this] { Close(); }});
    SetBtnClick(ui.m_yes_button, {this, &ItemSelectPanel::TakeOne});
    SetBtnClick(ui.m_yes2_button, {this, &ItemSelectPanel::TakeSeveral});
  }
  void OnStart() override {
    gift_ = nullptr;
    activity_ = nullptr;
    itemInfo_.clear();
    chosen_.clear();
    if (const auto chest = Given<ChooseFromChest>(); chest.thing) BeginOne(chest.slot, *chest.thing);
    else if (const auto goal = Given<ChoosePrizes>().goal) BeginSeveral(goal->value);
    SetActive(ui.m_yes_button, !activity_);
    SetActive(ui.m_yes2_button, bool(activity_));
    SetActive(ui.selectText, bool(activity_));
    ShowThings();
  }

  void BeginOne(int slot, int item) {
    gift_ = NetObjectManager::GetNetObject(VIEW_ID_EQUIP_BAG, slot);
    if (gift_ && gift_->ConfigID() != item) gift_ = nullptr;  // another item is in that slot now
    std::vector<DropItem> choices;  // all entries stay separate, because the server identifies the choice by its index
    if (auto row = GameItemUtil::GetItemMainCfg(item)) GameItemUtil::SerializeItemString(row->CustomArgs, choices);
    for (const DropItem& each : choices) itemInfo_.push_back({.configid = each.ItemID, .number = each.Count});
  }
  int ActivityId() const { return ParseInt(std::to_string(activity_->activityId).substr(0, 5)); }
  void BeginSeveral(Row<ConditionRow> row) {
    activity_ = row;
    auto loader = FindActivity<activity_template_7Loader>(ActivityId());
    if (loader) itemInfo_ = loader->GetRewardByProf(row->activityId);
    SetLanguageTextFormat(ui.selectText, "text_ui_itemselect", {row->ItemSelect});
  }

  void ShowThings() {
    for (int i = 0; auto& place : ShowBeforeLast(ui.m_equip->node, int(itemInfo_.size()))) {
      place->name = Format("equip_{0}", {i});
      SetActive({place, "select"}, chosen_.contains(i));
      ShowThing(place, itemInfo_[size_t(i++)]);
    }
  }
  static void ShowThing(const Ref<Node>& place, const ItemInfo& offered) {
    ItemLook look = FindLook(offered.configid);
    look.star = 0;  // the choices have no stars yet
    FillSlot({place, "photo", "bg", "photo1", "value", "JieNum", "star"}, look, AmountOf(offered));
    SetText({place, "name"}, GameItemUtil::GetItemName(offered.configid));
  }
  void ClickSelectItem(int, Ref<Node> place) {
    const int index = PlaceInRow(ui.m_equip, place);
    if (!activity_) chosen_ = {index};
    else if (!chosen_.erase(index)) chosen_.insert(index);
    ShowThings();
  }

  void TakeOne() {
    if (chosen_.empty()) return GameItemUtil::ShowSystemMessageByLanguage("ItemSelectPanel_1");
    if (BagRequests::PlaceOf(gift_) == 0) return Close();  // the gift is gone
    Send(UseThing{.bag = VIEW_ID_EQUIP_BAG, .thing = gift_, .count = 1, .choice = *chosen_.begin()});
    Close();
  }
  void TakeSeveral() {
    if (int(chosen_.size()) != activity_->ItemSelect)
      return GameItemUtil::ShowSystemMessageByLanguage("text_ui_itemselect", {activity_->ItemSelect});
    std::vector<ItemInfo> picked;
    for (int index : chosen_) picked.push_back(itemInfo_.at(size_t(index)));
    NewActivityManage::GetNewActivityGift(ActivityId(), activity_->activityId, picked);
    Close();
  }
};
REGISTER(ItemSelectPanel);

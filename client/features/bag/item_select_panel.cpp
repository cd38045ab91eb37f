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
  Ref<NetObject> gift;
  Row<ConditionRow> activity;
  std::vector<ItemInfo> itemInfo;  // the choices
  std::set<int> chosen;  // indices into itemInfo

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.m_Exit, {this, [this] { Close(); }});
    SetBtnClick(ui.m_yes_button, {this, &ItemSelectPanel::TakeOne});
    SetBtnClick(ui.m_yes2_button, {this, &ItemSelectPanel::TakeSeveral});
  }
  void OnStart() override {
    gift = nullptr;
    activity = nullptr;
    itemInfo.clear();
    chosen.clear();
    if (const auto chest = Given<ChooseFromChest>(); chest.thing) BeginOne(chest.slot, *chest.thing);
    else if (const auto goal = Given<ChoosePrizes>().goal) BeginSeveral(goal->value);
    SetActive(ui.m_yes_button, !activity);
    SetActive(ui.m_yes2_button, bool(activity));
    SetActive(ui.selectText, bool(activity));
    ShowThings();
  }

  void BeginOne(int slot, int item) {
    gift = NetObjectManager::GetNetObject(VIEW_ID_EQUIP_BAG, slot);
    if (gift && gift->ConfigID() != item) gift = nullptr;  // another item is in that slot now
    std::vector<DropItem> choices;  // all entries stay separate, because the server identifies the choice by its index
    if (auto row = GameItemUtil::GetItemMainCfg(item)) GameItemUtil::SerializeItemString(row->CustomArgs, choices);
    for (const DropItem& each : choices) itemInfo.push_back({.configid = each.ItemID, .number = each.Count});
  }
  int ActivityId() const { return ParseInt(std::to_string(activity->activityId).substr(0, 5)); }
  void BeginSeveral(Row<ConditionRow> row) {
    activity = row;
    auto loader =
        ConfigManager::Get<PloyMenuLoader>()->GetActivityXMLLoader(ActivityId()).As<activity_template_7Loader>();
    if (loader) itemInfo = loader->GetRewardByProf(row->activityId);
    SetLanguageTextFormat(ui.selectText, "text_ui_itemselect", {row->ItemSelect});
  }

  void ShowThings() {
    for (int i = 0; auto& place : ShowBeforeLast(ui.m_equip->node, int(itemInfo.size()))) {
      place->name = Format("equip_{0}", {i});
      SetActive({place, "select"}, chosen.contains(i));
      ShowThing(place, itemInfo[size_t(i++)]);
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
    if (!activity) chosen = {index};
    else if (!chosen.erase(index)) chosen.insert(index);
    ShowThings();
  }

  void TakeOne() {
    if (chosen.empty()) return GameItemUtil::ShowSystemMessageByLanguage("ItemSelectPanel_1");
    if (BagRequests::PlaceOf(gift) == 0) return Close();  // the gift is gone
    Send(UseThing{.bag = VIEW_ID_EQUIP_BAG, .thing = gift, .count = 1, .choice = *chosen.begin()});
    Close();
  }
  void TakeSeveral() {
    if (int(chosen.size()) != activity->ItemSelect)
      return GameItemUtil::ShowSystemMessageByLanguage("text_ui_itemselect", {activity->ItemSelect});
    std::vector<ItemInfo> picked;
    for (int index : chosen) picked.push_back(itemInfo.at(size_t(index)));
    NewActivityManage::GetNewActivityGift(ActivityId(), activity->activityId, picked);
    Close();
  }
};
REGISTER(ItemSelectPanel);

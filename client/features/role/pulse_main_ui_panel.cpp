/*
 * Lets the player choose one of eight meridians, shows what it gives and what its next step needs,
 * and sends the requests to strengthen it or reflect on it. Show redraws all eight and ends in
 * ShowChosen, which draws the details of the selected one and leaves the next step to ShowStep.
 * Nearly everything hangs on selectPulseId_ and addRateItemId_: taps change them and redraw, and
 * the requests carry them. Levels are not changed here; they arrive through the player's record,
 * whose changes redraw the panel and play the effects.
 */
#include "net/network_manager.h"
#include "properties/role.h"
#include "records/role.h"
#include "tables/formula_parser.h"
#include "tables/meridians.h"
#include "tables/property_texts.h"
#include "ui/effects/ui_effect.h"
#include "ui/items/consume_helper.h"
#include "ui/items/quality.h"
#include "ui/items/select_item_cell.h"
#include "ui/items/tips_util.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/panel.h"
#include "ui/red_points/red_points.h"

struct MeridianWidgets {
  Ref<TriggerListener> button;  // contains "select" and "redPoint"
  Ref<Text> level;
  Ref<Image> line, picture;
  Ref<Rect> risen, opened;  // where effects play
};
// Builds a widget's name by joining literals: "level_text_" with 3 gives "level_text_3". The
// number must therefore be written out as a literal, not passed as a variable.
#define NUMBERED(Kind, name, id) \
  WidgetByName {{name #id, #Kind, ""}}
// The entries must stay in the order of the fields of MeridianWidgets, because they are matched by
// position. Two of them are Images and two are Rects, so the compiler would not notice a swap
// within a pair.
#define MERIDIAN(id)                                                                                                   \
  MeridianWidgets {                                                                                                    \
    NUMBERED(TriggerListener, "m_meridians_", id), NUMBERED(Text, "level_text_", id),                                  \
        NUMBERED(Image, "m_meridians_line_", id), NUMBERED(Image, "image", id), NUMBERED(Rect, "m_level_effect_", id), \
        NUMBERED(Rect, "m_open_effect_", id)                                                                           \
  }

struct PulseMainPanelManifest {
  // The meridian with ID n is at index n - 1. The IDs are worked out from the position, so the
  // order matters here too.
  std::array<MeridianWidgets, 8> meridians{
      MERIDIAN(1), MERIDIAN(2), MERIDIAN(3), MERIDIAN(4), MERIDIAN(5), MERIDIAN(6), MERIDIAN(7), MERIDIAN(8)};
  WIDGET(Slider, wuSlider);
  WIDGET(Rect, m_information);  // details of an open meridian
  WIDGET(Rect, m_unlock);       // details of a locked meridian
  WIDGET(Text, meridians_name_text);
  WIDGET(Text, unlock_meridians_name_text);
  WIDGET(Text, meridians_level_value_text);
  WIDGET(Text, meridians_property1_text);
  WIDGET(Text, meridians_property2_text);
  WIDGET(Text, unlock_condition_text);
  WIDGET(Text, experience_num_text);  // the player's qi
  WIDGET(Rect, m_upgrade_condition);  // the needs of the next step
  WIDGET(Text, condition_need_level_value_text);
  WIDGET(Text, condition_need_sp_value_text);
  WIDGET(Text, upgrade_prop_1_value_text);
  WIDGET(Text, upgrade_prop_2_value_text);
  WIDGET(Text, success_rate_value_text);
  WIDGET(Rect, m_add_rate_item);  // contains "photo", "frame" and "bg"; "name" is shown while no item is selected
  WIDGET(Rect, m_level_max);
  WIDGET(TriggerListener, m_upgrade_button);
  WIDGET(TriggerListener, m_wu_button);
  WIDGET(Rect, m_add_rate_select);
  WIDGET(LoopVerticalScrollView, m_selectScrollView, CompoundWingSelectItemCell);
  WIDGET(TriggerListener, m_selectCloseBtn);
};

// The eight meridians. The selected one shows its bonus and the needs of its next step: a level and qi. A
// step can fail, and items raise the chance.
class PulseMainUIPanel : public UIBase {
  HANDLER(OnClickAddRateItem);
  HANDLER(OnSelectItemClick);
  HANDLER(ClickLookTips);
  HANDLER(CapitalIconClick);

  static constexpr int breathOfLife = 10;  // the ID of a currency
  PulseMainPanelManifest ui;
  Ref<NetObject> mainPlayer_ = MainPlayer();
  // Both use 0 for "none". Show replaces a selection outside 1 to 8, and ShowStep drops an item
  // that can no longer be used.
  int selectPulseId_ = 0, addRateItemId_ = 0;
  // The items that the shown step accepts. ShowStep refills it, and the cells of the scroll view
  // refer to it by index.
  std::vector<AddRateItem> selectItemList_;

  void Init() override {
    ReadManifest(ui);
    FollowRedPoints(node);
    for (auto& meridian : ui.meridians) {
      SetBtnClick(meridian.button, {this, &PulseMainUIPanel::OnClickMeridians});
      SetGrey(meridian.picture, true);  // until it is open
    }
    ui.m_selectScrollView->SetHandler({this, &PulseMainUIPanel::ShowRateItem});
    SetBtnClick(ui.m_upgrade_button, {this, [this] {
      if (MayAsk(true)) Send(StrengthenMeridian{selectPulseId_, addRateItemId_});
    }});
    // Reflecting passes the same checks as strengthening except the one for qi, and sends no item.
    SetBtnClick(ui.m_wu_button, {this, [this] {
      if (MayAsk(false)) Send(ReflectOnMeridian{selectPulseId_});
    }});
    SetBtnClick(ui.m_selectCloseBtn, {this, [this] { SetActive(ui.m_add_rate_select, false); }});
  }
  void OnStart() override { Show(); }
  void Register() override {
    Listen<Meridians>(mainPlayer_, {this, &PulseMainUIPanel::OnPulseRecChange});
    for (const char* property : {"UnderstandRatio", "ReikiCoin", "Level"})
      Listen(mainPlayer_, property, {this, &PulseMainUIPanel::Show});
    Listen(VIEW_ID_EQUIP_BAG, {this, &PulseMainUIPanel::Show});
    Listen(GameEventTypes::RedPointRefresh, {this, &PulseMainUIPanel::Show});
  }

  Meridians Find(int id) const { return *Meridians::Find(mainPlayer_, id); }
  Row<PulseMainCfg> Chosen() const { return ConfigManager::Get<PulseMainCfgLoader>()->GetConfig(selectPulseId_); }
  // The row for a level describes the step that leads up from it: at level 3, row 3 is the next
  // step. Null means that the meridian has no row or that no step is left.
  Row<PulseStrongCfg> NextStep() const {
    auto row = Chosen();
    return row ? ConfigManager::Get<PulseStrongLoader>()->GetConfig(row->UpGradeID, Find(selectPulseId_).level)
               : nullptr;
  }
  // The table holds the cost as a formula, which is worked out with the step's own level as
  // "Level".
  float CostOf(const PulseStrongCfg& step) const {
    return float(FormulaParserManager::CalcFormula({{"Level", float(step.Level)}}, step.UpgradeCapitalValue));
  }

  void Show() {
    // Picks a meridian only while the selection is invalid. If the record lists 3 and then 5, 3 is
    // taken and the condition no longer holds for 5. A valid choice by the player survives every
    // refresh, and an empty record changes nothing.
    for (const Meridians& listed : Meridians::Of(mainPlayer_))
      if (selectPulseId_ < 1 || selectPulseId_ > int(ui.meridians.size())) selectPulseId_ = listed.meridian;
    SetSlider(ui.wuSlider, mainPlayer_->Get(prop::UnderstandRatio));
    const auto lit = GameItemUtil::GetRedPointDic(uiName);
    int id = 0;
    for (auto& its : ui.meridians) {
      // Counting up before the lookup keeps the ID in step with the widgets: the first one is
      // meridian 1.
      const Meridians pulse = Find(++id);
      its.line->fillAmount = pulse.open ? 1 : 0;
      SetActive({its.button->node, "select"}, id == selectPulseId_);
      SetActive({its.button->node, "redPoint"}, std::ranges::find(lit, id) != lit.end());
      SetActive(its.level->node->Parent(), pulse.open);
      SetText(its.level, pulse.level);
    }
    ShowChosen();
  }

  // Only the type is taken from the packed value. The amount comes separately, because ShowChosen
  // passes a sum over several steps. A type without a name gives an empty text.
  static std::string Gain(int64_t packed, int64_t amount) {
    const int type = GameItemUtil::GetPropertyType(packed);
    const auto name = GameItemUtil::GetPropertyLanguageByType(type);
    return name ? Format("{0} +{1}", {*name, GameItemUtil::GetPropValueContent(type, int(amount), 1)}) : "";
  }
  // Shows only what is needed; the colour tells whether the player has it. With 80 of 100 the text
  // is a red 100, and with exactly 100 it is green.
  static std::string Needed(int64_t has, int64_t needs) {
    return Format("<color={0}>{1}</color>", {has < needs ? "#FF0000FF" : "#229013FF", needs});
  }

  void ShowChosen() {
    auto row = Chosen();
    const Meridians pulse = Find(selectPulseId_);
    SetActive(ui.m_information, pulse.open);
    SetActive(ui.experience_num_text->node->Parent(), pulse.open);
    SetActive(ui.m_unlock, !pulse.open);
    SetText(ui.meridians_level_value_text, pulse.level);
    SetText(ui.experience_num_text, GameItemUtil::GetCapitalNum(breathOfLife));
    // What comes before needs only the record. Without a row, the texts and buttons below stay as
    // they were.
    if (!row) return;
    for (auto& name : {ui.meridians_name_text, ui.unlock_meridians_name_text})
      SetText(name, GetLanguageText(Format("PulseName_{0}", {selectPulseId_})));
    // The condition has two parts separated by a comma, and the second goes into the text: "2,50"
    // would show 50. With another number of parts the text is left alone.
    const auto condition = Split(row->OpenCondition, ',');
    if (condition.size() == 2)
      SetLanguageTextFormat(
          ui.unlock_condition_text, Format("OpenPulse_{0}", {selectPulseId_}), {std::string(condition[1])});

    // The row gives the bonus at level 1 and each finished step adds its own. At level 3 the loop
    // takes steps 1 and 2, so 100 with gains of 10 and 12 becomes 122. Levels 0 and 1 give the
    // plain bonus, and steps without a row are skipped.
    int64_t first = GameItemUtil::GetPropertyValue(row->AddProp1),
            second = GameItemUtil::GetPropertyValue(row->AddProp2);
    for (int level = 1; level < pulse.level; ++level)
      if (auto step = ConfigManager::Get<PulseStrongLoader>()->GetConfig(row->UpGradeID, level)) {
        first += GameItemUtil::GetPropertyValue(step->UpgradeProp1);
        second += GameItemUtil::GetPropertyValue(step->UpgradeProp2);
      }
    SetText(ui.meridians_property1_text, Gain(row->AddProp1, first));
    SetText(ui.meridians_property2_text, Gain(row->AddProp2, second));

    auto step = NextStep();
    SetActive(ui.m_level_max, !step);
    SetActive(ui.m_upgrade_condition, bool(step));
    SetActive(ui.success_rate_value_text->node->Parent(), bool(step));
    SetActive(ui.m_upgrade_button, bool(step));
    // Unlike the upgrade button, this one stays on an open meridian that has no further step;
    // MayAsk then answers a tap with a message.
    SetActive(ui.m_wu_button, pulse.open || step);
    if (step) ShowStep(*row, *step);
  }

  void ShowStep(const PulseMainCfg& row, const PulseStrongCfg& step) {
    const int cost = int(CostOf(step)), has = GameItemUtil::GetCapitalNum(breathOfLife);
    // The red point tells only that the qi suffices; the level is not considered.
    SetActive({ui.m_upgrade_button->node, "redPoint"}, has >= cost);
    SetText(ui.condition_need_sp_value_text, Needed(has, cost));
    SetText(ui.condition_need_level_value_text, Needed(mainPlayer_->Get(prop::Level), step.NeedLevel));
    SetText(ui.upgrade_prop_1_value_text, Gain(row.AddProp1, GameItemUtil::GetPropertyValue(step.UpgradeProp1)));
    SetText(ui.upgrade_prop_2_value_text, Gain(row.AddProp2, GameItemUtil::GetPropertyValue(step.UpgradeProp2)));
    // Must be refilled before the search, since the iterator found next points into this list.
    selectItemList_ = step.RateItems();
    // The selected item stays only if this step still accepts it and the bag still holds enough.
    // This runs on every refresh, so a used item disappears from the slot.
    const auto chosen = std::ranges::find_if(
        selectItemList_, [this](const AddRateItem& item) { return item.item_id == addRateItemId_ && Has(item); });
    if (chosen == selectItemList_.end()) addRateItemId_ = 0;  // the last one has been used
    // The rate is stored as a fraction, so 0.8 becomes 80%. An item's share is written after a
    // plus and not added to the sum.
    const std::string rate = NumberText(step.SuccessRate * 100) + "%";
    SetText(ui.success_rate_value_text, chosen == selectItemList_.end() ? rate : rate + "+" + chosen->add_rate);
    SetActive(ui.m_add_rate_item, !selectItemList_.empty());
    const Ref<Node> place = ui.m_add_rate_item->node;
    const ItemLook look = addRateItemId_ > 0 ? FindLook(addRateItemId_) : ItemLook();
    FillSlot({place, "photo", "bg", "frame"}, look);
    // Has to follow FillSlot, which is given the same frame. An empty slot gets a plain frame and
    // its "name" label.
    if (look.thing == 0) SetPhoto({place, "frame"}, "quality_bg");
    SetActive({place, "name"}, look.thing == 0);
    // The count must match the refilled list, because ShowRateItem reads it with at(), which
    // throws beyond the end.
    ui.m_selectScrollView->ResumeInPlace(int(selectItemList_.size()));
  }

  // ---- items that raise the chance

  static bool Has(const AddRateItem& item) { return CountOf(item.item_id, VIEW_ID_EQUIP_BAG) >= item.item_count; }
  void ShowRateItem(Ref<LoopViewPoolCell> cell, int index) {
    const AddRateItem& item = selectItemList_.at(size_t(index));
    auto& its = cell.As<CompoundWingSelectItemCell>()->ui;
    cell->node->name = std::to_string(item.item_id);
    FillSlot({its.m_photo_image, its.m_bg_image, its.m_frame_image, its.m_value_text}, item.item_id,
        HaveAndNeed(CountOf(item.item_id, VIEW_ID_EQUIP_BAG), item.item_count));
    SetLanguageTextFormat(its.m_name_text, "text_jingmai_1", {item.add_rate});
  }
  void OnClickAddRateItem() {
    // The slot works as a switch: a tap on an empty one opens the list, and a tap on a filled one
    // takes the item out again, which also changes the rate shown.
    if (addRateItemId_ == 0) return SetActive(ui.m_add_rate_select, true);
    addRateItemId_ = 0;
    ShowChosen();
  }
  void OnSelectItemClick(int, Ref<Node> cell) {
    const int index = ui.m_selectScrollView->GetIndex(cell);
    // The cell may no longer stand for an entry, so its index is checked before the list is read.
    if (index < 0 || index >= int(selectItemList_.size())) return;
    const AddRateItem& item = selectItemList_[size_t(index)];
    // A tap on an item that the player lacks does nothing, and the list stays open.
    if (!Has(item)) return;
    addRateItemId_ = item.item_id;
    SetActive(ui.m_add_rate_select, false);
    ShowChosen();
  }

  // ---- requests to the server

  bool MayAsk(bool costs) {
    // Checks a request before it is sent and tells the player why it is refused, except when the
    // meridian has no row.
    auto row = Chosen();
    auto step = NextStep();
    if (!row) return false;
    // Comes before the checks of level and cost, which both read the step and need it to exist.
    if (Find(selectPulseId_).level >= row->MaxLevel || !step) {
      GameItemUtil::ShowSystemMessageByLanguage("GradeMainUIPanel_2");
      return false;
    }
    if (mainPlayer_->Get(prop::Level) < step->NeedLevel) {
      GameItemUtil::ShowSystemMessageByLanguage("Composite_3");
      return false;
    }
    // The currency is the one that the step names. If it falls short, the tips of its item open
    // instead of a message.
    if (!costs || float(GameItemUtil::GetCapitalNum(step->UpCapitalType)) >= CostOf(*step)) return true;
    TipsUtil::OnlyShowTipsByID(ConfigManager::Get<ItemMainCfgLoader>()->GetCapitalIdByType(step->UpCapitalType));
    return false;
  }
  void OnPulseRecChange(Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes change, int row, int column,
      const Variant& before) {
    // Every kind of change redraws the panel; only a changed value can go on to play an effect.
    Show();
    if (change != NetObjectRecordChangeTypes::SetValue) return;
    constexpr int opened = 8000067, risen = 8000066;
    const Meridians now = Meridians::Of(mainPlayer_)[row];
    // The old value belongs to the changed column, so the column is tested before the values are
    // compared. Level 3 to 4 counts as risen, while 4 to 3 plays nothing.
    const bool hasOpened = column == Meridians::Column(&Meridians::open) && now.open > before.GetInt(),
               hasRisen = column == Meridians::Column(&Meridians::level) && now.level > before.GetInt();
    // The ID becomes an index below, so anything outside 1 to 8 must stop here.
    if ((!hasOpened && !hasRisen) || now.meridian < 1 || now.meridian > int(ui.meridians.size())) return;
    const MeridianWidgets& its = ui.meridians[size_t(now.meridian) - 1];
    if (hasOpened) SetGrey(its.picture, false);
    PlayUIEffect(hasOpened ? opened : risen, hasOpened ? its.opened : its.risen, SortTypeEnum::FRONT, true);
  }

  void OnClickMeridians(int, Ref<Node> button) {
    // The tap is matched to the button that holds the tapped node, and the position gives the ID:
    // index 2 is meridian 3.
    const auto tapped = std::ranges::find_if(
        ui.meridians, [&](const MeridianWidgets& its) { return button->IsBelow(its.button->node); });
    const int id = int(tapped - ui.meridians.begin()) + 1;
    if (id == selectPulseId_) return;
    selectPulseId_ = id;
    // The item was chosen for a step of the other meridian.
    addRateItemId_ = 0;
    // The whole panel is redrawn, not just the details, because the "select" mark moves from one
    // button to another.
    Show();
  }
  void ClickLookTips(int, Ref<Node> icon) { TipsUtil::OnlyShowTipsByID(KeyOf(icon)); }
  void CapitalIconClick() {
    if (const int item = ConfigManager::Get<ItemMainCfgLoader>()->GetCapitalIdByType(breathOfLife))
      TipsUtil::OnlyShowTipsByID(item);
  }
};
REGISTER(PulseMainUIPanel);

/*
 * Lists the charms by class and shows the details of the selected one, including what is needed to
 * wake it. Two numbers hold the selection: SetTypeInfo rebuilds the list from them, and
 * SetCurSelectHorcrux fills in the details. Code that moves the selection must therefore change
 * the numbers first and then call both. The buttons read the selected charm at the click, and
 * either open a dialog for it or send the request to wake it. The result of that request shows up
 * through the listener on the player's record.
 */
#include "features/vessels/vessels.h"
#include "net/network_manager.h"
#include "things/things.h"
#include "ui/items/quality.h"
#include "ui/items/tips_util.h"
#include "ui/look/narrow_layout.h"
#include "ui/openings/vessels.h"
#include "ui/panel.h"
#include "ui/red_points/red_points.h"
#include "ui/widgets/node_looks.h"

struct HorcruxMainPanelManifest {
  // Contains the classes, and the charms of the selected class; the next two are their templates.
  WIDGET(Rect, m_typeContent);
  WIDGET(Rect, m_typeButton);
  WIDGET(Rect, m_typeButtonInner);
  WIDGET(Text, m_nameText);
  WIDGET(Text, m_levelText);
  WIDGET(SImage, m_renderRotation);   // the charm's picture
  WIDGET(SImage, m_lock_photo);       // covers it while the charm is locked
  WIDGET(Rect, m_base_prop);
  WIDGET(Rect, m_enchantment_prop);
  WIDGET(Rect, m_HorcruxFirst);
  WIDGET(Rect, m_HorcruxSecond);
  WIDGET(Rect, m_HorcruxThird);
  WIDGET(Rect, m_HorcruxFourth);
  WIDGET(Rect, m_buttons);            // shown for an unlocked charm
  WIDGET(TriggerListener, m_button_resolve);
  WIDGET(TriggerListener, m_button_enchantment);
  WIDGET(TriggerListener, m_button_intensify);
  WIDGET(Rect, m_level_active);       // what the player needs first
  WIDGET(Rect, m_item_active);        // the item that wakes it
  WIDGET(TriggerListener, m_button_active);
};

// All charms by class. The selected one shows its stats and enchantments, or what unlocks it.
class HorcruxMainPanel : public UIBase {
  HANDLER(LargeClassClick);
  HANDLER(SmallClassClick);
  HANDLER(ShowTips);
  HANDLER(OnExitClick);

  static constexpr Color grey{0.5f, 0.5f, 0.5f}, gold{253 / 255.0f, 243 / 255.0f, 154 / 255.0f},
      green{0.2f, 0.85f, 0.45f};
  HorcruxMainPanelManifest ui;
  // The selection decides what both halves of the panel show and what the buttons act on.
  // ShowUnlock stores the required item in `item_id_` for the tips.
  int selectLargeClass_ = 1, selectSmallClass_ = 1, item_id_ = 0;
  Refs<Node> larges_, smalls_;  // copies of the templates; some are unused

  void Init() override {
    ReadManifest(ui);
    FollowRedPoints(node);
    // The templates themselves stay hidden, since Next activates only their copies.
    SetActive(ui.m_typeButton, false);
    SetActive(ui.m_typeButtonInner, false);
    SetBtnClick(ui.m_button_resolve,
        {this, [this] { OpenPanel("HorcruxResolvePanel", UILAYER::NORMAL, {selectSmallClass_}); }});
    SetBtnClick(
        ui.m_button_enchantment, {this, [this] { OpenPanel(WriteOnChosenVessel{.vessel = selectSmallClass_}); }});
    SetBtnClick(ui.m_button_intensify, {this, [this] { OpenPanel(RaiseChosenVessel{.vessel = selectSmallClass_}); }});
    SetBtnClick(ui.m_button_active, {this, [this] { Send(WakeVessel{selectSmallClass_}); }});
  }
  void OnStart() override {
    SetTypeInfo(true);
    SetCurSelectHorcrux();
    SetCapitalValue();
  }
  void Register() override {
    Listen<Vessels>(MainPlayer(),
        NetObject::RecordCallback{this,
            [this](Ref<NetObject> player, const std::string&, NetObjectRecordChangeTypes change, int row, int column,
                const Variant&) {
      if (change != NetObjectRecordChangeTypes::SetValue) return;
      const Vessels changed = Vessels::Of(player)[row];
      // Column 1 is the level. Checking it keeps a new enchantment on a charm of level 1 from
      // moving the selection.
      if (column == 1 && changed.level == 1) selectSmallClass_ = changed.horcrux;  // the charm has just been unlocked
      SetTypeInfo(true);
      SetCurSelectHorcrux();
    }});
    for (const char* coin : {"HorcruxFirst", "HorcruxSecond", "HorcruxThird", "HorcruxFourth"})
      Listen(MainPlayer(), coin, {this, &HorcruxMainPanel::SetCapitalValue});
    Listen(GameEventTypes::RedPointRefresh, {this, [this] { SetTypeInfo(true); }});
    // The number of items in the bag decides whether a locked charm can be woken, so the details
    // must follow it.
    Listen(VIEW_ID_EQUIP_BAG, {this, &HorcruxMainPanel::SetCurSelectHorcrux});
  }
  void OnExitClick() { Close(); }

  void SetCapitalValue() {
    // The currencies 20 to 23 are in the same order as the widgets in `coins`.
    constexpr int first = 20;
    const Ref<Rect> coins[] = {ui.m_HorcruxFirst, ui.m_HorcruxSecond, ui.m_HorcruxThird, ui.m_HorcruxFourth};
    for (int i = 0; i < 4; ++i) {
      SetPhoto({coins[i]->node, "icon"}, GameItemUtil::GetCapitalPhoto(first + i));
      SetText({coins[i]->node, "Text"}, std::to_string(GameItemUtil::GetCapitalNum(first + i)));
    }
  }

  // ---- the list of classes and charms

  Ref<Node> Next(Refs<Node>& copies, size_t& used, const Ref<Rect>& original, const std::string& name) {
    // Makes a copy only when the earlier ones are used up: with 3 copies and 5 entries to show,
    // two are added.
    if (used == copies.size()) copies.push_back(NarrowLayout::CopyInto(ui.m_typeContent->node, original->node));
    Ref<Node> entry = copies[used++];
    // The click handlers read the ID back from this name.
    entry->name = name;
    entry->SetActive(true);
    // Classes and charms share one parent. Moving each entry to the end as it is taken puts them
    // in the order of the calls, so the charms land directly below their class even when their
    // copies are older.
    entry->SetAsLast();
    return entry;
  }
  // With `expand`, the selected class is shown open. Without it the class toggles: it opens if no
  // charm was visible before, and folds otherwise.
  void SetTypeInfo(bool expand) {
    // This must be read before the loop below hides the entries.
    const bool wasFolded = std::ranges::none_of(smalls_, [](auto& entry) { return entry->IsActiveSelf(); });
    for (auto* copies : {&larges_, &smalls_})
      for (auto& entry : *copies) entry->SetActive(false);
    auto table = ConfigManager::Get<HorcruxCfgLoader>();
    size_t largesUsed = 0, smallsUsed = 0;
    for (int large : table->GetLargeClassList()) {
      const Ref<Node> entry = Next(larges_, largesUsed, ui.m_typeButton, "large_" + std::to_string(large));
      SetText({entry, "name"}, GetLanguageText("HorcruxLargeClass_" + std::to_string(large)));
      // The class passes the IDs of all its charms, so its red point doesn't depend on whether the
      // class is open.
      ShowRedPoint(entry, table->GetSmallClassList(large));
      if (large != selectLargeClass_ || !(expand || wasFolded)) continue;
      for (int id : table->GetSmallClassList(large))
        ShowSmall(Next(smalls_, smallsUsed, ui.m_typeButtonInner, "small_" + std::to_string(id)), id);
    }
    GameItemUtil::SetPanelAllRedPoint(node, selectSmallClass_);  // the buttons' red points are for the selected charm
  }
  // `id` must be in the table, because its row is used without a check. The entry may have shown
  // another charm before, so its name, colour and selection are set each time.
  void ShowSmall(const Ref<Node>& entry, int id) {
    const Vessel vessel(id);
    const HorcruxUnlock unlock(*vessel.row);
    SetSelected(entry, id == selectSmallClass_);
    SetText({entry, "name"}, GetLanguageText(vessel.row->Name));
    SetTextColor({entry, "Text"}, vessel.IsAwake() ? green : grey);
    if (vessel.IsAwake()) SetText({entry, "Text"}, GetLanguageText("ui_text_points") + std::to_string(vessel.Power()));
    else if (unlock.kind == HorcruxUnlock::Vessel)
      SetText({entry, "Text"}, GetLanguageText("text_horcrux_LevelActive"));
    else if (unlock.kind == HorcruxUnlock::Gift) SetText({entry, "Text"}, GetLanguageText("text_horcrux_ItemActive"));
    ShowRedPoint(entry, id);
  }
  void LargeClassClick(int, Ref<Node> entry) {
    // The old class is kept to tell a second click on the same class, which folds or unfolds it,
    // from a change of class. An entry named "large_3" gives 3.
    const int before = std::exchange(selectLargeClass_, KeyOf(entry, "large_"));
    const auto vessels = ConfigManager::Get<HorcruxCfgLoader>()->GetSmallClassList(selectLargeClass_);
    // A class without charms keeps the earlier selection.
    if (!vessels.empty()) selectSmallClass_ = vessels.front();
    SetTypeInfo(before != selectLargeClass_);
    SetCurSelectHorcrux();
  }
  void SmallClassClick(int, Ref<Node> entry) {
    const int vessel = KeyOf(entry, "small_");
    // A click on the charm that is already selected changes nothing, so the redraw is skipped.
    if (std::exchange(selectSmallClass_, vessel) == vessel) return;
    SetTypeInfo(true);
    SetCurSelectHorcrux();
  }

  // ---- the selected charm

  void SetCurSelectHorcrux() {
    const Vessel vessel(selectSmallClass_);
    if (!vessel.row) return;
    const bool isAwake = vessel.IsAwake();
    SetText(ui.m_nameText, GetLanguageText(vessel.row->Name));
    SetText(ui.m_levelText, Format("Lv.{0}", {vessel.own.level}));
    SetPhoto(ui.m_renderRotation, vessel.row->Model);
    SetPhoto(ui.m_lock_photo, vessel.row->LockPicture);
    SetActive(ui.m_lock_photo, !isAwake);
    SetActive(ui.m_buttons, isAwake);
    SetActive(ui.m_button_active, !isAwake);
    // Both boxes are hidden first, and ShowUnlock then shows the one that applies. The other way
    // round, its box would vanish again.
    SetActive(ui.m_level_active, false);
    SetActive(ui.m_item_active, false);
    if (!isAwake) SetGrey(ui.m_button_active, !ShowUnlock(*vessel.row));
    ShowWriting(ui.m_enchantment_prop->node, "prop_name", vessel, grey, gold);
    auto levels = vessel.Levels();
    if (!levels) return;
    const std::pair<int64_t, const std::string*> gains[] = {{levels->Prop1, &levels->PropValue1},
        {levels->Prop2, &levels->PropValue2}, {levels->Prop3, &levels->PropValue3}};
    for (int i = 0; i < 3; ++i) {
      const Ref<Node> line = ui.m_base_prop->node->Find("Attribute_" + std::to_string(i));
      SetText({line, "prop_name"}, GameItemUtil::GetPropertyLanguage(gains[i].first).value_or(""));
      SetText({line, "prop_value"}, AtLevel(*gains[i].second, vessel.own.level));
      SetTextColor({line, "prop_name"}, isAwake ? gold : grey);
      SetTextColor({line, "prop_value"}, isAwake ? Color(1, 1, 1) : grey);
    }
  }
  // Shows one of two requirements: another charm at a certain level, or a number of items. Any
  // other kind shows neither and returns false, which leaves the button grey.
  bool ShowUnlock(const HorcruxCfg& vessel) {  // returns true if the player has what wakes it
    const HorcruxUnlock unlock(vessel);
    if (unlock.kind == HorcruxUnlock::Vessel) {
      const Vessel other(unlock.what);
      if (other.row)
        SetText({ui.m_level_active->node, "text"},
            GameItemUtil::GetLanguageThenFormat(
                "text_horcrux_unlock_1", {GetLanguageText(other.row->Name), unlock.count}));
      SetActive(ui.m_level_active, true);
      // `count` is a level here: if it is 5, the other charm at level 4 isn't enough.
      return other.own.level >= unlock.count;
    }
    if (unlock.kind != HorcruxUnlock::Gift) return false;
    item_id_ = unlock.what;
    SetActive(ui.m_item_active, true);
    // With 2 of 3 items the slot reads "2/3" and the result is false.
    const auto has = CountOf(item_id_, VIEW_ID_EQUIP_BAG);
    FillSlot({ui.m_item_active->node, "item/icon", "item/bj", "item/frame", "item/value"}, item_id_,
        Format("{0}/{1}", {has, unlock.count}));
    return has >= unlock.count;
  }
  void ShowTips() { TipsUtil::OnlyShowTipsByID(item_id_); }
};
REGISTER(HorcruxMainPanel);

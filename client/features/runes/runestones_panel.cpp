/*
 * Shows the eight slots of the rune box, and beside them the selected rune with its present stats
 * and those of the next level. OnclickNode selects a slot, RefreshLeftPropertyInfo draws the
 * details, and InitEquipInfo draws the slots. These three call one another: InitEquipInfo may
 * select a first rune, and drawing the details redraws the slots. The circle ends because
 * curNetObject_ is set before the selection. Raising a rune is only requested here; the panel
 * redraws when the events from Register arrive.
 */
#include "features/runes/runes.h"
#include "net/network_manager.h"
#include "records/equipment.h"
#include "records/runes.h"
#include "tables/formula_parser.h"
#include "tables/properties.h"
#include "things/things.h"
#include "ui/effects/ui_effect.h"
#include "ui/items/quality.h"
#include "ui/openings/runes.h"
#include "ui/pages/tab_host.h"
#include "ui/panel.h"
#include "ui/red_points/red_points.h"

class RunestonesSelectPanel : public TabHost {
  TABS(TriggerListenerGroup, tabGroup);
  PAGE(rune_tab, RunestonesPanel);
  PAGE(rune_decompose_tab, RuneDecomposePanel);
  WAY_OUT(close_btn);

 public:
  RunestonesSelectPanel() { takesOneName_ = true; }
};
REGISTER(RunestonesSelectPanel);

// The runes in the rune box, and the next level of the selected one.
class RunestonesPanel : public UIBase {
  HANDLER(OnclickEvent);
  static constexpr int places = 8;
  Ref<Node> show_;      // contains the slots "1" to "8"
  Ref<Node> detailed_;  // details of the selected rune
  Ref<Node> without_;   // replaces them if no rune is selected
  Ref<NetObject> curNetObject_;
  Ref<Node> curSelectObj_;
  // positionId_ is the slot last clicked or replaced, which may be empty or differ from that of
  // curNetObject_. capitalValue_ is the price of the next level in the currency capitalType_.
  // Slots above msBoxCap_ are locked.
  int positionId_ = 1, capitalValue_ = 0, capitalType_ = 0, msBoxCap_ = 0;

  void Init() override {
    show_ = GetTargetNode("inlay/show");
    detailed_ = GetTargetNode("inlay/Detailed");
    without_ = GetTargetNode("inlay/without");
    FollowRedPoints(node);
  }
  void OnStart() override {
    // The maximum keeps slots open that this panel has already shown as open.
    msBoxCap_ = std::max(msBoxCap_, OpenRunePlaces());
    for (int place = 1; place <= places; ++place) {
      SetActive({PlaceNode(place), "lock"}, place > msBoxCap_);
      // With five open slots, 1 to 5 get the hint and 6 to 8 the lock. InitEquipInfo comes later,
      // because it removes the hint from slots that contain a rune.
      SetActive({PlaceNode(place), "hint"}, place <= msBoxCap_);
    }
    InitEquipInfo();
    RefreshLeftPropertyInfo();
    ShowOrHideRedPoint();
    // Names the next slot to open: with five open, the text is FuwentaPanel_6. With all eight open
    // there is nothing to announce.
    SetText({show_, "open_prompt/text"},
        msBoxCap_ >= places ? ""
                            : GameItemUtil::GetLanguageThenFormat("RunestonesPanel_1",
                                  {GetLanguageText("FuwentaPanel_" + std::to_string(msBoxCap_ + 1))}));
  }
  void Register() override {
    if (Ref<NetView> box = NetObjectManager::GetView(VIEW_ID_STAMP_BOX))
      Listen(box, NetView::ViewCallback{this, &RunestonesPanel::OnBoxChanged});
    // The event also comes for changed levels and stats.
    Listen(VIEW_ID_STAMP_BOX, {this, &RunestonesPanel::RefreshLeftPropertyInfo});
    Listen(VIEW_ID_STAMP_BAG, {this, &RunestonesPanel::ShowOrHideRedPoint});
    Listen<RuneRaised>({this, &RunestonesPanel::RefreshLeftPropertyInfo});
    Listen(MainPlayer(), prop::MSCoin, {this, &RunestonesPanel::RefreshLeftPropertyInfo});
    Listen(GameEventTypes::RedPointRefresh, {this, &RunestonesPanel::ShowOrHideRedPoint});
  }
  void OnBoxChanged(Ref<NetView> box, NetViewChangeTypes change, int, int, Ref<NetObject> rune) {
    constexpr int isSet = 8000032;
    InitEquipInfo();
    ShowOrHideRedPoint();
    // Other changes need no new selection. If the selected rune has left the box,
    // RefreshLeftPropertyInfo drops it.
    if (change != NetViewChangeTypes::Add) return;
    curNetObject_ = rune;
    PlayUIEffect(isSet, {PlaceNode(box->IndexOf(rune)), "uieffect"}, SortTypeEnum::FRONT, true);
    // A rune chosen through ChooseRune goes to positionId_, so this selects the new rune and draws
    // its details.
    OnclickNode(positionId_);
  }

  // ---- the slots

  Ref<Node> PlaceNode(int place) const { return show_->Find(std::to_string(place)); }
  void InitEquipInfo() {
    for (int place = 1; place <= places; ++place) {
      const Ref<NetObject> rune = SetRune(place);
      SetEquipItem(place, rune);
      // Only a rune in slot 1 can start a selection by itself, and only while nothing is selected.
      if (place != 1 || !rune || curNetObject_) continue;
      // Set before OnclickNode, which comes back here through RefreshLeftPropertyInfo; otherwise
      // the calls would never end.
      curNetObject_ = rune;
      // For an empty slot, OnclickNode would open the panel for choosing a rune, though the player
      // hasn't clicked.
      if (SetRune(positionId_)) OnclickNode(positionId_);
    }
  }
  void SetEquipItem(int place, const Ref<NetObject>& rune) {
    const Ref<Node> its = PlaceNode(place);
    const auto row = RuneOf(rune);
    for (const char* part : {"Light", "icon", "quality_bg", "Lv"}) SetActive({its, part}, bool(row));
    SetActive({its, "hint"}, !row && place <= msBoxCap_);
    if (!row) return SetPhoto({its, "frame"}, "");  // the sheet's own picture
    FillSlot({its, "icon", "quality_bg/quality_bg", "frame"}, row->ID);
    SetTextForColor({its, "Lv"}, Format("Lv.{0}", {rune->Get(prop::Level)}), row->Color);
  }
  void OnclickNode(int place) {
    if (place > msBoxCap_) return GameItemUtil::ShowSystemMessageByLanguage("system_91000010");
    // Stored even if the slot is empty, because OnBoxChanged selects this slot once a rune
    // arrives. The earlier rune stays selected until then.
    positionId_ = place;
    const Ref<NetObject> rune = SetRune(place);
    if (!rune) {
      OpenPanel(ChooseRune{.place = place});
      return;
    }
    SetActive({curSelectObj_, "select"}, false);
    curNetObject_ = rune;
    curSelectObj_ = PlaceNode(place);
    SetActive({curSelectObj_, "select"}, true);
    RefreshLeftPropertyInfo();
  }
  void ShowOrHideRedPoint() {
    const std::vector<int> lit = GameItemUtil::GetRedPointDic(node->name);
    for (int place = 1; place <= places; ++place)
      SetActive({PlaceNode(place), "redPoint"}, std::ranges::count(lit, place) > 0);
  }

  // ---- the selected rune

  void RefreshLeftPropertyInfo() {
    const Ref<NetView> box = NetObjectManager::GetView(VIEW_ID_STAMP_BOX);
    // The rune was taken out.
    if (curNetObject_ && (!box || box->IndexOf(curNetObject_) < 1)) curNetObject_ = nullptr;
    const auto row = RuneOf(curNetObject_);
    SetActive(detailed_, bool(row));
    SetActive(without_, !row);
    if (!row) return;
    const int level = curNetObject_->Get(prop::Level);
    const bool rises = level < row->MaxLevel;
    FillSlot({detailed_, "prop_bg/icon", "prop_bg/Image/quality_bg"}, row->ID);
    // Hides both lines of both levels first; ShowGain turns on those that this rune needs.
    for (int line : {0, 1})
      for (const char* part : {"prop_bg/Attribute", "updates_Attribute"})
        SetActive({detailed_, part + std::to_string(line)}, false);
    const auto gains = AddedProperties::Of(curNetObject_);
    if (gains.Count() == 0) return;
    SetText({detailed_, "prop_bg/name"},
        Format("{0} Lv.{1}", {GameItemUtil::GetItemName(curNetObject_->ConfigID()), level}));
    SetActive({detailed_, "updates"}, rises);
    SetActive({detailed_, "MaxText"}, !rises);
    // Must be set before ShowGain, which compares the price with what the player owns of this
    // currency.
    capitalType_ = row->UpCapitalType;
    int line = 0;
    for (const AddedProperties& gain : gains)
      if (!ConfigManager::Get<SecondConvertPropCfgLoader>()->IsConvertProperty(curNetObject_, gain.property))
        ShowGain(*row, gain, level, line++);
    // The slots show levels too, and this method also runs after a rune was raised.
    InitEquipInfo();
    // The box exists here: without it, curNetObject_ would have been dropped above and there would
    // be no row.
    GameItemUtil::SetPanelAllRedPoint(Ref<Node>(node), box->IndexOf(curNetObject_));
  }
  void ShowGain(const RuneMainCfg& row, const AddedProperties& gain, int level, int line) {
    const Ref<Node> now = detailed_->Find(Format("prop_bg/Attribute{0}", {line})),
                    next = detailed_->Find(Format("updates_Attribute{0}", {line}));
    // Ends here for a gain that has no line on the sheet.
    if (!now) return;
    // Percentages are stored as fractions, so 0.05 is shown as "5.00%". Other values lose their
    // decimals: 12.9 becomes "12".
    const bool isPercent = ConfigManager::Get<RolePropCfgLoader>()->GetConfig(gain.property) == 1;
    const auto text = [isPercent](float value) {
      return isPercent ? FormatNumber(value * 100, "F2") + "%" : std::to_string(int(value));
    };
    const std::string name = GetLanguageText(gain.property);
    SetActive(now, true);
    SetText(now, name);
    SetText({now, "Value"}, "+" + text(gain.value));
    if (!next) return;
    SetActive(next, level < row.MaxLevel && !gain.property.empty());
    SetText({next, "Attribute"}, name);
    SetText({next, "Value"}, "+" + text(gain.value));

    // The price depends on the present level, while the gain further down is calculated for the
    // level after it.
    capitalValue_ = int(FormulaParserManager::CalcFormula({{"Level", float(level)}}, row.UpgradeExp));
    const int owned = GameItemUtil::GetCapitalNum(capitalType_);
    SetTextFormat({detailed_, "demand_Value"},
        owned < capitalValue_ ? "<color=#FF0000FF>{0}/{1}</color>" : "<color=#008000>{0}/{1}</color>",
        {owned, capitalValue_});
    const auto formulas = ConfigManager::Get<RuneAttributeFormulaCfgLoader>()->GetConfig(row.FormulaID);
    const float more = formulas
        ? FormulaParserManager::CalcFormula({{"Level", float(level + 1)}}, formulas->UpgradeAddProp().at(size_t(line)))
        : 0;
    // For percentages the formula gives ten-thousandths: 0.05 with a result of 150 becomes 0.05 +
    // 0.015, shown as "6.50%". For other stats the result is added as it is, so 100 and 20 give
    // "120".
    SetText({next, "updates_Value"}, text(gain.value + (isPercent ? more / 10000 : more)));
  }

  // ---- buttons, told apart by name

  void OnclickEvent(int, Ref<Node> button) {
    const std::string& name = button->name;
    if (const int place = KeyOf(button); place > 0) OnclickNode(place);
    else if (name == "Esc") Close();
    else if (name == "updates") {
      // Uses the price and currency from the last drawing of the details. If the player has too
      // little, a message appears and nothing is sent.
      if (GameItemUtil::GetCapitalNum(capitalType_) < capitalValue_)
        return GameItemUtil::ShowSystemMessageByLanguage("capital_type_" + std::to_string(capitalType_));
      if (curNetObject_) Send(RaiseRune{VIEW_ID_STAMP_BOX, curNetObject_});
    } else if (name == "replace") {
      const Ref<NetView> box = NetObjectManager::GetView(VIEW_ID_STAMP_BOX);
      // The player may have clicked an empty slot since selecting the rune. Going back to the
      // rune's own slot makes the new one replace it.
      if (const int place = box && curNetObject_ ? box->IndexOf(curNetObject_) : 0; place > 0) positionId_ = place;
      OpenPanel(ChooseRune{.place = positionId_, .rune = curNetObject_});
    } else if (name == "Preview") OpenPanel(SeeTowerRunes{.kind = SeeTowerRunes::All});
  }
};
REGISTER(RunestonesPanel);

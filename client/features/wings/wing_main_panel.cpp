/*
 * Lets the player pick a pair of growth wings, wake it, raise it and wear it. Choose sets the
 * selected pair, moves the listeners to it, updates isActive_ and redraws; ShowViews then fills
 * either the activation view or the attribute view. Requests leave through Send, and the answer is
 * seen as a property change on the wings, which NetObjectPropChangeCallback turns into sounds,
 * effects and a redraw. Automatic raising is a loop through that callback: each change of Exp
 * sends the next request until something clears isAutoPlay_.
 */
#include "effects/effect_manager.h"
#include "figures/ui_model.h"
#include "kits/companions/companion_cell.h"
#include "kits/companions/growth_shown.h"
#include "net/network_manager.h"
#include "net/things_in.h"
#include "records/companions.h"
#include "records/equipment.h"
#include "tables/effects.h"
#include "tables/property_texts.h"
#include "tables/skills.h"
#include "things/things.h"
#include "ui/effects/ui_effect.h"
#include "ui/items/tips_util.h"
#include "ui/motion/on_show.h"
#include "ui/openings/companions.h"
#include "ui/panel.h"
#include "ui/red_points/red_points.h"
#include "ui/widgets/node_looks.h"

struct WingMainPanelManifest {
  WIDGET(LoopVerticalScrollView, VerticalScrollView, DevelopMainItemCell, "VerticalScrollView");
  WIDGET(UIModel, RawImage, "RawImage");
  WIDGET(Rect, effect, "effect");
  WIDGET(Rect, upgradeEffect, "upgradeEffect");
  WIDGET(Rect, activate, "activate");  // for wings that aren't awake yet
  WIDGET(Rect, line, "activate/attribute");  // the template for all lines
  WIDGET(Rect, ActiveContent, "activate/ScrollView/Viewport/ActiveContent");
  WIDGET(Rect, attribute, "attribute");  // for wings that are awake
  WIDGET(Rect, AttributeContent, "attribute/ScrollView/Viewport/AttributeContent");
  WIDGET(Rect, star, "attribute/star");
  WIDGET(Rect, SkillExample, "attribute/SkillExample");
};

// Wings that the player raises, step by step or automatically. The player wears one pair.
class WingMainPanel : public UIBase {
  HANDLER(OnClickEvent);  // for all buttons, told apart by name
  WingMainPanelManifest ui;
  Ref<NetObject> player_ = MainPlayer();
  // A cell's index in the scroll view is the index in this list, so new wings are added at the end
  // and the order must not change without a redraw of the view.
  std::vector<Ref<NetObject>> wingNetList_;
  Ref<NetObject> wings_;  // the selected wings; kept for the next opening
  // isActive_ is a copy made by GetGrowthUpgradeCfg. It keeps the state from before a change,
  // which the property callback needs to tell waking from growing.
  bool isActive_ = false, isAutoPlay_ = false;
  // The skill that ShowLeftSkillInfo handled last; a click on "icon" shows its tips.
  int curSkillId_ = 0;
  // Listeners on the selected wings, held apart from those in Register because they move with each
  // choice.
  Subscriptions followed_;

  void Init() override {
    ReadManifest(ui);
    FollowRedPoints(node);
    wingNetList_ = ThingsIn(VIEW_ID_GROWTH_BOX, [](auto& thing) { return Companion(thing).Is(Companion::Wings); });
    ui.VerticalScrollView->SetHandler({this, &WingMainPanel::ItemShowHandler});
  }
  void OnStart() override {
    ui.VerticalScrollView->Resume(int(wingNetList_.size()));
    // Choose would return at once for the pair that is already selected, so a kept selection is
    // drawn directly.
    if (wings_) ShowViews();
    else if (!wingNetList_.empty()) Choose(wingNetList_.front());
  }
  void Register() override {
    if (Ref<NetView> box = NetObjectManager::GetView(VIEW_ID_GROWTH_BOX))
      Listen(box, {this, [this](Ref<NetView>, NetViewChangeTypes change, int, int, Ref<NetObject> thing) {
        if (change == NetViewChangeTypes::Add && Companion(thing).Is(Companion::Wings)) wingNetList_.push_back(thing);
      }});
    Listen(player_, prop::Wing, {this, [this] {
      if (wings_) ShowWhetherWorn();
    }});
    // The number of items owned is part of the cost display, so a change in the bag redraws the
    // views.
    Listen(VIEW_ID_EQUIP_BAG, {this, [this] {
      if (wings_) ShowViews();
    }});
    // UnRegister ended the listeners on the kept wings, so they are set again here.
    Follow();
  }
  void UnRegister() override { followed_.EndAll(); }
  void OnDisable() override { isAutoPlay_ = false; }  // otherwise it would spend items unseen
  void Follow() {
    // Ends the old listeners first: the former wings no longer trigger redraws, and a repeated
    // call for the same wings doesn't make each change count twice.
    followed_.EndAll();
    if (!wings_) return;
    followed_.Listen(wings_, {this, &WingMainPanel::NetObjectPropChangeCallback});
    followed_.Listen<AddedProperties>(wings_, {this, [this] {
      if (isActive_) ShowGains(Companion(wings_));
    }});
  }
  void NetObjectPropChangeCallback(Ref<NetObject>, const std::string& name, const Variant&, const Variant&) {
    constexpr int stronger = 30000100, rises = 30000101, wakes = 8000019, grows = 8000020;
    if (name == prop::FightPower) {
      PlayAudio(stronger);
      ShowPower();
    }
    if (name != prop::Exp && name != prop::Level) return;
    // Must be read before GetGrowthUpgradeCfg overwrites isActive_.
    const bool wasActive = isActive_;
    GetGrowthUpgradeCfg();
    PlayAudio(rises);
    // If the level change made the wings awake, the waking effect plays; if they were awake
    // before, the growing effect does. A change of Exp alone plays just the sound.
    if (name == prop::Level && isActive_)
      PlayUIEffect(wasActive ? grows : wakes, wasActive ? ui.upgradeEffect : ui.effect, SortTypeEnum::FRONT, true);
    ui.VerticalScrollView->Refresh();
    ShowViews();
    // The next automatic step waits for this change, so requests don't pile up.
    // GetGrowthUpgradeCfg above has already cleared isAutoPlay_ if the highest level is reached.
    if (name == prop::Exp && isAutoPlay_) SendUpgradeMsg();
  }

  // ---- the list of wings

  void ItemShowHandler(Ref<LoopViewPoolCell> cell, int index) {
    const Companion wings(wingNetList_.at(size_t(index)));
    if (!wings) return;
    auto row = cell.As<DevelopMainItemCell>();
    row->Show(wings, wings.IsActive(), wings.object == wings_);
    // The cell type is shared with other companions; these parts of it have no use for wings.
    for (const Ref<Text>& unused : {row->level, row->cellmanifest().text}) SetActive(unused, false);
    SetActive(row->cellmanifest().battle, false);
  }
  void Choose(const Ref<NetObject>& wings) {
    // Clicking the selected pair again changes nothing, so automatic raising goes on.
    if (wings == wings_ || !Companion(wings)) return;
    wings_ = wings;
    isAutoPlay_ = false;  // automatic raising was for the other wings
    Follow();
    // Must come before ShowViews, which picks the view by isActive_.
    GetGrowthUpgradeCfg();
    ui.VerticalScrollView->Refresh();
    ShowViews();
    const auto effect = ConfigManager::Get<EffectCfgLoader>()->GetConfig(Companion(wings).model->WingEffects);
    if (!effect) return;
    ui.RawImage->ChangeObjectModel(
        effect->AssetName, Format(EffectManager::effectBundlePath, {LowerCase(effect->AssetName)}));
    ui.RawImage->cameraPos({0, -1.41f, 0});
  }
  // Besides updating isActive_, it tells the player that the level is full and stops automatic
  // raising. Call it when the wings or their growth change, not in plain redraws, or the message
  // would repeat.
  void GetGrowthUpgradeCfg() {
    const Companion wings(wings_);
    isActive_ = wings.IsActive();
    if (!wings.IsHighest()) return;
    GameItemUtil::ShowSystemMessageByLanguage("等级已满");
    isAutoPlay_ = false;
  }

  // ---- the selected wings

  bool IsWorn(const NetObject& wings) const { return player_->Get(prop::Wing) == wings.ConfigID(); }
  // The property holds a config ID, so the worn pair is found by ID and not by object. Needs
  // selected wings, as do ShowPower and ShowViews; the listeners in Register check that first.
  void ShowWhetherWorn() { SetGrey({ui.attribute->node, "combat_state/button_combat"}, IsWorn(*wings_)); }
  void ShowPower() { SetText({node, "fighting/Value"}, wings_->Get(prop::FightPower)); }
  void ShowViews() {
    const Companion wings(wings_);
    SetActive(ui.activate, !isActive_);
    SetActive(ui.attribute, isActive_);
    if (isActive_) ShowAttribute(wings);
    else ShowActivation(wings);
    SetText({node, "ModelName"}, wings.Name());
    SetLanguageTextFormat(
        {node, "stage"}, "PanelTextTools_44", {GetLanguageText("public_num_" + std::to_string(wings.level->JieNum))});
    ShowPower();
    ShowWhetherWorn();
    ShowLeftSkillInfo(wings);
    GameItemUtil::SetPanelAllRedPoint(Ref<Node>(node), wings.model->ID);
  }
  void ShowLines(const Ref<Rect>& content, const std::vector<GrowthLine>& lines) const {
    ShowCopies(content->node, ui.line->node, int(lines.size()));
    ShowGrowth(content, lines, "increase");
    // Both views copy the same template line, but a gain beside the value makes sense just for
    // wings that are awake.
    for (auto& line : content->node->Children()) SetActive({line, "increase"}, content == ui.AttributeContent);
  }
  void ShowGains(const Companion& wings) const {  // the current values are in the same rows of the record
    // PromiseOf puts the gain of the next step in value. The loop moves it to more and then writes
    // the current value in its place, so the order of the two assignments matters: a gain of "5"
    // becomes "+5" beside, for example, "120". Lines, gains and record are read with the same
    // index.
    std::vector<GrowthLine> lines = PromiseOf(wings);
    const std::vector<int64_t> gains = wings.Gains();
    const auto has = AddedProperties::Of(wings.object);
    for (size_t i = 0; i < lines.size(); ++i) {
      lines[i].more = "+" + lines[i].value;
      lines[i].value = GameItemUtil::GetProStr(GameItemUtil::GetPropertyType(gains[i]), has[int(i)].value);
    }
    ShowLines(ui.AttributeContent, lines);
  }
  void RefreshSchedule(const Companion& wings, const Ref<Rect>& view) {
    ShowProgress({view->node, "schedule/Slider"}, {view->node, "schedule/value"}, wings.object->Get(prop::Exp),
        wings.level->UpgradeExp);
  }
  // Returns false and draws nothing when the step's item has no row in the item table. "consume"
  // shows the price of one step, "possess" the number the player has.
  static bool ShowCost(const Companion& wings, const Ref<Rect>& view) {
    const ItemInfo step = wings.StepItem();
    const auto item = GameItemUtil::GetItemMainCfg(step.configid);
    if (!item) return false;
    for (auto& [part, count] : {std::pair("consume", int64_t(step.number)), {"possess", CountOf(step.configid)}}) {
      const Ref<Node> place = view->node->Find(std::string("consume_item/") + part);
      SetPhoto({place, "item_icon"}, item->SmallPhoto);
      SetTextFormat({place, "value"}, "X{0}", {count});
    }
    return true;
  }
  void ShowActivation(const Companion& wings) {
    if (!wings.Promise()) return;
    ShowLines(ui.ActiveContent, PromiseOf(wings));
    RefreshSchedule(wings, ui.activate);
    const std::string id = wings.model->skillBagArray.empty() ? "" : wings.model->skillBagArray.front();
    if (id.empty()) return;
    const auto skill = FindSkill(ParseInt(id));
    if (!skill) return LogInfo("找不到该技能ID:" + id);
    SetPhoto({ui.activate->node, "skill/icon"}, skill->SkillIcon);
    SetText({ui.activate->node, "skill/Text"}, GetLanguageText("skill_description_" + id));
    if (ShowCost(wings, ui.activate))
      SetActive({ui.activate->node, "button_activate/redPoint"}, CountOf(wings.StepItem().configid) >= 1);
  }
  void ShowAttribute(const Companion& wings) {
    ShowGains(wings);
    // Sibling indexes start at 0, so a StarNum of 3 lights the stars 0, 1 and 2.
    for (auto& star : ui.star->node->Children()) SetActive({star, "show"}, star->SiblingIndex() < wings.level->StarNum);
    RefreshSchedule(wings, ui.attribute);
    ShowCost(wings, ui.attribute);
    // At the highest level the progress, the cost and both raising buttons disappear. Below it,
    // the raising buttons and button_suspend take turns, depending on isAutoPlay_.
    const bool rises = !wings.IsHighest();
    for (const char* part : {"schedule/Slider", "schedule/value", "consume_item"})
      SetActive({ui.attribute->node, part}, rises);
    SetActive({ui.attribute->node, "button_suspend"}, isAutoPlay_);
    for (const char* button : {"button_litre", "button_automation"})
      SetActive({ui.attribute->node, button}, rises && !isAutoPlay_);
  }
  void ShowLeftSkillInfo(const Companion& wings) {
    for (const std::string& id : wings.model->skillBagArray) {
      SetActive(ui.SkillExample, true);
      const auto skill = FindSkill(curSkillId_ = ParseInt(id));
      if (!skill) return;
      const bool knows = CompanionSkills::Has(wings.object, &CompanionSkills::skill, curSkillId_);
      SetText({ui.SkillExample->node, "Text"}, GetLanguageText(knows ? "PetMainPanel_text_2" : "PetMainPanel_text_1"));
      SetPhoto({ui.SkillExample->node, "icon"}, skill->SkillIcon);
    }
  }

  // ---- buttons

  void OnClickEvent(int, Ref<Node> button) {
    // Rows of the list are recognised by index before any name is compared; other buttons act on
    // the selected wings.
    if (const int index = ui.VerticalScrollView->GetIndex(button); index >= 0)
      return Choose(wingNetList_[size_t(index)]);
    const Companion wings(wings_);
    if (!wings) return;
    const std::string& name = button->name;
    if (name == "icon" && FindSkill(curSkillId_)) TipsUtil::OnlyShowTipsByID(curSkillId_);
    if (name == "item_icon") TipsUtil::OnlyShowTipsByID(wings.StepItem().configid);
    // Waking and raising use the same request, so both buttons share one path.
    if (name == "button_activate" || name == "button_litre") SendUpgradeMsg();
    if (name == "button_automation") {
      // Switched on before the request, because SendUpgradeMsg switches it off again when items
      // are short. In the other order it would stay on without any request under way.
      SetAuto(true);
      SendUpgradeMsg();
    }
    if (name == "button_suspend") SetAuto(false);
    if (name == "button_combat") Send(BringCompanion{wings.Slot()});
    if (name != "button_perfusion") return;
    if (isActive_) OpenPanel(SeeFood{.bag = wings.View(), .slot = wings.Slot()});
    else GameItemUtil::ShowSystemMessageByLanguage("Pet_ui_1");
  }
  // Redraws so that button_suspend and the raising buttons change places; they are part of the
  // attribute view, so wings that aren't awake need no redraw.
  void SetAuto(bool on) {
    isAutoPlay_ = on;
    if (isActive_) ShowAttribute(Companion(wings_));
  }
  void SendUpgradeMsg() {
    const Companion wings(wings_);
    const ItemInfo takes = wings.StepItem();
    // An ID of 0 means that the step has no item, and no request is sent.
    if (takes.configid == 0) return;
    if (CountOf(takes.configid) >= takes.number) return Send(RaiseCompanion{VIEW_ID_GROWTH_BOX, wings.Slot()});
    // Reached when the bag holds too few, such as 4 of 5 needed: the player gets a message, and
    // automatic raising ends here.
    GameItemUtil::ShowSystemMessageByLanguage("PanelTextTools_94");
    SetAuto(false);
  }
};
REGISTER(WingMainPanel);

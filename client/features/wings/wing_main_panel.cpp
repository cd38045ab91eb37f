#include "figures/render_rotation.h"
#include "figures/show_models.h"
#include "kits/companions/companion.h"
#include "kits/companions/companion_cell.h"
#include "kits/companions/growth_shown.h"
#include "net/network_manager.h"
#include "net/things_in.h"
#include "records/companions.h"
#include "records/equipment.h"
#include "tables/property_texts.h"
#include "tables/skills.h"
#include "ui/effects/ui_effect.h"
#include "ui/items/item_slot.h"
#include "ui/items/tips_util.h"
#include "ui/motion/on_show.h"
#include "ui/openings/companions.h"
#include "ui/panel.h"
#include "ui/red_points/red_points.h"
#include "ui/widgets/node_looks.h"

struct WingMainPanelManifest {
  WIDGET(LoopVerticalScrollView, VerticalScrollView, DevelopMainItemCell);
  WIDGET(RenderRotation, RawImage);
  WIDGET(Text, ModelName);
  WIDGET(Text, stage);
  WIDGET(Text, fighting);
  WIDGET(Rect, effect);
  WIDGET(Rect, upgradeEffect);

  WIDGET(Rect, activate);  // the side of wings that don't grow yet
  WIDGET(Rect, ActiveContent);
  WIDGET(Rect, activeSkill);     // "icon" and "Text"
  WIDGET(Rect, activeSchedule);  // "Slider" and "value"
  WIDGET(Rect, activeItem);      // "consume" and "possess"
  WIDGET(TriggerListener, button_activate);

  WIDGET(Rect, attribute);  // and of those that do
  WIDGET(Rect, AttributeContent);
  WIDGET(Rect, star);
  WIDGET(Rect, SkillExample);
  WIDGET(Rect, schedule);
  WIDGET(Rect, consume_item);
  WIDGET(TriggerListener, button_litre);
  WIDGET(TriggerListener, button_automation);
  WIDGET(TriggerListener, button_suspend);
  WIDGET(TriggerListener, button_combat);
  WIDGET(TriggerListener, button_perfusion);
};

// Wings that grow with the player, step by step or for as long as there is something to feed them. One pair of them is
// seen on him.
class WingMainPanel : public UIBase {
  HANDLER(OnPetClick);
  HANDLER(OnItemClick);  // what a step takes
  HANDLER(OnSkillClick);

  using Wing = Ref<NetObject>;
  enum PET_TYPE { none, att, upgrade };  // the side that was shown last
  WingMainPanelManifest ui;
  Ref<NetObject> m_player = MainPlayer();
  std::vector<Wing> m_wingNetList;
  Wing m_curPetNetObject;
  PET_TYPE pettype = none;
  bool m_isAutoPlay = false;
  int m_curSkillId = 0;
  ItemInfo m_itemInfo;
  Subscriptions chosen_;

  void Init() override {
    ReadManifest(ui);
    FollowRedPoints(node);
    ui.VerticalScrollView->SetHandler({this, &WingMainPanel::ItemShowHandler});
    for (auto& once : {ui.button_activate, ui.button_litre})
      SetBtnClick(once, {this, [this](int, Ref<Node>) { SendUpgradeMsg(); }});
    SetBtnClick(ui.button_automation, {this, [this](int, Ref<Node>) {
      m_isAutoPlay = true;
      SendUpgradeMsg();
      SetButtonState();
    }});
    SetBtnClick(ui.button_suspend, {this, [this](int, Ref<Node>) {
      m_isAutoPlay = false;
      SetButtonState();
    }});
    SetBtnClick(ui.button_combat, {this, [this](int, Ref<Node>) {
      if (m_curPetNetObject) Send(BringCompanion{Companion(m_curPetNetObject).Slot()});
    }});
    SetBtnClick(ui.button_perfusion, {this, [this](int, Ref<Node>) {
      const Companion wing(m_curPetNetObject);
      if (!wing || !IsActive(wing)) return GameItemUtil::ShowSystemMessageByLanguage("Pet_ui_1");
      OpenPanel(SeeFood{.bag = wing.View(), .slot = wing.Slot()});
    }});
  }
  void OnStart() override {
    m_wingNetList = Wings();
    ui.VerticalScrollView->Resume(int(m_wingNetList.size()));
    if (!m_curPetNetObject && !m_wingNetList.empty()) Choose(m_wingNetList.front());
  }
  void Register() override {
    Listen(m_player, prop::Wing, {this, &WingMainPanel::ShowBattle});
    if (Ref<NetView> box = NetObjectManager::GetView(VIEW_ID_GROWTH_BOX))
      Listen(box, {this, [this](Ref<NetView>, NetViewChangeTypes change, int, int, Ref<NetObject>) {
        if (change != NetViewChangeTypes::Add) return;
        m_wingNetList = Wings();
        ui.VerticalScrollView->ResumeInPlace(int(m_wingNetList.size()));
        if (!m_curPetNetObject && !m_wingNetList.empty()) Choose(m_wingNetList.front());
      }});
  }

  static std::vector<Wing> Wings() {
    constexpr int wings = 3;
    return ThingsIn(VIEW_ID_GROWTH_BOX, [](auto& thing) {
      const Companion its(thing);
      return its && its.model->NPCType == wings;
    });
  }
  static bool IsActive(const Companion& wing) { return wing.level->UpgradeType > 1; }

  // ---- the list

  void ItemShowHandler(Ref<LoopViewPoolCell> cell, int index) {
    const Companion wing(m_wingNetList.at(size_t(index)));
    if (!wing) return;
    auto& its = cell.As<DevelopMainItemCell>()->cellmanifest();
    cell->node->name = std::to_string(wing.model->ID);
    SetActive({cell->node, "chosen"}, wing.object == m_curPetNetObject);
    SetPhoto(its.equipIcon, wing.model->Photo);
    SetPhoto(its.frame, Format("quality_{0}", {wing.model->color}));
    SetText(its.nameText, wing.Name());
    SetActive(its.lockTran, !IsActive(wing));
    for (const Ref<Text>& unused : {its.level, its.text}) SetActive(unused, false);
    SetActive(its.battle, false);
    ShowRedPoint(cell, wing.model->ID);
  }
  void OnPetClick(int, Ref<Node> cell) {
    const int index = ui.VerticalScrollView->GetIndex(cell);
    if (index < 0 || index >= int(m_wingNetList.size()) || m_wingNetList[size_t(index)] == m_curPetNetObject) return;
    Choose(m_wingNetList[size_t(index)]);
    ui.VerticalScrollView->Refresh();
  }
  void Choose(const Wing& wing) {
    m_curPetNetObject = wing;
    chosen_.EndAll();
    chosen_.Listen(wing, {this, &WingMainPanel::NetObjectPropChangeCallback});
    chosen_.Listen<AddedProperties>(wing, {this, [this] {
      const Companion its(m_curPetNetObject);
      if (IsActive(its)) ShowGains(its);
    }});
    GetGrowthUpgradeCfg();
    SetRightAndMiddleInfoShow();
    ShowWing(ui.RawImage, Companion(wing).model->ID, uiName);
    SetText(ui.fighting, wing->Get(prop::FightPower));
  }

  // ---- the chosen ones

  void GetGrowthUpgradeCfg() {
    const bool isHighest = Companion(m_curPetNetObject).IsHighest();
    if (isHighest) {
      GameItemUtil::ShowSystemMessageByLanguage("等级已满");
      m_isAutoPlay = false;
    }
    SetButtonState();
    SetActive(ui.consume_item, !isHighest);
    SetActive(ui.schedule, !isHighest);
  }
  void SetButtonState() {
    const bool isHighest = m_curPetNetObject && Companion(m_curPetNetObject).IsHighest();
    SetActive(ui.button_suspend, m_isAutoPlay);
    for (auto& button : {ui.button_automation, ui.button_litre}) SetActive(button, !m_isAutoPlay && !isHighest);
  }
  void SetRightAndMiddleInfoShow() {
    const Companion wing(m_curPetNetObject);
    const bool isActive = IsActive(wing);
    SetActive(ui.activate, !isActive);
    SetActive(ui.attribute, isActive);
    pettype = isActive ? upgrade : att;
    if (isActive) ShowAttribute(wing);
    else ShowActivation(wing);
    SetText(ui.ModelName, wing.Name());
    SetLanguageTextFormat(
        ui.stage, "PanelTextTools_44", {GameItemUtil::GetLanguage("public_num_" + std::to_string(wing.level->JieNum))});
    SetGrey(ui.button_combat, m_player->Get(prop::Wing) == wing.model->ID);
    ShowLeftSkillInfo(wing);
    GameItemUtil::SetPanelAllRedPoint(Ref<Node>(node), wing.model->ID);
  }
  void ShowBattle() {
    if (m_curPetNetObject && m_player->Get(prop::Wing) == m_curPetNetObject->ConfigID())
      SetGrey(ui.button_combat, true);
  }

  void ShowActivation(const Companion& wing) {
    if (wing.Gains().empty()) return;
    ShowPromise(wing, ui.ActiveContent);
    ShowProgressOf(wing, ui.activeSchedule);
    const auto& skills = wing.model->skillBagArray;
    if (skills.empty() || skills[0].empty()) return;
    const auto skill = FindSkill(ParseInt(skills[0]));
    if (!skill) return LogInfo("找不到该技能ID:" + skills[0]);
    SetPhoto({ui.activeSkill->node, "icon"}, skill->SkillIcon);
    SetText({ui.activeSkill->node, "Text"}, GetLanguageText("skill_description_" + skills[0]));
    ShowCost(ui.activeItem, wing);
    SetActive({ui.button_activate->node, "redPoint"}, m_itemInfo.configid > 0 && CountOf(m_itemInfo.configid) >= 1);
  }
  void ShowAttribute(const Companion& wing) {
    ShowGains(wing);
    for (auto& star : ui.star->node->Children()) SetActive({star, "lit"}, star->SiblingIndex() < wing.level->StarNum);
    ShowProgressOf(wing, ui.schedule);
    ShowCost(ui.consume_item, wing);
  }
  void ShowGains(const Companion& wing) {
    const auto gains = wing.Gains();
    const auto given = GameItemUtil::GainsOf(wing.object, AddedProperties::Record, 1);
    const auto lines = ShowChildren(ui.AttributeContent->node, int(gains.size()));
    for (size_t i = 0; i < gains.size(); ++i) {
      SetText({lines[i], "attribute_name"}, GameItemUtil::GetPropertyLanguage(gains[i]).value_or(""));
      SetText({lines[i], "value"}, i < given.size() ? given[i].amount : "0");
      SetText({lines[i], "increase"}, "+" + GameItemUtil::GetProStr(gains[i]));
    }
  }
  void ShowCost(const Ref<Rect>& place, const Companion& wing) {
    m_itemInfo = wing.StepItem();
    ShowStepItem(m_itemInfo, place);
  }
  void ShowLeftSkillInfo(const Companion& wing) {  // of several the last one
    for (const std::string& id : wing.model->skillBagArray) {
      SetActive(ui.SkillExample, true);
      m_curSkillId = ParseInt(id);
      const auto skill = FindSkill(m_curSkillId);
      if (!skill) return;
      const bool knows = CompanionSkills::Has(wing.object, &CompanionSkills::skill, m_curSkillId);
      SetText({ui.SkillExample->node, "Text"}, GetLanguageText(knows ? "PetMainPanel_text_2" : "PetMainPanel_text_1"));
      SetPhoto({ui.SkillExample->node, "icon"}, skill->SkillIcon);
    }
  }

  // ---- steps

  void SendUpgradeMsg() {
    if (!m_curPetNetObject || m_itemInfo.configid == 0) return;
    if (CountOf(m_itemInfo.configid) >= m_itemInfo.number)
      return Send(RaiseCompanion{VIEW_ID_GROWTH_BOX, Companion(m_curPetNetObject).Slot()});
    GameItemUtil::ShowSystemMessageByLanguage("PanelTextTools_94");
    m_isAutoPlay = false;
    SetButtonState();
  }
  void NetObjectPropChangeCallback(Ref<NetObject> wing, const std::string& name, const Variant&, const Variant&) {
    constexpr int step = 30000101, power = 30000100, wakes = 8000019, rises = 8000020;
    if (name == prop::FightPower) {
      PlayAudio(power);
      SetText(ui.fighting, wing->Get(prop::FightPower));
    }
    if (name != prop::Exp && name != prop::Level) return;
    GetGrowthUpgradeCfg();
    PlayAudio(step);
    if (name == prop::Level && IsActive(Companion(wing))) {
      if (pettype == upgrade) PlayUIEffect(rises, ui.upgradeEffect, SortTypeEnum::FRONT, true);
      if (pettype == att) PlayUIEffect(wakes, ui.effect, SortTypeEnum::FRONT, true);
    }
    ui.VerticalScrollView->Refresh();
    SetRightAndMiddleInfoShow();
    if (m_isAutoPlay && name == prop::Exp) SendUpgradeMsg();
  }

  void OnItemClick(int, Ref<Node>) {
    if (m_itemInfo.configid > 0) TipsUtil::OnlyShowTipsByID(m_itemInfo.configid);
  }
  void OnSkillClick(int, Ref<Node>) {
    if (FindSkill(m_curSkillId)) TipsUtil::OnlyShowTipsByID(m_curSkillId);
  }
};
REGISTER(WingMainPanel);

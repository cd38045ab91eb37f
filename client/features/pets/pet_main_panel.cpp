#include "behaviour/links/hyperlink_manager.h"
#include "figures/render_rotation.h"
#include "figures/render_texture_manager.h"
#include "kits/companions/companion.h"
#include "kits/companions/feeding.h"
#include "kits/companions/companion_cell.h"
#include "kits/companions/growth_shown.h"
#include "net/network_manager.h"
#include "net/things_in.h"
#include "records/companions.h"
#include "records/equipment.h"
#include "tables/bosses.h"
#include "tables/property_texts.h"
#include "tables/skills.h"
#include "ui/buttons/auto_buy_item.h"
#include "ui/effects/ui_effect.h"
#include "ui/items/consume_helper.h"
#include "ui/items/item_slot.h"
#include "ui/items/tips_util.h"
#include "ui/motion/on_show.h"
#include "ui/openings/companions.h"
#include "ui/panel.h"
#include "ui/red_points/red_points.h"
#include "ui/text/time_left.h"
#include "ui/widgets/node_looks.h"

struct PetFoodCellManifest {
  WIDGET(Rect, equip);    // a slot, which feeds
  WIDGET(Rect, Employ);   // there is some
  WIDGET(Slider, slider);
};
class PetFoodCell : public CellOf<PetFoodCellManifest> {};
REGISTER(PetFoodCell);

struct PetMainPanelManifest {
  WIDGET(LoopVerticalScrollView, VerticalScrollView, DevelopMainItemCell);
  WIDGET(RenderRotation, RawImage);
  WIDGET(Text, ModelName);
  WIDGET(Text, stage);
  WIDGET(Text, fighting);
  WIDGET(Rect, effect);
  WIDGET(Rect, upgradeEffect);

  WIDGET(Rect, activate);  // the side of a pet that has to be won over first
  WIDGET(Rect, ActiveContent);
  WIDGET(Rect, activeSkill);
  WIDGET(Rect, activeSchedule);  // "Slider" and "value"
  WIDGET(Rect, activeItem);      // "consume" and "possess"
  WIDGET(TriggerListener, button_activate);
  WIDGET(TriggerListener, Renewal_button);
  WIDGET(TriggerListener, buy_button);

  WIDGET(Rect, attribute);  // the side of one that goes along and grows
  WIDGET(Rect, AttributeContent);
  WIDGET(Rect, star);
  WIDGET(Rect, skill);
  WIDGET(Rect, schedule);
  WIDGET(Rect, consume_item);
  WIDGET(Text, cant_up_text);
  WIDGET(TriggerListener, button_litre);
  WIDGET(TriggerListener, button_automation);
  WIDGET(TriggerListener, button_suspend);
  WIDGET(Rect, combat_state);
  WIDGET(TriggerListener, button_combat);
  WIDGET(Rect, combating);

  WIDGET(AutoBuyItem, m_autoBuy);
  WIDGET(TriggerListener, button_perfusion);  // all treats
  WIDGET(LoopHorizontalScrollView, VerticalScrollViewPer, PetFoodCell);
};

// The player's pets: won over and raised step by step, one of them taken along, all of them fed. Opened with the id of
// a pet, it shows that one.
class PetMainPanel : public UIBase {
  HANDLER(OnPetClick);
  HANDLER(OnImageClick);  // of the food
  HANDLER(OnItemClick);   // what a step takes
  HANDLER(OnSkillClick);
  HANDLER(OnLockClick);

  using Pet = Ref<NetObject>;
  enum PET_TYPE { none, att, upgrade };  // the side that was shown last
  PetMainPanelManifest ui;
  Ref<NetObject> m_player = MainPlayer();
  std::vector<Pet> m_petNetList;  // of those with the same picture one
  int m_selectIndex = -1;
  Pet m_curPetNetObject;
  PET_TYPE pettype = none;
  bool m_isAutoPlay = false;
  int m_curSkillId = 0, shownModel = 0, fedLast = 0;
  std::vector<Row<CommonGrowthFosterCfg>> m_curTypeList;
  Subscriptions pets;

  void Init() override {
    m_curTypeList = Feeding::FoodOf(Fed::Pets);
    ReadManifest(ui);
    FollowRedPoints(node);
    ui.VerticalScrollView->SetHandler({this, &PetMainPanel::ItemShowHandler});
    ui.VerticalScrollViewPer->SetHandler({this, &PetMainPanel::OnItemShow});
    SetBtnClick(ui.button_automation, {this, [this](int, Ref<Node>) {
      SetButtonState(true);
      StartRoutine(SendUpgradeMsg());
    }});
    SetBtnClick(ui.button_suspend, {this, [this](int, Ref<Node>) { SetButtonState(false); }});
    for (auto& once : {ui.button_activate, ui.button_litre})
      SetBtnClick(once, {this, [this](int, Ref<Node>) {
        SetButtonState(false);
        StartRoutine(SendUpgradeMsg());
      }});
    SetBtnClick(ui.button_combat, {this, [this](int, Ref<Node>) {
      if (m_curPetNetObject) Send(BringCompanion{Companion(m_curPetNetObject).Slot()});
    }});
    SetBtnClick(ui.Renewal_button, {this, [this](int, Ref<Node>) {
      if (const Companion pet(m_curPetNetObject); pet) OpenPanel(ExtendPet{.thing = pet.model->GrowthItem});
    }});
    SetBtnClick(ui.buy_button, {this, [](int, Ref<Node>) {
      constexpr int shopOfPets = 17000026;
      HyperlinkManager::BeginHyperlink(shopOfPets);
    }});
    SetBtnClick(ui.button_perfusion, {this, [this](int, Ref<Node>) {
      const Companion pet(m_curPetNetObject);
      if (!pet || !pet.IsActive()) return GameItemUtil::ShowSystemMessageByLanguage("Pet_ui_1");
      OpenPanel(SeeFood{.bag = pet.View(), .slot = pet.Slot()});
    }});
  }
  void OnStart() override {
    const auto [wanted] = Given<int>();
    m_petNetList = PetsToList();
    m_selectIndex = GetCombatPetIndex(m_player->Get(prop::CutePet));
    if (Data().Count() == 1 && wanted != 0) m_selectIndex = GetCombatPetIndex(wanted);
    SetButtonState(false);
    fedLast = shownModel = 0;
    ui.VerticalScrollView->Resume(int(m_petNetList.size()), m_selectIndex);
    ui.VerticalScrollViewPer->Resume(int(m_curTypeList.size()));
    ShowPetNetObje();
  }
  void Register() override {
    Listen(m_player, prop::CutePet, {this, [this] {
      ui.VerticalScrollView->Refresh();
      SetRightAndMiddleInfoShow();
    }});
    Listen(VIEW_ID_EQUIP_BAG, {this, [this] {
      SetRightAndMiddleInfoShow();
      ui.VerticalScrollViewPer->Refresh();
    }});
    Listen<FosterCounts>(m_player, {this, [this] { ui.VerticalScrollViewPer->Refresh(); }});
    if (Ref<NetView> box = NetObjectManager::GetView(VIEW_ID_GROWTH_BOX))
      Listen(box, {this, [this](Ref<NetView>, NetViewChangeTypes, int, int, Ref<NetObject>) { ListAgain(); }});
    FollowPets();
  }
  void FollowPets() {
    pets.EndAll();
    for (const Pet& pet : Pets()) {
      pets.Listen(pet, {this, &PetMainPanel::NetObjectPropChangeCallback});
      pets.Listen<AddedProperties>(pet, {this, &PetMainPanel::SetRightAndMiddleInfoShow});
    }
  }
  void OnClose() override {
    SetButtonState(false);
    StopAllRoutines();
    pets.EndAll();
    ClearRenderTexture();
  }

  // ---- the list

  static std::vector<Pet> Pets() {
    constexpr int pet = 2;
    return ThingsIn(VIEW_ID_GROWTH_BOX, [](auto& thing) {
      const Companion whom(thing);
      return whom && whom.model->NPCType == pet;
    });
  }
  // Of two with the same picture, one that comes for some days and one that stays, who is there or would stay.
  static bool HideOrShow(const Companion& pet, const std::vector<Pet>& all) {
    for (const Pet& each : all) {
      const Companion other(each);
      if (other.model->ID == pet.model->ID || other.model->Photo != pet.model->Photo) continue;
      if (pet.IsTimed()) return !other.IsActive() && pet.IsActive();
      return !other.IsActive() || pet.IsActive();
    }
    return true;
  }
  static std::vector<Pet> PetsToList() {
    const std::vector<Pet> all = Pets();
    std::vector<Pet> listed = all;
    std::erase_if(listed, [&](const Pet& pet) { return !HideOrShow(Companion(pet), all); });
    return listed;
  }
  int GetCombatPetIndex(int id) const {  // that one; else the first active one, else the first
    auto found = std::ranges::find(m_petNetList, id, [](const Pet& pet) { return pet->ConfigID(); });
    if (found == m_petNetList.end())
      found = std::ranges::find_if(m_petNetList, [](const Pet& pet) { return Companion(pet).IsActive(); });
    return found == m_petNetList.end() ? 0 : int(found - m_petNetList.begin());
  }
  void ListAgain() {  // somebody has come, or takes the place of his like
    m_petNetList = PetsToList();
    auto shown = std::ranges::find(m_petNetList, m_curPetNetObject);
    if (shown != m_petNetList.end()) m_selectIndex = int(shown - m_petNetList.begin());
    m_selectIndex = std::clamp(m_selectIndex, 0, std::max(0, int(m_petNetList.size()) - 1));
    ui.VerticalScrollView->ResumeInPlace(int(m_petNetList.size()));
    FollowPets();
    ShowPetNetObje();
  }

  static std::string StageText(int rank) {
    return GameItemUtil::GetLanguageThenFormat(
        "PanelTextTools_44", {GameItemUtil::GetLanguage("public_num_" + std::to_string(rank))});
  }
  void ItemShowHandler(Ref<LoopViewPoolCell> cell, int index) {
    const Companion pet(m_petNetList.at(size_t(index)));
    if (!pet) return;
    auto& its = cell.As<DevelopMainItemCell>()->cellmanifest();
    SetActive({cell->node, "chosen"}, index == m_selectIndex);
    SetPhoto(its.equipIcon, pet.model->Photo);
    SetPhoto(its.frame, Format("quality_{0}", {pet.model->color}));
    SetPhoto(its.bg, "quality_bg_" + std::to_string(pet.model->color));
    SetTextForColor(its.nameText, pet.Name(), pet.model->color);
    SetActive(its.lockTran, !pet.IsActive());
    SetActive(its.battle, m_player->Get(prop::CutePet) == pet.model->ID);
    const int64_t until = pet.IsTimed() ? pet.object->Get(prop::EnableTime) : 0;
    SetActive(its.text, until > ServerTimeManager::GetServerTime());
    if (until > ServerTimeManager::GetServerTime())
      ShowTimeLeft(its.text, until, {.form = TimeForm::UnitsAbove0, .onOver = {this, &PetMainPanel::ListAgain}});
    SetTextForColor(its.level, StageText(std::max(1, pet.level->JieNum)), pet.model->color);
    ShowRedPoint(cell, pet.model->ID);
  }
  void OnPetClick(int, Ref<Node> cell) {
    const int index = ui.VerticalScrollView->GetIndex(cell);
    if (index < 0) return;
    SetButtonState(false);
    StopAllRoutines();
    m_selectIndex = index;
    ui.VerticalScrollView->Refresh();
    ShowPetNetObje();
  }

  // ---- the shown one

  void ShowPetNetObje() {
    m_curPetNetObject = m_petNetList.empty() ? nullptr : m_petNetList[size_t(m_selectIndex)];
    const Companion pet(m_curPetNetObject);
    if (!pet) return;
    TellHighest(pet);
    SetRightAndMiddleInfoShow();
    if (std::exchange(shownModel, pet.model->ID) == pet.model->ID) return;
    const Vec3 place = ConfigManager::Get<BossCloneLoader>()->GetRenderPos(pet.model->ID);
    if (place == Vec3(0)) LogInfo("No BossCloneCfg :" + std::to_string(pet.model->ID));
    ClearRenderTexture();
    ui.RawImage->SetRenderObject(RenderTextureManager::RenderMultiEntity(
        NetObjectManager::CreateClientObject(pet.model->ID), place, Vec3(0), uiName, place == Vec3(0)));
  }
  void TellHighest(const Companion& pet) {
    if (!pet.IsHighest()) return;
    GameItemUtil::ShowSystemMessageByLanguage("system_92002052");
    SetButtonState(false);
  }

  void SetRightAndMiddleInfoShow() {
    const Companion pet(m_curPetNetObject);
    if (!pet) return;
    const bool isActive = pet.IsActive();
    SetActive(ui.activate, !isActive);
    SetActive(ui.attribute, isActive);
    SetActive(ui.combat_state, isActive);
    pettype = isActive ? upgrade : att;
    if (isActive) ShowRightAttributeInfo(pet);
    else ShowRightActiveInfo(pet);

    SetText(ui.ModelName, pet.Name());
    SetText(ui.stage, StageText(pet.level->JieNum));
    SetText(ui.fighting, pet.object->Get(prop::FightPower));
    const bool goesAlong = m_player->Get(prop::CutePet) == pet.model->ID;
    SetActive(ui.button_combat, !goesAlong);
    SetActive(ui.combating, goesAlong);
    GameItemUtil::SetPanelAllRedPoint(Ref<Node>(node), pet.model->ID);
  }
  void ShowSkill(const Ref<Rect>& place, const Companion& pet) {
    auto& skills = pet.model->skillBagArray;
    auto skill = skills.empty() ? nullptr : FindSkill(ParseInt(skills[0]));
    if (!skills.empty() && !skill) LogInfo("找不到该技能ID:" + skills[0]);
    if (skill) SetPhoto({place->node, "icon"}, skill->SkillIcon);
    for (const std::string& id : skills) {
      m_curSkillId = ParseInt(id);
      if (!FindSkill(m_curSkillId)) break;
    }
  }

  void ShowRightActiveInfo(const Companion& pet) {
    ShowPromise(pet, ui.ActiveContent);
    ShowProgressOf(pet, ui.activeSchedule);
    ShowSkill(ui.activeSkill, pet);
    ShowStepItem(pet.StepItem(), ui.activeItem);
    for (auto& part : {ui.buy_button, ui.Renewal_button}) SetActive(part, pet.IsTimed());
    SetActive(ui.button_activate, !pet.IsTimed());
    for (auto& part : {ui.activeSchedule, ui.activeItem}) SetActive(part, !pet.IsTimed());
  }
  void ShowRightAttributeInfo(const Companion& pet) {
    const auto gains = pet.Gains();
    const auto given = GameItemUtil::GainsOf(pet.object, AddedProperties::Record, 1);
    const auto lines = ShowChildren(ui.AttributeContent->node, int(given.size()));
    for (size_t i = 0; i < given.size(); ++i) {
      SetText({lines[i], "attribute_name"}, given[i].name);
      SetText({lines[i], "value"}, given[i].amount);
      SetText({lines[i], "increase"}, i < gains.size() ? "+" + GameItemUtil::GetProStr(gains[i]) : "");
    }
    for (auto& star : ui.star->node->Children()) SetActive({star, "lit"}, star->SiblingIndex() < pet.level->StarNum);
    ShowProgressOf(pet, ui.schedule);
    ShowSkill(ui.skill, pet);
    ShowStepItem(pet.StepItem(), ui.consume_item);
    SetActive(ui.cant_up_text, pet.IsTimed());
    SetActive(ui.consume_item, !pet.IsHighest());
    SetActive(ui.button_suspend, m_isAutoPlay);
    SetActive(ui.button_automation, !m_isAutoPlay && !pet.IsTimed() && !pet.IsHighest());
  }

  // ---- steps

  void SetButtonState(bool isOn) {
    m_isAutoPlay = isOn;
    SetActive(ui.button_suspend, isOn);
    SetActive(ui.button_automation, !isOn);
  }
  void Ask() {
    if (const Companion pet(m_curPetNetObject); pet) Send(RaiseCompanion{VIEW_ID_GROWTH_BOX, pet.Slot()});
  }
  Routine SendUpgradeMsg() {
    const ItemInfo step = m_curPetNetObject ? Companion(m_curPetNetObject).StepItem() : ItemInfo();
    if (step.configid == 0) co_return;
    if (CountOf(step.configid) < step.number) {
      if (!ui.m_autoBuy || ui.m_autoBuy->State == 0) {
        SetButtonState(false);
        GameItemUtil::ShowSystemMessageByLanguage("PanelTextTools_94");
        TipsUtil::OnlyShowTipsByID(step.configid);
        co_return;
      }
      GameItemUtil::TryAutoBuyItem(step.configid, step.number);
    }
    co_await Seconds(0.1);
    Ask();
  }

  void NetObjectPropChangeCallback(Ref<NetObject>, const std::string& name, const Variant&, const Variant&) {
    if (!node->IsActive()) return;
    if (name == prop::FightPower && m_curPetNetObject) SetText(ui.fighting, m_curPetNetObject->Get(prop::FightPower));
    if (name == prop::EnableTime) ListAgain();
    if ((name != prop::Exp && name != prop::Level) || !m_curPetNetObject) return;
    const Companion pet(m_curPetNetObject);
    TellHighest(pet);
    if (name == prop::Level) {
      constexpr int wakes = 8000019, rises = 8000020, sound = 30000100;
      PlayAudio(sound);
      if (pet.IsActive() && pettype == upgrade) PlayUIEffect(rises, ui.upgradeEffect, SortTypeEnum::FRONT, true);
      if (pet.IsActive() && pettype == att) PlayUIEffect(wakes, ui.effect, SortTypeEnum::FRONT, true);
      ListAgain();
      return;
    }
    constexpr int sound = 30000101;
    PlayAudio(sound);
    SetRightAndMiddleInfoShow();
    if (m_isAutoPlay) StartRoutine(SendUpgradeMsg());
  }

  void OnItemClick(int, Ref<Node>) {
    if (const Companion pet(m_curPetNetObject); pet) TipsUtil::OnlyShowTipsByID(pet.StepItem().configid);
  }
  void OnSkillClick(int, Ref<Node>) { TipsUtil::OnlyShowTipsByID(m_curSkillId); }
  void OnLockClick(int, Ref<Node>) { GameItemUtil::ShowSystemMessageByLanguage("PetMainPanel_text_20"); }

  // ---- food for all of them

  void OnItemShow(Ref<LoopViewPoolCell> cell, int index) {
    auto& its = cell.As<PetFoodCell>()->ui;
    const CommonGrowthFosterCfg& food = *m_curTypeList.at(size_t(index));
    const int64_t count = CountOf(food.ConsumeItem);
    const std::string number = std::to_string(count);
    ShowItem(its.equip, FindLook(food.ConsumeItem),
        count < 1 ? Format("<color={0}>{1}</color>", {GameItemUtil::GetLanguage("words_color_2"), number}) : number);
    SetActive(its.Employ, count > 0);
    SetActive(its.slider, food.ID == fedLast);
    const int fed = Feeding::GetFosterLevel(food.ID);
    SetSlider(its.slider, food.MaxCount > 0 ? float(fed) / float(food.MaxCount) : 0);
    SetTextFormat({its.slider->node, "Text"}, "{0}/{1}", {fed, food.MaxCount});
  }
  void OnImageClick(int, Ref<Node> place) {
    const int index = ui.VerticalScrollViewPer->GetIndex(place);
    if (index < 0) return;
    const CommonGrowthFosterCfg& food = *m_curTypeList[size_t(index)];
    fedLast = food.ID;
    if (CountOf(food.ConsumeItem) < 1) TipsUtil::OnlyShowTipsByID(food.ConsumeItem);
    else Send(FosterCompanions{food.ID});
  }
};
REGISTER(PetMainPanel);

#include "entity/base/base_entity.h"
#include "features/marriage/couple.h"
#include "features/marriage/couple_growth.h"
#include "figures/ui_model.h"
#include "net/network_manager.h"
#include "properties/marriage.h"
#include "records/weddings.h"
#include "tables/marriage.h"
#include "tables/named.h"
#include "tables/skills.h"
#include "ui/effects/ui_effect.h"
#include "ui/items/item_slot.h"
#include "ui/items/tips_util.h"
#include "ui/motion/on_show.h"
#include "ui/panel.h"
#include "ui/widgets/node_looks.h"

struct FairyChildrenPanelManifest {
  WIDGET(Rect, chilldrenParent);        // a row for each
  WIDGET(UIModel, childModel);
  WIDGET(Text, childName);
  WIDGET(Text, childJieNumText);
  WIDGET(Rect, childIcon1);             // what stands for the child
  WIDGET(Rect, beActivatedImg);         // it is still to come
  WIDGET(Rect, skillBagParent);
  WIDGET(Rect, addPropTrans);
  WIDGET(LoopHorizontalScrollView, fightPowerLHSV, CouplePowerCell);
  WIDGET(Rect, activatedArea);          // before the first one comes
  WIDGET(Text, maleHeartLockText);
  WIDGET(Text, femaleHeartLockText);
  WIDGET(Rect, activationItem);
  WIDGET(TriggerListener, activeChildBtn);
  WIDGET(Rect, updateArea);             // it grows
  WIDGET(Rect, starParentTrans);
  WIDGET(Slider, babyExpSlider);
  WIDGET(Text, babyExpText);
  WIDGET(Rect, growthItem);
  WIDGET(TriggerListener, upBabyBtn);
  WIDGET(TriggerListener, oneKeyUpBabyBtn);
  WIDGET(Rect, waitBeActivateArea);     // another one has to grow up first
  WIDGET(Rect, topLevelArea);           // it has grown up
  WIDGET(Rect, effect);
};

// The children of a couple: they come one after the other, grow with what they are fed, and make their parents
// stronger.
class FairyChildrenPanel : public UIBase {
  HANDLER(ShowOrHideTwoContent);
  HANDLER(OnClickChildDetailBtn);
  HANDLER(ClickForShowSkillInfo);
  FairyChildrenPanelManifest ui;
  Ref<MarryBabyCfgLoader> children = ConfigManager::Get<MarryBabyCfgLoader>();
  Ref<MarryBabyPopCfgLoader> levels = ConfigManager::Get<MarryBabyPopCfgLoader>();
  bool isOneKeyState = false;  // one meal after the other
  int currentChildStep = 1;  // the one that is shown
  static constexpr int readyLock = 20;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.upBabyBtn, {this, [this](int, Ref<Node>) {
      SendUpLevelMsg();
      SetOneKeyState(false);
    }});
    SetBtnClick(ui.oneKeyUpBabyBtn, {this, [this](int, Ref<Node>) {
      SetOneKeyState(!isOneKeyState);
      if (isOneKeyState) SendUpLevelMsg();
    }});
    SetBtnClick(ui.activeChildBtn, {this, [this](int, Ref<Node>) { DoClickForActivateChild(); }});
    constexpr float tall = 1.6f;  // on their stage, which is made for grown-ups
    ui.childModel->onFinish.Add({this, [this] { ui.childModel->modelEntity()->node->SetLocalScale(Vec3(tall)); }});
    const auto girls = Girls();
    const auto rows = ShowChildren(ui.chilldrenParent->node, int(girls.size()));
    for (size_t i = 0; i < rows.size(); ++i) {
      rows[i]->name = std::to_string(girls[i]->ID);
      SetText({rows[i], "Text"}, GameItemUtil::GetItemName(girls[i]->itemID));
    }
  }
  void OnStart() override {
    SetOneKeyState(false);
    SetActive(ui.chilldrenParent, true);
    ShowLocks();
    currentChildStep = 1;
    ShowChild();
  }
  void Register() override {
    Listen(MainPlayer(), prop::baby_step, {this, [this] {
      Celebrate(30000100);
      ShowChild();
    }});
    Listen(MainPlayer(), prop::baby_level, {this, [this] {
      Celebrate(30000101);
      ShowChild();
    }});
    Listen(MainPlayer(), prop::baby_exp, {this, [this] {
      ShowExperience();
      if (isOneKeyState) StartRoutine(WaitTime());
    }});
    Listen(VIEW_ID_EQUIP_BAG, Named::BabyMilk, {this, &FairyChildrenPanel::ShowFood});
    Listen(VIEW_ID_EQUIP_BAG, Named::BabyBasket, {this, &FairyChildrenPanel::ShowLocks});
  }
  void Celebrate(int sound) {
    constexpr int rises = 8000087;
    PlayAudio(sound);
    PlayUIEffect(rises, ui.effect, SortTypeEnum::FRONT, true);
  }

  std::vector<Row<MarryBabyCfg>> Girls() const {  // boys are none yet
    constexpr int girl = 0;
    return children->GetSameSexChild()[girl];
  }
  static int CurrentStep() { return Couple::Own("baby_step"); }
  static int Level() { return Couple::Own("baby_level"); }
  bool HasGrownUp() const { return currentChildStep < CurrentStep(); }
  Row<MarryBabyCfg> Shown() const { return children->GetCurrentStepChild(currentChildStep); }
  Row<MarryBabyPropCfg> RowAt(int level) const {
    return levels->GetChildPropByStepAndLevel(Shown()->ActiveID, level, HasGrownUp());
  }

  void ShowChild() {
    auto child = Shown();
    if (!child) return;
    for (auto& row : ui.chilldrenParent->node->Children()) SetActive({row, "chosen"}, KeyOf(row) == child->ID);
    SetText(ui.childName, GameItemUtil::GetItemName(child->itemID));
    ShowItem(ui.childIcon1, child->itemID);
    ui.childModel->ChangeNetObjModel(NetObjectManager::CreateClientObject(child->ID), false);

    const int stage = CurrentStep() < 1 || currentChildStep > CurrentStep() ? 0
        : HasGrownUp()                                                      ? 10
                                                                            : Level() % 100 / 10;
    SetText(ui.childJieNumText,
        GameItemUtil::GetLanguageThenFormat(
            "companion_rank", {GetLanguageText("public_num_" + std::to_string(stage))}));
    ShowGains();
    ShowSkills(*child);
    SetActive(ui.activatedArea, CurrentStep() < 1 && currentChildStep == 1);
    SetActive(ui.updateArea, currentChildStep == CurrentStep());
    SetActive(ui.topLevelArea, HasGrownUp());
    SetActive(ui.waitBeActivateArea, currentChildStep > CurrentStep() && currentChildStep > 1);
    if (HasGrownUp()) SetOneKeyState(false);
    LightUp(ui.starParentTrans->node, Level() % 10);
    ShowExperience();
    ShowFood();
  }
  void ShowGains() {
    auto now = RowAt(Level());
    if (!now) return;
    auto next = HasGrownUp() ? nullptr : RowAt(Level() + 1);
    const bool hasBegun = Level() > 0;
    ShowGainSteps(ui.addPropTrans->node,
        {hasBegun ? now->addPropList : PackedGains(),
            hasBegun ? next ? next->addPropList : PackedGains() : now->addPropList});
    ShowCouplePower(ui.fightPowerLHSV, hasBegun ? now->addPropList : PackedGains());
  }
  int LearnedSkills(const MarryBabyCfg& child) const {  // all of them once she has grown up, none before she comes
    auto all = levels->GetBabyLevelsList(child.ActiveID);
    if (!all || currentChildStep > CurrentStep()) return 0;
    return int(std::ranges::count_if(
        *all, [this](auto& row) { return (HasGrownUp() || row.Level <= Level()) && !row.Skill.empty(); }));
  }
  void ShowSkills(const MarryBabyCfg& child) {
    SetActive(ui.beActivatedImg, CurrentStep() < currentChildStep);
    const auto skills = SplitList(child.SkillBag, ',');
    const auto places = ShowChildren(ui.skillBagParent->node, int(skills.size()));
    const int learned = LearnedSkills(child);
    for (size_t i = 0; i < places.size(); ++i) {
      auto skill = FindSkill(ParseInt(skills[i]));
      places[i]->name = skills[i];
      SetPhoto({places[i], "skill_icon"}, skill ? skill->SkillIcon : "");
      SetGrey({places[i], "skill_icon"}, int(i) >= learned);
    }
  }
  void ShowExperience() {
    auto row = HasGrownUp() ? nullptr : RowAt(Level());
    if (!row) return;
    const int has = Couple::Own("baby_exp");
    SetText(ui.babyExpText, Format("{0}/{1}", {has, row->UpgradeExp}));
    SetSlider(ui.babyExpSlider, row->UpgradeExp < 1 ? 1 : std::min(1.0f, float(has) / float(row->UpgradeExp)));
  }
  void ShowFood() {
    const int64_t bottles = CountOf(Named::BabyMilk);
    ShowItem(ui.growthItem, FindLook(Named::BabyMilk), std::to_string(bottles));
  }
  void ShowLocks() {
    ShowItem(ui.activationItem, FindLook(Named::BabyBasket), std::to_string(CountOf(Named::BabyBasket)));
    const bool isMan = Couple::Own("Sex") == Couple::Man;
    SetText(isMan ? ui.maleHeartLockText : ui.femaleHeartLockText,
        Format("{0}/{1}", {Couple::Own("love_lock"), readyLock}));
    SetText(isMan ? ui.femaleHeartLockText : ui.maleHeartLockText,
        Format("{0}/{1}", {Couple::Own("lover_lol"), readyLock}));
  }
  static bool MayCome() {
    return (Couple::Own("love_lock") >= readyLock && Couple::Own("lover_lol") >= readyLock) ||
        CountOf(Named::BabyBasket) > 0;
  }

  void ShowOrHideTwoContent() {  // the girls, under their heading
    const bool isShown = !ui.chilldrenParent->node->IsActiveSelf();
    SetActive(ui.chilldrenParent, isShown);
    if (isShown) {
      currentChildStep = children->GetThisChildStep(Girls().empty() ? nullptr : Girls().front());
      ShowChild();
    }
  }
  void OnClickChildDetailBtn(int, Ref<Node> row) {
    const int step = children->GetThisChildStep(children->GetItemInfoByID(KeyOf(row)));
    if (step > 0) {
      currentChildStep = step;
      ShowChild();
    }
  }
  void ClickForShowSkillInfo(int, Ref<Node> place) { TipsUtil::OnlyShowTipsByID(KeyOf(place)); }

  void DoClickForActivateChild() {
    if (!MayCome()) return GameItemUtil::ShowSystemMessageByLanguage("system_92002004");
    Send(WakeChild());
  }
  void SetOneKeyState(bool on) {
    isOneKeyState = on;
    SetCaption(ui.oneKeyUpBabyBtn, GetLanguageText(on ? "HeartLockPanel_2" : "HeartLockPanel_1"));
  }
  Routine WaitTime() {
    co_await Seconds(0.1);
    SendUpLevelMsg();
  }
  void SendUpLevelMsg() {
    if (HasGrownUp()) {
      GameItemUtil::ShowSystemMessageByLanguage("GradeMainUIPanel_2");
    } else if (CountOf(Named::BabyMilk) > 0) {
      return Send(RaiseChild());
    } else {
      TipsUtil::OnlyShowTipsByID(Named::BabyMilk);
      GameItemUtil::ShowSystemMessageByLanguage("BeautyPanel_7");
    }
    SetOneKeyState(false);
  }
};
REGISTER(FairyChildrenPanel);

struct BabyProgressPanelManifest {
  WIDGET(Text, maleHeartLockText);
  WIDGET(Text, femaleHeartLockText);
};
// How far both heart locks are: a child comes when they are far enough.
class BabyProgressPanel : public UIBase {
  BabyProgressPanelManifest ui;
  void Init() override { ReadManifest(ui); }
  void OnStart() override {
    const bool isMan = Couple::Own("Sex") == Couple::Man;
    SetText(isMan ? ui.maleHeartLockText : ui.femaleHeartLockText, Couple::Own("love_lock"));
    SetText(isMan ? ui.femaleHeartLockText : ui.maleHeartLockText, Couple::Own("lover_lol"));
  }
};
REGISTER(BabyProgressPanel);

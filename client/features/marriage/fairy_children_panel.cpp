/*
 * Shows a couple's children and sends the requests to wake and feed them. Init() builds the list
 * of rows, and OnStart() then selects the first child; a click on a row selects another. The shown
 * child is kept as its place in the order of birth, and comparing that place with the player's
 * "baby_step" tells whether it is unborn, growing or grown up. Requests change nothing on the
 * screen by themselves: the server changes the player's properties, and ShowChanges() redraws from
 * them. A small second panel shows the two heart locks.
 */
#include "features/marriage/couple.h"
#include "features/marriage/couple_growth.h"
#include "figures/ui_model.h"
#include "net/network_manager.h"
#include "platform/scene/scene.h"
#include "properties/marriage.h"
#include "records/weddings.h"
#include "tables/marriage.h"
#include "tables/named.h"
#include "tables/skills.h"
#include "things/things.h"
#include "ui/items/tips_util.h"
#include "ui/look/narrow_layout.h"
#include "ui/motion/on_show.h"
#include "ui/panel.h"
#include "ui/widgets/node_looks.h"

struct FairyChildrenPanelManifest {
  WIDGET(Rect, chilldrenParent);        // contains the headings, and a row for each child
  WIDGET(Rect, childrenOneContent);     // the template of a heading; `childrenTwoContent`: of a child's row
  WIDGET(Rect, childrenTwoContent);
  WIDGET(Rect, skillBagParent);
  WIDGET(Rect, addPropTrans);
  WIDGET(Text, maleHeartLockText);
  WIDGET(Text, femaleHeartLockText);
  WIDGET(TriggerListener, activeChildBtn);
  WIDGET(UIModel, childModel);
  WIDGET(Text, childJieNumText);
  WIDGET(Text, childName);
  WIDGET(LoopHorizontalScrollView, fightPowerLHSV, RoleMainFightPowerCell);
  WIDGET(Rect, beActivatedImg);         // shown if the child isn't born yet
  WIDGET(Rect, activatedArea);          // shown before the first child is born
  WIDGET(Rect, updateArea);             // shown while the child grows
  WIDGET(Rect, waitBeActivateArea);     // shown if another child must grow up first
  WIDGET(Rect, topLevelArea);           // shown if the child has grown up
  WIDGET(Slider, babyExpSlider);
  WIDGET(Text, babyExpText);
  WIDGET(Rect, starParentTrans);
  WIDGET(TriggerListener, upBabyBtn);
  WIDGET(TriggerListener, oneKeyUpBabyBtn);
  WIDGET(Image, oneKeyUpImg);
  WIDGET(Text, itemCountText);
  WIDGET(SImage, childIcon1);           // `childIcon1` to `childIcon3` are pictures for the child
  WIDGET(SImage, childIcon2);
  WIDGET(SImage, childIcon3);
};

// The children of a couple. They are born one by one, grow when they are fed, and make their parents stronger.
class FairyChildrenPanel : public UIBase {
  FIELD(Ref<Sprite>, stopImg);  // the button's picture while auto-feeding is off
  FIELD(Ref<Sprite>, autoImg);  // the button's picture while auto-feeding is on
  HANDLER(OnClickChildDetailBtn);
  HANDLER(ShowOrHideTwoContent);
  HANDLER(ClickShowChildIconInfo);
  HANDLER(ClickForShowSkillInfo);
  HANDLER(ClickShowUpChildItemInfo);
  FairyChildrenPanelManifest ui;
  Ref<MarryBabyCfgLoader> childCfgLoader_ = ConfigManager::Get<MarryBabyCfgLoader>();
  Ref<MarryBabyPopCfgLoader> childPropLoader_ = ConfigManager::Get<MarryBabyPopCfgLoader>();
  Refs<Node> childGirl_;  // the rows of girls; there are no boys yet
  AutoRaise raises_;                  // feeds the child automatically
  // Counts from 1 in the order of birth, on the same scale as "baby_step". Shown(), RowAt() and
  // HasGrownUp() all depend on it, so it must be set before anything is drawn.
  int shownChild_ = 1;          // the child that is shown
  // The level that both heart locks need for a birth without a basket.
  static constexpr int readyLock = 20;

  void Init() override {
    ReadManifest(ui);
    raises_ = {ui.oneKeyUpBabyBtn, "HeartLockPanel_1", "HeartLockPanel_2", ui.oneKeyUpImg, stopImg, autoImg};
    SetBtnClick(ui.activeChildBtn, {this, [this] { DoClickForActivateChild(); }});
    // Feeding by hand also ends auto-feeding. The request goes first, and the switch is turned off
    // after it.
    SetBtnClick(ui.upBabyBtn, {this, [this] {
      SendUpLevelMsg();
      raises_.Turn(false);
    }});
    SetBtnClick(ui.oneKeyUpBabyBtn, {this, [this] {
      // Switching on sends just the first request. The following ones start in ShowChanges(), each
      // after an answer from the server.
      if (raises_.Turn(!raises_.isOn)) SendUpLevelMsg();
    }});
    // The rows must exist before OnStart(), which marks the chosen one among them.
    SetChildrenViewInfo();
  }
  void OnStart() override {
    SetHeartLockState();
    ShowChildDetailInfo(childCfgLoader_->GetCurrentStepChild(1));
  }
  void Register() override {
    Listen(MainPlayer(), {this, &FairyChildrenPanel::ShowChanges});
    Listen(VIEW_ID_EQUIP_BAG, Named::BabyMilk, {this, &FairyChildrenPanel::ShowMilk});
  }
  void ShowMilk() { SetText(ui.itemCountText, CountOf(Named::BabyMilk)); }
  // A hidden panel must not go on spending milk.
  void OnDisable() override { raises_.Turn(false); }

  static int CurrentStep() { return Couple::Own("baby_step"); }
  static int Level() { return Couple::Own("baby_level"); }
  // Children before the current step are done: at step 3 the first and second have grown up, and
  // the third is growing.
  bool HasGrownUp() const { return shownChild_ < CurrentStep(); }
  Row<MarryBabyCfg> Shown() const { return childCfgLoader_->GetCurrentStepChild(shownChild_); }
  // Dereferences Shown(), so shownChild_ must belong to a row of the table. The last argument
  // tells the loader that the child has grown up.
  Row<MarryBabyPropCfg> RowAt(int level) const {
    return childPropLoader_->GetChildPropByStepAndLevel(Shown()->ActiveID, level, HasGrownUp());
  }
  std::string NameOf(const MarryBabyCfg& child) const { return GetLanguageText(Format("name_{0}", {child.itemID})); }

  // ---- the list of children

  Ref<Node> AddTo(const Ref<Rect>& pattern, const std::string& name, const char* caption, const std::string& text) {
    // The name carries the key of the row. For a child it is the ID, which KeyOf() gives back when
    // the row is clicked or marked as chosen.
    Ref<Node> row = NarrowLayout::CopyInto(ui.chilldrenParent->node, pattern->node);
    row->name = name;
    row->SetActive(true);
    SetText({row, caption}, text);
    return row;
  }
  void SetChildrenViewInfo() {
    constexpr int girl = 0;
    // This heading is created but stays hidden; the one named "0", like the index of the girls, is
    // visible.
    AddTo(ui.childrenOneContent, "1", "Out/Text", GetLanguageText("FairyChildrenPanel_1"))->SetActive(false);
    AddTo(ui.childrenOneContent, "0", "Out/Text", GetLanguageText("FairyChildrenPanel_2"));
    const auto girls = childCfgLoader_->GetSameSexChild()[girl];
    for (auto& child : girls)
      childGirl_.push_back(AddTo(ui.childrenTwoContent, std::to_string(child->ID), "In/Text", NameOf(*child)));
  }
  void ShowOrHideTwoContent(int eventType, Ref<Node>) {  // shows or hides the girls below their heading
    // The first row stands for the whole list: if it is hidden, a click opens the list, otherwise
    // it closes it. Deselecting the heading closes it in either case, and so does an empty list,
    // which protects the front() below.
    const bool isShown =
        eventType != int(PointerKind::Deselect) && !childGirl_.empty() && !childGirl_.front()->IsActiveSelf();
    for (auto& row : childGirl_) row->SetActive(isShown);
    if (!isShown) return;
    if (Ref<TriggerListener> first = childGirl_.front()->GetBelow<TriggerListener>()) first->DoSelect();
  }
  void OnClickChildDetailBtn(int, Ref<Node> button) {
    ShowChildDetailInfo(childCfgLoader_->GetItemInfoByID(KeyOf(button)));
  }

  // ---- the selected child

  void ShowChildDetailInfo(const Row<MarryBabyCfg>& child) {
    shownChild_ = childCfgLoader_->GetThisChildStep(child);
    // Step 0 means that the child has no place in the order, so nothing is drawn for it.
    if (shownChild_ == 0) return;
    for (auto& row : childGirl_) SetActive({row, "In/chosen"}, KeyOf(row) == child->ID);
    SetText(ui.childName, NameOf(*child));
    const ItemLook look = FindLook(child->itemID);
    for (auto& icon : {ui.childIcon1, ui.childIcon2, ui.childIcon3}) {
      if (!icon || look.photo.empty()) continue;
      SetPhoto(icon, look.photo);
      // ClickShowChildIconInfo() reads the item's ID back from this name, so picture and name must
      // change together.
      icon->node->name = std::to_string(child->itemID);
    }
    ui.childModel->objPos({0, 0.3f, 0});
    ui.childModel->cameraOrthographicSize(1.1f);
    ui.childModel->rotateEntity = false;
    // The model is made from the child's ID, whereas the pictures and the name use its itemID.
    ui.childModel->ChangeNetObjModel(NetObjectManager::CreateClientObject(child->ID), false);
    ShowState();
  }
  // Redraws what depends on step and level. It reads shownChild_, so ShowChildDetailInfo() sets
  // that first.
  void ShowState() {
    SetChildJieNum();
    ShowGrowth();
    SetChildSkillInfo();
    SwitchChildUpBtnState();
  }
  void SetChildJieNum() {
    // An unborn child shows stage 0 and a grown one stage 10. A growing child's stage is the tens
    // digit of its level: 123 gives 2, while LightUp() uses the last digit and lights 3 stars.
    SetText(ui.childJieNumText,
        StageText(CurrentStep() < 1 || shownChild_ > CurrentStep() ? 0
                : HasGrownUp()                                     ? 10
                                                                   : Level() % 100 / 10));
  }
  void ShowGrowth() {
    auto now = RowAt(Level());
    if (now) SetChildAddProp(*now);
    // Before the first level the rows already list the coming gains, but they don't count as power
    // yet.
    if (Level() < 1) ShowCouplePower(ui.fightPowerLHSV, {});
    else if (now) ShowCouplePower(ui.fightPowerLHSV, now->addPropList);
  }
  void SetChildAddProp(const MarryBabyPropCfg& now) {
    // A grown child has no next level, so ShowGain() receives no increase and hides the mark for
    // it.
    auto next = HasGrownUp() ? nullptr : RowAt(Level() + 1);
    const auto rows = ShowChildren(ui.addPropTrans->node, int(now.addPropList.size()));
    for (size_t i = 0; i < rows.size(); ++i) {
      if (Level() < 1) {
        ShowFirstGain(rows[i], {rows[i], "name"}, now.addPropList[i]);
      } else {
        // The next level may list fewer gains than this one; the test of the size keeps the index
        // in range.
        const bool rises = next && i < next->addPropList.size();
        ShowGain(rows[i], {rows[i], "name"}, {rows[i], "Image"}, now.addPropList[i],
            rises ? std::optional(next->addPropList[i]) : std::nullopt);
      }
    }
  }
  void SetChildSkillInfo() {
    SetActive(ui.beActivatedImg, CurrentStep() < shownChild_);
    auto levels = childPropLoader_->GetBabyLevelsList(Shown()->ActiveID);
    // Counts the levels reached that bring a skill. The skills in SkillBag are taken to be learned
    // in their order, so with 2 learned of 4 the first two are in colour and the others grey.
    const auto learned = !levels ? 0 : std::ranges::count_if(*levels, [](const MarryBabyPropCfg& row) {
      return row.Level <= Level() && !row.Skill.empty();
    });
    const auto skills = SplitList(Shown()->SkillBag, ',');
    const auto places = ShowChildren(ui.skillBagParent->node, int(skills.size()));
    for (size_t i = 0; i < places.size(); ++i) {
      auto skill = FindSkill(ParseInt(skills[i]));
      // A skill missing from the table hides its place but keeps its index. So the later places
      // still match the list in ClickForShowSkillInfo().
      places[i]->SetActive(bool(skill));
      if (!skill) continue;
      const Ref<Node> icon = places[i]->FindChild("skill_icon");
      SetPhoto(icon, skill->SkillIcon);
      SetActive(icon, true);
      SetActive({places[i], "skill_bg_icon"}, false);
      SetGrey(icon, int(i) >= learned);
    }
  }
  void SwitchChildUpBtnState() {
    // One of the four areas is visible at a time. At step 2 the first child shows the top level,
    // the second the feeding area, and the third waits. Before any birth the first child can be
    // woken and the others wait.
    const bool isFirst = CurrentStep() < 1 && shownChild_ == 1, grows = shownChild_ == CurrentStep();
    SetActive(ui.activatedArea, isFirst);
    SetActive(ui.updateArea, grows);
    SetActive(ui.topLevelArea, HasGrownUp());
    SetActive(ui.waitBeActivateArea, !isFirst && !grows && !HasGrownUp());
    if (!grows) return void(raises_.Turn(false));  // the button to stop it is hidden
    LightUp(ui.starParentTrans->node, Level());
    SetExpSliderValue();
  }
  void SetExpSliderValue() {
    // The milk is counted before the return below, so its number is also fresh for a grown child.
    ShowMilk();
    if (HasGrownUp()) return LogInfo("满级了");
    if (auto row = RowAt(Level()))
      ShowProgress(ui.babyExpSlider, ui.babyExpText, Couple::Own("baby_exp"), row->UpgradeExp);
  }
  void SetHeartLockState() {
    const int sex = Couple::Own("Sex");
    if (sex != Couple::Man && sex != Couple::Woman) return;
    // The texts belong to man and woman, not to player and partner. For a man with lock 15 whose
    // partner has 22, the male text is "15/20" and the female one "22/20".
    const auto [own, other] = sex == Couple::Man ? std::pair(ui.maleHeartLockText, ui.femaleHeartLockText)
                                                 : std::pair(ui.femaleHeartLockText, ui.maleHeartLockText);
    SetTextFormat(own, "{0}/{1}", {Couple::Own("love_lock"), readyLock});
    SetTextFormat(other, "{0}/{1}", {Couple::Own("lover_lol"), readyLock});
  }

  // ---- changes from the server

  void ShowChanges(Ref<NetObject>, const std::string& name, const Variant&, const Variant&) {
    constexpr int comes = 30000100, rises = 30000101;
    // Changes are ignored while the panel is hidden. The test of Shown() protects the functions
    // below, which dereference it.
    if (!node->IsActive() || !Shown()) return;
    if (name == prop::baby_step || name == prop::baby_level) {
      PlayAudio(name == prop::baby_step ? comes : rises);
      // A new step or level can change the stage, gains, skills and visible area, so everything is
      // redrawn; experience alone moves just the bar.
      ShowState();
    } else if (name == prop::baby_exp) {
      SetExpSliderValue();
      // This closes the loop of auto-feeding: request, change of experience, next request. It ends
      // once isOn is false, which MayRaise() sees to when the milk runs out.
      if (raises_.isOn) StartRoutine(raises_.Next(0.1, {this, &FairyChildrenPanel::SendUpLevelMsg}));
    }
  }

  // ---- requests to the server

  void DoClickForActivateChild() {
    // The lower lock decides: levels 25 and 19 aren't enough. A basket in the bag then replaces
    // the missing levels, and without one no request is sent.
    const bool isReady = std::min(Couple::Own("love_lock"), Couple::Own("lover_lol")) >= readyLock;
    if (!isReady && CountOf(Named::BabyBasket) < 1) return GameItemUtil::ShowSystemMessageByLanguage("system_92002004");
    Send(WakeChild());
  }
  void SendUpLevelMsg() {
    ShowMilk();
    // Both buttons and the automatic loop come through here, so the checks for a grown child and
    // for milk apply to each request.
    if (MayRaise(raises_, HasGrownUp(), Named::BabyMilk)) Send(RaiseChild());
  }

  void ClickShowChildIconInfo(int, Ref<Node> icon) { TipsUtil::OnlyShowTipsByID(KeyOf(icon)); }
  void ClickShowUpChildItemInfo() { TipsUtil::OnlyShowTipsByID(Named::BabyMilk); }
  void ClickForShowSkillInfo(int, Ref<Node> place) {
    if (!Shown()) return;
    const auto skills = SplitList(Shown()->SkillBag, ',');
    // As size_t a negative place becomes a huge number, so the one comparison below rejects it
    // too.
    const auto index = size_t(PlaceInRow(ui.skillBagParent, place));
    if (index < skills.size()) TipsUtil::OnlyShowTipsByID(ParseInt(skills[index]));
  }
};
REGISTER(FairyChildrenPanel);

struct BabyProgressPanelManifest {
  WIDGET(Text, maleHeartLockText);
  WIDGET(Text, femaleHeartLockText);
};
// Shows the levels of both heart locks. A child is born when they are high enough.
class BabyProgressPanel : public UIBase {
  HANDLER(ClickForCloseThisPanel);
  BabyProgressPanelManifest ui;
  void Init() override { ReadManifest(ui); }
  void OnStart() override {
    // "love_lock" is the player's own lock and "lover_lol" the partner's. The player's sex decides
    // which goes to which side; with another value both texts stay as they are.
    const int sex = Couple::Own("Sex"), own = Couple::Own("love_lock"), other = Couple::Own("lover_lol");
    if (sex != Couple::Man && sex != Couple::Woman) return;
    SetText(ui.maleHeartLockText, sex == Couple::Man ? own : other);
    SetText(ui.femaleHeartLockText, sex == Couple::Man ? other : own);
  }
  void ClickForCloseThisPanel() { Close(); }
};
REGISTER(BabyProgressPanel);

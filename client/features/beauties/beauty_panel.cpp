/*
 * Shows all allies and lets the player win, raise, equip, teach, feed and send into a fight the
 * selected one. Choose sets the selected object and its list index together; RefreshView then
 * derives the ally's state and draws the part of the window that fits it. Clicks send requests,
 * and the answers come back as changes of properties or views, which redraw through ShowAll.
 * Automatic raising uses the same circle: SendActiveMes sends a step, and the change of Exp it
 * causes schedules the next one. The table rows must be loaded first, since the selection, the
 * visible window and the pages are all indexes into them.
 */
#include "core/helpers/convert.h"
#include "core/helpers/transform_util.h"
#include "effects/effect_manager.h"
#include "entity/base/base_entity.h"
#include "figures/ui_model.h"
#include "kits/companions/beauty_panel_cell.h"
#include "kits/companions/companion_cell.h"
#include "kits/companions/feeding.h"
#include "kits/companions/growth_shown.h"
#include "net/network_manager.h"
#include "net/server_time_manager.h"
#include "records/companions.h"
#include "records/equipment.h"
#include "records/things.h"
#include "tables/bosses.h"
#include "tables/property_texts.h"
#include "tables/skills.h"
#include "ui/buttons/auto_buy_item.h"
#include "ui/buttons/auto_raise.h"
#include "ui/effects/ui_effect.h"
#include "ui/items/consume_helper.h"
#include "ui/items/quality.h"
#include "ui/items/tips_util.h"
#include "ui/motion/on_show.h"
#include "ui/openings/companions.h"
#include "ui/panel.h"
#include "ui/red_points/red_points.h"
#include "ui/text/time_left.h"
#include "ui/widgets/node_looks.h"

struct BeautyPanelManifest {
  WIDGET(LoopVerticalScrollView, m_LHSV, DevelopMainItemCell);
  WIDGET(UIModel, m_uimodel);
  WIDGET(Text, m_beautyName);
  WIDGET(Text, m_beautyRank);
  WIDGET(Rect, m_fightObj);
  WIDGET(Text, m_fighting);
  WIDGET(Rect, m_initiSkill);
  WIDGET(Rect, m_passiSkill);
  WIDGET(Rect, m_beautyProp);  // lines with "attribute_name", "value", and "describe", which contains "rise"
  WIDGET(Text, nextFightAdd);  // the fight power that the next step adds
  WIDGET(Rect, timlimitTrans);
  WIDGET(Text, timeLimitCountText);
  WIDGET(Rect, upgradeEffect);
  WIDGET(TriggerListener, m_combat);
  WIDGET(TriggerListener, m_PerfuSion);
  WIDGET(TriggerListener, m_EquipTrigger);
  WIDGET(TriggerListener, m_skillTrigger);
  WIDGET(TriggerListener, m_primordiaTrigger);
  WIDGET(Rect, beautyList);    // a page of four BeautyPanelCells
  WIDGET(TriggerListener, m_btnLeft);
  WIDGET(TriggerListener, m_btnRight);
  WIDGET(Rect, equipList);     // food for allies, from the third child on

  WIDGET(Rect, activationView, "activate");  // for an ally that the player doesn't have yet
  WIDGET(TriggerListener, m_activate);
  WIDGET(Slider, activeSlider);
  WIDGET(Text, activeText);
  WIDGET(SImage, m_actNeedIcon);
  WIDGET(Text, m_actneedCount);

  WIDGET(Rect, attributeView, "attribute");  // for an ally that the player has
  WIDGET(Slider, m_attributeExpSlider);
  WIDGET(Text, m_attributeExp);
  WIDGET(SImage, m_needIcon);
  WIDGET(Text, m_needCount);
  WIDGET(SImage, m_alneedIcon);
  WIDGET(Text, m_alneedCount);
  WIDGET(TriggerListener, m_Btnlitre);
  WIDGET(Text, m_litre);
  WIDGET(TriggerListener, m_BtnAutolitre);
  WIDGET(Image, m_BtnAutoButtonImage);
  WIDGET(Text, m_automation);
  WIDGET(AutoBuyItem, autoItem);
  WIDGET(TriggerListener, m_icontips_1);
  WIDGET(TriggerListener, m_icontips_2);
  WIDGET(TriggerListener, m_icontips_3);
};

// All allies: those that the player can win, and those to raise, equip, teach and take into fights. If it is opened
// with more than one value, the second is the ally to show.
class BeautyPanel : public UIBase {
  OPERATION(DoOpenPerfuSion);
  OPERATION(DoPrimordiaClick);
  HANDLER(OnBeautyPanelCellClick);
  HANDLER(DoLeftButton);
  HANDLER(DoRightButton);
  HANDLER(ClickShowWearEquipInfo);
  HANDLER(OnSkillClick);
  HANDLER(OnImageClick);        // a tap on food
  HANDLER(OnMountClickEvent);
  FIELD(Ref<Sprite>, autoImg);  // the button's pictures while auto-raise is off, and while it is on
  FIELD(Ref<Sprite>, stopImg);

  // TypeOf decides between these. Locked is an ally that the player doesn't hold; inactivated is
  // one still to be activated, or a timed one without time left. An activated ally gains levels,
  // and for ascend the next step is a rank, or she fights without being in a level row. None is
  // left for a held ally with any other row.
  enum Beauty_type { None, Locked, inactivated, activated, ascend };
  enum { activationRow = 1, levelRow = 2, ascendRow = 3 };  // values of UpgradeType
  static constexpr int four = 4;                            // allies in the visible part of the list, and on a page

  BeautyPanelManifest ui;
  // The rows in display order; listPlace_ and beautyPosListStartIndex_ are indexes into them.
  CommonModelCfgLoader::Rows modelCfgs_;
  Ref<NetObject> curBeauty_;  // for an ally that the player doesn't have, an object with only the ally's ID
  Beauty_type beautyType_ = None;
  // Outlives curBeauty_: when the ally's object is replaced, the new one is found through this
  // index.
  int listPlace_ = 0;  // the ally's index in the list of all
  // Pages count from 1, the start of the visible list from 0. They move separately: RefreshIcon
  // turns the page, MoveWindow shifts the list.
  int currentPage_ = 1, beautyPosListStartIndex_ = 0;
  // Set by a change of Level and used up by the next change of Exp.
  bool isLevelUp_ = false;
  ItemInfo itemInfo_;  // the item that the next step costs
  AutoRaise raises_;
  Ref<FeedingStrip> food_;
  Ref<EffectObject> effectObj_;  // shown on the ally's figure
  // Kept apart from the panel's other subscriptions because it must be rebuilt whenever an ally's
  // object is replaced.
  Subscriptions beauties_;

  void Init() override {
    ReadManifest(ui);
    FollowRedPoints(node);
    food_ = New<FeedingStrip>(ui.equipList, Fed::Allies);
    // Takes widgets out of the manifest, so it has to come after ReadManifest.
    raises_ = {ui.m_automation, "BeautyPanel_3", "BeautyPanel_14", ui.m_BtnAutoButtonImage, autoImg, stopImg};
    ui.m_LHSV->SetHandler({this, &BeautyPanel::OnItemShowHandle});
    // The effect is attached to the figure's node, so it waits until the figure has finished
    // loading.
    ui.m_uimodel->onFinish.Add({this, &BeautyPanel::SetEffect});
    // The action is copied into the handler, because the handler outlives this call.
    const auto click = [this](const Ref<TriggerListener>& button, auto act) {
      SetBtnClick(button, {this, [act] { act(); }});
    };
    // RefreshIcon ignores pages outside the range, so neither arrow needs a check.
    click(ui.m_btnRight, [this] { RefreshIcon(currentPage_ + 1); });
    click(ui.m_btnLeft, [this] { RefreshIcon(currentPage_ - 1); });
    click(ui.m_combat, [this] { DoCombat(); });
    for (auto& button : {ui.m_PerfuSion, ui.m_EquipTrigger}) click(button, [this] { DoOpenPerfuSion(); });
    click(ui.m_skillTrigger, [this] { OpenPanel(TeachAlly{.ally = curBeauty_}); });
    click(ui.m_primordiaTrigger, [this] { DoPrimordiaClick(); });
    for (auto& button : {ui.m_activate, ui.m_Btnlitre}) click(button, [this] { DoActivate(); });
    click(ui.m_BtnAutolitre, [this] {
      // Switching on sends the first step at once; changes of Exp start the others. Switching off
      // sends nothing.
      if (raises_.Turn(!raises_.isOn)) SendActiveMes();
    });
    for (auto& icon : {ui.m_icontips_1, ui.m_icontips_2, ui.m_icontips_3})
      click(icon, [this] { TipsUtil::OnlyShowTipsByID(itemInfo_.configid); });
  }
  // Also called when a timed ally's countdown ends, and so selects afresh.
  void OnStart() override {
    raises_.Turn(false);
    food_->Show();
    modelCfgs_ = ConfigManager::Get<CommonModelCfgLoader>()->GetBeauty();
    if (modelCfgs_.empty()) return;
    // Prefers the fighting ally, then the first one in the bag, then the first row of the table,
    // for which a client object is made. The steps below need one of them.
    curBeauty_ = BattleBeauty();
    if (!curBeauty_) curBeauty_ = NetObjectManager::GetNetObject(VIEW_ID_PET_BAG, 1);
    if (!curBeauty_) curBeauty_ = BeautyOf(modelCfgs_[0]->ID);
    // An ally without a row gives -1; 0 keeps the index valid.
    listPlace_ = std::max(0, PositionOf(curBeauty_->ConfigID()));
    ShowModel(true);
    RefreshView();
    RefreshIcon(1);
    ui.m_LHSV->Resume(int(modelCfgs_.size()));
    const int wanted = Data().Count() > 1 ? PositionOf(Data().GetInt(1)) : -1;
    // Rows 0 to 3 are on page 1, which is already shown. An ally in row 5, for example, needs page
    // 2.
    if (wanted >= four) RefreshIcon(2);
    if (wanted >= 0) Choose(wanted);
  }
  void Register() override {
    Listen(MainPlayer(), prop::FightPet, {this, [this] { ui.m_LHSV->Refresh(); }});
    // Both the cost of the next step and the food show how many items the player has.
    Listen(VIEW_ID_EQUIP_BAG, {this, [this] {
      RefreshView();
      food_->Show();
    }});
    for (auto id : {VIEW_ID_PET_BOX, VIEW_ID_PET_BAG})
      if (Ref<NetView> view = NetObjectManager::GetView(id))
        Listen(view, NetView::ViewCallback{this, [this](Ref<NetView>, NetViewChangeTypes, int, int, Ref<NetObject>) {
          // The subscriptions have to move to the new objects before anything is redrawn, or later
          // changes would go unnoticed.
          FollowBeauties();
          if (modelCfgs_.empty()) return;
          // An ally who joins or leaves the fight is a new object.
          curBeauty_ = BeautyOf(modelCfgs_[size_t(listPlace_)]->ID);
          ShowAll();
        }});
    FollowBeauties();
  }
  void UnRegister() override { beauties_.EndAll(); }
  // Steps of automatic raising spend items, so it ends when the panel is disabled.
  void OnDisable() override { raises_.Turn(false); }
  void FollowBeauties() {
    // Ending the old subscriptions first keeps an ally from being followed twice.
    beauties_.EndAll();
    for (auto& model : modelCfgs_)
      if (Ref<NetObject> beauty = HeldBeauty(model->ID)) {
        beauties_.Listen(beauty, {this, &BeautyPanel::NetObjectPropChangeCallback});
        beauties_.Listen<AddedProperties>(beauty, {this, &BeautyPanel::ShowAll});
      }
  }
  void NetObjectPropChangeCallback(Ref<NetObject>, const std::string& name, const Variant& before, const Variant&) {
    constexpr int wakes = 8000019, rises = 8000020, soundOfLevel = 30000100, soundOfStep = 30000101;
    if (!node->IsActive() || !curBeauty_) return;
    if (name == prop::Level) {
      isLevelUp_ = true;
      // The level before the change decides: from 1 to 2 plays the waking effect, from 2 to 3 the
      // rising one.
      PlayUIEffect(before.GetInt() > 1 ? rises : wakes, ui.upgradeEffect, SortTypeEnum::FRONT, true);
      PlayAudio(soundOfLevel);
      // The level reached ends in a rank step, which the player must start by hand.
      if (Companion(curBeauty_).level->UpgradeType == ascendRow) raises_.Turn(false);
    }
    if (name == prop::Exp) {
      // After a new level its own sound is already playing, so the step sound is left out once and
      // the flag is cleared.
      if (!std::exchange(isLevelUp_, false)) PlayAudio(soundOfStep);
      // This keeps automatic raising going: each change of Exp leads to the next step 0.05 seconds
      // later.
      if (raises_.isOn) StartRoutine(raises_.Next(0.05, {this, &BeautyPanel::SendActiveMes}));
    }
    if (name == prop::Level || name == prop::Exp || name == prop::FightPower || name == prop::EnableTime) ShowAll();
  }
  void ShowAll() {
    RefreshView();
    ui.m_LHSV->Refresh();
  }

  // ---- the list of allies

  static Ref<NetObject> BattleBeauty() { return NetObjectManager::GetNetObject(VIEW_ID_PET_BOX, 1); }
  // The fighting ally is in a view of her own, so she is checked before the bag is searched.
  static Ref<NetObject> HeldBeauty(int id) {
    if (Ref<NetObject> beauty = BattleBeauty(); beauty && beauty->ConfigID() == id) return beauty;
    const Ref<NetView> bag = NetObjectManager::GetView(VIEW_ID_PET_BAG);
    return bag ? bag->GetViewObjectByID(id) : nullptr;
  }
  static Ref<NetObject> BeautyOf(int id) {
    const Ref<NetObject> beauty = HeldBeauty(id);
    return beauty ? beauty : NetObjectManager::CreateClientObject(id);
  }
  int PositionOf(int id) const {
    const auto found = std::ranges::find(modelCfgs_, id, [](auto& model) { return model->ID; });
    return found == modelCfgs_.end() ? -1 : int(found - modelCfgs_.begin());
  }
  // The position must be a valid row; callers check or clamp it. Automatic raising stops first, so
  // that it doesn't go on with the newly selected ally.
  void Choose(int position) {
    raises_.Turn(false);
    curBeauty_ = BeautyOf(modelCfgs_[size_t(position)]->ID);
    listPlace_ = position;
    ShowModel(false);
    ShowAll();
  }
  void OnBeautyPanelCellClick(int, Ref<Node> cell) {
    const int index = ui.m_LHSV->GetIndex(cell);
    // Two kinds of cells arrive here. A cell of the scroll list has an index, so with the list
    // starting at row 4 its index 2 means row 6. A page icon has none and is found by the ally's
    // ID in its name.
    const int position = index < 0 ? PositionOf(KeyOf(cell)) : index + beautyPosListStartIndex_;
    if (position >= 0) Choose(position);
  }
  // Moves the visible part of the list by four, and the selection with it.
  void DoLeftButton() { MoveWindow(-four); }
  void DoRightButton() { MoveWindow(four); }
  // The selection moves by as much as the list really moved. With 10 allies the last start is 6,
  // so from start 4 a step of four moves by 2, and the selection moves by 2 as well.
  void MoveWindow(int by) {
    raises_.Turn(false);
    const int last = std::max(0, int(modelCfgs_.size()) - four);
    const int moved = std::clamp(beautyPosListStartIndex_ + by, 0, last) - beautyPosListStartIndex_;
    // At either end nothing moves and the selection stays.
    if (moved == 0) return;
    beautyPosListStartIndex_ += moved;
    // The selected ally may lie outside the visible part, so the result is clamped to the rows
    // that exist.
    Choose(std::clamp(listPlace_ + moved, 0, int(modelCfgs_.size()) - 1));
  }
  void RefreshIcon(int page) {
    // Rounded up: 9 allies need 3 pages.
    const int pages = (int(modelCfgs_.size()) + four - 1) / four;
    if (page < 1 || page > pages || !ui.beautyList) return;
    currentPage_ = page;
    for (auto& icon : ui.beautyList->node->Children()) {
      // On page 2 the second icon, with sibling index 1, shows row 5.
      const size_t at = size_t((page - 1) * four + icon->SiblingIndex());
      icon->SetActive(at < modelCfgs_.size());
      if (at >= modelCfgs_.size()) continue;
      // OnBeautyPanelCellClick finds the ally of a page icon by this ID.
      icon->name = std::to_string(modelCfgs_[at]->ID);
      // An icon may lack the cell or its picture; then the child named "beautyIcon" is used.
      const auto cell = icon->Get<BeautyPanelCell>();
      SetPhoto(cell && cell->beautyIcon ? WidgetOf<SImage>(cell->beautyIcon) : WidgetOf<SImage>(icon, "beautyIcon"),
          "quality_bg_" + std::to_string(modelCfgs_[at]->color));
    }
  }
  void OnItemShowHandle(Ref<LoopViewPoolCell> cell, int index) {
    const int position = index + beautyPosListStartIndex_;
    cell->Reset();
    // The scroll list keeps one cell per ally even after its start has moved, so cells past the
    // end are hidden. With 10 allies and start 6, index 4 would be row 10.
    cell->node->SetActive(position < int(modelCfgs_.size()));
    if (position >= int(modelCfgs_.size())) return;
    const Companion beauty(BeautyOf(modelCfgs_[size_t(position)]->ID));
    auto row = cell.As<DevelopMainItemCell>();
    row->Show(beauty, beauty.level->UpgradeType != activationRow, position == listPlace_);
    row->ShowRank(beauty);
    SetActive(row->cellmanifest().text, false);
    // Compares objects, so the mark goes to the ally in slot 1 of VIEW_ID_PET_BOX and to no other
    // row.
    SetActive(row->cellmanifest().battle, beauty.object == BattleBeauty());
  }

  // ---- the selected ally

  bool IsFighting() const { return curBeauty_ && curBeauty_ == BattleBeauty(); }
  bool IsActive() const { return beautyType_ == activated || beautyType_ == ascend; }
  // Wider than IsActive, because None counts here too.
  bool IsWon() const { return beautyType_ != Locked && beautyType_ != inactivated; }
  Beauty_type TypeOf(const Companion& beauty) const {
    const int row = beauty.level->UpgradeType;
    // For a timed ally the clock alone decides. One that ends at 1000 is activated at server time
    // 900 and inactivated from 1000 on.
    if (beauty.IsTimed())
      return beauty.object->Get(prop::EnableTime) > ServerTimeManager::GetServerTime() ? activated : inactivated;
    // Comes before the check for fighting, so a fighting ally in a level row is still activated
    // and can gain levels.
    if (row == levelRow) return activated;
    if (row == ascendRow || IsFighting()) return ascend;
    if (!HeldBeauty(beauty.model->ID)) return Locked;
    return row == activationRow ? inactivated : None;
  }
  void ShowModel(bool reload) {
    ui.m_uimodel->ChangeNetObjModel(curBeauty_, reload);
    const auto row = ConfigManager::Get<BossCloneLoader>()->GetConfigForModel(curBeauty_->ConfigID());
    // Without a row the camera keeps its settings.
    if (!row) return;
    constexpr float defaultUIModelSize = 1.3f;
    // A size of 0 or less falls back to 1.3.
    ui.m_uimodel->cameraOrthographicSize(row->Size > 0 ? row->Size : defaultUIModelSize);
    ui.m_uimodel->cameraPos(row->Position.empty() ? Vec3(0) : GameConvert::Vector3Convert(row->Position, ','));
    // Turns the rotation from the table into the direction that the forward axis points to after
    // it.
    ui.m_uimodel->OrientVector3(FromEuler(row->UIModelRotation) * Vec3(0, 0, 1));
  }
  void SetEffect() {
    constexpr int petals = 3100093;
    // This runs for each figure that finishes loading, so the effect on the former one is stopped
    // first.
    EffectManager::Stop(effectObj_);
    if (const Ref<BaseEntity> figure = ui.m_uimodel->modelEntity())
      effectObj_ = EffectManager::Play(petals, nullptr, Ref<Node>(figure->node));
  }

  void RefreshView() {  // shows everything about the selected ally again
    const Companion beauty(curBeauty_);
    if (!beauty) return;
    // Has to come first: IsActive and IsWon below read beautyType_.
    beautyType_ = TypeOf(beauty);
    const int64_t power = curBeauty_->Get(prop::FightPower);
    SetActive(ui.m_fightObj, power > 0);
    SetText(ui.m_fighting, power);
    SetText(ui.m_beautyRank, beauty.RankText());
    SetText(ui.m_beautyName, beauty.Name());
    // This also brings back the button that DoCombat hides, if the ally still isn't fighting.
    SetActive(ui.m_combat, IsActive() && !IsFighting());
    // Active skills are open all together once the ally is active, hence INT_MAX or 0. Passive
    // ones open one after another, and their closed icons are grey as well as locked.
    ShowSkills(ui.m_initiSkill, beauty.model->activeSkillBagArray, IsActive() ? INT_MAX : 0, false);
    ShowSkills(ui.m_passiSkill, beauty.model->skillBagArray, beauty.UnlockedSkills(), true);
    ShowProperties(beauty);

    // A guest is a timed ally with time left. She gets the countdown in place of both the
    // activation and the raising part.
    const bool isGuest = beauty.IsTimed() && IsActive();
    SetActive(ui.timlimitTrans, isGuest);
    SetActive(ui.activationView, !IsActive());
    SetActive(ui.attributeView, IsActive() && !isGuest);
    // A countdown left over from a guest would keep running and call OnStart while another ally is
    // shown.
    if (!isGuest) StopTime(ui.timeLimitCountText);
    if (isGuest)
      ShowTimeLeft(ui.timeLimitCountText, beauty.object->Get(prop::EnableTime),
          {.form = TimeForm::UnitsAbove0, .onOver = {this, &BeautyPanel::OnStart}});
    else if (IsActive()) ShowRaising(beauty);
    else ShowActivation(beauty);
    GameItemUtil::SetPanelAllRedPoint(Ref<Node>(node), beauty.model->ID);
  }
  static void ShowSkills(const Ref<Rect>& row, const std::vector<std::string>& skills, int open, bool greys) {
    for (auto& icon : ShowChildren(row->node, int(skills.size()))) {
      const int at = icon->SiblingIndex();
      // The name is the skill's ID as text, which KeyOf reads here and in OnSkillClick.
      icon->name = skills[size_t(at)];
      SetActive({icon, "icon"}, true);
      if (const auto skill = FindSkill(KeyOf(icon))) SetPhoto({icon, "icon"}, skill->SkillIcon);
      // With open at 2, the icons 0 and 1 are free and those from 2 on are locked.
      SetActive({icon, "lock"}, at >= open);
      SetGrey({icon, "icon"}, greys && at >= open);
    }
  }
  void OnSkillClick(int, Ref<Node> icon) {
    if (const int skill = KeyOf(icon); FindSkill(skill)) TipsUtil::OnlyShowTipsByID(skill);
  }
  void ShowProperties(const Companion& beauty) {
    std::vector<GrowthLine> lines = IsActive() && !beauty.IsTimed() ? GrowthOf(beauty) : PromiseOf(beauty);
    // An ally who isn't active gives nothing yet, so her values move to the gain column: a value
    // of "120" becomes "0" with "120" to gain.
    if (!IsActive())
      for (auto& line : lines) line.more = std::exchange(line.value, "0");
    ShowGrowth(ui.m_beautyProp, lines, "describe");
    if (beauty.IsTimed()) return;
    std::vector<int64_t> nextPropAdd = beauty.Gains();
    // Can only shorten the list, so gains without a line on screen don't count towards the
    // displayed fight power.
    if (IsActive()) nextPropAdd.resize(std::min(nextPropAdd.size(), lines.size()));  // only those that have a line
    SetText(ui.nextFightAdd, GameItemUtil::GetFightPowerByPropList(nextPropAdd));
  }

  // ---- winning and raising an ally

  std::string FindCost(Companion beauty) {  // returns the picture of the item
    // The ally is passed by value, so the level row set here doesn't reach the caller.
    if (beauty.IsTimed())  // more days cost the same as the first ones
      beauty.level = ConfigManager::Get<CommonGrowthUpgradeCfgLoader>()->GetConfig(beauty.model->ActiveID, 1);
    // Without a next step the former item stays, so the counts and tips still have something to
    // show.
    if (const ItemInfo step = beauty.StepItem(); step.configid > 0) itemInfo_ = step;
    return FindLook(itemInfo_.configid).photo;
  }
  void ShowActivation(const Companion& beauty) {
    // Runs before the check for isBought because it also stores itemInfo_, which the item counts
    // and DoActivate read.
    const std::string picture = FindCost(beauty);
    const bool isBought = beauty.model->UnlockType != 0;
    for (const char* part : {"schedule", "button_activate"}) SetActive({ui.activationView->node, part}, isBought);
    SetActive({ui.activationView->node, "activetext"}, !isBought);
    if (!isBought) return SetText({ui.activationView->node, "activetext"}, GetLanguageText(beauty.model->UnlockText));
    SetPhoto(ui.m_actNeedIcon, picture);
    SetTextFormat(ui.m_actneedCount, "X{0}", {CountOf(itemInfo_.configid)});
    if (beauty.IsTimed()) ShowProgress(ui.activeSlider, ui.activeText, 0, 1);
    else ShowProgress(ui.activeSlider, ui.activeText, beauty.object->Get(prop::Exp), beauty.level->UpgradeExp);
  }
  void ShowRaising(const Companion& beauty) {
    const std::string picture = FindCost(beauty);
    for (auto& icon : {ui.m_needIcon, ui.m_alneedIcon}) SetPhoto(icon, picture);
    SetTextFormat(ui.m_alneedCount, "X{0}", {CountOf(itemInfo_.configid)});
    SetTextFormat(ui.m_needCount, "X{0}", {itemInfo_.number});

    // A waiting rank step comes first, so the maximum isn't reported while the ally can still
    // ascend.
    const bool rises = beautyType_ == ascend, isHighest = !rises && IsHighest(beauty);
    // isHighest serves as the amount: 1 of 1 fills the bar at the maximum, 0 of 1 leaves it empty
    // before a rank step.
    if (rises || isHighest) ShowProgress(ui.m_attributeExpSlider, ui.m_attributeExp, isHighest, 1);
    else
      ShowProgress(ui.m_attributeExpSlider, ui.m_attributeExp, beauty.object->Get(prop::Exp), beauty.level->UpgradeExp);
    // Replaces the "1/1" that ShowProgress has just written.
    if (isHighest) SetText(ui.m_attributeExp, "Max");
    SetActive({ui.attributeView->node, "button_close"}, isHighest);
    SetActive({ui.attributeView->node, "button_automation"}, !isHighest);
    const int stars = beauty.level->StarNum;
    ShowStars({ui.attributeView->node, "star"}, isHighest ? 10 : stars);
    TransformUtil::SetChildActive(ui.attributeView->node->Find("starhide"), stars, 10);
    ChangeAttText(beauty.level->UpgradeType == ascendRow);
  }
  void ChangeAttText(bool isRank) {
    SetText(ui.m_litre, GetLanguageText(isRank ? "BeautyPanel_4" : "BeautyPanel_2"));
    // Turn is called with the present state to write the button's usual text again. The rank
    // wording goes over it, but not while automatic raising is on.
    if (!raises_.Turn(raises_.isOn) && isRank) SetText(ui.m_automation, GetLanguageText("BeautyPanel_5"));
  }
  static bool IsHighest(const Companion& beauty) {
    // A level of 0 counts as 1.
    return std::max(1, beauty.object->Get(prop::Level)) >=
        ConfigManager::Get<CommonGrowthUpgradeCfgLoader>()->MaxCount(beauty.model->ActiveID);
  }

  // At least one item is required, even if the step's number is 0.
  bool HasEnough() const { return CountOf(itemInfo_.configid) >= std::max(1, itemInfo_.number); }
  void DoActivate() {
    if (!HasEnough()) {
      GameItemUtil::ShowSystemMessageByLanguage("BeautyPanel_7");
      return TipsUtil::OnlyShowTipsByID(itemInfo_.configid);
    }
    if (raises_.isOn) raises_.Turn(false);  // also resets the button's text
    StartRoutine(WaitAutoBuy());
  }
  void SendActiveMes() {  // a step of auto-raise
    // At the highest level nothing is sent, so no further change of Exp comes and the chain of
    // steps ends.
    if (IsHighest(Companion(curBeauty_))) return;
    if (HasEnough()) return SendMes();
    // If BuyMissing takes care of the shortage, the step is sent 0.1 seconds later. Otherwise
    // automatic raising stops and a message and a tip appear.
    if (BuyMissing(ui.autoItem, itemInfo_.configid, itemInfo_.number, {this, &BeautyPanel::StopRaising}))
      return StartRoutine(raises_.Next(0.1, {this, [this] { SendMes(); }}));
    constexpr int whatAlliesLike = 20272022;
    StopRaising();
    GameItemUtil::ShowSystemMessageByLanguage("BeautyPanel_7");
    TipsUtil::OnlyShowTipsByID(whatAlliesLike);
  }
  void StopRaising() {
    raises_.Turn(false);
    // Turn has reset the button's text, so the wording for a rank step must be restored after it.
    ChangeAttText(Companion(curBeauty_).level->UpgradeType == ascendRow);
  }
  void SendMes() const {
    // A fighting ally is always slot 1 of her view; the others are named by their slot in the bag.
    if (IsFighting()) Send(RaiseCompanion{VIEW_ID_PET_BOX, 1});
    else Send(RaiseCompanion{VIEW_ID_PET_BAG, Companion(curBeauty_).Slot()});
  }
  Routine WaitAutoBuy() {
    co_await Seconds(0.1);
    SendMes();
  }

  // ---- fighting, equipment and food

  void DoCombat() {
    // Hidden at once, so a second tap can't send the request again; RefreshView decides later
    // whether it returns.
    SetActive(ui.m_combat, false);
    if (!IsWon()) return;
    const int slot = Companion(curBeauty_).Slot();
    // Place 1 is the slot from which BattleBeauty reads the fighting ally.
    Send(MoveThing{.from = VIEW_ID_PET_BAG, .thing = slot, .to = VIEW_ID_PET_BOX, .place = 1});
  }
  void ClickShowWearEquipInfo(int, Ref<Node> place) {
    const int clickPos = KeyOf(place);
    // The number of the place goes along, so the equipment panel lists that kind of piece first.
    const auto replace = [this, clickPos] { OpenPanel(EquipAlly{.ally = curBeauty_, .place = clickPos}); };
    const Ref<NetObject> worn = NetObjectManager::GetNetObject(VIEW_ID_PET_EQUIP_BOX, clickPos);
    // An empty place has nothing to take off, so the choice of pieces opens without a tip.
    if (!worn) return replace();
    const auto unload = [this, clickPos] {
      // Looked up when the button is pressed, because the ally's view and slot may have changed
      // since the tip opened.
      const Companion beauty(curBeauty_);
      Send(UndressCompanion{beauty.View(), beauty.Slot(), clickPos});
    };
    TipsUtil::ShowTipsByTwoCallback(
        worn, BUTTON_CONTENT::Unload, {this, unload}, BUTTON_CONTENT::Replace, {this, replace});
  }
  void OnImageClick(int, Ref<Node> place) { food_->Tap(place); }
  void OnMountClickEvent(int, Ref<Node> up) { food_->Tap(up); }

 public:
  // No place is given, so the equipment panel starts with kind 1.
  void DoOpenPerfuSion() { OpenPanel(EquipAlly{.ally = curBeauty_}); }
  void DoPrimordiaClick() {
    // Does nothing for an ally who is Locked or inactivated.
    if (IsWon()) OpenPanel(FeedAllyGear{.ally = curBeauty_});
  }
};
REGISTER(BeautyPanel);

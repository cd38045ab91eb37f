/*
 * Runs the page on which pets are unlocked, raised, taken along and fed. listed_ holds the pets on
 * show and chosen_ the one whose details are drawn, read from the live objects each time. Buttons
 * send requests without changing the display of progress; OnChange redraws it when a property of a
 * pet changes. Automatic raising is a loop through these parts: Step checks the cost, RaiseSoon
 * waits and sends, and the resulting change of Exp makes OnChange call Step again. When the set of
 * pets changes, ListAgain rebuilds the list, the subscriptions and, if needed, the choice.
 */
#include "behaviour/links/hyperlink_manager.h"
#include "core/texts/language.h"
#include "figures/render_rotation.h"
#include "figures/render_texture_manager.h"
#include "kits/companions/companion_cell.h"
#include "kits/companions/food_cell.h"
#include "kits/companions/growth_shown.h"
#include "net/network_manager.h"
#include "net/server_time_manager.h"
#include "net/things_in.h"
#include "records/companions.h"
#include "records/equipment.h"
#include "tables/bosses.h"
#include "tables/skills.h"
#include "things/things.h"
#include "ui/buttons/auto_buy_item.h"
#include "ui/effects/ui_effect.h"
#include "ui/items/consume_helper.h"
#include "ui/items/tips_util.h"
#include "ui/motion/on_show.h"
#include "ui/openings/companions.h"
#include "ui/panel.h"
#include "ui/red_points/red_points.h"
#include "ui/text/time_left.h"
#include "ui/widgets/node_looks.h"

struct PetMainPanelManifest {
  WIDGET(LoopVerticalScrollView, VerticalScrollView, DevelopMainItemCell, "VerticalScrollView");
  WIDGET(RenderRotation, RawImage, "RawImage");
  WIDGET(Text, ModelName, "ModelName");
  WIDGET(Text, stage, "stage");
  WIDGET(Text, fighting, "fighting/Value");
  WIDGET(Rect, effect, "effect");
  WIDGET(Rect, upgradeEffect, "upgradeEffect");

  WIDGET(Rect, activate, "activate");  // shown for a pet that isn't unlocked yet
  WIDGET(Rect, gain, "activate/attribute");  // the rows of both contents are copies of it
  WIDGET(Rect, ActiveContent, "activate/ScrollView/Viewport/ActiveContent");
  WIDGET(Rect, activeSkill, "activate/skill");
  WIDGET(Rect, activeSchedule, "activate/schedule");  // has the children "Slider" and "value"
  WIDGET(Rect, activeItem, "activate/consume_item");  // has the children "consume" and "possess"
  WIDGET(Rect, button_activate, "activate/button_activate");

  WIDGET(Rect, attribute, "attribute");  // shown for an unlocked pet
  WIDGET(Rect, AttributeContent, "attribute/ScrollView/Viewport/AttributeContent");
  WIDGET(Rect, star, "attribute/star");
  WIDGET(Rect, schedule, "attribute/schedule");
  WIDGET(Rect, consume_item, "attribute/consume_item");
  WIDGET(Rect, button_automation, "attribute/button_automation");  // repeats steps until the player taps
  WIDGET(Rect, button_suspend, "attribute/button_suspend");  // this, or something is missing
  WIDGET(Rect, button_combat, "attribute/combat_state/button_combat");

  WIDGET(Rect, Renewal_button, "activate/Renewal_button");  // for a pet that stays for some days
  WIDGET(Rect, buy_button, "activate/buy_button");
  WIDGET(Rect, cant_up_text, "attribute/cant_up_text");
  WIDGET(Rect, skill, "attribute/skill");
  WIDGET(Rect, combating, "attribute/combat_state/combating");
  WIDGET(LoopHorizontalScrollView, VerticalScrollViewPer, PerfusionMainItemCell, "VerticalScrollViewPer");
};

// The player's pets. The player gets them, raises them step by step, takes one along and feeds all of them. On the left
// are all pets, and the chosen one is on its stage. On the right is what unlocks it, or its properties and the cost of
// the next step. May be opened with the ID of a pet.
class PetMainPanel : public UIBase {
  using Whom = Ref<NetObject>;
  HANDLER(OnPetClick);
  HANDLER(OnClickEvent);  // for all buttons except those of the food
  HANDLER(OnclickEvent);  // for the buttons of the food
  FIELD(Ref<AutoBuyItem>, m_autoBuy);
  PetMainPanelManifest ui;
  Ref<NetObject> player_ = MainPlayer();
  // The pets on show, in the order of the list. Indexes from the scroll view point into it, so
  // both are renewed together.
  std::vector<Whom> listed_;
  Whom chosen_;
  bool isAutoPlay_ = false;  // steps are repeated automatically
  // OnChange compares it with the present state to tell unlocking from a further rise, so it must
  // keep the old value until ShowChosen runs.
  bool wasActive_ = false;  // when the chosen pet was last shown
  // shownFigure_ is the ID of the pet on the stage and fedLast_ that of the food used last. In
  // both, 0 stands for none.
  int curSkillId_ = 0, shownFigure_ = 0, fedLast_ = 0;
  std::vector<Row<CommonGrowthFosterCfg>> curTypeList_;
  // Holds the listeners on single pets, which are replaced whenever the list is rebuilt.
  Subscriptions followed_;

  void Init() override {
    ReadManifest(ui);
    FollowRedPoints(node);
    ui.VerticalScrollView->SetHandler({this, &PetMainPanel::ShowInList});
    curTypeList_ = Feeding::FoodOf(Fed::Pets);
    ui.VerticalScrollViewPer->SetHandler({this, &PetMainPanel::ShowFood});
  }
  void OnStart() override {
    const auto [wanted] = Given<int>();
    // Must come before PlaceOf, which searches listed_.
    listed_ = Listed();
    // A given ID counts if it is the one value passed and isn't 0. Otherwise the pet that goes
    // along is chosen.
    const int first = PlaceOf(Data().Count() == 1 && wanted != 0 ? wanted : player_->Get(prop::CutePet));
    // OnClose clears the picture, so shownFigure_ has to be reset, or Choose would take the same
    // pet for already drawn.
    fedLast_ = shownFigure_ = 0;
    isAutoPlay_ = false;
    ui.VerticalScrollView->Resume(int(listed_.size()), first);
    ui.VerticalScrollViewPer->Resume(int(curTypeList_.size()));
    Choose(listed_.empty() ? nullptr : listed_[size_t(first)]);
  }
  void Register() override {
    if (Ref<NetView> box = NetObjectManager::GetView(VIEW_ID_GROWTH_BOX))
      Listen(box, {this, [this](Ref<NetView>, NetViewChangeTypes, int, int, Ref<NetObject>) { ListAgain(); }});
    Follow();
    Listen(player_, prop::CutePet, {this, [this] {
      ui.VerticalScrollView->Refresh();
      ShowChosen();
    }});
    // The bag decides how many step items and how much food the player has, so both displays are
    // redrawn.
    Listen(VIEW_ID_EQUIP_BAG, {this, [this] {
      ShowChosen();
      ui.VerticalScrollViewPer->Refresh();
    }});
    Listen<FosterCounts>(player_, {this, [this] { ui.VerticalScrollViewPer->Refresh(); }});
  }
  void OnClose() override {
    // Switching automatic raising off and stopping the routines keeps a step that still waits in
    // RaiseSoon from being sent after closing.
    SetAuto(false);
    StopAllRoutines();
    followed_.EndAll();
    ClearRenderTexture();
  }

  void Follow() {
    // Without this, each call from ListAgain would add second listeners to pets already followed.
    followed_.EndAll();
    // Hidden pets are followed as well, because a change in one of them can decide which of two
    // pets with the same picture is listed.
    for (const Whom& pet : All()) {
      followed_.Listen(pet, {this, &PetMainPanel::OnChange});
      followed_.Listen<AddedProperties>(pet, {this, &PetMainPanel::ShowChosen});
    }
  }
  // The values on show are read from chosen_, not from the arguments. A new EnableTime rebuilds
  // the list, and Exp and Level bring sounds and redraws. Just a change of Exp goes on to the next
  // automatic step; a change of Level ends with ListAgain.
  void OnChange(Ref<NetObject>, const std::string& name, const Variant&, const Variant&) {
    constexpr int level = 30000100, step = 30000101, wakes = 8000019, rises = 8000020;
    if (!chosen_ || !node->IsActive()) return;
    if (name == prop::FightPower) SetText(ui.fighting, chosen_->Get(prop::FightPower));
    if (name == prop::EnableTime) ListAgain();
    if (name != prop::Exp && name != prop::Level) return;
    // Comes before the next step, since it switches automatic raising off at the highest level.
    TellHighest();
    PlayAudio(name == prop::Level ? level : step);
    if (name == prop::Level) {
      // wasActive_ still tells the state before the change. Inactive then and active now plays the
      // effect for waking, active both times the one for rising. ListAgain below overwrites it, so
      // the effect has to come first.
      if (Companion(chosen_).IsActive())
        PlayUIEffect(wasActive_ ? rises : wakes, wasActive_ ? ui.upgradeEffect : ui.effect, SortTypeEnum::FRONT, true);
      return ListAgain();
    }
    ShowChosen();
    if (isAutoPlay_) Step();
  }

  void OnPetClick(int, Ref<Node> cell) {
    const int index = ui.VerticalScrollView->GetIndex(cell);
    if (index < 0) return;
    // RaiseSoon reads chosen_ only after its wait. A step still waiting here would be sent for the
    // newly chosen pet, so it is stopped before Choose.
    SetAuto(false);
    StopAllRoutines();
    Choose(listed_[size_t(index)]);
  }
  // One handler tells the buttons apart by node name. The hint for a locked skill and the shop
  // work without a chosen pet; the rest needs one.
  void OnClickEvent(int, Ref<Node> button) {
    constexpr int shopOfPets = 17000026;
    const std::string& name = button->name;
    if (name == "skill_lock") return GameItemUtil::ShowSystemMessageByLanguage("PetMainPanel_text_20");
    if (name == "buy_button") return HyperlinkManager::BeginHyperlink(shopOfPets);
    const Companion pet(chosen_);
    if (!pet) return;
    if (name == "Renewal_button") {
      OpenPanel(ExtendPet{.thing = pet.model->GrowthItem});
    } else if (name == "button_automation") {
      SetAuto(true);
      Step();
    } else if (name == "button_suspend") {
      SetAuto(false);
    } else if (name == "button_activate" || name == "button_litre") {
      // With the flag off, Step starts RaiseSoon for a single step, which is sent without another
      // look at the flag.
      SetAuto(false);
      Step();
    } else if (name == "button_combat") {
      Send(BringCompanion{pet.Slot()});
    } else if (name == "button_perfusion") {
      if (!pet.IsActive()) return GameItemUtil::ShowSystemMessageByLanguage("Pet_ui_1");
      OpenPanel(SeeFood{.bag = pet.View(), .slot = pet.Slot()});
    } else if (name == "item_icon" || name == "icon") {
      if (pet.StepItem().configid > 0) TipsUtil::OnlyShowTipsByID(pet.StepItem().configid);
    } else if (name == "skill" || name == "SkillExample") {
      if (FindSkill(curSkillId_)) TipsUtil::OnlyShowTipsByID(curSkillId_);
    }
  }

  // ---- the list

  static std::vector<Whom> All() {
    return ThingsIn(VIEW_ID_GROWTH_BOX, [](auto& thing) { return Companion(thing).Is(Companion::Pet); });
  }
  // Decides between two pets with the same picture, one that stays for some days and one that stays forever. True for
  // the active one. If none is active, true for the permanent one.
  static bool HideOrShow(const Companion& pet, const std::vector<Whom>& all) {
    for (const Whom& each : all) {
      const Companion other(each);
      if (other.model->ID == pet.model->ID || other.model->Photo != pet.model->Photo) continue;
      // Take a timed and a permanent pet with the same picture. If neither is active, the
      // permanent one is listed; if just the timed one is active, that one is. If both are active,
      // the permanent one wins, because this line is false for the timed one.
      if (pet.IsTimed()) return !other.IsActive() && pet.IsActive();
      return !other.IsActive() || pet.IsActive();
    }
    return true;
  }
  static std::vector<Whom> Listed() {
    const std::vector<Whom> all = All();
    std::vector<Whom> shown = all;
    // Compares with the full list, not with the one being shortened, so that the result doesn't
    // depend on which pets were removed before.
    std::erase_if(shown, [&](const Whom& pet) { return !HideOrShow(Companion(pet), all); });
    return shown;
  }
  // The list index of the pet `id`, or of the first active pet, or 0. If that pet isn't listed, the next one in the
  // list counts.
  int PlaceOf(int id) const {
    // Searches all pets, because the wanted one may be hidden and still has to lead to a place.
    const std::vector<Whom> all = All();
    auto found = std::ranges::find(all, id, [](const Whom& pet) { return pet->ConfigID(); });
    if (found == all.end())
      found = std::ranges::find_if(all, [](const Whom& pet) { return Companion(pet).IsActive(); });
    if (found == all.end()) return 0;
    // Finds the first listed pet that stands at or after the found one. With A, B, C, D in the box
    // and A, C, D listed, B leads to C, which is index 1.
    const auto shown = std::ranges::find_first_of(listed_, std::vector(found, all.end()));
    return shown == listed_.end() ? 0 : int(shown - listed_.begin());
  }
  void ListAgain() {  // when a pet was added or replaced
    // Taken before listed_ is replaced, so that a chosen pet that vanishes hands over to the one
    // now in its place. With place 4 and 4 pets left, min(4, 3) picks the last.
    const auto place = size_t(std::ranges::find(listed_, chosen_) - listed_.begin());
    listed_ = Listed();
    ui.VerticalScrollView->ResumeInPlace(int(listed_.size()));
    // Pets that are new in the box have no listeners yet.
    Follow();
    if (std::ranges::count(listed_, chosen_) > 0) ShowChosen();
    else Choose(listed_.empty() ? nullptr : listed_[std::min(place, listed_.size() - 1)]);
  }
  bool GoesAlong(const Companion& pet) const { return player_->Get(prop::CutePet) == pet.model->ID; }
  void ShowInList(Ref<LoopViewPoolCell> shown, int index) {
    const Companion pet(listed_.at(size_t(index)));
    if (!pet) return;
    auto& cell = *shown.As<DevelopMainItemCell>();
    cell.Show(pet, pet.IsActive(), pet.object == chosen_);
    cell.ShowRank(pet);
    SetActive(cell.cellmanifest().battle, GoesAlong(pet));
    // For a permanent pet the time counts as 0, so no countdown is shown. For a timed one,
    // ListAgain runs when the time is over, as another pet with the same picture may have to take
    // its place.
    const int64_t until = pet.IsTimed() ? pet.object->Get(prop::EnableTime) : 0;
    const bool isGuest = until > ServerTimeManager::GetServerTime();
    SetActive(cell.cellmanifest().text, isGuest);
    if (isGuest)
      ShowTimeLeft(
          cell.cellmanifest().text, until, {.form = TimeForm::UnitsAbove0, .onOver = {this, &PetMainPanel::ListAgain}});
  }

  // ---- the chosen pet

  void Choose(const Whom& whom) {
    // Must be set before the refresh, because ShowInList marks the cell whose pet equals chosen_.
    chosen_ = whom;
    ui.VerticalScrollView->Refresh();
    const Companion pet(whom);
    if (!pet) return;
    TellHighest();
    ShowChosen();
    // exchange stores the new ID and returns the old one, so the figure is built again just when
    // the ID differs.
    if (std::exchange(shownFigure_, pet.model->ID) != pet.model->ID) ShowFigure(pet.model->ID);
  }
  void ShowFigure(int id) {
    // A position of zero is taken as a missing entry. It is logged, and the figure is still drawn.
    const Vec3 place = ConfigManager::Get<BossCloneLoader>()->GetRenderPos(id);
    if (place == Vec3(0)) LogInfo("No BossCloneCfg :" + std::to_string(id));
    ClearRenderTexture();
    ui.RawImage->SetRenderObject(RenderTextureManager::RenderMultiEntity(
        NetObjectManager::CreateClientObject(id), place, Vec3(0), uiName, place == Vec3(0)));
  }
  // Does nothing below the highest level. At the highest level it tells the player and ends
  // automatic raising, so callers needn't do so themselves.
  void TellHighest() {
    if (!Companion(chosen_).IsHighest()) return;
    GameItemUtil::ShowSystemMessageByLanguage("system_92002052");
    SetAuto(false);
  }
  void ShowChosen() {
    const Companion pet(chosen_);
    if (!pet) return;
    wasActive_ = pet.IsActive();
    SetActive(ui.activate, !wasActive_);
    SetActive(ui.attribute, wasActive_);
    if (wasActive_) ShowAttribute(pet);
    else ShowActivation(pet);
    SetText(ui.ModelName, pet.Name());
    SetLanguageTextFormat(
        ui.stage, "PanelTextTools_44", {GetLanguageText("public_num_" + std::to_string(pet.level->JieNum))});
    SetText(ui.fighting, pet.object->Get(prop::FightPower));
    for (const std::string& id : pet.model->skillBagArray) {
      curSkillId_ = ParseInt(id);
      if (!FindSkill(curSkillId_)) break;
    }
    // A pet that stays for some days is bought or renewed, not raised with items. Its buttons
    // therefore replace the progress, the cost and the button that unlocks.
    for (auto& part : {ui.buy_button, ui.Renewal_button}) SetActive(part, pet.IsTimed());
    for (auto& part : {ui.activeSchedule, ui.activeItem}) SetActive(part, !pet.IsTimed());
    SetActive(ui.button_activate, !pet.IsTimed());
    for (const char* ground : {"Text", "bg3"}) SetActive({ui.activate->node, ground}, !pet.IsTimed());
    SetActive(ui.cant_up_text, pet.IsTimed());
    ShowFirstSkill(pet, ui.skill);
    SetActive(ui.button_combat, pet.IsActive() && !GoesAlong(pet));
    SetActive(ui.combating, GoesAlong(pet));
    GameItemUtil::SetPanelAllRedPoint(Ref<Node>(node), pet.model->ID);
  }
  // Takes the lines by value, since it changes them: an increase of "15" becomes "+15", and an
  // empty one stays empty. The rows have to be copied before ShowGrowth can fill them.
  void ShowLines(const Ref<Rect>& rows, std::vector<GrowthLine> lines) const {
    for (auto& line : lines)
      if (!line.more.empty()) line.more = "+" + line.more;
    ShowCopies(rows->node, ui.gain->node, int(lines.size()));  // one row per line
    ShowGrowth(rows, lines, "increase");
    for (auto& line : rows->node->Children()) SetActive({line, "increase"}, rows == ui.AttributeContent);
  }
  static void ShowExperience(const Companion& pet, const Ref<Rect>& schedule) {
    ShowProgress(
        {schedule->node, "Slider"}, {schedule->node, "value"}, pet.object->Get(prop::Exp), pet.level->UpgradeExp);
  }
  static bool ShowFirstSkill(const Companion& pet, const Ref<Rect>& place) {
    const std::string first = pet.model->skillBagArray.empty() ? "" : pet.model->skillBagArray[0];
    const auto skill = FindSkill(ParseInt(first));
    if (skill) SetPhoto({place->node, "icon"}, skill->SkillIcon);
    else if (!first.empty()) LogInfo("找不到该技能ID:" + first);
    return bool(skill);
  }
  void ShowActivation(const Companion& pet) {
    if (!pet.Promise()) return;
    ShowLines(ui.ActiveContent, PromiseOf(pet));
    ShowExperience(pet, ui.activeSchedule);
    if (!ShowFirstSkill(pet, ui.activeSkill)) return;
    SetActive({ui.activeSkill->node, "lock"}, true);
    ShowStepItem(pet.StepItem(), ui.activeItem);
  }
  void ShowAttribute(const Companion& pet) {
    ShowLines(ui.AttributeContent, GrowthOf(pet));
    // Sibling indexes start at 0, so a StarNum of 3 lights the stars 0, 1 and 2.
    for (auto& star : ui.star->node->Children()) SetActive({star, "show"}, star->SiblingIndex() < pet.level->StarNum);
    ShowExperience(pet, ui.schedule);
    ShowStepItem(pet.StepItem(), ui.consume_item);
    SetActive(ui.consume_item, !pet.IsHighest());
    ShowButtons(pet);
  }
  // At most one of the two buttons is visible. While steps repeat it is the one that suspends; for
  // a timed or highest pet at rest it is neither.
  void ShowButtons(const Companion& pet) {
    SetActive(ui.button_suspend, isAutoPlay_);
    SetActive(ui.button_automation, !isAutoPlay_ && !pet.IsTimed() && !pet.IsHighest());
  }

  // ---- raising a pet; missing items may be bought

  void SetAuto(bool on) {
    isAutoPlay_ = on;
    if (const Companion pet(chosen_); pet) ShowButtons(pet);
  }
  // Sends nothing itself. At the highest level it just tells the player, and without a step item
  // it ends quietly. If items are missing and can't be bought, automatic raising stops and the
  // tips of the item open.
  void Step() {
    const Companion pet(chosen_);
    if (!pet) return;
    if (pet.IsHighest()) return TellHighest();
    const ItemInfo takes = pet.StepItem();
    if (takes.configid == 0) return;
    // The count is checked first, so nothing is bought while the bag holds enough. With 3 of 5
    // items, BuyMissing decides whether the step goes on.
    if (CountOf(takes.configid) >= takes.number ||
        BuyMissing(m_autoBuy, takes.configid, takes.number, {this, [this] { SetAuto(false); }}))
      return StartRoutine(RaiseSoon(isAutoPlay_));
    SetAuto(false);
    GameItemUtil::ShowSystemMessageByLanguage("PanelTextTools_94");
    TipsUtil::OnlyShowTipsByID(takes.configid);
  }
  // isAuto keeps how the step was started. After the wait, an automatic step is dropped if the
  // flag has been switched off, while a single step is still sent. The pet is read again, as it
  // may be gone.
  Routine RaiseSoon(bool isAuto) {
    co_await Seconds(0.1);
    if (isAuto && !isAutoPlay_) co_return;  // the player has stopped it meanwhile
    if (const Companion pet(chosen_); pet) Send(RaiseCompanion{VIEW_ID_GROWTH_BOX, pet.Slot()});
  }

  // ---- food for all pets

  void ShowFood(Ref<LoopViewPoolCell> shown, int index) {
    auto cell = shown.As<PerfusionMainItemCell>();
    const CommonGrowthFosterCfg& food = *curTypeList_.at(size_t(index));
    // Cells are reused for other foods, so what the last one left has to go first.
    cell->Reset();
    cell->SetItem(food, "{0}");
    cell->curNum = int(CountOf(food.ConsumeItem));
    // Captures the ID alone, so the callback doesn't depend on the reference to the row.
    cell->gamChange = {this, [this, id = food.ID] { fedLast_ = id; }};
    for (int line = 1; line <= 4; ++line) SetActive({cell->node, Format("attribute{0}", {line})}, false);
    SetActive(cell->Widgets().Employ, cell->curNum > 0);
    // Just the food used last shows its progress. The others keep the four attribute lines hidden
    // above.
    if (food.ID == fedLast_) cell->SetFosterExp(food);
  }
  void OnclickEvent(int, Ref<Node> button) {
    const int index = ui.VerticalScrollViewPer->GetIndex(button);
    if (index < 0 || IsGrey(button)) return;
    // Stored before feeding, so that the refresh caused by the new counts already finds the food
    // whose progress it should show.
    fedLast_ = curTypeList_[size_t(index)]->ID;
    Feeding::Feed(*curTypeList_[size_t(index)]);
  }
};
REGISTER(PetMainPanel);

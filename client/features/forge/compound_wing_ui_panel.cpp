/*
 * Lets the player choose a rank and a profession of wings, fill the slots and send the making
 * request. The two class fields select the row that Recipe looks up, and ShowRecipe builds needs,
 * results and empty slots from it. Slots are filled one by one through Offer and Place, or
 * together by FillAll; wing_ holds the old wings and placed_ the chance pieces. Compound checks
 * both against the bag before it sends them. OnWingsMade then starts a short rest and empties the
 * form, whereas a mere change of the bag keeps what is still there.
 */
#include "figures/show_models.h"
#include "net/network_manager.h"
#include "net/things_in.h"
#include "records/recipes.h"
#include "tables/equipment.h"
#include "tables/wing_making.h"
#include "things/compound_utils.h"
#include "things/things.h"
#include "ui/dialogs/text_panels.h"
#include "ui/effects/ui_effect.h"
#include "ui/items/consume_helper.h"
#include "ui/items/quality.h"
#include "ui/items/select_item_cell.h"
#include "ui/items/tips_util.h"
#include "ui/lists/list_rows.h"
#include "ui/look/narrow_layout.h"
#include "ui/panel.h"
#include "ui/red_points/red_points.h"
#include "ui/widgets/node_looks.h"

REGISTER(CompoundWingSelectItemCell);

struct CompoundWingUIPanelManifest {
  WIDGET(Rect, m_typeContent);      // the classes of wings, and the professions of the selected class
  WIDGET(Rect, m_typeButton);
  WIDGET(Rect, m_typeButtonInner);
  WIDGET(Rect, m_itemNeed);         // "item_need_0" and so on; if the recipe needs old wings, they come first
  WIDGET(Rect, m_equip);            // slots "0" to "4" for pieces that raise the chance
  WIDGET(Rect, m_wingGetOne);       // shown if the recipe always makes the same wings
  WIDGET(Text, m_getName);
  WIDGET(RenderRotation, m_render);
  WIDGET(Rect, m_wingGetRandom);    // shows the possible wings in "wing_get_0" and so on
  WIDGET(Rect, m_prompt);
  WIDGET(Text, succeedText);
  WIDGET(TriggerListener, m_compoundButton);
  WIDGET(TriggerListener, m_onekeyButton);
  WIDGET(TriggerListener, m_wingButton);
  WIDGET(TriggerListener, m_helpButton);
  WIDGET(Rect, m_select);           // the items that fit into the tapped slot
  WIDGET(LoopVerticalScrollView, m_selectScrollView, CompoundWingSelectItemCell);
  WIDGET(TriggerListener, m_selectCloseBtn);
  WIDGET(Image, m_left_progress_1);
  WIDGET(Image, m_left_progress_2);
  WIDGET(Image, m_left_progress_3);
  WIDGET(Image, m_rightProgress);
  WIDGET(Rect, m_effectTrans);
};

// Makes wings from materials, older wings, and pieces that raise the chance of success.
class CompoundWingUIPanel : public UIBase {
  HANDLER(OnClickLargeClass);
  HANDLER(OnClickSmallClass);
  HANDLER(OnClickLargeClassImage);
  HANDLER(OnClickEquipPlace);
  HANDLER(OnClickRemoveEquip);
  HANDLER(OnClickSelectItem);
  HANDLER(OnClickResult);

  // The chance slots are 0 to 4, so -1 can't be mistaken for one of them.
  static constexpr int equipMaxNum = 5, wingPlace = -1;
  CompoundWingUIPanelManifest ui;
  int selectLargeClass_ = 1, selectSmallClass_ = 0;  // the rank of the wings; the profession, or 0 for all
  // The chance pieces with their slots, in the order in which the player chose them.
  std::vector<std::pair<int, Ref<NetObject>>> placed_;
  // Null until wings are placed. It isn't cleared when they leave the bag, so Compound has to test
  // for that.
  Ref<NetObject> wing_;
  int chosenPlace_ = wingPlace;  // the slot that the player is choosing for
  ListRows<Ref<NetObject>> offered_;
  // ShowNeeds sets it, and 0 means that nothing is missing. Compound goes no further while it is
  // above 0.
  int missingItem_ = 0;  // the first missing item
  std::map<std::string, int> results_;  // possible results, by the name of the node that shows them
  // Lies further back than the rest of three seconds, so the buttons work at once even if the
  // clock starts at 0.
  double compoundCompleteTime_ = -10;

  void Init() override {
    ReadManifest(ui);
    // The two patterns stay hidden; AddEntry copies them and switches on the copies.
    for (auto& pattern : {ui.m_typeButton, ui.m_typeButtonInner}) SetActive(pattern, false);
    offered_.Use(ui.m_selectScrollView, {this, &CompoundWingUIPanel::ShowOffer});
    SetBtnClick(ui.m_compoundButton, {this, [this] { Compound(); }});
    SetBtnClick(ui.m_onekeyButton, {this, [this] { FillAll(); }});
    SetBtnClick(ui.m_selectCloseBtn, {this, [this] { SetActive(ui.m_select, false); }});
    SetBtnClick(ui.m_helpButton, {this, [this] { ShowHelp(); }});
  }
  void OnStart() override {
    SetActive(ui.m_select, false);
    ShowProgress(0, {});
    ShowClasses(true);
    ShowRecipe();
  }
  void Register() override {
    Listen<WingsMade>({this, &CompoundWingUIPanel::OnWingsMade});
    Listen(VIEW_ID_EQUIP_BAG, {this, [this] {
      ShowNeeds();
      if (wing_) Place(wingPlace, wing_);  // ShowNeeds has cleared that slot
      // The predicate also empties the slot of each piece that it removes. The remaining pieces
      // keep their slots and their order.
      std::erase_if(placed_, [this](auto& each) {
        const bool isGone = !IsInBag(each.second);
        if (isGone) ShowEquipPlace(each.first, nullptr);
        return isGone;
      });
      ShowRate();
    }});
  }

  static const WingCompoundCfgLoader& Recipes() { return *ConfigManager::Get<WingCompoundCfgLoader>(); }
  // Looked up at each call so that it follows the two class fields. It is null if the table has no
  // row for the pair.
  Row<WingCompoundCfg> Recipe() const { return Recipes().GetConfig(selectLargeClass_, selectSmallClass_); }
  std::string NameOf(int thing) const { return GetLanguageText(Format("name_{0}", {thing})); }

  // ---- the classes

  void ShowClasses(bool showsProfessions) {
    // Rebuilds the entries. With showsProfessions false, the profession list is toggled: if it was
    // open, it is left out this time, so tapping the same class again folds it up and a third tap
    // opens it.
    bool hadProfessions = false;
    // Loops over a copy of the child list, because destroying entries changes the original.
    // Children with other names are kept.
    for (auto& entry : std::vector(ui.m_typeContent->node->Children())) {
      if (!entry->name.starts_with("large_") && !entry->name.starts_with("small_")) continue;
      hadProfessions |= entry->name.starts_with("small_");
      Scene::DestroyNow(entry);
    }
    for (const int wings : Recipes().GetLargeClassList()) {
      const Ref<Node> entry = AddEntry(ui.m_typeButton->node, Format("large_{0}", {wings}));
      if (const auto row = ConfigManager::Get<EquipMainCfgLoader>()->GetWingCfgByRankAndProf(wings, 99)) {
        FillSlot({entry, "equip_icon", "equip_bg"}, row->ID);
        for (const char* text : {"outer_select/Text", "outer_no/Text"}) SetText({entry, text}, NameOf(row->ID));
      }
      const bool isChosen = wings == selectLargeClass_;
      SetActive({entry, "outer_select"}, isChosen);
      SetActive({entry, "outer_no"}, !isChosen);
      for (const char* mark : {"outer_select/collect", "outer_select/release"}) SetActive({entry, mark}, false);
      if (!isChosen || (!showsProfessions && hadProfessions)) continue;
      for (const int profession : Recipes().GetSmallClassList(wings)) {
        const Ref<Node> inner = AddEntry(ui.m_typeButtonInner->node, Format("small_{0}", {profession}));
        const std::string name = GetLanguageText(Recipes().GetConfig(wings, profession)->TypeName);
        for (const char* text : {"within_select/Text", "within_no/Text"}) SetText({inner, text}, name);
        SetActive({inner, "within_select"}, profession == selectSmallClass_);
        SetActive({inner, "within_no"}, profession != selectSmallClass_);
      }
    }
  }
  // The name carries the key: a tap on "large_3" is read back as 3 by OnClickLargeClass, so the
  // prefixes here and in the handlers must match. It has to be set before ShowRedPoint, which
  // takes its key from it.
  Ref<Node> AddEntry(const Ref<Node>& pattern, std::string name) {
    Ref<Node> entry = NarrowLayout::CopyInto(ui.m_typeContent->node, pattern);
    entry->name = std::move(name);
    entry->SetActive(true);
    ShowRedPoint(entry, KeyOf(entry, "_"));
    return entry;
  }
  void OnClickLargeClass(int, Ref<Node> entry) {
    const int before = std::exchange(selectLargeClass_, KeyOf(entry, "large_"));
    // The profession chosen for the previous class is dropped. Mixture classes start with the
    // player's own profession, the others with 0.
    selectSmallClass_ = Recipes().IsMixtureProf(selectLargeClass_) ? MainPlayer()->Get(prop::Prof) : 0;
    ShowClasses(before != selectLargeClass_);
    ShowRecipe();
  }
  void OnClickSmallClass(int, Ref<Node> entry) {
    selectSmallClass_ = KeyOf(entry, "small_");
    ShowClasses(true);
    ShowRecipe();
  }
  void OnClickLargeClassImage(int, Ref<Node> image) {
    // Combines the tapped class with the profession selected now, so nothing is shown if the table
    // has no row for that pair.
    if (const auto recipe = Recipes().GetConfig(KeyOf(image, "large_"), selectSmallClass_))
      TipsUtil::OnlyShowTipsByID(ParseInt(recipe->GetItem));
  }

  // ---- the recipe

  void ShowRecipe() {
    // ShowRate has to come last: it adds up placed_, and its mark depends on which slots look
    // filled.
    ShowNeeds();
    ShowResults();
    wing_ = nullptr;  // its slot has been cleared
    placed_.clear();
    for (int place = 0; place < equipMaxNum; ++place) ShowEquipPlace(place, nullptr);
    ShowRate();
  }
  void ShowNeeds() {
    missingItem_ = 0;
    const auto recipe = Recipe();
    const bool needsWings = recipe && !recipe->NeedWing.empty();
    const Things things = recipe ? GameItemUtil::AnalyseItemString(recipe->NeedItem) : Things();
    // At least as many as the existing slots, so that those left from a longer recipe are reset
    // too. With 4 slots, and old wings plus 5 things needed, it is 6.
    const int count = std::max(ui.m_itemNeed->node->ChildCount(), int(things.size()) + needsWings);
    const auto places = ShowNumbered(ui.m_itemNeed, "item_need_{0}", count);  // the others are locked
    // Each slot goes back to locked and loses its click handler; otherwise handlers would pile up
    // with every refresh.
    for (auto& place : places) {
      SetActive({place, "equip"}, false);
      SetActive({place, "value"}, false);
      SetActive({place, "lock"}, true);
      TriggerListener::Get(place)->RemoveEventListener(PointerKind::Click);
    }
    ui.m_wingButton->RemoveEventListener(PointerKind::Click);  // that button may be the first slot itself
    size_t next = 0;
    if (needsWings) {
      ui.m_wingButton->AddEventListener(PointerKind::Click, {this, [this] { Offer(wingPlace, Wings()); }});
      // The slot's own "value" is visible while no wings are in it; Place hides it. The materials
      // continue with the next slot.
      SetActive({places.at(next), "value"}, true);
      SetActive({places.at(next++), "lock"}, false);
    }
    for (const auto [thing, count] : things) {
      if (next >= places.size()) return;
      const Ref<Node> place = places[next++], equip = place->FindChild("equip");
      equip->SetActive(true);
      SetActive({place, "lock"}, false);
      SetActive({equip, "value"}, true);
      TriggerListener::Get(place)->AddEventListener(
          PointerKind::Click, {this, [thing = thing] { TipsUtil::OnlyShowTipsByID(thing); }});
      const int64_t has = CompoundUtils::FindItemCount(thing, {VIEW_ID_EQUIP_BAG});
      FillSlot({equip, "icon", "bg", "frame", "value", "JieNum"}, thing, HaveAndNeed(has, count));
      if (has < count && missingItem_ == 0) missingItem_ = thing;
    }
  }
  void ShowResults() {
    // results_ is filled together with the nodes, so that OnClickResult can find the id for a
    // tapped icon. A single id in GetItem leads to the view with the model, several ids to
    // numbered icons and the prompt.
    results_.clear();
    for (auto& part : {ui.m_wingGetRandom, ui.m_wingGetOne, ui.m_prompt}) SetActive(part, false);
    const auto recipe = Recipe();
    if (!recipe || recipe->GetItem.empty()) return;
    const auto wings = Split(recipe->GetItem, ',');
    if (wings.size() == 1) {
      ClearRenderTexture();
      const int id = ParseInt(wings[0]);
      SetActive(ui.m_wingGetOne, true);
      SetText(ui.m_getName, NameOf(id));
      results_[ui.m_wingGetOne->node->name] = id;
      if (auto wings = FindPiece(id)) ShowEffect(ui.m_render, wings->WingEffects, uiName);
      return;
    }
    for (auto& part : {ui.m_wingGetRandom, ui.m_prompt}) SetActive(part, true);
    const auto places = ShowNumbered(ui.m_wingGetRandom, "wing_get_{0}", int(wings.size()));
    for (size_t i = 0; i < places.size(); ++i) {
      const int id = ParseInt(wings[i]);
      // An entry without a positive id hides its node but keeps its position, so the later wings
      // don't move up.
      places[i]->SetActive(id > 0);
      if (id < 1) continue;
      FillSlot({places[i], "icon", "bg", "frame", nullptr, "JieNum"}, id);
      results_[places[i]->name] = id;
    }
  }
  void OnClickResult(int, Ref<Node> icon) {
    const auto found = FindAround(results_, icon);
    if (found == results_.end()) return;
    OpenPanel("WingContrastPanel");
    CallPanel("WingContrastPanel", "ShowWingsTips", {found->second});
  }

  // ---- pieces that raise the chance

  Ref<Node> EquipPlace(int place) const { return ui.m_equip->node->Find(std::to_string(place)); }
  // Changes only the look of the slot; callers keep placed_ in step. A null piece brings back the
  // empty look.
  void ShowEquipPlace(int place, const Ref<NetObject>& piece) {
    const Ref<Node> slot = EquipPlace(place), equip = slot->FindChild("equip");
    equip->SetActive(bool(piece));
    SetActive({slot, "value"}, !piece);
    if (!piece) return;
    FillSlot({equip, "icon", "bg", "frame", nullptr, "JieNum", "star"}, piece);
  }
  // The base rate plus the bonus of each placed piece that is still in the bag: 0.3 with pieces of
  // 0.05 and 0.1 gives 0.45. The result isn't capped; ShowRate applies the limit.
  float Rate() const {
    float rate = Recipe() ? Recipe()->BaseRate : 0;
    for (auto& [place, piece] : placed_)
      if (IsInBag(piece)) rate += piece->GetPropFloat("AddWingCompoundRate");
    return rate;
  }
  bool IsRateFull() const { return Recipe() && Recipe()->MaxLimitRate <= Rate(); }
  void ShowRate() {
    // int() cuts off the fraction, and float sums can end just below a whole percent: 28.999998
    // would be shown as 28, but with this addition it becomes 29.
    constexpr float rounding = 0.001f;
    const float rate = Recipe() ? std::min(Recipe()->MaxLimitRate, Rate()) : 0;
    SetText(ui.succeedText, Format("{0} %", {int(rate * 100 + rounding)}));
    MarkFree();
  }
  void MarkFree() {
    // Marks only the first free slot. A slot counts as free by its look, not by placed_, so
    // ShowEquipPlace must have run before. With slots 0 and 2 filled, slot 1 is marked, but 3 and
    // 4 aren't.
    bool isMarked = false;
    for (int place = 0; place < equipMaxNum; ++place) {
      const bool isFree = !EquipPlace(place)->FindChild("equip")->IsActiveSelf();
      SetActive({EquipPlace(place), "CanSelectPhoto"}, isFree && !isMarked);
      isMarked |= isFree;
    }
  }
  static bool IsInBag(const Ref<NetObject>& thing) {
    Ref<NetView> bag = NetObjectManager::GetView(VIEW_ID_EQUIP_BAG);
    // An index of 0 counts as absent, just like a null thing or a bag without a view.
    return thing && bag && bag->IndexOf(thing) > 0;
  }
  bool IsPlaced(const Ref<NetObject>& piece) const {
    return std::ranges::any_of(placed_, [&](auto& each) { return each.second == piece; });
  }
  // Equipment other than wings with a bonus above 0, lowest Color first. The stable sort keeps the
  // found order among equal colors. FillAll takes pieces from the front, so it uses up the lowest
  // colors first.
  static std::vector<Ref<NetObject>> Pieces() {
    auto found = ThingsIn(VIEW_ID_EQUIP_BAG, [](auto& thing) {
      auto row = FindPiece(thing->ConfigID());
      return row && row->Script == "Equipment" && row->EquipType != "Wing" && row->AddWingCompoundRate > 0;
    });
    std::ranges::stable_sort(found, {}, [](const Ref<NetObject>& thing) { return thing->Get(prop::Color); });
    return found;
  }
  // Old wings that fit the recipe: they have the needed rank, IsAddTime isn't 1, and the
  // profession matches. With small class 0 any profession will do.
  std::vector<Ref<NetObject>> Wings() const {
    const int rank = NeededRank();
    return ThingsIn(VIEW_ID_EQUIP_BAG, [&](auto& thing) {
      auto row = FindPiece(thing->ConfigID());
      return row && row->Script == "Equipment" && row->EquipType == "Wing" && row->Rank == rank &&
          row->IsAddTime != 1 && (selectSmallClass_ < 1 || row->Prof == selectSmallClass_);
    });
  }
  // NeedWing holds a rank and a count, so "3,1" gives 3. Without a recipe the rank is 0.
  int NeededRank() const { return Recipe() ? ParseInt(Split(Recipe()->NeedWing, ',')[0]) : 0; }

  // Updates the slot's look together with wing_ or placed_, and ignores things that aren't in the
  // bag. Old wings don't change the chance, so their branch returns without ShowRate.
  void Place(int place, const Ref<NetObject>& thing) {
    if (!IsInBag(thing)) return;
    if (place == wingPlace) {
      const Ref<Node> slot = ui.m_itemNeed->node->FindChild("item_need_0"), equip = slot->FindChild("equip");
      FillSlot({equip, "icon", "bg", "frame", nullptr, "JieNum"}, thing);
      equip->SetActive(true);
      SetActive({slot, "value"}, false);
      SetActive({equip, "value"}, false);
      wing_ = thing;
      return MarkFree();
    }
    ShowEquipPlace(place, thing);
    // Each slot has at most one entry. A new piece for a filled slot takes over the old one's
    // position in the order, and a newly filled slot goes to the end.
    const auto known = std::ranges::find(placed_, place, &std::pair<int, Ref<NetObject>>::first);
    if (known == placed_.end()) placed_.push_back({place, thing});
    else known->second = thing;
    ShowRate();
  }
  void Offer(int place, std::vector<Ref<NetObject>> things) {
    // Has to be remembered, because OnClickSelectItem learns only which thing was tapped, not for
    // which slot.
    chosenPlace_ = place;
    SetActive(ui.m_select, true);
    offered_.Open(std::move(things));
  }
  void OnClickEquipPlace(int, Ref<Node> slot) {
    auto pieces = Pieces();
    // A piece that was offered again could fill two slots and count twice in Rate.
    std::erase_if(pieces, [this](auto& piece) { return IsPlaced(piece); });
    Offer(KeyOf(slot), std::move(pieces));
  }
  void OnClickRemoveEquip(int, Ref<Node> button) {
    const int place = KeyOf(button);
    // Removing from an empty slot changes nothing, so the chance isn't shown again.
    if (std::erase_if(placed_, [&](auto& each) { return each.first == place; }) == 0) return;
    ShowEquipPlace(place, nullptr);
    ShowRate();
  }
  void ShowOffer(Ref<LoopViewPoolCell> cell, const Ref<NetObject>& thing) {
    auto& its = cell.As<CompoundWingSelectItemCell>()->ui;
    SetText(its.m_name_text, GameItemUtil::GetItemName(thing->ConfigID()));
    FillSlot({its.m_photo_image, its.m_bg_image, its.m_frame_image, {}, its.rankText}, thing);
    for (int i = 0; i < int(its.stars.size()); ++i) SetActive(its.stars[i], i < thing->Get(prop::Star));
  }
  void OnClickSelectItem(int, Ref<Node> button) {
    if (const auto thing = offered_.At(button)) Place(chosenPlace_, Ref<NetObject>(*thing));
    // The list closes even if no thing was found for the button.
    SetActive(ui.m_select, false);
  }

  // ---- requests and answers

  // For three seconds after the last result.
  bool Rests() const { return FrameClock::Now() - compoundCompleteTime_ < 3; }
  void FillAll() {
    if (Rests()) return;
    placed_.clear();  // otherwise one piece could be in two slots
    for (int place = 0; place < equipMaxNum; ++place) ShowEquipPlace(place, nullptr);
    const auto pieces = Pieces();
    // Stops once the limit is reached, so no further pieces are spent: with a base of 0.5, a limit
    // of 0.6 and pieces of 0.04, the rate goes 0.54, 0.58, 0.62 and three slots are filled.
    for (int place = 0; place < std::min(equipMaxNum, int(pieces.size())); ++place) {
      Place(place, pieces[size_t(place)]);
      if (IsRateFull()) break;
    }
    // Takes the first fitting wings, and only if the recipe asks for some.
    if (const auto wings = Wings(); Recipe() && !Recipe()->NeedWing.empty() && !wings.empty())
      Place(wingPlace, wings.front());
  }
  void Compound() {
    if (Rests()) return;
    if (missingItem_ > 0) return TipsUtil::OnlyShowTipsByID(missingItem_);
    const auto recipe = Recipe();
    if (!recipe) return;
    // The wings may have left the bag since they were placed, so their presence and rank are
    // tested right before sending.
    if (!recipe->NeedWing.empty() && (!IsInBag(wing_) || wing_->Get(prop::Rank) != NeededRank()))
      return GameItemUtil::ShowSystemMessageByLanguage("PanelTextTools_127", {NeededRank()});
    // ThingPlace(-1) stands for no old wings.
    MakeWings wish{selectLargeClass_, wing_ ? ThingPlace(wing_) : ThingPlace(-1), selectSmallClass_, {}};
    for (auto& [place, piece] : placed_)
      if (IsInBag(piece)) wish.feathers.push_back(piece);
    Send(wish);
    // Selects the connecting line. Two things with old wings give 3, the third left line. More
    // than two things give 4, which has no left line, so only the right one fills. Without things
    // it is 0 and no line appears.
    const size_t items = GameItemUtil::AnalyseItemString(recipe->NeedItem).size();
    // An earlier run would otherwise go on changing the same images. The new one starts with the
    // request and doesn't wait for the answer.
    StopRoutine("progress");
    constexpr size_t tooMany = 4;
    StartRoutine(MoveProgress(items == 0 ? 0 : items > 2 ? tooMany : items + (wing_ ? 1 : 0)), "progress");
  }
  // Fills the connecting lines: the one for this number of needs, if there is one, and the one to the wings.
  void ShowProgress(size_t needs, float fill) {
    const Ref<Image> left[] = {ui.m_left_progress_1, ui.m_left_progress_2, ui.m_left_progress_3};
    for (size_t i = 0; i < std::size(left); ++i) SetActive(left[i], needs == i + 1);
    SetActive(ui.m_rightProgress, needs > 0);
    for (auto& line : {left[0], left[1], left[2], ui.m_rightProgress}) line->fillAmount = fill;
  }
  // Takes ten short steps from 0 to about 0.9. The loop ends before showing a full line, so 1 is
  // set after it. The full lines stay for two seconds and are then hidden.
  Routine MoveProgress(size_t needs) {
    for (float progress = 0; progress < 1; progress += 0.1f) {
      ShowProgress(needs, progress);
      co_await Seconds(0.01);
    }
    ShowProgress(needs, 1);
    co_await Seconds(2);
    ShowProgress(0, 0);
  }
  void OnWingsMade(const WingsMade& made) {
    constexpr int effect = 8000061;
    // The rest begins after a failure too, and ShowRecipe empties the slots either way; only the
    // effect depends on success.
    compoundCompleteTime_ = FrameClock::Now();
    if (made.result == WingsMade::Made) PlayUIEffect(effect, ui.m_effectTrans, SortTypeEnum::FRONT, true);
    ShowRecipe();
  }

  void ShowHelp() {
    const auto recipe = Recipe();
    if (!recipe) return;
    std::string list;
    const auto add = [&](int color, const std::string& name, int64_t count) {
      list += Format("<color={0}>{1}</color> {2}{3}\n",
          {GetLanguageText(Format("color_{0}", {color})), name, count, GetLanguageText("text_ui_count")});
    };
    // The old wings are listed only if NeedWing has both its rank and its count.
    if (const auto parts = Split(recipe->NeedWing, ','); parts.size() > 1) {
      const int rank = ParseInt(parts[0]);
      // A recipe for all professions has Prof 0 and is looked up with profession 1. That row then
      // gives only the color; the name comes from a text for the rank, because the row's own name
      // belongs to one profession's wings.
      const auto row =
          ConfigManager::Get<EquipMainCfgLoader>()->GetWingCfgByRankAndProf(rank, std::max(1, recipe->Prof));
      const bool isNamed = row && recipe->Prof != 0;
      add(row ? row->Color : 1, isNamed ? NameOf(row->ID) : GetLanguageText(Format("text_ui_wing_{0}", {rank})),
          ParseInt(parts[1]));
    }
    // Things without a row in the item table are left out of the list.
    for (auto [thing, count] : GameItemUtil::AnalyseItemString(recipe->NeedItem))
      if (const auto item = GameItemUtil::GetItemMainCfg(thing)) add(item->Color, NameOf(thing), count);
    Explain(GameItemUtil::GetLanguageThenFormat("text_ui_wing", {list}));
  }
};
REGISTER(CompoundWingUIPanel);

/*
 * Shows a list of weapons beside the details of the chosen one, and sends the player's requests to
 * unlock, use or feed it. Show is the centre: choosing a weapon calls it with true, while changed
 * records, a changed bag or a return to the page call it with false. It reads the table row and
 * the player's record afresh each time, then fills the gains, the skills and either the price or
 * the experience and food. Auto-feeding is a loop through the server: Feed sends a request, and
 * the answer GodWeaponFed starts the next one for as long as `feedsItself_` is set.
 */
#include "effects/effect_manager.h"
#include "figures/ui_model.h"
#include "net/network_manager.h"
#include "platform/widgets/toggle.h"
#include "properties/god_weapons.h"
#include "records/god_weapons.h"
#include "tables/god_weapons.h"
#include "tables/property_texts.h"
#include "tables/roles.h"
#include "tables/skills.h"
#include "things/things.h"
#include "ui/effects/ui_effect.h"
#include "ui/items/quality.h"
#include "ui/items/tips_util.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/motion/slider_moves.h"
#include "ui/panel.h"
#include "ui/red_points/red_points.h"
#include "ui/widgets/node_looks.h"

struct GodWeaponCellManifest {
  WIDGET(SImage, iconImage);
  WIDGET(Text, nameText);
  WIDGET(Text, levelText);
  WIDGET(Toggle, useToggle);  // on while the player uses this weapon
  WIDGET(Rect, sealTran);     // shown while the weapon is locked
  WIDGET(Rect, redPoint);
};
class GodWeaponCell : public CellOf<GodWeaponCellManifest> {
  // ShowWeapon fills no texts for a weapon that the server hasn't sent, so a reused cell must not
  // bring along the name and level of its former weapon.
  void Reset() override {
    LoopViewPoolCell::Reset();
    for (auto& text : {ui.nameText, ui.levelText}) SetText(text, "");
  }
};
REGISTER(GodWeaponCell);

// The god weapons: how to unlock and feed them, and their skills. May be opened with a weapon and its food.
class GodWeaponPanel : public UIBase {
  HANDLER(OnclickEvent);
  HANDLER(ShowSkillTips);
  HANDLER(ClickShowTips);
  FIELD(Ref<Image>, autoBtnimg);  // the button's picture for auto-feeding
  FIELD(Ref<Image>, FightautoImg);  // the button's picture for using the weapon's skill
  FIELD(Ref<Sprite>, opensprite);
  FIELD(Ref<Sprite>, stopsprite);
  FIELD(Ref<Node>, effect);
  Ref<LoopVerticalScrollView> list_;
  std::vector<int> SkillIDs_;
  bool feedsItself_ = false;  // the weapon is fed automatically
  // `weapon_` is an ID that starts at 1. `food_` is an item ID, with 0 for no choice yet.
  // `currentGoodID_` is the item that unlocks the weapon, kept by ShowPrice for the tips.
  // `shownLevel_` is the level at the last Show, from which the next one works out how many levels
  // were gained.
  int weapon_ = 1, food_ = 0, currentGoodID_ = 0, shownLevel_ = 0;
  // The filled part of the slider that was last asked for, so that a refresh without a change
  // doesn't start the movement again.
  float shownShare_ = 0;

  void Init() override {
    FollowRedPoints(node);
    list_ = GetTargetComponent<LoopVerticalScrollView>("VerticalScrollView");
    list_->SetHandler({this, &GodWeaponPanel::ShowWeapon});
  }
  void OnStart() override {
    SetAuto(false);
    const auto [shown, wanted] = Given<int, int>();
    // A missing or zero weapon becomes weapon 1, the first in the list.
    weapon_ = std::max(1, shown);
    shownLevel_ = 0;
    food_ = 0;
    auto row = Chosen();
    // `wanted` counts from 1: 2 takes consumeItem[1], while 0 or a number beyond the list leaves
    // `food_` at 0.
    if (row && wanted >= 1 && wanted <= int(row->consumeItem.size())) food_ = row->consumeItem[size_t(wanted - 1)];
    // The list gets one cell for each table row, and ShowWeapon turns index 0 into ID 1, so the
    // IDs in the table have to run from 1 without gaps.
    list_->Resume(int(ConfigManager::Get<FantasySkillCfgLoader>()->GetData().size()));
    Show(true);
  }
  void OnEnable() override {
    if (shownLevel_ > 0) Show(false);
  }  // updates what changed while another page was open
  // Clearing the flag is enough to end the loop: an answer that arrives later, or a WaitTime that
  // is still waiting, checks it before feeding.
  void OnDisable() override { SetAuto(false); }
  void Register() override {
    // Changes are skipped while the page is hidden; OnEnable catches up on them.
    const Callback<void()> again{this, [this] {
      if (node->IsActive()) Show(false);
    }};
    Listen<GodWeapons>(MainPlayer(), again);
    Listen(MainPlayer(), prop::GodWeaponSkillID, again);
    Listen(VIEW_ID_EQUIP_BAG, again);  // contains the weapons' food
    Listen<GodWeaponFed>({this, [this] {
      if (feedsItself_) StartRoutine(WaitTime());
    }});
  }

  Row<FantasySkillCfg> Chosen() const { return ConfigManager::Get<FantasySkillCfgLoader>()->GetInfoById(weapon_); }
  static GodWeapons Own(int weapon) { return *GodWeapons::Find(MainPlayer(), weapon); }
  static std::string LevelText(int level) { return GameItemUtil::GetLanguageThenFormat("PanelTextTools_95", {level}); }
  static bool IsInUse(const FantasySkillCfg& row) { return MainPlayer()->Get(prop::GodWeaponSkillID) == row.Skill; }

  void ShowWeapon(Ref<LoopViewPoolCell> cell, int index) {
    const int id = index + 1;
    auto row = ConfigManager::Get<FantasySkillCfgLoader>()->GetInfoById(id);
    if (!row) return;
    if (const WidgetOf<TriggerListener> button{Ref<Node>(cell->node)}) {
      if (id == weapon_) button->DoSelectDontExcute();
      else button->DoDeselect();
    }
    cell->node->name = std::to_string(id);
    if (!GodWeapons::Has(MainPlayer(), id)) return;
    auto& its = cell.As<GodWeaponCell>()->ui;
    const GodWeapons own = Own(id);
    SetPhoto(its.iconImage, row->Photo);
    SetActive(its.sealTran, !own.open);
    SetText(its.nameText, GetLanguageText("GodWeaponPanel_" + std::to_string(id)));
    SetText(its.levelText, own.open ? LevelText(own.level) : GetLanguageText("PanelTextTools_50"));
    if (its.useToggle) its.useToggle->isOn = IsInUse(*row);
    ShowRedPoint(cell, id);
  }
  // `isNew` means that another weapon is shown: its model is loaded, no level counts as gained and
  // the slider jumps to its place. With false the same weapon is updated, and gains are animated.
  void Show(bool isNew) {
    auto row = Chosen();
    if (!row) return;
    const GodWeapons own = Own(weapon_);
    constexpr int risen = 8000087;
    // If level 4 was shown and the record now says 6, `levels` is 2, which plays the effect and is
    // passed on to the slider. With nothing shown before, `before` is 0 and the level doesn't
    // count as a rise.
    const int before = std::exchange(shownLevel_, own.level),
              levels = isNew || before < 1 ? 0 : std::max(0, own.level - before);
    if (levels > 0) PlayUIEffect(risen, effect, SortTypeEnum::FRONT, true);
    list_->Refresh();
    if (isNew) ChangeManOrWoman(row->ModelName);
    SetText({node, "name_bg/name"}, GetLanguageText("GodWeaponPanel_" + std::to_string(weapon_)));
    if (!GodWeapons::Has(MainPlayer(), weapon_)) return;  // the server hasn't sent this weapon
    for (const char* part : {"consume", "Slider"}) SetActive({node, part}, own.open != 0);
    SetActive({node, "deblocking"}, own.open == 0);
    ShowGains(*row, own);
    ShowSkillInfo(*row, own.level);
    // A locked weapon has a price but no experience or food, so the rest is for unlocked ones.
    if (!own.open) return ShowPrice(*row);
    ShowExperience(*row, own, levels, isNew ? 0 : 0.5f);
    for (const char* part : {"consume/Level_button", "consume/Level_button3"}) SetActive({node, part}, IsInUse(*row));
    SetActive({node, "consume/ues_Level"}, !IsInUse(*row));
    ShowFood(*row, true);
  }
  void ShowGains(const FantasySkillCfg& row, const GodWeapons& own) {
    const int64_t asleep[] = {row.AddProp0, row.AddProp1, row.AddProp2};
    for (size_t i = 0; i < std::size(asleep); ++i) {
      // A locked weapon shows the values from the table as a preview, an unlocked one those from
      // the player's record. The text for the property and its amount are both read from this one
      // number, and 0 or less hides the line.
      const int64_t now = own.open ? own.property[i] : asleep[i];
      const Ref<Node> line = GetTargetNode(Format("Detail/AddProp{0}", {int(i) + 1}));
      SetActive(line, now > 0);
      if (!line || now <= 0) continue;
      // The growth is looked up for the next level: a weapon at level 4 shows what level 5 adds.
      const float growth =
          ConfigManager::Get<GodWeaponAttributeFormulaCfgLoader>()->GrowthAt(row.FormulaID, own.level + 1, i);
      SetText(line, GameItemUtil::GetPropertyLanguage(now).value_or(""));
      SetText({line, "Value"}, GameItemUtil::GetProStr(now));
      SetActive({line, "add_value"}, own.open != 0);
      SetText({line, "add_value"}, "+" + GameItemUtil::GetProStr(GameItemUtil::GetPropertyType(now), growth));
    }
  }
  void ShowSkillInfo(const FantasySkillCfg& weaponRow, int level) {
    const auto learned = weaponRow.LevelSkills();
    SkillIDs_.clear();
    // The size of `SkillIDs_` doubles as the loop's index. Each pass must therefore add exactly
    // one entry, and do so before any `continue`, or the later places would get the wrong skills.
    for (auto& place : ShowNumbered(GetTargetNode("skill"), "skill{0}", int(learned.size()), 1)) {
      const auto [needed, skill] = learned[SkillIDs_.size()];
      // The index is captured by value before push_back, so each button keeps the number of its
      // own entry.
      ButtonOn(place)->AddEventListener(  // a copied place has the number of its pattern
          PointerKind::Click, {this, [this, index = int(SkillIDs_.size())] { ShowSkillTips(index); }});
      SkillIDs_.push_back(skill);
      if (skill == 0) {
        LogWarning(Format("LevelSkill of weapon {0} has an entry without level and skill", {weaponRow.ID}));
        continue;
      }
      // A skill that needs level 10 is locked and grey at level 9 and free at 10.
      SetActive({place, "lock"}, level < needed);
      SetGrey({place, "Icon"}, level < needed);
      const auto row = FindSkill(skill);
      SetActive(place, bool(row));  // otherwise it would keep another weapon's skill
      if (!row) continue;
      SetPhoto({place, "Icon"}, row->SkillIcon);
      SetText({place, "Text"}, LevelText(needed));
    }
    // The text below describes the weapon's own skill, the one that `use_button` sends, and not an
    // entry of LevelSkills.
    const std::string used = std::to_string(weaponRow.Skill);
    SetText({node, "Detail/skill/skill_name"}, GetLanguageText("skill_name_" + used));
    SetText({node, "Detail/skill/skill_detailed"}, GetLanguageText("skill_description_" + used));
  }
  void ChangeManOrWoman(const std::string& name) {
    struct Stand {
      std::string_view model;
      Vec3 place;
      float size;
    };
    // These models need their own position and size in the picture; the loop below looks them up
    // by name.
    constexpr Stand stands[] = {
        {"3000001", {0, -1.55f, 0}, 1.5f}, {"3000002", {0.34f, -1.2f, 0.17f}, 1.9f}, {"3000004", {0, -1.08f, 0}, 1}};
    const Ref<UIModel> model = GetTargetComponent<UIModel>("RawImage");
    if (!model) return;
    model->ChangeObjectModel(name, Format(EffectManager::effectBundlePath, {name}));
    for (const Stand& stand : stands)
      if (stand.model == name) {
        model->objPos(stand.place);
        model->objScale(Vec3(stand.size));
        model->IsSwitch = false;
      }
  }
  static void ShowThing(const Ref<Node>& place, int thing, const char* frame, const std::string& count, bool isEnough) {
    FillSlot({place, "Icon", "bg", frame, "Text"}, thing, count);
    SetTextColor({place, "Text"}, isEnough ? Color{0, 1, 0, 1} : Color{1, 0, 0, 1});
  }
  void ShowPrice(const FantasySkillCfg& row) {
    // The assignment inside the call matters: ClickShowTips later opens the tips for this item.
    // With 3 of 10 items the text is "3/10" in red, and from 10 on it turns green.
    const int64_t has = CountOf(currentGoodID_ = row.itemID);
    ShowThing(GetTargetNode("deblocking/goods"), row.itemID, "Image", Format("{0}/{1}", {has, row.itemNum}),
        has >= row.itemNum);
  }
  void ShowExperience(const FantasySkillCfg& row, const GodWeapons& own, int levels, float seconds) {
    const int need = row.Need(own.level);
    SetTextFormat({node, "Slider/EXP"}, "{0}/{1}", {own.exp, need});
    // With 30 of 120 points the share is 0.25. A level that needs nothing gives 0 instead of a
    // division by zero.
    const float share = need > 0 ? float(own.exp) / float(need) : 0;
    // A gained level goes on even if the share is the same as before, since the slider still has
    // to pass through the full levels. A new weapon passes 0 seconds and is therefore set in any
    // case.
    if (seconds > 0 && levels == 0 && share == shownShare_) return;  // the slider is already moving there
    shownShare_ = share;
    if (const Ref<Slider> slider = GetTargetComponent<Slider>("Slider"))
      slider->node->GetOrAdd<SliderMove>()->StartSlider(share, levels, seconds);
  }
  // While the weapon feeds itself, the food stays as it is, so a refresh after each bag change
  // can't switch what Feed sends. Otherwise, if the player has 0, 4 and 9 of three foods, the
  // second is chosen. With none at all, `takesAny` decides between the first food and the present
  // choice.
  void ShowFood(const FantasySkillCfg& row, bool takesAny) {
    if (!feedsItself_) {  // selects the first food that the player has
      auto there = std::ranges::find_if(row.consumeItem, [](int item) { return CountOf(item) > 0; });
      if (there != row.consumeItem.end()) food_ = *there;
      else if (takesAny && !row.consumeItem.empty()) food_ = row.consumeItem.front();
    }
    ShowChosenFood(row);
  }
  void ShowChosenFood(const FantasySkillCfg& row) {
    SetLanguageTextFormat(
        {node, "consume/consume_name"}, "PanelTextTools_96", {GetLanguageText("name_" + std::to_string(food_))});
    // The places are numbered from 1, so "goods1" shows consumeItem[0]. OnclickEvent reads the
    // same number back from the name, and ChooseFood subtracts the 1 again.
    const auto places = ShowNumbered(GetTargetNode("consume"), "goods{0}", int(row.consumeItem.size()), 1);
    for (size_t i = 0; auto& place : places) {
      const int item = row.consumeItem[i++];
      const int64_t count = CountOf(item);
      ShowThing(place, item, "frame", std::to_string(count), count > 0);
      SetActive({place, "select"}, item == food_);
      SetSelected(place, item == food_);
    }
  }

  // ---- buttons, told apart by name

  void OnclickEvent(int, Ref<Node> button) {
    const std::string& name = button->name;
    auto row = Chosen();
    // The order counts: cells of the list and "Esc" work even if the chosen weapon has no table
    // row, while the branches after the check for `row` may use it. KeyOf gives 0 for a button
    // that isn't a food.
    if (const int index = list_->GetIndex(button); index >= 0) ChooseWeapon(index + 1);
    else if (name == "Esc") Close();
    else if (!row) return;
    else if (const int food = KeyOf(button, "goods")) ChooseFood(*row, size_t(food));
    else if (name == "Level_button1" || name == "Level_button") {
      // Feeding by hand also ends auto-feeding, so the answer to this request doesn't start
      // another round.
      Feed(true);
      SetAuto(false);
    } else if (name == "Level_button2" || name == "Level_button3") AutoAddLevel();
    else if (name == "use_button") Send(UseGodWeaponSkill{row->Skill});
    else if (name == "Activation_button") {
      if (CountOf(row->itemID) >= row->itemNum) return Send(WakeGodWeapon{weapon_});
      GameItemUtil::ShowSystemMessageByLanguage("PanelTextTools_94");
      ClickShowTips();
    }
  }
  // The buttons show what a press will do next: the picture and text for stopping while it runs,
  // those for starting otherwise.
  void SetAuto(bool on) {
    feedsItself_ = on;
    for (auto& image : {autoBtnimg, FightautoImg}) {
      if (!image) continue;
      image->sprite = on ? stopsprite : opensprite;
      SetCaption(image, GetLanguageText(on ? "text_stop_auto_002" : "text_auto_play_001"));
    }
  }
  void AutoAddLevel() {
    SetAuto(!feedsItself_);
    if (!feedsItself_) return;
    Feed(true);
    // The first Feed clears the flag if the food is missing, so the second request goes out only
    // after a successful first one. From then on the answers keep the loop going.
    if (feedsItself_) Feed(false);
  }
  Routine WaitTime() {
    co_await Seconds(0.01);
    // Asks again after the pause, because the player may have stopped it or left the page in the
    // meantime.
    if (feedsItself_) Feed(false);
  }
  void Feed(bool showsTips) {
    if (CountOf(food_) > 0) return Send(FeedGodWeapon{weapon_, food_});
    if (showsTips) TipsUtil::OnlyShowTipsByID(food_);
    // This must come before ShowFood, which looks for another food only while auto-feeding is off.
    // The `false` there keeps the used-up food selected if the player has no other.
    SetAuto(false);
    GameItemUtil::ShowSystemMessageByLanguage("PanelTextTools_94");
    if (auto row = Chosen()) ShowFood(*row, false);
  }
  void ChooseWeapon(int chosen) {
    if (weapon_ == chosen) return;
    // The flag is set here, so AutoAddLevel only switches it off. Without this, the next answer
    // would feed the newly chosen weapon.
    if (feedsItself_) AutoAddLevel();
    weapon_ = chosen;
    Show(true);
  }
  void ChooseFood(const FantasySkillCfg& row, size_t place) {
    if (place < 1 || place > row.consumeItem.size()) return;
    const int tapped = row.consumeItem[place - 1];
    // The first tap on a food selects it; a tap on the food that is already selected opens its
    // tips.
    if (std::exchange(food_, tapped) == tapped) return TipsUtil::OnlyShowTipsByID(food_);
    ShowChosenFood(row);
  }
  void ShowSkillTips(int index) {
    // Entries with skill 0 stay in `SkillIDs_` to keep the numbering, so they are filtered out
    // here.
    if (index >= 0 && index < int(SkillIDs_.size()) && SkillIDs_[size_t(index)] > 0)
      TipsUtil::OnlyShowTipsByID(SkillIDs_[size_t(index)]);
  }
  void ClickShowTips() { TipsUtil::OnlyShowTipsByID(currentGoodID_); }
};
REGISTER(GodWeaponPanel);

class GodWeaponSelectPanel : public UIBase {
  HANDLER(OnclickEvent);
  void OnclickEvent(int, Ref<Node> button) {
    if (button->name != "Exit") return;
    ClosePanel("GodWeaponPanel");
    Close();
  }
};
REGISTER(GodWeaponSelectPanel);

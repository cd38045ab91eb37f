/*
 * Shows the worn souls in numbered slots and the bag's souls in a scrolling list, and turns taps
 * into requests to move or resolve them. ShowBag puts the bag's souls into bagSouls_ in display
 * order; the list's handler and OnClickEquipItem1 both look them up there by cell index, so the
 * vector must match what the list shows. Moving or resolving changes nothing locally: slots and
 * list are redrawn when their views report a change.
 */
#include "features/souls/soul_bag_cell.h"
#include "net/network_manager.h"
#include "records/souls.h"
#include "records/things.h"
#include "tables/named.h"
#include "tables/property_texts.h"
#include "tables/roles.h"
#include "things/things.h"
#include "ui/effects/ui_effect.h"
#include "ui/items/quality.h"
#include "ui/items/tips_util.h"
#include "ui/openings/runes.h"
#include "ui/red_points/red_points.h"

struct SoulPanelManifest {
  WIDGET(TriggerListener, resolve_all_btn);
  WIDGET(TriggerListener, soul_compound_btn);
  WIDGET(Rect, effect);
  WIDGET(Text, propAddText);                                // the total bonus of the worn souls
  WIDGET(Rect, panel);                                      // covers the rest of the page
  WIDGET(Rect, equip, "Main/equip");                        // contains the slots "1" to "7"
  WIDGET(LoopVerticalScrollView, Equip_Show, SoulBagCell, "Main/Equip_Show");  // the soul bag
};

// The player's souls: those that are worn, and those in the soul bag.
class SoulMainPanel : public UIBase {
  HANDLER(OnClickEquipItem);
  HANDLER(OnClickEquipItem1);
  HANDLER(OnAttributeAdd);
  HANDLER(HideAttributeAdd);
  OPERATION(PlayResolveEffect);

  SoulPanelManifest ui;
  std::vector<SoulAt> bagSouls_;

  void Init() override {
    ReadManifest(ui);
    FollowRedPoints(node);
    SetBtnClick(ui.resolve_all_btn, {this, [] { OpenPanel("SoulResolvePanel"); }});
    SetBtnClick(ui.soul_compound_btn, {this, [] { OpenPanel("CompoundSoulsUIPanel"); }});
    ui.Equip_Show->SetHandler({this, [this](Ref<LoopViewPoolCell> cell, int index) {
      // The list has as many cells as the bag has places, so an index past the last soul is normal
      // and shows an empty slot. With 12 souls in a bag of 50, cells 12 to 49 get nullptr.
      cell.As<SoulBagCell>()->Show(size_t(index) < bagSouls_.size() ? bagSouls_[size_t(index)].soul : nullptr);
    }});
  }
  void OnStart() override {
    ShowBox();
    ShowCurrencies();
    ui.Equip_Show->ClearCells();
    ShowBag();
  }
  void Register() override {
    Listen<SoulRaised>({this, &SoulMainPanel::ShowBox});
    for (const char* coin : {"SoulCoin", "SoulEssence", "SoulCore"})
      Listen(MainPlayer(), coin, {this, &SoulMainPanel::ShowCurrencies});
    Listen(MainPlayer(), prop::Level, {this, &SoulMainPanel::ShowBox});  // new levels unlock slots
    Listen(VIEW_ID_SOUL_BOX, {this, &SoulMainPanel::ShowBox});
    Listen(VIEW_ID_SOUL_BAG, {this, &SoulMainPanel::ShowBag});
  }

  // ---- showing the souls

  void ShowCurrencies() {
    // Capitals 4, 5 and 6 go to the texts under own1, own2 and own3.
    for (int i = 1; i <= 3; ++i)
      SetText({node, Format("Main/own/own{0}/Text", {i})}, std::to_string(GameItemUtil::GetCapitalNum(3 + i)));
  }
  void ShowBox() {
    for (int place = 1; place <= LIFE_STAR_POS; ++place) {
      const Ref<Node> its = ui.equip->node->Find(std::to_string(place));
      if (!its) continue;
      const Ref<NetObject> soul = WornSoul(place);
      const auto row = SoulRow(soul);
      const bool isOpen = IsSoulPlaceOpen(place);
      ShowRedPoint(its, place);
      SetActive({its, "lock"}, !isOpen);
      SetActive({its, "equip_bg"}, bool(row));
      SetActive({its, "level"}, bool(row));
      SetActive({its, "open"}, true);
      // One text serves three cases: the name of the worn soul, nothing for an open empty slot,
      // and the unlocking condition for a closed one. That is why the node is active in all of
      // them.
      SetText({its, "open"},
          row          ? GetLanguageText(Format("name_{0}", {row->ID}))
              : isOpen ? ""
                       : GameItemUtil::GetLanguageThenFormat("PanelTextTools_106", {SoulPlaceOpensAt(place)}));
      if (!row) continue;
      FillSlot({its, "equip_bg/icon", "equip_bg", "equip_bg/frame"}, row->ID);
      SetText({its, "level"}, Format("Lv.{0}", {soul->Get(prop::Level)}));
    }
  }
  void ShowBag() {
    bagSouls_ = SoulsIn(VIEW_ID_SOUL_BAG);
    // Highest Color first, then highest ID. The sort is stable, so equal souls keep the order in
    // which SoulsIn returned them.
    std::ranges::stable_sort(
        bagSouls_, std::greater(), [](const SoulAt& soul) { return std::pair(soul.config->Color, soul.config->ID); });
    const Ref<NetView> view = NetObjectManager::GetView(VIEW_ID_SOUL_BAG);
    ui.Equip_Show->ResumeInPlace(view ? view->Capacity() : 0);
  }

  void OnAttributeAdd() {
    SetActive(ui.panel, !ui.panel->node->IsActiveSelf());
    std::string text;
    for (const SoulAt& worn : SoulsIn(VIEW_ID_SOUL_BOX)) text += GameItemUtil::GainLines(worn.soul) + "\n";
    SetText(ui.propAddText, text);
  }
  void HideAttributeAdd() { SetActive(ui.panel, false); }
  void PlayResolveEffect() { PlayUIEffect(80000065, ui.effect, SortTypeEnum::FRONT, true); }

  // ---- wearing and taking off; requests name the soul, because its slot may change

  static void Move(const Ref<NetObject>& soul, E_VIEW_ID_DEF from, E_VIEW_ID_DEF to, int place) {
    Send(MoveThing{.from = from, .thing = soul, .to = to, .place = place});
  }
  void OnClickEquipItem(int, Ref<Node> place) {
    const int number = KeyOf(place);
    Ref<NetObject> soul = WornSoul(number);
    if (!soul) {
      OpenPanel(ChooseSoul{.place = number});
      return;
    }
    // FreeBagPlace runs when Unload is pressed, not when the tips open, so it sees the bag as it
    // is by then.
    TipsUtil::ShowTipsByTwoCallback(soul, BUTTON_CONTENT::Unload,
        {this, [soul] { Move(soul, VIEW_ID_SOUL_BOX, VIEW_ID_SOUL_BAG, FreeBagPlace()); }}, BUTTON_CONTENT::Upgrade,
        {this, [soul] { OpenPanel(RaiseWornSoul{.soul = soul}); }});
  }
  static int FreeBagPlace() {  // the slot after the last one if the bag is full
    Ref<NetView> souls = NetObjectManager::GetView(VIEW_ID_SOUL_BAG);
    // Places count from 1. If 1 and 2 are taken and 3 is empty, the result is 3; a full bag of 50
    // gives 51, and a missing view gives 1.
    int place = 1;
    while (souls && place <= souls->Capacity() && souls->GetViewObject(place)) ++place;
    return place;
  }
  void OnClickEquipItem1(int, Ref<Node> cell) {
    const int index = ui.Equip_Show->GetIndex(cell);
    if (index < 0 || index >= int(bagSouls_.size())) return;
    const SoulAt& its = bagSouls_[size_t(index)];
    // The callbacks hold the soul itself, not the reference its: ShowBag replaces bagSouls_ when
    // the bag changes, which may happen while the tips are open.
    const TipsCallBack resolve{this, [this, soul = its.soul] { Resolve(soul); }};
    if (its.config->Type == Named::Powder)
      return TipsUtil::ShowTipsByOneCallback(its.soul, BUTTON_CONTENT::Resolve, resolve);
    TipsUtil::ShowTipsByTwoCallback(its.soul, BUTTON_CONTENT::Resolve, resolve, BUTTON_CONTENT::Wear,
        {this, [this, soul = its.soul] { Wear(soul); }});
  }
  void Resolve(const Ref<NetObject>& soul) {
    const Callback<void()> resolve{this, [soul] { Send(ResolveSoul{int(VIEW_ID_SOUL_BAG), soul}); }};
    constexpr int good = 3;
    // Colors 1 and 2 are resolved at once; from 3 on, the same callback runs only after the player
    // has confirmed.
    if (soul->Get(prop::Color) < good) return resolve();
    GameItemUtil::CommonMessage(resolve, {},
        GameItemUtil::GetLanguageThenFormat("system_91000075", {GameItemUtil::GetItemName(soul->ConfigID())}));
  }

  // Replaces a worn soul of the same kind, or uses the first free slot.
  void Wear(const Ref<NetObject>& soul) {
    const int kind = soul->GetPropInt("MSType"), star = LIFE_STAR_POS;
    const auto refuse = [](const char* why) { GameItemUtil::ShowSystemMessageByLanguage(why); };
    const auto isFree = [](int place) { return IsSoulPlaceOpen(place) && !WornSoul(place); };
    // The life star's slot only has to be open, because a star worn there can be replaced. For
    // other kinds the loop looks for a slot before it that is both open and empty.
    bool isAnyFree = kind == lifeStar && IsSoulPlaceOpen(star);
    for (int place = 1; place < star && kind != lifeStar; ++place) isAnyFree |= isFree(place);
    if (soul->GetPropInt("Position") == star) {
      const Ref<NetObject> worn = WornSoul(star);
      if (worn && worn->GetPropInt("MSType") != kind) return;
      if (!isAnyFree) return refuse("system_91000074");
      return Move(soul, VIEW_ID_SOUL_BAG, VIEW_ID_SOUL_BOX, star);
    }
    int target = 0;
    for (int place = 1; place < star; ++place) {
      const Ref<NetObject> worn = WornSoul(place);
      const int other = worn ? worn->GetPropInt("MSType") : 0;
      // Kinds are compared as sets of bits. An equal kind is replaced in its own slot and needs no
      // free one; this test must come first, since equal kinds also share bits. Any other overlap
      // is refused: a worn kind 6 blocks kind 2, because 6 & 2 is 2, while a worn kind 4 does not,
      // because 4 & 2 is 0.
      if (worn && other == kind) return Move(soul, VIEW_ID_SOUL_BAG, VIEW_ID_SOUL_BOX, place);
      if (other & kind) return refuse("soul_2");
      if (target == 0 && !worn) target = place;
    }
    if (target == 0 || !isAnyFree) return refuse("system_91000074");
    Move(soul, VIEW_ID_SOUL_BAG, VIEW_ID_SOUL_BOX, target);
  }
};
REGISTER(SoulMainPanel);

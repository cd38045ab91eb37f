#include "core/texts/markup.h"
#include "features/souls/worn_souls.h"
#include "net/network_manager.h"
#include "records/souls.h"
#include "records/things.h"
#include "tables/named.h"
#include "tables/property_texts.h"
#include "tables/roles.h"
#include "ui/bindings/view_changes.h"
#include "ui/items/item_slot.h"
#include "ui/items/tips_util.h"
#include "ui/lists/chosen_rows.h"
#include "ui/openings/runes.h"
#include "ui/panel.h"
#include "ui/red_points/red_points.h"

class SoulBagCell : public LoopViewPoolCell {};
REGISTER(SoulBagCell);

struct SoulPanelManifest {
  WIDGET(Rect, equip);                                    // the places "1" to "7"
  WIDGET(LoopVerticalScrollView, Equip_Show, SoulBagCell);  // the souls that are not worn
  WIDGET(Rect, panel);                                    // what the worn ones give together
  WIDGET(Text, propAddText);
};

// The player's souls: those that he wears, and those that wait in their bag.
class SoulMainPanel : public UIBase {
  HANDLER(OnClickEquipItem);
  HANDLER(OnClickEquipItem1);
  HANDLER(OnAttributeAdd);
  HANDLER(HideAttributeAdd);

  SoulPanelManifest ui;
  Ref<ViewChanges> box, bag;
  ChosenRows<SoulAt, &SoulAt::slot> bagSouls;

  void Init() override {
    ReadManifest(ui);
    FollowRedPoints(node);
    box = New<ViewChanges>(VIEW_ID_SOUL_BOX);
    bag = New<ViewChanges>(VIEW_ID_SOUL_BAG);
    bagSouls.Use(ui.Equip_Show, {this, [](Ref<LoopViewPoolCell> cell, const SoulAt& soul) {
      if (!soul.soul) return ShowItem(cell, soul.soul);
      const int amount = soul.config->Type == Named::Powder ? soul.soul->Get(prop::Amount) : 0;
      ShowItem(cell, FindLook(soul.soul), amount > 1 ? std::to_string(amount) : amount == 0 ? LevelOf(soul.soul) : "");
    }});
  }
  void OnStart() override {
    HideAttributeAdd();
    ShowBox();
    ShowBag();
  }
  void Register() override {
    Listen<SoulRaised>({this, &SoulMainPanel::ShowBox});
    Listen(MainPlayer(), prop::Level, {this, &SoulMainPanel::ShowBox});
  }
  void OnLateUpdate() override {
    if (box->Take()) ShowBox();
    if (bag->Take()) ShowBag();
  }

  // ---- shown

  static std::string LevelOf(const Ref<NetObject>& soul) { return Format("Lv.{0}", {soul->Get(prop::Level)}); }
  void ShowBox() {
    for (auto& place : ui.equip->node->Children()) {
      const int number = KeyOf(place);
      Ref<NetObject> soul = WornSoul(number);
      if (soul) {
        ShowItem({place, "slot"}, FindLook(soul), LevelOf(soul));
      } else {
        ShowItem({place, "slot"}, soul);
      }
      ShowRedPoint(place, number);
      SetActive({place, "lock"}, !soul && !IsSoulPlaceOpen(number));
      SetText({place, "open"},
          soul ? GameItemUtil::GetItemName(soul->ConfigID())
              : IsSoulPlaceOpen(number)
              ? ""
              : GameItemUtil::GetLanguageThenFormat("PanelTextTools_106", {SoulPlaceOpensAt(number)}));
    }
  }
  void ShowBag() {
    auto souls = SoulsIn(VIEW_ID_SOUL_BAG);
    std::ranges::stable_sort(
        souls, std::greater(), [](const SoulAt& soul) { return std::pair(soul.config->Color, soul.config->ID); });
    Ref<NetView> view = NetObjectManager::GetView(VIEW_ID_SOUL_BAG);  // free places show how much room is left
    for (int free = 1; view && int(souls.size()) < view->Capacity(); ++free) souls.push_back({.slot = -free});
    bagSouls.Show(std::move(souls));
  }

  void OnAttributeAdd() {
    std::string text;
    for (const SoulAt& worn : SoulsIn(VIEW_ID_SOUL_BOX)) text += GameItemUtil::GainLines(worn.soul) + "\n";
    SetText(ui.propAddText, text.empty() ? GetLanguageText("soul_none") : text);
    SetActive(ui.panel, true);
  }
  void HideAttributeAdd() { SetActive(ui.panel, false); }

  // ---- worn and taken off. What is meant is the soul, wherever it lies by then.

  static void Move(const Ref<NetObject>& soul, E_VIEW_ID_DEF from, E_VIEW_ID_DEF to, int place) {
    Send(MoveThing{.from = from, .thing = soul, .to = to, .place = place});
  }
  void OnClickEquipItem(int, Ref<Node> place) {
    Ref<NetObject> soul = WornSoul(KeyOf(place));
    if (!soul) {
      OpenPanel(ChooseSoul{.place = KeyOf(place)});
      return;
    }
    TipsUtil::ShowTipsByTwoCallback(soul, BUTTON_CONTENT::Unload,
        {this, [soul] { Move(soul, VIEW_ID_SOUL_BOX, VIEW_ID_SOUL_BAG, FreeBagPlace()); }}, BUTTON_CONTENT::Upgrade,
        {this, [soul] { OpenPanel(RaiseWornSoul{.soul = soul}); }});
  }
  static int FreeBagPlace() {
    Ref<NetView> souls = NetObjectManager::GetView(VIEW_ID_SOUL_BAG);
    int place = 1;
    while (souls && place <= souls->Capacity() && souls->GetViewObject(place)) ++place;
    return place;
  }
  void OnClickEquipItem1(int, Ref<Node> cell) {
    if (!bagSouls.At(cell) || !bagSouls.At(cell)->soul) return;
    const SoulAt soul = *bagSouls.At(cell);
    const TipsCallBack resolve{this, [this, soul] { Resolve(soul); }};
    if (soul.config->Type == Named::Powder)
      return TipsUtil::ShowTipsByOneCallback(soul.soul, BUTTON_CONTENT::Resolve, resolve);
    TipsUtil::ShowTipsByTwoCallback(
        soul.soul, BUTTON_CONTENT::Resolve, resolve, BUTTON_CONTENT::Wear, {this, [this, soul] { Wear(soul); }});
  }
  void Resolve(const SoulAt& soul) {
    const Callback<void()> resolve{this, [thing = soul.soul] { Send(ResolveSoul{int(VIEW_ID_SOUL_BAG), thing}); }};
    constexpr int good = 3;
    if (soul.soul->Get(prop::Color) < good) return resolve();
    GameItemUtil::CommonMessage(resolve, {},
        GameItemUtil::GetLanguageThenFormat("system_91000075", {GameItemUtil::GetItemName(soul.soul->ConfigID())}));
  }
  static bool IsLike(NetObject& soul, NetObject& other) {
    return soul.ConfigID() == other.ConfigID() && soul.Get(prop::Level) == other.Get(prop::Level);
  }
  // In the place of one of the same kind, or in the first free one.
  void Wear(const SoulAt& soul) {
    const int kind = soul.config->MSType;
    const auto isFree = [](int place) { return IsSoulPlaceOpen(place) && !WornSoul(place); };
    if (soul.config->Position == LIFE_STAR_POS || kind == lifeStar) {
      if (!IsSoulPlaceOpen(LIFE_STAR_POS)) return GameItemUtil::ShowSystemMessageByLanguage("system_91000074");
      return Move(soul.soul, VIEW_ID_SOUL_BAG, VIEW_ID_SOUL_BOX, LIFE_STAR_POS);
    }
    int target = 0;
    for (int place = 1; place < LIFE_STAR_POS; ++place) {
      Ref<NetObject> worn = WornSoul(place);
      auto config = worn ? ConfigManager::Get<SoulMainCfgLoader>()->GetConfig(worn->ConfigID()) : nullptr;
      const int wornKind = config ? config->MSType : 0;
      if (worn && IsLike(*worn, *soul.soul)) return GameItemUtil::ShowSystemMessageByLanguage("soul_2");
      if (config && wornKind == kind) return Move(soul.soul, VIEW_ID_SOUL_BAG, VIEW_ID_SOUL_BOX, place);
      if (wornKind & kind) return GameItemUtil::ShowSystemMessageByLanguage("soul_2");
      if (target == 0 && isFree(place)) target = place;
    }
    if (target == 0) return GameItemUtil::ShowSystemMessageByLanguage("system_91000074");
    Move(soul.soul, VIEW_ID_SOUL_BAG, VIEW_ID_SOUL_BOX, target);
  }
};
REGISTER(SoulMainPanel);

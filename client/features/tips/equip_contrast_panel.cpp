#include "features/tips/tips_card.h"
#include "net/things_in.h"
#include "platform/widgets/layout.h"
#include "platform/widgets/scroll_rect.h"
#include "properties/beasts.h"
#include "tables/equipment.h"
#include "tables/great_beasts.h"
#include "tables/property_texts.h"
#include "things/gear_values.h"
#include "ui/items/equip_tips.h"
#include "ui/items/item_slot.h"
#include "ui/panel.h"
#include "ui/widgets/node_looks.h"

struct EquipContrastPanelManifest {
  WIDGET(Rect, lines);        // a line for each property: its name, how much, and what changes
  WIDGET(Text, item_tips_1);
  WIDGET(Text, wornName);     // of the piece that it is compared with
  WIDGET(ScrollRect, more);   // all that is to be read: those lines, its gems, its suit, what it has by luck
  WIDGET(EquipTips, right);
  WIDGET(Rect, wornCard);     // the piece in whose place it would come, where the screen has room for it
  WIDGET(Rect, wornSlot);
  WIDGET(ScrollRect, wornMore);
  WIDGET(EquipTips, left);
};

// What a piece of equipment gives, and what would change if it took the place of the worn one, which stands beside it.
class EquipContrastPanel : public TipsCard {
  EquipContrastPanelManifest ui;
  void Init() override {
    TipsCard::Init();
    ReadManifest(ui);
  }

  // In hundredths of a percent for percentages; by property, in the order of the piece.
  using Amounts = std::vector<std::pair<int, int>>;
  // the first six come from the piece itself, the last three from the place where it is worn
  static Amounts AmountsOf(const Ref<NetObject>& piece, bool withItsPlace = false) {
    Amounts amounts;
    for (int i = 0; piece && i < (withItsPlace ? 9 : 6); ++i)
      if (const int64_t packed = piece->GetPropLong("AddProp" + std::to_string(i)); packed > 0)
        Add(amounts, GameItemUtil::GetPropertyType(packed), GameItemUtil::GetPropertyValue(packed));
    const BeastPiece fed(piece ? piece->ConfigID() : 0);
    if (fed && !amounts.empty()) amounts.front().second += fed.Bonus(piece->Get(prop::GodBeastEquipmentLevel));
    return amounts;
  }
  static void Add(Amounts& amounts, int property, int value) {
    auto same = std::ranges::find(amounts, property, &std::pair<int, int>::first);
    if (same == amounts.end()) {
      amounts.push_back({property, value});
    } else {
      same->second += value;
    }
  }

  static std::string NameOf(const Ref<NetObject>& piece) {  // "Epic" and "Legendary" as part of it
    const std::string name = GameItemUtil::GetItemName(piece->ConfigID());
    const int suit = piece->Get(prop::SuitLevel);
    return suit == 0
        ? name
        : GameItemUtil::GetLanguageThenFormat(suit == 1 ? "PanelTextTools_53" : "PanelTextTools_54", {name});
  }

  std::string KindOf(const EquipMainCfg& row) const {  // and its rank, which is only "R2" on its picture
    const std::string kind = GetLanguageText(row.ItemBaseTips);
    return row.Rank > 0 ? GameItemUtil::GetLanguageThenFormat("tips_of_rank", {kind, row.Rank}) : kind;
  }

  void Fill() override {
    auto row = FindPiece(tips.id);
    Ref<NetObject> piece = tips.thing ? tips.thing : New<NetObject>(0, tips.id);
    const int level = row ? row->NeedLevel : 0;
    const std::string from = GetLanguageText("text_ui_uselevel") + std::to_string(level);
    ShowHead(FindLook(piece), NameOf(piece), row ? KindOf(*row) : "",
        level < 1 ? ""
            : MainPlayer()->Get(prop::Level) < level
            ? "<color=" + GetLanguageText("words_color_2") + ">" + from + "</color>"
            : from);
    Write(ui.item_tips_1, row ? GetLanguageText(row->ItemFunctionTips) : "");

    Ref<NetObject> worn = row ? Rival(piece, *row) : nullptr;
    const bool isWorn = worn == piece;
    ShowTexts(piece, isWorn);
    if (!row || !MayWear(*row)) worn = nullptr;  // it stands alone
    ShowRival(isWorn ? nullptr : worn);
    Write(ui.wornName,
        isWorn     ? GetLanguageText("tips_worn")
            : worn ? GameItemUtil::GetLanguageThenFormat("tips_instead", {GameItemUtil::GetItemName(worn->ConfigID())})
                   : "");
    if (isWorn || !worn) return ShowLines(AmountsOf(piece, isWorn), {}, {});
    ShowLines(AmountsOf(piece), AmountsOf(worn), AmountsOf(piece));
  }
  static Ref<NetObject> Rival(const Ref<NetObject>& piece, const EquipMainCfg& row) {
    if (row.EquipType.starts_with("Beauty")) return OfCompanion(VIEW_ID_PET_EQUIP_BOX, row.EquipType);
    if (row.EquipType.starts_with("Mount")) return OfCompanion(VIEW_ID_MOUNT_EQUIP_BOX, row.EquipType);
    const Ref<NetObject> kept =
        row.EquipType == "Weapon" ? NetObjectManager::GetNetObject(VIEW_ID_WEAPON_BOX, row.WeaponType) : nullptr;
    return kept ? kept : NetObjectManager::GetNetObject(VIEW_ID_EQUIP, PlaceToWear(piece));
  }
  static Ref<NetObject> OfCompanion(E_VIEW_ID_DEF box, const std::string& kind) {
    for (auto& thing : ThingsIn(box))
      if (thing->Get(prop::EquipType) == kind) return thing;
    return nullptr;
  }
  static bool MayWear(const EquipMainCfg& row) {
    constexpr int anybody = 99;
    return row.Prof == anybody || row.Prof == MainPlayer()->Get(prop::Prof);
  }
  void ShowTexts(const Ref<NetObject>& piece, bool isWorn) {
    const auto mode = tips.thing && !tips.ofSuit ? Only_Net : tips.extra.empty() ? Only_ID : Both;
    ui.right->InitEquip({.piece = piece,
        .isWorn = isWorn,
        .mode = mode,
        .xml = tips.extra,
        .owner = tips.owner,
        .warehouseScore = tips.warehouseScore,
        .ofSuit = tips.ofSuit});
  }
  void ShowRival(const Ref<NetObject>& worn) {
    const bool hasRoom = node->GetOrAdd<Rect>()->Width() / 2 >= head.card->Width() + ui.wornCard->Width();
    SetActive(ui.wornCard, worn && hasRoom);
    if (!worn || !hasRoom) return;
    ShowItem(ui.wornSlot, worn);
    ui.left->InitEquip({.piece = worn, .isWorn = true});
  }
  float Beside() const override { return ui.wornCard->node->IsActiveSelf() ? ui.wornCard->Width() : 0; }
  void OnLateUpdate() override {  // as high as what is in them, as long as the screen has room
    constexpr float exit = 36, edge = 24, least = 200;  // the button above the card
    const float others = head.card->Height() - ui.more->node->GetRect()->Height();
    FitToContent(ui.more, std::max(least, node->GetRect()->Height() - others - 2 * exit));
    // that of the worn piece begins where the card does
    const float below = (node->GetRect()->Height() + head.card->Height()) / 2 - edge,
                othersThere = ui.wornCard->Height() - ui.wornMore->node->GetRect()->Height();
    FitToContent(ui.wornMore, std::max(least, below - othersThere));
  }
  static void FitToContent(const Ref<ScrollRect>& view, float most) {
    const float height = std::min(most, view->content->Height());
    Ref<LayoutElement> room = view->node->GetOrAdd<LayoutElement>();
    if (room->preferred.Get().y != height) room->preferred = Vec2(-1, height);
  }

  static int In(const Amounts& amounts, int property) {
    auto found = std::ranges::find(amounts, property, &std::pair<int, int>::first);
    return found == amounts.end() ? 0 : found->second;
  }
  void ShowLines(Amounts amounts, const Amounts& before, const Amounts& then) {
    for (auto& [property, value] : before) Add(amounts, property, 0);  // what is lost altogether has a line as well
    const auto rows = ShowChildren(ui.lines->node, int(amounts.size()));
    for (size_t i = 0; i < rows.size(); ++i) {
      const auto [property, value] = amounts[i];
      const int change = In(then, property) - In(before, property);
      SetText({rows[i], "name"}, GameItemUtil::GetPropertyLanguageByType(property).value_or(""));
      SetText({rows[i], "value"}, GameItemUtil::GetPropValueContent(property, value, 1));
      SetActive({rows[i], "gain"}, change > 0);
      SetActive({rows[i], "loss"}, change < 0);
      SetText({rows[i], "change"},
          change == 0 ? ""
                      : Format(change > 0 ? "<color=#00FF00>+{0}</color>" : "<color=#FF0000>-{0}</color>",
                            {GameItemUtil::GetPropValueContent(property, std::abs(change), 1)}));
    }
  }
};
REGISTER(EquipContrastPanel);

// The same for wings.
class WingContrastPanel : public EquipContrastPanel {
  OPERATION(ShowWingsTips);
  void ShowWingsTips(int wing, Ref<NetObject> owned) { ShowTips({wing, ITEM_CLASSIFY::Equip, owned}); }
};
REGISTER(WingContrastPanel);

/*
 * Shows the tips of a piece of equipment and, where there is one, the piece it would replace.
 * ShowTips looks up the piece, Compare chooses the rival for the left side, and InitButtons
 * spreads the caller's actions over the row below the piece and an extra box. Captions and actions
 * share one index, which Run uses for taps in both places. After an action the panel closes.
 */
#include "net/things_in.h"
#include "tables/equipment.h"
#include "things/worn_things.h"
#include "ui/items/equip_tips.h"
#include "ui/items/tips_util.h"
#include "ui/panel.h"

struct EquipContrastPanelManifest {
  WIDGET(EquipTips, Left, "tips/Left");    // the worn piece
  WIDGET(EquipTips, Right, "tips/Right");  // the piece that the tips are about
  WIDGET(Rect, more);                      // contains the buttons that don't fit below the piece
};

// The tips of a piece of equipment, beside the worn piece that it would replace. The caller sets the buttons and their
// actions.
class EquipContrastPanel : public TipsPanel {
  EquipContrastPanelManifest ui;
  std::vector<std::string> captions_;
  std::vector<TipsCallBack> callBacks_;
  static constexpr size_t moreBtnsLimit = 3;  // the number of buttons below the piece

  void Init() override { ReadManifest(ui); }
  // Hides the buttons in the box until ShowTips has brought captions for them.
  void OnStart() override { ShowMore(0); }

 public:
  void ShowTips(const Tips& tips) override {
    // If the caller only knows an ID, a new object with that ID takes the place of the real piece.
    const Ref<NetObject> piece = tips.thing ? tips.thing : New<NetObject>(0, tips.id);
    auto row = FindPiece(piece->ConfigID());
    if (!row) return;
    // The caller passes a text, even an empty one, if the tips are about more than the ID.
    const bool hasText = !tips.captions.empty() || tips.argument.type() != VariantType::NONE;
    // Pieces of a suit, and bare IDs without a text, use Only_ID. A real piece uses Only_Net, and
    // an ID with a text uses Both.
    const EquipShown shown{.piece = piece,
        .mode = tips.ofSuit || (!tips.thing && !hasText) ? Only_ID
            : tips.thing                                 ? Only_Net
                                                         : Both,
        .xml = tips.extra,
        .owner = tips.owner,
        .warehouseScore = tips.warehouseScore,
        .ofSuit = tips.ofSuit};
    Compare(shown, *row);
    InitButtons(tips);
  }

 private:
  // ---- comparing with the worn piece

  static Ref<NetObject> WornFor(const EquipShown& shown, const EquipMainCfg& row) {
    constexpr int weapon = 1;
    const int place = GameItemUtil::GetIDforEquipType(row.EquipType);
    const Ref<NetObject> worn = NetObjectManager::GetNetObject(VIEW_ID_EQUIP, place);
    // Weapons are only compared with weapons of the same type. One kept in the weapon box under
    // that type comes first, then the worn one if its type fits; otherwise there is no rival.
    if (place != weapon || shown.ofSuit) return worn;
    const int type = shown.piece->Get(prop::WeaponType);
    if (const Ref<NetObject> kept = NetObjectManager::GetNetObject(VIEW_ID_WEAPON_BOX, type)) return kept;
    return worn && worn->Get(prop::WeaponType) == type ? worn : nullptr;
  }
  static Ref<NetObject> OfCompanion(const EquipMainCfg& row) {
    // The first piece in the companions' box with the same type is the one to compare with.
    for (auto& thing : ThingsIn(VIEW_ID_PET_EQUIP_BOX))
      if (auto other = FindPiece(thing->ConfigID()); other && other->EquipType == row.EquipType) return thing;
    return nullptr;
  }

  void Compare(EquipShown shown, const EquipMainCfg& row) {
    static constexpr std::string_view ofCompanions[] = {"BeautyCloth", "BeautyHat", "BeautyShoe", "BeautyTrousers"};
    const Ref<NetObject> worn = WornFor(shown, row);
    const bool isOfCompanion =
        std::ranges::find(ofCompanions, row.EquipType) != std::end(ofCompanions) && !shown.ofSuit;
    const Ref<NetObject> companions = isOfCompanion ? OfCompanion(row) : nullptr;
    const bool mayWear = IsForProfession(row.Prof, MainPlayer()->Get(prop::Prof));
    // A piece is never compared with itself, nor with a worn one if the player's profession can't
    // use it.
    Ref<NetObject> rival = worn && mayWear && worn != shown.piece ? worn : nullptr;
    // For companions' clothes this replaces the choice above, so the player's profession doesn't
    // matter for them.
    if (isOfCompanion) rival = companions != shown.piece ? companions : nullptr;
    SetActive(ui.Left, bool(rival));
    if (rival) ui.Left->InitEquip({.piece = rival, .isWorn = true});
    // Without a rival, the piece may itself be the worn one, and the right side then says so.
    shown.isWorn = !rival && worn == shown.piece;
    if (isOfCompanion && rival) shown.warehouseScore = -1;
    SetActive(ui.Right, true);
    ui.Right->InitEquip(shown);
  }

  // ---- buttons

  void InitButtons(const Tips& tips) {
    captions_ = tips.captions;
    callBacks_ = tips.actions;
    // Each caption belongs to the action with the same index. If the counts differ, the pairs
    // can't be told, so both lists are emptied and no button appears.
    if (captions_.size() != callBacks_.size()) {
      LogError("number wrong");
      captions_.clear();
      callBacks_.clear();
    }
    std::vector<std::string> first(
        captions_.begin(), captions_.begin() + int(std::min(captions_.size(), moreBtnsLimit)));
    // Five captions give three buttons and a fourth that opens the box, which holds the other two.
    if (captions_.size() > moreBtnsLimit) first.push_back(GetLanguageText("PanelTextTools_236"));
    ui.Right->InitBtnList(first);
    // The minimum keeps the unsigned difference from wrapping: two captions give 2 - 2 = 0.
    ShowMore(captions_.size() - std::min(captions_.size(), moreBtnsLimit));
    SetActive(ui.more, false);
  }
  void ShowMore(size_t count) {
    SetActive(ui.more, false);
    for (auto& button : ui.more->node->Children()) {
      const size_t index = size_t(button->SiblingIndex());
      button->SetActive(index < count);
      // The first button in the box takes caption 3. The captions must therefore be stored before
      // ShowMore is called with a count above 0.
      if (index < count) SetText({button, "Text"}, captions_[index + moreBtnsLimit]);
    }
  }

  HANDLER(OnClickButton);
  HANDLER(OnClickMore);
  void OnClickButton(int, Ref<Node> button) {
    const auto index = size_t(PlaceInRow(ui.Right->node->FindBelow("btns"), button));
    // Indices 0 to 2 are actions. The button after them has index 3 and opens or closes the box.
    if (index < moreBtnsLimit) return Run(index);
    SetActive(ui.more, !ui.more->node->IsActiveSelf());
  }
  void OnClickMore(int, Ref<Node> button) {
    // Place 0 in the box runs action 3, matching the captions set in ShowMore.
    if (const int place = PlaceInRow(ui.more, button); place >= 0) Run(size_t(place) + moreBtnsLimit);
  }
  void Run(size_t index) {
    if (index >= callBacks_.size()) return;
    // A copy, because the action might show other tips here and so replace callBacks_ while it
    // runs.
    const TipsCallBack action = callBacks_[index];
    const Ref<Object> owner = action.Target();  // keeps the action's object, which may be deleted with this panel
    action();
    Close();
  }
};
REGISTER(EquipContrastPanel);

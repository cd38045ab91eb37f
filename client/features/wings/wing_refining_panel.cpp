/*
 * Shows the worn wings with their talent, random stats and refining price, and sends the request
 * to refine them. RefreshShowInfo redraws it all from the current equipment, bag and config rows;
 * it runs on opening, on changes of either view, when the random stats arrive and after a
 * refinement. RefinableWings decides which pair counts, and the price and the display build on its
 * result. If there is none, m_wingAdd opens a list of wings from the bag that the player can put
 * on.
 */
#include "figures/show_models.h"
#include "net/network_manager.h"
#include "net/things_in.h"
#include "properties/wings.h"
#include "records/equipment.h"
#include "records/wings.h"
#include "tables/effects.h"
#include "tables/equipment.h"
#include "tables/property_texts.h"
#include "tables/wing_making.h"
#include "ui/effects/ui_effect.h"
#include "records/things.h"
#include "ui/items/consume_helper.h"
#include "ui/items/quality.h"
#include "ui/items/select_item_cell.h"
#include "ui/items/tips_util.h"
#include "ui/lists/list_rows.h"
#include "ui/panel.h"
#include "ui/widgets/node_looks.h"

struct WingRefiningPanelManifest {
  WIDGET(SImage, m_wingIcon);
  WIDGET(SImage, m_wingFrame);
  WIDGET(SImage, m_wingBg);
  WIDGET(Text, m_wingZizhi);                 // the wings' talent
  WIDGET(RenderRotation, m_wingRender);
  WIDGET(
      Rect, m_propPart);  // lines "property_0" and so on: the random stats, each with the range that refining can add
  WIDGET(Rect, m_needItem);  // slots "item_0" and so on
  WIDGET(TriggerListener, m_refineButton);
  WIDGET(TriggerListener, m_wingAdd);  // opens the list of other wings in the bag
  WIDGET(Rect, m_select);
  WIDGET(LoopVerticalScrollView, m_selectScrollView, CompoundWingSelectItemCell);
  WIDGET(TriggerListener, m_selectCloseBtn);
  WIDGET(Rect, m_effect);
};

// Refines the worn wings. Shows the price and the gains. Borrowed wings can't be refined.
class WingRefiningPanel : public UIBase {
  HANDLER(OnSelectWingClick);
  HANDLER(ShowWingTips);
  HANDLER(ShowItemTips);
  WingRefiningPanelManifest ui;
  ListRows<Ref<NetObject>> offered_;
  // Config ID of the wings whose model was drawn last, so that the many refreshes don't load the
  // same model again; 0 means none.
  int shownWings_ = 0;
  // The wings that luck_ listens to. Both are changed together, in RefreshShowInfo and OnClose.
  Ref<NetObject> followed_;
  Subscriptions luck_;

  static Row<EquipMainCfg> RowOf(const Ref<NetObject>& wings) { return wings ? FindPiece(wings->ConfigID()) : nullptr; }
  static constexpr int back = 11;  // the equipment slot of wings
  // Null for an empty slot, for a thing without an equipment row and for borrowed wings (IsAddTime
  // 1). The panel then looks the same in all three cases and offers m_wingAdd.
  static Ref<NetObject> RefinableWings() {
    Ref<NetObject> wings = NetObjectManager::GetNetObject(VIEW_ID_EQUIP, back);
    return RowOf(wings) && RowOf(wings)->IsAddTime != 1 ? wings : nullptr;
  }

  void Init() override {
    ReadManifest(ui);
    offered_.Use(ui.m_selectScrollView, {this, [](Ref<LoopViewPoolCell> cell, const Ref<NetObject>& wings) {
      auto& its = cell.As<CompoundWingSelectItemCell>()->ui;
      FillSlot({its.m_photo_image, its.m_bg_image, its.m_frame_image}, wings);
      SetText(its.m_name_text, GameItemUtil::GetItemName(wings->ConfigID()));
    }});
    SetBtnClick(ui.m_refineButton, {this, &WingRefiningPanel::ClickRefine});
    SetBtnClick(ui.m_wingAdd, {this, [this] { Offer(); }});
    SetBtnClick(ui.m_selectCloseBtn, {this, [this] { SetActive(ui.m_select, false); }});
  }
  void OnStart() override {
    SetActive(ui.m_select, false);
    // OnClose cleared the picture, so the model must be drawn again even for the same wings.
    shownWings_ = 0;
    RefreshShowInfo();
  }
  void Register() override {
    constexpr int refinedEffect = 8000086;
    // The equipment decides which wings are shown, the bag how many of the needed items the player
    // has; both lead to a full refresh.
    Listen(VIEW_ID_EQUIP, {this, &WingRefiningPanel::RefreshShowInfo});
    Listen(VIEW_ID_EQUIP_BAG, {this, &WingRefiningPanel::RefreshShowInfo});
    Listen<WingsRefined>({this, [this] {
      PlayUIEffect(refinedEffect, ui.m_effect, SortTypeEnum::FRONT, true);
      RefreshShowInfo();
    }});
  }
  void OnClose() override {
    // Forgotten together with the listener. If it were kept, the next opening with the same wings
    // would see no change and never listen for their random stats.
    followed_ = nullptr;
    luck_.EndAll();
    ClearRenderTexture();
  }

  void RefreshShowInfo() {
    Ref<NetObject> wings = RefinableWings();
    // The exchange stores the new wings and gives back the old ones, so the listener moves just
    // when the pair changes and not at each refresh.
    if (std::exchange(followed_, wings) != wings) {  // the random stats arrive later than the wings
      luck_.EndAll();
      if (wings) luck_.Listen<WingLuck>(wings, {this, &WingRefiningPanel::RefreshShowInfo});
    }
    auto row = RowOf(wings);
    auto refine = row ? ConfigManager::Get<WingRefineCfgLoader>()->GetConfig(row->Refine) : nullptr;
    const float talent = wings ? wings->Get(prop::WingTalent) : 0;
    FillSlot({ui.m_wingIcon, ui.m_wingBg, ui.m_wingFrame}, wings);
    SetActive(ui.m_wingAdd, !wings);
    SetActive(ui.m_wingZizhi, bool(wings));
    // The talent is a fraction, with 1 for 100 %. The small addend makes up for float rounding
    // before the cut to int: a product of 28.99999 shows as 29, not 28.
    SetText(ui.m_wingZizhi, wings ? Format("{0} %", {int(talent * 100 + 0.001f)}) : "");
    SetActive(ui.m_wingRender, row && ConfigManager::Get<EffectCfgLoader>()->GetConfig(row->WingEffects));
    // Without a row the exchange doesn't run, so shownWings_ keeps the last ID. If the same kind
    // of wings is put on again, the render is just switched on.
    if (row && std::exchange(shownWings_, row->ID) != row->ID) {
      ClearRenderTexture();
      ShowEffect(ui.m_wingRender, row->WingEffects, uiName);
    }
    ShowRolls(wings, refine);
    ShowNeeds(CostOf(wings));
  }
  void ShowNeeds(const Things& cost) {  // slots without an item are locked
    // Covers the slots in the layout as well as the price: with 4 slots and 2 items, slots 0 and 1
    // are filled and 2 and 3 get the lock.
    const int count = std::max(ui.m_needItem->node->ChildCount(), int(cost.size()));
    for (size_t next = 0; auto& slot : ShowNumbered(ui.m_needItem, "item_{0}", count)) {
      const size_t place = next++;
      const bool isUsed = place < cost.size();
      const ThingCount need = isUsed ? cost[place] : ThingCount();
      SetActive({slot, "lock"}, !isUsed);
      FillSlot({slot, "Image", "bg", "frame", "Value"}, need.thing,
          isUsed ? HaveAndNeed(CountOf(need.thing, VIEW_ID_EQUIP_BAG), need.count) : "");
    }
  }
  // Empty when there are no wings or no refining row, and then ShowNeeds locks the slots and
  // ClickRefine finds nothing short.
  static Things CostOf(const Ref<NetObject>& wings) {
    auto row = RowOf(wings);
    auto refine = row ? ConfigManager::Get<WingRefineCfgLoader>()->GetConfig(row->Refine) : nullptr;
    return refine ? Things(GameItemUtil::AnalyseItemString(refine->NeedItem)) : Things();
  }
  // Reads the slot directly instead of through RefinableWings, so the tips open for borrowed wings
  // too.
  void ShowWingTips() {
    if (const Ref<NetObject> wings = NetObjectManager::GetNetObject(VIEW_ID_EQUIP, back))
      TipsUtil::OnlyShowTipsByNetObj(wings);
  }
  void ShowItemTips(int, Ref<Node> slot) {
    const Things cost = CostOf(RefinableWings());
    // As an unsigned number a negative place becomes huge, so the one comparison below rejects it
    // along with locked slots.
    const auto place = size_t(PlaceInRow(ui.m_needItem, slot));
    if (place < cost.size()) TipsUtil::OnlyShowTipsByID(cost[place].thing);
  }
  void ClickRefine() {
    // The first item that is short stops the click and shows its tips, which tells the player what
    // to get. An empty slot has no price, so it passes this loop and gets its message below.
    for (const ThingCount& part : CostOf(RefinableWings()))
      if (CountOf(part.thing, VIEW_ID_EQUIP_BAG) < part.count) return TipsUtil::OnlyShowTipsByID(part.thing);
    const Ref<NetObject> worn = NetObjectManager::GetNetObject(VIEW_ID_EQUIP, back);  // may be borrowed wings, too
    if (!worn) return GameItemUtil::ShowSystemMessageByLanguage("PanelTextTools_52");
    // A talent of 1 is the full 100 %, so the player gets a message and no request goes out.
    if (worn->Get(prop::WingTalent) >= 1) return GameItemUtil::ShowSystemMessageByLanguage("PanelTextTools_126");
    Send(RefineWornWings());
  }
  void ShowRolls(const Ref<NetObject>& wings, const Row<WingRefineCfg>& refine) {
    for (int i = 0; i < ui.m_propPart->node->ChildCount(); ++i) {
      const Ref<Node> line = ui.m_propPart->node->Find("property_" + std::to_string(i));
      // Lines past the last stat are emptied, or they would keep the text of earlier wings: with 3
      // stats and 5 lines, property_3 and property_4 are cleared.
      if (i >= WingLuck::Of(wings).Count()) {
        for (const char* part : {"name", "value", "add"}) SetText({line, part}, "");
        continue;
      }
      const WingLuck roll = WingLuck::Of(wings)[i];
      auto content = [&](int amount) { return GameItemUtil::GetPropValueContent(roll.property, amount, 1); };
      // A stat without a range in the refining row keeps its name and value but gets no addition;
      // a range of 5 to 10 reads like "+[5-10]".
      auto range = refine ? refine->RangeOf(roll.property) : std::nullopt;
      SetText({line, "name"}, GameItemUtil::GetPropName(roll.property));
      SetText({line, "value"}, content(roll.value));
      SetText({line, "add"}, range ? Format("+[{0}-{1}]", {content(range->first), content(range->second)}) : "");
    }
  }

  void Offer() {
    // Offers just wings that the player can wear now and refine afterwards: not borrowed, of a
    // fitting profession, and with rank and level reached. Wings for level 50 are missing from the
    // list at level 49.
    offered_.Open(ThingsIn(VIEW_ID_EQUIP_BAG, [player = MainPlayer()](auto& thing) {
      auto row = RowOf(thing);
      return row && row->EquipType == "Wing" && row->IsAddTime != 1 &&
          IsForProfession(row->Prof, player->Get(prop::Prof)) &&
          player->Get(prop::TransferProfessionLevel) >= row->ProfRank && player->Get(prop::Level) >= row->NeedLevel;
    }));
    SetActive(ui.m_select, true);
  }
  void OnSelectWingClick(int, Ref<Node> cell) {
    const auto wings = offered_.At(cell);
    if (!wings) return;
    // Asks for the move into the wings' slot and closes the list at once; the panel itself changes
    // when the listeners on the equipment and the bag report it.
    Send(MoveThing{.from = VIEW_ID_EQUIP_BAG, .thing = *wings, .to = VIEW_ID_EQUIP, .place = back});
    SetActive(ui.m_select, false);
  }
};
REGISTER(WingRefiningPanel);

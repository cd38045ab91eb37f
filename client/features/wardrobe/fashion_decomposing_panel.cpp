/*
 * Lists the things in the equipment bag that Fashion::MayResolve accepts, shows the experience
 * they give together, and sends them in one request. GetDecomposeFashion fills the list on opening
 * and again at each change of the bag. The sum and the request are both taken from these rows, so
 * they cover the same things.
 */
#include "kits/wardrobe/fashion.h"
#include "net/network_manager.h"
#include "net/things_in.h"
#include "records/wardrobe.h"
#include "ui/items/back_item_cell.h"
#include "ui/items/tips_util.h"
#include "ui/lists/list_rows.h"
#include "ui/panel.h"

struct FashionDecomposingPanelManifest {
  WIDGET(TriggerListener, m_Exit);
  WIDGET(TriggerListener, m_decomposing_button);
  WIDGET(LoopVerticalScrollView, m_fashionScrollView, BackItemCell);
  WIDGET(Text, fashionValue);
};

// Salvages silk, patterns and unneeded pieces for fashion experience, all at once.
class FashionDecomposingPanel : public UIBase {
  HANDLER(ItemIconClick);
  FashionDecomposingPanelManifest ui;
  ListRows<Ref<NetObject>> fashionList_;

  void Init() override {
    ReadManifest(ui);
    fashionList_.Use(ui.m_fashionScrollView, {this, &FashionDecomposingPanel::OnItemShow});
    SetBtnClick(ui.m_Exit, {this, [this] { Close(); }});
    SetBtnClick(ui.m_decomposing_button, {this, &FashionDecomposingPanel::OnClickDecompose});
  }
  void OnStart() override {
    fashionList_.Open({});
    GetDecomposeFashion();
  }
  void Register() override { Listen(VIEW_ID_EQUIP_BAG, {this, &FashionDecomposingPanel::GetDecomposeFashion}); }

  void GetDecomposeFashion() {
    fashionList_.Show(ThingsIn(VIEW_ID_EQUIP_BAG, Fashion::MayResolve));
    int sum = 0;
    // Each row adds its FashionExp once: two rows of 10 and 25 show "+35", and an empty list shows
    // "+0".
    for (auto& thing : fashionList_.Rows()) sum += FindPiece(thing->ConfigID())->FashionExp;
    SetText(ui.fashionValue, "+" + std::to_string(sum));
  }
  void OnItemShow(Ref<LoopViewPoolCell> view, const Ref<NetObject>& thing) {
    auto cell = view.As<BackItemCell>();
    cell->Show(thing);
    cell->node->name = std::to_string(thing->ConfigID());
    if (auto piece = FindPiece(thing->ConfigID())) cell->ShowStars(piece->Star);
  }
  void ItemIconClick(int, Ref<Node> cell) {
    // A click that can't be matched to a row opens nothing.
    if (auto thing = fashionList_.At(cell)) TipsUtil::OnlyShowTipsByID((*thing)->ConfigID());
  }
  void OnClickDecompose() {
    // Takes the rows as they are listed at the time of the click, then closes without waiting for
    // an answer.
    ResolveFashions wish;
    for (auto& thing : fashionList_.Rows()) wish.things.push_back(thing);
    Send(wish);
    Close();
  }
};
REGISTER(FashionDecomposingPanel);

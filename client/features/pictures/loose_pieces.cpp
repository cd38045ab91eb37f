/*
 * Shows the box of pieces that wait to be used, as a scrolling list with a cell for each slot of
 * the box's capacity. The list has an order of its own, `places_`, which leads from a position in
 * the list to a slot in the box. Opening and sorting rebuild it without gaps, while a change of
 * the box goes through Follow, which leaves the remaining pieces where they are. Cells and taps
 * both find their piece through PieceAt, so they agree on that order. The two buttons for many
 * pieces walk the box itself instead and send a request for each piece that fits.
 */
#include "features/pictures/pictures.h"
#include "net/network_manager.h"
#include "records/pictures.h"
#include "things/things.h"
#include "ui/motion/simple_tween.h"
#include "ui/red_points/red_points.h"
#include "ui/widgets/node_looks.h"

struct QmshtItemManifest {
  WIDGET(SImage, photo);
  WIDGET(Text, Num);
  WIDGET(SimpleTween, prompt_tween);
  WIDGET(Rect, discrepancy);  // shown until the item of the slot is known
};
class QmshtItemCall : public CellOf<QmshtItemManifest> {
  // Clears the amount and the photo, so that nothing of the piece shown before is left in the
  // cell.
  void Reset() override {
    LoopViewPoolCell::Reset();
    SetText(ui.Num, "");
    SetPhoto(ui.photo, "");
  }
};
REGISTER(QmshtItemCall);

struct QmshtBoxPanelManifest {
  WIDGET(LoopVerticalScrollView, m_verticalScrollView, QmshtItemCall);
  WIDGET(TriggerListener, allUseBtn);
  WIDGET(TriggerListener, allDecomposeBtn);
};

// Pieces that are in no picture yet.
class QmshtBoxPanel : public UIBase {
  HANDLER(DoShowInfoPanel);
  HANDLER(Arrang_Click);
  HANDLER(Close_Click);
  QmshtBoxPanelManifest ui;
  std::vector<int> places_;  // slots in the box, in the list's order; 0: the piece there is gone

  void Init() override {
    ReadManifest(ui);
    ui.m_verticalScrollView = GetTargetComponent<LoopVerticalScrollView>("insignificance/Equip");
    ui.m_verticalScrollView->SetHandler({this, [this](Ref<LoopViewPoolCell> cell, int index) {
      const Ref<NetObject> piece = PieceAt(index);
      auto& its = cell.As<QmshtItemCall>()->ui;
      const int amount = piece ? piece->Get(prop::Amount) : 0;
      cell->node->name = std::to_string(piece ? piece->ConfigID() : index);  // content finds the cell by this name
      // Cells without a piece stay visible as empty slots. A cell is hidden only if its piece has
      // no row in the item table.
      SetActive(cell, !piece || GameItemUtil::GetItemMainCfg(piece->ConfigID()));
      for (const Ref<Component>& mark : {Ref<Component>(its.discrepancy), Ref<Component>(its.prompt_tween)})
        SetActive(mark, false);
      SetActive(its.photo, bool(piece));
      SetActive(its.Num, bool(piece));
      SetPhoto(its.photo, piece ? piece->Get(prop::Photo) : "");
      SetText(its.Num, amount > 1 ? std::to_string(amount) : "");
      ShowRedPoint(cell, piece ? piece->ConfigID() : index);
    }});
    SetBtnClick(ui.allUseBtn, {this, [this] {
      // `false` selects the pieces that their pictures still lack.
      ForEach(false, [](const Ref<NetObject>& piece) { Send(SetPicturePiece{int(VIEW_ID_QMSHT_BOX), piece}); });
    }});
    // `true` selects only pieces that their pictures already have, so a piece that is still needed
    // is not salvaged.
    SetBtnClick(ui.allDecomposeBtn, {this, [this] { ForEach(true, SalvageDouble); }});
  }
  void OnStart() override {
    places_ = Taken();
    ui.m_verticalScrollView->Resume(Box() ? Box()->Capacity() : 0);
  }
  void Register() override {
    Listen(VIEW_ID_QMSHT_BOX, {this, [this] {
      Follow();
      ui.m_verticalScrollView->Refresh();
    }});
  }
  static Ref<NetView> Box() { return NetObjectManager::GetView(VIEW_ID_QMSHT_BOX); }

  std::vector<int> Taken() const {
    std::vector<int> taken;
    if (Box())
      Box()->EnumerateOcuppied([&](int place, const Ref<NetObject>&) {
        taken.push_back(place);
        return true;
      });
    return taken;
  }
  // Keeps the order of the list. New pieces fill the gaps, so that nothing moves under the player's finger.
  void Follow() {
    // An example: `places_` is {3, 5, 8} and the box now has 3, 8 and 9. Slots 3 and 8 are struck
    // off `come`, 5 becomes 0, and the remaining 9 takes that gap, which gives {3, 9, 8}.
    std::vector<int> come = Taken();
    for (int& place : places_)
      if (std::erase(come, place) == 0) place = 0;
    for (int place : come) {
      auto gap = std::ranges::find(places_, 0);
      if (gap == places_.end()) places_.push_back(place);
      else *gap = place;
    }
  }
  // Returns null for a gap, for an index beyond the list and while there is no box. Callers have
  // to expect that, since the list has cells for empty slots too.
  Ref<NetObject> PieceAt(int index) const {
    const int place = index >= 0 && index < int(places_.size()) ? places_[size_t(index)] : 0;
    return place > 0 && Box() ? Box()->GetViewObject(place) : nullptr;
  }

  void ForEach(bool inPicture, const std::function<void(const Ref<NetObject>&)>& step) {
    if (Box())
      Box()->EnumerateOcuppied([&](int, const Ref<NetObject>& thing) {
        // Things without a row in the item table are skipped, whatever `inPicture` asks for.
        auto piece = GameItemUtil::GetItemMainCfg(thing->ConfigID());
        if (piece && IsInPicture(*piece) == inPicture) step(thing);
        return true;
      });
  }
  void DoShowInfoPanel(int, Ref<Node> cell) {
    // The stack is handed on with its row, so that the tips act on the slot that was tapped and
    // not on the first stack of the same item.
    const Ref<NetObject> thing = PieceAt(ui.m_verticalScrollView->GetIndex(cell));
    if (auto piece = thing ? GameItemUtil::GetItemMainCfg(thing->ConfigID()) : nullptr)
      ShowPieceTips(*piece, Ref<Object>(this), thing);
  }
  void Close_Click() { Close(); }
  void Arrang_Click() {  // closes the gaps
    places_ = Taken();
    ui.m_verticalScrollView->Refresh();
  }
};
REGISTER(QmshtBoxPanel);

#include "features/pictures/pictures.h"
#include "net/network_manager.h"
#include "ui/bindings/view_changes.h"
#include "ui/buttons/obstacle.h"
#include "ui/items/item_slot.h"
#include "ui/items/parting.h"
#include "ui/red_points/red_points.h"
#include "ui/widgets/node_looks.h"

class QmshtItemCall : public LoopViewPoolCell {};
REGISTER(QmshtItemCall);

struct QmshtBoxPanelManifest {
  WIDGET(LoopVerticalScrollView, Equip, QmshtItemCall);
  WIDGET(TriggerListener, allUseBtn);
  WIDGET(TriggerListener, allDecomposeBtn);
};

// The pieces that are in no picture yet, each in its place.
class QmshtBoxPanel : public UIBase {
  HANDLER(DoShowInfoPanel);
  HANDLER(Arrang_Click);
  QmshtBoxPanelManifest ui;
  Ref<ViewChanges> box;

  void Init() override {
    ReadManifest(ui);
    box = New<ViewChanges>(VIEW_ID_QMSHT_BOX);
    ui.Equip->SetHandler({this, [this](Ref<LoopViewPoolCell> cell, int index) {
      Ref<NetObject> piece = box->View() ? box->View()->GetViewObject(index + 1) : nullptr;
      ShowItem(cell, piece);
      ShowRedPoint(cell, piece ? piece->ConfigID() : 0);
    }});
    SetBtnClick(ui.allUseBtn, {this, [this](int, Ref<Node>) {
      ForEach(false, [](const Ref<NetObject>& piece) {
        NetworkManager::SendCustom(CLIENT_CUSTOMMSG_REQ_QMSHT, {1, int(VIEW_ID_QMSHT_BOX), piece});
      });
    }});
    SetBtnClick(ui.allDecomposeBtn, {this, [this](int, Ref<Node>) {
      std::vector<Ref<NetObject>> doubles;
      ForEach(true, [&](const Ref<NetObject>& piece) { doubles.push_back(piece); });
      AskToPart(doubles, "part_salvage", {this, [doubles] {
        for (auto& piece : doubles)
          NetworkManager::SendCustom(CLIENT_CUSTOMMSG_RESOLVE_ITEM_TO_ITEMS, {int(VIEW_ID_QMSHT_BOX), piece});
      }});
    }});
  }
  void OnStart() override {
    ui.Equip->Resume(box->View() ? box->View()->Capacity() : 0);
    ShowButtons();
  }
  void OnLateUpdate() override {
    if (box->Take()) {
      ui.Equip->Refresh();
      ShowButtons();
    }
  }
  void ShowButtons() {
    int doubles = 0, missing = 0;
    ForEach(true, [&](auto&) { ++doubles; });
    ForEach(false, [&](auto&) { ++missing; });
    ShowObstacle(ui.allDecomposeBtn, doubles > 0 ? "" : GetLanguageText("pieces_no_doubles"));
    ShowObstacle(ui.allUseBtn, missing > 0 ? "" : GetLanguageText("pieces_none_new"));
  }

  void ForEach(bool inPicture, const std::function<void(const Ref<NetObject>&)>& step) {
    if (box->View()) box->View()->EnumerateOcuppied([&](int, const Ref<NetObject>& thing) {
      auto piece = GameItemUtil::GetItemMainCfg(thing->ConfigID());
      if (piece && !piece->CustomArgs.empty() && IsInPicture(*piece) == inPicture) step(thing);
      return true;
    });
  }
  void DoShowInfoPanel(int, Ref<Node> cell) {
    Ref<NetObject> thing = box->View() ? box->View()->GetViewObject(ui.Equip->GetIndex(cell) + 1) : nullptr;
    if (auto piece = thing ? GameItemUtil::GetItemMainCfg(thing->ConfigID()) : nullptr)
      ShowPieceTips(*piece, Ref<Object>(this));
  }
  void Arrang_Click() {
    if (box->View())
      NetworkManager::SendCustom(CLIENT_CUSTOMMSG_ARANGEITEM, {int(VIEW_ID_QMSHT_BOX), 1, box->View()->Capacity()});
  }
};
REGISTER(QmshtBoxPanel);

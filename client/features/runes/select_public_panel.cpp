/*
 * Lists the runes of a bag that could go into one slot of the rune box, and asks the server to
 * move the chosen one there. OnStart takes the slot and the bag from the opening data,
 * FiltrateEquipForType collects and sorts the runes, and OnclickNode sends the request and closes
 * the panel. RuneIsExisted holds the rule about kinds, which sorting, drawing and clicking share,
 * so it must be changed there for all three.
 */
#include "features/runes/runes.h"
#include "net/network_manager.h"
#include "net/things_in.h"
#include "records/things.h"
#include "ui/items/quality.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/openings/runes.h"
#include "ui/panel.h"

struct SelectPublicCellManifest {
  WIDGET(Rect, existingTran);  // shown if a rune of this kind is already in the box
  WIDGET(Text, nameText);
  WIDGET(SImage, iconImage);
  WIDGET(SImage, m_frame);
  WIDGET(SImage, m_bg);
};
class SelectPublicCell : public CellOf<SelectPublicCellManifest> {
  void Reset() override {
    LoopViewPoolCell::Reset();
    // Removes the last rune's name and picture before the cell is used again.
    SetText(ui.nameText, "");
    SetPhoto(ui.iconImage, "");
  }
};
REGISTER(SelectPublicCell);

// Lets the player choose a rune for a slot of the rune box. Runes whose kind is already there come last and can't be
// chosen.
class SelectPublicPanel : public UIBase {
  HANDLER(OnclickNode);
  HANDLER(OnclickEvent);
  Ref<LoopVerticalScrollView> list_;
  Ref<NetView> netView_;
  std::vector<Ref<NetObject>> runes_;
  Ref<NetObject> curNetObject_;  // the rune for the button beside the list: the first one
  int positionId_ = 0;

  void Init() override {
    list_ = GetTargetComponent<LoopVerticalScrollView>("VerticalScrollView");
    list_->SetHandler({this, &SelectPublicPanel::ItemShowHandler});
  }
  void OnStart() override {
    if (const int count = Data().Count(); count == 2 || count == 3) {
      const auto given = Given<ChooseRune>();
      // The slot must be known before the runes are sorted, because RuneIsExisted leaves it out.
      positionId_ = given.place;
      netView_ = NetObjectManager::GetView(given.bag);
      FiltrateEquipForType();
    }
    list_->Resume(int(runes_.size()));
  }
  void FiltrateEquipForType() {
    if (!netView_) return;
    // Counts other types with a row in the rune table too, though they aren't listed. With 30
    // runes and 5 essences in a bag for 100, the hint gets 35 and 100.
    int count = 0;
    runes_.clear();
    netView_->EnumerateOcuppied([&](int, const Ref<NetObject>& thing) {
      const auto row = RuneOf(thing);
      count += bool(row);
      if (row && row->Type == stampedRune) runes_.push_back(thing);
      return true;
    });
    // False sorts before true, so runes that can be chosen come first. Within both groups, higher
    // colours, ids and levels lead.
    std::ranges::stable_sort(runes_, {}, [this](const Ref<NetObject>& rune) {
      return std::tuple(
          RuneIsExisted(RuneOf(rune)->MSType) > 0, -rune->Get(prop::Color), -rune->ConfigID(), -rune->Get(prop::Level));
    });
    // If even this rune's kind is taken, so are those of all the others, and OnclickNode then does
    // nothing.
    curNetObject_ = runes_.empty() ? nullptr : runes_[0];
    SetLanguageTextFormat({node, "hint"}, "PanelTextTools_41", {count, netView_->Capacity()});
  }
  int RuneIsExisted(int kinds) const {  // the other slot with a rune that shares a kind; -1: none
    const Ref<NetView> box = NetObjectManager::GetView(VIEW_ID_STAMP_BOX);
    // The slot being filled is skipped, since its rune would be replaced. Kinds 6 (110) and 4
    // (100) share a bit and exclude each other; 6 and 1 (001) don't.
    for (int place = 1; box && place <= box->Capacity(); ++place)
      if (auto row = place == positionId_ ? nullptr : RuneOf(box->GetViewObject(place)); row && (row->MSType & kinds))
        return place;
    return -1;
  }

  void ItemShowHandler(Ref<LoopViewPoolCell> cell, int index) {
    const Ref<NetObject>& rune = runes_.at(size_t(index));
    const auto row = RuneOf(rune);
    auto& its = cell.As<SelectPublicCell>()->ui;
    const auto gains = RuneGains(rune);
    // Ends at the first line that the sheet doesn't have. Lines beyond the gains are hidden,
    // because a reused cell may still show them.
    for (size_t i = 0; const Ref<Node> line = cell->node->Find(Format("Attribute{0}", {int(i)})); ++i) {
      SetActive(line, i < gains.size());
      if (i < gains.size()) SetText(line, Format("{0}   +   {1}", {gains[i].name, gains[i].amount}));
    }
    FillSlot({its.iconImage, its.m_bg, its.m_frame}, row->ID);
    SetText(its.nameText,
        Format("{0} Lv.{1}", {GetLanguageText("name_" + std::to_string(row->ID)), rune->Get(prop::Level)}));
    SetActive(its.existingTran, RuneIsExisted(row->MSType) > 0);
  }

  void OnclickNode(int, Ref<Node> cell) {
    // A click that belongs to no cell has no index and keeps the first rune.
    if (const int index = list_->GetIndex(cell); index >= 0) curNetObject_ = runes_.at(size_t(index));
    if (!curNetObject_ || RuneIsExisted(curNetObject_->GetPropInt("MSType")) > 0) return;
    Send(MoveThing{.from = VIEW_ID_STAMP_BAG, .thing = curNetObject_, .to = VIEW_ID_STAMP_BOX, .place = positionId_});
    Close();
  }
  void OnclickEvent(int, Ref<Node> button) {
    if (button->name == "Esc") Close();
    else if (button->name == "confirm") OpenPanel("FuwentaPanel");
  }
};
REGISTER(SelectPublicPanel);

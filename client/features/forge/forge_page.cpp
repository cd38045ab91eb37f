/*
 * Keeps the list of worn pieces, the selection and the preview of a forge page in step with the
 * player's data. Changes lead to Show, which asks the derived page for its pieces again and hands
 * them to worn_; that calls back to fill cells and to show the chosen piece.
 */
#include "features/forge/forge_page.h"

#include "records/equipment.h"
#include "ui/items/tips_util.h"
#include "ui/red_points/red_points.h"

void ForgePage::Init() {
  ReadManifest(preview_);
  FollowRedPoints(node);
}
void ForgePage::UseList(const Ref<LoopScrollView>& list) {
  list_ = list;
  worn_.Use(list,
      {this,
          [this](Ref<LoopViewPoolCell> cell, const WornPiece& piece) {
    // The name must be set before ShowCell, which may call ShowWorn and so look for the red point.
    cell->node->name = std::to_string(piece.thing->ConfigID());
    ShowCell(cell, piece);
  }},
      {this, &ForgePage::ShowChosen});
}
void ForgePage::OnStart() { worn_.Open(FindPieces()); }
void ForgePage::Register() {
  Listen<PartLevels>(player_, {this, &ForgePage::Show});
  for (E_VIEW_ID_DEF things : {VIEW_ID_EQUIP, VIEW_ID_WEAPON_BOX, VIEW_ID_EQUIP_BAG})
    Listen(things, {this, &ForgePage::Show});
  for (auto& [id, currency] : ConfigManager::Get<CapitalCfgLoader>()->GetData())
    Listen(player_, currency.CapitalProp, {this, &ForgePage::Show});
  // Changes of the box's own properties just set a flag, so several in one frame lead to a single
  // update in OnLateUpdate.
  if (Ref<NetView> box = NetObjectManager::GetView(VIEW_ID_WEAPON_BOX))
    Listen(Ref<NetObject>(box),
        NetObject::PropCallback{
            this, [this](Ref<NetObject>, const std::string&, const Variant&, const Variant&) { ShowAgain(); }});
}
void ForgePage::OnLateUpdate() {
  // The flag is cleared before Show runs, so a request made during the update is kept for the next
  // frame.
  if (std::exchange(changed_, false)) Show();
}

void ForgePage::Show() { worn_.Show(FindPieces()); }
void ForgePage::ShowChosen() {
  const WornPiece* piece = Chosen();
  // Without a piece an empty look is passed, and the derived page gets null.
  FillSlot({preview_.m_icon, preview_.m_bg, preview_.m_frame, {}, preview_.m_rank, preview_.m_star},
      piece ? piece->Look() : ItemLook());
  ShowPiece(piece);
}
void ForgePage::ShowWorn(const WornPiece& piece, const Ref<LoopViewPoolCell>& cell, const ForgeCellManifest& widgets,
    const Ref<TriggerListener>& button) const {
  FillSlot({widgets.equip_icon, widgets.bg, widgets.frame, {}, widgets.JieNum, widgets.star}, piece.Look());
  SetText(widgets.name, Colored(piece.Name(), piece.Color()));
  Mark(button, piece);
  ShowRedPoint(cell, piece.thing->ConfigID());
}
void ForgePage::Mark(const Ref<TriggerListener>& button, const WornPiece& piece) const {
  if (button) worn_.IsChosen(piece) ? button->DoSelectDontExcute() : button->DoDeselect();
}

void ForgePage::ChooseCell(const Ref<Node>& button) {
  const int index = list_->GetIndex(button);
  // OnChoose runs before the selection moves, so Chosen still gives the old piece inside it.
  if (index >= 0 && index < int(Pieces().size()) && !worn_.IsChosen(Pieces()[size_t(index)])) OnChoose();
  worn_.Choose(button);
}
void ForgePage::TellOf(const Ref<Node>& button) const {
  const int index = list_->GetIndex(button);
  if (index >= 0 && !Pieces()[size_t(index)].isBox) TipsUtil::OnlyShowTipsByNetObj(Pieces()[size_t(index)].thing);
}
void ForgePage::TellOfChosen() const {
  if (Chosen() && !Chosen()->isBox) TipsUtil::OnlyShowTipsByNetObj(Chosen()->thing);
}
void ForgePage::TellOnClick() {
  SetBtnClick(preview_.m_icon, {this, [this] { TellOfChosen(); }});
}

#include "features/forge/forge_page.h"

#include "records/equipment.h"
#include "ui/items/item_slot.h"
#include "ui/items/tips_util.h"
#include "ui/red_points/red_points.h"

REGISTER(WornPieceCell);

std::string ForgePage::NameAndLevel(const WornPiece& piece) {
  const int level = std::min(piece.Level(), piece.Config()->MaxPartValue);
  return level > 0 ? Format("{0}+{1}", {piece.Name(), level}) : piece.Name();
}

void ForgePage::Init() {
  ReadManifest(page_);
  FollowRedPoints(node);
  wornView_ = New<ViewChanges>(VIEW_ID_EQUIP);
  boxView_ = New<ViewChanges>(VIEW_ID_WEAPON_BOX);
  worn_.Use(page_.pieces, {this, &ForgePage::ShowCell}, {this, &ForgePage::ShowChosen});
  SetBtnClick(page_.equip_preview, {this, &ForgePage::OnClickPreview});
}
void ForgePage::OnStart() { worn_.Open(FindPieces()); }
void ForgePage::Register() {
  Listen<PartLevels>(player, {this, &ForgePage::Show});
  Listen(VIEW_ID_EQUIP_BAG, {this, &ForgePage::Show});
  for (auto& [id, currency] : ConfigManager::Get<CapitalCfgLoader>()->GetData())
    Listen(player, currency.CapitalProp, {this, &ForgePage::Show});
  if (Ref<NetView> box = NetObjectManager::GetView(VIEW_ID_WEAPON_BOX))
    Listen(Ref<NetObject>(box),
        NetObject::PropCallback{
            this, [this](Ref<NetObject>, const std::string&, const Variant&, const Variant&) { ShowAgain(); }});
}
void ForgePage::OnLateUpdate() {
  const bool changes[] = {wornView_->Take(), boxView_->Take(), std::exchange(changed_, false)};
  if (std::ranges::find(changes, true) != std::end(changes)) Show();
}

void ForgePage::Show() { worn_.Show(FindPieces()); }
void ForgePage::ShowChosen() {
  const WornPiece* piece = Chosen();
  SetActive(page_.equip_preview->node->Parent(), piece);
  if (piece && piece->isBox) ShowItem(page_.equip_preview, LookOf(*piece), "");
  else ShowItem(page_.equip_preview, piece ? piece->thing : nullptr);
  SetText(page_.equip_name, piece ? Colored(NameOf(*piece), piece->Color()) : "");
  if (piece) GameItemUtil::SetPanelAllRedPoint(node, piece->thing->ConfigID());
  ShowPiece(piece);
}
void ForgePage::Choose(size_t index) {
  OnChoose();
  worn_.ChooseAt(int(index));
}
void ForgePage::OnClickPiece(int, Ref<Node> button) { Choose(size_t(page_.pieces->GetIndex(button))); }

void ForgePage::ShowCell(Ref<LoopViewPoolCell> view, const WornPiece& piece) {
  auto cell = view.As<WornPieceCell>();
  if (piece.isBox) {
    ShowItem(cell->ui.slot, LookOf(piece), "");
  } else {
    ShowItem(cell->ui.slot, piece.thing);
  }
  SetText(cell->ui.name, Colored(NameOf(piece), piece.Color()));
  SetText(cell->ui.note, "");
  SetActive(cell->ui.pips, false);
  SetActive(cell->ui.mark, false);
  Describe(piece, *cell);
  ShowRedPoint(view, piece.thing->ConfigID());
  cell->ui.select->AddEventListener(PointerKind::Click, {this, &ForgePage::OnClickPiece});
}
void ForgePage::ShowTips(const WornPiece& piece) {
  if (!piece.isBox) TipsUtil::OnlyShowTipsByNetObj(piece.thing);
}

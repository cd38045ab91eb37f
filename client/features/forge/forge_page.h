#pragma once  // To build a page for something that can be made of what one wears: ForgePage, the part forge_page
#include "features/forge/worn_pieces.h"
#include "net/network_manager.h"
#include "records/forge.h"
#include "ui/bindings/view_changes.h"
#include "ui/lists/chosen_rows.h"
#include "ui/panel.h"

struct WornPieceCellManifest {
  WIDGET(TriggerListener, select);
  WIDGET(Rect, chosen);
  WIDGET(Rect, slot);
  WIDGET(Text, name);
  WIDGET(Text, note);
  WIDGET(Rect, pips);  // a place for each gem: "gem" is in it
  WIDGET(Rect, mark);  // something can be made of it now
};
class WornPieceCell : public CellOf<WornPieceCellManifest> {};

struct ForgePageManifest {
  WIDGET(LoopVerticalScrollView, pieces, WornPieceCell);
  WIDGET(TriggerListener, equip_preview);  // the chosen piece: a slot
  WIDGET(Text, equip_name);
};

// A page of the forge: at the left the worn pieces that something can be made of, beside them the chosen one. A page
// says which pieces those are, what stands below their names, and what there is to see and do with the chosen one.
//
// It is shown anew, at most once a frame, after any change of what is worn, of the weapon box, of the player's levels,
// of his bag and his money: what a step costs is always up to date. The chosen piece stays the chosen one as long as it
// is worn.
class ForgePage : public UIBase {
 protected:
  virtual std::vector<WornPiece> FindPieces() const = 0;
  // Writes the note of a cell; name and picture stand there already.
  virtual void Describe(const WornPiece& piece, WornPieceCell& cell) = 0;
  virtual void ShowPiece(const WornPiece* chosen) = 0;  // none: nothing can be worked on
  virtual std::string NameOf(const WornPiece& piece) const { return piece.Name(); }
  static std::string NameAndLevel(const WornPiece& piece);
  virtual ItemLook LookOf(const WornPiece& piece) const { return piece.Look(); }
  virtual void OnChoose() {}  // the player has tapped a piece: another one, or this one again

  void Init() override;
  void OnStart() override;
  void Register() override;
  void OnLateUpdate() override;

  const WornPiece* Chosen() const { return worn_.Chosen(); }
  const std::vector<WornPiece>& Pieces() const { return worn_.Rows(); }
  void Choose(size_t index);
  void ShowAgain() { changed_ = true; }  // in this frame

  Ref<NetObject> player = MainPlayer();

 private:
  void Show();
  void ShowChosen();
  void ShowCell(Ref<LoopViewPoolCell> cell, const WornPiece& piece);
  void OnClickPiece(int, Ref<Node> button);
  void OnClickPreview(int, Ref<Node>) {
    if (Chosen()) ShowTips(*Chosen());
  }
  static void ShowTips(const WornPiece& piece);

  ForgePageManifest page_;
  ChosenRows<WornPiece, &WornPiece::Key> worn_;
  bool changed_ = false;
  Ref<ViewChanges> wornView_, boxView_;
};

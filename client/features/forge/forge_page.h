#pragma once  // To build a page for improving worn equipment: ForgePage, the part forge_page
#include "features/forge/worn_pieces.h"
#include "net/network_manager.h"
#include "records/forge.h"
#include "ui/items/quality.h"
#include "ui/lists/chosen_rows.h"
#include "ui/panel.h"

struct ChosenPieceManifest {
  WIDGET(SImage, m_icon);
  WIDGET(SImage, m_frame);
  WIDGET(SImage, m_bg);
  WIDGET(Rect, m_star);
  WIDGET(Text, m_rank);
};

struct ForgeCellManifest {  // for the list of pieces
  WIDGET(SImage, equip_icon);
  WIDGET(SImage, frame);
  WIDGET(SImage, bg);
  WIDGET(Rect, star);
  WIDGET(Text, JieNum);
  WIDGET(Text, name);
};

// A page of the forge. The left side lists the worn pieces that it can improve, the rest shows the selected piece. The
// derived page chooses the pieces, fills their cells, and shows the details and actions for the selected one.
//
// The page updates after changes of the worn equipment, the weapon box, the player's levels, the bag and the money, at
// most once per frame. So the prices are always right. The selection stays while the piece is worn.
class ForgePage : public UIBase {
 protected:
  virtual std::vector<WornPiece> FindPieces() const = 0;
  virtual void ShowCell(const Ref<LoopViewPoolCell>& cell, const WornPiece& piece) = 0;
  virtual void ShowPiece(const WornPiece* chosen) = 0;  // none: there is no piece to improve
  // Fills a cell with the piece's picture and name, its red point, and its selection.
  void ShowWorn(const WornPiece& piece, const Ref<LoopViewPoolCell>& cell, const ForgeCellManifest& widgets,
      const Ref<TriggerListener>& button) const;
  // Selects the button if its piece is the selected one.
  void Mark(const Ref<TriggerListener>& button, const WornPiece& piece) const;
  virtual void OnChoose() {}  // the player has tapped another piece than the selected one

  void UseList(const Ref<LoopScrollView>& list);  // to be called in Init
  void Init() override;
  void OnStart() override;
  void Register() override;
  void OnLateUpdate() override;

  const WornPiece* Chosen() const { return worn_.Chosen(); }
  const std::vector<WornPiece>& Pieces() const { return worn_.Rows(); }
  void ChooseCell(const Ref<Node>& button);  // `button` is the cell or inside it
  void TellOf(const Ref<Node>& button) const;  // opens the tips of the cell's piece
  void TellOfChosen() const;
  void TellOnClick();  // lets a tap on its picture open its tips
  void ShowAgain() { changed_ = true; }  // updates the page in this frame

  Ref<NetObject> player_ = MainPlayer();

 private:
  void Show();
  void ShowChosen();

  ChosenPieceManifest preview_;
  Ref<LoopScrollView> list_;
  ChosenRows<WornPiece, &WornPiece::Key> worn_;
  bool changed_ = false;
};

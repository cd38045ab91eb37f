#pragma once  // To build a page for something that can be made of what one wears: ForgePage, the part forge_page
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

struct ForgeCellManifest {  // of the pieces at the left
  WIDGET(SImage, equip_icon);
  WIDGET(SImage, frame);
  WIDGET(SImage, bg);
  WIDGET(Rect, star);
  WIDGET(Text, JieNum);
  WIDGET(Text, name);
};

// A page of the forge: at the left the worn pieces that something can be made of, beside them the chosen one. A page
// says which pieces those are, fills their cells, and shows what there is to see and do with the chosen one.
//
// It is shown anew, at most once a frame, after any change of what is worn, of the weapon box, of the player's levels,
// of his bag and his money: what a step costs is always up to date. The chosen piece stays the chosen one as long as it
// is worn.
class ForgePage : public UIBase {
 protected:
  virtual std::vector<WornPiece> FindPieces() const = 0;
  virtual void ShowCell(const Ref<LoopViewPoolCell>& cell, const WornPiece& piece) = 0;
  virtual void ShowPiece(const WornPiece* chosen) = 0;  // none: nothing can be worked on
  // In a cell: its look and name, its red point, and whether it is the chosen one.
  void ShowWorn(const WornPiece& piece, const Ref<LoopViewPoolCell>& cell, const ForgeCellManifest& widgets,
      const Ref<TriggerListener>& button) const;
  void Mark(const Ref<TriggerListener>& button, const WornPiece& piece) const;  // selected for the chosen one alone
  virtual void OnChoose() {}  // the player has tapped a piece: another one, or this one again

  void UseList(const Ref<LoopScrollView>& list);  // in Init
  void Init() override;
  void OnStart() override;
  void Register() override;
  void OnLateUpdate() override;

  const WornPiece* Chosen() const { return worn_.Chosen(); }
  const std::vector<WornPiece>& Pieces() const { return worn_.Rows(); }
  void ChooseCell(const Ref<Node>& button);  // in it, or the cell
  void TellOf(const Ref<Node>& button) const;  // of a cell
  void TellOfChosen() const;
  void TellOnClick();  // of its picture
  void ShowAgain() { changed_ = true; }  // in this frame

  Ref<NetObject> player = MainPlayer();

 private:
  void Show();
  void ShowChosen();

  ChosenPieceManifest preview_;
  Ref<LoopScrollView> list_;
  ChosenRows<WornPiece, &WornPiece::Key> worn_;
  bool changed_ = false;
};

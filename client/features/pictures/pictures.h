#pragma once
#include "records/pictures.h"
#include "tables/debris_items.h"
#include "tables/pictures.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/panel.h"

// Pieces stay in a box of their own until the player puts them into their pictures.

int PiecesIn(int page);                   // a bit mask of the pieces in a picture
bool IsInPicture(const ItemMainCfg& piece);
// `print` and `pieces` belong to the part `album_picture`.
void ShowPicture(const Ref<SImage>& print, const Ref<Rect>& pieces, int page);
std::string GainsAsText(const std::vector<int64_t>& packed);
// Colours the backgrounds as the text "color_1" and so on says, and selects the ends on which a picture hangs.
void ShowInColour(int colour, std::initializer_list<Ref<Image>> grounds, std::initializer_list<Ref<SImage>> ends);

// Opens a piece's tips with the possible actions: put it into its picture, salvage it, or make a missing one. Without
// `stack`, the first stack in the box is used.
void ShowPieceTips(const ItemMainCfg& piece, const Ref<Object>& panel, const Ref<NetObject>& stack = nullptr);
void PutIn(int piece);  // `piece` is an item ID; does nothing if the box has none
void SalvageDouble(const Ref<NetObject>& piece);  // `piece` is in that box

#pragma once
#include "records/pictures.h"
#include "tables/debris_items.h"
#include "tables/pictures.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/panel.h"

// Pieces lie in a box of their own until they are put into their pictures.

int PiecesIn(int page);                   // a bit each
bool IsInPicture(const ItemMainCfg& piece);
void ShowPicture(const Ref<SImage>& print, const Ref<Rect>& pieces, int page);  // of the part `album_picture`
std::string GainsAsText(const std::vector<int64_t>& packed);
// An album's own colour: the grounds as the texts "color_1" ... say, and the ends on which a picture hangs.
void ShowInColour(int colour, std::initializer_list<Ref<Image>> grounds, std::initializer_list<Ref<SImage>> ends);

// What the player may do with a piece: put it into its picture, resolve it, or make one that he lacks. Without a stack,
// the first in the box is meant.
void ShowPieceTips(const ItemMainCfg& piece, const Ref<Object>& panel, const Ref<NetObject>& stack = nullptr);
void PutIn(int piece);  // an item's id; nothing while there is none in the box
void SalvageDouble(const Ref<NetObject>& piece);  // one of that box

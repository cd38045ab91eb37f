#pragma once
#include "packer/sheets/sheet_tree.h"

// What every node takes:
//
//   width= height= size=300,88   canvas units; without them it fills its room, or is as large as what is in it
//   least=220,0                  no smaller than that
//   grow                         in a row or column: takes the room that is left over
//   at=topright x=24 y=24        where nothing arranges it: a side or corner, and how far inwards from there.
//                                Without a side it fills the node above, or stands in the middle.
//   margin=8  margin=8,16,8,16   room around it where it fills: top, right, bottom, left
//   area=25,10,50,50             a part of the node above, in percent: left, top, width, height
//   most=2080                    where it fills: no wider than that, and in the middle
//   pad=16 gap=8                 of a row or column: room inside, room between
//   hidden, tag= layer= turn= scale=
//   as=m_take                    the widgets of the class that stand for it, when its name is another one
//   opens=BagPanel               the button that it is, or has, opens that screen
//   into=foot                    the place in a part around it where it belongs; a part says slot=foot there
//   if=icon                      in parts: only when that value is given
//   main                         in parts: the widget that a class means when it names the part
bool IsPlaceValue(std::string_view name);

// Gives the node its rectangle, and all below it theirs.
void PlaceNodes(SheetNode& node);

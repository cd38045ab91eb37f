#pragma once
#include "packer/sheets/sheet_tree.h"

// The values that every node can have:
//
//   width= height= size=300,88   in canvas units; by default it fills its room, or fits its content
//   least=220,0                  the minimum size
//   grow                         in a row or column: takes the remaining room
//   at=topright x=24 y=24        outside rows and columns: an edge or corner, and the distance from it.
//                                Without `at` it fills its parent, or is in the middle.
//   margin=8  margin=8,16,8,16   space around it if it fills its parent: top, right, bottom, left
//   area=25,10,50,50             a part of its parent, in percent: left, top, width, height
//   most=2080                    if it fills its parent: the maximum width; it is centred then
//   pad=16 gap=8                 of a row or column: space inside, space between its nodes
//   hidden, tag= layer= turn= scale=
//   as=m_take                    the name of the widget in the class, if the node's name differs
//   opens=BagPanel               its button opens that screen
//   into=foot                    puts it into that place of the part around it, which has slot=foot
//   if=icon                      in parts: the node is only there if this value is set
//   main                         in parts: the widget that represents the part for the class
bool IsPlaceValue(std::string_view name);

// Sets the rectangles of the node and of all nodes below it.
void PlaceNodes(SheetNode& node);

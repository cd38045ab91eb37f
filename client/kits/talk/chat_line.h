#pragma once  // To offer faces to put into a line that is written: ShowFaces
#include "platform/text/input_field.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/pictures/simage.h"

// The line that a player writes in a talk, and what is put into it at a tap.
constexpr int wordLimit = 40;

// False when it has no room.
bool AppendToLine(const Ref<InputField>& line, const std::string& addition, int most = wordLimit);
// Fills a list with faces; a tap puts one into the line. One that has no room is refused with that text, if there is one.
void ShowFaces(const Ref<LoopVerticalScrollView>& list, const Ref<InputField>& line, int most = wordLimit,
    const char* refusal = "system_92002121");

struct FaceCellManifest {
  WIDGET(SImage, faceImg);
};
class FaceCell : public CellOf<FaceCellManifest> {};

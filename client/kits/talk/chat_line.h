#pragma once  // To offer emoji for a message that the player writes: ShowFaces
#include "platform/text/input_field.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/pictures/simage.h"

// The field for a new message, and functions to insert something into it.
constexpr int wordLimit = 40;

// Returns false if there is no room for it.
bool AppendToLine(const Ref<InputField>& line, const std::string& addition, int most = wordLimit);
// Fills a list with emoji. A tap inserts one into `line`. If there is no room, shows the text `refusal`, if any.
void ShowFaces(const Ref<LoopVerticalScrollView>& list, const Ref<InputField>& line, int most = wordLimit,
    const char* refusal = "system_92002121");

struct FaceCellManifest {
  WIDGET(SImage, faceImg);
};
class FaceCell : public CellOf<FaceCellManifest> {};

/*
 * Adds text to an input line within the word limit, and fills a list with faces whose taps add
 * their flags through that same check. An addition that doesn't fit is refused whole, with a
 * message, and the line stays as it was.
 */
#include "features/chat/chat_line.h"

#include "tables/chat.h"
#include "ui/widgets/shortcuts.h"

REGISTER(FaceCell);

bool AppendToLine(const Ref<InputField>& line, const std::string& addition) {
  const std::string longer = line->text.Get() + addition;
  if (CharCount(longer) > wordLimit) return GameItemUtil::ShowSystemMessageByLanguage("system_92002121"), false;
  line->text = longer;
  return true;
}

void ShowFaces(const Ref<LoopVerticalScrollView>& list, const Ref<InputField>& line) {
  const auto faces = ConfigManager::Get<FaceCfgLoader>()->GetDataList();
  // The handler runs long after this function has returned, so it holds its own copies of the
  // faces and the line.
  list->SetHandler({list.get(), [faces, line](Ref<LoopViewPoolCell> cell, int index) {
    Row<FaceCfg> face = faces[size_t(index)];
    SetPhoto({cell->node, "faceImg"}, face->Photo);
    TriggerListener::Get(cell->node)->AddEventListener(PointerKind::Click, {cell.get(), [line, face](int, Ref<Node>) { AppendToLine(line, face->flag); }});
  }});
  list->Resume(int(faces.size()));
}

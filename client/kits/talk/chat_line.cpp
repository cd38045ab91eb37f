/*
 * Appends text to a message field within a length limit, and fills a list with emoji that do so
 * when tapped. An addition that doesn't fit is dropped whole.
 */
#include "kits/talk/chat_line.h"

#include "core/texts/language.h"
#include "tables/chat.h"
#include "ui/widgets/shortcuts.h"

REGISTER(FaceCell);

bool AppendToLine(const Ref<InputField>& line, const std::string& addition, int most) {
  const std::string longer = line->text.Get() + addition;
  // With 38 characters and a limit of 40, an addition of 2 fits and one of 3 is refused.
  if (CharCount(longer) > most) return false;
  line->text = longer;
  return true;
}

void ShowFaces(const Ref<LoopVerticalScrollView>& list, const Ref<InputField>& line, int most, const char* refusal) {
  const auto faces = ConfigManager::Get<FaceCfgLoader>()->GetDataList();
  // The handlers outlive this call, so they copy what they use. Of `refusal` they copy just the
  // pointer: pass a literal.
  list->SetHandler({list.get(), [=](Ref<LoopViewPoolCell> cell, int index) {
    Row<FaceCfg> face = faces[size_t(index)];
    SetPhoto(cell.As<FaceCell>()->ui.faceImg, face->Photo);
    TriggerListener::Get(cell->node)->AddEventListener(PointerKind::Click, {cell.get(), [=] {
      if (!AppendToLine(line, face->flag, most) && refusal) GameItemUtil::ShowSystemMessageByLanguage(refusal);
    }});
  }});
  list->Resume(int(faces.size()));
}

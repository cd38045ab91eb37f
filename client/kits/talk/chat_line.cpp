#include "kits/talk/chat_line.h"

#include "services/chat/chat_markup.h"
#include "tables/chat.h"
#include "ui/widgets/shortcuts.h"

REGISTER(FaceCell);

bool AppendToLine(const Ref<InputField>& line, const std::string& addition, int most, const char* refusal) {
  constexpr std::string_view yen = ChatMarkup::yen;
  const bool areNames = line->text->ends_with(yen) && addition.starts_with(yen);
  const std::string longer = line->text.Get() + (areNames ? " " : "") + addition;
  if (CharCount(longer) > most) {
    GameItemUtil::ShowSystemMessageByLanguage(refusal);
    return false;
  }
  line->text = longer;
  return true;
}

void ShowFaces(const Ref<LoopVerticalScrollView>& list, const Ref<InputField>& line, int most) {
  const auto faces = ConfigManager::Get<FaceCfgLoader>()->GetDataList();
  list->SetHandler({list.get(), [faces, line, most](Ref<LoopViewPoolCell> cell, int index) {
    Row<FaceCfg> face = faces[size_t(index)];
    SetPhoto({cell->node, "faceImg"}, face->Photo);
    TriggerListener::Get(cell->node)
        ->AddEventListener(PointerKind::Click,
            {cell.get(), [line, face, most](int, Ref<Node>) { AppendToLine(line, face->flag, most); }});
  }});
  list->Resume(int(faces.size()));
}

#include "kits/talk/chat_line.h"

#include "net/server_answers.h"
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

static Routine GiveBackUnlessHeard(Ref<InputField> line, std::weak_ptr<std::string> sent, int request) {
  while (!ServerAnswers::HaveCome(request)) co_await NextFrame();
  const auto text = sent.lock();
  if (text && !ServerAnswers::WasHeard(request) && line->text->empty()) line->text = *text;
}
void SentLine::Leaves(const Ref<InputField>& line, const std::string& text) {
  text_ = std::make_shared<std::string>(text);
  request_ = ServerAnswers::Expect();
  line->text = "";
  ServerAnswers::Instance()->StartRoutine(GiveBackUnlessHeard(line, text_, request_));
}
void SentLine::ComesBack(const Ref<InputField>& line, const std::string& refusal) {
  const bool isMeant = text_ && !ServerAnswers::HaveCome(request_);  // else it was said, and something else is refused
  if (isMeant && IsRefusal(refusal) && line->text->empty()) line->text = *text_;
}
bool SentLine::IsRefusal(std::string_view notice) {
  constexpr std::string_view refusals[] = {
      "chat_too_fast", "chat_silent", "chat_refused", "chat_no_team", "chat_no_guild", "chat_no_trumpet"};
  return std::ranges::count(refusals, notice) > 0;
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

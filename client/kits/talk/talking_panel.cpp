#include "kits/talk/talking_panel.h"

#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "kits/talk/chat_line.h"
#include "net/server_time_manager.h"
#include "net/things_in.h"
#include "records/chat.h"
#include "records/notices.h"
#include "services/chat/chat_markup.h"
#include "services/chat/chat_module_manager.h"
#include "tables/scene_kind.h"
#include "tables/scenes.h"
#include "ui/items/item_slot.h"

REGISTER(ChatItemCell);
REGISTER(ChatPhraseCell);

void TalkingPanel::Init() {
  ReadManifest(line);
  line.PackbagScrollview->SetHandler(
      {this, [this](Ref<LoopViewPoolCell> cell, int index) { ShowItem(cell, things_[size_t(index)]); }});
  line.QuickLanguageTrans->SetHandler({this,
      [this](Ref<LoopViewPoolCell> cell, int index) { SetText({cell->node, "phrase"}, PlainText(Phrase(index))); }});
  m_faceList = ConfigManager::Get<FaceCfgLoader>()->GetDataList();
  line.voiceBtn->onSaid = {this, [this](const std::string& said) {
    if (MayBeHeard()) ::Send(SpeakInChat{Channel(), 1, said});
  }};
  line.chatInput->limit = wordLimit;
  line.chatInput->changed.Add({this, &TalkingPanel::OnValueChanged});
  line.chatInput->submit.Add({this, [this](const std::string& text) {
    Send(text);
    line.chatInput->Focus();
  }});
}
void TalkingPanel::Register() {
  Listen<PhraseWritten>({this, [this] {
    ShowPhrases();
    LeavePhrase();
  }});
}

// ---- the line

void TalkingPanel::OnValueChanged(const std::string& typed) {
  if (CharCount(typed) >= wordLimit) GameItemUtil::ShowSystemMessageByLanguage("system_92002121");
  ShowTyped();
}
void TalkingPanel::ShowTyped() {
  const std::string typed = line.chatInput->text, why = typed.empty() ? "" : WhyNobodyHears();
  if (!why.empty()) return line.inputText->SetText(why);
  const std::string plain = PlainText(typed), shown = ChatMarkup::FormatSpecial(plain);
  const bool hasFace =
      std::ranges::any_of(m_faceList, [&](auto& face) { return plain.find(face->flag) != plain.npos; });
  line.inputText->SetText(shown != plain || hasFace ? shown : "");
}
bool TalkingPanel::MaySpeak() const {
  const int64_t silent = MainPlayer()->Get(prop::SilentTm);
  if (silent <= ServerTimeManager::GetServerTime()) return true;
  GameItemUtil::ShowSystemMessageByLanguage(
      "system_92002089", {ServerTimeManager::ConvertLongToDateTime(silent).ToString("yyyy-MM-dd HH:mm:ss")});
  return false;
}
void TalkingPanel::Send(const std::string& text) {
  if (!MaySpeak()) return;
  ::Send(SpeakInChat{.channel = Channel(), .text = std::string(Trim(text))});
  line.chatInput->text = "";
}

// ---- what can be put into it

void TalkingPanel::ToggleFunctions() {
  const bool isShown = line.FunctionTrans->node->IsActiveSelf();
  SetActive(line.FunctionTrans, !isShown);
  if (!isShown) line.m_faceBtn->DoSelect();
}
void TalkingPanel::ShowAdditions(const Ref<LoopVerticalScrollView>& chosen) {
  for (auto& list : {line.facescrollview, line.PackbagScrollview, line.QuickLanguageTrans})
    SetActive(list, list == chosen);
  if (chosen == line.facescrollview) ::ShowFaces(chosen, line.chatInput);
}

void TalkingPanel::ShowThings() {
  things_ = ThingsIn(VIEW_ID_EQUIP_BAG);
  ShowAdditions(line.PackbagScrollview);
  line.PackbagScrollview->Resume(int(things_.size()));
}
void TalkingPanel::AddThing(int, Ref<Node> cell) {
  AppendToLine(
      line.chatInput, Format("¥cit_{0}¥", {things_.at(size_t(line.PackbagScrollview->GetIndex(cell)))->ConfigID()}));
}

void TalkingPanel::AddPlace() {
  Ref<NetObject> scene = NetObjectManager::Scene();
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  Row<SceneListCfg> row = ConfigManager::Get<SceneListCfgLoader>()->GetConfig(scene->ConfigID());
  if (!player || !row) return;
  if (row->IsSendLocation != 1) return GameItemUtil::ShowSystemMessageByLanguage("Send_location_information");
  if (IsFBScene(scene)) return;
  const Vec3 at = player->Position();
  AppendToLine(line.chatInput,
      Format("¥psi_{0}_{1}_{2:F2}_{3:F2}_{4:F2}¥", {scene->ConfigID(), scene->Get(prop::SceneID), at.x, at.y, at.z}),
      wordLimit, "chat_place_no_room");
}

// ---- ready phrases: the player's own, or those of the game by their keys

std::string TalkingPanel::Phrase(int index) const {
  const std::string text = ReadyPhrases::Of(MainPlayer())[index].text;
  return text.starts_with("chat_edit") ? GetLanguageText(text) : text;
}
void TalkingPanel::ShowPhrases() {
  ShowAdditions(line.QuickLanguageTrans);
  line.QuickLanguageTrans->Resume(ReadyPhrases::Of(MainPlayer()).Count());
}
void TalkingPanel::EditPhrase(int, Ref<Node> button) {
  const int row = line.QuickLanguageTrans->GetIndex(button);
  replaceLanguageIndex = ReadyPhrases::Of(MainPlayer())[row].phrase;
  line.quickLanguageInput->text = Phrase(row);
  SetActive(line.QuickLanguageEdits, true);
}
void TalkingPanel::KeepPhrase() {
  const std::string phrase(Trim(line.quickLanguageInput->text.Get()));
  if (phrase.empty()) return GameItemUtil::ShowSystemMessageByLanguage("text_ui_title_001");
  ::Send(WritePhrase{replaceLanguageIndex, phrase});
}

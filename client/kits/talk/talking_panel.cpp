/*
 * Lets a player compose a message and send it to the channel that the derived panel names. Typed
 * text, emoji, items, places and phrases all go into one chat field, which OnSend reads and
 * empties. Voice goes another way: the recorder hands its result to a callback, which sends it.
 * ShowAdditions keeps at most one of the areas for additions open.
 */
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
#include "ui/items/quality.h"
#include "ui/widgets/shortcuts.h"

REGISTER(ChatItemCell);

void ChatItemCell::Reset() {
  LoopViewPoolCell::Reset();
  Show(nullptr);
}
void ChatItemCell::Show(const Ref<NetObject>& thing) {
  FillSlot({ui.photo, ui.photobj, ui.photobg, ui.itemval, ui.rankLevel, ui.star}, thing);
}

void TalkingPanel::Init() {
  // Fills line_, which the rest of Init and the handlers use.
  ReadManifest(line_);
  // Looks into things_ at the time of drawing, so things_ must be filled before the list is
  // resumed with its size.
  line_.PackbagScrollview->SetHandler(
      {this, [this](Ref<LoopViewPoolCell> cell, int index) { cell.As<ChatItemCell>()->Show(things_[size_t(index)]); }});
  // The voice handlers use talk_ without a check, so a derived panel's Init has to call this one.
  talk_ = node->GetOrAdd<TalkRecorder>();
  if (line_.voiceObj) talk_->indicator = line_.voiceObj->node;
  SetBtnClick(line_.sendBtn, {this, [this] { OnSend(); }});
  line_.chatInput->changed.Add({this, &TalkingPanel::OnValueChanged});
  line_.chatInput->submit.Add({this, [this](const std::string&) {
    OnSend();
    // Gives the field the focus again, so that the player can go on writing after a submit.
    line_.chatInput->Focus();
  }});
}
void TalkingPanel::Register() {
  // OnYesClick leaves the editor open; this event closes it and shows the new wording.
  Listen<PhraseWritten>({this, [this] {
    ReadPhrases();
    OnNoClick();
  }});
}

// ---- writing

void TalkingPanel::OnValueChanged(const std::string& typed) {
  if (CharCount(typed) <= wordLimit) return line_.inputText->SetText(ChatMarkup::FormatSpecial(PlainText(typed)));
  // Cuts from the end: of 45 pasted characters the first 40 stay.
  line_.chatInput->text = SubText(typed, 0, wordLimit);
  GameItemUtil::ShowSystemMessageByLanguage("system_92002121");
}
bool TalkingPanel::MaySpeak() const {
  const int64_t silent = MainPlayer()->Get(prop::SilentTm);
  // SilentTm is the server time at which the mute ends. A time that is past or just reached no
  // longer stops the player.
  if (silent <= ServerTimeManager::GetServerTime()) return true;
  GameItemUtil::ShowSystemMessageByLanguage(
      "system_92002089", {ServerTimeManager::ConvertLongToDateTime(silent).ToString("yyyy-MM-dd HH:mm:ss")});
  return false;
}
void TalkingPanel::OnPressVoiceBtn() {
  // The channel is taken when the button is pressed, so a recording goes there even if the player
  // changes channels before it is done. MayBeHeard is asked when the result arrives.
  talk_->Press({this, [this, channel = Channel()](const std::string& said) {
    if (MayBeHeard(channel)) ::Send(SpeakInChat{channel, 1, said});
  }});
}
void TalkingPanel::OnSend() {
  if (!MaySpeak()) return;
  ::Send(SpeakInChat{.channel = Channel(), .text = std::string(Trim(line_.chatInput->text.Get()))});
  // Emptied at once, without waiting for an answer from the server.
  line_.chatInput->text = "";
}

// ---- inserting emoji, items, places and phrases

void TalkingPanel::OnIncreaseClick() {
  // Read before the switch below. Opening starts with the emoji; closing leaves the chosen area as
  // it is.
  const bool isShown = line_.FunctionTrans->node->IsActiveSelf();
  SetActive(line_.FunctionTrans, !isShown);
  if (!isShown) OnEmoticonClick();
}
void TalkingPanel::ShowAdditions(const Ref<Rect>& chosen) {
  const std::pair<Ref<TriggerListener>, Ref<Rect>> kinds[] = {{line_.m_faceBtn, line_.faceTrans},
      {line_.m_itemBtn, line_.PackbagTrans}, {line_.m_posBtn, line_.currentPositionTrans},
      {line_.m_quickBtn, line_.QuickLanguageTrans}};
  // Each button is paired with its area, so a new kind of addition needs a row here. An area that
  // isn't in the table would hide all four.
  for (auto& [tab, area] : kinds) {
    SetActive(area, area == chosen);
    // A layout may lack a button; its area is still switched.
    if (tab) area == chosen ? tab->DoSelectDontExcute() : tab->DoDeselect();
  }
}
void TalkingPanel::OnEmoticonClick() {
  ShowAdditions(line_.faceTrans);
  ::ShowFaces(line_.facescrollview, line_.chatInput);
}
// A tap on a button in the cell; the cell handles its own taps.
void TalkingPanel::OnFaceCellClick(int, Ref<Node> cell) {
  // The same table in the same order as in ShowFaces, so the index of the cell finds the emoji
  // that it shows.
  const auto faces = ConfigManager::Get<FaceCfgLoader>()->GetDataList();
  if (!AppendToLine(line_.chatInput, faces.at(size_t(line_.facescrollview->GetIndex(cell)))->flag))
    GameItemUtil::ShowSystemMessageByLanguage("system_92002121");
}

void TalkingPanel::OnClickBag() {
  // Taken anew at each opening. Things that enter the bag later aren't listed until the next one.
  things_ = ThingsIn(VIEW_ID_EQUIP_BAG);
  ShowAdditions(line_.PackbagTrans);
  line_.PackbagScrollview->Resume(int(things_.size()));
}
void TalkingPanel::OnClickChatIItem(int, Ref<Node> cell) {
  const Ref<NetObject> thing = things_.at(size_t(line_.PackbagScrollview->GetIndex(cell)));
  // The mark holds the item's table ID and nothing else of it. It counts in full towards the
  // limit: ¥cit_1203¥ takes 10 of the 40 characters.
  if (!AppendToLine(line_.chatInput, Format("¥cit_{0}¥", {thing->ConfigID()})))
    GameItemUtil::ShowSystemMessageByLanguage("system_92002121");
}

void TalkingPanel::SendPlace() {
  Ref<NetObject> scene = NetObjectManager::Scene();
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  Row<SceneListCfg> row = ConfigManager::Get<SceneListCfgLoader>()->GetConfig(scene->ConfigID());
  if (!player || !row) return;
  if (row->IsSendLocation != 1) return GameItemUtil::ShowSystemMessageByLanguage("Send_location_information");
  if (IsFBScene(scene)) return;
  // Opened before the mark is added: if there is no room, the area shows but its text isn't
  // renewed.
  ShowAdditions(line_.currentPositionTrans);
  const Vec3 at = player->Position();
  // Such a mark is long: ¥psi_1001_7_12.50_3.00_88.25¥ takes 29 of the 40 characters.
  if (!AppendToLine(line_.chatInput,
          Format(
              "¥psi_{0}_{1}_{2:F2}_{3:F2}_{4:F2}¥", {scene->ConfigID(), scene->Get(prop::SceneID), at.x, at.y, at.z})))
    return;
  const std::string land = GetLanguageText(Format("minmap_name_{0}", {scene->ConfigID()}));
  SetText({line_.currentPositionTrans->node, "pos"}, Format("{0}({1:N2},{2:N2})", {land, at.x, at.z}));
}

// ---- ready phrases: the player's own, or the game's by their keys

static std::string WordsOf(const ReadyPhrases& phrase) {
  return phrase.text.starts_with("chat_edit") ? GameItemUtil::GetLanguage(phrase.text) : phrase.text;
}
void TalkingPanel::OnQuickLanguageClick() {
  ShowAdditions(line_.QuickLanguageTrans);
  ReadPhrases();
}
void TalkingPanel::ReadPhrases() {
  // The phrase's index names its node: phrase 2 is written to 2/Text.
  for (const ReadyPhrases& phrase : ReadyPhrases::Of(MainPlayer()))
    SetText({line_.QuickLanguageTrans->node, Format("{0}/Text", {phrase.phrase})}, PlainText(WordsOf(phrase)));
}
void TalkingPanel::SendQuickLanguage(int, Ref<Node> phrase) {
  // The text as shown, not its key.
  const WidgetOf<Text> words{line_.QuickLanguageTrans->node, Format("{0}/Text", {KeyOf(phrase)})};
  // Replaces what the player had typed. As OnSend does the sending, a muted player is refused here
  // too, and the phrase then stays in the field.
  if (words) line_.chatInput->text = words->text.Get();
  OnSend();
}
void TalkingPanel::OnReplaceClick(int, Ref<Node> button) {
  // Kept for OnYesClick, which has no other way to know which phrase is being edited.
  replaceLanguageIndex_ = KeyOf(button);
  if (const auto phrase = ReadyPhrases::Find(MainPlayer(), replaceLanguageIndex_))
    line_.quickLanguageInput->text = WordsOf(*phrase);
  SetActive(line_.QuickLanguageEdits, true);
}
void TalkingPanel::OnYesClick() {
  ::Send(WritePhrase{replaceLanguageIndex_, std::string(Trim(line_.quickLanguageInput->text.Get()))});
}

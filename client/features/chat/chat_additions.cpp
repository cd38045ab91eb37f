// What a player can put into a line of the chat without typing it.
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "features/chat/chat_ui_panel.h"
#include "play/state/scene_data_manager.h"
#include "tables/scenes.h"
#include "ui/items/item_slot.h"

class ChatItemCell : public LoopViewPoolCell {};
class ChatPhraseCell : public LoopViewPoolCell {};
REGISTER(ChatItemCell);
REGISTER(ChatPhraseCell);

// A record of the player. Column 0 holds the number that the server needs to replace a phrase, and
// column 1 holds the text or its key.
static constexpr const char* phrases = "quick_language_rec";

// The state is read before the switch, so it tells whether this tap opens or closes the area.
// Opening also selects the face button.
void ChatUIPanel::ToggleFunctions() {
  const bool isShown = ui.FunctionTrans->node->IsActiveSelf();
  SetActive(ui.FunctionTrans, !isShown);
  if (!isShown) ui.m_faceBtn->DoSelect();
}
// Shows the chosen list and hides the other two. Only the faces are filled here; the callers fill
// the bag and the phrases themselves after this call.
void ChatUIPanel::ShowAdditions(const Ref<LoopVerticalScrollView>& chosen) {
  for (auto& list : {ui.facescrollview, ui.PackbagScrollview, ui.QuickLanguageTrans}) SetActive(list, list == chosen);
  if (chosen == ui.facescrollview) ::ShowFaces(chosen, ui.chatInput);
}

// Slots are counted from 1, and empty ones are left out. If only slots 1 and 4 are filled, their
// items get the indexes 0 and 1, so an index in things_ is not a slot.
void ChatUIPanel::ShowThings() {
  things_.clear();
  if (Ref<NetView> bag = NetObjectManager::GetView(VIEW_ID_EQUIP_BAG))
    for (int slot = 1; slot <= bag->Capacity(); ++slot) if (Ref<NetObject> thing = bag->GetViewObject(slot)) things_.push_back(thing);
  ShowAdditions(ui.PackbagScrollview);
  ui.PackbagScrollview->Resume(int(things_.size()));
}
// Adds a mark with the item's config ID instead of its name: ID 205 becomes "¥cit_205¥".
void ChatUIPanel::AddThing(int, Ref<Node> cell) { AppendToLine(ui.chatInput, Format("¥cit_{0}¥", {things_.at(size_t(ui.PackbagScrollview->GetIndex(cell)))->ConfigID()})); }

void ChatUIPanel::AddPlace() {
  Ref<NetObject> scene = NetObjectManager::Scene();
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  Row<SceneListCfg> row = ConfigManager::Get<SceneListCfgLoader>()->GetConfig(scene->ConfigID());
  if (!player || !row) return;
  if (row->IsSendLocation != 1) return GameItemUtil::ShowSystemMessageByLanguage("Send_location_information");
  // Unlike a scene whose table row forbids it, such a scene is refused without a message.
  if (SceneDataManager::IsFBScene(scene)) return;
  const Vec3 at = player->Position();
  // The coordinates are rounded to two decimals, which keeps the mark short. It has the form
  // "¥psi_12_3_10.50_0.00_7.25¥": the scene's config ID, its SceneID, then x, y and z.
  AppendToLine(ui.chatInput, Format("¥psi_{0}_{1}_{2:F2}_{3:F2}_{4:F2}¥", {scene->ConfigID(), scene->GetPropInt("SceneID"), at.x, at.y, at.z}), wordLimit, "chat_place_no_room");
}

// ---- ready phrases: the player's own, or those of the game by their keys

std::string ChatUIPanel::Phrase(int index) const {
  const std::string text = MainPlayer()->GetRecordValue(phrases, index, 1).GetString();
  // A text that starts with "chat_edit" is the key of one of the game's phrases and is translated.
  // Other text is the player's own and is returned as it is.
  return text.starts_with("chat_edit") ? GetLanguageText(text) : text;
}
void ChatUIPanel::ShowPhrases() {
  ShowAdditions(ui.QuickLanguageTrans);
  ui.QuickLanguageTrans->Resume(MainPlayer()->GetRecordRowNum(phrases));
}
void ChatUIPanel::EditPhrase(int, Ref<Node> button) {
  const int row = ui.QuickLanguageTrans->GetIndex(button);
  // The number from the record is remembered, not the row, because KeepPhrase sends it to say
  // which phrase is replaced.
  replaceLanguageIndex = MainPlayer()->GetRecordValue(phrases, row, 0).GetInt();
  ui.quickLanguageInput->text = Phrase(row);
  SetActive(ui.QuickLanguageEdits, true);
}
// Sends the trimmed text together with the number that EditPhrase stored, so EditPhrase must run
// first. The list isn't changed here.
void ChatUIPanel::KeepPhrase() {
  NetworkManager::SendCustom(CLIENT_CUSTOMMSG_REQ_REPLACE_QUICK_LANGUAGE, {replaceLanguageIndex, std::string(Trim(ui.quickLanguageInput->text.Get()))});
}

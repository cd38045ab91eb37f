/*
 * Runs a small chat window that can grow by one step. SetUp comes first: it stores the widgets,
 * works out the small heights and gives chatView its handler. Follow then subscribes to chat
 * events and fills the view, and OnChatItem reads each line from ChatModuleManager by its index.
 * Late updates restore the heights if something else has changed them, and onResized tells the
 * owner.
 */
#include "hud/chat/chat_strip.h"

#include "behaviour/links/hyperlink_manager.h"
#include "core/panels.h"
#include "records/friends.h"
#include "services/chat/chat_markup.h"
#include "services/chat/social.h"
#include "ui/openings/chat.h"

REGISTER(ChatInCityCell);
REGISTER(ChatStrip);

void ChatInCityCell::Init() {
  ReadManifest(cellmanifest);
  for (auto& words : {cellmanifest.text, cellmanifest.voiceSpeakerName})
    if (words) words->onHrefClick = {this, [](const std::string& link) { HyperlinkManager::OnClickHref(link); }};
  // Reads chanel_ at the tap, so a reused cell opens the channel of the line it shows now.
  cellmanifest.text->onClick = {this, [this] { OpenPanel(SeeChat{.channel = chanel_}); }};
}
void ChatInCityCell::SetChannel(int channel) {
  chanel_ = channel;
  SetPhoto(cellmanifest.channelIcon, Format("chat_{0}", {channel}));
}
void ChatInCityCell::IsVoice(bool isVoice) {
  SetActive(cellmanifest.chatTrans, !isVoice);
  SetActive(cellmanifest.voiceLayout, isVoice);
}
void ChatInCityCell::SetText(const std::string& text) {
  // The cell may have shown a voice message before, so the written layout has to be switched back
  // on.
  IsVoice(false);
  cellmanifest.text->SetText(text);
}
void ChatInCityCell::SetVoiceMsg(const std::string& speaker, const ChatData& line) {
  if (!cellmanifest.voiceLayout) return;
  IsVoice(true);
  VoiceBubble::On(cellmanifest.voiceLayout->node)->Show(line);
  ::SetText(cellmanifest.voiceDuration, line.voiceDuration + "s");
  if (cellmanifest.voiceSpeakerName) cellmanifest.voiceSpeakerName->SetText(speaker);
}

void ChatStrip::SetUp(const Manifest& widgets, CHAT_CHANNEL channel) {
  ui = widgets;
  channel_ = channel;
  const auto isShown = [](const Ref<TriggerListener>& button) { return button && button->node->IsActiveSelf(); };
  // The buttons tell the state: expanded means that the shrink button is active and the expand
  // button is not. If both are absent, the strip counts as small.
  isExpanded_ = isShown(ui.shrinkChatBtn) && !isShown(ui.expandChatBtn);
  const float grown = isExpanded_ ? value1 : 0;
  // Takes the step off an expanded strip: a height of 310 with the default step is stored as 200.
  height_ = ui.chatbg->SizeDelta().y - grown;
  if (ui.chatRectTransform) listHeight_ = ui.chatRectTransform->SizeDelta().y - grown;
  SetBtnClick(ui.chatbgBtn, {this, [] { OpenPanel("ChatUIPanel"); }});
  SetBtnClick(ui.expandChatBtn, {this, [this] { ChangeChatArea(true); }});
  SetBtnClick(ui.shrinkChatBtn, {this, [this] { ChangeChatArea(false); }});
  ui.chatView->SetHandler({this, &ChatStrip::OnChatItem});
}

void ChatStrip::Follow() {
  // Ends earlier subscriptions, so that a second Follow doesn't handle each event twice.
  changes_.EndAll();
  changes_.Listen(GameEventTypes::ChatDatasReady, {this, [this](GameEventTypes, QuickVarList&) { Fill(); }});
  changes_.Listen(GameEventTypes::ChatData, {this, &ChatStrip::OnChatData});
  Fill();
}
void ChatStrip::Fill() {
  if (ChatModuleManager::ChatOnReady()) {
    Refill();
  } else {
    // Nothing is shown yet; ChatDatasReady calls Fill again once the messages are there.
    ChatModuleManager::InitCheckChatDatas();
  }
}
void ChatStrip::OnChatData(GameEventTypes, QuickVarList& args) {
  const auto [channel, speaker] = ArgumentsAs<int, std::string>(args);
  // The integrated strip takes every channel but Secret; any other strip takes only its own.
  const bool isOurs =
      channel_ == CHAT_CHANNEL::Integrated ? channel != int(CHAT_CHANNEL::Secret) : channel == int(channel_);
  if (isPlain) ui.chatView->Add();
  else if (isOurs && ChatModuleManager::CheckChatData(channel, speaker)) Refill();
}

// Hides the lines of channels that the player has switched off. A strip of a single channel shows all its lines, voice
// messages as text.
void ChatStrip::OnChatItem(Ref<LoopViewPoolCell> cell, int index) {
  auto& row = *cell.As<ChatInCityCell>();
  // An index outside the list gets an empty line and a hidden cell, so the list is never read past
  // its end.
  const bool isThere = index >= 0 && index < int(Lines().size());
  const ChatData line = isThere ? Lines()[size_t(index)] : ChatData();
  const bool isSystem = line.channel == int(CHAT_CHANNEL::System) || line.speaker == CHAT_SPEAKER::SYSTEM;
  const bool showsAll = isPlain || channel_ != CHAT_CHANNEL::Integrated;
  // System lines skip the block list, but still have to pass the channel check.
  const bool isSeen = showsAll ||
      (ChatModuleManager::CheckChatData(line.channel, line.speakerName) &&
          (isSystem || !Social::IsBlocked(line.speakerName)));
  cell->node->SetActive(isThere && isSeen);
  row.SetChannel(line.channel);
  const std::string speaker = ChatMarkup::Speaker(line.speakerName);
  if (isPlain) row.SetText(ChatMarkup::SpeakerAlone(line.speakerName) + line.text);
  else if (line.isVoice && !showsAll) row.SetVoiceMsg(speaker, line);
  else row.SetText((isSystem ? "" : speaker) + line.text);
}

bool ChatStrip::UpdateHeight() {
  bool hadAnother = false;
  for (auto& [rect, height] : {std::pair(ui.chatbg, height_), std::pair(ui.chatRectTransform, listHeight_)}) {
    // Always starts from the small height, so repeated calls don't add the step twice. The width
    // stays as it is.
    const Vec2 size(rect ? rect->SizeDelta().x : 0, height + (isExpanded_ ? value1 : 0));
    if (!rect || rect->SizeDelta() == size) continue;
    rect->SetSizeDelta(size);
    hadAnother = true;
  }
  return hadAnother;
}

void ChatStrip::ChangeChatArea(bool expand) {
  if (std::exchange(isExpanded_, expand) == expand) return;
  // Done here, so the next late update finds the heights right and doesn't call onResized a second
  // time.
  UpdateHeight();
  SetActive(ui.expandChatBtn, !expand);
  SetActive(ui.shrinkChatBtn, expand);
  if (!isPlain) Refill();
  onResized();
}

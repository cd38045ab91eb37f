#include "hud/chat/chat_strip.h"

#include "behaviour/links/hyperlink_manager.h"
#include "core/panels.h"
#include "platform/widgets/canvas.h"
#include "platform/widgets/pointer.h"
#include "records/friends.h"
#include "services/chat/chat_markup.h"
#include "services/chat/social.h"
#include "tables/chat.h"

REGISTER(ChatInCityCell);
REGISTER(ChatStrip);

// Where the finger has come down on the lines.
class ChatStripTouch : public Component, public PointerReceiver {
 public:
  Vec2 place{0};
  PointerKinds Receives() const override { return {PointerKind::Down}; }
  void OnPointer(PointerKind, PointerEvent& event) override { place = event.position; }
};
REGISTER(ChatStripTouch);

// Links in a line take no taps: a tap anywhere on the strip opens the chat, where they do. What is said at the water
// never stands there, so its own strip follows them.
void ChatInCityCell::Init() { ReadManifest(cellmanifest); }
void ChatInCityCell::SetChannel(int channel) {
  channel_ = channel;
  SetPhoto(cellmanifest.channelIcon, Format("chat_{0}", {channel}));
}

void ChatStrip::SetUp(const Manifest& widgets, CHAT_CHANNEL channel) {
  ui = widgets;
  channel_ = channel;
  height_ = ui.chatbg->SizeDelta().y;
  ui.chatbgBtn->node->GetOrAdd<ChatStripTouch>();
  SetBtnClick(
      ui.chatbgBtn, {this, [this](int, Ref<Node>) { OpenPanel("ChatUIPanel", UILAYER::NORMAL, {TappedChannel()}); }});
  SetBtnClick(ui.expandChatBtn, {this, [this](int, Ref<Node>) { ChangeChatArea(true); }});
  SetBtnClick(ui.shrinkChatBtn, {this, [this](int, Ref<Node>) { ChangeChatArea(false); }});
  ui.chatView->SetHandler({this, &ChatStrip::OnChatItem});
}

// That of the line under the finger, so that the answer goes there; the one with all for a line without a tab, or where
// nobody can answer.
int ChatStrip::TappedChannel() const {
  const std::vector<int> tabs = ConfigManager::Get<ChatChannelCfgLoader>()->GetChannels(1);
  const Vec2 place = ui.chatbgBtn->node->Get<ChatStripTouch>()->place;
  for (auto& row : ui.chatView->rect->content->node->Children())
    if (row->IsActiveSelf() && ScreenArea(*row->GetRect()).Contains(place))
      if (const int channel = row->Get<ChatInCityCell>()->Channel();
          std::ranges::count(tabs, channel) && !IsOnlyRead(channel))
        return channel;
  return int(CHAT_CHANNEL::Integrated);
}

void ChatStrip::Follow() {
  changes_.EndAll();
  changes_.Listen(GameEventTypes::ChatDatasReady, {this, [this](GameEventTypes, QuickVarList&) { Fill(); }});
  changes_.Listen(GameEventTypes::ChatData, {this, &ChatStrip::OnChatData});
  changes_.Listen<Blacklist>(MainPlayer(), {this, &ChatStrip::Refill});
  changes_.Listen(MainPlayer(), {this, [this](Ref<NetObject>, const std::string& name, const Variant&, const Variant&) {
    if (name.ends_with("ChannelSet")) Refill();
  }});
  Fill();
}

static bool IsSeen(const ChatData& line) {
  const bool isWanted = ChatModuleManager::CheckChatData(line.channel, line.speakerName);
  return isWanted && (line.speaker == CHAT_SPEAKER::SYSTEM || !Social::IsBlocked(line.speakerName));
}

void ChatStrip::Fill() {
  if (ChatModuleManager::ChatOnReady()) {
    Refill();
  } else {
    ChatModuleManager::InitCheckChatDatas();
  }
}
void ChatStrip::Refill() {
  ui.chatView->Resume(int(Lines().size()));
  SetActive(ui.quiet, std::ranges::none_of(Lines(), IsSeen));
}
void ChatStrip::OnChatData(GameEventTypes, QuickVarList& args) {
  const auto [channel, speaker] = ArgumentsAs<int, std::string>(args);
  const bool isOurs =
      channel_ == CHAT_CHANNEL::Integrated ? channel != int(CHAT_CHANNEL::Secret) : channel == int(channel_);
  if (isOurs && ChatModuleManager::CheckChatData(channel, speaker)) Refill();
}
void ChatStrip::OnChatItem(Ref<LoopViewPoolCell> cell, int index) {
  const bool isThere = index >= 0 && index < int(Lines().size());
  const ChatData line = isThere ? Lines()[size_t(index)] : ChatData();
  const bool isSystem = line.speaker == CHAT_SPEAKER::SYSTEM;
  cell->node->SetActive(isThere && IsSeen(line));
  auto& row = *cell.As<ChatInCityCell>();
  if (channel_ != CHAT_CHANNEL::Integrated)
    row.cellmanifest.text->onHrefClick = {this, [](const std::string& link) { HyperlinkManager::OnClickHref(link); }};
  row.SetChannel(line.channel);
  row.cellmanifest.voice->Show(line);
  constexpr float leastWithVoices = 500;  // canvas units: else no words fit beside them, and the chat has them as well
  if (ui.chatbg->Width() < leastWithVoices) SetActive(row.cellmanifest.voice, false);
  row.cellmanifest.text->SetText((isSystem ? "" : ChatMarkup::Speaker(line.speakerName) + " ") + line.text);
}

// How high a text is from one of its lines on.
static float HeightFrom(Text& text, int line) {
  const TextLayout& layout = text.Arranged();
  float height = 0;
  for (int i = line; i < int(layout.Lines().size()); ++i) height += layout.LineHeight(i);
  return height / text.PixelsPerUnit();
}

void ChatStrip::ShowWholeLines() {
  Ref<Rect> view = ui.chatView->node->GetRect();
  const float room = view->node->Parent()->GetRect()->Height() - 2 * Edge;
  if (room <= 0) return;
  float seen = 0, below = 0;  // of one that is too long, the beginning is seen
  bool isFull = false;
  const auto rows = ui.chatView->rect->content->node->Children();
  for (auto row = rows.rbegin(); row != rows.rend() && !isFull; ++row) {
    if (!(*row)->IsActiveSelf()) continue;
    Text& text = *(*row)->Get<ChatInCityCell>()->cellmanifest.text;
    const float height = HeightFrom(text, 0);
    isFull = seen + height > room;
    if (!isFull) seen += height;
    if (!isFull || seen > 0) continue;
    int line = int(text.Arranged().Lines().size());
    while (height - below > room && line > 1) below = HeightFrom(text, --line);
    seen = height - below;
  }
  const float spare = Edge + (isFull ? (room - seen) / 2 : 0);
  view->SetOffsets({view->OffsetMin().x, spare}, {view->OffsetMax().x, -spare});
  SetActive(ui.more, below > 0);
  const float hidden = ui.chatView->rect->content->Height() - view->Height();
  ui.chatView->rect->SetNormalizedPosition(hidden > 0 ? std::min(1.0f, below / hidden) : 0, 1);
}

bool ChatStrip::KeepHeight() {
  const Vec2 size(ui.chatbg->SizeDelta().x, height_ + (isExpanded_ ? Step : 0));
  if (ui.chatbg->SizeDelta() == size) return false;
  ui.chatbg->SetSizeDelta(size);
  return true;
}

void ChatStrip::ChangeChatArea(bool expand) {
  if (std::exchange(isExpanded_, expand) == expand) return;
  KeepHeight();
  SetActive(ui.expandChatBtn, !expand);
  SetActive(ui.shrinkChatBtn, expand);
  Refill();
  onResized();
}

/*
 * Receives chat lines from the server, makes them ready to show, stores them by channel or private
 * partner, and raises events for the views. LineOf does the preparation for new and earlier lines
 * alike. Most player lines are stored twice, in their own channel and in the integrated one.
 * Loading the history is a chain: InitCheckChatDatas asks for the world's lines, their arrival
 * triggers the request for the guild's, and Complete then sorts the integrated channel and reports
 * that all is ready. Tips of the game come from a routine that repeats while there is a player.
 */
#include "services/chat/chat_module_manager.h"

#include "core/texts/language.h"
#include "core/texts/markup.h"
#include "records/player_records.h"
#include "services/chat/chat_markup.h"
#include "tables/chat.h"
#include "tables/sensitive_words.h"
#include "ui/text/ugui_rich_text.h"

REGISTER(ChatModuleManager);

static constexpr int integrated = int(CHAT_CHANNEL::Integrated), secret = int(CHAT_CHANNEL::Secret),
                     fishing = int(CHAT_CHANNEL::CHATTYPE_GO_FISHING), guild = int(CHAT_CHANNEL::Gang),
                     world = int(CHAT_CHANNEL::World), systemChannel = int(CHAT_CHANNEL::System);

static std::string UserName() { return MainPlayer() ? MainPlayer()->Get(prop::Name) : ""; }
static std::string Masked(const std::string& text) {
  return ConfigManager::Get<SensitiveCfgLoader>()->FromatDirtyLanguage(text);
}

void ChatModuleManager::InitManager() {
  messages_.Listen<ChatLine>({this, &ChatModuleManager::OnServerChat});
  messages_.Listen<SystemLine>({this, &ChatModuleManager::OnSystemChat});
  messages_.Listen<WorldTalk>({this, &ChatModuleManager::OnWorldHistory});
  messages_.Listen<GuildTalk>({this, &ChatModuleManager::OnGuildHistory});
  messages_.Listen<ChatInfoChecked>({this, [] { Raise(GameEventTypes::ChatPlayerInfo, {}); }});
  messages_.Listen<ChatCleared>({this, [] { Raise(GameEventTypes::ChatClear, {}); }});
  messages_.Listen<CartNeedsHelp>({this, &ChatModuleManager::CallForCart});
  messages_.Listen(GameEventTypes::MainUIReady, {this, &ChatModuleManager::StartShowSysMsg});
}

// ---- storing lines

void ChatModuleManager::Append(Lines& lines, ChatData line) {
  // Dropping the oldest line before adding keeps the list at 30 or fewer.
  if (lines.size() >= MAXCOUNT) lines.pop_front();
  lines.push_back(std::move(line));
}

void ChatModuleManager::AddChatData(int channel, ChatData line) {
  Append(Instance()->chatDatas_[channel], std::move(line));
  // This count goes on when lines are dropped or cleared: after 45 lines the list holds 30, but
  // the count is 45. Views can thus notice a new line although the size stays the same.
  ++Instance()->added_[channel];
}

// Private chats outlive a login, so the list may hold lines of another role. Those in which the
// current role neither speaks nor is addressed are removed for good here. A partner without a talk
// gets an empty list.
const ChatModuleManager::Lines& ChatModuleManager::GetSecretChatData(const std::string& partner) {
  Lines& talk = Instance()->secretDatas_[partner];
  std::erase_if(talk, [name = UserName()](auto& line) { return line.speakerName != name && line.targetName != name; });
  return talk;
}

// Lines without a time are never taken for repeats. The texts compared are the finished ones,
// since both lines have passed through LineOf.
static bool IsKnown(const ChatModuleManager::Lines& talk, const ChatData& line) {
  return std::ranges::any_of(talk, [&](const ChatData& known) {
    return known.time > 0 && known.time == line.time && known.speakerName == line.speakerName &&
        known.text == line.text;
  });
}
void ChatModuleManager::ClearAllChatDatas() {
  chatOnReady_ = false;
  chatDatas_.clear();
}

bool ChatModuleManager::CheckChatData(int channel, const std::string& speaker) {
  static const std::map<int, const char*> settings = {{4, "TeamChannelSet"}, {6, "GuildChannelSet"},
      {7, "WorldChannelSet"}, {8, "MakeTeamChannelSet"}, {9, "SystemChannelSet"}};
  auto setting = settings.find(channel);
  // The player's own lines, lines without a speaker and channels without a setting are shown
  // regardless of the settings.
  if (speaker.empty() || speaker == UserName() || setting == settings.end() || !MainPlayer()) return true;
  // A setting of 0 shows the channel, 1 hides it.
  return MainPlayer()->GetPropInt(setting->second) <= 0;
}

bool ChatModuleManager::IsHeardByWorld() {
  constexpr int fromLevel = 90;
  return MainPlayer() && (MainPlayer()->Get(prop::Level) >= fromLevel || GameItemUtil::IsTrueVIP(1));
}
bool ChatModuleManager::MayTalkToWorld(const char* refusal) {
  if (IsHeardByWorld()) return true;
  GameItemUtil::ShowSystemMessageByLanguage(refusal);
  return false;
}

bool ChatModuleManager::TryGetPaidChat(int index, PaidChat& paid) {
  const auto& list = Instance()->paidChatList_;
  // With three messages, -1 becomes 2. With none it stays -1 and is refused below.
  if (index == -1) index = int(list.size()) - 1;
  // Cleared first, so that the caller doesn't go on showing an old message when there is none at
  // this index.
  paid.Clear();
  if (index < 0 || index >= int(list.size())) return false;
  paid = list[size_t(index)];
  return true;
}
// An index out of range is ignored. That includes -1, which does not stand for the newest here.
void ChatModuleManager::RemovePaidChat(int index) {
  auto& list = Instance()->paidChatList_;
  if (index >= 0 && index < int(list.size())) list.erase(list.begin() + index);
}
std::string ChatModuleManager::PaidText(const PaidChat& paid) {
  return GameItemUtil::GetLanguageThenFormat("text_paidchat_1", {PlainText(paid.player_name), PaidWords(paid)});
}
std::string ChatModuleManager::PaidWords(const PaidChat& paid) {
  return Masked(ChatMarkup::Clean(paid.content, int(CHAT_CHANNEL::Paid)));
}

// ---- messages of players

std::string ChatModuleManager::FormatSpecial(const std::string& content) { return ChatMarkup::FormatSpecial(content); }

// line.channel must be set before the call, because Clean decides by it which links may stay.
void ChatModuleManager::FormatSpecialChatdata(ChatData& line, const std::string& message) {
  const auto fields = Split(message, '_');
  line.isVoice = fields.size() >= 4 && fields[0] == "pvif";
  if (!line.isVoice) {
    line.text = ChatMarkup::FormatSpecial(ChatMarkup::Clean(message, line.channel));
    return;
  }
  line.text = ChatMarkup::Clean(fields[1], line.channel);
  line.voiceDuration = std::to_string(ParseInt(fields[2]));
  // The fields are views into `message`, so their distance from its start is the address's
  // position. The rest is taken whole, as an address may contain "_": "pvif_go now_5_a_b" gives
  // the text "go now", 5 seconds and, from byte 14 on, "a_b".
  line.voiceURL = message.substr(size_t(fields[3].data() - message.data()));
}

static ChatData LineOf(int channel, const ChatWords& said) {
  ChatData line;
  line.channel = channel;
  line.speakerName = said.speaker;
  line.speaker = said.speaker == UserName() ? CHAT_SPEAKER::ROLE : CHAT_SPEAKER::OTHER;
  line.time = said.time;
  line.vipLevel = said.vipLevel;
  line.rolekey = said.roleKey;
  line.hat = said.hat;
  line.level = said.level;
  ChatModuleManager::FormatSpecialChatdata(line, said.text);
  // Masking the finished text covers spoken messages as well; voiceURL isn't touched.
  line.text = Masked(line.text);
  return line;
}

void ChatModuleManager::OnServerChat(const ChatLine& said) {
  const int channel = said.channel;
  const std::string& speaker = said.words.speaker;
  // Paid messages are kept as received and cleaned by PaidWords when shown. They also go on as
  // ordinary lines below.
  if (channel == int(CHAT_CHANNEL::Paid)) paidChatList_.push_back({speaker, said.words.text});

  ChatData line = LineOf(channel, said.words);
  if (channel == secret) {
    line.targetName = said.to;
    // A talk is filed under the other person: what A writes to B and what B answers both land
    // under "B" on A's device. A repeated line returns below without raising an event.
    Lines& talk = secretDatas_[line.speaker == CHAT_SPEAKER::ROLE ? line.targetName : speaker];
    // After a lost connection, the server sends unread lines again.
    if (IsKnown(talk, line)) return;
    Append(talk, std::move(line));
  } else {
    // A line that already belongs to the integrated channel would otherwise be there twice. This
    // call copies the line, so it must come before the one that moves it.
    if (channel != fishing && channel != integrated) AddChatData(integrated, line);
    AddChatData(channel, std::move(line));
  }
  // Raised after the line is stored, so that listeners find it in the list.
  Raise(GameEventTypes::ChatData, {channel, speaker});
}

// ---- messages of the game

void ChatModuleManager::OnSystemChat(const SystemLine& said) {
  const std::string& key = said.key;
  std::vector<std::string> values;
  for (const Variant& value : said.values) values.push_back(value.ToString());
  const auto row = ConfigManager::Get<SysMsgCfgLoader>()->GetCfg(key);
  ChatData line;
  line.speaker = CHAT_SPEAKER::SYSTEM;
  // A key without a row in the table goes to the system channel.
  line.channel = row ? row->position : systemChannel;
  line.text = ChatMarkup::SystemText(key, values);
  // Copied because `line` is moved away before the events are raised.
  const int channel = line.channel;
  // This one message is treated like a player's: it also enters the integrated channel and raises
  // ChatData, though without a speaker's name.
  if (key == "WorldBossComeCall") {
    AddChatData(integrated, line);
    AddChatData(channel, std::move(line));
    Raise(GameEventTypes::ChatData, {channel});
  } else {
    AddChatData(channel, std::move(line));
  }
  Raise(GameEventTypes::SystemMessage, {channel});
}

// The text is stored as given, without cleaning or masking, so it must be ready to show.
void ChatModuleManager::AddSystemMsg(const std::string& text, int channel) {
  ChatData line;
  line.speaker = CHAT_SPEAKER::SYSTEM;
  line.channel = channel;
  line.text = text;
  AddChatData(channel, std::move(line));
  GameItemUtil::ShowSystemMessage(text);
  Raise(GameEventTypes::SystemMessage, {channel});
}

void ChatModuleManager::StartShowSysMsg(GameEventTypes, QuickVarList&) {
  // The main screen can become ready more than once. Without stopping the earlier routine, two
  // would run and the tips would come twice as often.
  StopRoutine("tips");
  StartRoutine(ShowSysMsg(), "tips");
}
// The first tip comes after 100 seconds and the next ones 300 seconds apart. Without a player the
// routine ends, and the next MainUIReady starts it anew.
Routine ChatModuleManager::ShowSysMsg() {
  for (;;) {
    co_await RealSeconds(100);
    if (!MainPlayer()) co_return;
    int channel = systemChannel;
    const std::string text = ConfigManager::Get<SysMsgCfgLoader>()->RandomGet(channel);
    if (!text.empty()) AddSystemMsg(text, channel);
    co_await RealSeconds(200);
  }
}

// ---- earlier messages

void ChatModuleManager::InitCheckChatDatas() {
  Instance()->ClearAllChatDatas();
  Send(SeeChatHistory{world});
}

// Replaces the channel's lines. The answer also contains lines that arrived since the request, and two panels may have
// asked.
template <class Words>
void ChatModuleManager::ReadHistory(int channel, const std::vector<Words>& said) {
  ClearChat(channel);
  // The integrated channel holds copies of these lines, which have to go too, or they would appear
  // twice after the loop below.
  std::erase_if(chatDatas_[integrated], [&](const ChatData& line) { return line.channel == channel; });
  for (const ChatWords& words : said) {
    ChatData line = LineOf(channel, words);
    AddChatData(integrated, line);
    AddChatData(channel, std::move(line));
  }
}
void ChatModuleManager::OnWorldHistory(const WorldTalk& before) {
  ReadHistory(world, before.lines);
  // Without a guild there is no second answer to wait for, so loading ends here.
  if (MainPlayer() && MainPlayer()->Get(prop::GuildGuid) < 1) return Complete();
  Send(SeeChatHistory{guild});
}
void ChatModuleManager::OnGuildHistory(const GuildTalk& before) {
  ReadHistory(guild, before.lines);
  Complete();
}
void ChatModuleManager::Complete() {
  // The histories were appended one after the other: world lines of times 10 and 30 followed by a
  // guild line of 20 become 10, 20, 30. Lines of equal time keep their order.
  std::ranges::stable_sort(chatDatas_[integrated], {}, &ChatData::time);
  // Set before the event, so that a listener that asks ChatOnReady gets true.
  chatOnReady_ = true;
  Raise(GameEventTypes::ChatDatasReady, {});
}

// Asks the guild for help when the player's own escort is in danger.
void ChatModuleManager::CallForCart(const CartNeedsHelp& cart) {
  const auto parts = Split(cart.texts, ',');
  // Only the owner's client sends the call. The texts must be exactly two keys, such as "a,b": the
  // first becomes the sentence with the cart's name, the second the words of the link.
  if (!MainPlayer() || MainPlayer()->Get(prop::RGuid) != cart.owner || parts.size() != 2) return;
  // Kind 15 is the link that Clean lets through in the guild channel, and the ";" between scene
  // and owner is among the characters that it accepts there.
  const std::string text = GameItemUtil::GetLanguageThenFormat(parts[0], {cart.name}) +
      Format(UGUIRichText::hrefpix,
          {"CC00FFFF", Format("15,{0};{1}", {cart.scene, cart.owner}), GameItemUtil::GetLanguage(parts[1])});
  LogInfo(text);
  Send(SpeakInChat{guild, 2, text});
}

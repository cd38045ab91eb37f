#pragma once
#include <deque>

#include "base/enum_names.h"
#include "net/for_role.h"
#include "net/subscriptions.h"
#include "records/chat.h"
#include "records/tasks.h"

// The names are keys of texts.
ENUM(CHAT_CHANNEL, None = -1, Integrated = 0, Visualrange = 1, Scene = 2, Secret = 3, Team = 4, Gang = 6, World = 7,
    TeamInfo = 8, System = 9, Paid = 11, CHATTYPE_GO_FISHING = 12);
constexpr bool IsOnlyRead(int channel) {  // players can't write there
  return channel == int(CHAT_CHANNEL::TeamInfo) || channel == int(CHAT_CHANNEL::System) ||
      channel == int(CHAT_CHANNEL::Paid);
}
enum class CHAT_SPEAKER { OTHER, ROLE, SYSTEM };

struct ChatData {
  CHAT_SPEAKER speaker = CHAT_SPEAKER::OTHER;
  int channel = 0;
  std::string text;  // ready to show: cleaned, with links, without bad words
  std::string speakerName, targetName;
  double time = 0;
  int vipLevel = 0, rolekey = 0, hat = 0, level = 0;
  bool isVoice = false;
  std::string voiceDuration, voiceURL;  // the length in seconds
};
struct PaidChat {
  std::string player_name, content;  // as received; use PaidText and PaidWords to show them
  void Clear() {
    player_name.clear();
    content.clear();
  }
};

// Stores chat lines: the last 30 of each channel and of each private chat.
//
//   for (const ChatData& line : ChatModuleManager::GetChatData(int(CHAT_CHANNEL::World))) ...
//   Listen(GameEventTypes::ChatData, ...)   // a player has spoken: the channel and the player's name
//   Send(SpeakInChat{.channel = int(CHAT_CHANNEL::World), .text = text});
//
// The lists change with each new line, so don't keep references to their entries.
class ChatModuleManager : public ManagerTemplate<ChatModuleManager> {
 public:
  using Lines = std::deque<ChatData>;
  static constexpr size_t MAXCOUNT = 30;

  static const Lines& GetChatData(int channel) { return Instance()->chatDatas_[channel]; }
  // Private chat between the current role and `partner`.
  static const Lines& GetSecretChatData(const std::string& partner);
  static void AddChatData(int channel, ChatData line);
  // The number of lines so far, for views that scroll with new lines.
  static int Added(int channel) { return Instance()->added_[channel]; }
  static void AddSystemMsg(const std::string& text, int channel);
  static void ClearChat(int channel) { Instance()->chatDatas_[channel].clear(); }
  // True if the player wants to see this line on the main screen.
  static bool CheckChatData(int channel, const std::string& speaker);

  // Loads earlier messages, once per login. The event ChatDatasReady tells when they are there.
  static bool ChatOnReady() { return Instance()->chatOnReady_; }
  static void InitCheckChatDatas();

  // Paid messages. Index -1 is the newest.
  static bool TryGetPaidChat(int index, PaidChat& paid);
  static void RemovePaidChat(int index);
  static std::string PaidText(const PaidChat& paid);
  static std::string PaidWords(const PaidChat& paid);  // without the player's name
  static inline bool PaidChatStatus = false;  // one is being shown

  // What the player has written, but not sent. Quests can lead to another scene meanwhile, and that ends the chat panel.
  ForRole<std::string> unsent;

  static bool IsHeardByWorld();  // true from level 90 on, or for VIPs
  static bool MayTalkToWorld(const char* refusal = "text_worldtalk_fail");  // the same, but tells the player if not

  static std::string FormatSpecial(const std::string& content);
  // Fills `line` from a message that a player has sent.
  static void FormatSpecialChatdata(ChatData& line, const std::string& message);

 private:
  OPERATION(ClearAllChatDatas);  // called when a login begins; private chats stay
  void ClearAllChatDatas();

  static void Append(Lines& lines, ChatData line);
  static void Raise(GameEventTypes event, const PooledList& args) { GameEventManager::RaiseEvent(event, args); }
  void InitManager() override;
  void OnServerChat(const ChatLine& said);
  void OnSystemChat(const SystemLine& said);
  void OnWorldHistory(const WorldTalk& before);
  void OnGuildHistory(const GuildTalk& before);
  template <class Words>
  void ReadHistory(int channel, const std::vector<Words>& said);
  void Complete();
  void CallForCart(const CartNeedsHelp& cart);
  void StartShowSysMsg(GameEventTypes, QuickVarList&);
  Routine ShowSysMsg();

  std::map<int, Lines> chatDatas_;
  std::map<int, int> added_;
  std::map<std::string, Lines> secretDatas_;  // private chats, by the partner's name
  std::deque<PaidChat> paidChatList_;
  bool chatOnReady_ = false;
  Subscriptions messages_;
};

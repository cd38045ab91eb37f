#pragma once
#include <deque>

#include "base/enum_names.h"
#include "net/subscriptions.h"
#include "records/chat.h"
#include "records/tasks.h"

// The names are the keys of their texts.
ENUM(CHAT_CHANNEL, None = -1, Integrated = 0, Visualrange = 1, Scene = 2, Secret = 3, Team = 4, Gang = 6, World = 7,
    TeamInfo = 8, System = 9, Paid = 11, CHATTYPE_GO_FISHING = 12);
constexpr bool IsOnlyRead(int channel) {  // nobody writes there himself
  return channel == int(CHAT_CHANNEL::TeamInfo) || channel == int(CHAT_CHANNEL::System) ||
      channel == int(CHAT_CHANNEL::Paid);
}
enum class CHAT_SPEAKER { OTHER, ROLE, SYSTEM };

struct ChatData {
  CHAT_SPEAKER speaker = CHAT_SPEAKER::OTHER;
  int channel = 0;
  std::string text;  // ready to be shown: without foreign markup, with links, without bad words
  std::string speakerName, targetName;
  double time = 0;
  int vipLevel = 0, rolekey = 0, hat = 0, level = 0;
  bool isVoice = false;
  std::string voiceDuration, voiceURL;  // seconds
};
struct PaidChat {
  std::string player_name, content;  // as they came: PaidText and PaidWords make them ready
  void Clear() {
    player_name.clear();
    content.clear();
  }
};

// What has been said: the last 30 lines of each channel and of each whisper, and who hears of a new one.
//
//   for (const ChatData& line : ChatModuleManager::GetChatData(int(CHAT_CHANNEL::World))) ...
//   Listen(GameEventTypes::ChatData, ...)   // a player has spoken: the channel and his name
//   Send(SpeakInChat{.channel = int(CHAT_CHANNEL::World), .text = text});
//
// The lists belong to this manager; they move on with each line, so ask for them anew.
class ChatModuleManager : public ManagerTemplate<ChatModuleManager> {
 public:
  using Lines = std::deque<ChatData>;
  static constexpr size_t MAXCOUNT = 30;

  static const Lines& GetChatData(int channel) { return Instance()->m_chatDatas[channel]; }
  static const Lines& GetSecretChatData(const std::string& partner);  // of the role that plays
  static void AddChatData(int channel, ChatData line);
  // how many lines there have been, for views that follow
  static int Added(int channel) { return Instance()->added_[channel]; }
  static void AddSystemMsg(const std::string& text, int channel);
  static void ClearChat(int channel) { Instance()->m_chatDatas[channel].clear(); }
  // whether the player wants to see it beside his game
  static bool CheckChatData(int channel, const std::string& speaker);

  // What was said before he came. Asked for once a login; ChatDatasReady tells that it is there.
  static bool ChatOnReady() { return Instance()->chatOnReady; }
  static void InitCheckChatDatas();

  // Lines that somebody has paid for: -1 is the newest one.
  static bool TryGetPaidChat(int index, PaidChat& paid);
  static void RemovePaidChat(int index);
  static std::string PaidText(const PaidChat& paid);
  static std::string PaidWords(const PaidChat& paid);  // without the name
  static inline bool PaidChatStatus = false;  // one is shown just now

  static bool IsHeardByWorld();  // from level 90 on, or as a VIP
  static bool MayTalkToWorld(const char* refusal = "text_worldtalk_fail");  // the same; tells the player if not

  static std::string FormatSpecial(const std::string& content);
  static void FormatSpecialChatdata(ChatData& line, const std::string& message);  // fills in what a player has sent

 private:
  OPERATION(ClearAllChatDatas);  // a login begins; whispers stay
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

  std::map<int, Lines> m_chatDatas;
  std::map<int, int> added_;
  std::map<std::string, Lines> m_secretDatas;  // whispers, by the partner's name
  std::deque<PaidChat> m_paidChatList;
  bool chatOnReady = false;
  Subscriptions messages_;
};

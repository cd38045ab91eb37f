#pragma once  // To write in the chat: SpeakInChat
// To read the chat: ChatLine
#include "net/wire/said.h"
#include "records/rows.h"

struct SpeakInChat {
  int32_t channel = 0;  // a CHAT_CHANNEL
  int32_t kind = 0;     // 0: text, 1: voice, 2: a call for help
  std::string text;
  std::optional<std::string> to;  // the receiver of a whisper
  COMMAND(CLIENT_CUSTOMMSG_CHAT, channel, kind, text, to);
};

struct ChatWords {
  static constexpr size_t Least = 1;
  std::string speaker;
  Variant unused = 0;  // may have any type, as all unused values
  std::string text;
  double time = 0;
  int32_t vipLevel = 0, roleKey = 0, hat = 0, level = 0;
  WIRE(speaker, unused, text, time, vipLevel, roleKey, hat, level);
};
struct ChatLine {
  int32_t channel = 0;
  ChatWords words;
  std::string to;
  MESSAGE(SERVER_CUSTOMMSG_CHAT, channel, words, to);
};
struct SystemLine {  // a message of the game in the system channel
  std::string key;
  Listed<Variant> values;
  SUBMESSAGE(SERVER_CUSTOMMSG_CHAT, 9, key, values);
};

// ---- messages from before the login

struct SeeChatHistory {
  int32_t channel = 0;  // the world channel or the guild channel
  COMMAND(CLIENT_CUSTOMMSG_CHECK_CHAT, channel);
};
struct WorldTalk {
  std::vector<ChatWords> lines;
  MESSAGE(SERVER_CUSTOMMSG_CHECK_CHAT_WORLD, lines);
};
struct GuildWords : ChatWords {
  WIRE(speaker, unused, text, time, vipLevel, roleKey, hat, unused, level);
};
struct GuildTalk {
  std::vector<GuildWords> lines;
  MESSAGE(SERVER_CUSTOMMSG_CHECK_CHAT_GUILD, lines);
};


struct AddRecentContact {
  std::string name;
  int32_t roleKey = 0;
  COMMAND(CLIENT_CUSTOMMSG_REQ_RECENT, name, roleKey);
};
struct ReadWhispers {  // marks all whispers of a player as read
  std::string name;
  COMMAND(CLIENT_CUSTOMMSG_WHISPER_CHAT, name);
};
struct ForgetContact {
  std::string name;
  COMMAND(CLIENT_CUSTOMMSG_DELETE_WHISPER_CHAT, name);
};

// ---- quick phrases

struct ReadyPhrases : RecordOf<ReadyPhrases> {
  int32_t phrase = 0;
  std::string text;  // written by the player, or the key of one of the game's phrases
  RECORD("quick_language_rec", phrase, text);
};
struct WritePhrase {
  int32_t phrase = 0;
  std::string text;
  COMMAND(CLIENT_CUSTOMMSG_REQ_REPLACE_QUICK_LANGUAGE, phrase, text);
};
struct PhraseWritten {
  MESSAGE(SERVER_CUSTOMMSG_FIX_QUICK_LANGUAGE_SUCCES);
};

// ---- channels shown during the game

template <CLIENT_CUSTOM_MESSAGE_ENUM command>
struct HideChannel {
  bool isHidden = false;
  COMMAND(command, isHidden);
};
using HideWorldChannel = HideChannel<CLIENT_CUSTOMMSG_HIDE_OR_SHOW_WORLD_CHANNEL>;
using HideGuildChannel = HideChannel<CLIENT_CUSTOMMSG_HIDE_OR_SHOW_GUILD_CHANNEL>;
using HideTeamChannel = HideChannel<CLIENT_CUSTOMMSG_HIDE_OR_SHOW_TEAM_CHANNEL>;
using HideRecruitingChannel = HideChannel<CLIENT_CUSTOMMSG_HIDE_OR_SHOW_MAKE_TEAM_CHANNEL>;
using HideSystemChannel = HideChannel<CLIENT_CUSTOMMSG_HIDE_OR_SHOW_SYSTEM_CHANNEL>;
struct ShowAllChannels {
  COMMAND(CLIENT_CUSTOMMSG_CHANNEL_SET_DEFAULT);
};

struct ClearChatScreen {
  int32_t channel = 0;
  COMMAND(CLIENT_CUSTOMMSG_CHAT_CLEAR_SCREEN, channel);
};
struct ChatCleared {
  MESSAGE(SERVER_CUSTOMMSG_CLEAR_CHAT_WORLD);
};
struct ChatInfoChecked {
  MESSAGE(SERVER_CUSTOMMSG_CHAT_CHECK_INFO);
};

#pragma once
#include "core/config/loader_of.h"

// The channels, faces and system messages of the chat.
struct ChatChannelCfg {
  FIELD(int, ID);  // 1: the tabs of the chat
  FIELD(std::vector<int>, ChannelList);
};
class ChatChannelCfgLoader : public LoaderOf<ChatChannelCfg, "chat_channel_cfg"> {
 public:
  std::vector<int> GetChannels(int id) const {
    auto row = GetConfig(id);
    return row ? row->ChannelList : std::vector<int>();
  }
};

struct FaceCfg {
  FIELD(int, ID);
  NAMES(std::string, Photo, "picture");
  FIELD(std::string, flag);  // the text that stands for it in a message
};
class FaceCfgLoader : public LoaderOf<FaceCfg, "face_cfg"> {
 public:
  std::vector<Row<FaceCfg>> GetDataList() const;  // in the order of the table
};

struct SysMsgCfg {
  FIELD(int, ID);
  FIELD(int, Type);                     // 0: a tip that the client shows by itself; others are sent by the server
  NAMES(std::string, langage, "text");  // the key of its text
  FIELD(int, position);                 // the channel that shows it
  FIELD(std::string, showtype);
};
class SysMsgCfgLoader : public LoaderOf<SysMsgCfg, "system_show_cfg", &SysMsgCfg::langage> {
 public:
  Row<SysMsgCfg> GetCfg(const std::string& key) const;  // none, and a line in the log, if there is no such key
  std::string RandomGet(int& channel);  // returns a tip; each comes once before any is repeated; "" if there are none

 private:
  void ReadRow(SysMsgCfg& row) override;
  std::vector<SysMsgCfg> clientShowedMsg_, hasShowedMsg_;  // tips still to be shown, and tips already shown
};

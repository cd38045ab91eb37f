#pragma once
#include "core/config/loader_of.h"

// What the chat is made of: its channels, its faces, and what the game itself has to say in it.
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
  FIELD(std::string, flag);  // what is typed for it
};
class FaceCfgLoader : public LoaderOf<FaceCfg, "face_cfg"> {
 public:
  std::vector<Row<FaceCfg>> GetDataList() const;  // in the order of the table
};

struct SysMsgCfg {
  FIELD(int, ID);
  FIELD(int, Type);                     // 0: a tip that the game gives by itself; else the server sends it
  NAMES(std::string, langage, "text");  // the key of its text
  FIELD(int, position);                 // the channel where it stands
  FIELD(std::string, showtype);
};
class SysMsgCfgLoader : public LoaderOf<SysMsgCfg, "system_show_cfg", &SysMsgCfg::langage> {
 public:
  Row<SysMsgCfg> GetCfg(const std::string& key) const;  // none, and a line in the log, for one that is not there
  std::string RandomGet(int& channel);  // a tip; each comes once before any comes again. "" without any

 private:
  void ReadRow(SysMsgCfg& row) override;
  std::vector<SysMsgCfg> clientShowedMsg, hasShowedMsg;  // still to be shown, and shown
};

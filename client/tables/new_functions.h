#pragma once
#include "base/enum_names.h"
#include "core/config/loader_of.h"

// How functions that have just opened, and the next one to come, are shown. The functions themselves are in
// tables/functions.h; all rows have their ids.

// The flight of its icon to its button.
struct FunctionHintCfg {
  FIELD(int, ID);
  FIELD(std::string, Photo);
  FIELD(std::string, Button);  // its path in the icon bar
  FIELD(std::string, Name);
  FIELD(std::string, Target);
  FIELD(std::string, Desc);
};
class FunctionHintCfgLoader : public LoaderOf<FunctionHintCfg, "function_hint_cfg", &FunctionHintCfg::ID,
                                  TableFormat::MessagePack, Repeated::EndsTable> {
 public:
  Row<FunctionHintCfg> GetConfigByButtonName(std::string_view part) const;  // the first whose path contains it
};

// What can stand for a function. The argument is a sprite, an asset, an effect, nothing, or whoever has that config id.
ENUM(ShowKind, Nothing = 0, Picture, Model, Effect, Player, Figure);

struct FunctionShowCfg {
  FIELD(int, ID);
  FIELD(std::string, ShowModel);      // "5,20410001": a kind and its argument; beside the next function to come
  FIELD(int, ShowModelType);
  FIELD(std::string, ShowModelArg);
  FIELD(std::string, ShowIcon);
  FIELD(std::string, ShowTitle);      // keys of texts, as all that follow
  FIELD(std::string, ShowCond);
  FIELD(std::string, HelpType);       // the same, in the help about it
  FIELD(int, HelpTypeType);
  FIELD(std::string, HelpTypeArg);
  FIELD(std::string, HelpText);
  FIELD(std::string, HelpCond);
  FIELD(std::string, OpenType);       // the same, when it has opened
  FIELD(int, OpenTypeType);
  FIELD(std::string, OpenTypeArg);
  FIELD(std::string, OpenText);

  void Init();
};
using FunctionShowCfgLoader = LoaderOf<FunctionShowCfg, "function_show_cfg">;

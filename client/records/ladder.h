#pragma once  // What the ladder asks of a player today: LadderTasks
#include "records/rows.h"

struct LadderTasks : RecordOf<LadderTasks> {
  int32_t task = 0, text = 0, target = 0, progress = 0, unused = 0, claimed = 0;
  RECORD("cross_1v1_task_rec", task, text, target, progress, unused, claimed);
};

// What the server says about a match, and both who meet in it, ten values each.
enum C1V1_STATUS { C1V1S_REMOVE_MATCH = -1, C1V1S_MATCHING, C1V1S_CONFIRM, C1V1S_START };
struct LadderRival {
  static constexpr int Width = 10;
  int64_t role = 0;
  std::string name;
  int roleKey = 0, level = 0, streak = 0, won = 0, played = 0, server = 0;

  static LadderRival Read(const auto& args, int at) {
    return {args.GetLong(at), args.GetString(at + 1), args.GetInt(at + 2), args.GetInt(at + 3), args.GetInt(at + 6),
        args.GetInt(at + 7), args.GetInt(at + 8), args.GetInt(at + 9)};
  }
  std::vector<Variant> Values() const { return {role, name, roleKey, level, 0, 0, streak, won, played, server}; }
};

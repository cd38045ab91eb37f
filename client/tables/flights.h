#pragma once
#include "core/config/loader_of.h"

ENUM(TrajectoryTypes, Invalid, Line, Parabola, Bezier, Mixed);  // Mixed: a parabola with a level part in the middle

struct TrajectoryParams {
  FIELD(float, Speed, 1);           // in metres per second
  FIELD(float, VAcceleration, -10); // vertical acceleration, in metres per second squared
  FIELD(float, Time, 1);            // seconds before and after the level part
  FIELD(std::string, p0);           // points of a curve from p0 to p3: JSON objects with x, y and z
  FIELD(std::string, p1);
  FIELD(std::string, p2);
  FIELD(std::string, p3);
  Vec3 points[4] = {Vec3(0), Vec3(1), Vec3(1), Vec3(0)};  // p0 to p3 as numbers
};

// A path through the air, such as that of an arrow.
struct TrajectoryCfg {
  FIELD(int, ID);
  FIELD(std::string, Data);  // the kind and its parameters: 2={"Speed":12,"VAcceleration":-20}

  void Init();  // reads Data; unreadable data stays Invalid, senseless values are corrected and logged
  TrajectoryTypes trajectoryType = TrajectoryTypes::Invalid;
  TrajectoryParams params;
};

class TrajectoryCfgLoader : public LoaderOf<TrajectoryCfg, "trajectory_cfg"> {
 public:
  Row<TrajectoryCfg> GetConfig(int id) const;
  bool SetTempConfig(int id, TrajectoryCfg row);  // adds a path to try out; returns false if the table has that ID

 private:
  void ReadRow(TrajectoryCfg& row) override;
  TableOf<int, TrajectoryCfg> tried_;
};

#pragma once
#include "core/config/loader_of.h"

ENUM(TrajectoryTypes, Invalid, Line, Parabola, Bezier, Mixed);  // Mixed: a parabola with a level middle

struct TrajectoryParams {
  FIELD(float, Speed, 1);           // metres a second
  FIELD(float, VAcceleration, -10); // downwards, metres a second squared
  FIELD(float, Time, 1);            // seconds before and after the level middle
  FIELD(std::string, p0);           // of a curve from p0 to p3: objects with x, y and z
  FIELD(std::string, p1);
  FIELD(std::string, p2);
  FIELD(std::string, p3);
  Vec3 points[4] = {Vec3(0), Vec3(1), Vec3(1), Vec3(0)};  // the same, read
};

// A way through the air, such as that of an arrow.
struct TrajectoryCfg {
  FIELD(int, ID);
  FIELD(std::string, Data);  // the kind and its parameters: 2={"Speed":12,"VAcceleration":-20}

  void Init();  // reads them; what cannot be read stays Invalid, what makes no sense is mended and logged
  TrajectoryTypes trajectoryType = TrajectoryTypes::Invalid;
  TrajectoryParams params;
};

class TrajectoryCfgLoader : public LoaderOf<TrajectoryCfg, "trajectory_cfg"> {
 public:
  Row<TrajectoryCfg> GetConfig(int id) const;
  bool SetTempConfig(int id, TrajectoryCfg row);  // one to try out; false when the table has that id

 private:
  void ReadRow(TrajectoryCfg& row) override;
  TableOf<int, TrajectoryCfg> tried_;
};

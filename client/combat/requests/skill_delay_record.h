#pragma once

// Compares the skills that the main player asked for with those that the server begins and ends, and says in the
// log where they differ.
class SkillDelayRecord {
 public:
  static void RecordSkillRequest(int skill) { configID = skill; }
  static void CheckSkillStartDelay(int skill);
  static void SkillStop(int skill);
  static void CheckSkillFlow(int skill);
  static void ResetArgs() { configID = 0; }

 private:
  static inline int configID = 0;   // asked for last, until it begins
  static inline int configID2 = 0;  // runs; 0: none
};

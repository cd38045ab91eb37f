#pragma once

// Compares the skills that the main player requested with those that the server begins and ends, and logs the
// differences.
class SkillDelayRecord {
 public:
  static void RecordSkillRequest(int skill) { configID = skill; }
  static void CheckSkillStartDelay(int skill);
  static void SkillStop(int skill);
  static void CheckSkillFlow(int skill);
  static void ResetArgs() { configID = 0; }

 private:
  static inline int configID = 0;   // the last one requested, until it begins
  static inline int configID2 = 0;  // the current one; 0: none
};

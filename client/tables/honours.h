#pragma once
#include "core/config/loader_of.h"
#include "tables/property_texts.h"

// What players show over their heads for what they have done: grades and titles.
struct GradeMainCfg {
  FIELD(int, GradeConsumeID);
  FIELD(int, GradeFightpower);
  FIELD(int, GradeID);
  FIELD(std::string, GradeName);
  FIELD(std::string, GradePhoto);  // the badge
  FIELD(int, GradePropID);
  FIELD(int, NextGradeID);
};
using GradeMainCfgLoader = LoaderOf<GradeMainCfg, "grade_main_cfg", &GradeMainCfg::GradeID>;

struct TitleMainCfg {
  FIELD(int, ActiveItemID);
  FIELD(int, ActivePropID);
  FIELD(std::string, Describe);
  FIELD(std::string, ParametersCondition);
  FIELD(int, TitleID);
  FIELD(int, TitleNumber);
  FIELD(std::string, TitlePhoto);  // the picture of its text
  FIELD(int, TitleTimeType);
  FIELD(int, TitleType);
  FIELD(int, UsePropID);
};
using TitleMainCfgLoader = LoaderOf<TitleMainCfg, "title_main_cfg", &TitleMainCfg::TitleID>;

struct GradePropCfg {  // what a grade or a title gives, in the order in which it is shown
  FIELD(int, ID);
  FIELD(std::vector<PropInfo>, PropList);
};
using GradePropCfgLoader = LoaderOf<GradePropCfg, "grade_prop_cfg">;
